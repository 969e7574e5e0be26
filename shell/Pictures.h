// Pictures by content key, as lists and player records name them.
#pragma once

#include "engine/core/Task.h"
#include "engine/ui/UIGraphic.h"

// The image shows the picture once it is loaded. A key that names none gives the fallback's picture, or the
// application's error picture. Of several requests for one image the last counts, whichever is loaded first.
Task<> ShowPicture(Ref<UIImage> image, std::string key, std::string fallback = {});
// One that is there already.
void ShowPicture(UIImage& image, std::shared_ptr<Sprite> picture);
