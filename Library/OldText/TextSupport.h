#pragma once

#include "BrevoObjects/Object.h"

namespace OldText {

// Class name "TextSupport". Texts of this model need no help any more.
class ITextSupport : public virtual Brv::IObject {
public:
    virtual void Compact() = 0;
};

class CTextSupport : public ITextSupport {
public:
    void Compact() override {}
};

} // namespace OldText
