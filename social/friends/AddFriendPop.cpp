/*
 * Lets the player send friend requests to recommended strangers or to one found by number. The
 * recommendations live in SocialSystem's RecommandList, which SetPopView sorts in place and Asked
 * shortens; RefreshStrangers has it fetched again. A click on a slot or on the search result ends
 * in AddFriendRequest. Callbacks hold a Ref to the popup and test it, as it may have closed before
 * the answer comes.
 */
#include "social/friends/AddFriendPop.h"

#include "engine/core/Regex.h"
#include "shell/Notice.h"
#include "shell/Services.h"
#include "social/friends/SocialSystem.h"

static constexpr int kNote = 21515, kAskedTitle = 950, kAsked = 951;

static SocialSystem& Social() { return *System<SocialSystem>(); }

void AddFriendPop::OnStart() {
    ID->SetText(std::to_string(User().Id));
    SearchResult->SetActive(false);
    FindPlayer->Clicked.Add(this, &AddFriendPop::AddFriendRequest);
    for (auto& slot : RecommandSlots) slot->Clicked.Add(this, &AddFriendPop::AddFriendRequest);
    SetPopView();
}

// Whoever was here last comes first.
void AddFriendPop::SetPopView() {
    FriendList& strangers = Social().RecommandList;
    std::ranges::stable_sort(strangers, std::greater(), [](auto& other) { return other->TimeTicks; });
    for (size_t i = 0; i < RecommandSlots.size(); ++i) {
        // With 3 strangers and 5 slots, slots 0 to 2 are filled and the last two hidden.
        RecommandSlots[i]->SetActive(i < strangers.size());
        if (i < strangers.size()) RecommandSlots[i]->SetFriendData(strangers[i], Enum_FriendMode::AddPlayer);
    }
    btnAllApply->SetInteractable(!strangers.empty());
}

Task<> AddFriendPop::RefreshStrangers() {
    if (co_await Social().GetRecommandFriendList() && Alive()) SetPopView();
}

// ---------------------------------------------------------------- by number

void AddFriendPop::SearchPlayer() {
    constexpr int kSevenDigits = 593;
    // Seven digits also keep std::stoll from throwing; "0012345" passes and is searched as 12345.
    static const Regex pattern("^[0-9]{7}$");
    const std::string& id = PlayerID->Text();
    if (!pattern.IsMatch(id)) {
        ShowNotice(kNote, kSevenDigits);
        return;
    }
    Social().SearchFriend(std::stoll(id), [self = Ref<AddFriendPop>(this)](const auto& found) {
        if (self) self->ShowFound(found);
    });
}

void AddFriendPop::ShowFound(const std::shared_ptr<FriendData>& found) {
    FindPlayer->SetActive(bool(found));
    NoFindStr->SetActive(!found);
    if (found) FindPlayer->SetFriendData(found, Enum_FriendMode::AddPlayer);
    SearchResult->SetActive(true);
    PlayerID->SetText("");
}

// ---------------------------------------------------------------- asking

void AddFriendPop::AddFriendRequest(ScrollCellBase& cell, MyButtonEventArgs) {
    int64_t player = dynamic_cast<ScrollCell_Friend&>(cell).ThisData->UserId;
    // The cell's button was set when the cell was filled; whether the player is still a stranger
    // is asked anew at the click.
    if (!Social().IsStranger(player)) return;
    Social().SendFriendApplyAsync({{player}}, [self = Ref<AddFriendPop>(this), player](int errorCode) {
        if (errorCode != 0) return;
        ShowNotice(kAskedTitle, kAsked);
        if (self) self->Asked(player);
    });
}

// They needn't be asked again.
void AddFriendPop::Asked(int64_t player) {
    if (FindPlayer->ThisData && FindPlayer->ThisData->UserId == player) SearchResult->SetActive(false);
    FriendList& strangers = Social().RecommandList;
    // Somebody found by number needn't be among the recommendations; then the slots stay as they
    // are.
    if (std::erase_if(strangers, [&](auto& other) { return other->UserId == player; }) == 0) return;
    SetPopView();
    // The last recommendation has been asked, so new ones are fetched.
    if (strangers.empty()) RefreshList();
}

void AddFriendPop::AllSendFriendApply() {
    std::vector<ZVFriendIdList> players;
    // Takes in strangers beyond the number of slots as well.
    for (const auto& other : Social().RecommandList) players.push_back({other->UserId});
    Social().SendFriendApplyAsync(std::move(players), [self = Ref<AddFriendPop>(this)](int errorCode) {
        if (errorCode != 0) return;
        ShowNotice(kNote, kAsked);
        if (self) self->RefreshList();
    });
}

COMPONENTS(AddFriendPop)
