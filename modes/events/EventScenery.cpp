/*
 * Loads a picture and, if still alive afterwards, reuses its texture at the sides.
 */
#include "modes/events/EventScenery.h"

Task<> EventScenery::Show(std::string picture) {
    co_await ShowPicture(_picture, std::move(picture));
    if (Alive() && _picture->GetSprite()) _sides->texture = _picture->GetSprite()->texture;
}

COMPONENTS(EventScenery)
