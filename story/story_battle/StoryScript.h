// The battle that tells how it all began: fourteen fighters against nine, of whom the last one is the demon
// king. It plays by itself and ends as it must; only its lines wait for a tap. Its stage is the scene
// Story_Battle, whose widgets bear the names of the fields below.
//
// StorySetup.cpp prepares the stage, StoryTimeline.cpp is the frame and what leads from one state to the
// next, StoryDialogue.cpp shows the lines, StoryCombat.cpp and StorySkills.cpp are the fight.
#pragma once

#include "engine/content/Content.h"
#include "engine/ui/UICanvas.h"
#include "engine/ui/UIGraphic.h"
#include "engine/ui/UIText.h"
#include "engine/world/Animator.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/NavAgent.h"
#include "framework/audio/ZVAudioSource.h"
#include "story/story_battle/StorySpeedScript.h"
#include "story/story_battle/StoryVFXScript.h"

struct StoryFighter {
    enum Status { Idle, Move, Attack, Stunned, Dead, Victory, Seek, Skill };

    Ref<SceneObject> object;
    Ref<Animator> animator;
    Ref<NavAgent> agent;
    std::vector<Ref<ModelRenderer>> materials;
    int profession = 0;
    Status status = Idle;
    float hp = 0, hpMax = 0;
    float normalAtk = 0;                      // harm of a plain blow
    float range = 0;                          // in units of the world
    float atkCdTime = 0, atkCdTimeValue = 0;  // since the last blow, and between two, in seconds
    int normalAtkNo = 1;                      // the next blow's clip, 1 or 2
    int battleTarget = 0;                     // on the other side
    int skillCd = 0;                          // blows until the demon king's wave; 0 lets anybody cast
    float skillCdTime = 0;                    // since the cast began
    float statusCdTime = 0;                   // stunned for so long
    float dieTime = 0;                        // fallen for so long
    Ref<SceneObject> hpUI, campVFX, statusVFX, useVFXBox;
    Ref<UIRect> hpBar;
    Ref<UIImage> hpImage;

    bool Alive() const { return hp > 0; }
    bool IsHero() const;
    bool IsBoss() const;
    Vec3 At() const { return object->WorldPosition(); }
};

struct StorySide {
    std::vector<StoryFighter> fighters;
    Ref<SceneObject> bulletBox;
    std::vector<Ref<StoryVFXScript>> loaded;  // shot, but not flying yet
    int teamLife = 0;                         // who stands, as the frame began
    bool ours = false;
};

// How the blows and skills of a profession look; what it doesn't have is none.
struct StoryEffects {
    std::shared_ptr<ObjectTemplate> HitVFX, BulletVFX, ShootVFX, SkillVFX, SkillHitVFX, SkillShootVFX;
    RECORD(StoryEffects, field(HitVFX), field(BulletVFX), field(ShootVFX), field(SkillVFX),
           field(SkillHitVFX), field(SkillShootVFX))
};

class StoryScript : public Component {
    COMPONENT(StoryScript, Component, field(Fpsframe), field(SpeedUpbool_Value_1), field(SpeedUpbool_Value_2),
              field(GamePlaySkillCdTime_Value), field(letterPause), field(HitBug_Time_Value),
              field(PlayRunSpeed_Value), field(EmenyRunSpeed_Value), field(BossMagnification_Hp),
              field(BossMagnification_NormalAtk), field(BossMagnification_distance), field(Startimage),
              field(Endimage), field(BGM_list), field(mainCanvas), field(GameSpeedButton),
              field(GameSpeedScrip), field(DialogBox_RolePos), field(DialogBox_Role), field(DialogBox),
              field(Speaker_Font), field(WordFont), field(Next_text_ui), field(DialogBox_Expression),
              field(Play), field(Emeny), field(Play_Bullte_VFXBox), field(Emeny_Bullte_VFXBox),
              field(PlayHP_Canvas), field(EmenyHP_Canvas), field(PlayFloor), field(EmenyFloor),
              field(RoleStatusVFX), field(DieBox), field(BossHp), field(BossHp_Image), field(floor),
              field(EndVFX), field(_effects), field(BossNormalVFX), field(BossSkillVFX), action(SpeedUp))

public:
    enum class Status { None, Dialogue, Battle, SkillPause, Impact, TransitionPicture, End };
    // The first six are heroes.
    enum Profession {
        MainFighter,
        SwordDemon,
        DivineSword,
        NinjaHero,
        ElfArcher,
        MasterChef,
        Assassin,
        Ninja,
        Monk,
        Mage,
        Artillery,
        Sharpshooter,
        Swordsman,
        GreatSwordsman,
        DemonKing
    };

    Status GameStatus = Status::None;

    int Line() const { return Word_Status_Ram; }
    const StorySide& Ours() const { return _ours; }
    const StorySide& Theirs() const { return _theirs; }
    void SpeedUp(bool on);
    // Shows an effect once; it is gone by itself.
    static void PlayEffect(const std::shared_ptr<ObjectTemplate>& effect, Vec3 position, const Quat& rotation,
                           SceneObject& parent);

protected:
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    using Effects = std::vector<std::shared_ptr<ObjectTemplate>>;
    using Objects = std::vector<Ref<SceneObject>>;

    // ---- StorySetup.cpp
    void SetUpSide(StorySide& side, const Objects& objects);
    void SetUpLines();
    void AddMarks(StoryFighter& fighter, bool ours);

    // ---- StoryTimeline.cpp
    void Enter(Status status);
    void Open();
    void CloseDown();
    void ShowTransition();
    void PlayMusic();
    bool TapCounts() const;
    void ListenForTap();
    void FollowBoss();
    void Strike();
    void LightFloor();
    void Fade(StorySide& side);
    void ShowOnly(int music);
    StoryFighter* Boss();

    // ---- StoryDialogue.cpp
    void NextLine();
    void Talk();
    void ShowPortraits();
    void TypeLine();

    // ---- StoryCombat.cpp
    void Fight();
    void ShowBars(StorySide& side, bool shown);
    void Act(StorySide& side, StoryFighter& fighter, StorySide& others);
    void Blow(StorySide& side, StoryFighter& fighter, StoryFighter& target);
    void Aim(StorySide& side, StoryFighter& fighter, const StorySide& others);
    void Hurt(StoryFighter& fighter, float harm);
    void Die(StoryFighter& fighter);

    // ---- StorySkills.cpp
    void GrantSkill();
    void Cast();
    void CastOfHero(StoryFighter& hero);
    void CastOfBoss(StoryFighter& boss);
    void Stun(StorySide& side);

    // What the scene says
    int Fpsframe = 60;                                       // frames a second
    float SpeedUpbool_Value_1 = 1, SpeedUpbool_Value_2 = 1;  // how fast, before and after the impact
    float GamePlaySkillCdTime_Value = 4;                     // between two heroes' skills, in seconds
    float letterPause = 0.03f;                               // seconds a letter
    float HitBug_Time_Value = 1;                             // until the first tap counts
    float PlayRunSpeed_Value = 1, EmenyRunSpeed_Value = 1;   // units a second
    float BossMagnification_Hp = 1, BossMagnification_NormalAtk = 1, BossMagnification_distance = 1;
    Ref<UIImage> Startimage, Endimage;
    std::vector<Ref<Zavel::ZVAudioSource>> BGM_list;  // battle, many fight, few fight, surroundings, talk
    Ref<UICanvas> mainCanvas;
    Ref<SceneObject> GameSpeedButton;
    Ref<StorySpeedScript> GameSpeedScrip;
    std::vector<Ref<UIRect>> DialogBox_RolePos;  // where a speaker stands, left and right
    std::vector<Ref<UIImage>> DialogBox_Role;    // Speaker
    Objects DialogBox;                           // left and right, like the next three
    std::vector<Ref<UIText>> Speaker_Font, WordFont;
    Objects Next_text_ui;
    Objects DialogBox_Expression;
    Objects Play, Emeny;
    Ref<SceneObject> Play_Bullte_VFXBox, Emeny_Bullte_VFXBox, PlayHP_Canvas, EmenyHP_Canvas, PlayFloor,
        EmenyFloor, RoleStatusVFX, DieBox, BossHp, floor, EndVFX;
    Ref<UIImage> BossHp_Image;
    std::vector<StoryEffects> _effects;  // one for each profession
    Effects BossNormalVFX, BossSkillVFX;

    StorySide _ours, _theirs;
    bool SpeedUpbool = false;
    enum { Opening, Opened, BossIsHere } GameStatusPart2 = Opening;
    float GameStatusPart2_Time = 0, EndTime = 0, Devil_The_End_CdTime = 0;  // since each began, in seconds
    float _dawn = 0;  // of the closing picture: 0 dark … 1 day
    enum { Aims, Dashes, Lands, HasStruck } Devil_The_End = Aims;
    std::vector<Ref<ModelRenderer>> floor_Zone;
    float Color_Time = 0;  // light of the floor, 0 to 1
    float SkyColor_G_Time = 0, SkyColor_B_Time = 0;
    bool _brighten = true;

    std::vector<std::string> Word, Speaker_Name;
    int Word_Status_Ram = 0;  // the current line
    bool DialogBox_Close = true;
    float HitBug_Time = 0;   // until the next tap counts
    int64_t _lastFrame = 0;  // in milliseconds
    float _lineTime = 0;     // since the line came
    float _typed = 0, _slide = 0, _portraitAlpha = 0;

    int GamePlaySkill_Value = 0;  // whose turn it is among the heroes
    float GamePlaySkillCdTime = 0;
};
