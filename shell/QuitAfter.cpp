#include "shell/QuitAfter.h"

#include "engine/ui/UIScreen.h"
#include "net/KivoClientSocketController.h"
#include "shell/Services.h"

// Another panel may have sent something, too. Whoever begins anew because that is lost stays in the game.
static Task<> Quit(Task<> deed) {
    co_await deed;
    while (!KivoClientSocketController::Current()->IsIdle()) co_await NextFrameTask();
    if (!User().SessionKey.empty()) UIScreen::RequestClose();
}

bool QuitAfter(Task<> deed) {
    if (deed.Completed()) return true;
    Quit(std::move(deed));
    return false;
}
