#include "engine/ui/UISelectable.h"
#include "shell/Pictures.h"
#include "tests/app/PanelsFixture.h"

class PicturesTest : public PanelsTest {
protected:
    static UIImage& Star(const char* name) {
        auto& image = SceneObject::Create(name).Add<UIImage>();
        Await(ShowPicture(&image, "Icon_Star"));
        return image;
    }
};

// The row is used for something else by now. A button would be gone for a moment, and take no tap.
TEST_F(PicturesTest, ARowDropsItsOldPictureAndAButtonKeepsItsLook) {
    UIImage &row = Star("row"), &button = Star("button");
    button.Holder().Add<UIButton>();
    auto star = row.GetSprite();
    Task<> next = ShowPicture(&row, "Story_Egg"), nextLook = ShowPicture(&button, "Story_Egg");
    EXPECT_FALSE(row.Enabled());
    EXPECT_TRUE(button.Enabled());
    EXPECT_EQ(button.GetSprite(), star);
    Await(next);
    Await(nextLook);
    EXPECT_TRUE(row.Enabled());
    EXPECT_NE(row.GetSprite(), star);
    EXPECT_EQ(button.GetSprite(), row.GetSprite());
}
