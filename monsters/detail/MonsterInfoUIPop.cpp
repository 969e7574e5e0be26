/*
 * Shows one monster in full, either the player's own or an entry of the collection book, and leads
 * to the popups in which it grows. ReceiveMessage chooses the mode and stores it in _isOwned;
 * MonsterDataSet then fills the window from _monsterData, a copy of the record. Growth events
 * compare the record with that copy to decide on effects, and UpdateMonsterData renews it when the
 * window regains focus. Closing sends a changed lock first, then tells the receiver through
 * _isDirty whether its list is out of date.
 */
#include "monsters/detail/MonsterInfoUIPop.h"

#include "data/MonsterBattlePower.h"
#include "data/MonsterKeys.h"
#include "data/tables/CollectionBook.h"
#include "data/tables/Growth.h"
#include "economy/gacha/RewardShowUIPage.h"
#include "framework/audio/AudioManager.h"
#include "framework/ui/UIManager.h"
#include "monsters/EquipSystem.h"
#include "monsters/book/MonsterFilesPop.h"
#include "monsters/detail/ConvertOccupationUIPop.h"
#include "monsters/detail/EvolvePop.h"
#include "monsters/detail/MonsterDataListPop.h"
#include "monsters/detail/MonsterFeedPop.h"
#include "monsters/detail/MonsterIntroducePop.h"
#include "monsters/detail/MonsterLevelUpPop.h"
#include "monsters/detail/MonsterRestitutePop.h"
#include "monsters/detail/StrengthenListPop.h"
#include "monsters/detail/StrengthenUIPop.h"
#include "shell/Notice.h"
#include "shell/Pictures.h"
#include "shell/QuitAfter.h"
#include "shell/Services.h"
#include "story/guide/GuideSystem.h"

static constexpr int OpenEvolveLimit = EvolvePop::OpenEvolveLimit;

static MonsterSystem& Monsters() { return *System<MonsterSystem>(); }
static EquipSystem& Equipment() { return *System<EquipSystem>(); }

// ---------------------------------------------------------------- opening and closing

void MonsterInfoUIPop::Initialize() {
    // Equipment doesn't ask for the model to be shown anew.
    _equipment->Changed.Add([this] { UpdateMonsterData(false); });
}

void MonsterInfoUIPop::OnEnable() {
    Super::OnEnable();
    for (auto* event :
         {&Monsters().MonsterLeveledUp, &Monsters().MonsterStrengthened, &Monsters().MonsterEvolved})
        event->Add(this, &MonsterInfoUIPop::OnMonsterIsDirty);
}
void MonsterInfoUIPop::OnDisable() {
    // Must name the same events as OnEnable, or a disabled window would still be called.
    for (auto* event :
         {&Monsters().MonsterLeveledUp, &Monsters().MonsterStrengthened, &Monsters().MonsterEvolved})
        event->Remove(this, &MonsterInfoUIPop::OnMonsterIsDirty);
    Super::OnDisable();
}

void MonsterInfoUIPop::ReceiveMessage(const ValueList& parameters) {
    auto* tag = parameters.at(0).Try<std::string>();
    // A message that doesn't begin with a tag is ignored.
    if (!tag) return;
    auto id = [&](size_t place) { return parameters.at(place).As<int>(); };
    if (*tag == "MonsterData") {
        _receiveMessage = parameters.at(2).As<Receiver>();
        // A copy, so that growth in the record doesn't change what is displayed; OnMonsterIsDirty
        // depends on the difference.
        _monsterData = std::make_shared<UserMonsterDataModel>(*parameters.at(1).As<Monster>());
        defaultMyFavourite = _monsterData->MyFavourite;
        // The toggle is reversed: on means that the monster is not a favourite. OnMonsterPageClose
        // and OnQuit turn it back the same way.
        _toggleLock->SetIsOnWithoutNotify(!defaultMyFavourite);
        _isOwned = true;
        MonsterDataSet(true);
    } else if (*tag == "MonsterDataByBook" || *tag == "MonsterDataByCachapon") {
        // Both carry the same three ids; the chest is offered for the book alone.
        ShowBookEntry(id(1), id(2), id(3), *tag == "MonsterDataByBook");
    } else if (*tag == "ConvertOccupation") {
        // Brings no monster, so one must already be on display.
        ConvertOccupation();
    }
}

// As it is when nothing is left to grow.
void MonsterInfoUIPop::ShowBookEntry(int monsterId, int occupationId, int rarityId, bool hasChest) {
    constexpr int kHighestRarity = 3;
    float size = rarityId == kHighestRarity ? 1.25f : 1;
    UserMonsterDataModel::Key key{0, monsterId, rarityId, occupationId};
    // Created twice: the first, at level 1, is needed to ask for the highest level, with which the
    // second is made.
    auto young = UserMonsterDataModel::Create(key, 1, MonsterSystem::MaxMonsterStar, size);
    if (!young) return Close();
    _monsterData = UserMonsterDataModel::Create(key, young->MaxLevel(), MonsterSystem::MaxMonsterStar, size);
    _monsterData->StrengthenAbilitys(_monsterData->Strengthens().Count());
    // Must be set before MonsterDataSet, which picks the page and the kind of skill list by it.
    _isOwned = false;
    MonsterDataSet(true);
    _textStory->SetText(DataText("OCCUPATION_INFO_", occupationId));
    ChestBtn->SetActive(hasChest);
    ShowChest(Monsters().GetBookStatus(monsterId, occupationId, rarityId));
}

// The page that a growth popup covered shows what has become of the monster.
void MonsterInfoUIPop::OnUIFocus(bool isFocus) {
    // A book entry has no record to reload, so it is left as it is.
    if (isFocus && _isOwned) UpdateMonsterData(false);
}

void MonsterInfoUIPop::UpdateMonsterData(bool bUpdateModel) {
    auto monster = Monsters().GetMonsterBySequenceId(_monsterData->SequenceId);
    // If the monster has left the player's records, the last copy stays on display.
    if (!monster) return;
    _monsterData = std::make_shared<UserMonsterDataModel>(*monster);
    MonsterDataSet(bUpdateModel);
}

// A new beginning is no growth.
void MonsterInfoUIPop::OnMonsterIsDirty(const Monster& monster) {
    // Set before the comparison, as the list behind is out of date after a reset too.
    _isDirty = true;
    // _monsterData still holds the state before the change: from level 30 back to 1 there is no
    // celebration, from 30 to 31 there is. Renewing the copy first would make them equal.
    if (monster->Level < _monsterData->Level ||
        monster->Strengthens().StrengthenCount() < _monsterData->Strengthens().StrengthenCount())
        return;
    PlayLevelUpVFX();
}

void MonsterInfoUIPop::PlayLevelUpVFX() {
    _stage->Play("Happy");
    _stage->PlayEffect("Fx_LevelUp");
    AudioManager::PlaySoundEffect("Sound_LevelUp");
}

// A lock that can't be changed stays as it was.
Task<> MonsterInfoUIPop::OnMonsterPageClose() {
    // The wait below leaves time for a second call, which ends here, so the receiver is told once.
    if (std::exchange(_isClosing, true)) co_return;
    bool favourite = !_toggleLock->IsOn();
    if (_isOwned && favourite != defaultMyFavourite)
        co_await Monsters().SendMonsterMyFavouritePacket(
            _monsterData->SequenceId, favourite, [id = _monsterData->SequenceId, favourite](int errorCode) {
                // Looked up by id, without touching the window, since the answer may come after it
                // has gone.
                auto monster = Monsters().GetMonsterBySequenceId(id);
                if (errorCode == 0 && monster) monster->MyFavourite = favourite;
            });
    if (!Alive()) co_return;
    // Comes after the lock has been settled, so that the receiver finds the new value in the
    // record.
    if (_receiveMessage) _receiveMessage({_isDirty ? "UpdatePageMonster" : "Refresh"});
    UIManager::Instance()->CloseUI(*this, true);
}

// A changed lock outlives the closed window, too.
bool MonsterInfoUIPop::OnQuit() {
    bool favourite = !_toggleLock->IsOn();
    // Read from left to right: the closing task is started just when an owned monster's lock has
    // changed and no closing is under way.
    return _isClosing || !_isOwned || favourite == defaultMyFavourite || QuitAfter(OnMonsterPageClose());
}

// ---------------------------------------------------------------- display

void MonsterInfoUIPop::MonsterDataSet(bool bUpdateModel) {
    constexpr int kGoodAt = 2478;
    const UserMonsterDataModel& monster = *_monsterData;
    _textTitle->SetText(Format("{0} - {1}", DataText("OCCUPATION_NAME_", monster.OccupationId),
                               DataText("MONSTER_NAME_", monster.MonsterId)));
    OccupationalNote->SetText(Text(kGoodAt) + DataText("OCCUPATION_CHARACTERISTIC_", monster.OccupationId));
    ShowPicture(_imageRarityIcon, RarityIconKey(monster.RarityId));
    ShowPicture(_imageArmsIcon, ClassIconKey(monster.Arms()));
    _textArms->SetText(MonsterSystem::GetArmsNameByArmsId(monster.Arms()));
    m_EvolveStars->SetStar(monster.Star);
    NormalPage->SetActive(_isOwned);
    BookPage->SetActive(!_isOwned);
    _toggleLock->SetActive(_isOwned);
    SetData_BasicValue();
    SetData_StrengthenCount();
    SetTextAttackDistance();
    _isOwned ? SetData_SkillButton() : SetBookSkills();
    if (_isOwned) {
        _equipment->SetData_Equipment(_monsterData);
        SetSuitEffect();
        SetData_Button();
        SetButtonFavor();
    }
    _buttonIntroduce->SetActive(
        bool(SelectIllustratedBookOccupation(monster.MonsterId, monster.OccupationId, monster.RarityId)));
    // Changes in numbers leave the model standing; it is shown anew for a new monster or
    // occupation.
    if (!bUpdateModel) return;
    _stage->Show(ModelKey(monster));
    _stage->Shine(monster.OccupationId);
}

void MonsterInfoUIPop::SetData_BasicValue() {
    const UserMonsterDataModel& monster = *_monsterData;
    _textBattlePower->SetText(
        std::to_string(MonsterBattlePower::MonsterFullAP(monster, MonsterEquipment(User(), monster))));
    _textLevel->SetText(Format("{0}/{1}", monster.Level, monster.MaxLevel()));
    // Growth asks first, but equipment is put on at once.
    int team = User().NowTeamId;
    // The warning needs an owned monster in the current team and a stage that sets a limit;
    // otherwise limit is empty and the group stays hidden.
    auto limit = _isOwned && monster.CheakMonsterBattle(team) ? User().GetPerfectPower() : std::nullopt;
    _groupTooStrong->SetActive(limit && User().GetBattlePower(team) > *limit);

    auto show = [pieces = Equipment().GetMonsterEquips(monster)](UIText& number, UIText& bonus, int64_t basic,
                                                                 float strengthen, Enum_BuffAddType kind) {
        // The bonus starts with the strengthening and adds the equipment. Type 1 is a share of the
        // basic value, other types are plain amounts: basic 200, strengthening 30, a share of 0.25
        // and a plain 15 give 30 + 50 + 15, shown as +95. Shares are taken from the basic value
        // and not from the running sum, so the order of the pieces doesn't matter.
        float sum = strengthen;
        for (const auto& piece : pieces)
            for (const auto& [type, stat, value] : piece->EquipBuffAttributes())
                if (stat == int(kind)) sum += type == 1 ? value * float(basic) : value;
        number.SetText(std::to_string(basic));
        // Fractions are cut off, not rounded: 95.8 shows +95.
        bonus.SetText(Format("+{0}", int64_t(sum)));
        bonus.SetActive(sum > 0);
    };
    auto steps = monster.Strengthens();
    show(*_textHPNumber, *_textHPAddNumber, monster.BasicHP(), steps.StrengthenHP(), Enum_BuffAddType::Blood);
    show(*_textATKNumber, *_textATKAddNumber, monster.BasicATK(), steps.StrengthenATK(),
         Enum_BuffAddType::ATK);
    show(*_textDEFNumber, *_textDEFAddNumber, monster.BasicDEF(), steps.StrengthenDEF(),
         Enum_BuffAddType::DEF);
}

void MonsterInfoUIPop::SetData_StrengthenCount() {
    int count = _monsterData->Strengthens().StrengthenCount();
    _groupStrengthen->SetActive(count > 0);
    _textStrengthen->SetText(std::to_string(count));
    _imageStrengthen->SetSprite(_spritesStrengthen.at(StrengthenBadge(count)));
}

void MonsterInfoUIPop::SetTextAttackDistance() { _textAttackDistance->SetText(AttackRange(*_monsterData)); }

// First those that the player fires, then the automatic and the passive ones; those of later stars last.
void MonsterInfoUIPop::SetData_SkillButton() {
    // Each entry pairs a skill with the star from which the monster has it.
    auto skills = Monsters().GetSkillsByStar(*_monsterData);
    // Not the basic attack and what all of its kind can do.
    std::erase_if(skills, [](const auto& entry) { return entry.first.Index < 3; });
    auto order = [this](const std::pair<MonsterSkill, int>& entry) {
        static constexpr int kPlaces[] = {7, 3, 1, 2};  // by type
        int type = entry.first.SkillType;
        // Skills of types 2, 3 and 1 get 1, 2 and 3; those whose star isn't reached get 3 more, so
        // 4, 5 and 6, and follow the usable ones. Other types begin at 7 and come after them all.
        return kPlaces[type >= 1 && type <= 3 ? type : 0] + (_monsterData->Star < entry.second ? 3 : 0);
    };
    // Stable, so skills with the same place keep the order in which they were delivered.
    std::ranges::stable_sort(skills, {}, order);
    bool hasChoice = MonsterActiveSkillPop::ChoiceOf(*_monsterData).size() > 1;
    for (size_t i = 0; i < _buttonSkill.size(); ++i) {
        // Buttons without a skill are hidden; skills beyond the last button aren't shown.
        _buttonSkill[i]->SetActive(i < skills.size());
        if (i < skills.size())
            _buttonSkill[i]->SetSlot(skills[i].first, skills[i].second,
                                     _monsterData->Star < skills[i].second);
        // Comes after SetSlot on the same button. The change is offered for selectable skills, and
        // just when there is more than one to pick from.
        if (i < skills.size() && hasChoice && skills[i].first.SkillType == MonsterSkill::kSelectable)
            _buttonSkill[i]->SetSkillChange(_monsterData);
    }
    constexpr int kFirstClass = 61121;
    int transferLevel = _monsterData->MonsterData.TransferLevel;
    // The hint names the level of the transfer, so it is withheld from monsters that have none.
    _textNoSkills->SetActive(skills.empty() && transferLevel > 0);
    _textNoSkills->SetText(Format(Text(kFirstClass), transferLevel));
}

// All that it can do, its kind's own skill too: first what is fired, by the player or by itself.
void MonsterInfoUIPop::SetBookSkills() {
    constexpr int kPassive = 1, kLast = 8;
    std::vector<MonsterSkill> skills;
    // Indices 1 to 8 pass. SetData_SkillButton starts at 3, so the book shows more than the page
    // of an owned monster.
    for (const auto& [id, skill] : _monsterData->Skills())
        if (skill.Index > 0 && skill.Index <= kLast) skills.push_back(skill);
    std::ranges::stable_sort(skills, {}, [](const MonsterSkill& skill) {
        // False sorts before true: types 2 and 3 come first and passive ones last, although their
        // type has the lowest number.
        return std::pair(skill.SkillType == kPassive, skill.SkillType);
    });
    for (size_t i = 0; i < _buttonSkill.size(); ++i) {
        _buttonSkill[i]->SetActive(i < skills.size());
        if (i < skills.size()) _buttonSkill[i]->SetBookSkill(skills[i], true);
    }
    // Hides what an owned monster's page may have left showing.
    _textNoSkills->SetActive(false);
}

// What the whole suit gives its wearer to glow with; another model or suit begins anew.
void MonsterInfoUIPop::SetSuitEffect() {
    std::vector<int> worn;
    for (const auto& [place, piece] : _monsterData->EquipItems) worn.push_back(piece);
    auto suit = Equipment().CheckSuitActiveState(worn);
    std::string effect = suit ? suit->GetSuitVFX(Equipment().GetSuitLevel(worn)).value_or("") : "";
    // Refreshes come often, so the effect is put on again just when its name differs from the last
    // one.
    if (std::exchange(_suitEffect, effect) != effect) _stage->Wear(effect);
}

void MonsterInfoUIPop::SetData_Button() {
    constexpr int kLevelUp = 713, kHighest = 1285, kTransfer = 715, kEvolve = 2000, kAllStars = 2012,
                  kOpensBehind = 2490;
    const UserMonsterDataModel& monster = *_monsterData;
    bool transfers = monster.CanTransfer(), highest = monster.Level >= monster.MaxLevel();
    // These two exclude each other: a monster that is ready for its transfer can't be levelled up
    // from here.
    _levelUp->SetActive(!transfers);
    _transfer->SetActive(transfers);
    _levelUp->Show(Text(highest ? kHighest : kLevelUp), !highest,
                   MonsterSystem::GetMonsterIncreaseAP(monster, MonsterSystem::LevelUp));
    _transfer->Show(Text(kTransfer), true);

    bool allStars = monster.Star >= MonsterSystem::MaxMonsterStar;
    // The stage must be past the limit; at the limit itself the button is still locked and names
    // it.
    if (User().GameStage() > OpenEvolveLimit)
        _evolve->Show(Text(allStars ? kAllStars : kEvolve), !allStars,
                      MonsterSystem::GetMonsterIncreaseAP(monster, MonsterSystem::Evolve));
    else
        _evolve->ShowLocked(Text(kEvolve), Format(Text(kOpensBehind), OpenEvolveLimit));
    SetButtonStrengthen();
}

void MonsterInfoUIPop::SetButtonStrengthen() {
    constexpr int kStrengthen = 521, kNeedsStars = 2417, kAllDone = 2414, kNever = 763;
    auto steps = _monsterData->Strengthens();
    auto next = steps.NextStrengthen();
    _buttonStrengthenList->SetInteractable(steps.CanStrengthen());
    _buttonRestitution->SetInteractable(MonsterRestitutePop::IsPossible(*_monsterData));
    // The order of the cases matters. Monsters that can't be strengthened come first, then those
    // with no step left; after that next isn't empty and front may be read for the star it needs.
    if (!steps.CanStrengthen())
        _strengthen->ShowLocked(Text(kNever));
    else if (next.empty())
        _strengthen->Show(Text(kAllDone), false);
    else if (_monsterData->Star < next.front()->Data.Star)
        _strengthen->ShowLocked(Format(Text(kNeedsStars), next.front()->Data.Star));
    else
        _strengthen->Show(Text(kStrengthen), true,
                          MonsterSystem::GetMonsterIncreaseAP(*_monsterData, MonsterSystem::Strengthen));
}

void MonsterInfoUIPop::SetButtonFavor() {
    constexpr int kFondness = 1289;
    int level = std::max(1, _monsterData->FavorabilityLevel);
    auto row = SelectFavorabilityExp(_monsterData->MonsterId, _monsterData->RarityId, level);
    // A missing row counts as the highest level, which keeps the button off. With kOpensBehind at
    // 100, feeding opens at stage 101.
    bool highest = !row || level >= row->MaxLevel, opened = User().GameStage() > MonsterFeedPop::kOpensBehind;
    curFavor_Text->SetText(Text(kFondness) + (highest ? "Max" : std::to_string(level)));
    MonsterFeedLinkBtn->SetInteractable(!highest && opened);
    // The lock stands for the stage alone; a monster at its highest level has a dead button
    // without it.
    _buttonFavorLock->SetActive(!opened);
}

void MonsterInfoUIPop::ShowPage(bool skills) {
    // The checks let a layout without some of these parts work as well.
    if (_groupFavorAndSkill) _groupFavorAndSkill->SetActive(skills);
    if (_groupEquipment) _groupEquipment->SetActive(!skills);
    if (NormalPageText) NormalPageText->SetColor(skills ? TogglePage_ON : TogglePage_OFF);
    if (EquipPageText) EquipPageText->SetColor(skills ? TogglePage_OFF : TogglePage_ON);
}

// ---------------------------------------------------------------- growth

void MonsterInfoUIPop::OnButtonLevelUpClick() { OpenWith<MonsterLevelUpPop>({"MonsterData", _monsterData}); }
void MonsterInfoUIPop::OpenMonsterEvolvePop() { OpenWith<EvolvePop>({_monsterData}); }
void MonsterInfoUIPop::OpenStrengthenUIPop() {
    OpenWith<StrengthenUIPop>({"Strengthen", _monsterData->SequenceId, _monsterData});
}
// Hands over the id, and the popup looks up the record itself, so feeding changes the record and
// not this window's copy.
void MonsterInfoUIPop::OpenMonsterFeedPop() { MonsterFeedPop::Open(_monsterData->SequenceId); }
void MonsterInfoUIPop::OpenStrengthenListUIPop() { StrengthenListPop::Open(_monsterData); }
void MonsterInfoUIPop::OpenMonsterDataListPop() { MonsterDataListPop::Open(*_monsterData, _isOwned); }
void MonsterInfoUIPop::OpenRestitutionUIPop() { MonsterRestitutePop::Open(_monsterData); }
void MonsterInfoUIPop::OnMagnifierClick() { MonsterInteractivePop::Open(ModelKey(*_monsterData)); }
void MonsterInfoUIPop::OpenMonsterIntroduce() {
    MonsterIntroducePop::Open(_monsterData->MonsterId, _monsterData->RarityId, _monsterData->OccupationId);
}

// The rarest and those with a fixed way have nothing to choose from.
void MonsterInfoUIPop::OnTransfer() {
    constexpr int kHighestRarity = 3, kFixedWay = 3, kTitle = 733, kQuestion = 734, kNo = 9904, kYes = 9903;
    const UserMonsterDataModel& monster = *_monsterData;
    // Both conditions must hold for the player to choose. The former occupation is stored in the
    // callback, since _monsterData may have been renewed by the time it runs.
    if (monster.RarityId != kHighestRarity && monster.MonsterData.MonsterType != kFixedWay)
        return void(ConvertOccupationUIPop::Open(
            _monsterData, [self = Ref<MonsterInfoUIPop>(this), before = monster.OccupationId] {
                if (self) self->ShowNewSelf(before);
            }));
    // In the beginners' training the question is skipped and the transfer starts at once.
    if (System<GuideSystem>()->IsBeginnerTrain) return void(TransferByChance());
    GameApplication::Instance()->OpenMessageText2Pop(Text(kQuestion), Text(kTitle), Text(kNo), Text(kYes),
                                                     false, {}, [self = Ref<MonsterInfoUIPop>(this)] {
                                                         if (self) self->TransferByChance();
                                                     });
}

Task<> MonsterInfoUIPop::TransferByChance() {
    // Read before the wait, during which a refresh may replace _monsterData.
    int before = _monsterData->OccupationId;
    bool changed = false;
    co_await Monsters().SendMonsterTransferPacket(
        _monsterData->SequenceId, 0, [&changed](int errorCode, const auto&) { changed = errorCode == 0; });
    // The callback writes to a local, which lives on through the wait; Alive is asked before the
    // window is used again.
    if (changed && Alive()) ShowNewSelf(before);
}

// It changes before the player's eyes.
void MonsterInfoUIPop::ShowNewSelf(int formerOccupation) {
    // Taken from the records, because the copy may still have the old occupation.
    auto monster = Monsters().GetMonsterBySequenceId(_monsterData->SequenceId);
    if (!monster) return;
    // Opens with the former occupation and is given the new one as its goal; when it has finished,
    // ConvertOccupation brings this window up to date.
    RewardShowUIPage::Open(
        {.MonsterID = monster->MonsterId,
         .rarityType = Enum_MonsterRarityType(monster->RarityId),
         .ProfessionID = formerOccupation},
        [self = Ref<MonsterInfoUIPop>(this)] {
            if (self) self->ConvertOccupation();
        },
        monster->OccupationId);
}

void MonsterInfoUIPop::ConvertOccupation() {
    constexpr int kTitle = 735, kNewSelf = 736;
    // A new occupation changes the list behind, too.
    _isDirty = true;
    // The model must be shown anew here, unlike after other growth.
    UpdateMonsterData(true);
    // The guide goes on from the notice's callback, not while the window is still being refreshed.
    ShowNotice(kTitle, kNewSelf, [] { System<GuideSystem>()->OnMonsterTrasferAnimationsFinished(); });
}

// ---------------------------------------------------------------- the collection book

void MonsterInfoUIPop::ShowChest(int status) {
    // Three cases: claimed is open and can't be tapped, waiting is closed, glows and can be
    // tapped, and any other status is closed and can't be tapped.
    ChestImage->SetSprite(status == MonsterSystem::RewardClaimed ? ChestOpen : ChestClose);
    ChestBtn->SetInteractable(status == MonsterSystem::RewardWaits);
    RewardVFX->SetActive(status == MonsterSystem::RewardWaits);
}

void MonsterInfoUIPop::OpenOccupationChest() {
    Monsters().GetOccupationBookReward(
        _monsterData->MonsterId, _monsterData->OccupationId, _monsterData->RarityId,
        [self = Ref<MonsterInfoUIPop>(this)](int errorCode, const auto& answer) {
            // After an error the chest keeps its state, so it can be tapped again.
            if (errorCode != 0) return;
            if (self) self->ShowChest(MonsterSystem::RewardClaimed);
            // Not bound to the window: the player sees what was given even if the window has
            // closed meanwhile.
            ShowBookReward(answer->_ItemList);
        });
}

COMPONENTS(MonsterInfoUIPop)
