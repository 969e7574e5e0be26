// Whom an action concerns, and where: targets, areas, free places.
#pragma once

#include <memory>
#include <vector>

#include "engine/core/Maths.h"
#include "engine/core/Object.h"

class KivoRoleObject;
class SceneObject;
struct KivoSkillObject;

class KivoScope {
public:
    using Fighter = Ref<KivoRoleObject>;
    using Fighters = std::vector<Fighter>;

    // ---- targets; answers in the order in which fighters joined, unless some were drawn
    Fighters SkillTargetCompile(KivoRoleObject& asker, const KivoSkillObject& skill) const;
    // Chance chooses among those who are meant: the next answer may be another.
    bool DrawsTargets(const KivoSkillObject& skill) const;
    // Chooses whom of its targets the asker attacks with the skill; false when there is nobody.
    bool SetSkillEnemy(KivoRoleObject& asker, const KivoSkillObject& skill, const Fighters& targets) const;
    // Somebody that the skill is meant for is within its reach.
    bool CanSelectEnemy(KivoRoleObject& asker, const KivoSkillObject& skill) const;
    // teamType: the side whose enemy is sought. Whoever is 20 units away or more is too far.
    Fighter SearchNearEnemy(Vec3 point, int teamType) const;
    Fighters SearchAllEnemy(const KivoRoleObject& asker) const;  // that can be attacked
    Fighters SearchAllEnemyTargetIsMe(const KivoRoleObject& asker) const;
    Fighters SearchAroundMember(const KivoRoleObject& asker, float range) const;  // others who live
    Fighters SearchActiveMember(const KivoRoleObject& asker) const;               // all who live, itself too
    // The fallen of its own side.
    Fighter SearchNearDieMember(const KivoRoleObject& asker) const;
    Fighter SearchFarDieMember(const KivoRoleObject& asker) const;

    // ---- areas
    // In front of the user; angle: of the whole opening.
    bool CheckSector(const KivoRoleObject& user, const KivoRoleObject& enemy, float radius,
                     float angle) const;
    // In front of the attacker, and to either side of it.
    bool RectAttackJubge(const KivoRoleObject& attacker, const KivoRoleObject& attacked,
                         float forwardDistance, float rightDistance) const;
    bool CheckCircle(Vec3 center, const KivoRoleObject& target, float radius) const;
    // Within the triangle of the others, not on its edge.
    static bool Isinside(Vec3 point, Vec3 a, Vec3 b, Vec3 c);
    // To the nearest point of the box around the fighter.
    static float Distance(Vec3 point, const KivoRoleObject& fighter);

    // ---- places
    Vec3 SwitchEffectSatrtPoint(const KivoRoleObject& role, const KivoSkillObject& skill) const;
    // On an arc over the line; tempo: 0 at the start, 1 at the end.
    static Vec3 CurveCompile(Vec3 start, Vec3 end, float tempo);
    // The speed that covers the way in so many frames like this one, in units a second.
    static float CompileMoveTempo(Vec3 start, Vec3 end, float lifeCycle);
    // The nearest place where one can stand; the point itself when there is none within 20 units.
    static Vec3 OnGround(Vec3 point);
    // Behind and in front of a fighter, on the ground.
    Vec3 SearchEnemyNearSpace(const KivoRoleObject& target, int multiple) const;
    Vec3 SearchFrontSpace(const KivoRoleObject& target, int multiple) const;

    // ---- for whoever looks for a fault: paints an area red, from the middle of its near side on
    SceneObject& ToDrawRectangleSolid(const SceneObject& t, Vec3 bottomMiddle, float length, float width);
    // Of four corners, clockwise from above. The next drawing takes its place.
    SceneObject& CreateMesh(const std::vector<Vec3>& vertices);

private:
    // What a skill's TargetType asks, with the class that it is limited to; 0: any.
    Fighters Search(KivoRoleObject& asker, const KivoSkillObject& skill, int targetType, int arms) const;
    bool InAreaOf(const KivoRoleObject& asker, const KivoSkillObject& skill,
                  const KivoRoleObject& enemy) const;

    Ref<SceneObject> _drawing;
};
