// Recruiting monsters: the pools to draw from, how likely each gives what, and the draws, which the server
// makes.
//
//     recruitment->Draw(pool, 10, price, [](int errorCode, const DrawnMonsters& monsters) { ... });
#pragma once

#include "data/tables/Shop.h"
#include "net/packets/CachaponPacket.h"
#include "shell/FeatureSystem.h"

enum class Enum_MonsterRarityType { None, N, R, UR, LimitUR };

// A monster that was drawn, or that a pool has to offer.
struct cachaponMonsterData {
    int MonsterID = 0;
    Enum_MonsterRarityType rarityType = Enum_MonsterRarityType::None;
    int ProfessionID = 0;  // its occupation

    // ---- of draws
    bool bRewardShow = false;           // it is worth a reveal of its own
    int ExItemID = 0, ExItemCount = 0;  // what it brought along

    // ---- of what a pool has to offer
    int Orderby = 0;
    int ThisWeekChanceBouns = 0;  // 1: featured
    int64_t CloseTime = 0;        // when it no longer is, in ticks; 0: not limited
    int NextWeekID = 0;           // who is then; 0: nobody

    std::string ModelKey() const;
    std::string IconKey() const;
};
using DrawnMonsters = std::vector<cachaponMonsterData>;

class CachaponSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    static constexpr int URPacketItemID = 303;  // the whistle that a player's first draw is made with

    MapOf<int32_t, CachaponDataModel> CachaponDataList;
    std::vector<ZVCachaponChanceList> datalist;  // the rates of all pools

    // ---- pools
    // Those that are offered now, in order.
    std::vector<int> GetCurPools() const;
    const CachaponDataModel& Pool(int poolID) const { return CachaponDataList.At(poolID); }
    static bool CheckPoolActive(const CachaponDataModel& pool);
    // Lets go of the dated pools that aren't open now.
    void GetActiveCachaponPool();
    // Those that come and go with their dates, and feature somebody.
    static constexpr bool IsDated(int poolID) { return poolID >= 3000 && poolID <= 3999; }
    // What the button for ten draws says.
    static constexpr int TenDrawsText(int poolID) { return IsDated(poolID) ? 803 : 408; }
    // Whether it can still be drawn from. Tickets are good on any day.
    bool PoolAdmits(int poolID) const;
    // The best that it has to offer, in the order in which they are shown.
    std::vector<cachaponMonsterData> GetMainMonsterList(int poolID) const;
    // The one of them that it features now.
    std::optional<cachaponMonsterData> Featured(int poolID) const;
    // 1, 2 or 3: the part of the day whose free draws count now.
    static int GetFreeTimeZone();
    static int& FreeDrawsUsed();  // in it
    bool HasFreeDraw() const;
    // Of ten-draws in a row, how many have brought no monster of the highest rarity.
    static int TenDraws(int poolID);

    // ---- chances
    Task<bool> GetAllPoolRateList(bool bMask);
    // More monsters come to the pools as the player gets on in the main line, and others are featured each
    // week.
    bool RatesAreOld() const;
    // One pool's rates in the order in which they are shown.
    std::vector<ZVCachaponChanceList> GetCachaponRateList(int poolID) const;

    // ---- drawing, 1 or 10 monsters for `cost` of the pool's item
    // Whether the pool is still open and the bag takes so many. If not, the player is told; `leave` closes
    // the pages of recruitment.
    bool MayDraw(int poolID, int quantity, std::function<void()> leave) const;
    // What it brings is the player's when the callback runs.
    using Drawn = std::function<void(int errorCode, const DrawnMonsters& monsters)>;
    Task<bool> Draw(int poolID, int quantity, int cost, Drawn callback);

protected:
    void Initialize() override { CachaponDataList = SelectAllCachapon(); }

private:
    DrawnMonsters Take(const ZVRR_CachaponReward& answer);
    void MinusCostItem(int poolID, int quantity, int cost, const DrawnMonsters& monsters);

    CachaponPacket m_cachaponPacket;
    int _ratesOfStage = 0;
};
