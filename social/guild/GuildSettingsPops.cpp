/*
 * Founds, edits and disbands a guild, and edits the leaders' message. The settings popup keeps
 * savedGuild as the state to compare with, while the inputs, the slider and a few fields hold what
 * is being chosen; Chosen puts both together for a request. Changes end in OnPropertyChanged,
 * which redraws the choices and decides whether they can be confirmed. Requests are coroutines, so
 * they check Alive before touching the popup again, and callbacks hold a Ref that they test first.
 */
#include "social/guild/GuildSettingsPops.h"

#include "data/tables/Texts.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemWidgets.h"
#include "framework/ui/UIManager.h"
#include "shell/KivoExtension.h"
#include "shell/Notice.h"
#include "social/guild/GuildOptionPops.h"

static constexpr int kSave = 1120, kNote = 862, kForbiddenWord = 1027;

static GuildSystem& Guilds() { return *System<GuildSystem>(); }

// There are changes that nobody has saved.
static void AskToSave(Action0 discard, Action0 save) {
    constexpr int kNotSaved = 1121, kSaveThem = 1122, kDontSave = 1119;
    GameApplication::Instance()->OpenMessageText2Pop(Text(kSaveThem), Text(kNotSaved), Text(kDontSave),
                                                     Text(kSave), false, std::move(discard), std::move(save));
}

void Slot_ConsumeItem::SetSlot(int itemId, int quantity) {
    ShowItemIcon(itemImage, itemId);
    quantityText->SetText(std::to_string(quantity));
}

// ---------------------------------------------------------------- settings

void GuildSettingsUIPop::Open(GuildSettingsUIPopType type) { OpenWith<GuildSettingsUIPop>({type}); }

void GuildSettingsUIPop::ReceiveMessage(const ValueList& parameters) {
    constexpr int kCreateTitle = 1715, kEditTitle = 1726;
    currentPopType = parameters.at(0).As<GuildSettingsUIPopType>();
    bool create = currentPopType == GuildSettingsUIPopType::Create;
    auto own = Guilds().TryGetSelfGuildData();
    // A copy, so nothing chosen here reaches the held guild before it is saved. Founding starts
    // from an empty model.
    savedGuild = !create && own ? *own : GuildDataModel();
    // A new guild starts with the first emblem, so the player need not pick one.
    if (auto heads = SelectAllGuildHead(); create && !heads.empty())
        savedGuild.HeadIconId = heads.front().GuildHeadId;
    titleText->SetText(Text(create ? kCreateTitle : kEditTitle));
    // The name can be typed only when founding, which is why HasChanged leaves it out.
    nameInput->SetInteractable(create);
    nameInput->readOnly = !create;
    nameTip->SetActive(create);
    editTip->SetActive(!create);
    consumeSlot->SetActive(create);
    consumeSlot->SetSlot(GuildSystem::CreateConsumeItemId, GuildSystem::CreateConsumeQuantity);
    auto self = Guilds().TryGetSelfGuildMemberData(User().Id);
    // Offered only once nobody else is left: shown at a member count of 1, hidden at 2.
    disbandButton->SetActive(!create && savedGuild.MemberCount < 2);
    // While founding there may be no member data; the null test then leaves the button off.
    disbandButton->SetInteractable(self && self->RoleType == GuildRoleType::Master);
    ShowSettings();
}

void GuildSettingsUIPop::OnStart() {
    if (currentPopType == GuildSettingsUIPopType::Create) nameInput->ActivateInputField();
}

void GuildSettingsUIPop::ShowSettings() {
    constexpr int kLowestStage = 30;
    headIconId = savedGuild.HeadIconId;
    joinType = savedGuild.JoinType;
    positionType = savedGuild.PositionType;
    nameInput->SetTextWithoutNotify(savedGuild.Name);
    introduceInput->SetTextWithoutNotify(savedGuild.Introduce);
    stageSlider->SetWholeNumbers(true);
    // The upper end can't fall below the lower. A highest stage of 12 gives a range of 30 to 30,
    // one of 400 gives 30 to 400.
    stageSlider->SetRange(kLowestStage, float(std::max(Tables().MainLineMaxStage(), kLowestStage)));
    // Comes last because it runs OnPropertyChanged, which reads everything set above.
    SetClaimStage(savedGuild.ClaimStage);
}

void GuildSettingsUIPop::SetClaimStage(int stage) {
    // Set silently, so the redraw below is the one that follows.
    stageSlider->SetValueWithoutNotify(float(stage));
    OnPropertyChanged();
}

static int TextOf(std::span<const int> texts, int type) {
    // Two join texts allow types 0 and 1; 2 or -1 throws instead of reading past the array.
    if (type < 0 || type >= std::ssize(texts)) throw ArgumentOutOfRangeException("index");
    return texts[size_t(type)];
}

// What is chosen is shown, and whether it can be confirmed.
void GuildSettingsUIPop::OnPropertyChanged() {
    static constexpr int kJoinTypes[] = {1729_text, 1730_text},
                         kPositionTypes[] = {1736_text, 1737_text, 1738_text};
    constexpr int kFromStage = 1724, kTooLittle = 853, kCreate = 1725;
    headIconSlot->SetSlot(Slot_GuildHeadIcon::KeyOf(headIconId));
    joinText->SetText(Text(TextOf(kJoinTypes, int(joinType))));
    positionText->SetText(Text(TextOf(kPositionTypes, int(positionType))));
    stageText->SetText(Format(Text(kFromStage), int(stageSlider->Value())));
    // At either end of the range the button that would lead beyond it is switched off.
    lowerButton->SetInteractable(stageSlider->Value() > stageSlider->MinValue());
    raiseButton->SetInteractable(stageSlider->Value() < stageSlider->MaxValue());
    if (currentPopType == GuildSettingsUIPopType::Edit) {
        confirmText->SetText(Text(kSave));
        // Close also reads this button to learn whether there is anything to save.
        confirmButton->SetInteractable(HasChanged());
    } else {
        bool canPay = System<ItemSystem>()->GetOwnItemCount(GuildSystem::CreateConsumeItemId) >=
                      GuildSystem::CreateConsumeQuantity;
        // When the player owns too little, the label itself gives the reason why the button is
        // off.
        confirmText->SetText(Text(canPay ? kCreate : kTooLittle));
        // Only an empty name is caught here; forbidden words are looked for on confirming.
        confirmButton->SetInteractable(canPay && !nameInput->Text().empty());
    }
}

GuildDataModel GuildSettingsUIPop::Chosen() const {
    // Starting from the saved guild carries along the fields that have no control here, such as
    // RoleTalk.
    GuildDataModel guild = savedGuild;
    guild.Name = nameInput->Text();
    guild.Introduce = introduceInput->Text();
    guild.HeadIconId = headIconId;
    guild.JoinType = joinType;
    guild.PositionType = positionType;
    guild.ClaimStage = int(stageSlider->Value());
    return guild;
}

bool GuildSettingsUIPop::HasChanged() const {
    auto settings = [](const GuildDataModel& guild) {
        return std::tuple(guild.Introduce, guild.HeadIconId, guild.JoinType, guild.PositionType,
                          guild.ClaimStage);
    };
    // Compares values, not edits: moving the stage from 40 to 50 and back to 40 counts as no
    // change.
    return settings(Chosen()) != settings(savedGuild);
}

// ---------------------------------------------------------------- choices

void GuildSettingsUIPop::ChooseHead() {
    GuildHeadOptionUIPop::Open(headIconId, [self = Ref<GuildSettingsUIPop>(this)](int id) {
        // Changes just the choice on show; the guild itself waits for Confirm.
        if (self) self->headIconId = id, self->OnPropertyChanged();
    });
}
void GuildSettingsUIPop::ChooseJoin() {
    GuildOptionUIPop::Open(GuildOptionUIPopType::Join, int(joinType),
                           [self = Ref<GuildSettingsUIPop>(this)](int type) {
                               // The option's index is also the enum value, so a cast is enough.
                               if (self) self->joinType = GuildJoinType(type), self->OnPropertyChanged();
                           });
}
void GuildSettingsUIPop::ChoosePosition() {
    GuildOptionUIPop::Open(GuildOptionUIPopType::Position, int(positionType),
                           [self = Ref<GuildSettingsUIPop>(this)](int type) {
                               if (self)
                                   self->positionType = GuildPositionType(type), self->OnPropertyChanged();
                           });
}

// ---------------------------------------------------------------- founding and saving

void GuildSettingsUIPop::Confirm() {
    if (currentPopType == GuildSettingsUIPopType::Create)
        AskAndCreate();
    else
        Save(false);
}

void GuildSettingsUIPop::Reject() {
    // Stays off until OnPropertyChanged runs again, so the same text can't be sent in straight
    // away.
    confirmButton->SetInteractable(false);
    ShowNotice(kNote, kForbiddenWord);
}

static bool IsAvailable(const std::string& introduce) {
    return KivoExtension::IsAvailableString(introduce, KivoExtension::AvailableStringPattern::Content, true);
}

void GuildSettingsUIPop::AskAndCreate() {
    constexpr int kTitle = 1752, kSure = 1785;
    // Checked before the question, so nobody is asked to confirm a guild whose texts would be
    // turned down.
    if (!KivoExtension::IsAvailableString(nameInput->Text(), KivoExtension::AvailableStringPattern::Name) ||
        !IsAvailable(introduceInput->Text()))
        return Reject();
    AskToConfirm(kTitle, Text(kSure), [self = Ref<GuildSettingsUIPop>(this)] {
        if (self) self->Create();
    });
}

// The list of guilds below leads on to the new one.
Task<> GuildSettingsUIPop::Create() {
    bool created = co_await Guilds().CreateGuildAsync(Chosen());
    if (!Alive()) co_return;
    if (created)
        CloseThen({});
    else
        confirmButton->SetInteractable(false);
}

Task<> GuildSettingsUIPop::Save(bool andClose) {
    // Taken before the wait, so savedGuild later becomes exactly what was sent, whatever is typed
    // meanwhile.
    GuildDataModel chosen = Chosen();
    if (!IsAvailable(chosen.Introduce)) co_return Reject();
    bool saved = co_await Guilds().ModifyGuildSettingsAsync(chosen);
    if (!Alive()) co_return;
    // The new basis for HasChanged; after a failure the old one stays.
    if (saved) savedGuild = chosen;
    confirmButton->SetInteractable(false);
    // A failed save closes the popup even when andClose is false.
    if (andClose || !saved) CloseThen({});
}

void GuildSettingsUIPop::Close() {
    // Founding is dropped without a question. When editing, a confirm button that is off stands
    // for nothing to save.
    if (currentPopType == GuildSettingsUIPopType::Create || !confirmButton->Interactable())
        return CloseThen({});
    Ref<GuildSettingsUIPop> self(this);
    AskToSave(
        [self] {
            if (self) self->CloseThen({});
        },
        [self] {
            // Saves and then closes, unless the introduction is rejected, which leaves the popup
            // open.
            if (self) self->Save(true);
        });
}

// ---------------------------------------------------------------- the end

static constexpr int kDisband = 1727;

void GuildSettingsUIPop::Disband() {
    constexpr int kSure = 1786;
    AskToConfirm(kDisband, Text(kSure), [self = Ref<GuildSettingsUIPop>(this)] {
        if (self) self->DisbandNow();
    });
}

// The guild's page below closes as well once it is seen again.
Task<> GuildSettingsUIPop::DisbandNow() {
    constexpr int kGone = 1787;
    bool gone = co_await Guilds().DisbandGuildAsync();
    // The notice is awaited first, so the popup closes after the player has dismissed it. It needs
    // nothing from the popup and appears even if that has gone.
    if (gone) co_await ShowNotice(kDisband, kGone);
    // One check after both waits is enough, since no member is used between them.
    if (!Alive()) co_return;
    if (gone)
        CloseThen({});
    else
        disbandButton->SetInteractable(false);
}

// ---------------------------------------------------------------- the leaders' message

void GuildRoleTalkEditUIPop::Initialize() {
    if (auto guild = Guilds().TryGetSelfGuildData()) savedTalk = guild->RoleTalk;
    // Set silently, so the single call below settles the state.
    roleTalkInput->SetTextWithoutNotify(savedTalk);
    OnPropertyChanged();
}

Task<> GuildRoleTalkEditUIPop::SaveAndClose() {
    auto guild = Guilds().TryGetSelfGuildData();
    // The guild may have gone while the message was being written; then there is nothing to save
    // to.
    if (!guild) co_return CloseThen({});
    if (!SelectDisableText(roleTalkInput->Text())) {
        co_await ShowNotice(kNote, kForbiddenWord);
        // The popup stays open with its text, so the message can be reworded.
        co_return;
    }
    // The request takes a whole guild, so the other settings go along as they are held now.
    // Working on a copy leaves the held guild alone until the request is through.
    GuildDataModel changed = *guild;
    changed.RoleTalk = roleTalkInput->Text();
    co_await Guilds().ModifyGuildSettingsAsync(std::move(changed));
    // Closes whether or not the request succeeded, as its result is not looked at.
    if (Alive()) CloseThen({});
}

void GuildRoleTalkEditUIPop::Close() {
    // As in the settings popup, the button's state tells whether a question is needed.
    if (!saveButton->Interactable()) return CloseThen({});
    Ref<GuildRoleTalkEditUIPop> self(this);
    AskToSave(
        [self] {
            if (self) self->CloseThen({});
        },
        [self] {
            if (self) self->SaveAndClose();
        });
}

COMPONENTS(Slot_ConsumeItem, GuildSettingsUIPop, GuildRoleTalkEditUIPop)
