/*
 * Reads and writes the clipboard through SDL, or a string of its own while SDL's video part isn't
 * running.
 */
#include "engine/platform/Clipboard.h"

#include <SDL.h>

static std::string g_withoutDisplay;

std::string ClipboardText() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return g_withoutDisplay;
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    // SDL allocated the text, so SDL must free it.
    SDL_free(text);
    return copy;
}

void SetClipboardText(const std::string& text) {
    if (!SDL_WasInit(SDL_INIT_VIDEO) || SDL_SetClipboardText(text.c_str()) != 0) g_withoutDisplay = text;
}
