// What leaders choose for their guild, each thing in a popup of its own. The opener is told what was
// confirmed.
#pragma once

#include "data/tables/Guilds.h"
#include "framework/ui/RecycleScrollRect.h"
#include "shell/MessagePops.h"
#include "social/guild/GuildWidgets.h"

using GuildChoice = std::function<void(int)>;

class ScrollCell_GuildHead : public ScrollCellBase {
    PANEL(ScrollCell_GuildHead, ScrollCellBase, field(headIconSlot), field(selectImage))

public:
    void SetScrollCell(const std::string& key) { headIconSlot->SetSlot(key); }
    void SetSelected(bool selected) { selectImage->SetActive(selected); }

private:
    Ref<Slot_GuildHeadIcon> headIconSlot;
    Ref<SceneObject> selectImage;
};

// One of all emblems.
class GuildHeadOptionUIPop : public MessagePopBase {
    PANEL(GuildHeadOptionUIPop, MessagePopBase, field(headScrollRect), field(confirmButton), action(Confirm),
          action(Close))

public:
    static void Open(int headIconId, GuildChoice headChanged);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    void SetCell(ScrollCellBase& cell, DataSetEventArgs e);
    void Choose(ScrollCellBase&, MyButtonEventArgs e) { SetHeadIcon(e.index); }
    void SetHeadIcon(int index);
    void Confirm();

    Ref<RecycleVerticalScrollRect> headScrollRect;
    Ref<UIButton> confirmButton;
    RowsOf<GuildHeadDataModel> allHeadData;
    int originalIndex = -1, selectedIndex = -1;  // -1: an emblem that there is no more
    GuildChoice headChanged;
};

enum class GuildOptionUIPopType { Join, Position };

// How players join, or how the guild plays. The values are those of GuildJoinType and GuildPositionType.
class GuildOptionUIPop : public MessagePopBase {
    PANEL(GuildOptionUIPop, MessagePopBase, field(titleText), field(aboveText), field(belowText),
          field(tipText), field(optionToggles), field(optionTexts), field(confirmButton), action(Confirm),
          action(Close))

public:
    static void Open(GuildOptionUIPopType type, int value, GuildChoice optionChanged);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    void SetPop(GuildOptionUIPopType type);
    void SetOptionIndex(int index);
    void Confirm();

    Ref<UIText> titleText, aboveText, belowText, tipText;
    std::vector<Ref<UIToggle>> optionToggles;
    std::vector<Ref<UIText>> optionTexts;
    Ref<UIButton> confirmButton;
    GuildOptionUIPopType currentPopType = GuildOptionUIPopType::Join;
    int originalIndex = 0, selectedIndex = 0;
    GuildChoice optionChanged;
};
