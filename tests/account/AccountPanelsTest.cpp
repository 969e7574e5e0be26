// The screens around a player's account: profile, settings and reward codes.
#include "account/AccountUIPop.h"
#include "account/profile/InputUserNameUIPop.h"
#include "account/profile/PersonalProfilePop.h"
#include "account/settings/PrivacyPolicyUIPop.h"
#include "account/settings/SettingUIPop.h"
#include "account/settings/WebPages.h"
#include "economy/ItemSystem.h"
#include "engine/platform/Device.h"
#include "engine/ui/Screen.h"
#include "shell/GameSetting.h"
#include "tests/app/PanelsFixture.h"

class AccountPanelsTest : public PanelsTest {
protected:
    // Three avatars that differ in their monster: 2500 has none, 2501 needs 11101, which the
    // player owns, and 2504 needs 12009, which he doesn't. The tests below rest on these
    // differences.
    void FillMore() override {
        Fill("playerhead", {"ItemId", "IconId", "MonsterId", "OccupationId", "RarityId"},
             {{2500, "0_UserIcon", 0, 0, 0},
              {2504, "12009-120001_MonsterIcon", 12009, 120001, 1},
              {2501, "11101-111101_MonsterIcon", 11101, 111101, 2}});
        for (int look : {2500, 2501, 2504, 2601}) Fill("item", {"ItemId", "ItemType"}, {{look, 2}});
        Fill("playerheadframe", {"ItemId", "IconId"}, {{2601, "preset_HeadFrame"}});
        Fill("servergroup", {"Id", "CountryId"}, {{1, 840}});
        Fill("kivoserver", {"Id", "Groupid"}, {{1, 1}});
    }
    // What the server knows of the player, as at the next start.
    void LogInAgain() {
        // Logs in with what is stored for server 1, then fetches the items. Both answers are
        // awaited, so a test can look at User() right after.
        auto account = AccountSystem::StoredAccount(1).value();
        Await(System<AccountSystem>().SendLoginPacket(account.UserId, account.Password, 1, {}));
        Await(System<ItemSystem>().SendGetItemListPacket({}, false));
    }
};

// It is stored as any other, so only what it decrypts to shows that it is damaged.
TEST(StoredPassword, IsOnlyGivenWhenSomebodyCanHaveChosenIt) {
    StoredSettings::Open("");
    AccountSystem::SetPlayerPrefsPassword(1, "Pässwörter 小火龍");
    EXPECT_EQ(AccountSystem::TryGetPlayerPrefsPassword(1), "Pässwörter 小火龍");
    // One has a control character in it, the other begins with a byte that can't begin a UTF-8
    // text. Storing them succeeds; only reading them back throws.
    for (const char* nonsense : {"5f1\x02\x7c", "\xb7\x1e\xf0mn"}) {
        AccountSystem::SetPlayerPrefsPassword(1, nonsense);
        EXPECT_THROW(AccountSystem::TryGetPlayerPrefsPassword(1), FormatException) << nonsense;
    }
}

TEST_F(AccountPanelsTest, PoliciesAreReadInTheChosenLanguageAndAgreedToOnce) {
    std::vector<std::string> pages;
    // Collects the addresses instead of opening a browser. It has to be set before the first link
    // is tapped.
    SetWebPageOpener([&](const std::string& url) { pages.push_back(url); });
    WebPages::PolicySite = "https://example.com/policies/";
    Open<PrivacyPolicyUIPop>();
    Do("tap Pop_PrivacyPolicy/9603\n tap Pop_PrivacyPolicy/122\n tap _toggleGameService");
    // The opener refers to the local list, so it is taken away before that list ends.
    SetWebPageOpener({});
    EXPECT_EQ(pages, std::vector<std::string>{"https://example.com/policies/en/privacy.html"});
    // Only one of the two boxes is ticked so far, and that must not be enough to start. The button
    // can be tapped once the second is ticked too.
    EXPECT_NE(VisibleTree("Pop_PrivacyPolicy").find("_buttonStartGame (disabled)"), std::string::npos);
    Do("tap _togglePrivacyPolicy\n tap _buttonStartGame\n wait gone Pop_PrivacyPolicy");
    EXPECT_TRUE(PrivacyPolicyUIPop::Accepted());
}

TEST_F(AccountPanelsTest, OwnMonstersAreAvatarsThatLast) {
    LogInAgain();
    Open<PersonalProfilePop>();
    Do("tap ScrollCell_1\n tap Pop_PersonalProfile/frame/close\n"
       "tap Pop_MessageText/1120\n wait gone Pop_PersonalProfile");
    // The second login reads the player anew, so the avatar must come from what the server kept
    // and not from what the panel left in memory.
    LogInAgain();
    EXPECT_EQ(User().HeadMarkId, "11101-111101_MonsterIcon");
    EXPECT_TRUE(User().UserItem.Contains(2501));
    EXPECT_FALSE(User().UserItem.Contains(2504)) << "the monster isn't the player's";
}

TEST_F(AccountPanelsTest, AnAvatarThatIsNoLongerThereIsEveryonesOne) {
    User().HeadMarkId = "12001-120001_MonsterIcon";  // it has a picture, but no row
    auto pop = Open<PersonalProfilePop>();
    // The picture of row 2500, the avatar without a monster, is what the panel has to fall back
    // on.
    auto everyones = Await(ZVAddressable::LoadAssetAsync<Sprite>("0_UserIcon"));
    Do("wait 0.1");
    EXPECT_EQ(pop->Holder().FindNamed("_avatarImage")->Get<UIImage>()->GetSprite(), everyones);
}

TEST_F(AccountPanelsTest, HalfAnAccountMakesRoomForTheLinkedOne) {
    // Only the password goes, so the id for server 1 is still stored when the panel opens.
    // Choosing that server has to lead to the sign-in and remove the id as well.
    StoredSettings::Delete("User.Password.1");
    Open<AccountUIPop>();
    Do("tap Pop_AccountAndroid/_textServerName\n tap Pop_ServerSelect/SERVER_NAME_1\n"
       "wait gone Pop_ServerSelect\n tap Pop_AccountAndroid/50113\n wait Pop_SignIn");
    EXPECT_FALSE(AccountSystem::TryGetPlayerPrefsUserId(1));
}

TEST_F(AccountPanelsTest, HeadsShowWhatWasAskedForLast) {
    // A screen written out here with just the two images by the names that the test needs, so it
    // depends on no real panel.
    auto screen =
        BuildScreen("panel Slot_HeadIcon\n    image _avatarImage\n    image _frameImage", "test", "test");
    auto head = SceneObject::Clone(screen->Object()).Get<Slot_HeadIcon>();
    auto avatar = [&] { return head->Holder().FindNamed("_avatarImage")->Get<UIImage>()->GetSprite(); };
    auto star = Await(ZVAddressable::LoadAssetAsync<Sprite>("Icon_Star"));
    User().HeadMarkId = "11101-111101_MonsterIcon";
    int told = 0;
    // The load is begun but not awaited, so the star is set while the avatar may still be on its
    // way. When the load ends it must not replace the star, yet it still has to call back once,
    // with this very slot.
    Task<> loading = head->SetSlotAsync(User(), [&](Slot_HeadIcon& shown) { told += &shown == &*head; });
    head->SetAvatarImage(star);
    Await(loading);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(avatar(), star) << "it didn't have to be loaded";
    // With nothing asked for in between, the same call does show the player's avatar.
    Await(head->SetSlotAsync(User()));
    EXPECT_EQ(avatar(), Await(ZVAddressable::LoadAssetAsync<Sprite>(User().HeadMarkId)));
    // No picture has this name, so the error sprite takes its place.
    head->SetSlot("nobody");
    EXPECT_EQ(avatar(), application->ErrorSprite());
}

TEST_F(AccountPanelsTest, SettingsChangeAtOnceAndLast) {
    Open<SettingUIPop>();
    // Language 9604 is picked twice. The first time the list is closed by its frame, and the
    // setting still shows 10059601. The second time 9919 is tapped before closing, and only then
    // does it change to 10059604.
    Do("expect _astsLanguage 10059601\n tap _toggleVFX\n tap Pop_SettingAndroid/9919\n"
       "tap Pop_SwitchLanguage/9604\n tap Pop_SwitchLanguage/frame/close\n wait gone Pop_SwitchLanguage\n"
       "expect _astsLanguage 10059601\n tap Pop_SettingAndroid/9919\n tap Pop_SwitchLanguage/9604\n"
       "tap Pop_SwitchLanguage/9919\n tap Pop_SwitchLanguage/frame/close\n wait gone Pop_SwitchLanguage\n"
       "expect _astsLanguage 10059604\n tap Pop_SettingAndroid/frame/close\n wait gone Pop_SettingAndroid");
    // What is shown could live in the panel alone; these check that both choices were stored too.
    EXPECT_EQ(StoredSettings::GetInt("Setting.VFXSwitch"), 2);
    EXPECT_EQ(StoredSettings::GetInt("Setting.GameLanguage"), 4);
}

TEST_F(AccountPanelsTest, NamesAreRefusedWithAWord) {
    // An empty name is refused with message 60121 when it is confirmed. Letters are judged while
    // they are typed: AB brings no objection, while the space before C shows the refusal and is
    // left out, so the field holds ABC.
    Open<InputUserNameUIPop>()->Holder().GetInChildren<UIInput>()->SetText("");
    Do("tap Pop_InputUserName/9903\n wait Pop_MessageText/60121\n tap Pop_MessageText/9903\n"
       "wait gone Pop_MessageText\n tap _inputFieldEditText\n type AB\n wait gone _refusedText\n"
       "type \" C\"\n wait _refusedText\n expect _inputFieldEditText ABC");
}

TEST_F(AccountPanelsTest, LinkedServicesAreKnownAtAGlance) {
    // One service is linked and the others aren't, so one picture has to differ from the other
    // two, which look alike.
    User().GoogleBVerify = 1;
    auto pop = Open<SettingUIPop>();
    Do("wait 0.1");
    // Looks the slots up anew at each call; at() throws if the panel has fewer of them than
    // expected.
    auto picture = [&](int slot) {
        auto slots = pop->Holder().GetAll<Slot_Binding>();
        return slots.at(size_t(slot))->Holder().FindNamed("_imageState")->Get<UIImage>()->GetSprite();
    };
    // Missing pictures would be equal to each other as well, so they have to exist before they are
    // compared.
    EXPECT_TRUE(picture(0) && picture(1));
    EXPECT_NE(picture(0), picture(1));
    EXPECT_EQ(picture(1), picture(2));
}

TEST_F(AccountPanelsTest, FiveWrongCodesLockTheirEntry) {
    Open<SettingUIPop>();
    // The letter O is in no code; a code that the server doesn't know counts as well.
    const std::string wrong =
        "tap Pop_InputText/9903\n wait Pop_MessageText/10013\n tap Pop_MessageText/9903\n"
        "wait gone Pop_MessageText\n";
    // Nothing is typed yet, so the button that confirms has to be disabled.
    Do("tap Pop_SettingAndroid/1057\n wait Pop_InputText");
    EXPECT_NE(VisibleTree("Pop_InputText").find("_buttonConfirm (disabled)"), std::string::npos);
    // Four tries bring message 10013 and leave the entry open. The fifth, one letter shorter,
    // brings 10017 and closes it. Tapping 1057 again then shows 10017 instead of the entry.
    Do("tap _inputFieldEditText\n type OOOOOOOOOOOOOOOO\n" + wrong + wrong + wrong + wrong +
       "tap _inputFieldEditText\n key end\n key backspace\n tap Pop_InputText/9903\n"
       "wait Pop_MessageText/10017\n tap Pop_MessageText/9903\n wait gone Pop_InputText\n"
       "tap Pop_SettingAndroid/1057\n wait Pop_MessageText/10017");
    EXPECT_FALSE(application->Errors.empty());
    EXPECT_TRUE(GameSetting::LockNumberGet());
    // Takes the lock off again, so that it isn't left set when the test ends.
    GameSetting::SetLockNumberGet(false);
}

TEST_F(AccountPanelsTest, AccountsOfEarlierVersionsBelongToTheFirstServer) {
    // Read before anything is cleared, as it is what the moved account is compared with.
    std::string password = AccountSystem::StoredAccount(1)->Password;
    StoredSettings::Set("User.Id", "77");
    // Copies the stored form as it is, without decrypting it, so the moved account must come to
    // the same password.
    StoredSettings::Set("User.Password", StoredSettings::GetString("User.Password.1"));
    // With the account of server 1 gone, the id 77 and the password can only come from the old
    // keys.
    AccountSystem::ClearStoredAccount(1);
    AccountSystem::MoveLegacyAccount();
    EXPECT_EQ(AccountSystem::StoredAccount(1)->UserId, 77);
    EXPECT_EQ(AccountSystem::StoredAccount(1)->Password, password);
    // Both old keys have to be gone; if either were left, the condition would be true.
    EXPECT_FALSE(StoredSettings::Has("User.Id") || StoredSettings::Has("User.Password"));
}
