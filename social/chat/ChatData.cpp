/*
 * Turns a chat row from the server into a model and its message into text for display. What a
 * player wrote is shown as plain text. For a guild event the message is merely an argument, a name
 * or a stage number, and MessageOption chooses the sentence it is put into.
 */
#include "social/chat/ChatData.h"

#include "data/tables/Guilds.h"
#include "engine/core/Format.h"
#include "engine/core/Number.h"
#include "engine/render/Text.h"
#include "shell/Services.h"

// Both must match: the same id on another server counts as somebody else.
bool PlayerInfoDataModel::IsSelf() const { return UserId == User().Id && ServerId == User().ServerNumber; }

ChatDataModel::ChatDataModel(const ZVTalkMessageList& row, int guildSequenceId)
    : PlayerInfoDataModel{row._UserId,   row._ServerId,  row._Ranking,  row._HeadMarkId,
                          row._UserName, row._GuildName, row._GameStage},
      Message(row._Message),
      MessageType(ChatMessageType(row._MessageType)),
      MessageOption(ChatMessageOption(row._MessageOption)),
      SendTime(row._SendTicks),
      Sequence(row._Sequence),
      GuildSequenceId(guildSequenceId) {}

// The monster that a guild has beaten together, by the number of its stage.
static std::string GiantOf(const std::string& stage) {
    // Text that isn't a number is looked up as stage 0; where no row is found, the text itself is
    // shown.
    auto row = SelectGuildStage(TryParse<int32_t>(stage).value_or(0));
    return row ? DataText("MONSTER_NAME_", row->MonsterId) : PlainText(stage);
}

std::string ChatDataModel::GetFormattedMessage() const {
    using enum ChatMessageOption;
    constexpr int kUpgrade = 1808, kCleared = 1809, kJoin = 1810, kLeave = 1811, kMaster = 1806,
                  kViceMaster = 1812;
    if (MessageType == ChatMessageType::General) return PlainText(Message);
    std::string name = "<color=#FFFAC2FF>" + PlainText(Message) + "</color>";
    // GuildCleared with the message "12" names the monster of guild stage 12, while
    // GuildMemberJoin puts the coloured name into its sentence.
    switch (MessageOption) {
        case GuildUpgrade:
            return Format(Text(kUpgrade), PlainText(Message));
        case GuildCleared:
            return Format(Text(kCleared), GiantOf(Message));
        case GuildMemberJoin:
            return Format(Text(kJoin), name);
        case GuildMemberLeave:
            return Format(Text(kLeave), name);
        case GuildChangeMaster:
            return Format(Text(kMaster), name);
        case GuildChangeViceMaster:
            return Format(Text(kViceMaster), name);
    }
    // An option without a case, such as 0, ends here and shows the bare message.
    return PlainText(Message);
}
