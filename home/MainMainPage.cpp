#include "home/MainMainPage.h"

#include "app/GameSetting.h"
#include "app/Notice.h"
#include "app/Services.h"
#include "app/profile/InputUserNameUIPop.h"
#include "app/profile/PersonalProfilePop.h"
#include "app/settings/SettingUIPop.h"
#include "engine/core/Format.h"
#include "engine/ui/UICanvas.h"
#include "framework/content/ZVAddressable.h"
#include "framework/ui/UIManager.h"
#include "home/MainSceneManager.h"

static constexpr int kStage = 50122, kPower = 50123;

void MainMainPage::OnEnable() {
    UIPageBase::OnEnable();
    for (auto* currency : {&User().OwnMoney, &User().OwnDiamond, &User().OwnRedDiamond})
        currency->Changed.Add(this, &MainMainPage::Refresh);
    GameSetting::ChangeLanguaged().Add(this, &MainMainPage::Refresh);
    GameApplication::Instance()->SwitchMainMusic("10002_Home", true);
}

void MainMainPage::OnDisable() {
    for (auto* currency : {&User().OwnMoney, &User().OwnDiamond, &User().OwnRedDiamond})
        currency->Changed.Remove(this, &MainMainPage::Refresh);
    GameSetting::ChangeLanguaged().Remove(this, &MainMainPage::Refresh);
    UIPageBase::OnDisable();
}

// Other messages say what a battle or another scene left to open here; that comes with the feature it belongs to.
void MainMainPage::ReceiveMessage(const ValueList& parameters) {
    if (parameters.at(0).As<std::string>() != "UICamera") return;
    bool wide = parameters.at(2).As<UIManager::MatchMode>() == UIManager::MatchMode::Height;
    Holder().Get<UICanvas>()->SetMatch(wide ? 1.0f : 0.0f);
}

void MainMainPage::OnUIFocus(bool isFocus) {
    if (!isFocus) return;
    if (auto scene = MainSceneManager::Instance()) scene->SceneMainCamera()->SetEnabled(true);
    Refresh();
    CheckUserEditName();
}

void MainMainPage::CheckUserEditName() {
    if (User().UserNameEdit == 0) UIManager::Instance()->OpenPopAsync<InputUserNameUIPop>();
}

void MainMainPage::Refresh() {
    const UserDataModel& user = User();
    _userName->SetText(user.UserName);
    _stageText->SetText(Format(Text(kStage), user.GameStage()));
    _moneyText->SetText(Format("{0:#,##0}", user.OwnMoney.Get()));
    _diamondText->SetText(Format("{0:#,##0}", user.OwnDiamond.Get()));
    _redDiamondText->SetText(Format("{0:#,##0}", user.OwnRedDiamond.Get()));
    _powerText->SetText(Format(Text(kPower), Format("{0:#,##0}", User().GetBattlePower(user.NowTeamId))));
    [](Ref<UIImage> icon, std::string key) -> Task<> {
        auto picture =
            co_await ZVAddressable::LoadAssetAsync<Sprite>(key, GameApplication::Instance()->ErrorSprite());
        if (icon) icon->SetSprite(picture);
    }(_userIcon, user.HeadMarkId.empty() ? "0_UserIcon" : user.HeadMarkId);
}

void MainMainPage::OpenProfile() { UIManager::Instance()->OpenPopAsync<PersonalProfilePop>(); }
void MainMainPage::OpenSetting() { UIManager::Instance()->OpenPopAsync<SettingUIPop>(); }
void MainMainPage::ShowLocked() { ::ShowLocked(); }
