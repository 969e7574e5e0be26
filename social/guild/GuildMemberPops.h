// The members of the player's guild and those who would like to be: who they are, what their leaders may do.
#pragma once

#include "account/profile/Slot_HeadIcon.h"
#include "framework/ui/RecycleScrollRect.h"
#include "shell/MessagePops.h"
#include "social/guild/GuildSystem.h"

// Rows and popups for a guild's members and applicants. One row class serves both kinds of person:
// each SetScrollCell overload takes its own data model, and the row keeps a user id for its button
// actions. The member list and the applicant list start loading from OnStart through a coroutine
// and keep their people in vectors behind a scroll rect. The management popup is opened with a
// member's id alone and holds that member beside the role being chosen.
std::string GetRoleTypeString(GuildRoleType role);

// A member, or somebody who has applied.
class ScrollCell_GuildMember : public ScrollCellBase {
    PANEL(ScrollCell_GuildMember, ScrollCellBase, field(headIconSlot), field(nameText), field(roleText),
          field(onlineText), field(content1Text), field(content2Text), field(friendImage), field(sentImage),
          field(manageButton), field(addFriendButton), field(ignoreButton), field(acceptButton),
          action(ManageMember), action(AddFriend), action(IgnoreApply), action(AcceptApply))

public:
    // `userRoleType` is that of the player who looks at it.
    void SetScrollCell(const GuildMemberDataModel& memberData, GuildRoleType userRoleType, bool isSelf);
    void SetScrollCell(const GuildApplyDataModel& data, GuildRoleType userRoleType, bool canAddMember);

private:
    // Templated because members and applicants arrive as different model types. It is only
    // declared here, so it can be instantiated only where its definition is visible.
    template <class Data>
    void ShowPerson(const Data& data);
    void ManageMember();
    // SetScrollCell can give this row to somebody else while a request is pending, so userId read
    // after an await may not be the person who was clicked.
    Task<> AddFriend();
    void AcceptApply() { Reply(true); }
    void IgnoreApply() { Reply(false); }
    // Both answers to an application come through here; true accepts it, false turns it down.
    void Reply(bool accept);

    Ref<Slot_HeadIcon> headIconSlot;
    Ref<UIText> nameText, roleText, onlineText, content1Text, content2Text;
    Ref<SceneObject> friendImage, sentImage;
    Ref<UIButton> manageButton, addFriendButton, ignoreButton, acceptButton;
    int64_t userId = 0;
};

class GuildMemberListUIPop : public MessagePopBase {
    PANEL(GuildMemberListUIPop, MessagePopBase, field(selfScrollCell), field(memberScrollRect),
          field(memberCountText), field(applyListButton), field(leaveButton), action(OpenGuildApplyListPop),
          action(LeaveGuild), action(Close))

protected:
    void Initialize() override;
    // OnStart does not wait for the task, so Begin may resume long after this returns.
    void OnStart() override { Begin(); }

private:
    Task<> Begin();
    void OnMemberListChanged();
    void OnApplyListChanged();
    // Leaders first, and among equals whoever has more of it.
    template <class More>
    void ShowMembers(More more);
    void SetCell(ScrollCellBase& cell, DataSetEventArgs e);
    void OpenGuildApplyListPop();
    void LeaveGuild();
    Task<> LeaveNow();

    Ref<ScrollCell_GuildMember> selfScrollCell;
    Ref<RecycleVerticalScrollRect> memberScrollRect;
    Ref<UIText> memberCountText;
    Ref<UIButton> applyListButton, leaveButton;
    GuildMemberDataModel selfMemberData;
    std::vector<GuildMemberDataModel> allMemberDataWithoutSelf;
};

// One member's role, and the way out.
class GuildMemberManagementUIPop : public MessagePopBase {
    PANEL(GuildMemberManagementUIPop, MessagePopBase, field(headIconSlot), field(nameText),
          field(roleToggles), field(viceMasterCountText), field(expelButton), field(saveButton),
          action(ExpelMember), action(SaveAndClose), action(Close))

public:
    // Takes an id and no data, so the popup has to look the member up itself.
    static void Open(int64_t memberId);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;

private:
    static constexpr int maxViceMasterCount = 3;
    void SetRoleType(GuildRoleType role);
    void SaveAndClose();
    Task<> Save();
    void ExpelMember();
    Task<> ExpelNow();

    Ref<Slot_HeadIcon> headIconSlot;
    Ref<UIText> nameText, viceMasterCountText;
    std::vector<Ref<UIToggle>> roleToggles;  // by GuildRoleType
    Ref<UIButton> expelButton, saveButton;
    GuildMemberDataModel member;  // as it is held
    // The role being chosen, apart from member, which still has the role as held.
    GuildRoleType roleType = GuildRoleType::Member;
    // Leaves out the member on show so that the chosen role can be counted on top. With three vice
    // masters, editing one of them gives 2, and 2 + 1 still fits the limit of 3.
    int viceMasterWithoutCurrentMemberCount = 0;
};

class GuildApplyListUIPop : public MessagePopBase {
    PANEL(GuildApplyListUIPop, MessagePopBase, field(applyScrollRect), field(memberFullText), action(Close))

protected:
    void Initialize() override;
    void OnStart() override { Begin(); }

private:
    Task<> Begin();
    void ShowApplicants();
    void SetCell(ScrollCellBase& cell, DataSetEventArgs e);

    Ref<RecycleVerticalScrollRect> applyScrollRect;
    Ref<SceneObject> memberFullText;
    std::vector<GuildApplyDataModel> allApplyData;
    bool isFull = false;
};
