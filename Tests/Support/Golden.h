// Archive forms are for ever: the bytes are compared with a committed file of hexadecimal
// text in Tests/Golden. A new form is written by running the test with WRITE_GOLDEN=1; an
// existing file is never written over.
#pragma once

#include "Support/Bytes.h"

#include <string>

namespace Testing {

void ExpectGolden(const std::string& name, const CBytes& bytes);

} // namespace Testing
