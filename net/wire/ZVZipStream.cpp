/*
 * Turns byte strings into gzip streams and back with zlib. To compress, a compressor is borrowed
 * under the lock, used outside it and put back. Decompression goes through GzipReader, which can
 * be fed piece by piece: Add inflates what has arrived, appends it to the content and notes the
 * end of the stream. StreamDecompress feeds such a reader once and demands that stream and data
 * end together.
 */
#include "net/wire/ZVZipStream.h"

#include <zlib.h>

#include <mutex>

namespace Zavel::IO {
namespace {

// The 16 on top of the window bits makes zlib use a gzip header and trailer instead of its own.
constexpr int kGzip = MAX_WBITS + 16;

Bytef* Bytes(const char* data) { return reinterpret_cast<Bytef*>(const_cast<char*>(data)); }

[[noreturn]] void Fail(const z_stream& stream, const char* otherwise) {
    throw Exception(std::string("gzip: ") + (stream.msg ? stream.msg : otherwise));
}

struct Compressor {
    Compressor() {
        if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kGzip, MAX_MEM_LEVEL - 1,
                         Z_DEFAULT_STRATEGY) != Z_OK)
            Fail(stream, "no memory");
    }
    ~Compressor() { deflateEnd(&stream); }
    z_stream stream{};
};

// Its 260 KB take longer to come and go than a usual request takes to compress, so one stays for the next.
std::mutex g_lock;
std::unique_ptr<Compressor> g_idle;

}  // namespace

std::string ZVZipStream::StreamCompress(std::string_view data) {
    std::unique_ptr<Compressor> compressor;
    {
        std::scoped_lock lock(g_lock);
        compressor = std::move(g_idle);
    }
    if (!compressor) compressor = std::make_unique<Compressor>();
    z_stream& stream = compressor->stream;
    // A borrowed compressor still holds the state and totals of its last text; the reset clears
    // them but keeps the memory.
    deflateReset(&stream);
    std::string out(deflateBound(&stream, data.size()), '\0');
    stream.next_in = Bytes(data.data());
    stream.avail_in = uInt(data.size());
    stream.next_out = Bytes(out.data());
    stream.avail_out = uInt(out.size());
    int result = deflate(&stream, Z_FINISH);
    out.resize(stream.total_out);
    if (result != Z_STREAM_END) Fail(stream, "not compressed");
    std::scoped_lock lock(g_lock);
    // If another thread has put one back meanwhile, the swap brings that one out, and it is freed
    // after the lock is released.
    std::swap(g_idle, compressor);
    return out;
}

std::string ZVZipStream::StreamDecompress(std::string_view data) {
    GzipReader reader(8 << 20);
    if (reader.Add(data) != data.size()) throw Exception("gzip: bytes after the end of the stream");
    if (!reader.Complete()) throw Exception("gzip: the stream ends early");
    return reader.Content();
}

GzipReader::GzipReader(size_t maxContent)
    : _stream(new z_stream{},
              [](z_stream* stream) {
                  inflateEnd(stream);
                  delete stream;
              }),
      _maxContent(maxContent) {
    if (inflateInit2(_stream.get(), kGzip) != Z_OK) Fail(*_stream, "no memory");
}

size_t GzipReader::Add(std::string_view data) {
    if (_complete) return 0;
    if (data.size() > _maxContent - _received) throw Exception("gzip: the stream is too long");
    _stream->next_in = Bytes(data.data());
    _stream->avail_in = uInt(data.size());
    char block[16384];
    do {
        _stream->next_out = Bytes(block);
        _stream->avail_out = sizeof block;
        int result = inflate(_stream.get(), Z_NO_FLUSH);
        // Z_BUF_ERROR only says that no progress was possible, as with empty input or after output
        // that exactly filled the last block.
        if (result != Z_OK && result != Z_STREAM_END && result != Z_BUF_ERROR) Fail(*_stream, "bad stream");
        size_t count = sizeof block - _stream->avail_out;
        // Checked before appending: with a limit of 8,388,608 bytes, 512 full blocks fit and one
        // byte more raises.
        if (count > _maxContent - _content.size()) throw Exception("gzip: the content is too long");
        _content.append(block, count);
        _complete = result == Z_STREAM_END;
    } while (!_complete && _stream->avail_out == 0);  // a full block may have more behind it
    size_t taken = data.size() - _stream->avail_in;
    _received += taken;
    return taken;
}

}  // namespace Zavel::IO
