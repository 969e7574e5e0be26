#include "net/wire/Serialization.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "net/Envelopes.h"
#include "net/records/Account.h"
#include "net/records/Chat.h"
#include "net/records/Events.h"
#include "net/records/Friend.h"
#include "net/records/Guild.h"
#include "net/records/Monster.h"
#include "net/wire/DeserializeTypeException.h"
#include "tests/net/Hand.h"

using testing::HasSubstr;
using Zavel::Exceptions::DeserializeTypeException;
using Zavel::Runtime::Serializations::Serialization;

namespace {

std::string Property(std::string_view name) { return "<" + std::string(name) + ">k__BackingField"; }

// A well-formed stream around the objects given.
std::string Stream(const std::string& objects, int32_t root = 1) {
    return std::string(Hand().Header(root).Library(2)) + objects + std::string(Hand().End());
}

std::string FailureOf(std::string_view stream) {
    try {
        return "built: " + Serialization::Deserialize(stream).ToText();
    } catch (const Exception& e) {
        return e.Message();
    }
}

}  // namespace

TEST(Encoder, WritesAnEnvelopeByteForByte) {
    RequestInfo request(4, 18, 41804, 7'000'000'000, 3, "key", ZVR_TalkUnlockUser{5, 1});
    std::string expected = Hand()
        .Header(1).Library(2)
        .Class(1, "RequestInfo", {Property("_Type1"), Property("_Type2"), Property("_Type3"),
                                  Property("_ServerId"), Property("_UserId"), Property("_SessionKey"),
                                  Property("_RequestNumber"), "_RequestObject"})
        .Byte(0).Byte(0).Byte(0).Byte(0).Byte(0).Byte(1).Byte(0).Byte(2)
        .Byte(8).Byte(8).Byte(8).Byte(8).Byte(9).Byte(9)
        .Int(2)
        .Int(4).Int(18).Int(41804).Int(3).Long(7'000'000'000).Text(3, "key").Long(request._RequestNumber).Refer(4)
        .Class(4, "ZVR_TalkUnlockUser", {Property("_UserId"), Property("_ServerId")})
        .Byte(0).Byte(0).Byte(9).Byte(8).Int(2)
        .Long(5).Int(1)
        .End();
    EXPECT_EQ(Serialization::Serialize(request), expected);
}

TEST(Encoder, WritesListsAfterTheirRecordAndEachClassOnce) {
    ZVR_MonsterStarUpgrade request{7, {11, 12}, {}};
    std::string expected = Hand()
        .Header(1).Library(2)
        .Class(1, "ZVR_MonsterStarUpgrade", {Property("_SequenceId"), "_DataListA", "_DataListB"})
        .Byte(0).Byte(3).Byte(3)
        .Byte(8).Name("System.Collections.ArrayList").Name("System.Collections.ArrayList").Int(2)
        .Int(7).Refer(3).Refer(4)
        .List(3, 5, 2)
        .Again(4, 3).Refer(6).Int(0).Int(0)
        .Array(5, 2).Byte(8).Byte(8).Int(11).Byte(8).Byte(8).Int(12)
        .Array(6, 0)
        .End();
    EXPECT_EQ(Serialization::Serialize(request), expected);
}

TEST(Encoder, NamesTheMembersOfABaseAfterIt) {
    std::string bytes = Serialization::Serialize(ZVRR_JoinGuild{});
    size_t lists = bytes.find("_ClearedStageList");
    ASSERT_NE(lists, std::string::npos);
    EXPECT_EQ(bytes.find("ZVRR_GetGuildDetail+<_SequenceId>k__BackingField"), lists + 17 + 1);
}

TEST(Encoder, WritesASharedRecordOnce) {
    WireObject gift = ZVItemList{101, 5};
    std::string bytes = Serialization::Serialize(ZVRR_FriendGetRewardList{{gift, gift}});
    EXPECT_THAT(bytes, HasSubstr(std::string(Hand().Array(4, 2).Refer(5).Refer(5))));
    EXPECT_EQ(Serialization::Deserialize(bytes).As<ZVRR_FriendGetRewardList>()->_DataList.size(), 2u);
    EXPECT_THROW(Serialization::Serialize(WireObject()), ArgumentNullException);
}

// Another encoder may choose another order: objects before what refers to them and after it, or in its place;
// room for more elements than a list has; members in any order, unknown ones among them; any library name.
TEST(Decoder, TakesAnyLegalOrder) {
    std::string stream = Hand()
        .Header(9).Library(2, "Server, Version=1.2.0.0")
        .Array(20, 8).Refer(21).Refer(22).Byte(13).Byte(2).Byte(14).Int(4)
        .Class(9, "ReturnData", {"_ReturnObject", "_ErrorCode", "_News", Property("_Type3")})
        .Byte(2).Byte(0).Byte(1).Byte(0).Byte(8).Byte(8).Int(2)
        .Refer(10).Int(5).Text(11, "unknown").Int(20901)
        .Class(10, "ZVRR_GetEquipMentList", {"_DataList"}).Byte(3).Name("System.Collections.ArrayList").Int(2)
        .List(12, 20, 3)
        .Class(21, "ZVEquipList", {Property("_EquipId")}).Byte(0).Byte(8).Int(2).Int(301)
        .Again(22, 21).Int(302)
        .End();
    auto answer = Serialization::Deserialize(stream).As<ReturnData>();
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->_ErrorCode, 5);
    EXPECT_EQ(answer->_Type3, 20901);
    auto body = answer->_ReturnObject.As<ZVRR_GetEquipMentList>();
    ASSERT_TRUE(body);
    ASSERT_EQ(body->_DataList.size(), 2u);
    EXPECT_EQ(body->_DataList[0]._EquipId, 301);
    EXPECT_EQ(body->_DataList[1]._EquipId, 302);
    EXPECT_FALSE(answer->_ReturnObject.As<ZVRR_ReturnSpace>());
}

TEST(Decoder, ReadsTextsThatAreSharedOrAbsent) {
    std::string objects = Hand()
        .Class(1, "ZVR_AccountModify", {Property("_UserName"), Property("_HeadMarkId"), Property("_UserIntroduction")})
        .Byte(1).Byte(1).Byte(1).Int(2)
        .Text(3, "名").Refer(3).Null();
    auto record = Serialization::Deserialize(Stream(objects)).As<ZVR_AccountModify>();
    EXPECT_EQ(record->_UserName, "名");
    EXPECT_EQ(record->_HeadMarkId, "名");
    EXPECT_EQ(record->_UserIntroduction, "");
}

TEST(Decoder, PassesOverElementsOfAnotherType) {
    std::string lists = Hand()
        .Class(1, "ZVRR_ThanSizeBattleAns", {"_ItemList"}).Byte(3).Name("System.Collections.ArrayList").Int(2).Refer(3)
        .List(3, 4, 3)
        .Array(4, 3).Refer(5).Refer(6).Byte(8).Byte(8).Int(7)
        .Class(5, "ZVEquipList", {}).Int(2)
        .Class(6, "ZVItemList", {Property("_ItemId")}).Byte(0).Byte(8).Int(2).Int(101);
    auto answer = Serialization::Deserialize(Stream(lists)).As<ZVRR_ThanSizeBattleAns>();
    ASSERT_EQ(answer->_ItemList.size(), 1u);
    EXPECT_EQ(answer->_ItemList[0]._ItemId, 101);
}

TEST(Decoder, HoldsAWholeAnswerInsideAnother) {
    ReturnData stored;
    stored._RequestNumber = 77;
    stored._ReturnObject = ZVRR_GetSysTicks{123};
    ZVRR_ClientCheckTransaction check{0, stored};
    auto received = Serialization::Deserialize(Serialization::Serialize(check)).As<ZVRR_ClientCheckTransaction>();
    ASSERT_TRUE(received->_Data);
    EXPECT_EQ(received->_Data->_RequestNumber, 77);
    EXPECT_EQ(received->_Data->_ReturnObject.As<ZVRR_GetSysTicks>()->_SysTicks, 123);
}

TEST(Decoder, BuildsNothingButTheProtocolsRecords) {
    std::string process = Stream(Hand().Class(1, "System.Diagnostics.Process", {}).Int(2));
    EXPECT_THROW(Serialization::Deserialize(process), DeserializeTypeException);
    std::string table = Stream(Hand().Byte(4).Int(1).Name("System.Collections.Hashtable").Int(0));
    EXPECT_THROW(Serialization::Deserialize(table), DeserializeTypeException);
    EXPECT_THAT(FailureOf(table), HasSubstr("mscorlib"));
    EXPECT_THAT(FailureOf(table), HasSubstr("Hashtable"));
}

TEST(Decoder, TellsWhatIsWrongWithABadStream) {
    auto item = [](int32_t id) { return Hand().Class(id, "ZVItemList", {Property("_ItemId")}).Byte(0).Byte(8).Int(2); };
    auto gifts = [] { return Hand().Class(1, "ZVRR_FriendGetRewardList", {"_DataList"}).Byte(2).Int(2); };
    struct {
        const char* failure;
        std::string stream;
    } cases[] = {
        {"it ends early", ""},
        {"no header", Hand().Byte(5)},
        {"unknown version", Hand().Byte(0).Int(1).Int(-1).Int(2).Int(0)},
        {"bytes after its end", Stream(item(1).Int(5)) + "x"},
        {"no object 8", Stream(item(1).Int(5), 8)},
        {"a record was expected", Stream(Hand().Text(1, "text"))},
        {"two objects 1", Stream(item(1).Int(5).Text(1, "text"))},
        {"object id -5", Stream(item(-5).Int(5))},
        {"object id 2000000000", Stream(item(2'000'000'000).Int(5))},
        {"no library 3", Stream(Hand().Class(1, "ZVItemList", {}).Int(3))},
        {"-1 members", Stream(Hand().Byte(5).Int(1).Name("ZVItemList").Int(-1))},
        {"2147483647 members", Stream(Hand().Byte(5).Int(1).Name("ZVItemList").Int(2147483647))},
        {"the length of a text has no end", Stream(Hand().Byte(6).Int(1).Int(-1).Int(-1))},
        {"it ends early", Stream(Hand().Byte(6).Int(1).Byte(0xFF).Byte(0xFF).Byte(0xFF).Byte(0xFF).Byte(7))},
        {"not UTF-8", Stream(Hand().Text(1, "\xC0\x80"))},
        {"not UTF-8", Stream(Hand().Text(1, "\xED\xA0\x80"))},
        {"not UTF-8", Stream(Hand().Text(1, "\xF0\x9F\x98"))},
        {"_ItemId has a value of another type",
         Stream(Hand().Class(1, "ZVItemList", {Property("_ItemId")}).Byte(0).Byte(9).Int(2).Long(5))},
        {"record type 7", Stream(Hand().Byte(7).Int(1))},
        {"a class named after no class", Stream(Hand().Text(1, "text").Again(3, 1))},
        {"an array of negative length", Stream(Hand().Array(1, -1))},
        {"too many values", Stream(Hand().Array(1, 2147483647).Byte(14).Int(2147483647))},
        {"a run of nulls beyond its array", Stream(Hand().Array(1, 3).Byte(13).Byte(4))},
        {"a run of nulls beyond its array", Stream(Hand().Array(1, 3).Byte(13).Byte(0))},
        {"a list was expected", Stream(gifts().Refer(3).Array(3, 0))},
        {"a list longer than its array", Stream(gifts().Refer(3).List(3, 4, 2).Array(4, 1).Null())},
        {"a list longer than its array", Stream(gifts().Refer(3).List(3, 4, -1).Array(4, 1).Null())},
        {"a list without an array", Stream(gifts().Refer(3).List(3, 3, 0))},
        {"records nested too deep", Stream(gifts().Refer(3).List(3, 4, 1).Array(4, 1).Refer(1))},
    };
    for (auto& c : cases) EXPECT_THAT(FailureOf(c.stream), HasSubstr(c.failure));
}

// Each level holds the next one a hundred times: a few hundred bytes that would fill any memory.
TEST(Decoder, DoesNotBuildWhatMultipliesWithoutEnd) {
    Hand hand;
    hand.Class(1, "ZVRR_FriendGetRewardList", {"_DataList"}).Byte(2).Int(2).Refer(100).List(100, 200, 100);
    for (int level = 0; level < 20; ++level) {
        if (level > 0) hand.Again(1 + level, 1).Refer(100 + level).Again(100 + level, 100).Refer(200 + level).Int(100).Int(0);
        hand.Array(200 + level, 100);
        for (int i = 0; i < 100; ++i) hand.Refer(2 + level);
    }
    hand.Again(21, 1).Null();
    EXPECT_THAT(FailureOf(Stream(hand)), HasSubstr("too much to build"));
}

TEST(Decoder, SurvivesEveryDamagedByte) {
    ReturnData answer;
    answer._ReturnObject = ZVRR_MonsterList{{{._SequenceId = 1, ._EquipList = {1, 2, 3}}, {._SequenceId = 2}}};
    const std::string good = Serialization::Serialize(answer);
    for (size_t i = 0; i < good.size(); ++i) {
        EXPECT_THAT(FailureOf(good.substr(0, i)), HasSubstr("bad stream"));
        for (char damage : {'\x00', '\x01', '\x7F', '\x80', '\xFF'}) {
            std::string bad = good;
            bad[i] = damage;
            FailureOf(bad);  // a record or an Exception, nothing else
        }
    }
}

TEST(WireObject, PrintsForLogsWithoutSecrets) {
    RequestInfo request(2, 1, 20101, 7, 3, "key", ZVR_AccountLogin{"password", "1.0\n2", 8, 0, 0});
    std::string text = WireObject(request).ToText();
    EXPECT_THAT(text, HasSubstr("_UserId: 7, _SessionKey: ***"));
    EXPECT_THAT(text, HasSubstr("ZVR_AccountLogin {_PW: ***, _Version: \"1.0 2\", _DelayRange: 8"));
}

TEST(RequestInfo, DrawsANumberThatIsNeverZero) {
    std::set<int64_t> numbers;
    for (int i = 0; i < 100; ++i) {
        int64_t number = RequestInfo(2, 1, 20101, 7, 3, "key", {})._RequestNumber;
        EXPECT_EQ(number & 0xC0, 0x80);
        numbers.insert(number);
    }
    EXPECT_EQ(numbers.size(), 100u);
}
