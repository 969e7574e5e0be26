/*
 * Presents one monster on a page of its own: an entrance, then typed lines, then the closing. Open
 * packs its arguments into a list that ReceiveMessage reads by position before it starts Play,
 * which runs Appear, Transform and Type one after the other. A nonzero OccupationID makes it the
 * page of a change, with lines from a table row and a new shape before the last of them. SkipShow
 * closes the page and reports the end.
 */
#include "economy/gacha/RewardShowUIPage.h"

#include "data/MonsterKeys.h"
#include "data/tables/Growth.h"
#include "engine/scene/Tween.h"
#include "engine/ui/TypedLine.h"
#include "framework/ZVDebugMsg.h"
#include "framework/audio/AudioManager.h"
#include "framework/ui/UIManager.h"
#include "monsters/MonsterSystem.h"
#include "shell/Pictures.h"
#include "shell/Services.h"

using Rarity = Enum_MonsterRarityType;

// Plays over the monster.
static void ShowEffect(const char* key, SceneObject& monster) {
    constexpr int kMilliseconds = 1500;
    GameApplication::Instance()->VFXset(key, UIRect::Ensure(monster), kMilliseconds);
}

Task<> RewardShowUIPage::Open(cachaponMonsterData monster, Action0 end, int transferOccupation) {
    ValueList message = {"EndShowEvent", end, "cachaponMonsterData", monster};
    // Left out when 0, so ReceiveMessage tells the two cases apart by the list's length: four
    // entries or six.
    if (transferOccupation) message.insert(message.end(), {"TransferOccupationID", transferOccupation});
    co_await OpenWith<RewardShowUIPage>(std::move(message));
}

void RewardShowUIPage::ReceiveMessage(const ValueList& parameters) {
    ShowEndevent = CallbackIn(parameters, 1);
    data = parameters.at(3).As<cachaponMonsterData>();
    if (parameters.size() > 5) OccupationID = parameters[5].As<int>();
    StartRoutine(Play());
}

// Repeated, a change is told by its last line alone.
std::vector<RewardShowUIPage::Line> RewardShowUIPage::Lines() const {
    if (!OccupationID) {
        const char* prefix = data.rarityType >= Rarity::UR  ? "MONSTER_GET_UR_"
                             : data.rarityType == Rarity::R ? "MONSTER_GET_R_"
                                                            : "MONSTER_GET_N_";
        return {{DataText(prefix, data.MonsterID)}};
    }
    auto row = SelectByMonsterIdAndOccupationId(data.MonsterID, OccupationID);
    // Given no lines, Play stops after the entrance and does not close the page itself.
    if (!row) return ZVDebugMsg::CustomDebugLog("無魔物轉職對話表"), std::vector<Line>();
    std::vector<Line> lines;
    for (auto [prefix, type] : {std::pair("TRANSFERDIALOGUE_1_", row->DialogueType1),
                                {"TRANSFERDIALOGUE_2_", row->DialogueType2},
                                {"TRANSFERDIALOGUE_3_", row->DialogueType3}})
        lines.push_back({DataText(prefix, row->TransferDialogueId), EnumDialogueType(type)});
    if (System<MonsterSystem>()->CheckSameOccupationMonster(data.MonsterID, OccupationID,
                                                            int(data.rarityType)))
        lines.erase(lines.begin(), lines.end() - 1);
    return lines;
}

Routine RewardShowUIPage::Play() {
    TalkBG->SetActive(false);
    TalkName->SetText(DataText("MONSTER_NAME_", data.MonsterID));
    co_await Appear();
    auto lines = Lines();
    for (size_t i = 0; i < lines.size(); ++i) {
        bool last = i + 1 == lines.size();
        // Turned on again for each later line, so cutting one short doesn't cut the next; the
        // first line uses the value it finds.
        if (i > 0) bCanSkip = true;
        if (last && OccupationID) co_await Transform();
        co_await Type(lines[i]);
        co_await WaitSeconds(last ? EndSecond : CrossSecond);
    }
    if (!lines.empty()) SkipShow();
}

Routine RewardShowUIPage::Appear() {
    bool isUR = data.rarityType >= Rarity::UR;
    monsterStage->Show(data.ModelKey());
    ShowPicture(rarity, RarityIconKey(std::min(int(data.rarityType), int(Rarity::UR))));
    rays->SetColor(isUR ? Color::Hex(0xFFD24AFF) : Color::Hex(0x9FE0FFFF));
    Tween::TurnBy(rays->Holder(), {0, 0, -360}, 40);
    AudioManager::PlaySoundEffect(isUR ? "Sound_LevelUp" : "Sound_Reward");
    SceneObject& figure = monsterStage->Holder();
    if (!OccupationID) ShowEffect("101001", figure);
    figure.scale = {0.01f, 0.01f, 1};
    Tween::Scale(figure, {1, 1, 1}, 0.5f, {.ease = Ease::OutBack});
    rarity->Holder().scale = {3, 3, 1};
    Tween::Scale(rarity->Holder(), {1, 1, 1}, 0.4f, {.delay = 0.3f, .ease = Ease::OutBounce});
    // The rarity picture settles last, at 0.3 + 0.4 = 0.7 seconds, so the gesture begins after
    // both movements have ended.
    co_await WaitSeconds(0.8f);
    monsterStage->Play("Happy");
}

Routine RewardShowUIPage::Transform() {
    TalkBG->SetActive(false);
    AudioManager::PlaySoundEffect("Sound_LevelUp");
    SceneObject& figure = monsterStage->Holder();
    ShowEffect("100207", figure);
    Tween::Scale(figure, {0.01f, 1.2f, 1}, 0.5f, {.ease = Ease::InBack});
    co_await WaitSeconds(0.5f);
    // The figure is now at its narrowest, 0.01 wide, which hides the change of model. ProfessionID
    // is set before ModelKey is asked again.
    data.ProfessionID = OccupationID;
    monsterStage->Show(data.ModelKey());
    Tween::Scale(figure, {1, 1, 1}, 0.5f, {.ease = Ease::OutBack});
    co_await WaitSeconds(0.5f);
    monsterStage->Play("Happy");
}

Routine RewardShowUIPage::Type(Line line) {
    TalkName->SetActive(line.type == EnumDialogueType::MonsterTalk);
    TalkBG->SetActive(true);
    // The value serves as the pause in seconds after each step of the typing, not as a rate: 0.05
    // gives at most twenty steps a second, and 0 or less becomes 0.01.
    float pause = std::max(charsPerSecond, 0.01f);
    size_t length = Utf16Length(line.text);
    // Clearing bCanSkip ends the typing, and the whole line appears at once through the call after
    // the loop.
    for (size_t shown = 0; shown < length && bCanSkip; ++shown) {
        TalkConetent->SetText(TypedLine(line.text, shown));
        co_await WaitSeconds(pause);
    }
    TalkConetent->SetText(line.text);
}

void RewardShowUIPage::SkipShow() {
    // Emptied first, so a second call reports nothing, and kept in a local so that the callback
    // can run after the closing without reading the page's fields.
    auto told = std::exchange(ShowEndevent, {});
    UIManager::Instance()->CloseUI(*this, true);
    if (told) told();
}

COMPONENTS(RewardShowUIPage)
