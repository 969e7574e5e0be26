// Errands behind later stages are seen to first, and those for two before those for one.
#include "modes/dispatch/MonsterSendUIPop.h"
#include "monsters/MonsterSystem.h"

using Monster = std::shared_ptr<UserMonsterDataModel>;

namespace {

// Holds what can still be given out: helpers, free monsters and places. Send takes from all three,
// so errands served earlier get the stronger monsters and the first helpers.
class Chooser {
public:
    explicit Chooser(FriendList helpers) : _helpers(std::move(helpers)) {
        constexpr int kNeverSent = 3;  // an OccupationType
        auto errands = System<SendSystem>();
        // Places start at the player's limit and lose one for each monster on an errand that isn't
        // being prepared. With a limit of 6, one errand of two and one of one leave 3. The friends
        // on those errands are struck from the helpers as well.
        _places = User().MaxSendRoleNum;
        for (const auto& [id, errand] : errands->Errands()) {
            if (errand->CurrentState() == DispatchDataModel::State::Preparing) continue;  // chosen anew
            for (const auto& place : errand->Monsters) _places -= place.SequenceId > 0;
            std::erase_if(_helpers, [&](auto& other) { return other->UserId == errand->FriendId; });
        }
        _free = System<MonsterSystem>()->GetUserMonsters();
        std::erase_if(_free, [](auto& monster) {
            return monster->MonsterData.OccupationType == kNeverSent || !SendSystem::MayGo(*monster);
        });
        SendSystem::StrongestFirst(_free);
    }

    // False when not everybody that it needs is there, or has a place.
    bool ChooseTwo(const SendProbabilityDataModel& errand) {
        if (_places < 2) return false;
        // The first monster is passed as the one to avoid, so that it can't fill both places when
        // they ask for the same class. Nothing is taken until both are found; after a false the
        // two are still free for other errands.
        Monster first = Best(errand.Arms1, {}), second = Best(errand.Arms2, first);
        if (!first || !second) return false;
        Send(errand, first, second);
        return true;
    }
    // The first place is tried before the second, and the second only for an errand that takes
    // two.
    void ChooseOne(const SendProbabilityDataModel& errand, bool forTwo) {
        if (_places < 1) return;
        if (Monster first = Best(errand.Arms1, {}))
            Send(errand, first, {});
        else if (Monster second = forTwo ? Best(errand.Arms2, {}) : nullptr)
            Send(errand, {}, second);
    }

    std::vector<ZVSendSetList> choices;

private:
    Monster Best(int arms, const Monster& but) const {
        // The list is sorted strongest first and erasing keeps that order, so the first match is
        // the strongest of its class.
        auto best = std::ranges::find_if(
            _free, [&](auto& monster) { return monster->Arms() == arms && monster != but; });
        return best == _free.end() ? nullptr : *best;
    }
    void Send(const SendProbabilityDataModel& errand, const Monster& first, const Monster& second) {
        int64_t helper = 0;
        if (!_helpers.empty()) helper = _helpers.front()->UserId, _helpers.erase(_helpers.begin());
        choices.push_back(
            {errand.SendId, first ? first->SequenceId : 0, second ? second->SequenceId : 0, helper});
        // An empty place is a null pointer, which matches nothing in _free and so costs no place.
        for (const Monster& monster : {first, second}) _places -= int(std::erase(_free, monster));
    }

    FriendList _helpers;
    std::vector<Monster> _free;  // the best first
    int _places = 0;
};

}  // namespace

std::vector<ZVSendSetList> ChooseForAll(const std::vector<SendProbabilityDataModel>& errands,
                                        FriendList helpers) {
    auto held = System<SendSystem>();
    auto isForTwo = [](const SendProbabilityDataModel& errand) {
        return std::ranges::count(User().GameStage_Hard, errand.DifficultStage) > 0;
    };
    std::vector<SendProbabilityDataModel> open;
    for (const auto& errand : errands) {
        auto now = held->Find(errand.SendId);
        if (errand.GameStage <= User().GameStage() &&
            (!now || now->CurrentState() == DispatchDataModel::State::Preparing))
            open.push_back(errand);
    }
    // Errands of the same stage keep the order in which they were passed in.
    std::stable_sort(open.begin(), open.end(), [](auto& a, auto& b) { return a.GameStage > b.GameStage; });
    Chooser chooser(std::move(helpers));
    // The predicate does the sending: an errand that ChooseTwo fills leaves the list, so that
    // ChooseOne doesn't serve it again. One that lacked a second monster stays and may still get
    // one in the next pass.
    std::erase_if(open, [&](auto& errand) { return isForTwo(errand) && chooser.ChooseTwo(errand); });
    for (const auto& errand : open) chooser.ChooseOne(errand, isForTwo(errand));
    // Whoever got nobody this time gives back whom it had.
    auto choices = std::move(chooser.choices);
    // The chooser counted the monsters of errands in preparation as free and may have sent them
    // elsewhere. Such an errand without a choice gets an entry with its id and nobody named.
    for (const auto& [id, errand] : held->Errands())
        if (errand->CurrentState() == DispatchDataModel::State::Preparing &&
            !std::ranges::count(choices, id, &ZVSendSetList::_SendId))
            choices.push_back({id});
    return choices;
}
