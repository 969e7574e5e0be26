// Runs the fight, whatever its name says; the camera is moved by FightCamera. It moves all fighters on step
// by step, counts the time down, lets soul balls and soul stones work, and ends the fight when one side has
// won or time is up.
#pragma once

#include "battle/flow/BattleManager.h"
#include "engine/scene/Routine.h"

class KivoMainCamera : public ZVBehaviour {
    PANEL(KivoMainCamera, ZVBehaviour)

public:
    void Begin(BattleManager& battle);
    bool Running() const { return _startFire; }
    Event<BattleResultStatus> Decided;
    // Done when all is over, after the winners have cheered.
    Task<> Finished() const { return _finished.GetTask(); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    // One side's soul stones, and the seconds since each last worked.
    struct Stones {
        std::vector<SoulStoneDataModel> stones;
        std::array<float, 5> time{};
    };
    // What a group of classes sounds like: one loop for many, a quieter one for few.
    struct Noise {
        std::vector<int> arms;
        int few;
        Ref<AudioSource> loud, quiet;
    };

    void Join(const BattleManager::Side& side, int teamType);
    static Stones StonesOf(const std::vector<int>& levels);
    Task<> LoadAudioData();
    void Step();
    void CountTime();
    void DropSoulBall();
    static void UseStones(Stones& side, int teamType);
    void PlayBGS();
    void CloseBGS();
    void Decide();
    Routine End(BattleResultStatus status);
    Routine FadeFallen();
    static void CountEnemies();

    Ref<BattleManager> _battle;
    Stones _playersStones, _enemysStones;
    std::vector<Noise> _noises;
    float _soulBallTime = 0;
    bool _startFire = false;
    TaskCompletionSource<> _finished;
};
