// What travels over a connection: one compressed envelope, then "<EOF>". There is no length in front.
#pragma once

#include <string>
#include <string_view>

#include "net/wire/Serialization.h"
#include "net/wire/ZVZipStream.h"

inline constexpr std::string_view kEndMarker = "<EOF>";

std::string MakeFrame(const WireObject& envelope);

// Puts a frame together from what each read brings. It ends where the compressed stream is complete and the
// marker follows; the marker's bytes may well stand inside the stream.
class FrameReader {
public:
    using WireLimits = Zavel::Runtime::Serializations::WireLimits;
    explicit FrameReader(const WireLimits& limits = Zavel::Runtime::Serializations::kAnswerLimits)
        : _limits(limits), _body(limits.content) {}

    // True once the frame is complete. Raises Exception as soon as it can't become one.
    bool Add(std::string_view data);
    // What a complete frame holds. Raises Exception when that is no envelope of the protocol.
    WireObject Envelope() const;

private:
    const WireLimits _limits;
    Zavel::IO::GzipReader _body;
    size_t _marked = 0;  // bytes of the marker so far
};
