// Gives the decoder whatever the fuzzer thinks of. It may refuse a stream with an Exception; what it accepts
// must come back the same when it is sent again.
#include "net/wire/Frame.h"
#include "net/wire/Serialization.h"

using Zavel::Runtime::Serializations::Serialization;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    std::string_view input(reinterpret_cast<const char*>(data), size);
    try {
        FrameReader().Add(input);
    } catch (const Exception&) {
    }
    WireObject received;
    try {
        received = Serialization::Deserialize(input);
    } catch (const Exception&) {
        return 0;
    }
    if (Serialization::Deserialize(Serialization::Serialize(received)).ToText() != received.ToText())
        std::abort();
    return 0;
}
