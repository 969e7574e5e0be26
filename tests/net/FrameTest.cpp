/*
 * Feeds FrameReader whole, cut, damaged and oversized frames and checks when Add reports
 * completion and with which message it fails. A frame here is a gzip stream followed by <EOF>, and
 * both ends must be reached: a marker inside the stream doesn't finish it, nor does a finished
 * stream without its marker. The last test holds ZVZipStream alone to one exact stream.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <zlib.h>

#include "net/Envelopes.h"
#include "net/records/Account.h"
#include "net/wire/Frame.h"

using testing::HasSubstr;

namespace {

// Stored, not compressed, so that the content's bytes stand in the stream as they are.
std::string Store(std::string_view content) {
    z_stream stream{};
    // MAX_WBITS + 16 asks zlib for a gzip wrapper instead of its own.
    deflateInit2(&stream, 0, Z_DEFLATED, MAX_WBITS + 16, 8, Z_DEFAULT_STRATEGY);
    // One deflate call must finish the stream, so the spare bytes have to hold what surrounds the
    // content: 23 for a short text.
    std::string out(content.size() + 100, '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(content.data()));
    stream.avail_in = uInt(content.size());
    stream.next_out = reinterpret_cast<Bytef*>(out.data());
    stream.avail_out = uInt(out.size());
    EXPECT_EQ(deflate(&stream, Z_FINISH), Z_STREAM_END);
    out.resize(stream.total_out);
    deflateEnd(&stream);
    return out;
}

std::string FailureOf(std::string_view frame) {
    try {
        FrameReader reader;
        return reader.Add(frame) ? reader.Envelope().ToText() : "incomplete";
    } catch (const Exception& e) {
        return e.Message();
    }
}

}  // namespace

TEST(Frame, IsCompleteOnlyWithItsLastByteHoweverItArrives) {
    std::string frame = MakeFrame(RequestInfo(2, 14, 21404, 7, 3, "key", ZVR_GetSysTicks{}));
    EXPECT_TRUE(frame.ends_with("<EOF>"));
    for (size_t step : {size_t{1}, size_t{7}, frame.size()}) {
        FrameReader reader;
        // Just the last piece, which substr shortens if need be, brings at + step up to the size,
        // so Add must return true there and false before.
        for (size_t at = 0; at < frame.size(); at += step)
            EXPECT_EQ(reader.Add(std::string_view(frame).substr(at, step)), at + step >= frame.size());
        EXPECT_TRUE(reader.Envelope().As<RequestInfo>()->_RequestObject.As<ZVR_GetSysTicks>());
    }
}

TEST(Frame, DoesNotEndAtAMarkerInsideTheStream) {
    std::string stream = Store("text <EOF> text");
    size_t marker = stream.find("<EOF>");
    ASSERT_NE(marker, std::string::npos);
    FrameReader reader;
    // Cut right behind the inner marker, so what has arrived ends like a frame while the stream is
    // still open.
    EXPECT_FALSE(reader.Add(std::string_view(stream).substr(0, marker + 5)));
    EXPECT_FALSE(reader.Add(std::string_view(stream).substr(marker + 5)));
    EXPECT_TRUE(reader.Add("<EOF>"));
}

TEST(Frame, FailsClearlyWhenItCannotBecomeOne) {
    std::string good = MakeFrame(ReturnData{});
    // The long content is 9,437,184 equal bytes, which pack small: the limit applies to the
    // unpacked length.
    struct {
        const char* failure;
        std::string frame;
    } cases[] = {
        {"gzip: incorrect header check", "<EOF>"},
        {"gzip: ", good.substr(0, 20) + "damaged in the middle" + good.substr(20)},
        {"a frame without its end marker", good.substr(0, good.size() - 1) + "?"},
        {"a frame without its end marker", good + "more"},
        {"gzip: the content is too long",
         Zavel::IO::ZVZipStream::StreamCompress(std::string(9 << 20, 'x')) + "<EOF>"},
        {"bad stream", Zavel::IO::ZVZipStream::StreamCompress("hello") + "<EOF>"},
    };
    for (auto& c : cases) EXPECT_THAT(FailureOf(c.frame), HasSubstr(c.failure));
}

TEST(ZVZipStream, TakesOneWholeStream) {
    using Zavel::IO::ZVZipStream;
    std::string packed = ZVZipStream::StreamCompress("content");
    EXPECT_EQ(ZVZipStream::StreamDecompress(packed), "content");
    EXPECT_THROW(ZVZipStream::StreamDecompress(packed.substr(0, packed.size() - 1)), Exception);
    EXPECT_THROW(ZVZipStream::StreamDecompress(packed + "x"), Exception);
    EXPECT_THROW(ZVZipStream::StreamDecompress(""), Exception);
}
