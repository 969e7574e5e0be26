/*
 * Fetches the ranking and keeps the last answer's rows and points for others to read.
 */
#include "social/ranking/RankSystem.h"

#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"

std::vector<LoginLoad> RankSystem::LoginLoads() {
    return {{27, 0.88f, [this] { return GetRankList(1, false, {}); }}};
}

Task<bool> RankSystem::GetRankList(int StageType, bool bLoading, Done callback) {
    auto apply = [this](const ZVRR_GetDailyStageList& answer) {
        // Replaces the whole list, so don't keep a reference to a row across a request.
        RankList = answer._DataList;
        SelfRankPoint = answer._GloryPoints;
        ZVDebugMsg::CustomDebugLog("排行榜名單已刷新", "yellow");
    };
    return m_RankPacket.GetRankList(
        StageType,
        Receive<ZVRR_GetDailyStageList>(apply, std::move(callback), "取得排行榜資料錯誤 錯誤碼:{0}"),
        bLoading);
}
