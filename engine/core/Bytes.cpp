/*
 * Writes bytes as hexadecimal or Base64 text and reads Base64 back. Both directions of Base64 go
 * through groups of 24 bits, which are three bytes or four characters.
 */
#include "engine/core/Bytes.h"

#include "engine/core/Errors.h"

static constexpr std::string_view kBase64 =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string ToHex(ByteView bytes) {
    std::string text;
    for (uint8_t byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

std::string ToBase64(ByteView bytes) {
    std::string text;
    for (size_t i = 0; i < bytes.size(); i += 3) {
        size_t count = std::min<size_t>(3, bytes.size() - i);
        uint32_t group = 0;
        // Bytes that are lacking count as 0: the single byte 0x4D makes the group 0x4D0000,
        // written as "TQ" and two "=".
        for (size_t k = 0; k < 3; ++k) group = group << 8 | (k < count ? bytes[i + k] : 0);
        for (size_t k = 0; k < 4; ++k) text += k <= count ? kBase64[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

Bytes FromBase64(std::string_view text) {
    Bytes bytes;
    uint32_t group = 0;
    size_t characters = 0, padding = 0;
    for (char c : text) {
        if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
        size_t value = kBase64.find(c);
        if (c == '=') {
            value = 0;
            ++padding;
        } else if (padding || value == kBase64.npos) {
            throw FormatException("this is no Base64");
        }
        group = group << 6 | uint32_t(value);
        if (++characters % 4) continue;
        // Bits of earlier groups need no clearing, as only the lowest 24 are taken.
        for (int shift : {16, 8, 0}) bytes.push_back(uint8_t(group >> shift));
    }
    if (characters % 4 || padding > 2) throw FormatException("this Base64 is cut off");
    // Padding was decoded as zero bits, so "TQ==" has given three bytes, of which the last two go.
    bytes.resize(bytes.size() - padding);
    return bytes;
}
