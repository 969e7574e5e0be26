// The player's world as a drawing: which of its islands are won, which lies ahead, and which one the map
// shows.
#pragma once

#include "engine/ui/UIText.h"
#include "framework/Names.h"
#include "framework/ui/UIBase.h"

class Slot_World_Map : public Component {
    PANEL(Slot_World_Map, Component, field(_textBox_Content), field(_Now_Island_Text), field(Mao_City_Text),
          field(Kivo_Home_Text), field(_betweenTexts), field(_Map_object_main), field(_Map_Sign),
          field(_color_clear), field(_color_now), field(_color_unclear))

public:
    void SetDataIslandId(int islandsId);

private:
    void SetText(int worldId, int islandsId, int islandCount);

    Ref<UIText> _textBox_Content, _Now_Island_Text;
    Ref<UIText> Mao_City_Text, Kivo_Home_Text;  // names of the world's last and its first island
    std::vector<Ref<UIText>> _betweenTexts;     // of those between
    Ref<SceneObject> _Map_object_main;          // the islands in their order, and something more behind them
    Ref<SceneObject> _Map_Sign;                 // stands on the first child of the island that the map shows
    Color _color_clear, _color_now, _color_unclear;
};

class WorldMapPop : public UIPopBase {
    PANEL(WorldMapPop, UIPopBase, field(_WorldMap), action(Close))

public:
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Close() override;

private:
    Ref<Slot_World_Map> _WorldMap;
};
