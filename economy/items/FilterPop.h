// Which pieces of equipment the backpack lists: by rank, class and part.
#pragma once

#include "economy/items/FlagToggles.h"
#include "shell/MessagePops.h"

// Each row of toggles works on its own copy of one stored filter, so closing without Confirm
// leaves the filters as they were.
class FilterPop : public MessagePopBase {
    PANEL(FilterPop, MessagePopBase, field(_ranks), field(_classes), field(_parts), action(Confirm),
          action(Reset), action(Close))

protected:
    void Initialize() override {
        _ranks->Begin(GameSetting::EquipmentsRanksFilters);
        _classes->Begin(GameSetting::EquipmentsClassesFilters);
        _parts->Begin(GameSetting::EquipmentsPartsFilters);
    }

private:
    // Stores before closing, so that a list reloaded afterwards reads the new filters.
    void Confirm() {
        for (const auto& filter : {_ranks, _classes, _parts}) filter->Store();
        Close();
    }
    // Stores nothing: the reset choice counts only after Confirm.
    void Reset() {
        for (const auto& filter : {_ranks, _classes, _parts}) filter->Reset();
    }

    Ref<FlagToggles> _ranks, _classes, _parts;
};
