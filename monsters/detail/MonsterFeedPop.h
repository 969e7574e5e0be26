// Treats for a monster, which comes to like its keeper: one with each tap, or one after the other while the
// button is held; those are sent together when it is let go. Rewards come by mail.
//
// For one monster, or for whomever the player chooses, with short ways back to those that were fed lately.
#pragma once

#include "framework/ui/ZVButton.h"
#include "monsters/MonsterSystem.h"
#include "monsters/detail/GrowthEffects.h"
#include "monsters/detail/MonsterStage.h"
#include "monsters/detail/MonsterWidgets.h"
#include "shell/MessagePops.h"
#include "shell/QuitAfter.h"

// A treat with what it gives.
class FeedItemBase : public Component {
    PANEL(FeedItemBase, Component, field(icon), field(count), field(value), field(favorite),
          field(DoubleScale))

protected:
    Task<> ShowItem(int itemId, int owned, int exp, bool isFavorite, bool isDouble);

private:
    Ref<UIImage> icon;
    Ref<UIText> count, value;
    Ref<SceneObject> favorite, DoubleScale;
};

// One of several to choose from.
class Slot_MonsterFeedItem : public FeedItemBase {
    PANEL(Slot_MonsterFeedItem, FeedItemBase, field(tgSlot))

public:
    void SetFeedItem(int itemId, int owned, int exp, bool isFavorite, bool isDouble, bool isHungry);
    Ref<ZVToggle> tgSlot;
};

// One that is given with a tap.
class Slot_FeedItem : public FeedItemBase {
    PANEL(Slot_FeedItem, FeedItemBase, field(btnSlot))

public:
    // Ends when its picture is there.
    Task<> SetFeedItem(int itemId, int exp, bool isFavorite, bool isDouble);
    Ref<UIButton> btnSlot;
};

class MonsterFeedPop : public MessagePopBase {
    PANEL(MonsterFeedPop, MessagePopBase, field(_stage), field(FavorRatePic), field(FavorRateStr),
          field(FavorLV), field(FeedItems), field(btnAddFavorValue), field(DoubleTip), field(VFXFeed),
          field(_vfx100050), field(GroupQuickSelect), field(SpeedLinkMonster), action(QuickLink),
          action(OpenSelectList), action(Close))

public:
    static constexpr int kOpensBehind = 100;  // stage
    // Without a monster the player chooses. A treat that was chosen elsewhere is the chosen one here.
    static Task<> Open(int sequenceId = 0, int treat = 0);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;
    void Close() override;
    bool OnQuit() override { return QuitAfter(PressEndEvent()); }

private:
    // What is seen; while the button is held it runs ahead of the player's record.
    struct State {
        int exp = 0, fed = 0;
    };
    using Notices = std::vector<std::pair<int, std::string>>;  // titles and contents

    // ---- whom
    void ResetPopUI(MonsterSystem::Monster monster);
    void ShowQuickLinks();
    void RememberFed(int sequenceId);
    void QuickLink(int place);
    void OpenSelectList();
    void SelectMonster(int sequenceId);

    // ---- with what
    void SetPop();
    void FollowTeatime();
    void ShowFavour();
    void Select(size_t treat, bool isOn);
    bool FeedOne();
    void PlayFed(int exp);
    void AddFavorExpbyClick();
    void AddFavorExpbyPress();
    Task<> PressEndEvent();
    Task<> Send(int count);
    void ShowLevel(const ZVRR_FavorabilityEvlove& answer);
    void Tell(Notices notices, bool isHighest);

    Ref<MonsterStage> _stage;
    Ref<UIImage> FavorRatePic;
    Ref<UIText> FavorRateStr, FavorLV;
    Ref<UIRect> VFXFeed;
    Ref<VFX_100050> _vfx100050;
    Ref<SceneObject> GroupQuickSelect;  // where the player chooses
    std::vector<Ref<ScrollCell_Monster>> SpeedLinkMonster;
    std::vector<int> QlinkIDs;  // those fed lately, the last one at the end
    std::vector<Ref<Slot_MonsterFeedItem>> FeedItems;
    Ref<KivoZVButton> btnAddFavorValue;
    Ref<SceneObject> DoubleTip;

    MonsterSystem::Monster selMonsterData;
    RowOf<FavorabilityExpDataModel> favordata;  // none once it can't like its keeper any more
    std::vector<std::pair<int32_t, int32_t>> FeedItemDatas;
    int SelIndex = -1;
    State _now;
    bool _isSending = false;
};
