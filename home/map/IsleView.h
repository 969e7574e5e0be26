// Shows the model of an island as a picture, which it paints once for the size that the screen gives it.
// Widgets below it that are named like a node of the model stand where that node shows:
//
//     rawimage isle class=IsleView model=101_Isle middle=0,0,7.6 reach=10 width=1080 height=1380
//         group Point_1            # on the model's "node Point_1"
#pragma once

#include "engine/content/Content.h"
#include "engine/ui/UIGraphic.h"

class Camera;

class IsleView : public Component {
    COMPONENT(IsleView, Component, field(model), field(middle), field(reach))

public:
    void SetNight(bool night);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Vec2 SizeInPixels() const;
    void Paint();
    void PlaceWidgets(SceneObject& inside, SceneObject& isle, const Camera& camera);

    std::shared_ptr<ObjectTemplate> model;
    Vec3 middle;       // of what it shows
    float reach = 10;  // how much of the model's ground is as wide as the picture
    bool _night = false;
    Vec2 _paintedSize;
};
