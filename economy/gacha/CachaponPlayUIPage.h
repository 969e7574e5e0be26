// What is seen between a draw and its result: a whistle sounds in the night, a light comes for each monster
// that heard it, and takes the colour of its rarity. A tap goes on to the result.
#pragma once

#include "economy/gacha/CachaponSystem.h"
#include "engine/ui/UIGraphic.h"
#include "engine/ui/UIText.h"
#include "framework/Names.h"

class CachaponPlayUIPage : public UIPageBase {
    PANEL(CachaponPlayUIPage, UIPageBase, field(rays), field(whistle), field(question), field(lights),
          field(flash), action(Skip))

public:
    static Task<> Open(DrawnMonsters monsters, int pool);

    // ["datalist", monsters, "CachaponPoolID", pool]
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool) override {}

protected:
    void Initialize() override {}
    void ZVEnable() override {}

private:
    Routine Play();
    Routine Whistle();
    Routine Gather();
    Routine Reveal();
    Routine HoldBreath();
    void Skip() { ExitPlay(); }
    Task<> ExitPlay();

    Ref<UIImage> rays, whistle, flash;
    Ref<UIText> question;
    std::vector<Ref<UIImage>> lights;

    DrawnMonsters RewardList;
    int SelectPool = 0;
    bool isPlay = false;
};
