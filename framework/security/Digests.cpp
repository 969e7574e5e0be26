/*
 * Computes MD5 and SHA-256 through one OpenSSL wrapper. Each public function picks the algorithm
 * and calls a Hash() overload, which starts a Digest, adds the input whole or in blocks, and
 * finishes it once.
 */
#include "framework/security/Digests.h"

#include <openssl/evp.h>

#include <istream>

#include "framework/security/CryptographicException.h"

namespace Zavel::Security {

namespace {

class Digest {
public:
    explicit Digest(const EVP_MD* kind) { Check(EVP_DigestInit_ex(_context.get(), kind, nullptr)); }
    void Add(ByteView bytes) { Check(EVP_DigestUpdate(_context.get(), bytes.data(), bytes.size())); }
    Bytes Finish() {
        // The size comes from the context, so the same code serves 16 bytes of MD5 and 32 of
        // SHA-256.
        Bytes digest(EVP_MD_CTX_get_size(_context.get()));
        Check(EVP_DigestFinal_ex(_context.get(), digest.data(), nullptr));
        return digest;
    }

private:
    static void Check(int done) {
        if (done != 1) throw CryptographicException("no digest");
    }
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> _context{EVP_MD_CTX_new(), &EVP_MD_CTX_free};
};

Bytes Hash(const EVP_MD* kind, ByteView input) {
    Digest digest(kind);
    digest.Add(input);
    return digest.Finish();
}

Bytes Hash(const EVP_MD* kind, std::istream& input) {
    Digest digest(kind);
    char block[1 << 16];
    // The last, short read fails but still has bytes, so gcount() decides: 100000 bytes arrive as
    // 65536, 34464, then 0.
    while (input.read(block, sizeof block), input.gcount() > 0)
        digest.Add(BytesOf({block, size_t(input.gcount())}));
    // Without this, a read error would pass for the end and give the digest of a part.
    if (input.bad()) throw IOException("the stream can't be read to its end");
    return digest.Finish();
}

}  // namespace

Bytes ZVMD5::GetMd5Hash_Byte(ByteView input) { return Hash(EVP_md5(), input); }
Bytes ZVMD5::GetMd5Hash_Stream(std::istream& input) { return Hash(EVP_md5(), input); }
Bytes ZVSHA256::GetSHA256Hash_Byte(ByteView input) { return Hash(EVP_sha256(), input); }
Bytes ZVSHA256::GetSHA256Hash_Stream(std::istream& input) { return Hash(EVP_sha256(), input); }

}  // namespace Zavel::Security
