// A key that is none, damaged data, or a wrong key: the cryptography library's refusal in one type.
#pragma once

#include "engine/core/Errors.h"

namespace Zavel::Security {

class CryptographicException : public Exception {
public:
    // Adds the library's own reason, if it left one on this thread.
    explicit CryptographicException(const std::string& what);
};

}  // namespace Zavel::Security
