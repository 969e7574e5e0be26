// What skills do, by the number that their rows of the tables name it with. Searching for a name finds all
// places that know it.
#pragma once

namespace Purpose {

enum : int {
    // ---- buffs: more of a stat for a while, or always as a passive skill
    Life = 101,
    Attack,
    AttackSpeed,
    MoveSpeed,
    Dodging,
    Blocking,
    Reach,  // it fights from wherever it stands
    Defence,
    LessHarm,
    Regeneration,  // heals each second, and quickens attacks
    Rage,          // attack that grows each second
    CriticalChance,
    CriticalHarm,
    LifestealChance,
    Lifesteal,
    AgainstSwords,
    ResistSwords,
    AgainstRogues,
    ResistRogues,
    AgainstMages,
    ResistMages,
    AgainstArchers,
    ResistArchers,
    BlockedShare,
    HealingTaken,
    CriticalHeals,  // the attacker, by a share of what the hit did
    Pierce,         // a share of the defence of one class
    AgainstSpears,
    ResistSpears,
    MoreHarm,
    Recovery,  // heals a little each second

    // ---- control statuses, of which a fighter has one at a time
    Burn = 201,
    KnockBack,
    Stun,
    Poison,  // and more harm from all hits
    BrokenArmour,
    Whirl,      // pulled to where the skill begins
    Fear,       // hits on it are critical
    Dazzle,     // only plain attacks
    Steadfast,  // no other status
    Invulnerable,
    Cheer,  // it dances
    Hidden,
    Marked,
    Doll,
    Pumpkin,
    Sleep,      // neither dodges nor blocks
    Ice,        // twice the harm
    Withering,  // nothing heals it
    Stone,
    Transformed,

    // ---- blows
    Blow = 301,
    Strike = 303,
    Giantslayer,  // and a share of what the target has left
    SoulBalls,    // no blow: they appear and help at once
    Volley,       // a projectile for each target; the first to arrive hits all, twice
    Thrust,
    Pull,
    Drain = 404,  // heals the attacker by half of the harm

    // ---- help and movement
    HealByLife = 401,
    HealByAttack,
    LeapBehind,
    Revive = 405,
    ShieldByLife,
    ShieldByAttack,
    HealByDefence,
    ShieldByDefence,
    LeapBefore,
    Summon = 501,
    Free = 601,  // of any status
    Cleanse,     // of most
    Recharge,    // the skills of one trigger begin anew
};

}  // namespace Purpose
