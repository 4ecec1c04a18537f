// Loads and unloads real modules from a program that is not linked with them.

#include "BrevoObjects/ClassRegistrar.h"
#include "Interfaces/SetScalarProperty.h"
#include "ObjectLibrary/ModuleStartup.h"
#include "ObjectLibrary/Modules.h"
#include "Platform/ExecutableEntry.h"
#include "Support/Expect.h"
#include "Support/TemporaryFolder.h"
#include "Text/Model/IAbstractText.h"

#include <gtest/gtest.h>

#include <dlfcn.h>

#include <optional>
#include <thread>

namespace {

// TEST_MODULE has to expand to a string literal: put next to L"", it becomes part of one wide
// literal. The same goes for DOCUMENT_MODEL.
const Brv::CUnicodeString testModule = L"" TEST_MODULE;
const Brv::CUnicodeString documentModel = L"" DOCUMENT_MODEL;

// Empty classes that are there only to be registered under a name.
class CNeededByModule : public Brv::IObject {};
class CAnotherModuleClass : public Brv::IObject {};

using TEvents = std::vector<std::wstring>;

// Filled by the trace listener of the fixture and emptied by takeEvents().
TEvents events;

// Empties the log as it returns it, so each expectation sees only what happened since the last
// call.
TEvents takeEvents()
{
    return std::exchange(events, {});
}

// What the test module does and leaves, with its log in `events`.
class TestModule : public testing::Test {
protected:
    // The listener has to be in place before a module is opened, as the module logs while it is
    // being loaded.
    TestModule()
    {
        Brv::SetTraceListener([](const Brv::CUnicodeString& text) { events.push_back(text.Ptr()); });
    }
    ~TestModule() override { Brv::SetTraceListener(nullptr); }

    // The module's hook fails if this name is not registered. Being optional, the registration can
    // be dropped by a test before it opens the module.
    std::optional<Brv::CClassRegistrar<CNeededByModule>> needed{ L"Test.NeededByModule" };
};

} // namespace

TEST_F(TestModule, IsAttachedOnceAndDetachedOnce)
{
    // The second round shows that unloading left nothing behind that would disturb a new load.
    for (int round = 0; round < 2; round++) {
        void* const module = Brv::OpenModule(testModule);
        ASSERT_NE(module, nullptr);
        // The numbers are the reasons passed to a DllMain: 1 for attaching to the process, 0 for
        // detaching, and 2 for a new thread, which is sent by hand below.
        EXPECT_EQ(takeEvents(), (TEvents{ L"start", L"hook 1" }));
        EXPECT_EQ(PortLayer::GetModuleState(module), PortLayer::Attached);
        EXPECT_TRUE(Brv::IsRegisteredModule(module) && Brv::IsResourceModule(module));
        EXPECT_TRUE(Brv::IsRegisteredClassName(L"Test.ModuleClass"));

        using TEntry = int (*)(void*, unsigned, void*);
        EXPECT_EQ(reinterpret_cast<TEntry>(GetProcAddress(module, "DllMain"))(module, 2, nullptr), 1);
        EXPECT_EQ(takeEvents(), TEvents{ L"hook 2" });
        EXPECT_FALSE(Brv::IsInsideStaticPart());

        // Gives back the only reference, so the module is unloaded within this call and its last
        // events are already in the log on the next line.
        dlclose(module);
        EXPECT_EQ(takeEvents(), (TEvents{ L"hook 0", L"end" }));
        EXPECT_EQ(GetModuleHandleW(testModule.Ptr()), nullptr);
        EXPECT_EQ(PortLayer::GetModuleState(module), PortLayer::NotLoaded);
        EXPECT_FALSE(Brv::IsRegisteredModule(module) || Brv::IsResourceModule(module));
        EXPECT_FALSE(Brv::IsRegisteredClassName(L"Test.ModuleClass"));
    }
}

TEST_F(TestModule, FailsWhenItsHookThrows)
{
    // Takes away the class that the hook asks for when attaching. The detaching call still comes
    // after the failure, and OpenModule reports it by returning null.
    needed.reset();
    EXPECT_EQ(Brv::OpenModule(testModule), nullptr);
    EXPECT_EQ(takeEvents(), (TEvents{ L"start", L"hook 1", L"hook 0", L"end" }));
}

TEST_F(TestModule, FailsWithoutItsHookWhenARegistrationFailed)
{
    // Occupies the name first, so the module's own registration fails. Its hook is then never
    // called with 1, but still with 0. LoadModule throws where OpenModule would return null.
    const Brv::CClassRegistrar<CAnotherModuleClass> taken(L"Test.ModuleClass");
    EXPECT_FILE_ERROR(Brv::LoadModule(testModule), Brv::CFileException::OpenFailed);
    EXPECT_EQ(takeEvents(), (TEvents{ L"start", L"hook 0", L"end" }));
    EXPECT_FALSE(Brv::HasStaticPartError());
    // The name that is still registered is the one held by `taken`: the failed module must not
    // remove a registration that is not its own.
    EXPECT_TRUE(Brv::IsRegisteredClassName(L"Test.ModuleClass"));
}

// Two threads may load modules at a time: neither may end the static part of the other.
TEST_F(TestModule, LeavesOtherThreadsInTheirStaticPart)
{
    // Static, so that the listener can use it without a capture. It is set to false separately,
    // because the initial value would not come back if the test ran again.
    static bool isInsideElsewhere;
    isInsideElsewhere = false;
    Brv::SetTraceListener([](const Brv::CUnicodeString&) {
        // Runs for each event of the loading module and asks from a fresh thread. Joining makes
        // sure that the answer is written before the module goes on. Each event overwrites the
        // answer, so the last one counts.
        std::thread([] { isInsideElsewhere = Brv::IsInsideStaticPart(); }).join();
    });
    Brv::BeginStaticPart();
    void* const module = Brv::OpenModule(testModule);
    Brv::EndStaticPart();
    EXPECT_TRUE(isInsideElsewhere);
    // Comes before dlclose, so that the events of unloading do not reach the listener.
    Brv::SetTraceListener(nullptr);
    dlclose(module);
}

TEST(DocumentModel, GivesObjectsByNameUntilItIsUnloaded)
{
    const Brv::CUnicodeString setClass = L"Properties.StandalonePropertySet";
    for (int round = 0; round < 2; round++) {
        void* const module = Brv::OpenModule(documentModel);
        ASSERT_NE(module, nullptr);
        {
            // The objects live in an inner scope because their code is in the module: they must be
            // destroyed before dlclose removes it.
            const Brv::CPtr<IPropertySet> set = Brv::CreateObject<IPropertySet>(setClass);
            SetScalarProperty<int>(set, L"Number", 7, L"Properties.IntProperty");
            const Brv::CPtr<IPropertySet> copy = Brv::DuplicateObject<IPropertySet>(set);
            EXPECT_EQ(Brv::CheckedCast<IScalarProperty<int>>(copy->GetPropertyRW(L"Number"))->Get(), 7);
            // Raised over there, recognised and freed here.
            EXPECT_INTERNAL_ERROR(set->SetProperty(L"", copy), L"src/PropertySetImpl", 75);

            const Brv::CPtr<IAbstractText> text = Brv::CreateObject<IAbstractText>(L"Text::AbstractText");
            const Brv::CPtr<ICharParams> params = Brv::CreateObject<ICharParams>(L"Text::CharParams");
            text->InsertEmptyParagraph(0)->Insert(0, L'a', params);
            EXPECT_EQ(text->Item(0)->Text(), L"a");
            // The paragraph holds one character, so position 2 lies beyond its end.
            EXPECT_INTERNAL_ERROR_IN(text->Item(0)->Insert(2, L'b', params), L"Text/AbstractTextParagraph");
        }
        // The constructors of the classes that clients may derive from.
        EXPECT_NE(dlsym(module, "_ZN7OldText23CDocumentGlobalDataImplC1Ev"), nullptr);
        // These are names as the Itanium C++ ABI mangles them, with C1 for the constructor of a
        // complete object. dlsym finds them only if the module exports them.
        EXPECT_NE(dlsym(module, "_ZN19CDocumentGlobalDataC1Ev"), nullptr);
        dlclose(module);
        EXPECT_EQ(GetModuleHandleW(documentModel.Ptr()), nullptr);
        EXPECT_EQ(PortLayer::GetModuleState(module), PortLayer::NotLoaded);
        // Unregistering is what runs the end hook.
        EXPECT_FALSE(Brv::IsRegisteredModule(module));
        EXPECT_FALSE(Brv::IsRegisteredClassName(setClass));
    }
}

TEST(DocumentModel, KeepsItsClassesWhenASecondCopyIsRefused)
{
    const Testing::CTemporaryFolder folder;
    const Brv::CUnicodeString copy = folder / L"libCopy.so";
    // Under another path the loader treats the file as a separate library. It brings the same
    // class names, so its registration fails, and cleaning up after it must not remove the names
    // of the first module.
    Brv::FileSystem::Copy(documentModel, copy);
    void* const module = Brv::OpenModule(documentModel);
    EXPECT_EQ(Brv::OpenModule(copy), nullptr);
    EXPECT_TRUE(Brv::IsRegisteredClassName(L"Properties.IntProperty"));
    dlclose(module);
    EXPECT_FALSE(Brv::IsRegisteredClassName(L"Properties.IntProperty"));
}

TEST(OpenModule, RefusesWhatIsNoModule)
{
    EXPECT_EQ(Brv::OpenModule(L""), nullptr);
    EXPECT_EQ(Brv::OpenModule(L"/nowhere/libNowhere.so"), nullptr);
}

// The module is still loaded when the process ends: that must end well too.
TEST(DocumentModel, MayStayLoaded)
{
    // The reference is never given back, so a later dlclose could not unload the model. Tests that
    // expect it to be unloaded have to run before this one, as they do in the present order.
    Brv::LoadModule(documentModel);
    EXPECT_TRUE(Brv::IsLoadedModule(documentModel));
}

// The arguments are wide strings here, which InitGoogleTest accepts through an overload. It
// removes the flags it knows and adjusts the count, hence the pointer.
int BrevoMain(int argumentCount, wchar_t** arguments)
{
    testing::InitGoogleTest(&argumentCount, arguments);
    return RUN_ALL_TESTS();
}
