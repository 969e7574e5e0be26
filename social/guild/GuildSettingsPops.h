// Where guilds are founded and changed, and where their leaders leave a message for all.
#pragma once

#include "engine/ui/UIInput.h"
#include "engine/ui/UISlider.h"
#include "shell/MessagePops.h"
#include "social/guild/GuildSystem.h"
#include "social/guild/GuildWidgets.h"

// What something takes.
class Slot_ConsumeItem : public Component {
    PANEL(Slot_ConsumeItem, Component, field(itemImage), field(quantityText))

public:
    void SetSlot(int itemId, int quantity);

private:
    Ref<UIImage> itemImage;
    Ref<UIText> quantityText;
};

enum class GuildSettingsUIPopType { Create, Edit };

// One form serves both founding a guild and changing one; currentPopType tells the two apart. The
// stage is read back from the slider itself, while the chosen head, join type and position type
// have fields of their own beside the widgets.
class GuildSettingsUIPop : public MessagePopBase {
    PANEL(GuildSettingsUIPop, MessagePopBase, field(titleText), field(headIconSlot), field(nameInput),
          field(nameTip), field(editTip), field(introduceInput), field(joinText), field(positionText),
          field(stageText), field(stageSlider), field(lowerButton), field(raiseButton), field(consumeSlot),
          field(disbandButton), field(confirmButton), field(confirmText), action(ChooseHead),
          action(ChooseJoin), action(ChoosePosition), action(LowerStage), action(RaiseStage),
          action(OnPropertyChanged), action(Confirm), action(Disband), action(Close))

public:
    static void Open(GuildSettingsUIPopType type);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void OnStart() override;
    void Close() override;

private:
    void ShowSettings();
    void SetClaimStage(int stage);
    void OnPropertyChanged();
    bool HasChanged() const;
    GuildDataModel Chosen() const;
    void ChooseHead();
    void ChooseJoin();
    void ChoosePosition();
    // Steps from the slider's present value, cut to a whole number: at 12 this asks SetClaimStage
    // for 11, and RaiseStage for 13. Neither applies a bound of its own.
    void LowerStage() { SetClaimStage(int(stageSlider->Value()) - 1); }
    void RaiseStage() { SetClaimStage(int(stageSlider->Value()) + 1); }
    void Confirm();
    void AskAndCreate();
    Task<> Create();
    Task<> Save(bool andClose);
    void Disband();
    Task<> DisbandNow();
    void Reject();

    Ref<UIText> titleText, joinText, positionText, stageText, confirmText;
    Ref<SceneObject> nameTip, editTip;
    Ref<Slot_GuildHeadIcon> headIconSlot;
    Ref<UIInput> nameInput, introduceInput;
    Ref<UISlider> stageSlider;
    Ref<Slot_ConsumeItem> consumeSlot;
    Ref<UIButton> lowerButton, raiseButton, disbandButton, confirmButton;
    // A pop whose type has not been set counts as founding.
    GuildSettingsUIPopType currentPopType = GuildSettingsUIPopType::Create;
    GuildDataModel savedGuild;
    int headIconId = 0;
    GuildJoinType joinType = GuildJoinType::Free;
    GuildPositionType positionType = GuildPositionType::None;
};

class GuildRoleTalkEditUIPop : public MessagePopBase {
    PANEL(GuildRoleTalkEditUIPop, MessagePopBase, field(roleTalkInput), field(saveButton),
          action(OnPropertyChanged), action(SaveAndClose), action(Close))

protected:
    void Initialize() override;
    // The input takes the focus at once, so that the leader can type without tapping it first.
    void OnStart() override { roleTalkInput->ActivateInputField(); }
    void Close() override;

private:
    // Saving is possible only while the text differs from savedTalk. Typing the old text back
    // turns the button off again, and a single added space counts as a change, for the comparison
    // is exact.
    void OnPropertyChanged() { saveButton->SetInteractable(roleTalkInput->Text() != savedTalk); }
    Task<> SaveAndClose();

    Ref<UIInput> roleTalkInput;
    Ref<UIButton> saveButton;
    // The text that OnPropertyChanged compares with; if it did not match what is held, the button
    // would mislead.
    std::string savedTalk;
};
