/*
 * Turns over the drawn cards one by one and then offers the way out or ten more draws.
 * ReceiveMessage starts a single routine that lays the cards face down, reveals them in order and
 * finishes in ShowEnd. Skipping stops that routine, uncovers the cards at once and goes to the
 * same ShowEnd. A repeated draw opens the play page again, which in turn leads to a new result
 * page.
 */
#include "economy/gacha/CachaponResultUIPage.h"

#include "data/MonsterKeys.h"
#include "data/tables/Recruitment.h"
#include "economy/ItemSystem.h"
#include "economy/gacha/CachaponPlayUIPage.h"
#include "economy/gacha/RewardShowUIPage.h"
#include "economy/items/ItemWidgets.h"
#include "engine/core/Clock.h"
#include "engine/scene/Tween.h"
#include "engine/ui/UIPointer.h"
#include "framework/audio/AudioManager.h"
#include "framework/ui/UIManager.h"
#include "story/guide/GuideSystem.h"

using Rarity = Enum_MonsterRarityType;

static constexpr int kTen = 10;
static constexpr float kFlip = 0.5f;  // seconds

static void ShowRarity(const Ref<UIImage>& image, const cachaponMonsterData& monster) {
    ShowPicture(image, RarityIconKey(int(monster.rarityType)));
}
static void ShowOccupation(const Ref<UIImage>& image, const cachaponMonsterData& monster) {
    ShowPicture(image, OccupationIconKey(monster.ProfessionID));
}

// ---------------------------------------------------------------- a card

static std::string BackOf(const cachaponMonsterData& monster) {
    // UR and above get G, R gets S and all others get C, so an R card has Frame_Monster_S_S_Back.
    std::string metal = monster.rarityType >= Rarity::UR ? "G" : monster.rarityType == Rarity::R ? "S" : "C";
    return Format("Frame_Monster_{0}_S_Back", metal);
}

void CachaponResultUIPage::SetRewardContent(const Ref<UIImage>& mask, const Ref<UIImage>& border,
                                            const Ref<UIImage>& monsterIcon, const Ref<UIImage>& occupation,
                                            const cachaponMonsterData& monster,
                                            const Ref<UIImage>& extraItem) {
    std::string back = BackOf(monster);
    ShowPicture(mask, back);
    // The frame's key is that of the back without its last part: Frame_Monster_G_S_Back becomes
    // Frame_Monster_G_S. The keys from BackOf must keep that ending.
    ShowPicture(border, back.substr(0, back.rfind('_')));
    ShowPicture(monsterIcon, monster.IconKey());
    ShowOccupation(occupation, monster);
    extraItem->SetActive(monster.ExItemID > 0);
    if (monster.ExItemID > 0) ShowItemIcon(extraItem, monster.ExItemID);
}

void Slot_CachaponResult::SetSlot(const cachaponMonsterData& monster) {
    CachaponResultUIPage::SetRewardContent(maskImage, frameImage, itemIconImage, monsterArmsImage, monster,
                                           extraItemImage);
    ShowPicture(backImage, BackOf(monster));
    SetRevealed(false);
}

// The badges stick out from under the card's back, also when their pictures come late.
void Slot_CachaponResult::SetRevealed(bool revealed) {
    maskImage->SetActive(!revealed);
    // Uses alpha and not SetActive, because SetRewardContent has already switched off the extra
    // badge of cards without an extra item, and activating it here would bring it back.
    for (auto& badge : {monsterArmsImage, extraItemImage}) badge->SetAlpha(revealed);
}

Routine Slot_CachaponResult::Flip() {
    // Narrows the card to almost nothing in 0.25 s, swaps back for front while it is edge-on, and
    // widens it again in another 0.25 s. The waits must match the tweens, or the swap would be
    // seen.
    Tween::Scale(Holder(), {0.01f, 1.08f, 1}, kFlip / 2, {.ease = Ease::InSine});
    co_await WaitSeconds(kFlip / 2);
    SetRevealed(true);
    Tween::Scale(Holder(), {1, 1, 1}, kFlip / 2, {.ease = Ease::OutBack});
    co_await WaitSeconds(kFlip / 2);
}

void Slot_CachaponResult::StopFlip() {
    // Stopping the routine doesn't end a tween that is under way. Without the cancel and the reset
    // of the scale, a card could stay as narrow as 0.01. Cards that haven't begun to turn are
    // uncovered as well.
    Tween::Cancel(Holder());
    Holder().scale = {1, 1, 1};
    SetRevealed(true);
}

// ---------------------------------------------------------------- the page

Task<> CachaponResultUIPage::Open(DrawnMonsters monsters, int pool) {
    co_await UIManager::Instance()->OpenPageAsync<CachaponResultUIPage>(
        [monsters, pool](CachaponResultUIPage& page) {
            page.ReceiveMessage({"datalist", monsters, "CachaponPoolID", pool});
        });
}

const CachaponDataModel& CachaponResultUIPage::Pool() const {
    return System<CachaponSystem>()->Pool(SelectPool);
}

void CachaponResultUIPage::ReceiveMessage(const ValueList& parameters) {
    RewardList = parameters.at(1).As<DrawnMonsters>();
    SelectPool = parameters.at(3).As<int>();
    GameApplication::Instance()->SwitchMainMusic("10002_Home", true);
    oneGetSlotRoot->SetActive(IsOne());
    multiGetSlotRoot->SetActive(!IsOne());
    btnSkip->SetActive(!IsOne());
    StartRoutine(SetCachaponResult());
}

Routine CachaponResultUIPage::SetCachaponResult() {
    constexpr float kBefore = 1, kBetween = 1.2f;
    if (IsOne()) {
        oneGetSlot->SetSlot(RewardList.front());
        co_await WaitSeconds(kBefore);
        co_await ShowCard(*oneGetSlot, RewardList.front(), kFlip);
        ShowName();
    } else {
        // Monsters beyond the number of slots get no card.
        size_t count = std::min(RewardList.size(), multiGetSlots.size());
        // All cards are laid face down before the first one turns; unused slots are hidden.
        for (size_t i = 0; i < multiGetSlots.size(); ++i) {
            multiGetSlots[i]->SetActive(i < count);
            if (i < count) multiGetSlots[i]->SetSlot(RewardList[i]);
        }
        for (size_t i = 0; i < count; ++i) co_await ShowCard(*multiGetSlots[i], RewardList[i], kBetween);
    }
    co_await ShowEnd();
}

// `pause`: until the next card, from the moment when this one begins to turn.
Routine CachaponResultUIPage::ShowCard(Slot_CachaponResult& card, const cachaponMonsterData& monster,
                                       float pause) {
    AudioManager::PlaySoundEffect("Pop_SkillSE");
    co_await card.Flip();
    if (monster.bRewardShow) {
        // Shared with the callback, which may still run after a skip has ended this routine and
        // its locals.
        auto over = std::make_shared<bool>();
        RewardShowUIPage::Open(monster, [over] { *over = true; });
        co_await WaitUntil([over] { return *over; });
    }
    // With a pause of 1.2 s, 0.7 s are left after the flip; the single card passes kFlip and waits
    // no longer. Time spent in the reward show comes on top.
    co_await WaitSeconds(pause - kFlip);
}

void CachaponResultUIPage::ShowName() {
    const cachaponMonsterData& monster = RewardList.front();
    OneNameSet->SetActive(true);
    OneName->SetText(DataText("MONSTER_NAME_", monster.MonsterID));
    ShowRarity(OneRarity, monster);
    ShowOccupation(OneIcon, monster);
}

// Not before the player has left the screen alone for a moment: whoever hurries the reveals along with steady
// taps must not pay for ten more.
Routine CachaponResultUIPage::ShowEnd() {
    constexpr float kCalm = 0.6f;
    btnSkip->SetActive(false);
    // `calm` lives on in the lambda from one check to the next. A touch after 0.4 s sets it back
    // to 0, and the full 0.6 s have to pass again.
    co_await WaitUntil([calm = 0.0f]() mutable {
        calm = UIPointer::Held() ? 0 : calm + Clock::FrameTime();
        return calm >= kCalm;
    });
    screenBtn->SetActive(true);
    if (!IsOne()) ShowRepeat();
}

void CachaponResultUIPage::ShowRepeat() {
    constexpr int kTenDraws = 806;
    // The price is for all ten: 5 for one draw makes 50. With 50 owned the button shows, with 49
    // it is hidden.
    int item = Pool().ItemId, cost = kTen * Pool().ItemQuantity;
    int owned = System<ItemSystem>()->GetOwnItemCount(item);
    bool featured = item == kDiamondBalls;
    BottomSet->SetActive(true);
    RepeatText->SetText(Text(CachaponSystem::TenDrawsText(SelectPool)));
    MultiBtn->SetActive(owned >= cost);
    // Pools that take tickets also show what is owned, such as "50 / 63"; others show just "50".
    MultiCost->SetText(PoolTakesTickets(Pool()) ? Format("{0} / {1}", cost, owned) : std::to_string(cost));
    MultiTime->SetText(featured ? Text(kTenDraws) + std::to_string(CachaponSystem::TenDraws(SelectPool))
                                : "");
    ShowItemIcon(MultiCostItem, item);
}

void CachaponResultUIPage::SKIPevent() {
    // Comes first, or the reveal would go on turning cards and reach a second ShowEnd.
    StopAllRoutines();
    for (auto& card : multiGetSlots) card->StopFlip();
    StartRoutine(ShowEnd());
}

void CachaponResultUIPage::ExitResult() {
    UIManager::Instance()->CloseUI(*this, true);
    System<GuideSystem>()->OnCachaponAnimationsFinished();
}

// ---------------------------------------------------------------- ten more

void CachaponResultUIPage::CloseCachaponRelateUI() {
    auto ui = UIManager::Instance();
    // A page that isn't open is passed over.
    for (const char* page : {"Page_Cachapon", "Page_CachaponResult"})
        if (auto live = ui->GetSceneUI(page)) ui->CloseUI(*live, true);
}

void CachaponResultUIPage::MultiCachapon() {
    auto recruitment = System<CachaponSystem>();
    if (!recruitment->MayDraw(SelectPool, kTen, CloseCachaponRelateUI)) return;
    // The answer comes later, when this page may be gone. So the pool is copied and the page is
    // held as a Ref that is tested before closing. The play page opens either way; after an error
    // this page stays as it is.
    recruitment->Draw(SelectPool, kTen, kTen * Pool().ItemQuantity,
                      [self = Ref<CachaponResultUIPage>(this), pool = SelectPool](
                          int errorCode, const DrawnMonsters& monsters) {
                          if (errorCode != 0) return;
                          CachaponPlayUIPage::Open(monsters, pool);
                          if (self) UIManager::Instance()->CloseUI(*self, true);
                      });
}

COMPONENTS(Slot_CachaponResult, CachaponResultUIPage)
