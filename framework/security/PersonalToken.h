// Stands for a person at a sign-in service where a typed name has to do. Others know the name, so the token
// is made of it and of a secret that only this user of the machine can read: all his clients make the same
// one, whichever folders they keep their players in.
#pragma once

#include <string>

namespace Zavel::Security {

struct PersonalToken {
    // Raises StorageException when the secret can't be read, or kept.
    static std::string Of(const std::string& name);
    // Of a name of which only the SHA-256 digest is known, in hexadecimal.
    static std::string OfDigest(const std::string& name);
};

}  // namespace Zavel::Security
