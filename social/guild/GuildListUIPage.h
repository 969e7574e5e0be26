// Where players without a guild find one: a few drawn from all, or those whose name they look for. Whoever
// turns out to have a guild is led to its page.
#pragma once

#include "engine/ui/UIInput.h"
#include "framework/ui/RecycleScrollRect.h"
#include "social/guild/GuildSystem.h"
#include "social/guild/GuildWidgets.h"
#include "story/help/HelperAsset.h"

// One row. The scroll list reuses a cell for one guild after another, so SetScrollCell must set
// all that an earlier guild may have changed.
class ScrollCell_Guild : public ScrollCellBase {
    PANEL(ScrollCell_Guild, ScrollCellBase, field(headIconSlot), field(nameText), field(memberText),
          field(introduceText), field(stageText), field(sentText), field(confirmButton), field(confirmText),
          action(Confirm))

public:
    // canJoin covers the player's side, the day of waiting and the stage. Whether the guild has
    // room is checked inside.
    void SetScrollCell(const GuildDataModel& data, bool canJoin);

private:
    void Confirm();
    Task<> JoinGuild();
    Task<> ApplyGuild();

    Ref<Slot_GuildHeadIcon> headIconSlot;
    Ref<UIText> nameText, memberText, introduceText, stageText, confirmText;
    Ref<SceneObject> sentText;
    Ref<UIButton> confirmButton;
    // What the row shows now. Confirm acts on these two, and ApplyGuild compares the id after its
    // wait.
    int sequenceId = 0;
    GuildJoinType joinType = GuildJoinType::Free;
};

class GuildListUIPage : public UIPageBase {
    PANEL(GuildListUIPage, UIPageBase, field(guildScrollRect), field(hardcoreToggle), field(casualToggle),
          field(positionToggles), field(searchInput), field(searchButton), field(refreshText),
          field(notFoundText), field(countdownText), field(createButton), field(createNote),
          field(helperAsset), action(OnPropertyChanged), action(ShowGuilds), action(SearchGuild),
          action(Refresh), action(CreateGuild), action(OpenHelpPop), action(Close))

public:
    enum class PageType { General, Search };
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;
    void OnEnable() override;

private:
    using Guilds = std::vector<GuildSystem::Guild>;
    // OnEnable starts it without waiting, so the page is visible before any guild is.
    Task<> Begin();
    // False when the page is over.
    Task<bool> Fetch();
    Task<> HandOver();
    void DrawSamples();
    Guilds Find(const std::string& name) const;
    GuildPositionType Filter() const;
    // Refers to a stored pick that the next draw or search changes, so use it at once and don't
    // keep it.
    const Guilds& Shown() const;
    void SetPage(PageType type);
    void ShowGuilds();
    void SetCell(ScrollCellBase& cell, DataSetEventArgs e);
    Routine CountDown();

    void OnPropertyChanged() { searchButton->SetInteractable(!searchInput->Text().empty()); }
    Task<> SearchGuild();
    Task<> Refresh();
    void CreateGuild();
    void OpenHelpPop();
    void Close();

    Ref<RecycleVerticalScrollRect> guildScrollRect;
    Ref<UIToggle> hardcoreToggle, casualToggle;
    Ref<SceneObject> positionToggles, notFoundText;
    Ref<UIInput> searchInput;
    Ref<UIButton> searchButton, createButton;
    Ref<UIText> refreshText, countdownText, createNote;
    std::shared_ptr<HelperAsset> helperAsset;
    PageType currentPageType = PageType::General;
    std::map<GuildPositionType, Guilds> randomGuildData;  // None: of all
    // The cells index into this while the search page is shown. After a change the row count must
    // be set again, which SetPage does through ShowGuilds.
    Guilds searchedGuildData;
    bool joinGuildOnCooldown = false, handedOver = false;
    // Far enough in the past for the first Fetch to ask the server, whatever the clock reads.
    double lastUpdateTime = -1e9;
};
