/*
 * Encrypts and decrypts with AES-CBC through OpenSSL. Both directions share Crypt(), which has
 * CipherFor() check the key and vector and choose the AES variant by key length. Decryption needs
 * the same key and vector as encryption.
 */
#include "framework/security/SymmetricEncryption.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include "framework/security/CryptographicException.h"

namespace Zavel::Security {

static constexpr size_t kBlock = 16;

static Bytes Random(size_t count) {
    Bytes bytes(count);
    if (RAND_bytes(bytes.data(), int(count)) != 1) throw CryptographicException("no random numbers");
    return bytes;
}

// 32 bytes of key select AES-256 in CipherFor().
std::pair<Bytes, Bytes> SymmetricEncryption::CreatEncryptionKey() { return {Random(32), Random(kBlock)}; }

static const EVP_CIPHER* CipherFor(ByteView key, ByteView iv) {
    if (key.empty()) throw ArgumentNullException("key");
    if (iv.empty()) throw ArgumentNullException("iv");
    if (iv.size() != kBlock) throw CryptographicException("an initialisation vector has 16 bytes");
    switch (key.size()) {
        case 16:
            return EVP_aes_128_cbc();
        case 24:
            return EVP_aes_192_cbc();
        case 32:
            return EVP_aes_256_cbc();
        default:
            throw CryptographicException("a key has 16, 24 or 32 bytes");
    }
}

static Bytes Crypt(ByteView data, ByteView key, ByteView iv, bool encrypt) {
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                           &EVP_CIPHER_CTX_free);
    // OpenSSL takes the length as an int; keeping one block below the limit lets the padded size
    // fit as well.
    if (data.size() > INT32_MAX - kBlock) throw CryptographicException("too much data at once");
    // Padding adds 1 to 16 bytes, so one extra block is always enough.
    Bytes result(data.size() + kBlock);
    int written = 0, last = 0;
    // CipherFor() runs before the call and raises an exception for wrong sizes. That matters
    // because OpenSSL gets bare pointers and reads as many bytes as the cipher needs.
    if (EVP_CipherInit_ex(cipher.get(), CipherFor(key, iv), nullptr, key.data(), iv.data(), encrypt) != 1 ||
        EVP_CipherUpdate(cipher.get(), result.data(), &written, data.data(), int(data.size())) != 1 ||
        EVP_CipherFinal_ex(cipher.get(), result.data() + written, &last) != 1)
        throw CryptographicException(encrypt ? "not encrypted" : "not decrypted: damaged, or another key");
    // 20 bytes encrypt to 16 from the update and 16 from the final step, 32 in all. Decrypting
    // those gives 16 and then 4, once the padding is taken off.
    result.resize(size_t(written) + size_t(last));
    return result;
}

Bytes SymmetricEncryption::AesEncrypt(ByteView data, ByteView key, ByteView iv) {
    return Crypt(data, key, iv, true);
}
Bytes SymmetricEncryption::AesDecrypt(ByteView data, ByteView key, ByteView iv) {
    return Crypt(data, key, iv, false);
}

}  // namespace Zavel::Security
