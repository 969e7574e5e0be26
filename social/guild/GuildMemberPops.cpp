/*
 * Runs the windows about a guild's people: the list of members, the management of one of them and
 * the list of applicants. All three read the player's own guild from GuildSystem and keep copies
 * of what they show. One cell class draws members and applicants, each overload hiding what only
 * the other needs. Both lists show what is known at once, ask the server in Begin and redraw when
 * GuildSystem reports a change. The player's role decides which buttons can be used. Leaving,
 * expelling and naming a new master ask for confirmation first.
 */
#include "social/guild/GuildMemberPops.h"

#include "framework/ui/UIManager.h"
#include "shell/Notice.h"
#include "shell/StageOf.h"
#include "social/friends/SocialSystem.h"

static GuildSystem& Guilds() { return *System<GuildSystem>(); }

std::string GetRoleTypeString(GuildRoleType role) {
    static constexpr int kRoles[] = {1758_text, 1759_text, 1760_text};
    // The names stand in the order of GuildRoleType. The role is cast from the server's number, so
    // one beyond the end is possible: 7 becomes index 2, the plain member. A negative one turns
    // into a huge size_t and ends there too.
    return Text(kRoles[std::min(size_t(role), std::size(kRoles) - 1)]);
}

// ---------------------------------------------------------------- a member

template <class Data>
void ScrollCell_GuildMember::ShowPerson(const Data& data) {
    // Set for members and applicants alike; the buttons of the row act on this id later.
    userId = data.UserId;
    headIconSlot->SetAvatarImageAsync(data.HeadIconId);
    headIconSlot->SetFrameImageAsync(Slot_HeadIcon::NullCaseFrameImageAssetId);
    nameText->SetText(PlainText(data.UserName));
    onlineText->SetText(GameApplication::DateTimeToOnlineTime(data.LastLogonTime));
}

void ScrollCell_GuildMember::SetScrollCell(const GuildMemberDataModel& memberData, GuildRoleType userRoleType,
                                           bool isSelf) {
    constexpr int kWeekActive = 1702, kTotalActive = 1703;
    ShowPerson(memberData);
    roleText->SetText(GetRoleTypeString(memberData.RoleType));
    content1Text->SetText(Format("{0} {1}", Text(kWeekActive), memberData.WeekActiveValue));
    content2Text->SetText(Format("{0} {1}", Text(kTotalActive), memberData.TotalActiveValue));
    // A master manages everybody else, a vice master plain members only, and a member nobody. The
    // player's own row is left out below.
    bool leads = userRoleType == GuildRoleType::Master ||
                 (userRoleType == GuildRoleType::ViceMaster && !memberData.Leads());
    // Looks up the userId that ShowPerson has just set, so that call has to come first.
    bool isFriend = bool(System<SocialSystem>()->Find(userId));
    // The cell may have shown an applicant before, so the parts hidden there are switched on
    // again, and the applicant's two buttons off.
    roleText->SetActive(true);
    content2Text->SetActive(true);
    manageButton->SetActive(!isSelf && leads);
    addFriendButton->SetActive(!isSelf && !isFriend);
    friendImage->SetActive(!isSelf && isFriend);
    sentImage->SetActive(false);
    ignoreButton->SetActive(false);
    acceptButton->SetActive(false);
}

void ScrollCell_GuildMember::ManageMember() { GuildMemberManagementUIPop::Open(userId); }

Task<> ScrollCell_GuildMember::AddFriend() {
    constexpr int kNote = 21515, kSent = 951;
    // Kept for the comparison after the notice, as the cell can be given another person during the
    // wait.
    int64_t asked = userId;
    if (!co_await System<SocialSystem>()->SendFriendApplyAsync({{asked}}, {})) co_return;
    co_await ShowNotice(kNote, kSent, [self = Ref<ScrollCell_GuildMember>(this), asked] {
        if (!self || self->userId != asked) return;  // it shows another one by now
        self->addFriendButton->SetActive(false);
        self->sentImage->SetActive(true);
    });
}

// ---------------------------------------------------------------- somebody who has applied

void ScrollCell_GuildMember::SetScrollCell(const GuildApplyDataModel& data, GuildRoleType userRoleType,
                                           bool canAddMember) {
    constexpr int kStage = 1757;
    ShowPerson(data);
    content1Text->SetText(Format(Text(kStage), StageOf(data.GameStage)));
    for (const auto& part : {roleText, content2Text}) part->SetActive(false);
    for (const auto& part : {friendImage, sentImage}) part->SetActive(false);
    for (const auto& button : {manageButton, addFriendButton}) button->SetActive(false);
    // Plain members can see who has applied, but without the buttons to answer.
    bool leads = userRoleType != GuildRoleType::Member;
    ignoreButton->SetActive(leads);
    acceptButton->SetActive(leads);
    // In a full guild accepting is disabled but stays visible, while ignoring still works.
    acceptButton->SetInteractable(canAddMember);
}

void ScrollCell_GuildMember::Reply(bool accept) {
    constexpr int kWithdrawn = 23014;
    // Nobody waits for the answer here. On this one error the list on display is out of date and
    // is asked for again; the callback uses nothing of the cell, which may show somebody else by
    // then.
    Guilds().ReplyGuildApplyListAsync({{userId, accept}}, [](int errorCode) {
        if (errorCode == kWithdrawn) Guilds().GetGuildApplyListAsync();
    });
}

// ---------------------------------------------------------------- all members

void GuildMemberListUIPop::Initialize() {
    memberScrollRect->DataSetEvent.Add(this, &GuildMemberListUIPop::SetCell);
    Guilds().MemberListChanged.Add(this, &GuildMemberListUIPop::OnMemberListChanged);
    Guilds().ApplyListChanged.Add(this, &GuildMemberListUIPop::OnApplyListChanged);
    // Shows the members known so far, before Begin brings the server's list.
    OnMemberListChanged();
}

Task<> GuildMemberListUIPop::Begin() {
    bool arrived = co_await Guilds().GetGuildMemberListAsync();
    if (!Alive()) co_return;
    if (!arrived) co_return CloseThen({});
    // On opening, the most active of the week come first within each role. A later change of the
    // members sorts by the last logon instead.
    ShowMembers([](const GuildMemberDataModel& member) { return member.WeekActiveValue; });
}

void GuildMemberListUIPop::OnMemberListChanged() {
    ShowMembers([](const GuildMemberDataModel& member) { return member.LastLogonTime.Ticks(); });
}

template <class More>
void GuildMemberListUIPop::ShowMembers(More more) {
    auto guild = Guilds().TryGetSelfGuildData();
    auto* self = guild ? guild->Member(User().Id) : nullptr;
    if (!self) return;  // has just left
    // Copies, so that the rows on display don't depend on the guild's map, which may change while
    // the window is open.
    selfMemberData = *self;
    allMemberDataWithoutSelf.clear();
    for (const auto& [id, member] : guild->AllMemberDataByUserId)
        if (id != User().Id) allMemberDataWithoutSelf.push_back(member);
    // Sorts upwards by role, so the master comes first and plain members last. The second value is
    // negated to put the greater one first: 80 and 50 become -80 and -50. Equal members keep the
    // order of the map.
    std::ranges::stable_sort(allMemberDataWithoutSelf, {}, [&](const GuildMemberDataModel& member) {
        return std::pair(member.RoleType, -int64_t(more(member)));
    });
    selfScrollCell->SetScrollCell(selfMemberData, selfMemberData.RoleType, true);
    leaveButton->SetActive(selfMemberData.RoleType != GuildRoleType::Master);
    // The count includes the player, whose row is apart from the list: 30 members make 29 rows
    // below.
    memberCountText->SetText(Format("{0}/{1}", guild->AllMemberDataByUserId.Count(), guild->MemberLimit()));
    memberScrollRect->ShowRows(int(allMemberDataWithoutSelf.size()));
    OnApplyListChanged();
}

void GuildMemberListUIPop::OnApplyListChanged() {
    if (auto guild = Guilds().TryGetSelfGuildData())
        applyListButton->SetActive(guild->AllApplyDataByUserId.Count() > 0);
}

void GuildMemberListUIPop::SetCell(ScrollCellBase& cell, DataSetEventArgs e) {
    if (e.index < 0 || size_t(e.index) >= allMemberDataWithoutSelf.size()) return;
    dynamic_cast<ScrollCell_GuildMember&>(cell).SetScrollCell(allMemberDataWithoutSelf[size_t(e.index)],
                                                              selfMemberData.RoleType, false);
}

void GuildMemberListUIPop::OpenGuildApplyListPop() {
    UIManager::Instance()->OpenPopAsync<GuildApplyListUIPop>();
}

static constexpr int kLeave = 1754;

void GuildMemberListUIPop::LeaveGuild() {
    constexpr int kSure = 1790;
    // The question can outlast this window, so the reference is checked before anything is done.
    AskToConfirm(kLeave, Text(kSure), [self = Ref<GuildMemberListUIPop>(this)] {
        if (self) self->LeaveNow();
    });
}

// The guild's page below closes as well once it is seen again.
Task<> GuildMemberListUIPop::LeaveNow() {
    constexpr int kHasLeft = 1763;
    bool left = co_await Guilds().LeaveGuildAsync();
    if (left) co_await ShowNotice(kLeave, kHasLeft);
    // Comes after both waits, as the window may be gone after either. If leaving has failed, the
    // window stays and the button is hidden until ShowMembers runs again.
    if (!Alive()) co_return;
    if (left)
        CloseThen({});
    else
        leaveButton->SetActive(false);
}

// ---------------------------------------------------------------- one member

void GuildMemberManagementUIPop::Open(int64_t memberId) { OpenWith<GuildMemberManagementUIPop>({memberId}); }

void GuildMemberManagementUIPop::Initialize() {
    // The toggles must stand in the order of GuildRoleType, as the index becomes the role: 0
    // master, 1 vice master, 2 member.
    for (size_t i = 0; i < roleToggles.size(); ++i)
        roleToggles[i]->onValueChanged.Add([this, role = GuildRoleType(i)](const bool& isOn) {
            if (isOn) SetRoleType(role);
        });
}

void GuildMemberManagementUIPop::ReceiveMessage(const ValueList& parameters) {
    auto guild = Guilds().TryGetSelfGuildData();
    auto* self = guild ? guild->Member(User().Id) : nullptr;
    auto* managed = guild ? guild->Member(parameters.at(0).As<int64_t>()) : nullptr;
    // Either of the two may have left since the row was drawn; then there is nothing to manage.
    if (!self || !managed) return CloseThen({});
    // A copy, which Save later sends with the new role. SetRoleType compares with it to tell
    // whether anything has changed.
    member = *managed;
    viceMasterWithoutCurrentMemberCount = 0;
    // Counts the other vice masters only. The managed member is left out, because whether they
    // take a place depends on the choice still to be made.
    for (const auto& [id, other] : guild->AllMemberDataByUserId)
        viceMasterWithoutCurrentMemberCount +=
            id != member.UserId && other.RoleType == GuildRoleType::ViceMaster;
    // Only the master can change a role, and a vice master can be named only while the others
    // leave a place. Somebody who is one already can be set back to it after trying another role,
    // even when all places are taken.
    for (size_t i = 0; i < roleToggles.size(); ++i)
        roleToggles[i]->SetInteractable(self->RoleType == GuildRoleType::Master &&
                                        (GuildRoleType(i) != GuildRoleType::ViceMaster ||
                                         viceMasterWithoutCurrentMemberCount < maxViceMasterCount));
    expelButton->SetInteractable(self->Leads());
    headIconSlot->SetAvatarImageAsync(member.HeadIconId);
    headIconSlot->SetFrameImageAsync(Slot_HeadIcon::NullCaseFrameImageAssetId);
    nameText->SetText(PlainText(member.UserName));
    // Comes last, as it needs both the member and the count from above. It starts with the present
    // role, so saving is disabled until another is chosen.
    SetRoleType(member.RoleType);
}

void GuildMemberManagementUIPop::SetRoleType(GuildRoleType role) {
    roleType = role;
    roleToggles.at(size_t(role))->SetIsOnWithoutNotify(true);
    // With one other vice master this shows 2 while that role is chosen here, and 1 for any other
    // role.
    viceMasterCountText->SetText(
        Format("({0}/{1})", viceMasterWithoutCurrentMemberCount + (role == GuildRoleType::ViceMaster),
               maxViceMasterCount));
    saveButton->SetInteractable(role != member.RoleType);
}

void GuildMemberManagementUIPop::SaveAndClose() {
    constexpr int kNewMaster = 1713, kSure = 1712;
    // Any other role is saved at once; only a new master needs a second yes.
    if (roleType != GuildRoleType::Master) return void(Save());
    AskToConfirm(kNewMaster, Text(kSure), [self = Ref<GuildMemberManagementUIPop>(this)] {
        if (self) self->Save();
    });
}

Task<> GuildMemberManagementUIPop::Save() {
    GuildMemberDataModel changed = member;
    changed.RoleType = roleType;
    co_await Guilds().ModifyGuildMemberSettingsAsync(std::move(changed));
    if (Alive()) CloseThen({});
}

void GuildMemberManagementUIPop::ExpelMember() {
    constexpr int kExpel = 1769, kSure = 1767;
    AskToConfirm(kExpel, Text(kSure), [self = Ref<GuildMemberManagementUIPop>(this)] {
        if (self) self->ExpelNow();
    });
}

Task<> GuildMemberManagementUIPop::ExpelNow() {
    bool gone = co_await Guilds().ExpelGuildMemberAsync(member.UserId);
    // The window may have been closed during the wait. If it is still open and the member could
    // not be expelled, it stays with that button disabled.
    if (!Alive()) co_return;
    if (gone)
        CloseThen({});
    else
        expelButton->SetInteractable(false);
}

// ---------------------------------------------------------------- all who have applied

void GuildApplyListUIPop::Initialize() {
    applyScrollRect->DataSetEvent.Add(this, &GuildApplyListUIPop::SetCell);
    Guilds().ApplyListChanged.Add(this, &GuildApplyListUIPop::ShowApplicants);
    // Members matter here as well: when one joins or leaves, the guild may become full or have
    // room again, and the accept buttons depend on that.
    Guilds().MemberListChanged.Add(this, &GuildApplyListUIPop::ShowApplicants);
    ShowApplicants();
}

Task<> GuildApplyListUIPop::Begin() {
    bool arrived = co_await Guilds().GetGuildApplyListAsync();
    if (!arrived && Alive()) CloseThen({});
}

void GuildApplyListUIPop::ShowApplicants() {
    auto guild = Guilds().TryGetSelfGuildData();
    // Without a guild the rows stay as they were.
    if (!guild) return;
    allApplyData.clear();
    for (const auto& [id, applicant] : guild->AllApplyDataByUserId) allApplyData.push_back(applicant);
    // Greater puts the latest first: whoever logged on at 12 stands before whoever did at 10. For
    // the same logon the later application comes first.
    std::ranges::stable_sort(allApplyData, std::greater(), [](const GuildApplyDataModel& applicant) {
        return std::pair(applicant.LastLogonTime, applicant.ApplyTime);
    });
    // Must be set before the rows are shown, as SetCell reads it for the accept buttons.
    isFull = guild->IsFull();
    memberFullText->SetActive(isFull);
    applyScrollRect->ShowRows(int(allApplyData.size()));
}

void GuildApplyListUIPop::SetCell(ScrollCellBase& cell, DataSetEventArgs e) {
    if (e.index < 0 || size_t(e.index) >= allApplyData.size()) return;
    // The role is looked up for each cell, so a change shows at the next redraw. Somebody no
    // longer found counts as a plain member and gets no buttons.
    auto self = Guilds().TryGetSelfGuildMemberData(User().Id);
    dynamic_cast<ScrollCell_GuildMember&>(cell).SetScrollCell(
        allApplyData[size_t(e.index)], self ? self->RoleType : GuildRoleType::Member, !isFull);
}

COMPONENTS(ScrollCell_GuildMember, GuildMemberListUIPop, GuildMemberManagementUIPop, GuildApplyListUIPop)
