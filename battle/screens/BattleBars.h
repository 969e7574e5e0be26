// What shows how much of a fighter is left: the bar over its head, and that of a boss at the top of the
// screen.
#pragma once

#include "engine/ui/UIText.h"
#include "framework/Names.h"

class KivoRoleObject;
class UserMonsterDataModel;

class HpBar : public Component {
    PANEL(HpBar, Component, field(_hp), field(_lost), field(_sv))

public:
    void Show(const KivoRoleObject& fighter);

private:
    Ref<UIImage> _hp, _lost, _sv;  // _lost: follows the hit points slowly, so that a hard blow can be seen
};

// Its hit points may be several bars that lie on each other.
class BossBar : public Component {
    PANEL(BossBar, Component, field(_imageBossIcon), field(_imageBossSVBar),
          field(_currentBossHpBarLevelText), field(_currentBossHpBarLevelImage),
          field(_lowerBossHpBarLevelImage), field(_multiLevelBossHpBarGradients))

public:
    void Follow(KivoRoleObject& boss, const UserMonsterDataModel& monster);
    void SetDataBossHpBar(int64_t current, int64_t max);
    void SetDataBossSVBar(float fillAmount);

private:
    struct Gradient {
        Color top, bottom;
        RECORD(Gradient, field(top), field(bottom))
    };
    void ShowHp();
    void ShowSv();

    Ref<KivoRoleObject> _boss;
    Ref<UIImage> _imageBossIcon, _imageBossSVBar, _currentBossHpBarLevelImage, _lowerBossHpBarLevelImage;
    Ref<UIText> _currentBossHpBarLevelText;
    std::vector<Gradient> _multiLevelBossHpBarGradients;  // the last one is on top; none: a single bar
};
