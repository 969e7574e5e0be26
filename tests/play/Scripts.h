// What players do again and again, for scripts that drive the whole client.
#pragma once

#include <string>
#include <vector>

#include "engine/core/DateTime.h"

// Scripts here are plain text with one command to a line. The raw literal starts with an empty
// line and indents its commands, so whatever runs a script has to put up with blanks around each
// one. On a first launch the start button is tapped only after both toggles, and the script ends
// once the announcements are gone, which leaves the screen clear for the next script.
inline const std::string kFirstLaunch = R"(
    wait _buttonStartGame
    tap _toggleGameService
    tap _togglePrivacyPolicy
    tap _buttonStartGame
    wait Pop_AnnouncementList
    tap Pop_AnnouncementList/frame/close
    wait gone Pop_AnnouncementList
)";
// For a client that has been launched before: no toggles to tap, and the button it waits for is
// _buttonStart rather than _buttonStartGame. It stops short of tapping that button, so a caller
// can still do something on the start page, as the ways marked kBeforeLogin do.
inline const std::string kLaunch =
    "wait _buttonStart\n tap Pop_AnnouncementList/frame/close\n wait gone Pop_AnnouncementList\n";
// Follows kLaunch, which has already waited for this button and closed the announcements. It does
// not wait for what comes after the tap; the next script has to begin with its own wait, as
// kInputName does.
inline const std::string kLogIn = "tap _buttonStart\n";
// Replaces the name that stands in the field. The end key puts the cursor behind the last letter,
// and five backspaces then clear a name of up to five letters. One of eight letters would keep its
// first three in front of the new name, so a longer default needs more backspaces. The raw literal
// lets the quotes around the typed text and the button's label stand without escapes.
inline const std::string kInputName = R"(
    wait Pop_InputUserName
    tap _inputFieldEditText
    key end
    key backspace
    key backspace
    key backspace
    key backspace
    key backspace
    type "Hazel"
    tap Pop_InputUserName/"確定"
    wait gone Pop_InputUserName
)";
// The button is dragged, not tapped. Waiting for it first matters because the intro follows the
// name prompt, and waiting until it is gone keeps the next script from acting while the intro is
// still up.
inline const std::string kSkipIntro = R"(
    wait skipButton
    drag skipButton 0,0 2
    wait gone skipButton
)";
// Joining with a bare + works because both parts end in a line break; without it the last command
// of one would run into the first of the next. Both parts have to be defined above this line,
// since globals in a header are initialized in the order they stand.
inline const std::string kChooseName = kInputName + kSkipIntro;
// Skipping has to be confirmed: the first tap brings up Pop_MessageText and the second presses the
// button with that label. Only when _skipButton is gone are the lessons really over.
inline const std::string kSkipLessons =
    "tap _skipButton\n tap Pop_MessageText/確定\n wait gone _skipButton\n";
// All that a new player goes through after logging in: name, intro, lessons, in that order. It
// begins by waiting for Pop_InputUserName, so it suits only a player who is still to be asked for
// a name.
inline const std::string kBegin = kChooseName + kSkipLessons;

// One screen and the script that leads to it. It is an aggregate filled by position, as in
// {"Pop_Task", "tap buttonTask"}, so reordering the fields would change the meaning of the whole
// table below; a start that is left out means kFromHome.
struct Way {
    // Must not be null, because Screen() makes a string of it. It is no unique key:
    // Page_Guild/nameText stands twice in one journey, and Page_LimitedTimeAction in two.
    const char* opens;  // the screen's key, if need be with a widget that shows when it is ready
    // Empty where nothing has to be done because the screen comes up by itself, as Pop_Social does
    // after Pop_SystemInstruction.
    std::string script;
    // Says where the script expects the player to be. A kOnward script picks up where the way
    // before it ended: "tap Pop_Mail/ScrollCell_1" makes sense only while Pop_Mail is open. Such a
    // way cannot be moved or run without those it builds on. The kBeforeLogin ways belong to the
    // start page, before kLogIn.
    enum Start { kFromHome, kOnward, kBeforeLogin } start = kFromHome;
    // One of the home page's own, which takes a single tap.
    bool IsButton() const {
        // All three conditions count. "tap buttonTask" passes; "tap buttonSetting\n tap
        // Slot_Binding/_button" fails for its line break, "open Pop_ADGetItem" for its verb, and
        // "tap Pop_Mail/ScrollCell_1" for being kOnward. A line break at the very end would also
        // make it false, so write single taps without one.
        return start == kFromHome && script.starts_with("tap") && script.find('\n') == script.npos;
    }
    // Cuts the widget off: "Page_Guild/nameText" gives "Page_Guild". Without a slash find returns
    // npos, and substr then keeps the whole key.
    std::string Screen() const { return std::string(opens).substr(0, std::string(opens).find('/')); }
};

// Ways that one player goes one after the other.
struct Journey {
    const char* name;
    // Decides what the entrance on Page_LimitedTimeAction leads to. The same call,
    // OnEntranceButtonClicked, is meant to reach Page_ThanSizeActivity on the day of kCardGame and
    // Page_RichManActivity on that of kDiceBoard, so a way to either page has to stand in a
    // journey with the matching day.
    DateTime day;  // of the two festivals one is on
    // Order is part of the data, because kOnward ways lean on those before them, and some ways use
    // up what earlier ones need.
    std::vector<Way> ways;
    // Victories alone sets another, 70, as the last value of its braces; the other six journeys
    // leave it out and get 201.
    int stage = 201;  // of the main line, that comes next
};

// Builds the table on the first call and hands out the same one ever after. The pieces of script
// below are static too and stand before the table, because its entries are put together from them
// while it is being initialized.
inline const std::vector<Journey>& Journeys() {
    using enum Way::Start;
    // These clients are given their server, so their festivals are those that stand in the tables.
    static const DateTime kDiceBoard(2000, 1, 10, 12), kCardGame(2000, 1, 24, 12);
    // Opens the details of the first monster in the list. The closing line break lets a command be
    // added directly: kMonster + "call OpenStrengthenUIPop" makes four commands, the last of which
    // runs once Pop_MonsterInfo is there. Pop_ActiveSkillSelectInfo needs another monster,
    // ScrollCell_3, and so spells out its own path.
    static const std::string kMonster =
        "tap ZVToggle_Monster\n tap _loopScrollMonster/ScrollCell_0\n wait Pop_MonsterInfo\n ";
    // Opens the fourth kind of start for item popups: the backpack with one tab chosen. The ways
    // that use it pick items by cell, ScrollCell_1 or ScrollCell_2, and so depend on what the
    // player owns and how that tab sorts it.
    static const std::string kPacks = "tap ZVToggle_Backpack\n tap Page_Backpack/_tabs#3\n ";
    // Goes in front of two ways in Battles that come right after a battle scene. They count as
    // starting from home, yet their first command, OnClose, needs that battle to be open, so they
    // have to keep their places. The wait for MainPage_Main lets the scene change finish before
    // home is asked for.
    static const std::string kLeaveBattle = "call OnClose\n wait MainPage_Main\n wait 1\n home\n ";
    // One round of the card game. Page_ThanSizeGameResult strings five of these together after a
    // first tap on playCardsButton, and so waits 50 in all between cards.
    static const std::string kCard = "wait 10\n tap cardButton\n tap playCardsButton\n ";
    // Fights a battle whose formation is already set, up to the result page. Unlike the other
    // pieces it has no line break at its end, so it can only come last in a script; a command
    // added behind it would run into "wait 1". The closing hurry off keeps the haste from reaching
    // the next way.
    static const std::string kFought =
        "home\n wait 1\n call OnBeginStartBattle\n hurry on\n wait Page_BattleResult\n hurry off\n wait 1";
    // Begins with home, so the ways that use it find the festival again from wherever the last one
    // ended, even though they are marked kOnward. It serves twice: once with a wait for
    // Pop_MessageText added, for the page behind it, and once alone, for the popup itself.
    static const std::string kDiceBoardPage =
        "home\n tap buttonLimitedTimeAction\n wait Page_LimitedTimeAction\n call OnEntranceButtonClicked\n ";
    // Moves the story on by one line. It leaves hurry on, so the script that repeats it must
    // switch it off at the end; MainPage_Story does so after six of them, which wait 9 in all.
    static const std::string kNextLine = "hurry on\n tap floor\n wait 1.5\n ";
    // Neighbouring literals merge without a break, so each piece needs its own "\n " where a
    // command ends; "call " and "Disband" are meant to become one. In a sum, one of the first two
    // operands has to be a std::string. Mind the order too: People ends by disbanding the guild,
    // which Page_GuildList confirms with _button1, so ways that need the guild go before that.
    static const std::vector<Journey> journeys = {
        {"Home",
         kDiceBoard,
         {
             {"MainPage_Start", "", kBeforeLogin},
             {"Pop_AccountAndroid", "tap _buttonDataInherit", kBeforeLogin},
             {"Pop_ServerSelect", "home\n tap _buttonServerSelete", kBeforeLogin},
             {"Pop_BigGift", "", kOnward},
             {"MainPage_Main", ""},
             {"Pop_Task", "tap buttonTask"},
             {"Pop_LoginRewards", "tap buttonLoginReward"},
             {"Pop_PremiumAccountInfo", "tap moonCardButton"},
             {"Pop_AnnouncementList", "tap buttonAnnouncement"},
             {"Pop_AnnouncementContent", "tap Pop_AnnouncementList/_slotAnnouncements", kOnward},
             {"Pop_Roulette", "tap buttonRoulette"},
             {"Pop_OfflineProfit", "tap buttonOffineProfit"},
             {"Pop_OffLineReward", "call ReceiveTreasureChest", kOnward},
             {"Pop_ADGetItem", "open Pop_ADGetItem"},
             {"Pop_PersonalProfile", "tap buttonPersonalProfile"},
             {"Pop_SwitchUserIcon", "open Pop_SwitchUserIcon"},
             {"Pop_InputUserName", "open Pop_InputUserName"},
             {"Pop_SettingAndroid", "tap buttonSetting"},
             {"Pop_HelperList", "call OpenHelper", kOnward},
             {"Pop_Helper", "tap Pop_HelperList/ScrollCell_0", kOnward},
             {"Page_HelperList", "open Page_HelperList"},
             {"Page_Helper", "tap Page_HelperList/ScrollCell_0", kOnward},
             {"Pop_MonsterFiles", "tap buttonSetting\n wait Pop_SettingAndroid\n call OpenMonsterBookPop"},
             {"Pop_MonsterInfo", "tap Pop_MonsterFiles/MonsterIcon", kOnward},
             {"Pop_InputText", "tap buttonSetting\n wait Pop_SettingAndroid\n call OpenNumberGet"},
             {"Pop_SignIn", "tap buttonSetting\n tap Slot_Binding/_button"},
             {"Page_LimitedTimeAction", "tap buttonLimitedTimeAction"},
         }},
        {"People",
         kCardGame,
         {
             {"Pop_Mail", "tap buttonMail"},
             {"Pop_MailContent", "tap Pop_Mail/ScrollCell_1", kOnward},
             {"Pop_MessageGetItemScroll", "close Pop_MailContent\n call GetAll", kOnward},
             {"Pop_SystemInstruction", "tap buttonFriend"},
             {"Pop_Social", "", kOnward},
             {"Pop_AddFriend", "call OpenAddFriend", kOnward},
             {"Pop_PlayerInviteList", "call OpenPlayerInviteList", kOnward},
             {"Pop_SupportMonsterSet", "call OpenSupportMonsterSet", kOnward},
             {"Pop_FriendDelMode", "call OpenFriendDelMode", kOnward},
             {"Pop_StagePointReward", "call OpenStagePointReward", kOnward},
             {"Pop_SupportSetOK", "tap buttonFriend\n tap Pop_Social/GroupSupport"},
             {"Pop_SupportMonsterInfo", "tap Pop_SupportSetOK/MonsList", kOnward},
             {"Pop_Chat", "tap buttonChat"},
             {"Pop_PlayerInfo", "tap Pop_Chat/PlayerMessage#3", kOnward},
             {"Pop_BlockList", "call OpenBlockList", kOnward},
             {"Pop_RankBoard", "tap buttonRankBoard"},
             {"Page_Guild/nameText", "tap buttonGuild"},
             {"Pop_GuildMemberList", "call OpenMemberList", kOnward},
             {"Pop_GuildMemberManagement", "tap manageButton", kOnward},
             {"Pop_GuildNewMember", "call OpenGuildApplyListPop", kOnward},
             {"Pop_GuildRoleTalkEdit", "call EditRoleTalk", kOnward},
             {"Pop_GuildSettings", "call OpenSettings", kOnward},
             {"Pop_GuildHeadOption", "call ChooseHead", kOnward},
             {"Pop_GuildOption", "call ChoosePosition", kOnward},
             {"Page_Guild/nameText", "tap buttonGuild"},
             {"Pop_GuildDonate", "call DonateOrUpgrade", kOnward},
             {"Pop_GuildRankBoard", "call OpenRanking", kOnward},
             {"Pop_GuildRankReward", "call OpenGuildRankingRewardListPop", kOnward},
             {"Pop_MessageText",
              "tap buttonGuild\n wait Page_Guild/nameText\n call OpenSettings\n wait Pop_GuildSettings\n "
              "call "
              "Disband"},
             {"Page_GuildList", "tap Pop_MessageText/_button1\n wait 1\n home\n tap buttonGuild", kOnward},
         }},
        {"Monsters",
         kCardGame,
         {
             {"Page_Monster", "tap ZVToggle_Monster"},
             {"Pop_Sort", "tap ZVToggle_Monster\n wait Page_Monster\n call OpenSortPop"},
             {"Pop_ExpansionBackpack",
              "tap ZVToggle_Monster\n wait Page_Monster\n call OpenExpansionBackpackPop"},
             {"Pop_MonsterConvert",
              "tap ZVToggle_Monster\n wait Page_Monster\n call OnBeginConvert\n tap "
              "_loopScrollMonster/ScrollCell_5\n call OnConfirmConvert"},
             {"Pop_MonsterInfo", kMonster},
             {"Pop_LvUp", kMonster + "call OnButtonLevelUpClick"},
             {"Pop_Strengthen", kMonster + "call OpenStrengthenUIPop"},
             {"Pop_StrengthenList", kMonster + "call OpenStrengthenListUIPop"},
             {"Pop_SkillLevelInfo", "tap Pop_StrengthenList/_buttonMagnifier", kOnward},
             {"Pop_MonsterDataList", kMonster + "call OpenMonsterDataListPop"},
             {"Pop_MonsterIntroduce", kMonster + "call OpenMonsterIntroduce"},
             {"Pop_MonsterInteractive", kMonster + "call OnMagnifierClick"},
             {"Pop_MonsterRestitute", kMonster + "call OpenRestitutionUIPop"},
             {"Pop_MonsterFeed", kMonster + "call OpenMonsterFeedPop"},
             {"Pop_MonsterSelect", "call OpenSelectList", kOnward},
             {"Pop_ActiveSkillSelectInfo",
              "tap ZVToggle_Monster\n tap _loopScrollMonster/ScrollCell_3\n tap "
              "Pop_MonsterInfo/ObjSkillChange"},
             {"Pop_SkillConfirm", kMonster + "tap Pop_MonsterInfo/_buttonSkill"},
             {"Pop_Suit", kMonster + "tap Pop_MonsterInfo/_equipment/button"},
             {"Pop_ChangeEquipment", kMonster + "tap Pop_MonsterInfo/_equipment/EqSlots#2"},
             {"Pop_EquipmentConfirm", kMonster + "tap Pop_MonsterInfo/_equipment/EqSlots"},
             {"Pop_Refine", "call OpenRefinePop", kOnward},
             {"Page_Smithy", "open Page_Smithy"},
             {"Pop_MakeEquipment", "tap MakeMenuList/ScrollCell_0\n call OpenMakeEquipPop", kOnward},
             {"Page_Evolve", "tap ZVToggle_Evolve"},
             {"Page_Evolve/CostSet", "tap MonsterList/ScrollCell_0\n tap MonsterList/ScrollCell_1", kOnward},
             {"Pop_Evolve", kMonster + "call OpenMonsterEvolvePop"},
             {"Pop_EvolveConfirm", "tap Pop_Evolve/_scrollMonster/ScrollCell_0\n call OnEvolveAsync",
              kOnward},
             {"Page_EvolveResult",
              "tap Pop_EvolveConfirm/confirm\n wait Page_EvolveResult\n hurry on\n wait 4\n hurry off",
              kOnward},
             {"Pop_ConvertOccupation", kMonster + "call OnTransfer"},
             {"Pop_OccupationCounter", "call OnCounter", kOnward},
             {"Page_RewardShow",
              "close Pop_OccupationCounter\n call OnConfirm\n tap Pop_MessageText/_button2", kOnward},
         }},
        {"Things",
         kCardGame,
         {
             {"Page_Shop", "tap buttonStore"},
             {"Pop_CommodityDetail", "tap GoodList/ScrollCell_0", kOnward},
             {"Pop_TradeStore", "open Pop_TradeStore"},
             {"Pop_Shop", "tap buttonRedDiamondStore"},
             {"Pop_Shop/TimeLeft", "tap Pop_Shop/ColumnTgs#3", kOnward},
             {"Pop_MoneyTransfer", "call OpenMoneyTransferPop", kOnward},
             {"Pop_BuySuccess", "tap Pop_MoneyTransfer/more\n tap btnTransfer", kOnward},
             {"Page_Backpack", "tap ZVToggle_Backpack"},
             {"Pop_Filter", "tap Page_Backpack/_tabs#5\n tap _buttonFilter", kOnward},
             {"Pop_OpenGiftPackage", kPacks + "tap _buttonOpenPacks"},
             {"Pop_ItemConfirm", kPacks + "tap _scrollRectItem/ScrollCell_1"},
             {"Pop_GoodRate", "call OpenGoodRatePop", kOnward},
             {"Pop_ItemShow", "tap Pop_GoodRate/ScrollCell_0", kOnward},
             {"Pop_MessageGetItem",
              kPacks + "tap _scrollRectItem/ScrollCell_1\n wait Pop_ItemConfirm\n call Confirm"},
             {"Pop_ItemSelect",
              kPacks + "tap _scrollRectItem/ScrollCell_2\n wait Pop_ItemConfirm\n call Confirm"},
             {"Pop_NewItemBackpack", "open Pop_NewItemBackpack"},
             {"Page_Cachapon", "tap ZVToggle_Recruit"},
             {"Pop_CachaponInfo", "call OpenCachaponInfoPop", kOnward},
             {"Pop_OKCancelMsg",
              "tap ZVToggle_Recruit\n wait Page_Cachapon\n wait 0.3\n call OneTimeCachapon"},
             {"Page_CachaponPlay", "tap Pop_OKCancelMsg/button#2\n tap Page_CachaponPlay/closer", kOnward},
             {"Page_CachaponResult",
              "tap Page_CachaponPlay/button\n wait Page_CachaponResult\n wait 1\n call SkipShow", kOnward},
             {"Pop_SpecShop", "stage 40\n open Pop_SpecShop"},
         }},
        {"Places",
         kCardGame,
         {
             {"Page_Altar", "tap buttonAltar"},
             {"Pop_PromoteSoulLv", "tap Page_Altar/_soulStones/button", kOnward},
             {"Pop_PromoteLuck", "call ChooseClovers", kOnward},
             {"Page_BattleList", "tap buttonBattle"},
             {"Page_ActionMenu", "call EnterMaterialGen", kOnward},
             {"Page_Tower", "call EnterTower", kOnward},
             {"Page_Cursade", "call EnterCursade", kOnward},
             {"Pop_ItemBackpack", "tap Page_Cursade/tap-area#2", kOnward},
             {"Pop_FriendHelpList", "close Pop_ItemBackpack\n tap _toggle_Friend\n tap Page_Cursade/StartBtn",
              kOnward},
             {"Page_Map", "tap buttonMainLine"},
             {"Pop_WorldMap", "call OnBeginOpenWorldMap", kOnward},
             {"Pop_MapFriendList", "call OnBeginOpenFriends", kOnward},
             {"Pop_Dispatch", "call OnBeginOpenSendPage", kOnward},
             {"Page_Dispatch", "tap buttonDispatch"},
             {"Pop_DispatchMonsterSet", "call Edit", kOnward},
             {"Page_LimitedTimeAction", "tap buttonLimitedTimeAction"},
             {"Pop_LimitedTimeActionLottery", "call OnLotteryButtonClicked", kOnward},
             {"Pop_LimitedTimeActionShop", "call OnRewardExchangeButtonClicked", kOnward},
             {"Page_ThanSizeActivity",
              "tap buttonLimitedTimeAction\n wait Page_LimitedTimeAction\n call OnEntranceButtonClicked\n "
              "wait "
              "Pop_Tip\n close Pop_Tip"},
             {"Page_ThanSizeGame",
              "call OnStartGameButtonClicked\n wait Page_ThanSizeGame\n hurry on\n wait 7\n hurry off",
              kOnward},
             {"Page_ThanSizeGameResult",
              "hurry on\n tap playCardsButton\n wait scoreboardGroup\n " + kCard + kCard + kCard + kCard +
                  kCard + "wait Page_ThanSizeGameResult\n wait 1.5\n hurry off",
              kOnward},
             {"Page_Story/_buttonScreen",
              "stage 51\n open Page_Map MoveToNextSmallIsland\n hurry on\n wait Page_Story/_buttonScreen\n "
              "hurry off"},
         }},
        {"Battles",
         kCardGame,
         {
             {"Page_Arena/_slotFindOpponents", "tap buttonArena"},
             {"Pop_FightHistory", "call BeginOpenHistoryPop", kOnward},
             {"Pop_NewArenaReward", "call BeginOpenRewardItemPop", kOnward},
             {"Pop_FindOpponent", "call BeginOpenSearchOpponentPop", kOnward},
             {"MainPage_ArenaBattle", "tap Pop_FindOpponent/_buttonDare", kOnward},
             {"Page_EnemyInfo", "call OpenBeginEnemyDetailed", kOnward},
             {"MainPage_GuildBattle",
              kLeaveBattle + "tap buttonGuild\n wait Page_Guild/nameText\n call StartBattle"},
             {"MainPage_BattleLayout",
              kLeaveBattle +
                  "tap buttonArena\n wait Page_Arena/_slotFindOpponents\n call OnSettingDefensive"},
             // Whoever has no defence is led on to its formation, which hides the page.
             {"MainPage_BattleLayout/_panelBattleLayout",
              "wait Page_BattleLayout\n call BeginAutoSetonBattle\n wait 0.5\n tap determine\n wait gone "
              "Page_BattleLayout",
              kOnward},
             {"MainPage_Battle/_panelBattleLayout", "battle 95 1"},
             {"Page_BattleLayout", "call OpenBeginBattleLayoutPage", kOnward},
             {"Pop_Tip", "home\n call OpenBeginOccCounterPage", kOnward},
             {"Pop_Pause", "home\n tap _buttonStartBattle\n tap _panelBattle/closer", kOnward},
             {"Page_BattleResult",
              "call Close\n wait gone Pop_Pause\n hurry on\n wait Page_BattleResult\n hurry off\n wait 1",
              kOnward},
         }},
        {"Victories",
         kDiceBoard,
         {
             {"Page_BattleResult",
              "battle 70 1\n wait MainPage_Battle/_panelBattleLayout\n call OpenBeginBattleLayoutPage\n wait "
              "Page_BattleLayout\n call BeginAutoSetonBattle\n wait 1\n " +
                  kFought,
              kOnward},
             {"Pop_BurstReward", "", kOnward},
             {"Pop_MessageGetMonster", "call Confirm", kOnward},
             // Somebody stands in the way there.
             {"Page_RichManActivity",
              "scene 002_Main\n wait MainPage_Main\n " + kDiceBoardPage + "wait Pop_MessageText", kOnward},
             {"Pop_MessageText", kDiceBoardPage, kOnward},
             {"MainPage_Battle/_panelBattleLayout", "tap Pop_MessageText/_button2", kOnward},
             {"Page_BattleResult", kFought, kOnward},
             {"Pop_MessageGetItem", "tap _templateButton_1", kOnward},
             {"Pop_MessageGetItem", "close Pop_MessageGetItem\n wait gone CycChestsMask\n tap ChestBtn",
              kOnward},
             {"Page_RichManActivity",
              "close Pop_MessageGetItem\n wait 1\n call ExecuteDice\n hurry on\n wait 1\n wait gone "
              "CycChestsMask\n hurry off",
              kOnward},
             {"MainPage_Story",
              "scene 006_Story\n wait MainPage_Story\n hurry on\n wait DialogBox\n wait 2\n hurry off",
              kOnward},
             {"MainPage_Story",
              kNextLine + kNextLine + kNextLine + kNextLine + kNextLine + kNextLine +
                  "wait BossHp\n wait 3\n hurry off",
              kOnward},
         },
         70}};
    // The vector lives until the program ends, so callers may keep references to its journeys and
    // ways.
    return journeys;
}

// Screens that none of these opens: why not, and who sees them instead.
struct Excuse {
    // The screen is written without a widget, in the form that Way::Screen() returns, so the two
    // can be compared. The test is the path of a source file from the root of the project, and
    // several screens may share one.
    const char *screen, *reason, *test;
};
// Plain pointers to literals let the array be a constant, with its size counted from the entries.
// None of these screens is opened by a way above; whoever adds a way to one should take its entry
// out, or the reason given here no longer holds. Keys keep the spelling the client uses, as in
// Pop_ItemComsume.
inline constexpr Excuse kExcuses[] = {
    {"MainPage_Loaing", "nobody stays there", "tests/home/HomeSceneTest.cpp"},
    {"Pop_SwitchLanguage", "names each language in its own", "tests/account/AccountPanelsTest.cpp"},
    {"Page_Prologue", "only new players read it", "tests/story/PagesTest.cpp"},
    {"Pop_PrivacyPolicy", "only the first launch asks", "tests/account/AccountPanelsTest.cpp"},
    {"Pop_Guide", "lessons have a test of their own", "tests/play/LessonsTest.cpp"},
    {"Pop_CrystalBallSkip", "needs a material stage that was won", "tests/modes/HubTest.cpp"},
    {"Pop_RestoreChallengeChances", "needs an altar that has gone out", "tests/modes/AltarTest.cpp"},
    {"Pop_DispatchReward", "needs an errand that is under way", "tests/app/MessagePopsTest.cpp"},
    {"Pop_MessageError", "needs a server that fails", "tests/play/PlayTest.cpp"},
    {"Pop_MonsterTransfer", "closes by itself", "tests/monsters/MonsterCareTest.cpp"},
    {"Page_MakeEqResult", "the smith takes no orders", "tests/monsters/MonsterCareTest.cpp"},
    {"Pop_MessageUI", "no screen leads there", "tests/app/MessagePopsTest.cpp"},
    {"Pop_MessageStrengthen", "no screen leads there", "tests/app/MessagePopsTest.cpp"},
    {"Pop_ItemComsume", "no screen leads there", "tests/app/MessagePopsTest.cpp"},
    {"Pop_DispatchMonsterDownSet", "no screen leads there", "tests/modes/DispatchTest.cpp"},
};
