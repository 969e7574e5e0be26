/*
 * Encrypts and decrypts with RSA through OpenSSL, and makes new key pairs as blobs or XML. The
 * four public operations differ only in how they read the key; each then goes through Crypt(),
 * which picks the direction and the padding. Both sides must use the same fOAEP, or decryption
 * fails.
 */
#include "framework/security/AsymmetricEncryption.h"

#include <openssl/rsa.h>

#include "framework/security/CryptographicException.h"
#include "framework/security/RsaKey.h"

namespace Zavel::Security {

std::pair<Bytes, Bytes> AsymmetricEncryption::CreatEncryptionKeyBlob(int dwKeySize) {
    RsaKey key = CreateRsaKey(dwKeySize);
    // The public form comes first, the private second. Both are written from the same key, so they
    // belong together.
    return {RsaKeyToBlob(key, false), RsaKeyToBlob(key, true)};
}

std::pair<std::string, std::string> AsymmetricEncryption::CreatEncryptionKeyXmlString(int dwKeySize) {
    RsaKey key = CreateRsaKey(dwKeySize);
    return {RsaKeyToXml(key, false), RsaKeyToXml(key, true)};
}

static Bytes Crypt(ByteView data, const RsaKey& key, bool fOAEP, bool encrypt) {
    // Checked up front so that a public key gets its own message instead of the general one below
    // about damage or another key.
    if (!encrypt && !HasPrivatePart(key)) throw CryptographicException("only the private key decrypts");
    std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)> cipher(EVP_PKEY_CTX_new(key.get(), nullptr),
                                                                       &EVP_PKEY_CTX_free);
    auto crypt = encrypt ? EVP_PKEY_encrypt : EVP_PKEY_decrypt;
    // No result is longer than the modulus: 256 bytes for a 2048-bit key. Encryption fills all of
    // it, while decryption sets `size` to the shorter plain text, hence the resize at the end.
    Bytes result(size_t(EVP_PKEY_get_size(key.get())));
    size_t size = result.size();
    // OAEP hashes with SHA-1 unless told otherwise.
    if ((encrypt ? EVP_PKEY_encrypt_init : EVP_PKEY_decrypt_init)(cipher.get()) <= 0 ||
        EVP_PKEY_CTX_set_rsa_padding(cipher.get(), fOAEP ? RSA_PKCS1_OAEP_PADDING : RSA_PKCS1_PADDING) <= 0 ||
        crypt(cipher.get(), result.data(), &size, data.data(), data.size()) <= 0)
        throw CryptographicException(encrypt ? "not encrypted" : "not decrypted: damaged, or another key");
    result.resize(size);
    return result;
}

static RsaKey BlobKey(ByteView keyBlob) {
    if (keyBlob.empty()) throw ArgumentNullException("keyBlob");
    return RsaKeyFromBlob(keyBlob);
}

Bytes AsymmetricEncryption::RSABlobEncrypt(ByteView data, ByteView keyBlob, int, bool fOAEP) {
    return Crypt(data, BlobKey(keyBlob), fOAEP, true);
}
Bytes AsymmetricEncryption::RSABlobDecrypt(ByteView data, ByteView keyBlob, int, bool fOAEP) {
    return Crypt(data, BlobKey(keyBlob), fOAEP, false);
}
Bytes AsymmetricEncryption::RSAXmlEncrypt(ByteView data, std::string_view keyXmlString, int, bool fOAEP) {
    return Crypt(data, RsaKeyFromXml(keyXmlString), fOAEP, true);
}
Bytes AsymmetricEncryption::RSAXmlDecrypt(ByteView data, std::string_view keyXmlString, int, bool fOAEP) {
    return Crypt(data, RsaKeyFromXml(keyXmlString), fOAEP, false);
}

}  // namespace Zavel::Security
