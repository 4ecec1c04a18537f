/*
 * Feeds known data to the hash algorithms and compares the results with published values or with a
 * second way of computing them. Data goes in through ProcessData, ProcessObject, ProcessFile or a
 * file wrapper that hashes what passes through it, and GetResult gives the digest as bytes or as a
 * value. An algorithm gathers data until it is reset, so the tests either call Reset or take a new
 * object before they hash something else. CRC parameters also carry a division table that is made
 * when needed and shared by the algorithms that use them.
 */
#include "Mosswick/ChecksumHashAlgorithm.h"
#include "Mosswick/CrcHashAlgorithm.h"
#include "Mosswick/HashingFile.h"
#include "Mosswick/MessageDigests.h"

#include "BrevoObjects/MemoryFile.h"
#include "BrevoObjects/ModuleInfo.h"
#include "Mosswick/ResourceFile.h"
#include "ObjectLibrary/Format.h"
#include "ObjectLibrary/Resources.h"
#include "Support/Bytes.h"
#include "Support/Expect.h"
#include "Support/Properties.h"
#include "Support/TemporaryFolder.h"

#include <memory>
#include <thread>

using Brv::CArray;
using Brv::CUnicodeString;

namespace {

using CParams = CCrcHashAlgorithmParams;

// CRC catalogues give their check values for these nine digits.
const std::string checkText = "123456789";

// Gives the digest as hexadecimal text in the order of its bytes. The array holds a byte
// beforehand, which must not show up in the text: GetResult has to replace the contents and not
// append to them.
std::string resultOf(const CHashAlgorithm& algorithm)
{
    CArray<unsigned char> result;
    result.Add(1);
    algorithm.GetResult(result);
    CUnicodeString text;
    for (const unsigned char byte : result) {
        text += Brv::Format(L"%02X", byte);
    }
    return Brv::CString(text, 0).Ptr();
}

void process(CHashAlgorithm& algorithm, const std::string& data)
{
    algorithm.ProcessData(data.data(), static_cast<int>(data.size()));
}

// Catalogued CRCs with the value that the catalogue gives for the check text.
const struct {
    const char* Name;
    // In order: width, polynomial, initial value, final mask, bit order of the data and of the
    // result. The polynomial is written without its top bit and with the highest power first, even
    // where the data is taken lowest bit first.
    CParams Params;
    unsigned Check;
} crcs[] = {
    { "CRC-3/GSM", { 3, 0x3, 0, 0x7, CParams::BO_MsbFirst, CParams::BO_MsbFirst }, 0x4 },
    { "CRC-5/USB", { 5, 0x05, 0x1F, 0x1F, CParams::BO_LsbFirst, CParams::BO_LsbFirst }, 0x19 },
    { "CRC-8/SMBUS", { 8, 0x07, 0, 0, CParams::BO_MsbFirst, CParams::BO_MsbFirst }, 0xF4 },
    { "CRC-12/UMTS", { 12, 0x80F, 0, 0, CParams::BO_MsbFirst, CParams::BO_LsbFirst }, 0xDAF },
    { "CRC-12/DECT", { 12, 0x80F, 0, 0, CParams::BO_MsbFirst, CParams::BO_MsbFirst }, 0xF5B },
    { "CRC-16/XMODEM", { 16, 0x1021, 0, 0, CParams::BO_MsbFirst, CParams::BO_MsbFirst }, 0x31C3 },
    { "CRC-16/X-25", { 16, 0x1021, 0xFFFF, 0xFFFF, CParams::BO_LsbFirst, CParams::BO_LsbFirst }, 0x906E },
    { "CRC-24/OPENPGP", { 24, 0x864CFB, 0xB704CE, 0, CParams::BO_MsbFirst, CParams::BO_MsbFirst }, 0x21CF02 },
    { "CRC-32/ISCSI", { 32, 0x1EDC6F41, 0xFFFFFFFF, 0xFFFFFFFF, CParams::BO_LsbFirst, CParams::BO_LsbFirst }, 0xE3069283 },
    { "CRC-32/BZIP2", { 32, 0x04C11DB7, 0xFFFFFFFF, 0xFFFFFFFF, CParams::BO_MsbFirst, CParams::BO_MsbFirst }, 0xFC891918 },
    // The bits of the next one, turned around.
    { "CRC-32/JAMCRC reversed", { 32, 0x04C11DB7, 0xFFFFFFFF, 0, CParams::BO_LsbFirst, CParams::BO_MsbFirst }, 0x9B63D02C },
    { "CRC-32/JAMCRC", { 32, 0x04C11DB7, 0xFFFFFFFF, 0, CParams::BO_LsbFirst, CParams::BO_LsbFirst }, 0x340BC6D9 },
};

TEST(HashAlgorithmsTest, DigestsArePublishedOnes)
{
    // The bytes of a CRC can stand lowest first: 0xCBF43926 appears as 2639F4CB. A null pointer
    // means that no value is given for the check text, and then the result is only compared with
    // that of the same data in pieces.
    const struct {
        std::unique_ptr<CHashAlgorithm> Algorithm;
        const char* OfNothing;
        const char* OfCheckText;
    } cases[] = {
        { std::make_unique<CChecksumHashAlgorithm>(), "00000000", nullptr },
        { std::make_unique<CCrcHashAlgorithm>(ZlibCrc32Params), "00000000", "2639F4CB" },
        { std::make_unique<CMd5HashAlgorithm>(), "D41D8CD98F00B204E9800998ECF8427E", "25F9E794323B453885F5181F1B624D0B" },
        { std::make_unique<CSha1HashAlgorithm>(), "DA39A3EE5E6B4B0D3255BFEF95601890AFD80709",
            "F7C3BC1D808E04732ADF679965CCC34CA7AE3441" },
    };
    for (const auto& [algorithm, ofNothing, ofCheckText] : cases) {
        // An empty piece may come with a null pointer and must leave the algorithm in its initial
        // state.
        algorithm->ProcessData(nullptr, 0);
        EXPECT_EQ(resultOf(*algorithm), ofNothing);
        process(*algorithm, checkText);
        const std::string whole = resultOf(*algorithm);
        if (ofCheckText != nullptr) {
            EXPECT_EQ(whole, ofCheckText);
        }
        // In pieces, with a look in between.
        algorithm->Reset();
        process(*algorithm, checkText.substr(0, 4));
        // Asking for a result must not finish the computation, since the other five digits are
        // still to follow and have to lead to the same digest.
        EXPECT_NE(resultOf(*algorithm), whole);
        process(*algorithm, checkText.substr(4));
        EXPECT_EQ(resultOf(*algorithm), whole);
    }
}

TEST(HashAlgorithmsTest, AnyCrcIsComputedFromItsParameters)
{
    for (const auto& [name, params, check] : crcs) {
        CCrcHashAlgorithm crc(params);
        process(crc, checkText);
        EXPECT_EQ(crc.GetResult(), check) << name;
    }
}

TEST(HashAlgorithmsTest, CrcOfOddWidthFillsItsLastByte)
{
    // The indexes depend on the order of the table above: 4 is CRC-12/DECT and 3 is CRC-12/UMTS.
    // The 12 bits of F5B are moved up to fill the bytes from the top and give F5 B0. With the
    // lowest bit first, DAF keeps its place and gives AF 0D.
    CCrcHashAlgorithm highestFirst(crcs[4].Params);
    process(highestFirst, checkText);
    EXPECT_EQ(resultOf(highestFirst), "F5B0");
    CCrcHashAlgorithm lowestFirst(crcs[3].Params);
    process(lowestFirst, checkText);
    EXPECT_EQ(resultOf(lowestFirst), "AF0D");
}

TEST(HashAlgorithmsTest, ThreadsShareOneDivisionTable)
{
    // Fresh parameters, so their table does not exist yet and whichever thread needs it first has
    // to make it. They are constant, yet the table and its flag change.
    const CParams params = { 16, 0x1021, 0, 0, CParams::BO_MsbFirst, CParams::BO_MsbFirst };
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; i++) {
        threads.emplace_back([&] {
            CCrcHashAlgorithm crc(params);
            process(crc, checkText);
            EXPECT_EQ(crc.GetResult(), 0x31C3u);
        });
    }
    // The threads refer to the local parameters and must have ended before the test looks at the
    // flag or returns.
    for (std::thread& thread : threads) {
        thread.join();
    }
    EXPECT_TRUE(params.DivisionTableInitialized);
}

TEST(HashAlgorithmsTest, CrcParametersAreDumpedAsSourceText)
{
    const CParams params = { 8, 0x07, 0, 0, CParams::BO_MsbFirst, CParams::BO_LsbFirst };
    EXPECT_EQ(params.Dump(), CUnicodeString(L"static const CCrcHashAlgorithmParams CrcHashAlgorithmParams = {\r\n"
                                            L"\t/* Width */ 8,\r\n"
                                            L"\t/* Polynome */ 0x00000007,\r\n"
                                            L"\t/* InitialValue */ 0x00000000,\r\n"
                                            L"\t/* FinalXorMask */ 0x00000000,\r\n"
                                            L"\t/* DataBitOrder */ CCrcHashAlgorithmParams::BO_MsbFirst,\r\n"
                                            L"\t/* ResultBitOrder */ CCrcHashAlgorithmParams::BO_LsbFirst,\r\n"
                                            L"\t/* DivisionTableInitialized */ false\r\n};\r\n"));
    // Only now does the dump contain the table, four entries to a line. The remainders of this
    // 8-bit CRC stand in the top byte of each entry, so the polynomial 0x07 appears as 0x07000000.
    params.InitializeDivisionTable();
    const std::wstring withTable = params.Dump().Ptr();
    constexpr const wchar_t* tableStart = L"*/ true,\r\n\t/* DivisionTable */ {\r\n"
                                          L"\t\t0x00000000, 0x07000000, 0x0E000000, 0x09000000,\r\n";
    EXPECT_NE(withTable.find(tableStart), std::wstring::npos);
    EXPECT_TRUE(withTable.ends_with(L", 0xF3000000\r\n\t}\r\n};\r\n"));
}

TEST(HashAlgorithmsTest, ChecksumTakesMembersOfSetsAsSignedNumbers)
{
    // The lowest byte of the sum comes first. As data, 0xC8 counts as 200 and the upper bytes stay
    // zero; as a member of a set it counts as -56, which fills them with FF. The set gets 0xC8
    // first, but the low byte is still that of 1 followed by 0xC8.
    CChecksumHashAlgorithm checksum;
    process(checksum, "\x01\xC8");
    EXPECT_EQ(resultOf(checksum), "E8000000");
    checksum.Reset();
    Brv::CCharSet set;
    set.Add(0xC8);
    set.Add(1);
    checksum.Add(set);
    EXPECT_EQ(resultOf(checksum), "E8FFFFFF");
}

TEST(HashAlgorithmsTest, ObjectIsHashedAsItIsStored)
{
    const Brv::CPtr<Brv::IObject> object = Testing::NewInt(0x12345678);
    // These are the bytes that the object writes into an archive, and hashing the object must give
    // the same digest as hashing them.
    const Testing::CBytes bytes = Testing::StoreWith([&](Brv::CArchive& archive) { object->Serialize(archive); });
    CMd5HashAlgorithm ofBytes;
    ofBytes.ProcessData(bytes.data(), static_cast<int>(bytes.size()));
    CMd5HashAlgorithm ofObject;
    ofObject.ProcessObject(object);
    EXPECT_EQ(ofObject.GetResult(), ofBytes.GetResult());
}

TEST(HashAlgorithmsTest, FilesAreHashedToTheirEnd)
{
    const Testing::CTemporaryFolder folder;
    // Static, so that the bytes handed to AddResource stay in place after the test ends.
    static const std::string longest(100'000, 'x');
    for (const int size : { 0, 5, 65536, 100'000 }) {
        const std::string data = longest.substr(0, size);
        CMd5HashAlgorithm expected;
        process(expected, data);

        Testing::WriteBytes(folder / L"a", data);
        CMd5HashAlgorithm ofFile;
        ofFile.ProcessFile(folder / L"a");
        EXPECT_EQ(ofFile.GetResult(), expected.GetResult()) << size;

        // Such a file cannot be read at its end.
        const CUnicodeString name = Brv::UnicodeStr(size, 10);
        // The size in decimal serves as the name, which gives each round a resource of its own.
        Brv::AddResource(Brv::GetCurrentModuleHandle(), name.Ptr(), L"HashAlgorithmsTest", longest.data(), size);
        CResourceFile resource(name.Ptr(), L"HashAlgorithmsTest", nullptr);
        CMd5HashAlgorithm ofResource;
        ofResource.ProcessFile(&resource);
        EXPECT_EQ(ofResource.GetResult(), expected.GetResult()) << size;
    }
}

TEST(HashAlgorithmsTest, HashingFileSeesWhatPassesThrough)
{
    Brv::CMemoryFile memory(16);
    CCrcHashAlgorithm written(ZlibCrc32Params);
    CHashingFile output(&written, &memory);
    output.Write(checkText.data(), 9);
    EXPECT_EQ(written.GetResult(), 0xCBF43926u);
    EXPECT_EQ(output.GetPosition(), 9);

    // A second algorithm is needed because the first one already holds the bytes that were
    // written.
    CCrcHashAlgorithm read(ZlibCrc32Params);
    CHashingFile input(&read, &memory);
    // Both wrappers use the same memory file, whose position is still 9 after the writing.
    input.Seek(0, Brv::CBaseFile::Begin);
    char buffer[16];
    // Only the 9 bytes that were really read may be hashed, not the 16 that were asked for.
    EXPECT_EQ(input.Read(buffer, 16), 9);
    EXPECT_EQ(read.GetResult(), 0xCBF43926u);

    // Without a file behind it, reading yields nothing, but there is no position to ask for.
    CHashingFile nowhere(&read, nullptr);
    EXPECT_EQ(nowhere.Read(buffer, 16), 0);
    EXPECT_INTERNAL_ERROR_IN(nowhere.GetPosition(), L"HashingFile");
}

} // namespace
