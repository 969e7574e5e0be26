// The dice board. The server decides each throw and where it leads; the page lets the die and the player's
// piece follow, and does what the isle brings. Somebody who stands in the way is fought like any other enemy,
// and how that ended is shown here when the player comes back.
#pragma once

#include "account/profile/Slot_HeadIcon.h"
#include "engine/audio/AudioClip.h"
#include "engine/world/Animator.h"
#include "framework/ui/UIBase.h"
#include "modes/events/EventScenery.h"
#include "modes/events/NewActivitySystem.h"
#include "modes/events/dice_board/BoardSlots.h"

class RichManActivityPage : public UIPageBase {
    PANEL(RichManActivityPage, UIPageBase, field(Banner), field(BackGround), field(RoundChests),
          field(Islands), field(PlayItemCount), field(_refill), field(PlayerIcon), field(_piece),
          field(CycChestsMask), field(DiceAnimator), field(_diceFace), field(_diceFaces), field(_moveSound),
          field(_dicePlaySound), field(_resetLandSound), action(ExecuteDice), action(CrossDayUpdate),
          action(ExitPage), action(ExitPageAndOpenActivityPage))

public:
    static Task<> Open(int activityId);
    // [the board's id]
    void ReceiveMessage(const ValueList& parameters) override;

private:
    Task<> Load();
    Task<> CrossDayUpdate();
    void SetPlaying(bool playing);

    // ---- where the player stands
    RichManPlace PlaceAt(int count) const { return RichManPlaceAt(count, int(ThisNodeList.size())); }
    RichManPlace Here() const;
    bool IsExplored(RichManPlace place) const;
    void Explore(RichManPlace place);
    const RichManMapDataModel* NodeAt(RichManPlace place) const;
    bool IsBlocked() const;
    SceneObject& Island(int node) const { return Islands.at(size_t(node - 1))->Holder(); }

    // ---- the board
    Routine SetPage();
    bool ReadTables();
    void DrawBoard(int count);
    void ShowDice();
    // The count before a battle whose end hasn't been shown yet, or else the current one.
    int TakeBattleResult();

    // ---- a turn
    Task<> ExecuteDice();
    Routine Throw(int steps);
    Routine Move(int steps);
    Routine Land();

    // ---- somebody in the way
    void OfferBattle();
    void GotoBattle();
    Task<> GiveUpBattle();

    void ExitPage();
    void ExitPageAndOpenActivityPage();

    Ref<EventScenery> BackGround;
    Ref<UIImage> Banner, _diceFace;
    std::vector<Ref<Slot_RichManActivityChest>> RoundChests;
    std::vector<Ref<Slot_RichManActivityIsland>> Islands;
    Ref<UIText> PlayItemCount, _refill;
    Ref<Slot_HeadIcon> PlayerIcon;
    Ref<SceneObject> _piece, CycChestsMask;
    Ref<Animator> DiceAnimator;
    std::vector<std::shared_ptr<Sprite>> _diceFaces;  // the first for a die that waits
    std::shared_ptr<AudioClip> _moveSound, _dicePlaySound, _resetLandSound;

    int ActivityID = 0;
    RowsOf<RichManRewardDataModel> ThisCycRewardlist;
    RowsOf<RichManMapDataModel> ThisNodeList;
    int _node = 1;          // where the piece is
    bool IsPlaying = true;  // a throw, a move, or the board isn't there yet
};
