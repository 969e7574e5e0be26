// RSA encryption of short data: at most the key's length less 42 bytes with OAEP padding, less 11 without.
// Whoever holds the public key encrypts, the private key decrypts. `dwKeySize` (bits) is for callers that set
// a cipher up beforehand; the key given decides.
#pragma once

#include <utility>

#include "engine/core/Bytes.h"

namespace Zavel::Security {

class AsymmetricEncryption {
public:
    // The public and the private key of a new pair; see RsaKey.h for both forms.
    static std::pair<Bytes, Bytes> CreatEncryptionKeyBlob(int dwKeySize);
    static std::pair<std::string, std::string> CreatEncryptionKeyXmlString(int dwKeySize);

    static Bytes RSABlobEncrypt(ByteView data, ByteView keyBlob, int dwKeySize, bool fOAEP);
    static Bytes RSABlobDecrypt(ByteView data, ByteView keyBlob, int dwKeySize, bool fOAEP);
    static Bytes RSAXmlEncrypt(ByteView data, std::string_view keyXmlString, int dwKeySize, bool fOAEP);
    static Bytes RSAXmlDecrypt(ByteView data, std::string_view keyXmlString, int dwKeySize, bool fOAEP);
};

}  // namespace Zavel::Security
