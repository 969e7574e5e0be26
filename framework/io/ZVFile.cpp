#include "framework/io/ZVFile.h"

#include <filesystem>
#include <fstream>

#include "engine/content/ReadFile.h"
#include "engine/core/Errors.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "framework/security/Digests.h"

namespace Zavel::IO {

ZVFile::ZVFile(const std::string& directoryPath, const std::string& fileName)
    : _directoryPath(directoryPath), _filePath(directoryPath + "/" + fileName), _fileName(fileName) {
    if (!std::filesystem::exists(_filePath)) ReplaceFile(_filePath, {});
}

void ZVFile::WriteAllText(std::string_view data) const { ReplaceFile(_filePath, data); }
void ZVFile::WriteAllBytes(ByteView data) const { ReplaceFile(_filePath, TextOf(data)); }

// Units of `width` bytes behind their byte-order mark.
static std::string Decode(std::string_view data, size_t width, bool bigEndian) {
    std::u16string units;
    std::string text;
    for (size_t at = width; at + width <= data.size(); at += width) {
        char32_t unit = 0;
        for (size_t i = 0; i < width; ++i)
            unit |= char32_t(uint8_t(data[at + i])) << 8 * (bigEndian ? width - 1 - i : i);
        if (width == 2)
            units += char16_t(unit);
        else
            AppendUtf8(text, unit);
    }
    return width == 2 ? ToUtf8(units) : text;
}

std::string ZVFile::ReadAllText() const {
    using namespace std::string_view_literals;
    std::string data = ReadFile(_filePath);
    if (data.starts_with("\xEF\xBB\xBF")) return data.substr(3);
    if (data.starts_with("\xFF\xFE\0\0"sv)) return Decode(data, 4, false);  // before the shorter mark
    if (data.starts_with("\0\0\xFE\xFF"sv)) return Decode(data, 4, true);
    if (data.starts_with("\xFF\xFE")) return Decode(data, 2, false);
    if (data.starts_with("\xFE\xFF")) return Decode(data, 2, true);
    return data;
}

Bytes ZVFile::ReadAllBytes() const {
    std::string data = ReadFile(_filePath);
    return Bytes(data.begin(), data.end());
}

template <class Digest>
static std::string Hash(const std::string& path, Digest digest) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw StorageException("can't read " + path, path, errno);
    return digest(file);
}

std::string ZVFile::GetMd5() const { return Hash(_filePath, Security::ZVMD5::GetMd5HashString_Stream); }
std::string ZVFile::GetSHA256() const {
    return Hash(_filePath, Security::ZVSHA256::GetSHA256HashString_Stream);
}

}  // namespace Zavel::IO
