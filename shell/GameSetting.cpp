/*
 * Keeps the chosen language in the stored settings and announces a change of it, clears the kept
 * page and battle records, and holds a number lock that ends by itself.
 */
#include "shell/GameSetting.h"

#include "engine/core/Timer.h"
#include "engine/render/Text.h"
#include "engine/ui/Texts.h"
#include "shell/InLanguage.h"

static constexpr const char* kLanguageKey = "Setting.GameLanguage";
static constexpr int64_t kLockMilliseconds = 3'600'000;

GameSetting::LanguageType GameSetting::GameLanguage() {
    return LanguageType(StoredSettings::GetInt(kLanguageKey, int(LanguageType::Traditional_Chinese)));
}

void GameSetting::SetGameLanguage(LanguageType language) {
    // Must be worked out before the store is written, because GameLanguage() reads that same key.
    bool changes = language != GameLanguage();
    StoredSettings::Set(kLanguageKey, int(language));
    if (!changes) return;
    // Comes before both announcements, so that listeners find the new language's characters
    // already set.
    UseItsCharacters();
    Texts::TellLanguageChanged();
    ChangeLanguaged().Raise();
}

void GameSetting::UseItsCharacters() {
    SetPlayerLanguage(InLanguage(Language::TraditionalChinese, Language::English, Language::Japanese));
}

Event<>& GameSetting::ChangeLanguaged() {
    static Event<> event;
    return event;
}

void GameSetting::ForgetHandOver() {
    MainPageRecord.clear();
    BattleResultRecord.reset();
    ArenaRankkOld = ArenaRankNew = 0;
}

void GameSetting::SetLockNumberGet(bool locked) {
    // Static, so that the countdown outlives the call that starts it.
    static Timer timer;
    _lockNumberGet = locked;
    if (locked) timer = Timer(kLockMilliseconds, [] { _lockNumberGet = false; });
}
