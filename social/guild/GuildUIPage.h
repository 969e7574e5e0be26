// The player's own guild: who belongs to it, what its leaders say, the latest from its chat, how far it is
// from the next level, and the giants of the week.
#pragma once

#include "engine/world/Animator.h"
#include "framework/ui/UIBase.h"
#include "social/chat/ChatCells.h"
#include "social/guild/GuildSystem.h"
#include "social/guild/GuildWidgets.h"
#include "story/help/HelperAsset.h"

class GuildUIPage : public UIPageBase {
    PANEL(GuildUIPage, UIPageBase, field(headIconSlot), field(nameText), field(memberCountText),
          field(masterText), field(weekActiveText), field(totalActiveText), field(settingsButton),
          field(roleTalkText), field(roleTalkButton), field(chatHistorySlot), field(levelText), field(expBar),
          field(upgradeAnimator), field(donateButton), field(donateText), field(lastRankingText),
          field(weekRankingText), field(settlementText), field(bossHpBar), field(bossHeadSlots),
          field(challengeText), field(battleButton), field(helperAsset), field(contents),
          action(OpenSettings), action(OpenMemberList), action(EditRoleTalk), action(OpenChat),
          action(DonateOrUpgrade), action(OpenRanking), action(StartBattle), action(OpenHelpPop),
          action(Close))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;
    void OnEnable() override;

private:
    Task<> UpdatePage();
    // False, and it ends there, when the guild or those who would like to join don't come.
    Task<bool> Fetch();
    void ShowTopBar();
    void Draw();
    void ShowMembers();
    void ShowLevel();
    void ShowGiants();
    int StandingGiant() const;  // its place; -1: unknown
    Routine CountDown();
    Task<> Upgrade();
    Routine ShowUpgrade();

    void OpenSettings();
    void OpenMemberList();
    void EditRoleTalk();
    void OpenChat();
    void DonateOrUpgrade();
    void OpenRanking();
    void StartBattle();
    void OpenHelpPop();
    void Close();

    Ref<SceneObject> contents;  // all of it, once there is something to show
    Ref<Slot_GuildHeadIcon> headIconSlot;
    Ref<UIText> nameText, memberCountText, masterText, weekActiveText, totalActiveText, roleTalkText,
        levelText, donateText, lastRankingText, weekRankingText, settlementText, challengeText;
    Ref<UIButton> settingsButton, roleTalkButton, donateButton, battleButton;
    Ref<Slot_ChatHistory> chatHistorySlot;
    Ref<Slot_ProgressBar> expBar, bossHpBar;
    Ref<Animator> upgradeAnimator;
    std::vector<Ref<Slot_GuildBossHead>> bossHeadSlots;
    std::shared_ptr<HelperAsset> helperAsset;

    GuildSystem::Guild guildData;
    GuildMemberDataModel memberData;                // the player's own
    RowsOf<GuildStageDataModel> allGuildStageData;  // in the order in which they come
    double lastUpdateTime = -1e9;
    bool updating = false;
    bool battleIdExpired = false;  // the week has ended since the last update
};
