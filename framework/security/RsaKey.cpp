/*
 * Converts RSA keys between OpenSSL's form, XML and CryptoAPI blobs. Reading XML goes from tags to
 * named numbers in ReadXml(), then through kParts into OpenSSL parameters; writing walks the same
 * table the other way. Each function that yields a key passes it through Checked(), which takes
 * ownership and refuses null and other kinds of key.
 */
#include "framework/security/RsaKey.h"

#include <openssl/bn.h>
#include <openssl/core_names.h>
#include <openssl/param_build.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>

#include "framework/security/CryptographicException.h"

namespace Zavel::Security {

namespace {

// Turns a C freeing function into a deleter type, so a holder is built from the pointer alone.
// Numbers use BN_clear_free, which wipes the memory, as they may be parts of a private key.
template <auto Free>
struct Freeing {
    template <class T>
    void operator()(T* held) const {
        Free(held);
    }
};
using BigNumber = std::unique_ptr<BIGNUM, Freeing<BN_clear_free>>;

// Of how many bytes a number is written: the halves of a private key keep their leading zeros, as readers of
// this form insist on it.
enum class Width { Own, Modulus, HalfModulus };
struct Part {
    const char* element;
    const char* parameter;
    Width width;
};
// The public parts must stay in front, because a public key uses just the first kPublicParts
// entries. The order here is also the order in which the XML is written.
constexpr Part kParts[] = {
    {"Modulus", OSSL_PKEY_PARAM_RSA_N, Width::Own},
    {"Exponent", OSSL_PKEY_PARAM_RSA_E, Width::Own},
    {"P", OSSL_PKEY_PARAM_RSA_FACTOR1, Width::HalfModulus},
    {"Q", OSSL_PKEY_PARAM_RSA_FACTOR2, Width::HalfModulus},
    {"DP", OSSL_PKEY_PARAM_RSA_EXPONENT1, Width::HalfModulus},
    {"DQ", OSSL_PKEY_PARAM_RSA_EXPONENT2, Width::HalfModulus},
    {"InverseQ", OSSL_PKEY_PARAM_RSA_COEFFICIENT1, Width::HalfModulus},
    {"D", OSSL_PKEY_PARAM_RSA_D, Width::Modulus},
};
constexpr size_t kPublicParts = 2;

// Takes the next tag off the text and gives its name ("/Modulus" when it closes), without a prefix or
// attributes; `before` gets the text that stood in front of it. Comments and declarations are passed over.
std::string TakeTag(std::string_view& xml, std::string& before) {
    before.clear();
    for (;;) {
        size_t open = xml.find('<');
        if (open == xml.npos) return {};
        // Appended rather than assigned, so that Base64 interrupted by a comment is joined again.
        before += xml.substr(0, open);
        xml.remove_prefix(open);
        bool comment = xml.starts_with("<!--");
        std::string_view end = comment ? "-->" : ">";
        // Starting at 4 skips the comment's own opening dashes; otherwise "<!-->" would count as a
        // finished comment.
        size_t close = xml.find(end, comment ? 4 : 0);
        if (close == xml.npos) throw CryptographicException("the key's XML is cut off");
        std::string_view tag = xml.substr(1, close - 1);
        xml.remove_prefix(close + end.size());
        if (tag.starts_with('?') || tag.starts_with('!')) continue;
        bool closing = tag.starts_with('/');
        // `closing` serves as 0 or 1 to step over the slash. "ds:Modulus Id='a'" gives "Modulus",
        // and "/ds:Modulus" gives "/Modulus".
        std::string_view name = tag.substr(closing, tag.find_first_of(" \t\r\n/", closing) - closing);
        if (size_t colon = name.find(':'); colon != name.npos) name.remove_prefix(colon + 1);
        return (closing ? "/" : "") + std::string(name);
    }
}

// Reads the elements in whatever order they come and keeps unknown ones too; RsaKeyFromXml() looks
// up only those it needs. Nothing after the closing root tag is read.
std::map<std::string, BigNumber, std::less<>> ReadXml(std::string_view xml) {
    std::map<std::string, BigNumber, std::less<>> numbers;
    std::string text;
    if (TakeTag(xml, text) != "RSAKeyValue") throw CryptographicException("this is no RSAKeyValue");
    for (;;) {
        std::string name = TakeTag(xml, text);
        if (name == "/RSAKeyValue") return numbers;
        // When the text runs out TakeTag() returns an empty name, which never equals a slash plus
        // a name, so a missing end tag raises an exception instead of looping for ever.
        bool whole = TakeTag(xml, text) == "/" + name;
        Bytes bytes = FromBase64(text);
        BigNumber number(BN_bin2bn(bytes.data(), int(bytes.size()), nullptr));
        // An empty element counts as damage, and so does a repeated one, for which emplace()
        // reports false.
        if (!whole || bytes.empty() || !numbers.emplace(name, std::move(number)).second)
            throw CryptographicException("the key's XML is damaged");
    }
}

BigNumber NumberOf(const RsaKey& key, const char* parameter) {
    // Starting from null makes OpenSSL allocate the number, which then belongs to the caller.
    BIGNUM* number = nullptr;
    if (EVP_PKEY_get_bn_param(key.get(), parameter, &number) != 1)
        throw CryptographicException("the key lacks a part");
    return BigNumber(number);
}

RsaKey Checked(EVP_PKEY* key) {
    // Owned before the test, so a key of another kind is freed when the exception leaves.
    RsaKey read(key);
    if (!read || !EVP_PKEY_is_a(key, "RSA")) throw CryptographicException("this is no RSA key");
    return read;
}

}  // namespace

RsaKey CreateRsaKey(int bits) { return Checked(EVP_RSA_gen(unsigned(bits))); }

RsaKey RsaKeyFromXml(std::string_view xml) {
    if (xml.starts_with("\xEF\xBB\xBF")) xml.remove_prefix(3);
    std::map<std::string, BigNumber, std::less<>> numbers;
    try {
        numbers = ReadXml(xml);
    } catch (const FormatException& e) {
        // Bad Base64 surfaces as the same exception type as other unreadable keys.
        throw CryptographicException("the key's XML is damaged: " + e.Message());
    }
    // D alone decides. With it, all eight parts are required; without it the key is read as
    // public, and a stray P or Q is ignored.
    bool isPrivate = numbers.contains("D");
    std::unique_ptr<OSSL_PARAM_BLD, Freeing<OSSL_PARAM_BLD_free>> build(OSSL_PARAM_BLD_new());
    for (const Part& part : std::span(kParts, isPrivate ? std::size(kParts) : kPublicParts)) {
        auto number = numbers.find(part.element);
        if (number == numbers.end())
            throw CryptographicException(std::string("the key lacks its ") + part.element);
        // The builder only refers to the number until OSSL_PARAM_BLD_to_param() runs, so `numbers`
        // must live until then.
        OSSL_PARAM_BLD_push_BN(build.get(), part.parameter, number->second.get());
    }
    std::unique_ptr<OSSL_PARAM, Freeing<OSSL_PARAM_free>> parameters(OSSL_PARAM_BLD_to_param(build.get()));
    std::unique_ptr<EVP_PKEY_CTX, Freeing<EVP_PKEY_CTX_free>> context(
        EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
    // Stays null unless EVP_PKEY_fromdata() builds a key, and Checked() raises an exception for
    // null.
    EVP_PKEY* key = nullptr;
    EVP_PKEY_fromdata_init(context.get());
    EVP_PKEY_fromdata(context.get(), &key, isPrivate ? EVP_PKEY_KEYPAIR : EVP_PKEY_PUBLIC_KEY,
                      parameters.get());
    return Checked(key);
}

std::string RsaKeyToXml(const RsaKey& key, bool withPrivate) {
    int modulus = EVP_PKEY_get_size(key.get());
    std::string xml = "<RSAKeyValue>";
    for (const Part& part : std::span(kParts, withPrivate ? std::size(kParts) : kPublicParts)) {
        BigNumber number = NumberOf(key, part.parameter);
        // A 2048-bit key has a modulus of 256 bytes, so D takes 256 and P takes 128, padded in
        // front if the number is shorter. The exponent 65537 keeps its own 3 bytes, which gives
        // "AQAB".
        int width = part.width == Width::Own       ? BN_num_bytes(number.get())
                    : part.width == Width::Modulus ? modulus
                                                   : (modulus + 1) / 2;
        Bytes bytes(width);
        BN_bn2binpad(number.get(), bytes.data(), width);
        xml += "<" + std::string(part.element) + ">" + ToBase64(bytes) + "</" + part.element + ">";
    }
    return xml + "</RSAKeyValue>";
}

RsaKey RsaKeyFromBlob(ByteView blob) {
    constexpr uint8_t kPrivateKeyBlob = 7;
    const uint8_t* at = blob.data();
    // A blob's first byte is its type. Whatever isn't marked private, an empty blob included, goes
    // to the public reader, and Checked() refuses it if no key comes out.
    bool isPrivate = !blob.empty() && blob[0] == kPrivateKeyBlob;
    return Checked(isPrivate ? b2i_PrivateKey(&at, long(blob.size()))
                             : b2i_PublicKey(&at, long(blob.size())));
}

Bytes RsaKeyToBlob(const RsaKey& key, bool withPrivate) {
    std::unique_ptr<BIO, Freeing<BIO_free_all>> out(BIO_new(BIO_s_mem()));
    if ((withPrivate ? i2b_PrivateKey_bio : i2b_PublicKey_bio)(out.get(), key.get()) <= 0)
        throw CryptographicException("this key doesn't fit a blob");
    char* data = nullptr;
    long size = BIO_get_mem_data(out.get(), &data);
    // Copied out, as `data` points into memory that `out` frees on return.
    return Bytes(data, data + size);
}

bool HasPrivatePart(const RsaKey& key) {
    BIGNUM* exponent = nullptr;
    bool has = EVP_PKEY_get_bn_param(key.get(), OSSL_PKEY_PARAM_RSA_D, &exponent) == 1;
    // Wipes the copy of the private exponent; for a public key the pointer is still null, which
    // BN_clear_free accepts.
    BN_clear_free(exponent);
    return has;
}

}  // namespace Zavel::Security
