/*
 * Joins a compressed envelope and its end marker for sending, and finds both again in the pieces
 * that a connection delivers. Add must have returned true before Envelope is called.
 */
#include "net/wire/Frame.h"

using Zavel::Runtime::Serializations::Serialization;

std::string MakeFrame(const WireObject& envelope) {
    std::string frame = Zavel::IO::ZVZipStream::StreamCompress(Serialization::Serialize(envelope));
    return frame.append(kEndMarker);
}

bool FrameReader::Add(std::string_view data) {
    data.remove_prefix(_body.Add(data));
    if (_body.Complete()) {
        // The marker may come in pieces: after "<EO" _marked is 3, and only "F>" or its beginning
        // fits. Bytes beyond the marker fail too.
        if (!kEndMarker.substr(_marked).starts_with(data))
            throw FormatException("a frame without its end marker");
        _marked += data.size();
    }
    return _marked == kEndMarker.size();
}

WireObject FrameReader::Envelope() const {
    if (_marked != kEndMarker.size()) throw InvalidOperationException("the frame is not complete");
    return Serialization::Deserialize(_body.Content(), _limits);
}
