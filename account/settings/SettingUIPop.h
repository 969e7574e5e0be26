// The settings of the home page: besides those of every battle the language, the services that the account is
// linked to, help, support, reward codes and the monster book.
#pragma once

#include "account/SignIn.h"
#include "account/settings/SettingBaseUIPop.h"
#include "shell/AutoSwitchTextService.h"

class SettingUIPop : public SettingBaseUIPop {
    PANEL(SettingUIPop, SettingBaseUIPop, field(_astsLanguage), field(_astsMail), field(_imageFanPageIcon),
          field(BookRedDot), action(SwitchLanguage), action(CopyMail), action(OpenFanPage),
          action(OpenNumberGet), action(OpenHelper), action(OpenMonsterBookPop))

public:
    void ReceiveMessage(const ValueList& parameters) override;
    void OnUIFocus(bool isFocus) override;

protected:
    void InitializeUIPop() override;

private:
    void SwitchLanguage();
    void CopyMail();
    void OpenFanPage();
    void OpenNumberGet();
    void OpenHelper();
    void OpenMonsterBookPop();

    Ref<AutoSwitchTextService> _astsLanguage, _astsMail;
    Ref<UIImage> _imageFanPageIcon;
    Ref<SceneObject> BookRedDot;
};

// One sign-in service: whether the account is linked to it, and the button that does so.
class Slot_Binding : public Component {
    PANEL(Slot_Binding, Component, field(service), field(_textState), field(_imageState), field(_button),
          field(_tip), field(_spriteBinding), field(_spriteNotBinding), field(m_ColorBindingText),
          field(m_ColorNoBindingText), action(Bind))

protected:
    void OnStart() override;

private:
    void Show();
    Task<> Bind();

    SignInService service = SignInService::Google;
    Ref<AutoSwitchTextService> _textState;
    Ref<UIImage> _imageState;
    std::shared_ptr<Sprite> _spriteBinding, _spriteNotBinding;
    Color m_ColorBindingText, m_ColorNoBindingText;
    Ref<UIButton> _button;
    Ref<SceneObject> _tip;  // draws the eye while the account isn't linked
};
