// The button of a skill that the player fires: it charges, shines when it is ready, and sparkles while its
// monster gets ready to use it.
#pragma once

#include "battle/fighters/KivoRoleObject.h"
#include "engine/ui/UISelectable.h"
#include "engine/world/ParticleEffect.h"
#include "framework/Names.h"

class UserMonsterDataModel;

class Slot_MonsterSkill : public Component {
    PANEL(Slot_MonsterSkill, Component, field(_imageMonsterIcon), field(_imageMonsterSkillCd),
          field(_imageMonsterHPBar), field(_imageMonsterSVBar), field(_animatorMonsterSkill),
          field(_colorSkillBlack), action(OnPlayMonsterSkill))

public:
    Task<> Follow(KivoRoleObject& fighter, const UserMonsterDataModel& monster);
    void HideReady() { _animatorMonsterSkill->SetActive(false); }

protected:
    void OnUpdate() override;

private:
    void OnPlayMonsterSkill();
    Task<> OnBeginPlayerSkillCompleted();
    void OnPlayerHpChanged();
    void OnPlayerSVChanged();
    void PlaySkillLoadedVFX(bool queued);
    void SetDataImageMonsterSkillCd();

    Ref<UIImage> _imageMonsterIcon, _imageMonsterSkillCd, _imageMonsterHPBar, _imageMonsterSVBar;
    Ref<SceneObject> _animatorMonsterSkill;
    Color _colorSkillBlack;  // over who has fallen
    Color _colorCharging;
    Ref<KivoRoleObject> _fighter;
    Ref<ParticleEffect> _loadedVFX;
};
