// A user dictionary in the folder of a language database. Whoever names it holds this object: the
// languages of the database, the copies that clients edit, and the dictionaries shown to users.
//
//   new     goes from the disk with the last who holds it
//   kept    a saved database may name it, so it stays
#pragma once

#include "BrevoObjects/Object.h"
#include "ObjectLibrary/FileSystem.h"

class CUserDictionaryFile : public Brv::IObject {
public:
    enum TState {
        New,
        Kept
    };

    // A detached database has names and no paths.
    CUserDictionaryFile(const Brv::CUnicodeString& name, const Brv::CUnicodeString& path, TState state) :
        name(name),
        path(path),
        state(state)
    {
    }
    ~CUserDictionaryFile() override
    {
        if (state == New) {
            Remove();
        }
    }

    const Brv::CUnicodeString& Name() const { return name; }
    const Brv::CUnicodeString& Path() const { return path; }
    void Keep() { state = Kept; }
    // At once. From then on others may have a file of this name, which is no concern of this object.
    void Remove()
    {
        state = Kept;
        Brv::WarnOnError([this] { Brv::FileSystem::RemoveIgnoreErrors(path); });
    }

private:
    const Brv::CUnicodeString name;
    const Brv::CUnicodeString path;
    TState state;
};
