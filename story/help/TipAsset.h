// Tips to page through. The files lie in content/help:
//
//     tips
//         tip Image=Help_Counter BigImage=true
//             Text_TC=... Text_EN="Spear beats sword." Text_JP=...
#pragma once

#include "engine/content/Content.h"
#include "engine/ui/Sprite.h"

struct TipContent {
    std::string Text_TC, Text_EN, Text_JP;
    std::shared_ptr<Sprite> Image;
    bool BigImage = false;  // with the text below it
    RECORD(TipContent, field(Text_TC), field(Text_EN), field(Text_JP), field(Image), field(BigImage))
    std::string Text() const;
};

struct TipAsset {
    std::vector<TipContent> Content;
};
