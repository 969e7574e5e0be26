// One monster with all that belongs to it, and the ways in which it grows. It is one of the player's own:
//
//     UIManager::Instance()->OpenPopAsync<MonsterInfoUIPop>([=](MonsterInfoUIPop& pop) {
//         pop.ReceiveMessage({"MonsterData", monster, receiver});
//     });
//
// which tells the receiver ["UpdatePageMonster"] when it closes and the monster has changed, else
// ["Refresh"]; or an entry of the collection book, fully grown: ["MonsterDataByBook", monster id, occupation
// id, rarity id, ...]; or a monster to be won, the same way: ["MonsterDataByCachapon", ...].
#pragma once

#include "framework/ui/UIBase.h"
#include "monsters/MonsterSystem.h"
#include "monsters/detail/MonsterStage.h"
#include "monsters/detail/MonsterWidgets.h"
#include "monsters/detail/SkillWidgets.h"
#include "monsters/equipment/EquipmentWidgets.h"

class MonsterInfoUIPop : public UIPopBase {
    PANEL(MonsterInfoUIPop, UIPopBase, field(_stage), field(_textTitle), field(_imageRarityIcon),
          field(_imageArmsIcon), field(_textArms), field(_textAttackDistance), field(OccupationalNote),
          field(m_EvolveStars), field(_textBattlePower), field(_textLevel), field(_textHPNumber),
          field(_textHPAddNumber), field(_textATKNumber), field(_textATKAddNumber), field(_textDEFNumber),
          field(_textDEFAddNumber), field(_groupStrengthen), field(_imageStrengthen), field(_textStrengthen),
          field(_spritesStrengthen), field(_toggleLock), field(_buttonSkill), field(_textNoSkills),
          field(_equipment), field(NormalPage), field(BookPage), field(_levelUp), field(_transfer),
          field(_strengthen), field(_evolve), field(MonsterFeedLinkBtn), field(_buttonFavorLock),
          field(curFavor_Text), field(_buttonStrengthenList), field(_buttonRestitution),
          field(_buttonIntroduce), field(_textStory), field(ChestBtn), field(ChestImage), field(ChestClose),
          field(ChestOpen), field(RewardVFX), field(_groupTooStrong), optional(_groupFavorAndSkill),
          optional(_groupEquipment), optional(NormalPageText), optional(EquipPageText),
          optional(TogglePage_ON), optional(TogglePage_OFF), action(OnFavorAndSkillSwitch),
          action(OnEquipmentSwitch), action(Close), action(OnButtonLevelUpClick), action(OnTransfer),
          action(OpenStrengthenUIPop), action(OpenMonsterEvolvePop), action(OpenMonsterFeedPop),
          action(OpenStrengthenListUIPop), action(OpenMonsterDataListPop), action(OpenRestitutionUIPop),
          action(OnMagnifierClick), action(OpenMonsterIntroduce), action(OpenOccupationChest),
          action(PlayLevelUpVFX))

public:
    using Monster = MonsterSystem::Monster;
    using Receiver = std::function<void(const ValueList&)>;

    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

protected:
    void Initialize() override;
    void OnEnable() override;
    void OnDisable() override;
    bool OnQuit() override;
    void Close() override { OnMonsterPageClose(); }

private:
    void ShowBookEntry(int monsterId, int occupationId, int rarityId, bool hasChest);
    void ShowChest(int status);
    void UpdateMonsterData(bool bUpdateModel);
    void MonsterDataSet(bool bUpdateModel);
    void SetData_BasicValue();
    void SetData_StrengthenCount();
    void SetTextAttackDistance();
    void SetData_SkillButton();
    void SetBookSkills();
    void SetSuitEffect();
    void SetData_Button();
    void SetButtonStrengthen();
    void SetButtonFavor();
    void OnFavorAndSkillSwitch(bool isOn) { ShowPage(isOn); }
    void OnEquipmentSwitch(bool isOn) { ShowPage(!isOn); }
    void ShowPage(bool skills);

    void OnMonsterIsDirty(const Monster& monster);
    void PlayLevelUpVFX();  // clips may too
    Task<> OnMonsterPageClose();
    void OnButtonLevelUpClick();
    void OnTransfer();
    Task<> TransferByChance();
    void ShowNewSelf(int formerOccupation);
    void ConvertOccupation();
    void OpenStrengthenUIPop();
    void OpenMonsterEvolvePop();
    void OpenMonsterFeedPop();
    void OpenStrengthenListUIPop();
    void OpenMonsterDataListPop();
    void OpenRestitutionUIPop();
    void OnMagnifierClick();
    void OpenMonsterIntroduce();
    void OpenOccupationChest();

    Ref<MonsterStage> _stage;
    Ref<UIText> _textTitle, _textArms, _textAttackDistance, OccupationalNote, _textNoSkills, _textBattlePower,
        _textLevel, _textHPNumber, _textHPAddNumber, _textATKNumber, _textATKAddNumber, _textDEFNumber,
        _textDEFAddNumber, _textStrengthen, curFavor_Text, _textStory;
    Ref<UIImage> _imageRarityIcon, _imageArmsIcon, _imageStrengthen, ChestImage;
    std::vector<std::shared_ptr<Sprite>> _spritesStrengthen;  // for few, many and most steps
    std::shared_ptr<Sprite> ChestClose, ChestOpen;
    Ref<Group_EvolveStar> m_EvolveStars;
    Ref<ZVToggle> _toggleLock;  // on: not locked
    std::vector<Ref<Slot_newSkill>> _buttonSkill;
    Ref<Group_MonsterEquipment> _equipment;
    Ref<AudioButton> MonsterFeedLinkBtn, _buttonStrengthenList, _buttonRestitution, _buttonIntroduce,
        ChestBtn;
    Ref<SceneObject> _groupStrengthen, _buttonFavorLock, RewardVFX;
    Ref<SceneObject> _groupTooStrong;       // the current team, for its stage's bonus
    Ref<SceneObject> NormalPage, BookPage;  // what only the player's own monsters have, and only entries
    // Screens without room for both show one of them, and light its name.
    Ref<SceneObject> _groupFavorAndSkill, _groupEquipment;
    Ref<UIText> NormalPageText, EquipPageText;
    Color TogglePage_ON, TogglePage_OFF;
    Ref<Slot_Growth> _levelUp, _transfer, _strengthen, _evolve;

    Monster _monsterData;  // a copy
    Receiver _receiveMessage;
    bool defaultMyFavourite = false;  // whether it was locked
    bool _isDirty = false;            // it has grown since the popup was opened
    bool _isOwned = false, _isClosing = false;
    std::string _suitEffect;  // the key of the one that plays
};
