#include "monsters/detail/MonsterFeedPop.h"

#include "economy/ItemSystem.h"
#include "economy/items/ItemWidgets.h"
#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "framework/ui/UIManager.h"
#include "monsters/ModelKey.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"
#include "shell/Services.h"
#include "social/mail/MailSystem.h"

void Slot_MonsterFeedItem::SetFeedItem(int itemId, int owned, int exp, bool isFavorite, bool isDouble,
                                       bool isHungry) {
    ShowItemIcon(icon, itemId);
    count->SetText(std::to_string(owned));
    count->SetColor(owned > 0 ? Color() : Color::Hex(0xFF9C84FF));
    value->SetText(Format("+{0}", exp));
    favorite->SetActive(isFavorite);
    DoubleScale->SetActive(isDouble);
    tgSlot->SetInteractable(owned > 0 && isHungry);
}

Task<> MonsterFeedPop::Open(int sequenceId) { co_await OpenWith<MonsterFeedPop>({sequenceId}); }

void MonsterFeedPop::Initialize() {
    for (size_t i = 0; i < FeedItems.size(); ++i)
        FeedItems[i]->tgSlot->onValueChanged.Add([=, this](bool isOn) { Select(i, isOn); });
    btnAddFavorValue->onClick.Add(this, &MonsterFeedPop::AddFavorExpbyClick);
    btnAddFavorValue->onLongPress.Add(this, &MonsterFeedPop::AddFavorExpbyPress);
    btnAddFavorValue->onLongPressUp.Add(this, &MonsterFeedPop::PressEndEvent);
    btnAddFavorValue->onExit.Add(this, &MonsterFeedPop::PressEndEvent);
}

void MonsterFeedPop::ReceiveMessage(const ValueList& parameters) {
    selMonsterData = System<MonsterSystem>()->GetMonsterBySequenceId(parameters.at(0).As<int>());
    if (!selMonsterData) return;
    _stage->Show(ModelKey(*selMonsterData));
    SetPop();
}

// ---------------------------------------------------------------- display

void MonsterFeedPop::SetPop() {
    const UserMonsterDataModel& monster = *selMonsterData;
    int level = std::max(1, monster.FavorabilityLevel);
    favordata = SelectFavorabilityExp(monster.MonsterId, monster.RarityId, level);
    if (favordata && level >= favordata->MaxLevel) favordata = nullptr;
    _now = {monster.FavorabilityExp, 0};
    DoubleTip->SetActive(favordata && favordata->IsTeatime(GameSetting::CurrentTime()));
    ShowFavour();
}

void MonsterFeedPop::ShowFavour() {
    constexpr int kFondness = 1289;
    int level = std::max(1, selMonsterData->FavorabilityLevel);
    FavorLV->SetText(Text(kFondness) + (favordata ? std::to_string(level) : "MAX"));
    FavorRateStr->SetText(favordata ? Format("{0}/{1}", _now.exp, favordata->LevelExp) : "MAX");
    FavorRatePic->SetFillAmount(favordata ? float(_now.exp) / float(std::max(1, favordata->LevelExp)) : 1);
    if (favordata) FeedItemDatas = favordata->Treats(GameSetting::CurrentTime());
    for (size_t i = 0; i < FeedItems.size() && i < FeedItemDatas.size(); ++i) {
        const auto& [itemId, exp] = FeedItemDatas[i];
        int owned = System<ItemSystem>()->GetOwnItemCount(itemId) - (int(i) == SelIndex ? _now.fed : 0);
        FeedItems[i]->SetFeedItem(itemId, owned, exp, favordata && itemId == favordata->FavorabilityItemId,
                                  DoubleTip->ActiveSelf(), bool(favordata));
    }
    btnAddFavorValue->SetInteractable(favordata && SelIndex >= 0);
}

void MonsterFeedPop::Select(size_t treat, bool isOn) {
    if (isOn) SelIndex = int(treat);
    btnAddFavorValue->SetInteractable(favordata && SelIndex >= 0);
}

// ---------------------------------------------------------------- treats

// False when it is full, or when there is no such treat left. What is beyond the level would be lost.
bool MonsterFeedPop::FeedOne() {
    if (!favordata || SelIndex < 0 || _isSending) return false;
    auto [itemId, exp] = FeedItemDatas.at(size_t(SelIndex));  // showing them makes them anew
    if (_now.exp >= favordata->LevelExp || System<ItemSystem>()->GetOwnItemCount(itemId) <= _now.fed)
        return false;
    _now = {std::min(_now.exp + exp, favordata->LevelExp), _now.fed + 1};
    ShowFavour();
    PlayFed(exp);
    return true;
}

// Hearts, and above them what the treat has given.
void MonsterFeedPop::PlayFed(int exp) {
    constexpr float kRise = 120, kSeconds = 0.9f;
    _stage->Play("Happy_s");
    _stage->PlayEffect("Fx_Hearts");
    VFXFeed->SetText(Format("+{0}", exp));
    Tween::Cancel(VFXFeed->Holder());
    auto rise = [text = VFXFeed](float part) {
        UIRect::Ensure(text->Holder()).SetAnchoredPosition({0, part * kRise});
        text->SetAlpha(1 - part * part);
    };
    Tween::Value(VFXFeed->Holder(), 0, 1, kSeconds, rise, {.ease = Ease::OutQuad});
}

void MonsterFeedPop::AddFavorExpbyClick() {
    if (FeedOne()) PressEndEvent();
}
void MonsterFeedPop::AddFavorExpbyPress() {
    if (!FeedOne() || _now.exp >= favordata->LevelExp) PressEndEvent();
}

void MonsterFeedPop::PressEndEvent() {
    if (_now.fed > 0 && !_isSending) Send(_now.fed);
}

void MonsterFeedPop::Close() {
    PressEndEvent();
    CloseThen({});
}

// The treats are gone once the server has given them, whatever has become of this popup.
Task<> MonsterFeedPop::Send(int count) {
    _isSending = true;
    std::shared_ptr<ZVRR_FavorabilityEvlove> eaten;
    int itemId = FeedItemDatas.at(size_t(SelIndex)).first;
    co_await System<MonsterSystem>()->SendMonsterFavorUp(
        selMonsterData->SequenceId, itemId, count,
        [&eaten, itemId, count](int errorCode, const auto& answer) {
            if (errorCode != 0) return;
            eaten = answer;
            System<ItemSystem>()->ModifyUserItem(itemId, count, QuantityChange::Less);
            if (answer->_HaveReward == 1) System<MailSystem>()->SendMailGetListPacket({});
        });
    if (!Alive()) co_return;
    _isSending = false;
    SetPop();
    if (eaten && eaten->_FavorabilityExp == 0) ShowLevel(*eaten);
}

void MonsterFeedPop::ShowLevel(const ZVRR_FavorabilityEvlove& answer) {
    constexpr int kLikesYouMore = 1263, kLevelNow = 60253, kMailTitle = 1291, kRewardInMail = 1292,
                  kBestFriends = 60254, kNoFurther = 60255;
    _stage->Play("Happy");
    _stage->PlayEffect("Fx_LevelUp");
    Notices notices;
    if (answer._HaveReward == 1)
        notices.emplace_back(kMailTitle, Text(kRewardInMail));
    else if (favordata)
        notices.emplace_back(kLikesYouMore, Format(Text(kLevelNow), answer._FavorabilityLevel));
    if (!favordata) notices.emplace_back(kBestFriends, Text(kNoFurther));
    Tell(notices, !favordata);
}

// One after the other, so that each can be read.
void MonsterFeedPop::Tell(Notices notices, bool isHighest) {
    constexpr int kConfirm = 9903;
    if (notices.empty()) return isHighest ? Close() : void();
    auto [title, content] = notices.front();
    notices.erase(notices.begin());
    GameApplication::Instance()->OpenMessageText1Pop(content, Text(title), Text(kConfirm), false,
                                                     [self = Ref<MonsterFeedPop>(this), notices, isHighest] {
                                                         if (self) self->Tell(notices, isHighest);
                                                     });
}

COMPONENTS(Slot_MonsterFeedItem, MonsterFeedPop)
