/*
 * Keeps the stored teams, the figures drawn from them and the list of monsters in step. A tap, a
 * drag, a team switch or an automatic fill waits for _semaphore, changes the team through
 * BattleManager and calls UpdateUIPage, which recounts and redraws. The list runs from
 * EligibleMonsters through the chosen tab into _originalMonsterDatas, and from there, sorted and
 * filtered, into _filteredMonsterDatas, which the cells index. SaveTeams sends the teams and, once
 * they are accepted, remembers them in _savedTeams, against which leaving is judged. After a wait
 * the page may be gone, so Alive() is asked before it is touched.
 */
#include "battle/screens/BattleLayoutPage.h"

#include "battle/BattleKind.h"
#include "battle/flow/LineupRules.h"
#include "battle/flow/TeamMarks.h"
#include "data/tables/StageBonus.h"
#include "engine/core/Format.h"
#include "engine/ui/UILayout.h"
#include "engine/ui/UIPointer.h"
#include "engine/ui/UIScreen.h"
#include "engine/world/Animator.h"
#include "framework/ui/UIManager.h"
#include "monsters/MonsterSystem.h"
#include "monsters/SortUIPop.h"
#include "shell/Services.h"

// Teams are numbered from 1 to this, while _spriteTeamImage counts from 0.
static constexpr int kTeams = 5;

static int NowTeamId() { return KivoExtension::GetNowTeamId(User()); }

void BattleLayoutPage::Initialize() {
    _loopScrollRectMonster->DataSetEvent.Add(this, &BattleLayoutPage::FillCell);
    _loopScrollRectMonster->Clicked.Add(this, &BattleLayoutPage::OnClicked);
    _loopScrollRectMonster->onLongPress.Add(this, &BattleLayoutPage::OnLongPress);
    auto monsters = System<MonsterSystem>();
    // Any of these can change a monster's place in the order or whether it passes the filters, so
    // the lists are built anew instead of only redrawing the cells.
    for (auto* changed :
         {&monsters->MonsterEvolved, &monsters->MonsterStrengthened, &monsters->MonsterLeveledUp})
        changed->Add(this, &BattleLayoutPage::UpdateData_ScrollRect);
    const std::pair<Ref<ZVToggle>, PageType> toggles[] = {
        {_toggleGeneralOccupation, PageType::GeneralOccupation},
        {_toggleSpecialOccupation, PageType::SpecialOccupation},
        {_toggleMainBattleOccupation, PageType::MainBattleOccupation}};
    // A change of tab can tell two toggles, the one going off and the one coming on. Only the
    // latter acts, so the list is built once.
    for (const auto& [toggle, type] : toggles)
        toggle->onValueChanged.Add([this, type = type](bool isOn) {
            if (isOn) Choose(type);
        });
    // The field gets the page's own gate, so a drag on it and a tap in the list take turns. Its
    // callback brings the figures up to date after a change made there.
    _groupPointLock->Begin(_semaphore, [this] { UpdateUIPage(); });
}

void BattleLayoutPage::OnStart() {
    Super::OnStart();
    UILayout::ForceRebuild(Holder());  // the list fills what it sees of itself
    _stagebonus = BattleKind::Now().Bonus();
    // Taken before the player can change anything here, so that a later comparison tells whether
    // there is something to send.
    _savedTeams = StoredTeams();
    InitializeToggle();
    SetTextLanguage();
    SetMonsterTeam();
    UpdateData_ScrollRect();
    // Comes after _stagebonus is set, because SetStageBonus reads it and hides the target without
    // it.
    UpdateUIPage();
}

// ---------------------------------------------------------------- what the team is like

void BattleLayoutPage::UpdateUIPage() {
    // First, since the methods below read the counts and the power of the players that this brings
    // up to date.
    BattleManager::Instance()->UpdatePlayers();
    SetTextURQuantity();
    SetMonsterInBattleStatTexts();
    SetData_Button();
    SetData_BattleStatus();
    SetStageBonus();
    _loopScrollRectMonster->RefreshCells();
}

void BattleLayoutPage::SetTextURQuantity() {
    constexpr Color kLit{1, 0.8627452f, 0.3764706f, 1}, kDim{1, 1, 1, 0.5f};
    // With a quantity of 2, the images 0 and 1 are lit and the rest are dimmed.
    int quantity = BattleManager::Instance()->PlayerAllURQuantity();
    for (size_t i = 0; i < _imageURQuantity.size(); ++i)
        _imageURQuantity[i]->SetColor(int(i) < quantity ? kLit : kDim);
}

void BattleLayoutPage::SetMonsterInBattleStatTexts() {
    auto battle = BattleManager::Instance();
    int general = battle->PlayerGeneralOccupationQuantity(),
        special = battle->PlayerSpecialOccupationQuantity(),
        partners = battle->PlayerMainBatleOccupationQuantity();
    // The limit itself already counts as full: with a limit of 5, "4/5" has the colour of a team
    // with room and "5/5" the other.
    auto show = [this](UIText& text, int count, int limit) {
        text.SetText(Format("{0}/{1}", count, limit));
        text.SetColor(count < limit ? _colorPlayerNotFull : _colorPlayerFull);
    };
    // Where all kinds share one limit, the first text carries the sum and the other two are left
    // as they are. Where general and special share one, only the special text is left alone and
    // the partners keep their own count.
    if (battle->IsAllTogether())
        return show(*_textGeneralQuantity, general + special + partners, battle->AllCommonMaxQuantity());
    if (battle->IsGeneralAndSpecialTogether()) {
        show(*_textGeneralQuantity, general + special, battle->GeneralAndSpecialCommonMaxQuantity());
    } else {
        show(*_textGeneralQuantity, general, battle->GeneralOccupationMaxQuantity());
        show(*_textSpecialQuantity, special, battle->SpecialOccupationMaxQuantity());
    }
    show(*_textMainBattleQuantity, partners, battle->MainBattleOccupationMaxQuantity());
}

void BattleLayoutPage::SetData_Button() {
    auto battle = BattleManager::Instance();
    int players = int(battle->Players().size());
    _buttonGoAwayAllBattle->SetInteractable(players >= 1);
    // An empty team can always be filled, and one that has begun only while a place is free: 3 of
    // 5 leaves the button usable, 5 of 5 doesn't.
    _button_AutoSetBattle->SetInteractable(players == 0 || players < battle->Capacity());
}

void BattleLayoutPage::SetData_BattleStatus() {
    auto battle = BattleManager::Instance();
    _player_OccupationCount->SetCount(BattleManager::GetDataOccupationCount(battle->Players()).count);
    _enemy_OccupationCount->SetCount(BattleManager::GetDataOccupationCount(battle->Enemys()).count);
    // The parent is switched, not the counter alone, so what surrounds the counter goes with it
    // when there are no enemies.
    _enemy_OccupationCount->Holder().Parent()->SetActive(!battle->Enemys().empty());
    _textPlayerAP->SetText(std::to_string(battle->PlayerPower()));
}

void BattleLayoutPage::SetStageBonus() {
    // Two conditions: the battle has a bonus, and its mode wants the target shown while the team
    // is formed.
    _groupTargetPower->SetActive(_stagebonus && BattleKind::Now().bonusInFormation);
    if (!_stagebonus) return;
    auto battle = BattleManager::Instance();
    // The bonus is for teams that are weak enough, so the target is an upper bound and meeting it
    // exactly counts. With a target of 1000, a power of 1000 shows "(<=1000)" and 1001 shows
    // "(>1000)". A bonus without a ceiling is treated as a target of 0.
    int64_t target = PowerCeiling(*_stagebonus, battle->EnemyPower()).value_or(0);
    bool reached = battle->PlayerPower() <= target;
    _textTargetPower->SetText(Format(reached ? "(<={0})" : "(>{0})", target));
    _textTargetPower->SetColor(reached ? _colorBattleTextPowerReach : _colorBattleTextPowerNotReach);
    _imageBattlePowerFrame->SetColor(reached ? _colorBattlePowerReach : _colorBattlePowerNotReach);
}

// Kinds of monsters that are counted together share the first toggle.
void BattleLayoutPage::InitializeToggle() {
    constexpr int kAllKinds = 638, kMonsters = 503;
    auto battle = BattleManager::Instance();
    bool together = battle->IsGeneralAndSpecialTogether(), all = battle->IsAllTogether();
    // A tab of its own makes sense only for a kind that is counted by itself and has at least one
    // place in this battle.
    _toggleSpecialOccupation->SetActive(!all && !together && battle->SpecialOccupationMaxQuantity() > 0);
    _toggleMainBattleOccupation->SetActive(!all && battle->MainBattleOccupationMaxQuantity() > 0);
    // The special toggle is hidden in this case, and the double share of the row lets the first
    // one take its room.
    if (together && !all) _toggleGeneralOccupation->Holder().Get<UILayoutElement>()->SetFlexibleWidth(2);
    _textLabelMonster->SetText(Text(together ? kAllKinds : kMonsters));
}

void BattleLayoutPage::SetTextLanguage() {
    constexpr int kMoreMonsters = 507, kHigherLimit = 532;
    auto battle = BattleManager::Instance();
    auto more = battle->NextUnlockCapacity(), limit = battle->NextUnlockAllQuantity();
    // A checkpoint of -1 means that nothing more is to be unlocked, and the line is hidden.
    // Otherwise the text names the stage before the checkpoint: for 61 it says 60.
    _groupLockInfo->SetActive(more.checkpoint != -1);
    _textLockInfo->SetText(Format(Text(kMoreMonsters), more.checkpoint - 1, more.increase));
    _texGeneralOccupationInfo->SetActive(limit.checkpoint != -1);
    _texGeneralOccupationInfo->SetText(Format(Text(kHigherLimit), limit.checkpoint - 1, limit.increase));
}

// ---------------------------------------------------------------- the stored teams

static int TeamBeside(int team, int step) { return (team - 1 + step + kTeams) % kTeams + 1; }

void BattleLayoutPage::SetMonsterTeam() {
    // Modes that bring their own team offer no choice among the numbered ones.
    _groupTeam->SetActive(!BattleKind::Now().team);
    // The stored number is brought into 1 to 5 first, as at() throws for an index outside the
    // sprites.
    int team = std::clamp(NowTeamId(), 1, kTeams);
    _imageLiftTeam->SetSprite(_spriteTeamImage.at(size_t(TeamBeside(team, -1) - 1)));
    _imageNowTeam->SetSprite(_spriteTeamImage.at(size_t(team - 1)));
    _imageRightTeam->SetSprite(_spriteTeamImage.at(size_t(TeamBeside(team, 1) - 1)));
}

Task<> BattleLayoutPage::SwitchTeam(int step) {
    // The pass is held to the end of the coroutine, so a second tap on an arrow starts from the
    // team that the first one has reached.
    auto pass = co_await _semaphore.Enter();
    if (!Alive()) co_return;
    int team = TeamBeside(std::clamp(NowTeamId(), 1, kTeams), step);
    // Must come before SetMonsterTeam and the refill below, both of which ask for the number of
    // the team in use.
    KivoExtension::SetNowTeamId(User(), team);
    User().BattlePowerIsDirty = true;
    SetMonsterTeam();
    co_await BattleManager::Instance()->SwitchMainLineTeam(team);
    if (!Alive()) co_return;
    // Sorting and the marks in the cells depend on who is in the team, so another team means
    // another order, shown from a fresh fill.
    SortAndRefillRecycleScroll();
    UpdateUIPage();
}

Task<> BattleLayoutPage::BeginAutoSetonBattle() {
    auto pass = co_await _semaphore.Enter();
    if (!Alive()) co_return;
    // The gate stays shut until the whole line-up is filled, so no tap can change the team
    // halfway.
    co_await FillLineup();
    if (Alive()) UpdateUIPage();
}

Task<> BattleLayoutPage::BeginAutoSetoffBattle() {
    auto pass = co_await _semaphore.Enter();
    if (!Alive()) co_return;
    // Empties the team here only. The server hears of it with the next SaveTeams.
    BattleManager::Instance()->GoAwayAllBattleLayout();
    UpdateUIPage();
}

BattleLayoutPage::Teams BattleLayoutPage::StoredTeams() {
    // The number of the team in use is part of the pair, so merely switching to another team
    // already differs from _savedTeams. The places are copied, which keeps a snapshot unchanged
    // while the player goes on.
    Teams teams{NowTeamId(), {}};
    for (int team = 1; team <= kTeams; ++team)
        if (auto* places = BattleManager::Instance()->GetUserMonsterTeam(team))
            teams.second.push_back(*places);
    return teams;
}

// The only way by which teams leave the page, whichever mode's they are. An emptied one is a change like
// others: the server lets nobody go who still stands in a team there, and another one may have been filled
// beside it.
Task<bool> BattleLayoutPage::SaveTeams() {
    // Taken before the wait, so that _savedTeams becomes what was there when the request was made
    // and not what may have changed during it.
    Teams teams = StoredTeams();
    // Only an empty team with nothing changed is passed over. A team with players in it is sent
    // even if it is the same as before.
    if (BattleManager::Instance()->Players().empty() && teams == _savedTeams) co_return true;
    bool saved = co_await BattleKind::Now().saveTeam({});
    if (saved && Alive()) _savedTeams = std::move(teams);
    co_return saved;
}

// Teams that the server doesn't take can be sent again.
Task<> BattleLayoutPage::OnClose() {
    auto pass = co_await _semaphore.Enter();
    // If the server refuses, the page stays open and the camera near, with the teams as the player
    // arranged them.
    if (!Alive() || !co_await SaveTeams() || !Alive()) co_return;
    Camera::Main()->Holder().Get<Animator>()->SetBool("IsNear", false);
    UIManager::Instance()->CloseUI(*this, true);
}

// What was arranged outlives the closed window, too. Whoever closes it once more with the same teams, because
// the server refuses them or doesn't answer, goes at once.
bool BattleLayoutPage::OnQuit() {
    Teams teams = StoredTeams();
    // std::exchange notes the present teams and hands back those of the previous attempt. The
    // first attempt with unsaved teams therefore differs and goes on to save. A second with the
    // same teams matches and lets the window close, while a change in between leads to another
    // save.
    if (teams == _savedTeams || teams == std::exchange(_quitWith, teams)) return true;
    SaveAndQuit();
    return false;
}

Task<> BattleLayoutPage::SaveAndQuit() {
    auto pass = co_await _semaphore.Enter();
    // After a save that succeeded, _savedTeams equals the stored teams, so OnQuit no longer holds
    // the window back. After a refusal nothing is requested and the player decides. If the page
    // has gone while waiting, there is nothing left to save from here.
    if (!Alive() || co_await SaveTeams()) UIScreen::RequestClose();
}

// ---------------------------------------------------------------- the list

void BattleLayoutPage::ReceiveMessage(const ValueList& parameters) {
    // Try yields null for a value of another type, so an empty list or a foreign first parameter
    // is ignored.
    auto* what = parameters.empty() ? nullptr : parameters[0].Try<std::string>();
    if (!what || *what != "Sort") return;
    // Orders the rows already listed, without filtering again, so their number stays and
    // refreshing the cells is enough.
    SortMonster(_filteredMonsterDatas, GameSetting::MonsterSort, GameSetting::MonsterSortType,
                GameSetting::PriorityInBattleSort::Yes);
    _loopScrollRectMonster->RefreshCells();
}

// A monster that has changed its occupation meanwhile may fit this battle now, or no longer.
void BattleLayoutPage::OnUIFocus(bool isFocus) {
    if (isFocus) UpdateData_ScrollRect();
}

Task<> BattleLayoutPage::Choose(PageType type) {
    auto pass = co_await _semaphore.Enter();
    if (!Alive()) co_return;
    // Set only once the gate is passed, together with the list that belongs to it.
    _battleLayoutPageType = type;
    UpdateData_ScrollRect();
    _loopScrollRectMonster->RefillCells();
}

// Whoever has looked at a monster finds the list where they left it.
void BattleLayoutPage::UpdateData_ScrollRect() {
    _originalMonsterDatas = EligibleMonsters();
    // The first tab keeps all who are eligible. The other two compare the occupation with the
    // enumerator's number, 2 for special and 3 for partners.
    if (_battleLayoutPageType != PageType::GeneralOccupation)
        std::erase_if(_originalMonsterDatas, [this](auto& monster) {
            return monster->MonsterData.OccupationType != int(_battleLayoutPageType);
        });
    SortRecycleScroll();
}

void BattleLayoutPage::SortAndRefillRecycleScroll() {
    SortRecycleScroll();
    _loopScrollRectMonster->RefillCells();
}

void BattleLayoutPage::SortRecycleScroll() {
    // Starts from a full copy each time, so loosening a filter brings monsters back without asking
    // again who is eligible.
    _filteredMonsterDatas = _originalMonsterDatas;
    SortMonster(_filteredMonsterDatas, GameSetting::MonsterSort, GameSetting::MonsterSortType,
                GameSetting::SortPriorityInBattle, BattleTeam{NowTeamId(), BattleKind::Now().hell});
    FilterMonsters(_filteredMonsterDatas, GameSetting::MonsterInBattleFilters,
                   GameSetting::MonsterRarityFilters, GameSetting::MonsterClassFilters);
    _loopScrollRectMonster->ShowRows(int(_filteredMonsterDatas.size()));
    constexpr int kNoneFits = 542, kNoneMayJoin = 61521;
    _groupNoMonsterAfterSort->SetActive(_filteredMonsterDatas.empty());
    // Tells two empty lists apart: nobody is eligible under this tab, or some are and the player's
    // filters hide them all.
    _groupNoMonsterAfterSort->SetText(Text(_originalMonsterDatas.empty() ? kNoneMayJoin : kNoneFits));
    _objectSortButtonHighlighted->SetActive(MonstersAreFiltered());
}

void BattleLayoutPage::FillCell(ScrollCellBase& cell, DataSetEventArgs e) {
    const UserMonsterDataModel& monster = *_filteredMonsterDatas.at(size_t(e.index));
    bool inTeam = KivoExtension::GetMonsterIsBattle(monster, NowTeamId());
    // A full team refuses others, not its own.
    dynamic_cast<ScrollCell_Monster&>(cell).SetScrollCell_BattleLayout(
        monster, inTeam, inTeam ? LineupState() : NowLineupState());
}

Task<> BattleLayoutPage::OpenSortPop() {
    auto pass = co_await _semaphore.Enter();
    if (!Alive()) co_return;
    co_await UIManager::Instance()->OpenPopAsync<SortUIPop>(
        [self = Ref<BattleLayoutPage>(this)](SortUIPop& pop) {
            // The popup can outlive the page, hence the Ref, which is tested before use.
            pop.InitFromUiPages([self] {
                if (self) self->SortAndRefillRecycleScroll();
            });
        });
}

// The cell shows who can't join, so nothing more is said.
Task<> BattleLayoutPage::OnClicked(ScrollCellBase&, MyButtonEventArgs e) {
    // The entry is taken before the wait, because the list may be sorted anew meanwhile and the
    // index would then mean another monster.
    auto monster = _filteredMonsterDatas.at(size_t(e.index));
    auto pass = co_await _semaphore.Enter();
    if (!Alive()) co_return;
    auto battle = BattleManager::Instance();
    Task<> arrival;
    // Membership is asked after the gate, so two quick taps on one monster put it in and take it
    // out again rather than adding it twice.
    if (KivoExtension::GetMonsterIsBattle(*monster, NowTeamId()))
        battle->GoAwayBattleLayout(*monster);
    else if (!HeldByDispatch(*monster) && NowLineupState().Admits(*monster))
        arrival = battle->GoToBattleLayoutAsync(monster);
    // The figures are shown without waiting for the arrival to finish, but the gate stays shut
    // until it has.
    UpdateUIPage();
    if (arrival) co_await arrival;
}

// The list stands still while the monster's popup is open.
Task<> BattleLayoutPage::OnLongPress(ScrollCellBase&, MyButtonEventArgs e) {
    auto monster = _filteredMonsterDatas.at(size_t(e.index));
    auto pass = co_await _semaphore.Enter();
    if (!Alive()) co_return;
    // Run when the popup closes: what happened there may have changed the team, and the list may
    // be dragged again.
    std::function<void(const ValueList&)> closed = [self = Ref<BattleLayoutPage>(this)](const ValueList&) {
        if (!self) return;
        self->UpdateUIPage();
        self->_loopScrollRectMonster->IsDrag = true;
    };
    // From there monsters may leave, which the server allows to those who are in no team.
    co_await SaveTeams();
    if (!Alive()) co_return;
    // The callback takes copies of the monster and of closed, and asks Alive() once more, since
    // opening takes time as well.
    co_await UIManager::Instance()->OpenPanelAsync("Pop_MonsterInfo", [=, this](UIBase& pop) {
        UIPointer::Select({});
        if (Alive()) _loopScrollRectMonster->IsDrag = false;
        pop.ReceiveMessage({"MonsterData", monster, closed});
    });
}

COMPONENTS(BattleLayoutPage)
