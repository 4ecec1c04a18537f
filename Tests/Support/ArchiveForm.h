// The archive form of a class, checked as a whole: the bytes of a filled object are those of the
// golden file, a new object that loads them stores the same again, and damaged ones do no harm.
//
//   Testing::ExpectArchiveForm("Bookmarks", bookmarks, [] { return CBookmarks(); });
//
// `make` gives a new object by value or counted; its Check() is called after each load if there is
// one. For a class that is mainly values this test and a table of its changes are enough: the golden
// files of a new and of a filled object show every value.
#pragma once

#include "Support/Damaged.h"
#include "Support/Golden.h"

namespace Testing {

template<class T>
T& ObjectOf(T& object) { return object; }
template<class T>
T& ObjectOf(Brv::CPtr<T>& object) { return *object; }

// Gives the bytes, for what else a test has to load.
template<class T, class TMake>
CBytes ExpectArchiveForm(const std::string& name, const T& object, TMake make)
{
    const CBytes bytes = StoredBytes(object);
    ExpectGolden(name, bytes);
    {
        auto loaded = make();
        LoadWith(bytes, [&](Brv::CArchive& archive) { LoadChecked(archive, ObjectOf(loaded)); });
        EXPECT_EQ(StoredBytes(ObjectOf(loaded)), bytes);
    }
    ExpectSurvivesDamage(bytes, [&](Brv::CArchive& archive) {
        auto damaged = make();
        LoadChecked(archive, ObjectOf(damaged));
    });
    return bytes;
}

} // namespace Testing
