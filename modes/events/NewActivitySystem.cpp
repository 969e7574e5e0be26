#include "modes/events/NewActivitySystem.h"

std::vector<LoginLoad> NewActivitySystem::LoginLoads() {
    return {{30, 0.97f, [this] { return UpdateRichMan(false); }}};
}

void NewActivitySystem::UpdateActivityData() {
    enum { kDiceBoard = 1, kCardGame };
    activities.clear();
    for (const auto& [id, row] : SelectAllMainActivity())
        if ((id == kDiceBoard || id == kCardGame) &&
            (IsOpen(row.BeforehandStartDay, row.BeforehandEndDay) ||
             IsOpen(row.MainStartDay, row.MainEndDay) || IsOpen(row.ReceiveStartDay, row.ReceiveEndDay)))
            activities.push_back(row);
    // Of equals, the one whose end is nearest.
    auto key = [](const MainActivityDataModel& row) {
        return std::tuple(!IsOpen(row.BeforehandStartDay, row.BeforehandEndDay),
                          !IsOpen(row.MainStartDay, row.MainEndDay), -row.MainStartDay.Ticks(),
                          std::abs((GameSetting::CurrentTime() - row.MainEndDay).Ticks()));
    };
    std::stable_sort(activities.begin(), activities.end(),
                     [&](const auto& a, const auto& b) { return key(a) < key(b); });
}
