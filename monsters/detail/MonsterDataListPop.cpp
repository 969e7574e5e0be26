/*
 * Lists a monster's stats in three tabs and explains the one that is tapped or held. Open packs
 * the three lists and the ownership flag, ReceiveMessage unpacks them by the same places, and
 * ShowTab fills the rows from the list of the current tab. The descriptions are found again
 * through _tab and the row, so both must match what is on display.
 */
#include "monsters/detail/MonsterDataListPop.h"

#include "framework/ui/UIManager.h"
#include "monsters/EquipSystem.h"

// The stats that have a text which tells what they mean; those texts stand in the same order from 4001 on.
static constexpr int kTold[] = {3001, 3003, 3004, 3005, 3007, 3008, 3009,
                                3010, 3011, 3012, 3013, 3014, 3025, 3028};

Task<> MonsterDataListPop::Open(const UserMonsterDataModel& monster, bool isOwned) {
    auto equipment = System<EquipSystem>();
    co_await OpenWith<MonsterDataListPop>({monster.MonsterData.GetNumbers(),
                                           monster.Strengthens().GetNumbers(),
                                           equipment->GetEquipNumbers(monster), isOwned});
}

void MonsterDataListPop::Initialize() {
    for (size_t i = 0; i < _toggles.size(); ++i)
        _toggles[i]->onValueChanged.Add([=, this](bool isOn) {
            if (isOn) ShowTab(i);
        });
    for (size_t i = 0; i < _rows.size(); ++i) {
        _rows[i]->onClick.Add([=, this] { ShowDescription(i); });
        _rows[i]->onLongPress.Add([=, this] { HoverOver(i); });
        // Letting go and sliding off the row both end the hover.
        for (auto* end : {&_rows[i]->onLongPressUp, &_rows[i]->onExit})
            end->Add([this] { _descriptionHover->SetActive(false); });
    }
}

void MonsterDataListPop::ReceiveMessage(const ValueList& parameters) {
    for (size_t tab = 0; tab < _lines.size(); ++tab) {
        _lines[tab] = parameters.at(tab).As<Lines>();
        // Lines without a description are dropped here, so DescriptionOf finds each remaining
        // title in kTold.
        std::erase_if(_lines[tab], [](const auto& line) {
            return std::ranges::count(kTold, std::stoi(line.titleId)) == 0;
        });
    }
    // The last tab, that of the equipment, is offered for owned monsters alone.
    _toggles.back()->SetActive(parameters.at(3).As<bool>());
    ShowTab(0);
}

void MonsterDataListPop::ShowTab(size_t tab) {
    constexpr int kTapForMore = 765;
    constexpr size_t kStrengthening = 1;
    _tab = tab;
    const Lines& lines = _lines[tab];
    for (size_t i = 0; i < _rows.size(); ++i) {
        // Rows beyond the list are hidden; their old texts stay but can't be seen.
        _rows[i]->SetActive(i < lines.size());
        if (i >= lines.size()) continue;
        _titles.at(i)->SetText(Text(std::stoi(lines[i].titleId)));
        _numbers.at(i)->SetText((tab == kStrengthening ? "+" : "") + lines[i].number);
    }
    _descriptionText->SetText(Text(kTapForMore));
}

std::string MonsterDataListPop::DescriptionOf(size_t row) const {
    constexpr int kFirstDescription = 4001;
    int title = std::stoi(_lines[_tab].at(row).titleId);
    // The place in kTold is added to the first text: 3005 stands at place 3, counted from 0, and
    // gives 4004.
    return Text(kFirstDescription + int(std::ranges::find(kTold, title) - kTold));
}

void MonsterDataListPop::ShowDescription(size_t row) {
    _descriptionText->SetText(_titles.at(row)->Text() + " - " + DescriptionOf(row));
}

// Above the finger, which stands on the row.
void MonsterDataListPop::HoverOver(size_t row) {
    _descriptionHover->SetActive(true);
    _descriptionHover->Holder().GetInChildren<UIText>()->SetText(DescriptionOf(row));
    const UIRect &held = UIRect::Ensure(_rows[row]->Holder()), &room = *_descriptionHover->ParentRect();
    Vec2 place = held.LocalToScreen({held.LocalRect().Center().x, held.LocalRect().Top()});
    // The middle of the row's top edge goes through screen coordinates into the parent's, then is
    // measured from the parent's centre.
    _descriptionHover->SetLocalPosition(room.ScreenToLocal(place) - room.LocalRect().Center());
    // Drops the running countdown, so the half second counts from the latest call.
    StopRoutine("hover");
    StartRoutine(HideHover(), "hover");
}

// A press that lasts tells so again and again; one that was taken away doesn't.
Routine MonsterDataListPop::HideHover() {
    co_await WaitSeconds(0.5f);
    _descriptionHover->SetActive(false);
}

COMPONENTS(MonsterDataListPop)
