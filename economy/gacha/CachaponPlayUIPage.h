// What is seen between a draw and its result: its scene, in which the player calls with the whistle. The
// result follows when the scene has ended.
#pragma once

#include "economy/gacha/CachaponSystem.h"
#include "economy/gacha/GachaV2_Script.h"
#include "framework/Names.h"

// The scene as a whole. It hides itself once its script has passed the last stage.
class CachaponPlay : public Component {
    PANEL(CachaponPlay, Component, field(GachaController))

public:
    Ref<GachaV2_Script> GachaController;

protected:
    void OnStart() override;
    void OnUpdate() override;
};

class CachaponPlayUIPage : public UIPageBase {
    PANEL(CachaponPlayUIPage, UIPageBase, field(PlayObj))

public:
    static Task<> Open(DrawnMonsters monsters, int pool);

    // ["datalist", monsters, "CachaponPoolID", pool]
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void OnUpdate() override;

private:
    Task<> ExitPlay();

    Ref<CachaponPlay> PlayObj;
    DrawnMonsters RewardList;
    int SelectPool = 0;
    bool isPlay = false;
};
