#include "economy/gacha/CachaponSystem.h"

#include "framework/ZVDebugMsg.h"

Task<bool> CachaponSystem::GetAllPoolRateList(bool bMask) {
    return m_cachaponPacket.GetAllPoolRateList(
        [this](int errorCode, const std::shared_ptr<ZVRR_CachaponChanceList>& answer) {
            if (errorCode == 0 && answer)
                datalist = answer->_DataList;
            else
                ZVDebugMsg::CustomDebugLog("取所有卡池中魔物招募機率表錯誤", "red");
        },
        bMask);
}

std::vector<ZVCachaponChanceList> CachaponSystem::GetCachaponRateList(int poolID) const {
    std::vector<ZVCachaponChanceList> rates;
    std::copy_if(datalist.begin(), datalist.end(), std::back_inserter(rates),
                 [&](auto& rate) { return rate._CachaponId == poolID; });
    std::stable_sort(rates.begin(), rates.end(), [](auto& a, auto& b) { return a._OrderBy < b._OrderBy; });
    return rates;
}
