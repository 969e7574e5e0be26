/*
 * Runs two popups in which one thing is picked from a few: an emblem, or a join or position type.
 * Open passes the present value and a callback; ReceiveMessage turns them into an original and a
 * selected index, and the confirm button works only while the two differ. Confirm closes the popup
 * and hands the choice to the callback, so nothing is saved here. Initialize has to come before
 * ReceiveMessage, which searches the rows and uses the handlers set up there.
 */
#include "social/guild/GuildOptionPops.h"

#include "framework/ui/UIManager.h"
#include "shell/Strings.h"

// ---------------------------------------------------------------- emblems

void GuildHeadOptionUIPop::Open(int headIconId, GuildChoice headChanged) {
    OpenWith<GuildHeadOptionUIPop>({headIconId, std::move(headChanged)});
}

void GuildHeadOptionUIPop::Initialize() {
    allHeadData = SelectAllGuildHead();
    headScrollRect->DataSetEvent.Add(this, &GuildHeadOptionUIPop::SetCell);
    headScrollRect->Clicked.Add(this, &GuildHeadOptionUIPop::Choose);
    headScrollRect->totalCount = int(allHeadData.size());
}

void GuildHeadOptionUIPop::ReceiveMessage(const ValueList& parameters) {
    auto row = std::ranges::find(allHeadData, parameters.at(0).As<int>(), &GuildHeadDataModel::GuildHeadId);
    // With ids 5, 8 and 9, an id of 8 gives 1 and an id of 7 gives -1. At -1 no row is marked and
    // confirming stays off until an emblem is picked.
    originalIndex = row == allHeadData.end() ? -1 : int(row - allHeadData.begin());
    headChanged = parameters.at(1).As<GuildChoice>();
    // The cells filled here still compare with the previous selectedIndex; SetHeadIcon refreshes
    // them straight after.
    headScrollRect->RefillCells();
    SetHeadIcon(originalIndex);
}

void GuildHeadOptionUIPop::SetCell(ScrollCellBase& cell, DataSetEventArgs e) {
    auto& head = dynamic_cast<ScrollCell_GuildHead&>(cell);
    head.SetScrollCell(allHeadData.at(size_t(e.index)).GuildHeadName);
    head.SetSelected(e.index == selectedIndex);
}

void GuildHeadOptionUIPop::SetHeadIcon(int index) {
    selectedIndex = index;
    headScrollRect->RefreshCells();
    confirmButton->SetInteractable(selectedIndex != originalIndex);
}

void GuildHeadOptionUIPop::Confirm() {
    // Id and callback are copied into the lambda, so it needs nothing from the closing popup.
    CloseThen(
        [changed = headChanged, id = allHeadData.at(size_t(selectedIndex)).GuildHeadId] { changed(id); });
}

// ---------------------------------------------------------------- joining and style

void GuildOptionUIPop::Open(GuildOptionUIPopType type, int value, GuildChoice optionChanged) {
    OpenWith<GuildOptionUIPop>({type, value, std::move(optionChanged)});
}

void GuildOptionUIPop::Initialize() {
    for (size_t i = 0; i < optionToggles.size(); ++i)
        optionToggles[i]->onValueChanged.Add([this, index = int(i)](const bool& isOn) {
            // The toggle that goes off is ignored, or it could take the selection back.
            if (isOn) SetOptionIndex(index);
        });
}

void GuildOptionUIPop::ReceiveMessage(const ValueList& parameters) {
    originalIndex = parameters.at(1).As<int>();
    optionChanged = parameters.at(2).As<GuildChoice>();
    // Must precede SetOptionIndex, which reads currentPopType to decide whether belowText changes.
    SetPop(parameters.at(0).As<GuildOptionUIPopType>());
    SetOptionIndex(originalIndex);
}

void GuildOptionUIPop::SetPop(GuildOptionUIPopType type) {
    struct Kind {
        int title;
        std::vector<int> options;
    };
    static const Kind kJoin{1721_text, {1729_text, 1730_text}};
    static const Kind kPosition{1722_text, {1736_text, 1737_text, 1738_text}};
    currentPopType = type;
    bool join = type == GuildOptionUIPopType::Join;
    const Kind& kind = join ? kJoin : kPosition;
    titleText->SetText(Text(kind.title));
    for (size_t i = 0; i < optionToggles.size(); ++i) {
        // Join has two options, so a third toggle is hidden; Position has three and shows it.
        optionToggles[i]->SetActive(i < kind.options.size());
        if (i < kind.options.size()) optionTexts.at(i)->SetText(Text(kind.options[i]));
    }
    belowText->SetActive(join);
    aboveText->SetActive(!join);
    tipText->SetActive(!join);
}

void GuildOptionUIPop::SetOptionIndex(int index) {
    constexpr int kFree = 1731, kByRequest = 1732;
    selectedIndex = index;
    // Without notifying, since the listener from Initialize would call this method again.
    optionToggles.at(size_t(index))->SetIsOnWithoutNotify(true);
    if (currentPopType == GuildOptionUIPopType::Join)
        belowText->SetText(Text(index == int(GuildJoinType::Free) ? kFree : kByRequest));
    confirmButton->SetInteractable(selectedIndex != originalIndex);
}

void GuildOptionUIPop::Confirm() {
    CloseThen([changed = optionChanged, index = selectedIndex] { changed(index); });
}

COMPONENTS(ScrollCell_GuildHead, GuildHeadOptionUIPop, GuildOptionUIPop)
