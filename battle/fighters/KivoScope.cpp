/*
 * Finds the fighters that a skill concerns, tests whether somebody lies in an area, and works out
 * places in the scene. A skill's target number is looked up in one table, whose row names the
 * side, the condition, the region and the way of choosing; Search filters the side with Select,
 * passes the rest to Choose and, if nobody is left, asks the row's substitutes. Callers first get
 * the targets from SkillTargetCompile and then hand them to SetSkillEnemy, which writes the
 * asker's _EmenyObject. That field in turn moves effect start points of 5 and above, so a changed
 * enemy can change the next search.
 */
#include "battle/fighters/KivoScope.h"

#include "battle/fighters/BattleError.h"
#include "battle/fighters/KivoCommon.h"
#include "engine/core/Clock.h"
#include "engine/world/Collider.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/NavAgent.h"

using Fighter = KivoScope::Fighter;
using Fighters = KivoScope::Fighters;

static constexpr char kClass[] = "KivoScope";
static constexpr float kSight = 20;  // the nearest is sought within it

namespace {

// Who is meant by the number that skills name their targets with.
enum class Side { Members, Enemies };
enum class State { Living, Targetable, Dead };
// AroundEffect and InReach both measure from the skill's effect start point, but the first uses
// _ScopeRange and the second _AttackDistance.
enum class Where { Anywhere, AroundAsker, AroundEffect, InShape, InReach };
// Draw and DrawAny differ in a target count of 0: for Draw it means everybody, for DrawAny nobody.
enum class Choice { All, First, Nearest, Farthest, AtRandom, Draw, DrawAny, LeastHP, LeastShare, Strongest };
enum Trait {
    OfArms = 1,  // only the class that the skill names
    Others = 2,  // not the asker
    Rare = 4,
    SeesHidden = 8  // if the asker is of the enemies' side
};
struct Target {
    int type;
    const char* query;
    Side side;
    State state;
    Where where;
    Choice choice;
    int traits = 0;
    // Substitutes are asked without the class limit. Type 28 for class 2 first tries a random
    // member of class 2, then type 31 for a random member of any class, then the asker itself.
    int otherwise = 0, atLast = 0;  // asked in turn when there is nobody
};

// These have no row below, since they need no filter or pick a whole group; Search answers them
// before it looks at the table.
constexpr int kAsker = 1, kRandomGroup = 20, kFarGroup = 21, kSameEnemy = 38;
using enum Side;
using enum State;
using enum Where;
using enum Choice;
constexpr Target kTargets[] = {
    {2, "SearchSomeMember", Members, Living, AroundAsker, Draw},
    {3, "SearchNearEnemy", Enemies, Targetable, Anywhere, Nearest},
    {4, "SearchFarMember", Members, Living, Anywhere, Farthest},
    {5, "SearchPointAroundMember", Members, Living, AroundEffect, Draw, 0, kAsker},
    {6, "SearchPointShapeAroundEnemy", Enemies, Targetable, InShape, Draw},
    {7, "SearchAllEnemy", Enemies, Targetable, Anywhere, All},
    {8, "SearchAllMember", Members, Living, Anywhere, All},
    {9, "SearchFarEnemy", Enemies, Targetable, Anywhere, Farthest, SeesHidden},
    {10, "SearchVocationMember", Members, Living, Anywhere, First, Rare},
    {11, "SearchVocationEnemy", Enemies, Targetable, Anywhere, First, Rare},
    {12, "SearchAllMember", Members, Living, Anywhere, All},
    {13, "SearchAllEnemy", Enemies, Targetable, Anywhere, All},
    {14, "SearchSomeEnemy", Enemies, Targetable, AroundAsker, Draw},
    {15, "SearchPointAroundMemberHPDown", Members, Living, AroundEffect, LeastHP},
    {16, "SearchPointAroundEnemyHPDown", Enemies, Targetable, AroundEffect, LeastHP},
    {17, "SearchPointAroundMemberHPPercentDown", Members, Living, AroundEffect, LeastShare},
    {18, "SearchFarAttackDistanceEnemy", Enemies, Targetable, InReach, Farthest},
    {19, "SearchRandomOneEnemy", Enemies, Targetable, Anywhere, AtRandom},
    {22, "SearchNearArmsEnemy", Enemies, Targetable, Anywhere, Nearest, OfArms, 3},
    {23, "SearchFarArmsEnemy", Enemies, Targetable, Anywhere, Farthest, OfArms, 9},
    {24, "SearchRandomArmsEnemy", Enemies, Targetable, Anywhere, AtRandom, OfArms, 19},
    {25, "SearchPointDeadMember", Members, Dead, AroundEffect, DrawAny},
    {26, "SearchNearArmsMember", Members, Targetable, Anywhere, Nearest, OfArms | Others, 30},
    {27, "SearchFarArmsMember", Members, Targetable, Anywhere, Farthest, OfArms, 4, kAsker},
    {28, "SearchRandomArmsMember", Members, Targetable, Anywhere, AtRandom, OfArms, 31, kAsker},
    {29, "SearchArmsEnemyHPDown", Enemies, Targetable, Anywhere, LeastHP, OfArms, 16},
    {30, "SearchNearMember", Members, Targetable, Anywhere, Nearest, Others, kAsker},
    {31, "SearchRandomOneMember", Members, Targetable, Anywhere, AtRandom},
    {32, "SearchArmsAllMember", Members, Targetable, Anywhere, All, OfArms, kAsker},
    {33, "SearchArmsAllEnemy", Enemies, Targetable, Anywhere, All, OfArms, 3},
    {34, "SearchArmsPointAroundMember", Members, Living, AroundEffect, Draw, OfArms, kAsker},
    {35, "SearchArmsPointShapeAroundEnemy", Enemies, Targetable, InShape, Draw, OfArms, 3},
    {36, "SearchArmsHighAPMember", Members, Targetable, Anywhere, Strongest, OfArms | Others, 36},
    {37, "SearchArmsHighAPEnemy", Enemies, Targetable, Anywhere, Strongest, OfArms, 37},
};

}  // namespace

// The side is relative to the asker: for an asker of team 1, Enemies gives false == false, hence
// team 0, and Members gives team 1.
static int TeamOf(const KivoRoleObject& asker, Side side) {
    return (asker._TeamType == 0) == (side == Members) ? 0 : 1;
}
// Dead goes by hit points while Living goes by _STATUS, so a fighter at 0 hit points whose status
// has not yet reached Dead counts as both. Targetable also asks EnemyCanSelect, through CanTarget.
static bool Is(State state, const KivoRoleObject& fighter) {
    return state == Dead     ? fighter.HP() <= 0
           : state == Living ? fighter._STATUS < KivoRoleObject::Dead
                             : fighter.CanTarget();
}
template <class Fits>
static Fighters Select(int teamType, Fits fits) {
    // The list is a new one, so callers may erase from it or draw from it without touching the
    // side itself. It keeps the side's order, which decides First and every tie.
    Fighters found;
    for (const auto& [key, fighter] : KivoCommon::SideOf(teamType))
        if (fits(*fighter)) found.push_back(*fighter);
    return found;
}

// ---------------------------------------------------------------- choosing among those who are meant

// The one with the least value; of equals the first.
template <class Value>
static Fighters Least(const Fighters& fighters, Value value) {
    // The first fighter is taken as the best so far below, so an empty list must leave here.
    if (fighters.empty()) return {};
    auto best = fighters.front();
    auto least = value(*best);
    // The strict comparison keeps the earlier of two equals; values 5, 3, 3 give the second
    // fighter, not the third.
    for (const auto& fighter : std::span(fighters).subspan(1))
        if (auto its = value(*fighter); its < least) best = fighter, least = its;
    return {best};
}

// Only the nearest needs checking against the limit: if that one is too far, so are the others.
// Exactly 20 is already too far.
static Fighters NearestTo(Vec3 point, const Fighters& fighters) {
    Fighters nearest = Least(fighters, [&](auto& fighter) { return KivoScope::Distance(point, fighter); });
    if (!nearest.empty() && KivoScope::Distance(point, *nearest[0]) >= kSight) return {};
    return nearest;
}
// Negating the distance turns the search for the least into one for the greatest: of 4 and 9
// units, -9 is the least. There is no limit of sight here.
static Fighters FarthestFrom(Vec3 point, const Fighters& fighters) {
    return Least(fighters, [&](auto& fighter) { return -KivoScope::Distance(point, fighter); });
}

// count 0: all of them.
static Fighters DrawSome(Fighters fighters, int count) {
    // Nothing is drawn when everybody is wanted anyway, so the order of the side is kept and no
    // random number is used up.
    if (count == 0 || count >= int(fighters.size())) return fighters;
    Fighters drawn;
    for (int i = 0; i < count; ++i) {
        auto one = fighters.begin() + Random::Shared().Range(0, int(fighters.size()));
        drawn.push_back(*one);
        // Taking the drawn one out keeps it from being drawn twice. The list cannot run empty in
        // the loop, because count is below its size.
        fighters.erase(one);
    }
    return drawn;
}

// A fighter without a maximum counts as 0, which avoids a division by zero and puts it level with
// one that has nothing left.
static double HPShare(const KivoRoleObject& fighter) {
    return fighter._HPMax <= 0 ? 0 : double(fighter.HP()) / double(fighter._HPMax);
}

// from matters only to Nearest and Farthest, count only to Draw and DrawAny. An empty list gives
// an empty answer for each choice.
static Fighters Choose(Choice choice, Fighters fighters, Vec3 from, int count) {
    switch (choice) {
        case All:
            return fighters;
        case First:
            return fighters.empty() ? fighters : Fighters{fighters.front()};
        case Nearest:
            return NearestTo(from, fighters);
        case Farthest:
            return FarthestFrom(from, fighters);
        case AtRandom:
            return DrawSome(std::move(fighters), 1);
        case Draw:
        case DrawAny:
            return DrawSome(std::move(fighters), count);
        case LeastHP:
            return Least(fighters, [](auto& fighter) { return fighter.HP(); });
        case LeastShare:
            return Least(fighters, HPShare);
        case Strongest:
            // Summoned fighters have a battle power of 0 and are dropped first, so a side with
            // nobody else yields nobody and Search goes on to the substitutes.
            std::erase_if(fighters, [](auto& fighter) { return fighter->_BattlePower <= 0; });
            return Least(fighters, [](auto& fighter) { return -fighter._BattlePower; });
    }
    return {};
}

// ---------------------------------------------------------------- whom a skill reaches

// Some enemy, and those around it.
static Fighters SomeGroup(const KivoScope& scope, const KivoRoleObject& asker, float range) {
    // The middle one is drawn from a copy, so enemies still holds everybody for the loop, which
    // must skip the middle one to avoid listing it twice. It stays first in the answer, where
    // SetSkillEnemy begins its choice.
    Fighters enemies = scope.SearchAllEnemy(asker), group = DrawSome(enemies, 1);
    if (group.empty()) return group;
    Fighter middle = group.front();
    for (const auto& enemy : enemies)
        if (enemy != middle && KivoScope::Distance(middle->Position(), *enemy) <= range)
            group.push_back(enemy);
    return group;
}

// Without a collider the fighter's own position stands in, so distances then run to a point
// instead of a box.
static Vec3 NearestPoint(Vec3 point, const KivoRoleObject& fighter) {
    return fighter._Collider ? fighter._Collider->ClosestPointOnBounds(point) : fighter.Position();
}

// Those around the farthest, itself among them, as seen from the asker.
static Fighters FarGroup(const KivoScope& scope, KivoRoleObject& asker, float range) {
    Fighters enemies = scope.SearchAllEnemy(asker), far = FarthestFrom(asker.Position(), enemies);
    // A distance of 0 to the farthest means that every enemy touches the asker's position; then
    // there is no far group.
    if (far.empty() || KivoScope::Distance(asker.Position(), *far[0]) == 0) return {};
    std::erase_if(enemies, [&](auto& enemy) {
        // Measured from the farthest one's position to the point of each enemy's box that faces
        // the asker, not to the point nearest the farthest one.
        return Distance(far[0]->Position(), NearestPoint(asker.Position(), *enemy)) > range;
    });
    return enemies;
}

static const Target* TargetOf(int type) {
    for (const Target& target : kTargets)
        if (target.type == type) return &target;
    return nullptr;
}

// Looks at the type's own row, not at its substitutes. A Draw with a count of 0 takes everybody
// and so leaves nothing to chance, while kRandomGroup, which has no row, does draw its middle one.
bool KivoScope::DrawsTargets(const KivoSkillObject& skill) const {
    const Target* target = TargetOf(skill._TargetType);
    if (!target) return skill._TargetType == kRandomGroup;
    return target->choice == AtRandom || target->choice == DrawAny ||
           (target->choice == Draw && skill._TargetCount > 0);
}

static void Mark(const Fighters& fighters) {
    for (const auto& fighter : fighters) fighter->_SufferControl.ShowLongSpecialEffect(60, "60301");
}

// arms limits the answer only in rows with OfArms, and 0 lifts the limit. The method calls itself
// for substitutes, with the same skill and therefore the same ranges and count.
Fighters KivoScope::Search(KivoRoleObject& asker, const KivoSkillObject& skill, int targetType,
                           int arms) const {
    Fighters found;
    switch (targetType) {
        case kAsker:
            return {asker};
        case kSameEnemy:
            // The enemy is handed back as it is, without asking whether it still lives or can be
            // targeted.
            return asker._EmenyObject ? Fighters{asker._EmenyObject} : Fighters();
        case kRandomGroup:
            Guarded(kClass, "SearchRandomOneEnemyScopeAllEnemy",
                    [&] { found = SomeGroup(*this, asker, skill._ScopeRange); });
            return found;
        case kFarGroup:
            Guarded(kClass, "SearchRandomFarEnemyScopeAllEnemy",
                    [&] { found = FarGroup(*this, asker, skill._ScopeRange); });
            return found;
    }
    const Target* target = TargetOf(targetType);
    if (!target) return found;
    auto has = [&](Trait trait) { return (target->traits & trait) != 0; };
    Where where = target->where;
    int count = skill._TargetCount;
    // Written as a negated comparison so that a range that is not a number is turned away along
    // with negative ones.
    if (where != Anywhere && !(skill._ScopeRange >= 0)) return found;
    if ((target->choice == Draw && count < 0) || (target->choice == DrawAny && count <= 0)) return found;

    Guarded(kClass, target->query, [&] {
        bool fromEffect = where == AroundEffect || where == InReach;
        Vec3 from = fromEffect ? SwitchEffectSatrtPoint(asker, skill) : asker.Position();
        float range = where == InReach ? skill._AttackDistance : skill._ScopeRange;
        // For an asker of team 1, type 9 accepts whoever lives, even those whom EnemyCanSelect
        // would rule out.
        State state = has(SeesHidden) && asker._TeamType != 0 ? Living : target->state;
        auto fits = [&](const KivoRoleObject& fighter) {
            if (!Is(state, fighter) || (has(Others) && &fighter == &asker) ||
                (has(Rare) && fighter._RarityId != 3) || (has(OfArms) && arms != 0 && fighter._Arms != arms))
                return false;
            if (where == InShape) return InAreaOf(asker, skill, fighter);
            // The limit itself is outside: with a range of 3, a fighter at exactly 3 is left out.
            if (where != Anywhere) return Distance(from, fighter) < range;
            // Farthest skips whoever is at distance 0, which for a search among members also
            // leaves out an asker standing within its own box.
            return target->choice != Farthest || Distance(from, fighter) > 0;
        };
        found = Choose(target->choice, Select(TeamOf(asker, target->side), fits), from, count);
        if (KivoCommon::_ShowScope && where == InShape) Mark(found);
        // The second substitute is asked only if the first found nobody. A row may name itself:
        // type 36 for class 5 asks type 36 again with class 0, and there the same number with
        // class 0 ends the chain instead of repeating forever.
        for (int next : {target->otherwise, target->atLast})
            if (found.empty() && next != 0 && (next != targetType || arms != 0))
                found = Search(asker, skill, next, 0);
    });
    return found;
}

Fighters KivoScope::SkillTargetCompile(KivoRoleObject& asker, const KivoSkillObject& skill) const {
    return Search(asker, skill, skill._TargetType, skill._Arms);
}

// An empty list clears the asker's enemy, whereas the other ways to fail leave it as it was. A
// follow-up accepts targets that are already beaten; other skills need one with at least 1 hit
// point.
bool KivoScope::SetSkillEnemy(KivoRoleObject& asker, const KivoSkillObject& skill,
                              const Fighters& targets) const {
    if (targets.empty()) {
        asker._EmenyObject = nullptr;
        return false;
    }
    bool followUp = skill._SkillType == KivoSkillObject::FollowUp;
    if (followUp) {
        // A follow-up stays with the enemy that its predecessor chose as long as that one is still
        // among the targets.
        if (asker._EmenyObject && std::count(targets.begin(), targets.end(), asker._EmenyObject) > 0)
            return true;
        // With _ChangeTarget other than 0 a follow-up may not move on to somebody else, so losing
        // its enemy makes it fail.
        if (skill._ChangeTarget != 0) return false;
    }
    // Who was beaten since the cast may have left the field.
    auto chosen = std::find_if(targets.begin(), targets.end(),
                               [&](auto& target) { return target && (followUp || target->HP() >= 1); });
    if (chosen == targets.end()) return false;
    asker._EmenyObject = *chosen;
    return true;
}

// The distance is checked after the choice, so if the skill draws targets, only those drawn now
// are measured, and a later SkillTargetCompile may draw others. Unlike the range in Search, the
// attack distance itself still counts as within reach.
bool KivoScope::CanSelectEnemy(KivoRoleObject& asker, const KivoSkillObject& skill) const {
    Fighters targets = SkillTargetCompile(asker, skill);
    return std::any_of(targets.begin(), targets.end(), [&](auto& target) {
        return Distance(asker.Position(), *target) <= skill._AttackDistance;
    });
}

static Fighter OneOf(const Fighters& fighters) { return fighters.empty() ? Fighter() : fighters.front(); }

Fighter KivoScope::SearchNearEnemy(Vec3 point, int teamType) const {
    Fighters nearest;
    Guarded(kClass, "SearchNearEnemy", [&] {
        nearest =
            NearestTo(point, Select(teamType == 0 ? 1 : 0, [](auto& enemy) { return enemy.CanTarget(); }));
    });
    return OneOf(nearest);
}
Fighters KivoScope::SearchAllEnemy(const KivoRoleObject& asker) const {
    return Select(TeamOf(asker, Enemies), [](auto& enemy) { return enemy.CanTarget(); });
}
// Asks only whom they attack, so fallen enemies that still hold the asker as their enemy are
// included.
Fighters KivoScope::SearchAllEnemyTargetIsMe(const KivoRoleObject& asker) const {
    return Select(TeamOf(asker, Enemies), [&](auto& enemy) { return enemy._EmenyObject == &asker; });
}
Fighters KivoScope::SearchAroundMember(const KivoRoleObject& asker, float range) const {
    return Select(asker._TeamType, [&](auto& member) {
        return Is(Living, member) && &member != &asker && Distance(asker.Position(), member) < range;
    });
}

Fighters KivoScope::SearchActiveMember(const KivoRoleObject& asker) const {
    return Select(asker._TeamType, [](auto& member) { return Is(Living, member); });
}

// Goes by hit points, so a member is found as soon as it has none left, whatever its _STATUS says.
static Fighters Fallen(const KivoRoleObject& asker) {
    return Select(asker._TeamType, [](auto& member) { return Is(Dead, member); });
}
Fighter KivoScope::SearchNearDieMember(const KivoRoleObject& asker) const {
    return OneOf(NearestTo(asker.Position(), Fallen(asker)));
}
// Has no limit of distance, unlike SearchNearDieMember, which finds nobody from 20 units on.
Fighter KivoScope::SearchFarDieMember(const KivoRoleObject& asker) const {
    return OneOf(FarthestFrom(asker.Position(), Fallen(asker)));
}

// ---------------------------------------------------------------- areas

float KivoScope::Distance(Vec3 point, const KivoRoleObject& fighter) {
    // The result is 0 for a point inside the box, so a large fighter comes into range before its
    // middle does.
    return ::Distance(point, NearestPoint(point, fighter));
}

// The scope type picks the shape. Types 0 and 4 are both circles around the effect's start, but
// the rim belongs only to type 4; types 1, 5 and 6 are sectors before the asker, and type 2 is a
// strip. Other numbers reach nobody.
bool KivoScope::InAreaOf(const KivoRoleObject& asker, const KivoSkillObject& skill,
                         const KivoRoleObject& enemy) const {
    switch (skill._ScopeType) {
        case 0:
            return Distance(SwitchEffectSatrtPoint(asker, skill), enemy) < skill._ScopeRange;
        case 1:
            return CheckSector(asker, enemy, skill._ScopeRange, 90);
        case 2:
            return RectAttackJubge(asker, enemy, skill._ScopeLength, skill._ScopeRange);
        case 4:
            return CheckCircle(SwitchEffectSatrtPoint(asker, skill), enemy, skill._ScopeRange);
        case 5:
            return CheckSector(asker, enemy, skill._ScopeRange, 120);
        case 6:
            return CheckSector(asker, enemy, skill._ScopeRange, 180);
    }
    return false;
}

bool KivoScope::CheckSector(const KivoRoleObject& user, const KivoRoleObject& enemy, float radius,
                            float angle) const {
    Vec3 way = enemy.Position() - user.Position(), forward = user._ThisObject->Forward();
    // Height is dropped for the angle, so a slope or a flying enemy does not turn it out of the
    // sector; the distance below still counts height.
    way.y = forward.y = 0;
    // Half the opening lies on either side: 90 allows less than 45 degrees left or right of the
    // way the user faces.
    return Distance(user.Position(), enemy) < radius && AngleBetween(way, forward) < angle / 2;
}

bool KivoScope::RectAttackJubge(const KivoRoleObject& attacker, const KivoRoleObject& attacked,
                                float forwardDistance, float rightDistance) const {
    Vec3 way = attacked.Position() - attacker.Position();
    // Projecting on the attacker's own axes gives the offset in its frame, whichever way it is
    // turned. rightDistance counts to each side, so a length of 5 and a distance of 1 make a strip
    // 5 long and 2 wide. The position counts here, not the box.
    float ahead = Dot(way, attacker._ThisObject->Forward()), aside = Dot(way, attacker._ThisObject->Right());
    return ahead > 0 && ahead <= forwardDistance && std::abs(aside) <= rightDistance;
}

bool KivoScope::CheckCircle(Vec3 center, const KivoRoleObject& target, float radius) const {
    return Distance(center, target) <= radius;
}

bool KivoScope::Isinside(Vec3 point, Vec3 a, Vec3 b, Vec3 c) {
    // Seen from a point inside, the three corners turn the same way round, so the three cross
    // products point the same way. On an edge one of them is zero, and with it its dot products,
    // which fails the strict test.
    Vec3 ab = Cross(a - point, b - point), bc = Cross(b - point, c - point), ca = Cross(c - point, a - point);
    return Dot(ab, bc) > 0 && Dot(ab, ca) > 0 && Dot(bc, ca) > 0;
}

// ---------------------------------------------------------------- places

Vec3 KivoScope::SwitchEffectSatrtPoint(const KivoRoleObject& role, const KivoSkillObject& skill) const {
    // 1 to 4 are the asker's own anchors, 5 to 9 the enemy's anchors 1 to 5: 7 becomes 7 - 4 = 3,
    // the enemy's root. Any other number gives the origin of the world.
    int point = skill._EffectStartPoint;
    if (point < 1 || point > 9) return {};
    if (point < 5) return role.Anchor(point)->WorldPosition();
    // Its enemy may have fallen since the cast began: then it starts at the asker itself.
    const KivoRoleObject& enemy = role._EmenyObject ? *role._EmenyObject : role;
    return enemy.Anchor(point - 4)->WorldPosition();
}

// Nearly half a circle: seen from just below the middle, start and end lie on opposite sides.
Vec3 KivoScope::CurveCompile(Vec3 start, Vec3 end, float tempo) {
    // Were the center exactly in the middle, the two directions would be opposite and Slerp would
    // have no plane to turn in; the small drop makes it go over the top. For places 4 units apart
    // on level ground the arc rises to about 2.
    Vec3 center = (start + end) * 0.5f - Vec3{0, 0.01f, 0};
    return center + Slerp(start - center, end - center, tempo);
}

float KivoScope::CompileMoveTempo(Vec3 start, Vec3 end, float lifeCycle) {
    // For 6 units, frames of 0.02 seconds and a lifeCycle of 30 this gives 6 / 0.02 / 30 = 10
    // units a second, which covers the 6 units in 0.6 seconds. Both the frame time and lifeCycle
    // must be above 0.
    return ::Distance(start, end) / Clock::FrameTime() / lifeCycle;
}

Vec3 KivoScope::OnGround(Vec3 point) { return NavGround::Nearest(point, 20).value_or(point); }

Vec3 KivoScope::SearchEnemyNearSpace(const KivoRoleObject& target, int multiple) const {
    Vec3 back = target._Dummy_Back->WorldPosition();
    // The step from the middle to the back is repeated beyond the back: if that is 0.3 units, a
    // multiple of 2 ends 0.9 behind the middle, and 0 stays at the back.
    return OnGround(back + (back - target.Position()) * float(multiple));
}

Vec3 KivoScope::SearchFrontSpace(const KivoRoleObject& target, int multiple) const {
    Vec3 front = target._Dummy_Emission->WorldPosition();
    // The emission anchor may sit well above the feet; taking the root's height keeps that from
    // being multiplied along with the way forward.
    front.y = target._Dummy_Root->WorldPosition().y;
    return OnGround(front + (front - target.Position()) * float(multiple));
}

// ---------------------------------------------------------------- for whoever looks for a fault

SceneObject& KivoScope::ToDrawRectangleSolid(const SceneObject& t, Vec3 bottomMiddle, float length,
                                             float width) {
    // width goes to either side, so the painted area is twice as wide, matching rightDistance in
    // RectAttackJubge.
    Vec3 aside = t.Right() * width, ahead = t.Forward() * length;
    return CreateMesh({bottomMiddle - aside, bottomMiddle - aside + ahead, bottomMiddle + aside + ahead,
                       bottomMiddle + aside});
}

SceneObject& KivoScope::CreateMesh(const std::vector<Vec3>& vertices) {
    constexpr Vec3 kAboveGround{0, 0.1f, 0}, kUp{0, 1, 0};
    // One object is kept and given a new mesh each time, so the reference from an earlier call
    // shows the newest area.
    if (!_drawing) {
        _drawing = SceneObject::Create("Rectang");
        _drawing->position = kAboveGround;
    }
    std::vector<MeshVertex> corners;
    for (Vec3 place : vertices) corners.push_back({place, kUp, {1, 0, 0, 1}, {}});
    // The two triangles share the diagonal from corner 0 to corner 2, so there must be at least
    // four corners, listed in order around the edge.
    _drawing->GetOrAdd<ModelRenderer>().mesh =
        std::make_shared<Mesh>(std::move(corners), std::vector<uint32_t>{0, 1, 2, 0, 2, 3});
    return *_drawing;
}
