/*
 * Fills the rows that show arena players, along with their tier emblems and medals. The base cell
 * sets what all such rows share; ScrollCell_ArenaRank calls it first, then adds the place and
 * takes the tier away again from players without one.
 */
#include "modes/arena/ArenaCells.h"

#include "data/ArenaTiers.h"
#include "engine/core/Format.h"
#include "shell/Services.h"

std::string ArenaPlayer::Name() const {
    // Virtual players have no typed name, just the id of a text.
    return m_IsVirtual ? DataText("ARENA_ENEMYNAME_", m_VirtualNameId) : PlainText(m_UserName);
}

void ShowArenaTier(Ref<UIImage> league, Ref<UIImage> step, ArenaRank tier) {
    constexpr int kSteps = 5;
    // Tiers count from 1, the index from 0. Tier 13 has index 12, which gives league 3 and step 3.
    int index = int(tier) - 1;
    bool known = index >= 0 && index < kArenaTiers;
    league->SetActive(known);
    step->SetActive(known);
    if (!known) return;
    ShowPicture(league, Format("Arena_League-{0}", 1 + index / kSteps));
    ShowPicture(step, Format("Arena_Step-{0}", 1 + index % kSteps));
}

void ScrollCell_ArenaRankBase::InitializeScrollCell(const ArenaPlayer& player) {
    constexpr int kPoints = 621;
    _textUserName->SetText(player.Name());
    _textGuildName->SetText(PlainText(player.m_GuildName));
    _textDefBattlePower->SetText(std::to_string(player.m_DefBattlePower));
    _userAvatarSlot->SetSlotAsync(player);
    ShowArenaTier(_imageRankIcon, _imageRankNumber, player.m_Rank);

    int tier = int(player.m_Rank);
    // The highest tier has no next one, so no second number is added and the table is not read
    // past its end.
    bool another = isArean && tier >= 1 && tier < kArenaTiers;
    std::string points = Text(kPoints) + std::to_string(player.m_Fraction);
    if (another) points += Format("/{0}", kArenaTierPoints[size_t(tier - 1)]);
    _textFraction->SetText(points);
}

// Gold for the first, silver to the third, bronze to the tenth, wood to the fiftieth.
void ShowMedal(Ref<UIImage> image, int ranking) {
    constexpr int kLastMedal = 50;
    image->SetActive(ranking >= 1 && ranking <= kLastMedal);
    // Places 2 and 3 give 3, places 4 to 10 give 2, and the rest give 1. Beyond the fiftieth the
    // image is hidden and no picture is loaded.
    int medal = ranking == 1 ? 4 : ranking <= 3 ? 3 : ranking <= 10 ? 2 : 1;
    if (image->IsActive()) ShowPicture(image, Format("Arena_Medal-{0}", medal));
}

void ScrollCell_ArenaRank::SetScrollCell(const ArenaUserDataModel& player) {
    InitializeScrollCell(player);
    _textRanking->SetText(player.IsRanked() ? std::to_string(player.m_Ranking) : "");
    ShowMedal(_imageRankingIcon, player.IsRanked() ? player.m_Ranking : 0);
    // An unranked player's tier still has a value, Bronze_1 by default, so the base cell may have
    // shown an emblem. Hiding it has to come after that call.
    if (player.IsRanked()) return;
    _imageRankIcon->SetActive(false);
    _imageRankNumber->SetActive(false);
}

COMPONENTS(ScrollCell_ArenaRankBase, ScrollCell_ArenaRank)
