// MD5 and SHA-256 digests, as bytes or as lower-case hexadecimal text. MD5 only tells files apart; what has
// to withstand somebody's forgery is hashed with SHA-256. A stream is read from where it stands to its end.
#pragma once

#include <iosfwd>

#include "engine/core/Bytes.h"

namespace Zavel::Security {

class ZVMD5 {
public:
    static Bytes GetMd5Hash_Byte(ByteView input);
    static Bytes GetMd5Hash_Stream(std::istream& input);
    static Bytes GetMd5Hash_String(std::string_view input) { return GetMd5Hash_Byte(BytesOf(input)); }
    static std::string GetMd5HashString_Byte(ByteView input) { return ToHex(GetMd5Hash_Byte(input)); }
    static std::string GetMd5HashString_Stream(std::istream& input) {
        return ToHex(GetMd5Hash_Stream(input));
    }
    static std::string GetMd5HashString_String(std::string_view input) {
        return ToHex(GetMd5Hash_String(input));
    }
};

class ZVSHA256 {
public:
    static Bytes GetSHA256Hash_Byte(ByteView input);
    static Bytes GetSHA256Hash_Stream(std::istream& input);
    static Bytes GetSHA256Hash_String(std::string_view input) { return GetSHA256Hash_Byte(BytesOf(input)); }
    static std::string GetSHA256HashString_Byte(ByteView input) { return ToHex(GetSHA256Hash_Byte(input)); }
    static std::string GetSHA256HashString_Stream(std::istream& input) {
        return ToHex(GetSHA256Hash_Stream(input));
    }
    static std::string GetSHA256HashString_String(std::string_view input) {
        return ToHex(GetSHA256Hash_String(input));
    }
};

}  // namespace Zavel::Security
