// Owns one battle, from the moment its scene is there: who stands where on both sides, what the player may
// change before the fight, the fight itself and its sounds.
#pragma once

#include <functional>

#include "battle/fighters/KivoCommon.h"
#include "battle/flow/BattleReport.h"
#include "battle/flow/LineupQuota.h"
#include "data/MonsterBattlePower.h"
#include "data/state/UserData.h"
#include "data/tables/StageRows.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/world/Camera.h"
#include "framework/Names.h"
#include "framework/ServiceHost.h"

class KivoMainCamera;

class BattleManager : public ZVBehaviour, public LineupQuota {
    PANEL(BattleManager, ZVBehaviour, field(_checkpointDataAssets), field(_audioClipFailed),
          field(_audioClipVictory), field(_audioClipGoToBattle), field(_audioClipSoulBall), field(_colorOpen),
          field(_colorClosed), field(_swordLow), field(_arrowLow), field(_cannonLow), field(_spellLow))

public:
    // None outside of a battle's scene.
    static Ref<BattleManager> Instance() { return _instance; }

    // A monster on a place of either side.
    struct Placed {
        Ref<SceneObject> Object;  // none while its model loads
        std::shared_ptr<UserMonsterDataModel> Data;
        MonsterEquipment Equipment;
        int64_t FullAP = 0;
        std::string Look;  // all that its model shows: another look needs another model

        Placed() = default;
        Placed(Ref<SceneObject> model, std::shared_ptr<UserMonsterDataModel> monster,
               MonsterEquipment equipment);
        // The player has changed the monster.
        void UpdateByData(std::shared_ptr<UserMonsterDataModel> monster);
    };
    using PlayerData = Placed;
    using EnemyData = Placed;
    using Side = std::map<int, Placed>;  // by place, from 1

    // ---- the scene
    void SetPoints(SceneObject& points);  // the sides' and the friends' groups of places
    Task<> InitializeManagerAsync(std::shared_ptr<IStageData> stageData);
    const std::shared_ptr<IStageData>& StageData() const { return _stageData; }
    const Ref<Camera>& SceneMainCamera() const { return _sceneMainCamera; }
    void SetDataCameraMask();  // as the player wants to see effects
    Ref<SceneObject> PlayerPoint, EnemyPoint, FriendPoint_1, FriendPoint_2;
    // The eleventh place, in their midst.
    Ref<SceneObject> EnemyMidPoint() const { return EnemyPoint->Child(10); }
    Vec3 GetPlayerPos(int point) const { return PlaceIn(PlayerPoint, point); }
    Vec3 GetEnemyPos(int point) const { return PlaceIn(EnemyPoint, point); }
    const std::shared_ptr<AudioClip>& AudioClipSoulBall() const { return _audioClipSoulBall; }
    const Ref<AudioSource>& AudioSourceAmbientMusic() const { return _audioSourceAmbientMusic; }
    AudioSource& InitializeAudioSource(bool loop, AudioGroup group);
    float AudioVictoryTime() const { return _audioClipVictory->Length(); }  // seconds
    float AudioFailedTime() const { return _audioClipFailed->Length(); }
    // Up to so many fighters of their classes still sound like few.
    int SwordLow() const { return _swordLow; }
    int ArrowLow() const { return _arrowLow; }
    int CannonLow() const { return _cannonLow; }
    int SpellLow() const { return _spellLow; }

    // ---- who fights
    const Side& Players() const { return _players; }
    const Side& Enemys() const { return _enemys; }
    int64_t PlayerPower() const { return PowerOf(_players); }
    int64_t EnemyPower() const { return PowerOf(_enemys); }
    // They may have grown, changed their occupation or equipment, or left the team.
    void UpdatePlayers();
    static int Count(const Side& side, const std::function<bool(const UserMonsterDataModel&)>& counts);
    int PlayerGeneralOccupationQuantity() const { return CountOccupation(_players, 1); }
    int PlayerSpecialOccupationQuantity() const { return CountOccupation(_players, 2); }
    int PlayerMainBatleOccupationQuantity() const { return CountOccupation(_players, 3); }
    int EnemyGeneralOccupationQuantity() const { return CountOccupation(_enemys, 1); }
    int EnemySpecialOccupationQuantity() const { return CountOccupation(_enemys, 2); }
    int EnemyMainBatleOccupationQuantity() const { return CountOccupation(_enemys, 3); }
    int PlayerAllURQuantity() const;
    int PlayerGeneralAndSpecialURQuantity() const {
        return PlayerAllURQuantity() - PlayerMainBattleURQuantity();
    }
    int PlayerMainBattleURQuantity() const;
    std::vector<int> PlayerURMonsterId() const;
    std::vector<int> NoBattlePointId() const;  // free places, closed ones too
    // How many of each class, and their mean level.
    struct Classes {
        std::array<int, 7> count{};  // classes 1 to 7
        double level = 0;
    };
    static Classes GetDataOccupationCount(const Side& side);

    // ---- changing the player's side. The stored team of this kind of battle changes with it.
    UserDataModel::Team* GetUserMonsterTeam(int teamId) const;  // none: the mode has none
    // From the place `lowPoint`, where it was lifted, or from the list (0). Whoever stands there swaps or
    // goes.
    void GoToBattleLayout(int point, int lowPoint, std::shared_ptr<UserMonsterDataModel> monster,
                          Ref<SceneObject> model);
    Task<> GoToBattleLayoutAsync(std::shared_ptr<UserMonsterDataModel> monster);  // on the first free place
    void GoAwayBattleLayout(UserMonsterDataModel& monster);
    struct Lifted {
        std::shared_ptr<UserMonsterDataModel> monster;  // none: nobody of the team stood there
        Ref<SceneObject> model;
    };
    Lifted GoAwayBattleLayout(int point);
    void GoAwayAllBattleLayout();
    Task<> SwitchMainLineTeam(int teamId);

    // ---- the fight
    void StartBattle();
    const Ref<KivoMainCamera>& Fight() const { return _fight; }
    Task<> BeginPlayBattleMusic();  // and the sounds of the stage's place
    void BattleResultPlayOneShot(BattleResultStatus status);
    // Tells the server, and then the player, how it ended.
    Task<> BattleResult(BattleResultStatus status);
    // A friend's monsters join; 1 or 2.
    Task<> BeginCreateSupportMonster(int friendIndex);
    std::vector<int> PlayersStoneLv = std::vector<int>(5), EnemysStoneLv = std::vector<int>(5);
    // Fills both.
    Task<> GetDataSoulStoneLevelAsync();

protected:
    void OnCreate() override;

private:
    // A monster that has been chosen, and whose model is on its way.
    struct Pending {
        ContentHandle<Ref<SceneObject>> model;
        int point;
        std::shared_ptr<UserMonsterDataModel> monster;
        MonsterEquipment equipment;
    };
    using PendingList = std::vector<Pending>;

    void CameraZoom();
    static Vec3 PlaceIn(const Ref<SceneObject>& points, int point);
    static int64_t PowerOf(const Side& side);
    static int CountOccupation(const Side& side, int type);

    PendingList InitializeMonsterPlayer();
    PendingList InitializeMonsterEnemy();
    PendingList GetMainLineTeam(int teamId);
    Task<> BringModel(std::shared_ptr<UserMonsterDataModel> monster);
    void InitializePlayerPoint();
    Task<> PlaceAll(PendingList side, const Ref<SceneObject>& points, Side& placed);
    // Loads the effects of all skills that they can use, so that none comes late in the fight.
    void BeginLoadSkillAssets(const std::vector<const Pending*>& monsters);
    static Task<> BeginCreateEquipSuitVFX(Ref<SceneObject> model, MonsterEquipment equipment);

    inline static Ref<BattleManager> _instance;
    Ref<Camera> _sceneMainCamera;
    float _usualView = 0;  // its field of view on a screen of the usual shape, in degrees
    std::shared_ptr<CheckpointDataAssets> _checkpointDataAssets;
    std::shared_ptr<AudioClip> _audioClipFailed, _audioClipVictory, _audioClipGoToBattle, _audioClipSoulBall;
    Color _colorOpen, _colorClosed;  // of the player's places
    int _swordLow = 3, _arrowLow = 3, _cannonLow = 3, _spellLow = 3;
    Ref<AudioSource> _audioSourceAmbientMusic;
    Ref<KivoMainCamera> _fight;
    std::shared_ptr<IStageData> _stageData;
    Side _players, _enemys;
    std::vector<ContentHandle<std::vector<std::shared_ptr<ObjectTemplate>>>> _skillEffects;
};
