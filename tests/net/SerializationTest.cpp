/*
 * Checks how protocol records become a byte stream and how they are built again from one. The
 * expected streams are put together by hand from small pieces, so encoder and decoder are held
 * against the format and not merely against each other. Encoder tests compare bytes or places
 * within them; decoder tests feed streams laid out differently, then broken ones, and look at the
 * record or at the exception's message. Numbers tie a stream together: a class names its library,
 * while references, lists and arrays name the objects they mean. The last tests cover the printed
 * form of records and the number a request draws for itself.
 */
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
#include "net/wire/Serialization.h"
#include "tests/net/Hand.h"

using testing::HasSubstr;
using Zavel::Exceptions::DeserializeTypeException;
using Zavel::Runtime::Serializations::Serialization;

namespace {

// A well-formed stream around the objects given.
std::string Stream(const std::string& objects, int32_t root = 1) {
    // The library gets number 2, which is why the values of a class in these tests are preceded by
    // a 2. Another root lets a test point the header at an object that isn't there.
    return Header(root) + Library(2) + objects + End();
}

// A stream that does build gives "built: " and the record's text, so a test that expected a
// failure shows what came out instead. Anything thrown that isn't an Exception leaves this
// function and fails the test.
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
    // After the names come eight kinds of member, 0 for a plain number, 1 for a text, 2 for an
    // object, and then a code for each plain number: 8 for 32 bits, 9 for 64. The values follow in
    // the order of the names, so server 3 precedes user 7'000'000'000, although the constructor
    // takes them the other way round. The request number is drawn anew for each request and has to
    // be read from it.
    std::string expected =
        Header(1) + Library(2) +
        Class(1, "RequestInfo",
              {Property("_Type1"), Property("_Type2"), Property("_Type3"), Property("_ServerId"),
               Property("_UserId"), Property("_SessionKey"), Property("_RequestNumber"), "_RequestObject"}) +
        Bytes({0, 0, 0, 0, 0, 1, 0, 2, 8, 8, 8, 8, 9, 9}) + Ints({2, 4, 18, 41804, 3}) + Long(7'000'000'000) +
        Text(3, "key") + Long(request._RequestNumber) + Refer(4) +
        Class(4, "ZVR_TalkUnlockUser", {Property("_UserId"), Property("_ServerId")}) + Bytes({0, 0, 9, 8}) +
        Ints({2}) + Long(5) + Ints({1}) + End();
    EXPECT_EQ(Serialization::Serialize(request), expected);
}

TEST(Encoder, WritesListsAfterTheirRecordAndEachClassOnce) {
    ZVR_MonsterStarUpgrade request{7, {11, 12}, {}};
    // Objects are numbered level by level: the record is 1, its lists 3 and 4, their arrays 5 and
    // 6; 2 is the library. The second list borrows the class of the first through Again(4, 3) and
    // so has no member names of its own. An empty list still gets an array, of length 0.
    std::string expected =
        Header(1) + Library(2) +
        Class(1, "ZVR_MonsterStarUpgrade", {Property("_SequenceId"), "_DataListA", "_DataListB"}) +
        Bytes({0, 3, 3, 8}) + Name(kList) + Name(kList) + Ints({2, 7}) + Refer(3) + Refer(4) + List(3, 5, 2) +
        Again(4, 3) + Refer(6) + Ints({0, 0}) + Array(5, 2) + Boxed(11) + Boxed(12) + Array(6, 0) + End();
    EXPECT_EQ(Serialization::Serialize(request), expected);
}

TEST(Encoder, NamesTheMembersOfABaseAfterIt) {
    std::string bytes = Serialization::Serialize(ZVRR_JoinGuild{});
    size_t lists = bytes.find("_ClearedStageList");
    ASSERT_NE(lists, std::string::npos);
    // The name _ClearedStageList has 17 characters, and one more byte holds the length of the next
    // name. The inherited member must therefore start exactly 18 bytes after the derived one.
    EXPECT_EQ(bytes.find("ZVRR_GetGuildDetail+<_SequenceId>k__BackingField"), lists + 17 + 1);
}

TEST(Encoder, WritesASharedRecordOnce) {
    WireObject gift = ZVItemList{101, 5};
    // Both elements are the same object, so both slots refer to number 5 and the record is written
    // once. Reading gives two elements again.
    std::string bytes = Serialization::Serialize(ZVRR_FriendGetRewardList{{gift, gift}});
    EXPECT_THAT(bytes, HasSubstr(Array(4, 2) + Refer(5) + Refer(5)));
    EXPECT_EQ(Serialization::Deserialize(bytes).As<ZVRR_FriendGetRewardList>()->_DataList.size(), 2u);
    EXPECT_THROW(Serialization::Serialize(WireObject()), ArgumentNullException);
}

// Another encoder may choose another order: objects before what refers to them and after it, or in its place;
// room for more elements than a list has; members in any order, unknown ones among them; any library name.
TEST(Decoder, TakesAnyLegalOrder) {
    // The root is 9 and its list's array comes first. That array has 8 slots: two references, a
    // short run of 2 nulls (13) and a long run of 4 (14). The list stands in its member's place
    // instead of being referred to, and the text in _News must be read past, or _Type3 would get
    // the wrong bytes.
    std::string stream =
        Header(9) + Library(2, "Server, Version=1.2.0.0") + Array(20, 8) + Refer(21) + Refer(22) +
        Bytes({13, 2, 14}) + Ints({4}) +
        Class(9, "ReturnData", {"_ReturnObject", "_ErrorCode", "_News", Property("_Type3")}) +
        Bytes({2, 0, 1, 0, 8, 8}) + Ints({2}) + Refer(10) + Ints({5}) + Text(11, "unknown") + Ints({20901}) +
        Class(10, "ZVRR_GetEquipMentList", {"_DataList"}) + Bytes({3}) + Name(kList) + Ints({2}) +
        List(12, 20, 3) + Class(21, "ZVEquipList", {Property("_EquipId")}) + Bytes({0, 8}) + Ints({2, 301}) +
        Again(22, 21) + Ints({302}) + End();
    auto answer = Serialization::Deserialize(stream).As<ReturnData>();
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->_ErrorCode, 5);
    EXPECT_EQ(answer->_Type3, 20901);
    auto body = answer->_ReturnObject.As<ZVRR_GetEquipMentList>();
    ASSERT_TRUE(body);
    // The list claims three of the eight slots and the third is null, which adds no element.
    ASSERT_EQ(body->_DataList.size(), 2u);
    EXPECT_EQ(body->_DataList[0]._EquipId, 301);
    EXPECT_EQ(body->_DataList[1]._EquipId, 302);
    EXPECT_FALSE(answer->_ReturnObject.As<ZVRR_ReturnSpace>());
}

TEST(Decoder, ReadsTextsThatAreSharedOrAbsent) {
    std::string objects =
        Class(1, "ZVR_AccountModify",
              {Property("_UserName"), Property("_HeadMarkId"), Property("_UserIntroduction")}) +
        Bytes({1, 1, 1}) + Ints({2}) + Text(3, "名") + Refer(3) + Null();
    auto record = Serialization::Deserialize(Stream(objects)).As<ZVR_AccountModify>();
    // The second text is a reference to the first, and a null text reads as an empty one.
    EXPECT_EQ(record->_UserName, "名");
    EXPECT_EQ(record->_HeadMarkId, "名");
    EXPECT_EQ(record->_UserIntroduction, "");
}

TEST(Decoder, PassesOverElementsOfAnotherType) {
    // Of the three elements, an equipment record, an item record and a boxed number, only the item
    // fits the list's type. The others are left out without failing the whole answer.
    std::string lists = Class(1, "ZVRR_ThanSizeBattleAns", {"_ItemList"}) + Bytes({3}) + Name(kList) +
                        Ints({2}) + Refer(3) + List(3, 4, 3) + Array(4, 3) + Refer(5) + Refer(6) + Boxed(7) +
                        Class(5, "ZVEquipList", {}) + Ints({2}) +
                        Class(6, "ZVItemList", {Property("_ItemId")}) + Bytes({0, 8}) + Ints({2, 101});
    auto answer = Serialization::Deserialize(Stream(lists)).As<ZVRR_ThanSizeBattleAns>();
    ASSERT_EQ(answer->_ItemList.size(), 1u);
    EXPECT_EQ(answer->_ItemList[0]._ItemId, 101);
}

TEST(Decoder, HoldsAWholeAnswerInsideAnother) {
    ReturnData stored;
    stored._RequestNumber = 77;
    stored._ReturnObject = ZVRR_GetSysTicks{123};
    ZVRR_ClientCheckTransaction check{0, stored};
    auto received =
        Serialization::Deserialize(Serialization::Serialize(check)).As<ZVRR_ClientCheckTransaction>();
    ASSERT_TRUE(received->_Data);
    EXPECT_EQ(received->_Data->_RequestNumber, 77);
    EXPECT_EQ(received->_Data->_ReturnObject.As<ZVRR_GetSysTicks>()->_SysTicks, 123);
}

TEST(Decoder, BuildsNothingButTheProtocolsRecords) {
    std::string process = Stream(Class(1, "System.Diagnostics.Process", {}) + Ints({2}));
    EXPECT_THROW(Serialization::Deserialize(process), DeserializeTypeException);
    // Record type 4 names its class without a library, so this way in has to be refused as well.
    std::string table = Stream(Bytes({4}) + Ints({1}) + Name("System.Collections.Hashtable") + Ints({0}));
    EXPECT_THROW(Serialization::Deserialize(table), DeserializeTypeException);
    EXPECT_EQ(FailureOf(Stream(Class(1, "Process", {}) + Ints({2}))),
              "已發生類型 'DeserializeTypeException' 的例外狀況。\r\n"
              "檢查 物件類型名稱, Assembly_Name: 'Assembly-CSharp, Version=0.0.0.0, Culture=neutral, "
              "PublicKeyToken=null', Type_Name: 'Process'。");
}

TEST(ZVSerializationBinder, LetsANameStandForAnotherRecord) {
    Zavel::Runtime::Serializations::ZVSerializationBinder binder;
    binder.Add("ZVGiftList", ZVItemList::Wire());
    // Comparing addresses works because Wire() gives the same description each time. The library's
    // name plays no part in the choice.
    EXPECT_EQ(binder.BindToType("any library", "ZVGiftList"), &ZVItemList::Wire());
    EXPECT_EQ(binder.BindToType("any library", "ZVEquipList"), &ZVEquipList::Wire());
    // A name that is already taken is refused, not replaced.
    EXPECT_THROW(binder.Add("ZVGiftList", ZVEquipList::Wire()), ArgumentException);
}

TEST(Decoder, TellsWhatIsWrongWithABadStream) {
    // Stops just before the value of _ItemId, which the caller appends, as in item(1) + Ints({5}).
    auto item = [](int32_t id) {
        return Class(id, "ZVItemList", {Property("_ItemId")}) + Bytes({0, 8}) + Ints({2});
    };
    auto gifts = [] { return Class(1, "ZVRR_FriendGetRewardList", {"_DataList"}) + Bytes({2}) + Ints({2}); };
    // Each stream breaks one rule, and its message must name that rule. The length FF FF FF FF 07
    // carries seven bits a byte and comes to 2147483647, far more than the stream holds. The UTF-8
    // cases are an overlong zero, half of a surrogate pair and a character cut short. The array of
    // 2147483647 nulls takes a few bytes, so its claimed count has to be checked before room is
    // made. In the last case the list's element refers to the root, a circle without end.
    struct {
        const char* failure;
        std::string stream;
    } cases[] = {
        {"it ends early", ""},
        {"no header", Bytes({5})},
        {"unknown version", Bytes({0}) + Ints({1, -1, 2, 0})},
        {"bytes after its end", Stream(item(1) + Ints({5})) + "x"},
        {"no object 8", Stream(item(1) + Ints({5}), 8)},
        {"a record was expected", Stream(Text(1, "text"))},
        {"two objects 1", Stream(item(1) + Ints({5}) + Text(1, "text"))},
        {"object id -5", Stream(item(-5) + Ints({5}))},
        {"object id 2000000000", Stream(item(2'000'000'000) + Ints({5}))},
        {"no library 3", Stream(Class(1, "ZVItemList", {}) + Ints({3}))},
        {"-1 members", Stream(Bytes({5}) + Ints({1}) + Name("ZVItemList") + Ints({-1}))},
        {"2147483647 members", Stream(Bytes({5}) + Ints({1}) + Name("ZVItemList") + Ints({2147483647}))},
        {"the length of a text has no end", Stream(Bytes({6}) + Ints({1, -1, -1}))},
        {"it ends early", Stream(Bytes({6}) + Ints({1}) + Bytes({0xFF, 0xFF, 0xFF, 0xFF, 7}))},
        {"not UTF-8", Stream(Text(1, "\xC0\x80"))},
        {"not UTF-8", Stream(Text(1, "\xED\xA0\x80"))},
        {"not UTF-8", Stream(Text(1, "\xF0\x9F\x98"))},
        {"_ItemId has a value of another type",
         Stream(Class(1, "ZVItemList", {Property("_ItemId")}) + Bytes({0, 9}) + Ints({2}) + Long(5))},
        {"record type 7", Stream(Bytes({7}) + Ints({1}))},
        {"a class named after no class", Stream(Text(1, "text") + Again(3, 1))},
        {"an array of negative length", Stream(Array(1, -1))},
        {"too many values", Stream(Array(1, 2147483647) + Bytes({14}) + Ints({2147483647}))},
        {"a run of nulls beyond its array", Stream(Array(1, 3) + Bytes({13, 4}))},
        {"a run of nulls beyond its array", Stream(Array(1, 3) + Bytes({13, 0}))},
        {"a list was expected", Stream(gifts() + Refer(3) + Array(3, 0))},
        {"a list longer than its array", Stream(gifts() + Refer(3) + List(3, 4, 2) + Array(4, 1) + Null())},
        {"a list longer than its array", Stream(gifts() + Refer(3) + List(3, 4, -1) + Array(4, 1) + Null())},
        {"a list without an array", Stream(gifts() + Refer(3) + List(3, 3, 0))},
        {"records nested too deep", Stream(gifts() + Refer(3) + List(3, 4, 1) + Array(4, 1) + Refer(1))},
    };
    for (auto& c : cases) EXPECT_THAT(FailureOf(c.stream), HasSubstr(c.failure));
}

// Each level holds the next one a hundred times: 10 KB that would fill any memory.
TEST(Decoder, DoesNotBuildWhatMultipliesWithoutEnd) {
    // Records take the numbers from 1, lists from 100 and arrays from 200, so twenty levels don't
    // collide. Object 2 and library 2 may share a number.
    std::string levels = Class(1, "ZVRR_FriendGetRewardList", {"_DataList"}) + Bytes({2}) + Ints({2}) +
                         Refer(100) + List(100, 200, 100);
    for (int level = 0; level < 20; ++level) {
        if (level > 0)
            levels += Again(1 + level, 1) + Refer(100 + level) + Again(100 + level, 100) +
                      Refer(200 + level) + Ints({100, 0});
        levels += Array(200 + level, 100);
        // A reference takes 5 bytes, so 20 levels of 100 make 10,000 bytes, yet they unfold to 100
        // to the power of 20 records.
        for (int i = 0; i < 100; ++i) levels += Refer(2 + level);
    }
    levels += Again(21, 1) + Null();
    EXPECT_THAT(FailureOf(Stream(levels)), HasSubstr("too much to build"));
}

TEST(Decoder, SurvivesEveryDamagedByte) {
    ReturnData answer;
    answer._ReturnObject =
        ZVRR_MonsterList{{{._SequenceId = 1, ._EquipList = {1, 2, 3}}, {._SequenceId = 2}}};
    const std::string good = Serialization::Serialize(answer);
    for (size_t i = 0; i < good.size(); ++i) {
        // Even a stream that lacks just its last byte must be refused, never read as a shorter
        // answer.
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
    // The line break within the version is printed as a space, which keeps a record on one line of
    // the log.
    EXPECT_THAT(text, HasSubstr("ZVR_AccountLogin {_PW: ***, _Version: \"1.0 2\", _DelayRange: 8"));
}

TEST(RequestInfo, DrawsANumberThatIsNeverZero) {
    std::set<int64_t> numbers;
    for (int i = 0; i < 100; ++i) {
        int64_t number = RequestInfo(2, 1, 20101, 7, 3, "key", {})._RequestNumber;
        // The two top bits of the lowest byte are fixed at 10, and the set one keeps the number
        // from being zero.
        EXPECT_EQ(number & 0xC0, 0x80);
        numbers.insert(number);
    }
    // The server finds an earlier request by this number, so two requests must not share one.
    EXPECT_EQ(numbers.size(), 100u);
}
