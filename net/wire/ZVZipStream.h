// Gzip [RFC 1952]: whole texts of bytes, and streams that are decompressed as they arrive.
#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Errors.h"

struct z_stream_s;

namespace Zavel::IO {

class ZVZipStream {
public:
    static std::string StreamCompress(std::string_view data);
    // Raises Exception for anything but one complete gzip stream with at most 8 MB behind it.
    static std::string StreamDecompress(std::string_view data);
};

// Raises Exception as soon as the stream turns out to be bad or too long.
class GzipReader {
public:
    // At most so many bytes may come out, and go in.
    explicit GzipReader(size_t maxContent);

    // Takes bytes up to the end of the stream, and says how many those were.
    size_t Add(std::string_view data);
    bool Complete() const { return _complete; }
    const std::string& Content() const { return _content; }

private:
    std::unique_ptr<z_stream_s, void (*)(z_stream_s*)> _stream;
    const size_t _maxContent;
    std::string _content;
    size_t _received = 0;
    bool _complete = false;
};

}  // namespace Zavel::IO
