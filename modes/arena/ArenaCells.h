// How the arena's players look in lists. Cell_ArenaRank is a row of a ranking:
//
//     cell.SetScrollCell(*System<ArenaSystem>()->UserArenaRankData);
//     cell.SetScrollCell(arena->ArenaRankings.at(index));
#pragma once

#include "account/profile/Slot_HeadIcon.h"
#include "framework/Names.h"
#include "framework/ui/ScrollCellBase.h"
#include "modes/arena/ArenaData.h"

// The emblem of a tier: its league, and five stars for the steps in it. Without a tier both are empty.
void ShowArenaTier(Ref<UIImage> league, Ref<UIImage> step, ArenaRank tier);

// The medal of a place in a ranking; only the first fifty have one.
void ShowMedal(Ref<UIImage> image, int ranking);

class ScrollCell_ArenaRankBase : public ScrollCellBase {
    PANEL(ScrollCell_ArenaRankBase, ScrollCellBase, field(_userAvatarSlot), field(_imageRankIcon),
          field(_imageRankNumber), field(_textUserName), field(_textGuildName), field(_textDefBattlePower),
          field(_textFraction), field(isArean))

public:
    void InitializeScrollCell(const ArenaPlayer& player);

protected:
    Ref<UIImage> _imageRankIcon, _imageRankNumber;

private:
    Ref<Slot_HeadIcon> _userAvatarSlot;
    Ref<UIText> _textUserName, _textGuildName, _textDefBattlePower, _textFraction;
    bool isArean = false;  // also shows the points with which the next tier begins
};

// With its place, and a medal for the first fifty. Who has none yet has no tier to show either.
class ScrollCell_ArenaRank : public ScrollCell_ArenaRankBase {
    PANEL(ScrollCell_ArenaRank, ScrollCell_ArenaRankBase, field(_imageRankingIcon), field(_textRanking))

public:
    void SetScrollCell(const ArenaUserDataModel& player);

private:
    Ref<UIImage> _imageRankingIcon;
    Ref<UIText> _textRanking;
};
