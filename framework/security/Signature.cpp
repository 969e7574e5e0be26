/*
 * Signs SHA-256 digests with an RSA key from XML and verifies such signatures. Both paths reject
 * empty input, read the key through KeyOf(), and let Begin() set up the same padding and digest,
 * so that what one makes the other accepts.
 */
#include "framework/security/Signature.h"

#include <openssl/err.h>
#include <openssl/rsa.h>

#include "framework/security/CryptographicException.h"
#include "framework/security/RsaKey.h"

namespace Zavel::Security {

using Context = std::unique_ptr<EVP_PKEY_CTX, decltype(&EVP_PKEY_CTX_free)>;

static Context Begin(const RsaKey& key, int (*init)(EVP_PKEY_CTX*)) {
    Context context(EVP_PKEY_CTX_new(key.get(), nullptr), &EVP_PKEY_CTX_free);
    // The operation has to be started before its padding and digest can be set. Naming SHA-256
    // makes OpenSSL embed the digest's identifier in the signature and insist on a hash of 32
    // bytes.
    if (init(context.get()) <= 0 || EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) <= 0 ||
        EVP_PKEY_CTX_set_signature_md(context.get(), EVP_sha256()) <= 0)
        throw CryptographicException("this key makes no signatures");
    return context;
}

static RsaKey KeyOf(std::string_view keyXmlString) {
    if (keyXmlString.empty()) throw ArgumentNullException("keyXmlString");
    return RsaKeyFromXml(keyXmlString);
}

Bytes Signature::Signature_SHA256(ByteView hash, std::string_view keyXmlString, int) {
    if (hash.empty()) throw ArgumentNullException("hash");
    RsaKey key = KeyOf(keyXmlString);
    if (!HasPrivatePart(key)) throw CryptographicException("only the private key signs");
    Context context = Begin(key, EVP_PKEY_sign_init);
    // A signature is as long as the modulus, so 256 bytes for a 2048-bit key.
    Bytes signature(size_t(EVP_PKEY_get_size(key.get())));
    size_t size = signature.size();
    if (EVP_PKEY_sign(context.get(), signature.data(), &size, hash.data(), hash.size()) <= 0)
        throw CryptographicException("not signed");
    signature.resize(size);
    return signature;
}

bool Signature::VerifySignature_SHA256(ByteView hash, ByteView signature, std::string_view keyXmlString,
                                       int) {
    if (hash.empty()) throw ArgumentNullException("hash");
    if (signature.empty()) throw ArgumentNullException("signature");
    RsaKey key = KeyOf(keyXmlString);
    Context context = Begin(key, EVP_PKEY_verify_init);
    // Only 1 means valid; a mismatch and an error both give false. The error queue is emptied
    // afterwards, or the next CryptographicException would quote this mismatch as its reason.
    bool valid =
        EVP_PKEY_verify(context.get(), signature.data(), signature.size(), hash.data(), hash.size()) == 1;
    ERR_clear_error();  // a wrong signature is an answer, no failure
    return valid;
}

}  // namespace Zavel::Security
