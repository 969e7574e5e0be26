/*
 * Feeds treats to one monster and shows the result before the server has confirmed it.
 * ReceiveMessage picks the monster, ResetPopUI and SetPop load its record, and ShowFavour draws
 * from favordata, FeedItemDatas and _now. Taps and long presses run FeedOne, which adds to _now;
 * PressEndEvent hands the count to Send, which makes one packet of it and then reloads the record
 * through SetPop. While _isSending is set, nothing more can be fed. An empty favordata means that
 * the monster can't like its keeper any more.
 */
#include "monsters/detail/MonsterFeedPop.h"

#include "data/MonsterKeys.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemWidgets.h"
#include "engine/core/Format.h"
#include "engine/platform/StoredSettings.h"
#include "framework/ui/UIManager.h"
#include "monsters/MonsterSelectPop.h"
#include "shell/GameSetting.h"
#include "shell/Notice.h"
#include "shell/Services.h"
#include "social/mail/MailSystem.h"

Task<> FeedItemBase::ShowItem(int itemId, int owned, int exp, bool isFavorite, bool isDouble) {
    count->SetText(std::to_string(owned));
    count->SetColor(owned > 0 ? Color() : Color::Hex(0xFF9C84FF));
    value->SetText(Format("+{0}", exp));
    favorite->SetActive(isFavorite);
    DoubleScale->SetActive(isDouble);
    return ShowItemIcon(icon, itemId);
}

void Slot_MonsterFeedItem::SetFeedItem(int itemId, int owned, int exp, bool isFavorite, bool isDouble,
                                       bool isHungry) {
    ShowItem(itemId, owned, exp, isFavorite, isDouble);
    // A treat can't be chosen when none is owned, nor when the monster has no level left to reach.
    tgSlot->SetInteractable(owned > 0 && isHungry);
}

Task<> Slot_FeedItem::SetFeedItem(int itemId, int exp, bool isFavorite, bool isDouble) {
    int owned = System<ItemSystem>()->GetOwnItemCount(itemId);
    btnSlot->SetInteractable(owned > 0);
    return ShowItem(itemId, owned, exp, isFavorite, isDouble);
}

// Types of monsters. Partners are fed where they are looked at.
static constexpr int kWild = 1, kPartner = 2;

Task<> MonsterFeedPop::Open(int sequenceId, int treat) {
    co_await OpenWith<MonsterFeedPop>({sequenceId, treat});
}

void MonsterFeedPop::Initialize() {
    for (size_t i = 0; i < FeedItems.size(); ++i)
        FeedItems[i]->tgSlot->onValueChanged.Add([=, this](bool isOn) { Select(i, isOn); });
    btnAddFavorValue->onClick.Add(this, &MonsterFeedPop::AddFavorExpbyClick);
    btnAddFavorValue->onLongPress.Add(this, &MonsterFeedPop::AddFavorExpbyPress);
    btnAddFavorValue->onLongPressUp.Add(this, &MonsterFeedPop::PressEndEvent);
    btnAddFavorValue->onExit.Add(this, &MonsterFeedPop::PressEndEvent);
    Repeat(this, &MonsterFeedPop::FollowTeatime, 1, 1);
}

void MonsterFeedPop::ReceiveMessage(const ValueList& parameters) {
    int sequenceId = parameters.at(0).As<int>();
    GroupQuickSelect->SetActive(sequenceId == 0);
    auto monsters = System<MonsterSystem>()->GetUserMonsters();
    auto monster = std::ranges::find_if(monsters, [=](const auto& m) {
        // Without an id the first wild monster in the list is taken.
        return sequenceId ? m->SequenceId == sequenceId : m->MonsterData.MonsterType == kWild;
    });
    if (monster == monsters.end()) return CloseThen({});
    // Must come before the search below, as it fills FeedItemDatas.
    ResetPopUI(*monster);
    auto treat = std::ranges::find(FeedItemDatas, parameters.at(1).As<int>(), &std::pair<int, int>::first);
    size_t place = size_t(treat - FeedItemDatas.begin());
    if (place < FeedItems.size() && FeedItems[place]->tgSlot->Interactable())
        FeedItems[place]->tgSlot->SetIsOn(true);
}

// ---------------------------------------------------------------- whom

void MonsterFeedPop::ResetPopUI(MonsterSystem::Monster monster) {
    selMonsterData = std::move(monster);
    FeedItems.at(0)->tgSlot->Group()->SetAllTogglesOff();
    _stage->Show(ModelKey(*selMonsterData));
    ShowQuickLinks();
    SetPop();
}

// Places count from 0 and keys from 1: for user 42 the first place is 42QL1.
static std::string QuickLinkKey(size_t place) { return Format("{0}QL{1}", User().Id, place + 1); }

// Whoever has left since is passed over.
void MonsterFeedPop::ShowQuickLinks() {
    QlinkIDs.clear();
    for (auto& cell : SpeedLinkMonster) cell->SetActive(false);
    for (size_t i = 0; i < SpeedLinkMonster.size(); ++i) {
        auto monster =
            System<MonsterSystem>()->GetMonsterBySequenceId(StoredSettings::GetInt(QuickLinkKey(i)));
        if (!monster) continue;
        // The ids found so far give the next free cell, so no gaps appear: when the second of
        // three has left, the third moves into its cell.
        auto& cell = SpeedLinkMonster[QlinkIDs.size()];
        cell->SetActive(true);
        cell->SetScrollCell(*monster, monster->InBattleTeam());
        QlinkIDs.push_back(monster->SequenceId);
    }
}

void MonsterFeedPop::RememberFed(int sequenceId) {
    // One that is already remembered keeps its place and isn't moved to the end.
    if (std::ranges::count(QlinkIDs, sequenceId)) return;
    QlinkIDs.push_back(sequenceId);
    // The oldest goes first: with three cells, 5 7 9 and then 4 become 7 9 4.
    if (QlinkIDs.size() > SpeedLinkMonster.size()) QlinkIDs.erase(QlinkIDs.begin());
    // Writes each place anew, since removing the oldest shifts the others; 0 marks an empty one.
    for (size_t i = 0; i < SpeedLinkMonster.size(); ++i)
        StoredSettings::Set(QuickLinkKey(i), i < QlinkIDs.size() ? QlinkIDs[i] : 0);
}

void MonsterFeedPop::QuickLink(int place) {
    // Places count from 1 here.
    if (place > int(QlinkIDs.size())) return;
    if (auto monster = System<MonsterSystem>()->GetMonsterBySequenceId(QlinkIDs[size_t(place - 1)]))
        ResetPopUI(monster);
}

// Those that can't like their keeper any more come last.
void MonsterFeedPop::OpenSelectList() {
    constexpr int kChoose = 1260;
    auto monsters = System<MonsterSystem>()->GetUserMonsters();
    std::erase_if(monsters, [](const auto& m) { return m->MonsterData.MonsterType == kPartner; });
    std::ranges::stable_sort(monsters, std::greater(), [](const auto& m) {
        bool isHungry = m->FavorabilityLevel < m->FavorabilityLevelMax;
        // Compared from left to right, greater first: a hungry one in the team at level 2 comes
        // before a hungry one outside it at level 5. The favour level is left out for those that
        // are full, so rarity, star and level decide among them.
        return std::tuple(isHungry, m->InBattleTeam(), isHungry ? m->FavorabilityLevel : 0, m->RarityId,
                          m->Star, m->Level);
    });
    MonsterSelectPop::Open({.title = Text(kChoose),
                            .monsters = std::move(monsters),
                            .chosen =
                                [self = Ref<MonsterFeedPop>(this)](int sequenceId) {
                                    // The list may outlast this popup, in which case the choice is
                                    // dropped.
                                    if (self) self->SelectMonster(sequenceId);
                                },
                            .type = MonsterSelectPop::Enum_MonsterSelectType::Favor});
}

void MonsterFeedPop::SelectMonster(int sequenceId) {
    auto monster = System<MonsterSystem>()->GetMonsterBySequenceId(sequenceId);
    if (!monster) return Close();
    // The monster that is being left is remembered, not the new one; it must happen before
    // ResetPopUI replaces it and reads the stored places.
    if (monster != selMonsterData) RememberFed(selMonsterData->SequenceId);
    ResetPopUI(monster);
}

// ---------------------------------------------------------------- display

void MonsterFeedPop::SetPop() {
    const UserMonsterDataModel& monster = *selMonsterData;
    // A record at level 0 is treated as level 1, here and in ShowFavour.
    int level = std::max(1, monster.FavorabilityLevel);
    favordata = SelectFavorabilityExp(monster.MonsterId, monster.RarityId, level);
    // At the highest level the row is dropped; the rest of the class takes its absence for "full".
    if (favordata && level >= favordata->MaxLevel) favordata = nullptr;
    // Starts again from the record, which throws away what was shown ahead of it.
    _now = {monster.FavorabilityExp, 0};
    ShowFavour();
}

static bool IsTeatime(const RowOf<FavorabilityExpDataModel>& row) {
    return row && row->IsTeatime(GameSetting::CurrentTime());
}

// It may begin or end meanwhile. The server reckons with the time when it hears of the treats.
void MonsterFeedPop::FollowTeatime() {
    // DoubleTip's state serves as the memory of what was last shown, so work is done just when
    // teatime begins or ends.
    if (!selMonsterData || IsTeatime(favordata) == DoubleTip->ActiveSelf()) return;
    // What was fed so far goes out before ShowFavour renews the list of treats.
    PressEndEvent();
    ShowFavour();
}

void MonsterFeedPop::ShowFavour() {
    constexpr int kFondness = 1289;
    int level = std::max(1, selMonsterData->FavorabilityLevel);
    DoubleTip->SetActive(IsTeatime(favordata));
    FavorLV->SetText(Text(kFondness) + (favordata ? std::to_string(level) : "MAX"));
    FavorRateStr->SetText(favordata ? Format("{0}/{1}", _now.exp, favordata->LevelExp) : "MAX");
    // The floor of 1 keeps a LevelExp of 0 from dividing by zero.
    FavorRatePic->SetFillAmount(favordata ? float(_now.exp) / float(std::max(1, favordata->LevelExp)) : 1);
    // Without a row the former treats stay listed, but SetFeedItem locks them.
    if (favordata) FeedItemDatas = favordata->Treats(GameSetting::CurrentTime());
    for (size_t i = 0; i < FeedItems.size() && i < FeedItemDatas.size(); ++i) {
        const auto& [itemId, exp] = FeedItemDatas[i];
        // The item system hears of the treats with the server's answer, so those given meanwhile
        // are taken off here: 10 owned and 3 fed show 7.
        int owned = System<ItemSystem>()->GetOwnItemCount(itemId) - (int(i) == SelIndex ? _now.fed : 0);
        FeedItems[i]->SetFeedItem(itemId, owned, exp, favordata && itemId == favordata->FavorabilityItemId,
                                  DoubleTip->ActiveSelf(), bool(favordata));
    }
    btnAddFavorValue->SetInteractable(favordata && SelIndex >= 0);
}

void MonsterFeedPop::Select(size_t treat, bool isOn) {
    // Switching from treat 0 to 2 can report the new one first. The late "off" of 0 then doesn't
    // match SelIndex and is ignored, so 2 stays chosen.
    if (isOn || SelIndex == int(treat)) SelIndex = isOn ? int(treat) : -1;
    btnAddFavorValue->SetInteractable(favordata && SelIndex >= 0);
}

// ---------------------------------------------------------------- treats

// False when it is full, or when there is no such treat left. What is beyond the level would be lost.
bool MonsterFeedPop::FeedOne() {
    if (!favordata || SelIndex < 0 || _isSending) return false;
    auto [itemId, exp] = FeedItemDatas.at(size_t(SelIndex));  // showing them makes them anew
    // The owned count still includes those in _now.fed: with 3 owned, the third may be given but
    // not a fourth.
    if (_now.exp >= favordata->LevelExp || System<ItemSystem>()->GetOwnItemCount(itemId) <= _now.fed)
        return false;
    // Stops at the level's end: 90 of 100 and a treat worth 25 give 100, and the treat still
    // counts as fed.
    _now = {std::min(_now.exp + exp, favordata->LevelExp), _now.fed + 1};
    ShowFavour();
    PlayFed(exp);
    return true;
}

// The treat hops to the monster; there are hearts, and above them what it has given.
void MonsterFeedPop::PlayFed(int exp) {
    _stage->Play("Happy_s");
    _stage->PlayEffect("Fx_Hearts");
    _vfx100050->SetVFXContent(FeedItemDatas.at(size_t(SelIndex)).first);
    ::PlayFed(VFXFeed, exp);
}

void MonsterFeedPop::AddFavorExpbyClick() {
    // A tap is sent at once, with a count of 1.
    if (FeedOne()) PressEndEvent();
}
void MonsterFeedPop::AddFavorExpbyPress() {
    // While the button is held nothing is sent until feeding fails or the level is full. The order
    // matters: FeedOne fails without favordata, so it isn't read then.
    if (!FeedOne() || _now.exp >= favordata->LevelExp) PressEndEvent();
}

Task<> MonsterFeedPop::PressEndEvent() {
    // With nothing fed or a packet under way this does nothing, so letting go and leaving the
    // button may both call it.
    if (_now.fed > 0 && !_isSending) co_await Send(_now.fed);
}

void MonsterFeedPop::Close() {
    PressEndEvent();
    CloseThen({});
}

// The treats are gone once the server has given them, whatever has become of this popup.
Task<> MonsterFeedPop::Send(int count) {
    _isSending = true;
    std::shared_ptr<ZVRR_FavorabilityEvlove> eaten;
    // Taken before the wait, as the player may choose another treat meanwhile.
    int itemId = FeedItemDatas.at(size_t(SelIndex)).first;
    co_await System<MonsterSystem>()->SendMonsterFavorUp(
        selMonsterData->SequenceId, itemId, count,
        [&eaten, itemId, count](int errorCode, const auto& answer) {
            // On failure nothing is taken from the player, and eaten stays empty.
            if (errorCode != 0) return;
            eaten = answer;
            // Done in the answer and not after the wait, so that it happens even when the popup
            // has gone.
            System<ItemSystem>()->ModifyUserItem(itemId, count, QuantityChange::Less);
            if (answer->_HaveReward == 1) System<MailSystem>()->SendMailGetListPacket({});
        });
    // Past the wait, members may be touched only if the popup still lives.
    if (!Alive()) co_return;
    _isSending = false;
    // Runs after a failure too, which brings the display back to the record.
    SetPop();
    // Exp of 0 after feeding tells that a new level has begun, as nothing is carried over from the
    // old one.
    if (eaten && eaten->_FavorabilityExp == 0) ShowLevel(*eaten);
}

void MonsterFeedPop::ShowLevel(const ZVRR_FavorabilityEvlove& answer) {
    constexpr int kLikesYouMore = 1263, kLevelNow = 60253, kMailTitle = 1291, kRewardInMail = 1292,
                  kBestFriends = 60254, kNoFurther = 60255;
    _stage->Play("Happy");
    _stage->PlayEffect("Fx_LevelUp");
    Notices notices;
    // SetPop has already loaded the new level's row. News of mail takes the place of the level
    // notice; at the top the last notice follows in either case.
    if (answer._HaveReward == 1)
        notices.emplace_back(kMailTitle, Text(kRewardInMail));
    else if (favordata)
        notices.emplace_back(kLikesYouMore, Format(Text(kLevelNow), answer._FavorabilityLevel));
    if (!favordata) notices.emplace_back(kBestFriends, Text(kNoFurther));
    Tell(notices, !favordata);
}

// One after the other, so that each can be read.
void MonsterFeedPop::Tell(Notices notices, bool isHighest) {
    // Once the last notice has been read, the popup closes if there is nothing left to feed for.
    if (notices.empty()) return isHighest ? Close() : void();
    auto [title, content] = notices.front();
    notices.erase(notices.begin());
    ShowNotice(title, content, [self = Ref<MonsterFeedPop>(this), notices, isHighest] {
        if (self) self->Tell(notices, isHighest);
    });
}

COMPONENTS(FeedItemBase, Slot_MonsterFeedItem, Slot_FeedItem, MonsterFeedPop)
