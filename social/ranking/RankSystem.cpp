#include "social/ranking/RankSystem.h"

#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"

std::vector<LoginLoad> RankSystem::LoginLoads() {
    return {{27, 0.88f, [this] { return GetRankList(1, false, {}); }}};
}

Task<bool> RankSystem::GetRankList(int StageType, bool bLoading, Done callback) {
    return m_RankPacket.GetRankList(
        StageType,
        [this, callback = std::move(callback)](int errorCode,
                                               const std::shared_ptr<ZVRR_GetDailyStageList>& answer) {
            if (errorCode != 0)
                return ZVDebugMsg::CustomDebugLog(Format("取得排行榜資料錯誤 錯誤碼:{0}", errorCode), "red");
            RankList = answer->_DataList;
            SelfRankPoint = answer->_GloryPoints;
            ZVDebugMsg::CustomDebugLog("排行榜名單已刷新", "yellow");
            if (callback) callback(0);
        },
        bLoading);
}
