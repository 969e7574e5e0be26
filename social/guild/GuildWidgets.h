// The small widgets that guild screens share.
#pragma once

#include "data/tables/Guilds.h"
#include "engine/ui/UIText.h"
#include "framework/Names.h"
#include "shell/Pictures.h"
#include "social/guild/GuildDataModel.h"

// A guild's emblem, with its level if that matters there.
class Slot_GuildHeadIcon : public Component {
    PANEL(Slot_GuildHeadIcon, Component, field(iconImage), field(levelGroup), field(levelText))

public:
    void SetSlot(const std::string& key);
    void SetSlot(const GuildDataModel& guildData, bool showLevel);
    // The emblem's content key.
    static std::string KeyOf(int headIconId);

private:
    Ref<UIImage> iconImage;
    Ref<SceneObject> levelGroup;
    Ref<UIText> levelText;
};

class Slot_ProgressBar : public Component {
    PANEL(Slot_ProgressBar, Component, field(contentText), field(fillImage))

public:
    void SetSlot(const std::string& content, float fillAmount);
    // What a guild has of what its next level takes.
    void SetExp(const GuildDataModel& guild);

private:
    Ref<UIText> contentText;
    Ref<UIImage> fillImage;
};

// One of the week's giants. Whoever comes after the one that stands is still a secret.
class Slot_GuildBossHead : public Component {
    PANEL(Slot_GuildBossHead, Component, field(_monsterIcon), field(_objClear), field(_objUnknown))

public:
    enum State { Fallen, Standing, Unknown };
    void SetSlot(int monsterId, int occupationId, State state);
    // In the order in which they come; `standing` is the place of the one that is fought.
    static void SetSlots(const std::vector<Ref<Slot_GuildBossHead>>& slots,
                         const RowsOf<GuildStageDataModel>& giants, int standing);

private:
    Ref<UIImage> _monsterIcon;
    Ref<SceneObject> _objClear, _objUnknown;
};
