#include "shell/QuitAfter.h"

#include "engine/ui/UIScreen.h"
#include "net/KivoClientSocketController.h"

// Another panel may have sent something, too.
static Task<> Quit(Task<> deed) {
    co_await deed;
    while (!KivoClientSocketController::Current()->IsIdle()) co_await NextFrameTask();
    UIScreen::RequestClose();
}

bool QuitAfter(Task<> deed) {
    if (deed.Completed()) return true;
    Quit(std::move(deed));
    return false;
}
