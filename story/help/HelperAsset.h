// A page that explains a feature: a title and up to three blocks of a picture and a text, written in each
// language of the game; Title(), Text() and Picture() give those of the chosen one. The files lie in
// content/help; Pop_HelperList.screen lists those that players can look up.
//
//     help Id=12 Title_TC=... Title_EN=Mail Title_JP=...
//         block Text_TC=... Text_EN="Gifts wait here for thirty days." Text_JP=... Image=Help_Mail
#pragma once

#include "engine/content/Content.h"
#include "engine/ui/Sprite.h"

struct HelperAsset {
    struct Block {
        std::shared_ptr<Sprite> Image;                         // in all languages; none: only a text
        std::shared_ptr<Sprite> Image_TC, Image_EN, Image_JP;  // in place of that one
        std::string Text_TC, Text_EN, Text_JP;
        RECORD(Block, field(Image), field(Image_TC), field(Image_EN), field(Image_JP), field(Text_TC),
               field(Text_EN), field(Text_JP))
        std::string Text() const;
        std::shared_ptr<Sprite> Picture() const;
    };
    int Id = 0;  // under which tasks ask players to read it; 0: none does
    std::string Title_TC, Title_EN, Title_JP;
    std::vector<Block> Blocks;
    RECORD(HelperAsset, field(Id), field(Title_TC), field(Title_EN), field(Title_JP))
    std::string Title() const;
};
