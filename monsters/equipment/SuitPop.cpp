/*
 * Lists the suits of one class and marks how much of each a monster wears. Open passes the worn
 * ids and the class as positional parameters, which ReceiveMessage reads back in that order to
 * filter the suits. The list then has its cells filled by index through the handler set in
 * Initialize.
 */
#include "monsters/equipment/SuitPop.h"

#include "economy/items/ItemPops.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"

void ScrollCell_Suit::SetSuitSlot(const MonsterEquipSuitDataModel& suit, const std::vector<int>& wornIds) {
    SuitEquipIDs = suit.GetEqIDs();
    auto isWorn = [&](int equipId) { return std::ranges::count(wornIds, equipId) > 0; };
    // Counts the suit's pieces, not the worn ones, so wearing a piece twice adds nothing: suit {1,
    // 2, 3} with {2, 2, 3} worn gives 2/3.
    auto worn = std::ranges::count_if(SuitEquipIDs, isWorn);
    // Without the second test a suit with no pieces would count as whole, as 0 == 0.
    bool isWhole = worn == std::ssize(SuitEquipIDs) && worn > 0;
    Title->SetText(DataText("EQUIPMENTSUIT_NAME_", suit.EquipSuitId));
    Title->SetColor(isWhole ? TitleActive : TitleNonActive);
    Effect->SetText(DataText("EQUIPMENTSUIT_INFO_", suit.EquipSuitId));
    Count->SetText(Format("{0}/{1}", worn, SuitEquipIDs.size()));
    for (size_t i = 0; i < SuitEqs.size(); ++i) {
        // Cells are filled anew for other suits, so slots beyond this suit's pieces must be
        // hidden.
        SuitEqs[i]->SetActive(i < SuitEquipIDs.size());
        if (i >= SuitEquipIDs.size()) continue;
        auto row = SelectEquipMent(SuitEquipIDs[i], 0);
        SuitEqs[i]->SetSimpleEqData(row ? &*row : nullptr, !isWorn(SuitEquipIDs[i]), isWhole);
    }
}

void ScrollCell_Suit::ShowSuitDetail() {
    constexpr int kAboutTheSuit = 2513;
    ItemBackpackUIPop::Open(SuitEquipIDs, std::vector<int>(SuitEquipIDs.size(), 1), Text(kAboutTheSuit));
}

Task<> SuitPop::Open(std::vector<int> wornIds, int arms) {
    co_await OpenWith<SuitPop>({std::move(wornIds), arms});
}

void SuitPop::Initialize() {
    list->DataSetEvent.Add([this](ScrollCellBase& cell, DataSetEventArgs e) {
        dynamic_cast<ScrollCell_Suit&>(cell).SetSuitSlot(AllSuitDatas.at(size_t(e.index)), EquipedIDs);
    });
}

void SuitPop::ReceiveMessage(const ValueList& parameters) {
    EquipedIDs = parameters.at(0).As<std::vector<int>>();
    AllSuitDatas.clear();
    for (const auto& suit : SelectEquipMentSuit())
        if (suit.Arms == parameters.at(1).As<int>()) AllSuitDatas.push_back(suit);
    // AllSuitDatas must be complete by here, since the cells index into it.
    _textNoClass->SetActive(AllSuitDatas.empty());
    list->totalCount = int(AllSuitDatas.size());
    list->RefillCells();
}

COMPONENTS(ScrollCell_Suit, SuitPop)
