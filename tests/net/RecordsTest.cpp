// What must hold for every record of the protocol, whatever its family.
#include <gtest/gtest.h>

#include "net/Envelopes.h"
#include "net/records/Rewards.h"
#include "net/records/Stage.h"
#include "net/wire/Serialization.h"

using Zavel::Runtime::Serializations::Serialization;

namespace {

// Declared ahead because the two functions call each other: a record can hold records, directly or
// in lists.
void Fill(const WireClass& record, void* data, int& next);

// Every value differs from every other, and lists have two elements.
void FillMember(const WireType& type, void* member, int& next) {
    // Each element is set before the next is appended, as a growing list may move its elements and
    // leave an earlier address dangling.
    auto list = [&](auto set) {
        for (int i = 0; i < 2; ++i) set(type.append(member));
    };
    // The values are chosen to show losses. A 64-bit one is shifted by 33, so the first is
    // 8,589,934,592 and would become 0 if cut to 32 bits; halves are exact in a float; the Chinese
    // text has more bytes than characters.
    switch (type.kind) {
        case WireKind::Int32:
            *static_cast<int32_t*>(member) = ++next;
            return;
        case WireKind::Int64:
            *static_cast<int64_t*>(member) = int64_t(++next) << 33;
            return;
        case WireKind::Single:
            *static_cast<float*>(member) = float(++next) + 0.5f;
            return;
        case WireKind::Text:
            *static_cast<std::string*>(member) = "怪獸 " + std::to_string(++next);
            return;
        case WireKind::OptionalText:
            *static_cast<std::optional<std::string>*>(member) = std::to_string(++next);
            return;
        case WireKind::Object:
            *static_cast<WireObject*>(member) = ZVItemList{++next, ++next};
            return;
        case WireKind::Record:
            return Fill(type.record(), type.append(member), next);
        case WireKind::Int32List:
            return list([&](void* at) { *static_cast<int32_t*>(at) = ++next; });
        case WireKind::Int64List:
            return list([&](void* at) { *static_cast<int64_t*>(at) = ++next; });
        case WireKind::RecordList:
            return list([&](void* at) { Fill(type.record(), at, next); });
        case WireKind::ObjectList:
            // Braces evaluate their arguments from left to right, so both increments of next are
            // well ordered; parentheses wouldn't promise that.
            return list([&](void* at) { *static_cast<WireObject*>(at) = ZVEquipList{++next, ++next}; });
    }
}

// The counter goes by reference through nested records, so numbering continues inside them and
// after them.
void Fill(const WireClass& record, void* data, int& next) {
    for (const WireMember& member : record.members)
        FillMember(*member.type, static_cast<char*>(data) + member.offset, next);
}

// Bytes that a member takes in memory, not in the stream; NameAllTheirMembers adds this to the
// offset to find where the member ends.
size_t SizeOf(const WireType& type) {
    switch (type.kind) {
        case WireKind::Int32:
        case WireKind::Single:
            return 4;
        case WireKind::Int64:
            return 8;
        case WireKind::Text:
            return sizeof(std::string);
        case WireKind::OptionalText:
            return sizeof(std::optional<std::string>);
        case WireKind::Object:
            return sizeof(WireObject);
        case WireKind::Record:
            return type.record().size + 8;
        default:
            // The remaining kinds are the lists, and a vector's own size doesn't depend on its
            // element type here.
            return sizeof(std::vector<int>);
    }
}

}  // namespace

TEST(Records, ComeBackAsTheyWereSent) {
    // With no records registered the loop would pass without checking anything.
    ASSERT_FALSE(WireClass::All().empty());
    for (const WireClass* record : WireClass::All()) {
        WireObject sent(*record);
        int next = 0;
        Fill(*record, sent.Data(), next);
        std::string bytes = Serialization::Serialize(sent);
        WireObject received = Serialization::Deserialize(bytes);
        EXPECT_EQ(received.Class(), record);
        EXPECT_EQ(received.ToText(), sent.ToText());
        // Writing the received object again must give the same bytes, which also catches
        // differences that ToText might not show.
        EXPECT_EQ(Serialization::Serialize(received), bytes) << record->name;
    }
}

// A member that WIRE doesn't name would be lost without a word; it shows as a hole between those named.
TEST(Records, NameAllTheirMembers) {
    for (const WireClass* record : WireClass::All()) {
        if (record->name == "ClassUsers") continue;  // keeps its tables to itself
        // From each member's offset to its end, sorted by offset, so that neighbours in memory
        // follow each other whatever order they are named in. A second member at the same offset
        // fails the emplace.
        std::map<size_t, size_t> ends;
        for (const WireMember& member : record->members)
            EXPECT_TRUE(ends.emplace(member.offset, member.offset + SizeOf(*member.type)).second)
                << member.name;
        if (record->members.empty()) continue;
        // The record's end stands as a last entry, so a hole behind the last named member is found
        // too.
        ends.emplace(record->size, record->size);
        size_t end = 0;
        for (auto& [offset, next] : ends) {
            // Alignment may leave 4 bytes before an offset divisible by 8: after an int32 that
            // ends at 4, a string at 8 passes. A member at 12 after that int32 fails, since 12 is
            // more than 4 + 0.
            size_t padding = offset % 8 == 0 ? 4 : 0;
            EXPECT_LE(offset, end + padding) << record->name << " after byte " << end;
            end = next;
        }
    }
}

TEST(Records, ReportADailyChallengeByDayAndHalfDay) {
    using namespace std::chrono;
    // The cases lie on both sides of noon, where the half changes from 1 to 2, and at both ends of
    // a day, which must not slip into its neighbour.
    struct {
        sys_seconds completed;
        const char* day;
        int32_t half;
    } cases[] = {
        {sys_days(2024y / 3 / 5) + 0h, "2024/03/05", 1},
        {sys_days(2024y / 3 / 5) + 11h + 59min, "2024/03/05", 1},
        {sys_days(2024y / 3 / 5) + 12h, "2024/03/05", 2},
        {sys_days(2023y / 12 / 31) + 23h + 59min, "2023/12/31", 2},
    };
    for (auto& c : cases) {
        // Ticks are 100-nanosecond steps since the start of year 1, ten million to the second.
        // Midnight of 2024/03/05 is 63,845,193,600 seconds, or 638,451,936,000,000,000 ticks,
        // which fits an int64_t.
        int64_t ticks = (c.completed - sys_days(1y / 1 / 1)).count() * 10'000'000;
        ZVR_DailyChallengeGetReward request(3, ticks, 1200, 900);
        EXPECT_EQ(request._CompleteDay, c.day);
        EXPECT_EQ(request._CompleteTime, c.half) << c.day;
    }
}
