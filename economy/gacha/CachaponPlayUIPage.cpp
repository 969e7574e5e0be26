/*
 * Plays the draw's scene and then hands the same monsters and pool on to the result page.
 * ReceiveMessage sets up the scene and starts the watch in OnUpdate. The sign that the scene is
 * over is CachaponPlay hiding itself, so nothing else may deactivate it during play.
 */
#include "economy/gacha/CachaponPlayUIPage.h"

#include "data/tables/Recruitment.h"
#include "economy/gacha/CachaponResultUIPage.h"
#include "economy/items/ItemWidgets.h"
#include "framework/ui/UIManager.h"

void CachaponPlay::OnStart() {
    Super::OnStart();
    if (auto game = GameApplication::Instance()) game->SwitchMainMusic("10005_GashyaAnime", true);
}

void CachaponPlay::OnUpdate() {
    if (GachaController->Stage() == GachaV2_Script::End) SetActive(false);
}

Task<> CachaponPlayUIPage::Open(DrawnMonsters monsters, int pool) {
    co_await UIManager::Instance()->OpenPageAsync<CachaponPlayUIPage>(
        [monsters, pool](CachaponPlayUIPage& page) {
            page.ReceiveMessage({"datalist", monsters, "CachaponPoolID", pool});
        });
}

void CachaponPlayUIPage::ReceiveMessage(const ValueList& parameters) {
    constexpr int kWooden = 301;
    RewardList = parameters.at(1).As<DrawnMonsters>();
    SelectPool = parameters.at(3).As<int>();
    std::vector<int> ranks;
    // The scene counts ranks from one lower than the rarity: a rarity of value 3 is rank 2.
    for (const auto& monster : RewardList) ranks.push_back(int(monster.rarityType) - 1);
    GachaV2_Script& scene = *PlayObj->GachaController;
    scene.SetRanks(std::move(ranks));
    const CachaponDataModel& pool = System<CachaponSystem>()->Pool(SelectPool);
    ShowItemIcon(scene.whistle, PoolTakesTickets(pool) ? pool.ItemId : kWooden);
    isPlay = true;
}

void CachaponPlayUIPage::OnUpdate() {
    UIPageBase::OnUpdate();
    if (isPlay && !PlayObj->IsActive()) ExitPlay();
}

Task<> CachaponPlayUIPage::ExitPlay() {
    // Cleared before the wait, or the next frame's update would open the result again.
    isPlay = false;
    co_await CachaponResultUIPage::Open(RewardList, SelectPool);
    // The page may have gone while the result was opening.
    if (Alive()) UIManager::Instance()->CloseUI(*this, true);
}

COMPONENTS(CachaponPlay, CachaponPlayUIPage)
