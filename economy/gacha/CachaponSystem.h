// Recruiting monsters: the pools to draw from, and how likely each gives what. The server draws.
#pragma once

#include "app/FeatureSystem.h"
#include "data/tables/Shop.h"
#include "net/packets/CachaponPacket.h"

class CachaponSystem : public FeatureSystem {
public:
    MapOf<int32_t, CachaponDataModel> CachaponDataList;
    std::vector<ZVCachaponChanceList> datalist;  // the rates of all pools

    Task<bool> GetAllPoolRateList(bool bMask);
    // One pool's rates in the order in which they are shown.
    std::vector<ZVCachaponChanceList> GetCachaponRateList(int poolID) const;

protected:
    void Initialize() override { CachaponDataList = Tables().SelectAllCachapon(); }

private:
    CachaponPacket m_cachaponPacket;
};
