// A flag that is up for the length of a scope, as while an object is being loaded.
#pragma once

namespace Brv {

class CRaisedFlag {
public:
    explicit CRaisedFlag(bool& flag) : flag(flag), wasRaised(flag) { flag = true; }
    ~CRaisedFlag() { flag = wasRaised; }
    CRaisedFlag(const CRaisedFlag&) = delete;
    CRaisedFlag& operator=(const CRaisedFlag&) = delete;

private:
    bool& flag;
    bool wasRaised;
};

} // namespace Brv
