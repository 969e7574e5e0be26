// Turns records into the bytes that travel and back. The format is the published binary format for object
// graphs [MS-NRBF], of which the protocol uses a small part.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/core/Errors.h"
#include "net/wire/Wire.h"

namespace Zavel::Runtime::Serializations {

// Decides which record a received class name stands for. The library that the name came with doesn't matter:
// only the protocol's own records are ever built.
class ZVSerializationBinder {
public:
    ZVSerializationBinder() = default;
    explicit ZVSerializationBinder(std::map<std::string, const WireClass*, std::less<>> types)
        : m_SerializationType(std::move(types)) {}

    // Lets a name stand for a record that is declared under another one.
    void Add(std::string key, const WireClass& value);
    const std::map<std::string, const WireClass*, std::less<>>& SerializationType() const {
        return m_SerializationType;
    }

    // The record, or none for the system's untyped list. Raises DeserializeTypeException for any other name.
    const WireClass* BindToType(std::string_view assemblyName, std::string_view typeName) const;

private:
    std::map<std::string, const WireClass*, std::less<>> m_SerializationType;
};

// What a stream may hold at most, as it may be hostile: bytes, and of each text and list bytes and elements.
struct WireLimits {
    size_t content, text, list;
};
// The largest answer that a player can get has about 1 MB.
inline constexpr WireLimits kAnswerLimits{8 << 20, 8 << 20, 1 << 20};
// The largest request sells a whole bag of monsters.
inline constexpr WireLimits kRequestLimits{64 << 10, 2 << 10, 1000};

class Serialization {
public:
    // Raises ArgumentNullException when there is no record.
    static std::string Serialize(const WireObject& input);
    // Raises FormatException for anything but one complete, well-formed stream within the limits of
    // Decoder.cpp, and DeserializeTypeException for a class that the protocol doesn't have.
    static WireObject Deserialize(std::string_view input, const WireLimits& limits = kAnswerLimits);

    static const ZVSerializationBinder& Binder();
};

}  // namespace Zavel::Runtime::Serializations
