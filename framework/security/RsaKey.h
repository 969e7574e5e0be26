// RSA keys in the two forms that others hand us. XML is the key-value form of XML signatures:
//     <RSAKeyValue><Modulus>Base64</Modulus><Exponent>AQAB</Exponent> and for private keys P, Q, DP, DQ,
//     InverseQ, D
// A blob is the CryptoAPI's PUBLICKEYBLOB or PRIVATEKEYBLOB. Unreadable keys raise CryptographicException.
#pragma once

#include <openssl/evp.h>

#include <memory>

#include "engine/core/Bytes.h"

namespace Zavel::Security {

struct RsaKeyFree {
    void operator()(EVP_PKEY* key) const { EVP_PKEY_free(key); }
};
using RsaKey = std::unique_ptr<EVP_PKEY, RsaKeyFree>;

RsaKey CreateRsaKey(int bits);

RsaKey RsaKeyFromXml(std::string_view xml);
std::string RsaKeyToXml(const RsaKey& key, bool withPrivate);

RsaKey RsaKeyFromBlob(ByteView blob);
Bytes RsaKeyToBlob(const RsaKey& key, bool withPrivate);

bool HasPrivatePart(const RsaKey& key);

}  // namespace Zavel::Security
