// Raw bytes as opposed to text, and the texts that stand for them.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

using Bytes = std::vector<uint8_t>;
using ByteView = std::span<const uint8_t>;

inline ByteView BytesOf(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}
inline std::string_view TextOf(ByteView bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

std::string ToHex(ByteView bytes);  // lower-case, two digits a byte
std::string ToBase64(ByteView bytes);
// White space between the characters is passed over; anything else that doesn't belong raises
// FormatException.
Bytes FromBase64(std::string_view text);
