// What players do again and again, for scripts that drive the whole client.
#pragma once

#include <string>
#include <vector>

inline const std::string kFirstLaunch = R"(
    wait _buttonStartGame
    tap _toggleGameService
    tap _togglePrivacyPolicy
    tap _buttonStartGame
    wait Pop_AnnouncementList
    tap Pop_AnnouncementList/frame/close
    wait gone Pop_AnnouncementList
)";
inline const std::string kLaunch =
    "wait _buttonStart\n tap Pop_AnnouncementList/frame/close\n wait gone Pop_AnnouncementList\n";
inline const std::string kLogIn = "tap _buttonStart\n";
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
inline const std::string kSkipIntro = R"(
    wait skipButton
    drag skipButton 0,0 2
    wait gone skipButton
)";
inline const std::string kChooseName = kInputName + kSkipIntro;
inline const std::string kSkipLessons =
    "tap _skipButton\n tap Pop_MessageText/確定\n wait gone _skipButton\n";
inline const std::string kBegin = kChooseName + kSkipLessons;

struct Way {
    const char* opens;
    std::string script;
    enum Start { kFromHome, kOnward } start = kFromHome;
    // One of the home page's own, which takes a single tap.
    bool IsButton() const {
        return start == kFromHome && script.starts_with("tap") && script.find('\n') == script.npos;
    }
};

// What the home page leads to, and what opens from there.
inline const std::vector<Way>& Ways() {
    using enum Way::Start;
    static const std::string kMonster =
        "tap ZVToggle_Monster\n tap _loopScrollMonster/ScrollCell_0\n wait Pop_MonsterInfo\n";
    static const std::vector<Way> ways = {
        {"Pop_Task", "tap buttonTask"},
        {"Pop_Mail", "tap buttonMail"},
        {"Pop_MailContent", "tap Pop_Mail/ScrollCell_1", kOnward},
        {"Pop_LoginRewards", "tap buttonLoginReward"},
        {"Pop_PremiumAccountInfo", "tap moonCardButton"},
        {"Pop_AnnouncementList", "tap buttonAnnouncement"},
        {"Pop_Roulette", "tap buttonRoulette"},
        {"Pop_Social", "tap buttonFriend"},
        {"Pop_AddFriend", "call OpenAddFriend", kOnward},
        {"Pop_PlayerInviteList", "call OpenPlayerInviteList", kOnward},
        {"Pop_SupportMonsterSet", "call OpenSupportMonsterSet", kOnward},
        {"Pop_FriendDelMode", "call OpenFriendDelMode", kOnward},
        {"Pop_StagePointReward", "call OpenStagePointReward", kOnward},
        {"Pop_Chat", "tap buttonChat"},
        {"Pop_BlockList", "call OpenBlockList", kOnward},
        {"Pop_RankBoard", "tap buttonRankBoard"},
        {"Page_Shop", "tap buttonStore"},
        {"Page_Guild/nameText", "tap buttonGuild"},
        {"Pop_GuildMemberList", "call OpenMemberList", kOnward},
        {"Pop_GuildNewMember", "call OpenGuildApplyListPop", kOnward},
        {"Pop_GuildRoleTalkEdit", "call EditRoleTalk", kOnward},
        {"Pop_GuildSettings", "call OpenSettings", kOnward},
        {"Pop_GuildHeadOption", "call ChooseHead", kOnward},
        {"Pop_GuildOption", "call ChoosePosition", kOnward},
        {"Page_Guild/nameText", "tap buttonGuild"},
        {"Pop_GuildDonate", "call DonateOrUpgrade", kOnward},
        {"Pop_GuildRankBoard", "call OpenRanking", kOnward},
        {"Pop_GuildRankReward", "call OpenGuildRankingRewardListPop", kOnward},
        {"Pop_Shop", "tap buttonRedDiamondStore"},
        {"_slotFindOpponents", "tap buttonArena"},
        {"Pop_FightHistory", "call BeginOpenHistoryPop", kOnward},
        {"Pop_NewArenaReward", "call BeginOpenRewardItemPop", kOnward},
        {"Pop_FindOpponent", "call BeginOpenSearchOpponentPop", kOnward},
        {"Page_Altar", "tap buttonAltar"},
        {"Page_BattleList", "tap buttonBattle"},
        {"Page_ActionMenu", "call EnterMaterialGen", kOnward},
        {"Page_Cursade", "call EnterCursade", kOnward},
        {"Page_Tower", "call EnterTower", kOnward},
        {"Page_Map", "tap buttonMainLine"},
        {"Pop_WorldMap", "call OnBeginOpenWorldMap", kOnward},
        {"Pop_MapFriendList", "call OnBeginOpenFriends", kOnward},
        {"Pop_Dispatch", "call OnBeginOpenSendPage", kOnward},
        {"Page_Dispatch", "tap buttonDispatch"},
        {"Pop_DispatchMonsterSet", "call Edit", kOnward},
        {"Pop_SettingAndroid", "tap buttonSetting"},
        {"Pop_PersonalProfile", "tap buttonPersonalProfile"},
        {"Page_Monster", "tap ZVToggle_Monster"},
        {"Page_Cachapon", "tap ZVToggle_Recruit"},
        {"Page_Backpack", "tap ZVToggle_Backpack"},
        {"Page_Evolve", "tap ZVToggle_Evolve"},
        {"Pop_OfflineProfit", "tap buttonOffineProfit"},
        {"Page_LimitedTimeAction", "tap buttonLimitedTimeAction"},
        {"Pop_LimitedTimeActionLottery", "call OnLotteryButtonClicked", kOnward},
        {"Pop_Sort", "tap ZVToggle_Monster\n wait Page_Monster\n call OpenSortPop"},
        {"Pop_ExpansionBackpack", "tap ZVToggle_Monster\n wait Page_Monster\n call OpenExpansionBackpackPop"},
        {"Pop_MonsterInfo", kMonster},
        {"Pop_LvUp", kMonster + "call OnButtonLevelUpClick"},
        {"Pop_Strengthen", kMonster + "call OpenStrengthenUIPop"},
        {"Pop_StrengthenList", kMonster + "call OpenStrengthenListUIPop"},
        {"Pop_Evolve", kMonster + "call OpenMonsterEvolvePop"},
        {"Pop_MonsterDataList", kMonster + "call OpenMonsterDataListPop"},
        {"Pop_MonsterIntroduce", kMonster + "call OpenMonsterIntroduce"},
        {"Pop_SkillConfirm", kMonster + "tap Pop_MonsterInfo/_buttonSkill"},
        {"Pop_Suit", kMonster + "tap Pop_MonsterInfo/_equipment/button"},
        {"Pop_CachaponInfo", "tap ZVToggle_Recruit\n wait Page_Cachapon\n call OpenCachaponInfoPop"},
        {"Pop_ItemConfirm", "tap ZVToggle_Backpack\n tap _scrollRectItem/ScrollCell_0"},
        {"Pop_Filter", "tap ZVToggle_Backpack\n tap Page_Backpack/_tabs#5\n tap _buttonFilter"},
        {"Pop_CommodityDetail", "tap buttonStore\n tap GoodList/ScrollCell_0"},
        {"Pop_MoneyTransfer", "tap buttonRedDiamondStore\n wait Pop_Shop\n call OpenMoneyTransferPop"},
        {"Pop_MonsterFiles", "tap buttonSetting\n wait Pop_SettingAndroid\n call OpenMonsterBookPop"},
        {"Pop_InputText", "tap buttonSetting\n wait Pop_SettingAndroid\n call OpenNumberGet"},
        {"Pop_SignIn", "tap buttonSetting\n tap Slot_Binding/_button"},
        {"_panelBattleLayout", "battle 95 1"},
        {"Page_BattleResult",
         "tap _buttonStartBattle\n hurry on\n wait Page_BattleResult\n hurry off\n wait 1", kOnward}};
    return ways;
}
