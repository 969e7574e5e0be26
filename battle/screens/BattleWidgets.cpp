/*
 * Fills the small displays of classes, soul balls and soul stones from what the caller passes in.
 * A soul stone also remembers its level: SetData_SoulStone stores it, and SetStoneInfo later uses
 * it with the stone's type to find the row that it explains.
 */
#include "battle/screens/BattleWidgets.h"

#include "shell/Pictures.h"
#include "shell/Strings.h"
#include "battle/BattleSetting.h"
#include "data/tables/Growth.h"
#include "engine/core/Format.h"

// ---------------------------------------------------------------- classes

void Slot_OccupationCount::SetCount(std::span<const int> Deta, std::span<const int> EmenyDeta,
                                    bool hideNumber) {
    constexpr size_t kClasses = 7;
    // The numbers are classes counted from 1, while Deta counts from 0: class 7 is read from
    // Deta[6]. Class 6 has no text in either row.
    const Texts few = {{WarriorText, 2}, {ArcherText, 3}, {MageText, 4}, {RougeText, 5}, {SpearText, 7}};
    const Texts all = {{RookieText_5, 1}, {WarriorText_5, 2}, {ArcherText_5, 3},
                       {MageText_5, 4},   {RougeText_5, 5},   {SpearText_5, 7}};
    // Hidden numbers take the long row with question marks, whatever Deta holds. Otherwise
    // Deta[0], the rookies, decides between the rows, and a list of the wrong size switches both
    // off.
    bool known = !hideNumber && Deta.size() == kClasses, rookies = hideNumber || (known && Deta[0] != 0);
    OccCount_Main->SetActive(known && !rookies);
    OccCount_Main_5->SetActive(rookies);
    if (!known && !hideNumber) return;
    for (const auto& [text, arms] : rookies ? all : few)
        text->SetText(hideNumber ? "?" : std::to_string(Deta[size_t(arms - 1)]));
    if (hideNumber || EmenyDeta.empty()) return;
    const auto& marks = rookies ? OccHint_5 : OccHint;
    for (const auto& mark : marks) mark->SetActive(false);
    for (int index : GetOccHintArray(EmenyDeta)) marks.at(size_t(index))->SetActive(true);
}

// Pairs each mark's index with the count of one class and returns the marks of the largest. The
// list needs at least five entries. Counts of 3, 1, 3 and 0 at places 1 to 4 give marks 1 and 3.
std::vector<int> Slot_OccupationCount::GetOccHintArray(std::span<const int> EmenyList) {
    const std::pair<int, int> classes[] = {
        {1, EmenyList[1]}, {2, EmenyList[2]}, {3, EmenyList[3]}, {0, EmenyList[4]}};
    // Starting at 1 keeps a side with none of these classes from getting marks, since a count of 0
    // never matches.
    int most = 1;
    for (auto [index, count] : classes) most = std::max(most, count);
    std::vector<int> marks;
    for (auto [index, count] : classes)
        if (count == most) marks.push_back(index);
    // If all four are equal, no class stands out and no mark is returned.
    return marks.size() == std::size(classes) ? std::vector<int>() : marks;
}

// ---------------------------------------------------------------- soul balls

void Slot_SoulBoll::SetData_SoulBoll(int quantity, float second) {
    // A single ball goes without a number.
    _groupQuantity->SetActive(quantity >= 2);
    if (quantity >= 2) _textQuantity->SetText(Format("x{0}", quantity));
    _textSecond->SetText(Format("{0}S", second));
}

Task<> Slot_SoulBoll::BeginSetData_BuffIcon(int id) {
    return ShowPicture(_imageBuffIcon, std::to_string(id) + "_BuffIcon");
}

// ---------------------------------------------------------------- soul stones

void Slot_SoulStone_S::SetData_SoulStone(int quantity, float second, Shown type) {
    _groupQuantity->SetActive(quantity >= 1);
    if (quantity < 1) return;
    // For Level the parameter second carries the level, not a time. Seconds resets the stored
    // level to 0.
    _level = type == Level ? int(second) : 0;
    _textSecond->SetText(Format(type == Level ? "Lv.{0}" : "{0}S", second));
}

// Stones work by a fixed amount or by a share.
static std::string Amount(int fix, float ratio) {
    // A fixed amount goes before the share; without one, a ratio of 0.125 reads "12.5%".
    return fix != 0 ? std::to_string(fix) : Format("{0:0.##}%", ratio * 100);
}

static std::string Effect(const SoulStoneDataModel& stone) {
    constexpr int kSun = 2577_text, kCloud = 2578_text, kWind = 2579_text, kThunder = 2580_text,
                  kRain = 2581_text;
    // Each text receives its values in the same order: strength, LifeCycle, CycleValue.
    auto tell = [&](int text, const auto& value) {
        return Format(Text(text), value, stone.LifeCycle, stone.CycleValue);
    };
    switch (stone.StoneId) {
        case BattleSetting::Sun_Door:
            return tell(kSun, Amount(stone.HarmFix, stone.HarmRatio));
        case BattleSetting::Cloud_Door:
            return tell(kCloud, Amount(stone.HarmFix, stone.HarmRatio));
        case BattleSetting::Wind_Door:
            // Wind and thunder read only the share and add no percent sign here: 0.15 is passed as
            // "15".
            return tell(kWind, Format("{0:0.##}", stone.HarmRatio * 100));
        case BattleSetting::Thunder_Door:
            return tell(kThunder, Format("{0:0.##}", stone.HarmRatio * 100));
        default:
            // Rain tells the sum over its cycles: a HarmFix of 20 with a CycleCount of 5 reads
            // 100.
            return tell(kRain,
                        Amount(stone.HarmFix * stone.CycleCount, stone.HarmRatio * float(stone.CycleCount)));
    }
}

void Slot_SoulStone_S::SetStoneInfo(bool show) {
    constexpr int kBegin = 2576, kEnd = 2582;
    // Without a row for this type and level the panel stays hidden, just as when it is switched
    // off.
    auto stone = show ? SelectSoulStone(_altarType, _level) : nullptr;
    _StoneInfo->SetActive(stone != nullptr);
    if (stone) _textStoneInfo->SetText(Text(kBegin) + Effect(*stone) + Text(kEnd));
}

COMPONENTS(Slot_OccupationCount, Slot_SoulBoll, Slot_SoulStone_S)
