// The whole screen for one monster that has just come, or changed: it stands there while a line or three are
// typed, then the page closes by itself. A tap completes the line.
//
//     RewardShowUIPage::Open(drawn, [] { ... });                    // "it fell from its tree ..."
//     RewardShowUIPage::Open(monster, then, newOccupationId);       // it changes before the last line
#pragma once

#include "economy/gacha/CachaponSystem.h"
#include "engine/ui/UISelectable.h"
#include "engine/ui/UIText.h"
#include "monsters/detail/MonsterStage.h"
#include "shell/MessagePops.h"

class RewardShowUIPage : public UIPageBase {
    PANEL(RewardShowUIPage, UIPageBase, field(TalkConetent), field(TalkName), field(TalkBG), field(rays),
          field(monsterStage), field(rarity), field(charsPerSecond), field(CrossSecond), field(EndSecond),
          action(Press), action(SkipShow))

public:
    enum class EnumDialogueType { None, SceneTalk, MonsterTalk };
    // The callback runs once, however the page is left.
    static Task<> Open(cachaponMonsterData monster, Action0 end, int transferOccupation = 0);

    // ["EndShowEvent", callback, "cachaponMonsterData", monster, "TransferOccupationID", occupation]; the
    // last two for a monster that changes.
    void ReceiveMessage(const ValueList& parameters) override;

private:
    struct Line {
        std::string text;
        EnumDialogueType type = EnumDialogueType::MonsterTalk;
    };
    std::vector<Line> Lines() const;
    Routine Play();
    Routine Appear();
    Routine Transform();
    Routine Type(Line line);
    void Press() { bCanSkip = false; }
    void SkipShow();

    Ref<UIText> TalkConetent, TalkName;
    Ref<SceneObject> TalkBG;
    Ref<UIImage> rays, rarity;
    Ref<MonsterStage> monsterStage;
    // Seconds: between two letters (whatever the name says), before the next line, and after the last.
    float charsPerSecond = 0.2f, CrossSecond = 2, EndSecond = 2;

    cachaponMonsterData data;
    int OccupationID = 0;  // the new one; 0: it has only come
    Action0 ShowEndevent;
    bool bCanSkip = true;  // until a tap completes the line that is typed, or the first one that will be
};
