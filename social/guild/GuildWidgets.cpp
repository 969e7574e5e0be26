/*
 * Fills the small widgets that guild screens show: an emblem, a bar with a text on it, and a
 * giant's head. The fuller setters lean on the plain ones, so an emblem with a level starts as a
 * bare emblem and the experience bar ends as an ordinary bar. For the row of giants, SetSlots
 * works out each one's state from its place and leaves the drawing to SetSlot. The widgets keep no
 * guild data, so a caller has to set them again after a change.
 */
#include "social/guild/GuildWidgets.h"

#include "data/MonsterKeys.h"
#include "engine/core/Format.h"
#include "shell/Strings.h"

// ---------------------------------------------------------------- emblems

std::string Slot_GuildHeadIcon::KeyOf(int headIconId) {
    for (const auto& row : SelectAllGuildHead())
        if (row.GuildHeadId == headIconId) return row.GuildHeadName;
    // An id that the table lacks still gets a picture key.
    return "0_UserIcon";
}

void Slot_GuildHeadIcon::SetSlot(const std::string& key) {
    ShowPicture(iconImage, key);
    levelGroup->SetActive(false);
}

void Slot_GuildHeadIcon::SetSlot(const GuildDataModel& guildData, bool showLevel) {
    // The plain overload hides the level, so SetActive below has to come after it.
    SetSlot(KeyOf(guildData.HeadIconId));
    levelText->SetText(Format("Lv.{0}", guildData.Level));
    levelGroup->SetActive(showLevel);
}

// ---------------------------------------------------------------- bars

void Slot_ProgressBar::SetSlot(const std::string& content, float fillAmount) {
    contentText->SetText(content);
    fillImage->SetFillAmount(fillAmount);
}

void Slot_ProgressBar::SetExp(const GuildDataModel& guild) {
    constexpr int kReady = 1799;
    int needed = guild.UpgradeExp();
    // With 300 of 1200 the bar reads "300/1200" and is a quarter full. When CanDonate() is false,
    // a fixed text replaces the numbers. The max keeps a need of zero from dividing by zero.
    SetSlot(guild.CanDonate() ? Format("{0}/{1}", guild.Exp, needed) : Text(kReady),
            float(guild.Exp) / float(std::max(needed, 1)));
}

// ---------------------------------------------------------------- giants

void Slot_GuildBossHead::SetSlot(int monsterId, int occupationId, State state) {
    constexpr float kGeneral = 1, kFocus = 1.2f;
    ShowPicture(_monsterIcon, MonsterIconKey(monsterId, occupationId));
    _monsterIcon->SetColor(state == Unknown ? Color::Hex(0x000000FF) : Color());
    _objClear->SetActive(state == Fallen);
    _objUnknown->SetActive(state == Unknown);
    Holder().scale = Vec3{1, 1, 1} * (state == Standing ? kFocus : kGeneral);
}

void Slot_GuildBossHead::SetSlots(const std::vector<Ref<Slot_GuildBossHead>>& slots,
                                  const RowsOf<GuildStageDataModel>& giants, int standing) {
    for (size_t i = 0; i < slots.size(); ++i) {
        int place = int(i);
        // With standing 2 and five giants, places 0 and 1 have fallen, 2 stands, 3 is unknown and
        // 4 stays hidden. With -1 only place 0 shows, as unknown.
        bool shown = place <= standing + 1 && i < giants.size();
        slots[i]->SetActive(shown);
        if (shown)
            slots[i]->SetSlot(giants[i].MonsterId, giants[i].OccupationId,
                              place < standing    ? Fallen
                              : place == standing ? Standing
                                                  : Unknown);
    }
}

COMPONENTS(Slot_GuildHeadIcon, Slot_ProgressBar, Slot_GuildBossHead)
