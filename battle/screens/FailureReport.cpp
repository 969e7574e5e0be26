/*
 * Finds out why a battle was lost and picks one piece of advice. Show passes a FailedTipFuncData
 * through ShowPowers, LookAtTeam and ShowClasses, which each fill in their part of it. FailedTip
 * then turns it into the number of a text, so it has to run after those three. Damage and life
 * come from BattleSetting::failed, powers and team from the BattleManager.
 */
#include "battle/screens/FailureReport.h"

#include "battle/BattleSetting.h"
#include "battle/flow/BattleManager.h"
#include "battle/flow/LineupRules.h"
#include "data/UnLockLv.h"
#include "engine/core/Format.h"
#include "engine/core/Number.h"
#include "engine/core/Random.h"
#include "shell/Services.h"
#include "shell/Strings.h"

// Says what stands out.
static constexpr const char* kMarked = "<color=#FFDC60>{0}</color>";
// Compared with rounded percentages: 119 of 300 is 39.67, rounds to 40 and counts.
static constexpr int kMuchLeft = 40;  // percent

// Divides as float, so 30 of 40 gives 75 where whole numbers would give 0. A negative numerator
// counts as 0; a result above 100 isn't cut off.
int GetPercentage(int64_t numerator, int64_t denominator) {
    if (numerator == 0 || denominator == 0) return 0;
    return int(Round(float(std::max<int64_t>(numerator, 0)) / float(denominator) * 100));
}

// ---------------------------------------------------------------- the tip

int FailedTipFuncData::OccupationHpLastCount() const {
    int count = 0;
    for (int left : {SwordHpLastPercentage, RougeHpLastPercentage, MageHpLastPercentage,
                     ArcherHpLastPercentage, SpearHpLastPercentage})
        count += left >= kMuchLeft;
    return count;
}

// Answers from the first group that has a fitting tip and ignores those after it. `pick` gets the
// number of fitting tips in that group and must return an index below it.
int FailedTip(const FailedTipFuncData& data, const std::function<int(int count)>& pick) {
    using Data = FailedTipFuncData;
    struct Tip {
        int text;
        bool fits;
    };
    double stronger = data.EnemyApToPlayerApPercentage;
    int classes = data.OccupationHpLastCount();
    // True for one class at most: with 45 and 60 percent left in two classes, `classes` is 2, none
    // of these tips fits, and later groups decide.
    auto only = [&](int Data::*left) { return data.*left >= kMuchLeft && classes < 2; };
    const std::vector<Tip> standing = {{160_text, only(&Data::SwordHpLastPercentage)},
                                       {161_text, only(&Data::MageHpLastPercentage)},
                                       {162_text, only(&Data::ArcherHpLastPercentage)},
                                       {163_text, only(&Data::RougeHpLastPercentage)},
                                       {164_text, only(&Data::SpearHpLastPercentage)}};
    bool room = data.PlayerGeneralOccupationQuantity < data.PlayerGeneralOccupationMaxQuantity;
    bool promised = stronger < 0;  // by the powers alone the player would have won
    // First what costs nothing, then the most urgent.
    const std::vector<Tip> groups[] = {{{165_text, room && data.SomebodyMayJoin}},
                                       {{61675_text, data.CanWearMore}},
                                       promised ? standing : std::vector<Tip>(),
                                       {{61677_text, promised}},
                                       {{155_text, data.CanLevelUR}, {61676_text, data.LacksEquipment}},
                                       {{159_text, stronger > 10 && stronger <= 20}},
                                       {{158_text, stronger > 20}},
                                       {{156_text, classes > 1}},
                                       standing,
                                       {{156_text, true}, {157_text, true}}};
    for (auto group : groups) {
        // Works on a copy of the group; what remains is what `pick` may choose from.
        std::erase_if(group, [](const Tip& tip) { return !tip.fits; });
        if (!group.empty()) return group[size_t(pick(int(group.size())))].text;
    }
    return 0;
}

// ---------------------------------------------------------------- the figures

void Slot_FailedClass::Set(int damage, int damageAdd, int hpLastPercentage, int quantity) {
    constexpr int kQuantity = 2621;
    _damage->SetText(std::to_string(damage));
    // The extra damage as a share of the whole: 50 of 200 shows 25%.
    _damageAdd->SetText(Format("{0}%", GetPercentage(damageAdd, damage)));
    _hpLast->SetText(Format("{0}%", hpLastPercentage));
    _quantity->SetText(quantity > 0 ? Format(Text(kQuantity), quantity) : "-");
}

void FailureReport::Show() {
    SetActive(true);
    FailedTipFuncData data;
    ShowPowers(data);
    LookAtTeam(data);
    ShowDamage();
    ShowClasses(data);
    _FailedTipBackGround->SetActive(true);
    _textTip->SetText(Text(FailedTip(data, [](int count) { return Random::Shared().Range(0, count); })));
}

void FailureReport::ShowPowers(FailedTipFuncData& data) {
    constexpr int kMuchStronger = 20;
    BattleManager& battle = *BattleManager::Instance();
    int64_t player = battle.PlayerPower(), enemy = battle.EnemyPower();
    // 1000 against 1250 gives 25, which marks the enemy's power and leads to text 158 if no
    // earlier group fits. 1000 against 1200 gives 20, which does neither, as both tests ask for
    // more than 20.
    double stronger = data.EnemyApToPlayerApPercentage = double(enemy - player) / double(player) * 100;
    m_Text_PlayerAP->SetText(std::to_string(player));
    m_Text_EnemyAP->SetText(Format(stronger > kMuchStronger ? kMarked : "{0}", enemy));

    int count = data.PlayerGeneralOccupationQuantity = int(battle.Players().size());
    int most = data.PlayerGeneralOccupationMaxQuantity = battle.Capacity();
    // The inner Format builds the figure, such as 3/5; the outer one colours it while places are
    // free.
    m_Text_OccupationQuantity->SetText(
        Format(count < most ? kMarked : "{0}", Format("{0}/{1}", count, most)));
}

void FailureReport::LookAtTeam(FailedTipFuncData& data) {
    constexpr int kUR = 3;
    std::set<int> dressed;  // the classes that wear anything
    // Monsters of other classes are passed over below, so places that no piece could fill don't
    // count as empty.
    for (const auto& piece : SelectEquipMent()) dressed.insert(piece.Arms);
    // Summed over the whole team. LacksEquipment needs more than half of them empty: 4 of 6 will
    // do, 3 of 6 won't, and no places at all leave it false.
    int places = 0, empty = 0;
    for (const auto& [point, placed] : BattleManager::Instance()->Players()) {
        const UserMonsterDataModel& monster = *placed.Data;
        data.CanLevelUR |= monster.RarityId == kUR && monster.Level < monster.MaxLevel();
        if (!dressed.contains(monster.Arms())) continue;
        for (const auto& [place, worn] : monster.EquipItems) {
            ++places;
            empty += worn == 0;
        }
        // A piece fits if it has no wearer, is of the monster's class, and its place exists on
        // this monster and holds 0.
        data.CanWearMore |= std::ranges::any_of(User().UserMonsterEquips, [&](const auto& owned) {
            const UserMonsterEquipDataModel& piece = *owned.second;
            const int* worn = monster.EquipItems.Find(piece.EquipPlace());
            return piece.EquipMonsterSeqID == 0 && piece.Arms() == monster.Arms() && worn && *worn == 0;
        });
    }
    // The coupons that pay for more come from the crusade.
    data.LacksEquipment = 2 * empty > places && User().GameStage() > cursadeUnLockLv;
    data.SomebodyMayJoin = ::SomebodyMayJoin();
}

void FailureReport::ShowDamage() {
    const Failed& battle = BattleSetting::failed;
    // The cast comes first, so the whole sum is done in 64 bits. The shares are rounded singly and
    // needn't add up to 100: three equal parts show 33% each.
    int64_t total = int64_t(battle._URdamage) + battle._Specialdamage + battle._Nomaldamage;
    auto show = [&](UIText& text, int damage) {
        text.SetText(Format("{0} ({1}%)", damage, GetPercentage(damage, total)));
    };
    show(*m_Text_URDamage, battle._URdamage);
    show(*m_Text_SpecialDamage, battle._Specialdamage);
    show(*m_Text_NormalDamage, battle._Nomaldamage);
}

void FailureReport::ShowClasses(FailedTipFuncData& data) {
    struct Class {
        int arms;
        int32_t Failed::*damage, Failed::*damageAdd, Failed::*hpLast, Failed::*hp;
        int FailedTipFuncData::*left;
    };
    using Tip = FailedTipFuncData;
    // The order must match that of the slots in _classes, since one index reads both. The first
    // number is compared with the enemies' _Arms.
    static constexpr Class kClasses[] = {
        {2, &Failed::_Sworddamage, &Failed::_SworddamageAdd, &Failed::_SwordHpLast, &Failed::_SwordHp,
         &Tip::SwordHpLastPercentage},
        {5, &Failed::_Rougedamage, &Failed::_RougedamageAdd, &Failed::_RougeHpLast, &Failed::_RougeHp,
         &Tip::RougeHpLastPercentage},
        {4, &Failed::_Magedamage, &Failed::_MagedamageAdd, &Failed::_MageHpLast, &Failed::_MageHp,
         &Tip::MageHpLastPercentage},
        {3, &Failed::_Archerdamage, &Failed::_ArcherdamageAdd, &Failed::_ArcherHpLast, &Failed::_ArcherHp,
         &Tip::ArcherHpLastPercentage},
        {7, &Failed::_Speardamage, &Failed::_SpeardamageAdd, &Failed::_SpearHpLast, &Failed::_SpearHp,
         &Tip::SpearHpLastPercentage}};
    const Failed& battle = BattleSetting::failed;
    for (size_t i = 0; i < std::size(kClasses); ++i) {
        const Class& row = kClasses[i];
        int standing = 0;
        for (const auto& [point, enemy] : KivoCommon::_EnemyRole)
            standing += enemy->HP() > 0 && enemy->_Arms == row.arms;
        // Kept for the tip as well as shown: 120 left of 300 gives 40, just enough for kMuchLeft.
        data.*row.left = GetPercentage(battle.*row.hpLast, battle.*row.hp);
        _classes.at(i)->Set(battle.*row.damage, battle.*row.damageAdd, data.*row.left, standing);
    }
}

COMPONENTS(Slot_FailedClass, FailureReport)
