// The scene of a draw. The player holds the screen: the whistle gathers strength until its chains break. Then
// a light comes for each monster that heard it, and what follows has the colour of the best of them.
//
// The scene "Gacha" shows it alone, for its artists: space holds it, tab explains it, and R begins anew.
#pragma once

#include "engine/ui/UIGraphic.h"
#include "engine/ui/UIText.h"

class GachaV2_Script : public Component {
    COMPONENT(GachaV2_Script, Component, field(PressTimeSet), field(SteleFlameScaleSet),
              field(SteleFlameScaleMultiple), field(S1TimeSet), field(S2TimeSet), field(FlashingTimeSet),
              field(FlashingTimeAlphaSet), field(S3TimeSet), field(S4TimeSet), field(S5TimeSet),
              field(S6TimeSet), field(NbombScaleSet), field(NbobZoomValue), field(OfficialGGame),
              field(TestDraw), field(DrawValue), field(RareSetbool), field(RareSet), field(SetTime),
              field(TimeSpeedValue), field(whistle), field(SkyArray), field(RankArray), field(HolyGrailFlame),
              field(SteleFlame), field(ChainArray), field(S3_Array), field(S5_Array), field(S6_Array),
              field(Explain), field(PressUI), field(PressUIImage), field(PressUIText), action(SkipGacha),
              action(TapGacha), action(PauseGacha), action(Flashing))

public:
    enum { Charging, Flashover, Backdraft, MagicCircle, Shot, Explosion, Light, End };

    // Of every monster, in the order drawn: 0 N, 1 R, 2 UR.
    void SetRanks(std::vector<int> ranks);
    int Rare() const;  // the best of them
    int Stage() const { return _stage; }
    bool PressGacha() const { return _pressed; }
    float StageTime() const { return _stageTime; }

    void SkipGacha();
    // Shows or hides what is to be done.
    void TapGacha() { Explain->SetActive(!Explain->ActiveSelf()); }
    // Players are never held up.
    void PauseGacha() { PauseValue = 1 - PauseValue; }
    void Flashing();  // the prompt's other phase

    Ref<UIImage> whistle;

protected:
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    using Images = std::vector<Ref<UIImage>>;

    void Develop();
    void Charge();
    void Blink();
    void ShowCharge();
    void Enter(int stage);
    void BreakChains();
    void GatherLights();
    void TurnLights();
    void ShowOnly(const Images& images, bool shown) const;  // that of the best rank
    float Length(int stage) const;

    // What the scene says; times in seconds
    float PressTimeSet = 3;  // to be held
    // The flames' largest size, and growth a second
    float SteleFlameScaleSet = 1, SteleFlameScaleMultiple = 1;
    float S1TimeSet = 2.6f, S2TimeSet = 0.8f;
    float FlashingTimeSet = 0.8f, FlashingTimeAlphaSet = 0.4f;  // how the prompt blinks
    // The stages from the circle to the light, and how large the explosion becomes and how fast: by the best
    // rank, unless the scene keeps its own.
    float S3TimeSet = 1, S4TimeSet = 1, S5TimeSet = 1, S6TimeSet = 1, NbombScaleSet = 1, NbobZoomValue = 1;
    bool SetTime = false;
    // For whoever works on the scene: all but the first count only where that is false.
    bool OfficialGGame = true;  // the game, as players have it
    bool TestDraw = false;      // ranks by chance,
    int DrawValue = 1;          // so many of them,
    bool RareSetbool = false;   // the best of them being
    int RareSet = 0;
    float TimeSpeedValue = 1;
    Images SkyArray, RankArray, SteleFlame, ChainArray, S3_Array, S5_Array, S6_Array;
    Ref<UIImage> HolyGrailFlame, PressUIImage;
    Ref<SceneObject> Explain, PressUI;
    Ref<UIText> PressUIText;

    std::vector<int> RankValue;
    std::vector<Vec2> _chainPlaces;
    int _stage = Charging;
    float _stageTime = 0, PressTime = 0, SteleFlameScale = 0, FlashingTime = 0, NbombScale = 0;
    float ContinuousClickTime = 0;  // until a new press counts
    int PauseValue = 1;             // 0: it stands still
    bool _pressed = false, _blinkOn = true, _burst = false;
};
