// RSA signatures (PKCS#1 version 1.5) over SHA-256 digests. Keys are XML text, see RsaKey.h. Standard tools
// make the same: openssl dgst -sha256 -sign private.pem file > file.sig
#pragma once

#include "engine/core/Bytes.h"

namespace Zavel::Security {

class Signature {
public:
    // Takes the digest, not the message. `dwKeySize` as in AsymmetricEncryption.
    static Bytes Signature_SHA256(ByteView hash, std::string_view keyXmlString, int dwKeySize);
    static bool VerifySignature_SHA256(ByteView hash, ByteView signature, std::string_view keyXmlString,
                                       int dwKeySize);
};

}  // namespace Zavel::Security
