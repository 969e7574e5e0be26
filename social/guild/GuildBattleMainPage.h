// The page before the fight against a guild's giant: how much of its life is left, and which giants have
// fallen.
#pragma once

#include "battle/screens/BattleMainPageBase.h"
#include "social/guild/GuildWidgets.h"

class GuildBattleMainPage : public BattleMainPageBase {
    PANEL(GuildBattleMainPage, BattleMainPageBase, field(_groupGuildBoss), field(_slotGuildBossHeads),
          field(_imageGuildBossArms), field(_imageGuildBossHpBar), field(_textGuildHpNumber),
          field(_textPercentageNumber))

public:
    void OnUIFocus(bool isFocus) override;

protected:
    void InitializeMainPage() override;
    void SetDetaBattleInfo() override;
    void OpenBeginBattleLayoutPage() override;

private:
    void SetGuildBossHpBar();

    Ref<SceneObject> _groupGuildBoss;
    std::vector<Ref<Slot_GuildBossHead>> _slotGuildBossHeads;
    Ref<UIImage> _imageGuildBossArms, _imageGuildBossHpBar;
    Ref<UIText> _textGuildHpNumber, _textPercentageNumber;
};
