// Models are text files: a few rounded shapes, which melt into each other like clay, on a tree of nodes that
// clips move. A model loads as a template of scene objects.
//
//     # A mushroom that naps in the rain.
//     model height=0.6 animator=Monster variant={tier}
//         colors cap=#E5533D skin=#FFE9C9 ink=#2B1B2E
//         variant frost cap=#5A7BE0                       # other colours; by numbers 0 and 1 are plain, 2 is
//         the first node body at=0,0.3,0 blend=0.06
//             ball skin size=0.5,0.6,0.5 taper=0.2        # widths, not radii
//             paint ball belly at=0,-0.1,0.2 size=0.3     # colours what lies inside it
//             patch ball belly face=0,0 size=0.1          # the same with a sharp edge
//             cut ball ink face=0,-0.05 size=0.1          # takes away
//             eye ink face=0.1,0.05 size=0.12             # a pair of them
//             mouth ink face=0,-0.03 width=0.1 smile=0.03
//             node arm at=0.25,0,0 mirror=true            # arm_L and arm_R
//                 tube skin points=0,0,0;0.1,-0.1,0 r=0.05;0.03
//         use Gear_{class} at=0.4,0.3,0 only=frost        # another model; {names} come from the key
//
// - Shapes: ball, box, tube (through its points), gem (the same with flat sides), ring (arc= degrees of
//   it), lathe (its outline: points of radius, height, 0). A line through points is smooth unless
//   sharp=true.
//   Second comes the colour, by name or as #RRGGBB; low= another one for its bottom.
// - at= places a thing in its node; face=x,y puts it on the node's skin as seen from the front,
//   on=side,up (degrees) anywhere around, and at= then counts from there. A ball, box or ring lies flat on
//   the skin, all else stands upright.
// - apart=true keeps a shape from melting, with sharp edges and colours. only=frost shows it in one
//   variant, only=plain in none.
// - A node with solid=true can be tapped, one with walk=true be walked on.
// - height= scales the whole model. Creatures get the anchors that effects hang on (Dummy_Root, Dummy_Pelvis,
//   Dummy_Head, Dummy_Back, Dummy_Emission) unless nodes of these names are there.
#pragma once

#include "engine/content/Content.h"

// What a model file says, ready to become scene objects; made on any thread.
class ModelPlan {
public:
    struct Node {
        std::string name;
        int parent = -1;  // none: the model itself
        Vec3 at, scale{1, 1, 1};
        Quat turn;
        std::shared_ptr<const class Mesh> mesh;
        std::string use;  // another model that stands here
        bool solid = false, walk = false;
    };

    // Raises FormatException with the file and the line.
    static std::shared_ptr<ModelPlan> Read(std::string_view text, const std::string& file);
    // On the main thread, below the home of templates.
    std::shared_ptr<ObjectTemplate> Build(const std::string& key) const;
    const std::vector<std::string>& Variants() const { return _variants; }

private:
    friend class ModelReader;
    std::vector<Node> _nodes;
    std::vector<std::string> _variants;
    std::string _animator;
    float _shadow = 0, _reach = 1;
    bool _creature = false;  // it has a height, anchors and a face to take a picture of
};
