/*
 * Checks digests, AES, RSA keys and signatures against fixed values, and sends data there and back
 * where the result is random. The tests share one RSA key of 512 bits, held as XML and as a blob,
 * and derive its public half from the XML. Failures are part of the contract: a missing argument
 * is reported by its name, unusable keys and data throw CryptographicException, and a signature
 * that doesn't match merely gives false.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "engine/core/Errors.h"
#include "engine/core/Text.h"
#include "framework/security/AsymmetricEncryption.h"
#include "framework/security/CryptographicException.h"
#include "framework/security/Digests.h"
#include "framework/security/RsaKey.h"
#include "framework/security/Signature.h"
#include "framework/security/SymmetricEncryption.h"

using namespace Zavel::Security;

namespace {

// One key in both forms, made with standard tools. Its DQ begins with a zero, which has to stay.
const std::string kXml =
    "<RSAKeyValue><Modulus>yM3pU51IjDpbfXPaylw3xB30MiPU8H5zm1inV0vshyFP+77K/QAJxTGklfxVfc/JOlEQmSMXPv"
    "HPvsM31Vk0Ow==</Modulus><Exponent>AQAB</Exponent><P>7PadLp7skPuduvR897oQhbcgGy/IrWSSGXEBAUw5xJE="
    "</P><Q>2O+m4EyoGIPxwmZJueJEwLmjpLOwJ4VI3nCw3E3aogs=</Q><DP>JVqe3omI6zXu4FjIFlkLX7jFY+O9c6/l5ALPU"
    "MAOXzE=</DP><DQ>AAGx3Zvi/W0zmq/qHKlXGzJmQOEIhlfIsskKGFegRBU=</DQ><InverseQ>RhZj/GFOgGBk0FZrRTlKm"
    "wRB9RFuhV9cUYIFNRu2zHs=</InverseQ><D>iX8NVHavNW3ENcu9tbCdcsl761VDuoUrjeSPeSQAyqla+Mg4vMjEfAnDSTS"
    "6iWtE4NPFvw7dKrxghPwbx9ed4Q==</D></RSAKeyValue>";
const char kBlob[] =
    "BwIAAACkAABSU0EyAAIAAAEAAQA7NFnVN8O+z/E+FyOZEFE6yc99VfyVpDHFCQD9yr77TyGH7EtXp1ibc37w1CMy9B3EN1zK"
    "2nN9WzqMSJ1T6c3IkcQ5TAEBcRmSZK3ILxsgt4UQuvd89Lqd+5Dsni6d9uwLotpN3LBw3kiFJ7CzpKO5wETiuUlmwvGDGKhM"
    "4Kbv2DFfDsBQzwLk5a9zveNjxbhfC1kWyFjg7jXriInenlolFUSgVxgKybLIV4YI4UBmMhtXqRzqr5ozbf3im92xAQB7zLYb"
    "NQWCUVxfhW4R9UEEm0o5RWtW0GRggE5h/GMWRuGd18cb/IRgvCrdDr/F0+BEa4m6NEnDCXzEyLw4yPhaqcoAJHmP5I0rhbpD"
    "Vet7yXKdsLW9yzXEbTWvdlQNf4k=";
const char kPublicBlob[] =
    "BgIAAACkAABSU0ExAAIAAAEAAQA7NFnVN8O+z/E+FyOZEFE6yc99VfyVpDHFCQD9yr77TyGH7EtXp1ibc37w1CMy9B3EN1zK"
    "2nN9WzqMSJ1T6c3I";
// openssl dgst -sha256 -sign
const char kMessage[] = R"({"m_VersionNumber":"小火龍"})",
           kSignature[] =
               "naZjFm6nFJuRf8OmRo6In+59U4e3ozxMJyb8RIKlpvwiRUVZO1xQm30Z06xSeJ9jwe9pqagoTSXLSesRGllskg==";

// Cuts the text before P, the first of the private numbers, which leaves Modulus and Exponent, and
// closes the root element again.
std::string PublicXml() { return kXml.substr(0, kXml.find("<P>")) + "</RSAKeyValue>"; }

// Gives the name of the parameter that the call complains about, or "none" if it passes. Other
// exceptions go on to the test and fail it.
std::string MissingArgument(const std::function<void()>& call) {
    try {
        call();
    } catch (const ArgumentNullException& e) {
        return e.Parameter();
    }
    return "none";
}

}  // namespace

TEST(Security, DigestsAreHexadecimalTextOfUtf8Bytes) {
    EXPECT_EQ(ZVMD5::GetMd5HashString_String(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(ZVMD5::GetMd5HashString_String("小火龍"), "e1c37adfe039577b1cce432af59d45ec");
    EXPECT_EQ(ZVSHA256::GetSHA256HashString_Byte(BytesOf("小火龍")),
              "58cad62cde894e081c100f64b7d74a19769c86b6c2a1afb45f92d9d4b8cda669");
    std::istringstream stream("skipped小火龍");
    // Seven is the length of "skipped", so the digest has to begin at the first byte of the
    // Chinese text.
    stream.seekg(7);
    EXPECT_EQ(ZVMD5::GetMd5Hash_Stream(stream), ZVMD5::GetMd5Hash_String("小火龍")) << "from where it stands";
}

TEST(Security, AesFollowsTheStandardAndGivesTheDataBack) {
    // The first block of the published test vectors for AES-128 with cipher block chaining.
    Bytes key = FromBase64("K34VFiiu0qar9xWICc9PPA=="), iv = FromBase64("AAECAwQFBgcICQoLDA0ODw==");
    Bytes data = FromBase64("a8G+4i5An5bpPX4Rc5MXKg==");
    Bytes secret = SymmetricEncryption::AesEncrypt(data, key, iv);
    // The vector covers one block without padding, so only the first 16 of the 32 bytes can be
    // compared with it.
    EXPECT_EQ(ToHex(ByteView(secret).first(16)), "766e1d2344cee6c9f973e46b917fd80f");
    // Data that fills its last block exactly still gets padding, since decryption takes padding
    // off in every case.
    EXPECT_EQ(secret.size(), 32u) << "a whole block of padding";
    EXPECT_EQ(SymmetricEncryption::AesDecrypt(secret, key, iv), data);

    auto [newKey, newIv] = SymmetricEncryption::CreatEncryptionKey();
    // Empty data becomes one block that is nothing but padding, and comes back empty.
    secret = SymmetricEncryption::AesEncrypt({}, newKey, newIv);
    EXPECT_EQ(secret.size(), 16u);
    EXPECT_TRUE(SymmetricEncryption::AesDecrypt(secret, newKey, newIv).empty());
    // The 15 bytes that are left aren't a whole number of blocks.
    secret.pop_back();
    EXPECT_THROW(SymmetricEncryption::AesDecrypt(secret, newKey, newIv), CryptographicException) << "cut off";
    // AES takes keys of 16, 24 or 32 bytes, so 20 is refused.
    EXPECT_THROW(SymmetricEncryption::AesEncrypt(data, Bytes(20), iv), CryptographicException);
    // Both the key and the vector are empty here. The key is the one named, so it is checked
    // first.
    EXPECT_EQ(MissingArgument([&] { SymmetricEncryption::AesEncrypt(data, {}, {}); }), "key");
}

TEST(Security, BothKeyFormsStandForTheSameKey) {
    RsaKey key = RsaKeyFromXml(kXml);
    EXPECT_EQ(RsaKeyToXml(key, true), kXml);
    EXPECT_EQ(RsaKeyToXml(key, false), PublicXml());
    EXPECT_EQ(ToBase64(RsaKeyToBlob(key, true)), kBlob);
    EXPECT_EQ(ToBase64(RsaKeyToBlob(key, false)), kPublicBlob);
    // Goes from the blob to the XML with all private numbers, which shows that the blob's byte
    // order is turned round correctly for each of them.
    EXPECT_EQ(RsaKeyToXml(RsaKeyFromBlob(FromBase64(kBlob)), true), kXml);

    for (bool oaep : {false, true}) {
        Bytes data = {1, 2, 3};
        // The public half is enough to encrypt. Decryption takes the other form of the key, so the
        // two forms have to agree in use as well.
        Bytes secret = AsymmetricEncryption::RSAXmlEncrypt(data, PublicXml(), 512, oaep);
        EXPECT_EQ(AsymmetricEncryption::RSABlobDecrypt(secret, FromBase64(kBlob), 512, oaep), data);
        EXPECT_THROW(AsymmetricEncryption::RSAXmlDecrypt(secret, PublicXml(), 512, oaep),
                     CryptographicException);
        // The key's block has 64 bytes. The older padding needs 11 of them and OAEP 42, which
        // leaves 53 and 22 for data, so 54 and 23 are each one byte too many.
        EXPECT_THROW(AsymmetricEncryption::RSAXmlEncrypt(Bytes(64 - (oaep ? 41 : 10)), kXml, 512, oaep),
                     CryptographicException)
            << "too long for one block";
    }
}

TEST(Security, KeysOfOthersAreReadAndBrokenOnesRefused) {
    // 13 is the length of the opening tag, so the body holds just the Modulus and Exponent
    // elements.
    std::string body = kXml.substr(13, kXml.find("<P>") - 13);
    // Puts in what other writers may add: a byte order mark, a declaration, a comment with a tag
    // inside, a namespace prefix, and a line break within the Modulus digits.
    std::string written =
        "\xEF\xBB\xBF<?xml version=\"1.0\"?>\n<!-- <of> the web side -->\n<ds:RSAKeyValue xmlns:ds=\"x\">\n" +
        body.substr(0, 30) + "\r\n\t" + body.substr(30) + "\n</ds:RSAKeyValue>\n";
    EXPECT_EQ(RsaKeyToXml(RsaKeyFromXml(written), false), PublicXml());
    std::string withoutQ = kXml;
    // Leaves P without Q. Such a key must be refused, not read as a public one.
    withoutQ.erase(kXml.find("<Q>"), kXml.find("<DP>") - kXml.find("<Q>"));
    for (const std::string& xml :
         {std::string("key"), std::string("<RSAKeyValue></RSAKeyValue>"), kXml.substr(0, 60),
          kXml.substr(0, 300), withoutQ, Replace(PublicXml(), "/Modulus", "/Modulo"),
          Replace(PublicXml(), "AQAB", "A?AB"), Replace(PublicXml(), "AQAB", "")})
        EXPECT_THROW(RsaKeyFromXml(xml), CryptographicException) << xml;
    Bytes blob = FromBase64(kBlob);
    // The lengths end at nothing, inside the first header, right after both headers with no
    // modulus, and among the private numbers.
    for (size_t size : {0u, 5u, 20u, 200u})
        EXPECT_THROW(RsaKeyFromBlob(ByteView(blob).first(size)), CryptographicException);
}

TEST(Security, SignaturesOfStandardToolsHoldForTheirMessageOnly) {
    Bytes hash = ZVSHA256::GetSHA256Hash_String(kMessage), signature = FromBase64(kSignature);
    // The size passed is 2048 though the key has 512 bits, and the signature still holds, so the
    // key's own length decides.
    EXPECT_TRUE(Signature::VerifySignature_SHA256(hash, signature, PublicXml(), 2048));
    // This kind of signature has no random part, so signing the same hash again must give the very
    // bytes of the other tool.
    EXPECT_EQ(Signature::Signature_SHA256(hash, kXml, 512), signature);
    EXPECT_FALSE(Signature::VerifySignature_SHA256(ZVSHA256::GetSHA256Hash_String("other"), signature,
                                                   PublicXml(), 2048));
    // A signature of the wrong length is an ordinary mismatch and doesn't throw.
    EXPECT_FALSE(Signature::VerifySignature_SHA256(hash, Bytes(7), PublicXml(), 2048));
    EXPECT_EQ(MissingArgument([&] { Signature::VerifySignature_SHA256(hash, signature, "", 2048); }),
              "keyXmlString");
    EXPECT_THROW(Signature::Signature_SHA256(hash, PublicXml(), 512), CryptographicException);
}

TEST(Security, NewKeyPairsWorkInTheirFullSize) {
    auto [publicKey, privateKey] = AsymmetricEncryption::CreatEncryptionKeyXmlString(2048);
    Bytes hash = ZVSHA256::GetSHA256Hash_String("x");
    Bytes signature = Signature::Signature_SHA256(hash, privateKey, 2048);
    // A signature is as long as the modulus: 2048 / 8 = 256 bytes.
    EXPECT_EQ(signature.size(), 256u);
    EXPECT_TRUE(Signature::VerifySignature_SHA256(hash, signature, publicKey, 2048));
}
