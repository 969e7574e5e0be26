// AES with cipher block chaining and PKCS#7 padding. It hides data but doesn't protect it from changes.
#pragma once

#include <utility>

#include "engine/core/Bytes.h"

namespace Zavel::Security {

class SymmetricEncryption {
public:
    // A new random key (256 bits) and initialisation vector.
    static std::pair<Bytes, Bytes> CreatEncryptionKey();
    // The key has 16, 24 or 32 bytes, the vector 16. An empty one counts as missing.
    static Bytes AesEncrypt(ByteView data, ByteView key, ByteView iv);
    // Raises CryptographicException for damaged data or a wrong key.
    static Bytes AesDecrypt(ByteView data, ByteView key, ByteView iv);
};

}  // namespace Zavel::Security
