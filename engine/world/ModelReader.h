// Reads model files; Model.h shows their form.
#pragma once

#include "engine/content/Outline.h"
#include "engine/world/Clay.h"
#include "engine/world/Model.h"

class ModelReader {
public:
    explicit ModelReader(const std::string& file) : _file(file) {}
    std::shared_ptr<ModelPlan> Read(std::string_view text);

private:
    // Clay that is meshed by itself, in the space of its node.
    struct Piece {
        Clay clay;
        int cells;  // along its longest side
        int node;
        bool large;
    };
    struct Frame {
        Matrix4 node;           // from the node to the model
        Matrix4 clay, inverse;  // the same for its clay, which a mirrored node turns over
        bool mirrored;
    };

    [[noreturn]] void Fail(const Outline& item, const std::string& text) const;
    void ReadVariants(const Outline& top, const std::string& wanted);
    Color ColorNamed(const std::string& name, const Outline& item) const;
    // `skin`: the clay of the parent so far.
    void ReadNode(const Outline& item, const Clay& skin, int parent, bool mirrored,
                  const std::string& suffix);
    void AddNode(const Outline& item, const Clay& skin, int parent, bool mirrored, const std::string& suffix);
    void ReadUse(const Outline& item, const Clay& skin, int parent, bool mirrored);
    void ReadShape(const Outline& item, Clay& skin, int node);
    void ReadEye(const Outline& item, const Clay& skin, int node, bool mirrored);
    void ReadMouth(const Outline& item, const Clay& skin, int node);
    // `fineness`: the side of a cell.
    void AddPiece(Clay clay, float fineness, int node);
    void AddFrame(const Matrix4& node, bool mirrored);
    void AddAnchors(const Bounds& bounds);
    void MakeMeshes(float scale);
    float Openness(Vec3 point, Vec3 normal) const;
    Bounds WholeBounds() const;

    const std::string& _file;
    std::shared_ptr<ModelPlan> _plan;
    std::unordered_map<std::string, std::string> _colors;
    std::string _variant = "plain";
    std::vector<Piece> _pieces;
    std::vector<Frame> _frames;  // one for each node
};
