// The numbers and names of the binary format, shared by the encoder and the decoder.
#pragma once

#include <bit>
#include <cstdint>
#include <string_view>

// StreamReader::Take copies stream bytes straight into numbers, which is right only where the
// machine keeps the low byte first, as the stream does.
static_assert(std::endian::native == std::endian::little, "numbers are copied as they lie in memory");

// These are bytes of the stream. One without a name here still fits the enum, so a switch over it
// needs a default branch.
enum class RecordType : uint8_t {
    Header = 0,
    ClassWithId = 1,
    SystemClass = 4,
    Class = 5,
    Text = 6,
    TypedPrimitive = 8,
    Reference = 9,
    Null = 10,
    End = 11,
    Library = 12,
    Nulls256 = 13,
    Nulls = 14,
    ObjectArray = 16,
};

// The order alone gives the bytes 0 to 5 that travel.
enum class MemberType : uint8_t { Primitive, Text, Object, SystemClass, Class, ObjectArray };
enum class PrimitiveType : uint8_t { None = 0, Boolean = 1, Double = 6, Int32 = 8, Int64 = 9, Single = 11 };

inline constexpr std::string_view kClientLibrary =
    "Assembly-CSharp, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";
inline constexpr std::string_view kSystemLibrary =
    "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";
inline constexpr std::string_view kListClass = "System.Collections.ArrayList";
