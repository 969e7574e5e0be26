/*
 * Keeps the client's picture of the guilds in step with the server. A request goes out with a
 * callback made of two parts: an apply step, which changes what is held and raises events where
 * screens must redraw, and the caller's own callback. The guilds lie in AllGuildDataByGuildId,
 * with members and applicants inside them, and User().GuildSequenceId says which one is the
 * player's. A guild therefore has to be held before Enter can find its name or a list of members
 * can be stored in it.
 */
#include "social/guild/GuildSystem.h"

#include "economy/ItemSystem.h"
#include "shell/GameSetting.h"

using Purpose = GuildPacket::NetSysEvt;

// ---------------------------------------------------------------- what is held

GuildDataModel* GuildSystem::Held(int sequenceId) {
    // The pointer is good only as long as the guild stays in the map, so it is used within one
    // apply step and not kept across a wait.
    auto* guild = AllGuildDataByGuildId.Find(sequenceId);
    return guild ? guild->get() : nullptr;
}

// Finds the guild by the id that Enter last set. The caller shares ownership, so the object lives
// on for it even after GetGuildListAsync has emptied the map.
GuildSystem::Guild GuildSystem::TryGetSelfGuildData() {
    auto* guild = AllGuildDataByGuildId.Find(User().GuildSequenceId);
    return guild ? *guild : nullptr;
}

std::optional<GuildMemberDataModel> GuildSystem::TryGetSelfGuildMemberData(int64_t userId) {
    auto guild = TryGetSelfGuildData();
    // A copy goes out: changing it leaves the held member as it was, which lets a caller prepare
    // an edit and drop it again.
    auto* member = guild ? guild->Member(userId) : nullptr;
    return member ? std::optional(*member) : std::nullopt;
}

template <class Answer>
void GuildSystem::Hold(const Answer& answer) {
    // A known guild is updated in place rather than replaced, so whoever shares the object sees
    // the new values without fetching it again.
    if (auto* guild = Held(answer._SequenceId))
        guild->UpdateData(answer);
    else
        AllGuildDataByGuildId.Set(answer._SequenceId, std::make_shared<GuildDataModel>(answer));
}

void GuildSystem::Enter(int sequenceId) {
    // The id has to be set first, because TryGetSelfGuildData looks the guild up by it. A guild
    // that is not held leaves the name empty, so callers store the guild before they enter it.
    User().GuildSequenceId = sequenceId;
    auto guild = TryGetSelfGuildData();
    User().GuildName = guild ? guild->Name : "";
}

// With these the server says that the player has no guild, or no longer.
void GuildSystem::ForgetIfGuildless(int errorCode) {
    // Only the player's tie is cut: the guild itself stays in the map, and no event is raised
    // here.
    if (errorCode == 23003 || errorCode == 23004 || errorCode == 23023) Enter(0);
}

// Joins an apply step and the caller's callback for one kind of request. The callback is wrapped
// so that ForgetIfGuildless runs before it; the caller then already finds the player without a
// guild when the server says so. An empty callback is allowed. The closures hold this, so the
// system has to outlive its open requests.
template <class TAnswer, class Apply>
PacketCallback<TAnswer> GuildSystem::Take(Purpose purpose, Apply apply, Done callback) {
    auto done = [this, callback = std::move(callback)](int errorCode) {
        ForgetIfGuildless(errorCode);
        if (callback) callback(errorCode);
    };
    return Receive<TAnswer>(std::move(apply), Done(std::move(done)), PacketError(purpose));
}

// ---------------------------------------------------------------- asking

Task<bool> GuildSystem::GetSysTicksAsync() {
    // Goes straight to Receive, since the answer concerns no guild. The clock it sets is what the
    // battle schedule and the times noted below are read from.
    return m_CommonClientPacket.SendGetSysTicksAsync(Receive<ZVRR_GetSysTicks>(
        [](const ZVRR_GetSysTicks& answer) { GameSetting::SetCurrentTime(answer._SysTicks); }, Done(),
        PacketError(CommonClientPacket::NetSysEvt::GetSysTicks)));
}

Task<bool> GuildSystem::GetGuildListAsync(Done callback) {
    auto apply = [this](const ZVRR_GetGuildList& answer) {
        // Guilds that the server no longer lists vanish here, along with the applicants held in
        // them. A page that still shares an old object keeps one that later answers will not
        // update.
        AllGuildDataByGuildId.Clear();
        for (const auto& row : answer._DataList) Hold(row);
        // Comes after the rows are held, for Enter takes the guild's name from them.
        Enter(answer._GuildSequenceId);
        GuildListChanged();
    };
    return m_GuildPacket.GetGuildListAsync(
        Take<ZVRR_GetGuildList>(Purpose::GET_GUILD_LIST, apply, std::move(callback)));
}

Task<bool> GuildSystem::GetGuildDetailAsync(Done callback) {
    auto apply = [this](const ZVRR_GetGuildDetail& answer) {
        Hold(answer);
        Enter(answer._SequenceId);  // meanwhile it may be another
        // The first battle scheduled for the current time counts, and 0 stands for none. The
        // choice rests on the clock, so GetSysTicksAsync should have run before.
        auto battles = SelectGuildSchedule(GameSetting::CurrentTime());
        User().GuildBattleId = battles.empty() ? 0 : battles.front().GuildBattleId;
        User().ChallengeTimes = answer._ChallengeTimes;
        MemberListChanged();
    };
    return m_GuildPacket.GetGuildDetailAsync(
        User().GuildSequenceId,
        Take<ZVRR_GetGuildDetail>(Purpose::GET_GUILD_DETAIL, apply, std::move(callback)));
}

Task<bool> GuildSystem::GetGuildMemberListAsync(Done callback) {
    auto apply = [this](const ZVRR_GetGuildMemberList& answer) {
        // The answer is matched by its own id, not the player's present one. If that guild is no
        // longer held the rows are dropped, yet the event is still raised.
        if (auto* guild = Held(answer._SequenceId)) {
            auto& members = guild->AllMemberDataByUserId;
            members.Clear();
            for (const auto& row : answer._DataList) members.Set(row._UserId, GuildMemberDataModel(row));
            // The count is a field of its own beside the map, so it is set anew here and has to be
            // kept in step wherever members come or go.
            guild->MemberCount = members.Count();
        }
        MemberListChanged();
    };
    return m_GuildPacket.GetGuildMemberListAsync(
        User().GuildSequenceId,
        Take<ZVRR_GetGuildMemberList>(Purpose::GET_GUILD_MEMBER_LIST, apply, std::move(callback)));
}

Task<bool> GuildSystem::GetGuildApplyListAsync(Done callback) {
    auto apply = [this](const ZVRR_GetGuildApplyList& answer) {
        if (auto* guild = Held(answer._SequenceId)) {
            auto& applicants = guild->AllApplyDataByUserId;
            // The list is replaced as a whole, so applicants answered by another leader do not
            // linger.
            applicants.Clear();
            for (const auto& row : answer._DataList) applicants.Set(row._UserId, GuildApplyDataModel(row));
        }
        ApplyListChanged();
    };
    return m_GuildPacket.GetGuildApplyListAsync(
        User().GuildSequenceId,
        Take<ZVRR_GetGuildApplyList>(Purpose::GET_GUILD_APPLY_LIST, apply, std::move(callback)));
}

Task<bool> GuildSystem::GetGuildRankingListAsync(Done callback) {
    auto apply = [this](const ZVRR_GetGuildRankingList& answer) {
        // Nothing is cleared first: ranked guilds are added to those already held or refresh them.
        // No event follows, so a screen has to wait for the callback or the task.
        for (const auto& row : answer._DataList) Hold(row);
    };
    return m_GuildPacket.GetGuildRankingListAsync(
        Take<ZVRR_GetGuildRankingList>(Purpose::GET_GUILD_RANKING_LIST, apply, std::move(callback)));
}

// ---------------------------------------------------------------- coming and going

Task<bool> GuildSystem::CreateGuildAsync(GuildDataModel data, Done callback) {
    ZVR_CreateGuild request{User().Id,       data.Name,          data.Introduce,
                            data.HeadIconId, int(data.JoinType), int(data.PositionType),
                            data.ClaimStage};
    // The request above has to be filled before data moves into the closure; afterwards its
    // strings could be empty.
    auto apply = [this, data = std::move(data)](const ZVRR_CreateGuild& answer) {
        // The answer is used only for the new id and the challenge times. The rest of the guild is
        // put together here from what was sent, and its first member from the player's own data.
        auto guild = std::make_shared<GuildDataModel>(data);
        guild->SequenceId = answer._SequenceId;
        GuildMemberDataModel master;
        master.UserId = User().Id;
        master.UserName = User().UserName;
        master.HeadIconId = User().HeadMarkId;
        // Without a master entry for the player, TryGetSelfGuildMemberData would find nobody in
        // the new guild until the members were fetched.
        master.RoleType = GuildRoleType::Master;
        master.JoinTime = master.LastLogonTime = GameSetting::CurrentTime();
        guild->AllMemberDataByUserId.Set(master.UserId, master);
        AllGuildDataByGuildId.Set(answer._SequenceId, std::move(guild));
        // The guild is already in the map at this point, so Enter finds its name.
        Enter(answer._SequenceId);
        User().ChallengeTimes = answer._ChallengeTimes;
        // The price, 500 of item 201, is taken off the client's own stock only in this step, so a
        // refused founding costs nothing here.
        System<ItemSystem>()->ModifyUserItem(CreateConsumeItemId, CreateConsumeQuantity,
                                             QuantityChange::Less);
        GuildListChanged();
    };
    return m_GuildPacket.CreateGuildAsync(
        std::move(request),
        Take<ZVRR_CreateGuild>(Purpose::CREATE_GUILD, std::move(apply), std::move(callback)));
}

Task<bool> GuildSystem::DisbandGuildAsync(Done callback) {
    auto apply = [this](const ZVRR_ReturnSpace&) {
        // Has to come before Enter(0), which overwrites the id that says what to remove.
        AllGuildDataByGuildId.Remove(User().GuildSequenceId);
        Enter(0);
        GuildListChanged();
    };
    return m_GuildPacket.DisbandGuildAsync(
        User().GuildSequenceId, User().Id,
        Take<ZVRR_ReturnSpace>(Purpose::DISBAND_GUILD, apply, std::move(callback)));
}

Task<bool> GuildSystem::JoinGuildAsync(int sequenceId, Done callback) {
    auto apply = [this](const ZVRR_JoinGuild& answer) {
        // The cast picks the plain detail answer, so that a joined guild is stored through the
        // same form of Hold as in GetGuildDetailAsync.
        Hold(static_cast<const ZVRR_GetGuildDetail&>(answer));
        Enter(answer._SequenceId);
        User().ChallengeTimes = answer._ChallengeTimes;
        MemberListChanged();
    };
    return m_GuildPacket.JoinGuildAsync(
        sequenceId, User().Id, Take<ZVRR_JoinGuild>(Purpose::JOIN_GUILD, apply, std::move(callback)));
}

Task<bool> GuildSystem::ApplyGuildAsync(int sequenceId, Done callback) {
    // An application changes nothing that is held, hence the empty apply step. The caller learns
    // the outcome from its callback or the task.
    return m_GuildPacket.ApplyGuildAsync(
        sequenceId, User().Id,
        Take<ZVRR_ReturnSpace>(
            Purpose::APPLY_GUILD, [](const ZVRR_ReturnSpace&) {}, std::move(callback)));
}

Task<bool> GuildSystem::LeaveGuildAsync(Done callback) {
    auto apply = [this](const ZVRR_ReturnSpace&) {
        // The guild stays held, for it goes on without the player; only the player's own entry and
        // place in the count go. This needs the old id, so it comes before Enter(0).
        if (auto guild = TryGetSelfGuildData()) {
            guild->AllMemberDataByUserId.Remove(User().Id);
            --guild->MemberCount;
        }
        Enter(0);
        User().GuildQuitTime = GameSetting::CurrentTime();
        MemberListChanged();
    };
    return m_GuildPacket.LeaveGuildAsync(
        User().GuildSequenceId, User().Id,
        Take<ZVRR_ReturnSpace>(Purpose::LEAVE_GUILD, apply, std::move(callback)));
}

// ---------------------------------------------------------------- leading

Task<bool> GuildSystem::ReplyGuildApplyListAsync(std::vector<ReplyGuildApplyDataModel> data, Done callback) {
    ZVR_ReplyGuildApplyList request{User().GuildSequenceId, User().Id};
    // Filled before data moves into the closure, which needs the replies again to know whose
    // applications are settled.
    for (const auto& reply : data) request._DataList.push_back({reply.UserId, reply.ApplyResult});
    auto apply = [this, data = std::move(data)](const ZVRR_ReplyGuildApplyList& answer) {
        GuildDataModel* guild = Held(answer._SequenceId);
        if (!guild) return;
        // The rows are the applicants who became members. Add refuses an id that is already there,
        // so nobody is counted twice: with 28 members and two new rows the count becomes 30, with
        // one of them already known 29.
        for (const auto& row : answer._DataList)
            if (guild->AllMemberDataByUserId.Add(row._UserId, GuildMemberDataModel(row)))
                ++guild->MemberCount;
        if (!answer._DataList.empty()) MemberListChanged();
        // Goes through the replies, not the rows, so that refused applicants leave the list as
        // well as accepted ones.
        for (const auto& reply : data) guild->AllApplyDataByUserId.Remove(reply.UserId);
        ApplyListChanged();
    };
    return m_GuildPacket.ReplyGuildApplyListAsync(
        std::move(request), Take<ZVRR_ReplyGuildApplyList>(Purpose::REPLY_GUILD_APPLY_LIST, std::move(apply),
                                                           std::move(callback)));
}

Task<bool> GuildSystem::ExpelGuildMemberAsync(int64_t memberId, Done callback) {
    auto apply = [this](const ZVRR_ExpelGuildMember& answer) {
        GuildDataModel* guild = Held(answer._SequenceId);
        // The count falls only if the member was really in the map, so a repeated answer does not
        // lower it twice.
        if (guild && guild->AllMemberDataByUserId.Remove(answer._ExpelId)) --guild->MemberCount;
        MemberListChanged();
    };
    return m_GuildPacket.ExpelGuildMemberAsync(
        User().GuildSequenceId, User().Id, memberId,
        Take<ZVRR_ExpelGuildMember>(Purpose::EXPEL_GUILD_MEMBER, apply, std::move(callback)));
}

Task<bool> GuildSystem::ModifyGuildSettingsAsync(GuildDataModel data, Done callback) {
    // All settings are sent, changed or not, so data has to be a full copy of the player's own
    // guild: a RoleTalk left empty would be sent as empty. The name is not among them.
    ZVR_ModifyGuildSettings request{User().GuildSequenceId, User().Id,          data.Introduce,
                                    data.HeadIconId,        int(data.JoinType), int(data.PositionType),
                                    data.ClaimStage,        data.RoleTalk};
    // The answer carries no settings, so the copy that was sent is kept in the closure and written
    // into the held guild once the server agrees.
    auto apply = [this, data = std::move(data)](const ZVRR_ReturnSpace&) {
        if (auto* guild = Held(data.SequenceId)) guild->UpdateData(data);
    };
    return m_GuildPacket.ModifyGuildSettingsAsync(
        std::move(request),
        Take<ZVRR_ReturnSpace>(Purpose::MODIFY_GUILD_SETTINGS, std::move(apply), std::move(callback)));
}

Task<bool> GuildSystem::ModifyGuildMemberSettingsAsync(GuildMemberDataModel data, Done callback) {
    ZVR_ModifyGuildMemberSettings request{User().GuildSequenceId, User().Id, data.UserId, int(data.RoleType)};
    auto apply = [this, data = std::move(data)](const ZVRR_ReturnSpace&) {
        // The player may have lost the guild while the request was under way; then there is
        // nothing to change.
        auto guild = TryGetSelfGuildData();
        if (!guild) return;
        // Whoever names a new master steps down.
        auto* self = guild->AllMemberDataByUserId.Find(User().Id);
        // Runs before the new entry is written. If the player is the one named master, the role
        // drops to member here and the next step puts it back; in the other order the guild would
        // be left without a master.
        if (self && data.RoleType == GuildRoleType::Master) self->RoleType = GuildRoleType::Member;
        if (auto* member = guild->AllMemberDataByUserId.Find(data.UserId)) *member = data;
        MemberListChanged();
    };
    // A refused role says nothing about the player's own membership.
    return m_GuildPacket.ModifyGuildMemberSettingsAsync(
        std::move(request), Receive<ZVRR_ReturnSpace>(std::move(apply), std::move(callback),
                                                      PacketError(Purpose::MODIFY_GUILD_MEMBER_SETTINGS)));
}

Task<bool> GuildSystem::UpgradeGuildAsync(Done callback) {
    return m_GuildPacket.UpgradeGuildAsync(User().GuildSequenceId, User().Id,
                                           Take<ZVRR_UpgradeGuild>(
                                               Purpose::UPGRADE_GUILD,
                                               [this](const ZVRR_UpgradeGuild& answer) {
                                                   // Updates the held guild in place and raises no
                                                   // event, so the caller redraws by itself, as
                                                   // GuildUIPage::Upgrade does.
                                                   if (auto* guild = Held(answer._SequenceId))
                                                       guild->UpdateData(answer);
                                               },
                                               std::move(callback)));
}

// ---------------------------------------------------------------- together

Task<bool> GuildSystem::DonateGuildAsync(int weekly, GuildDailyExpItemDataModel::DonateItemSet donateItem,
                                         int scale, Done callback) {
    auto apply = [this, donateItem, scale](const ZVRR_DonateGuild& answer) {
        GuildDataModel* guild = Held(answer._SequenceId);
        if (guild) guild->UpdateData(answer);
        if (auto* self = guild ? guild->AllMemberDataByUserId.Find(User().Id) : nullptr) {
            // The guild's own values come with the answer, but the player's share is worked out
            // here: an item worth 10 given at scale 3 adds 30 to both the week and the total.
            self->WeekActiveValue += donateItem.activeValue * scale;
            self->TotalActiveValue += donateItem.activeValue * scale;
        }
        // Stands outside the checks above, so the items are taken off even when the guild or the
        // member is not held.
        System<ItemSystem>()->ModifyUserItem(donateItem.itemId, donateItem.quantity * scale,
                                             QuantityChange::Less);
    };
    return m_GuildPacket.DonateGuildAsync(
        User().GuildSequenceId, User().Id, weekly, donateItem.itemId, scale,
        Take<ZVRR_DonateGuild>(Purpose::DONATE_GUILD, apply, std::move(callback)));
}

Task<bool> GuildSystem::GuildSendAnsAsync(int guildBattleId, int weekly, int guildStageId, int hurtDamage,
                                          int status, PacketCallback<ZVRR_GuildSendAns> callback) {
    auto apply = [this](const ZVRR_GuildSendAns& answer) {
        if (auto* guild = Held(answer._SequenceId)) guild->UpdateData(answer);
        ++User().ChallengeTimes;
    };
    // Take passes on an error code alone, while this caller wants the answer too, so the same
    // wrapping is done here by hand.
    auto done = [this, callback = std::move(callback)](int errorCode,
                                                       const std::shared_ptr<ZVRR_GuildSendAns>& answer) {
        ForgetIfGuildless(errorCode);
        if (callback) callback(errorCode, answer);
    };
    // The request wants the stage before the battle, the reverse of this method's parameters. All
    // are whole numbers, so a swap would compile unnoticed.
    return m_GuildPacket.GuildSendAnsAsync(
        {User().GuildSequenceId, User().Id, guildStageId, guildBattleId, weekly, hurtDamage, status},
        Receive<ZVRR_GuildSendAns>(apply, PacketCallback<ZVRR_GuildSendAns>(std::move(done)),
                                   PacketError(Purpose::GUILD_SEND_ANS)));
}
