/*
 * Colours the islands of the player's world by progress and puts a sign on the island asked for.
 * ReceiveMessage hands the island id to SetDataIslandId, which takes the world from the player's
 * stage, not from that id, and then fills in the names through SetText.
 */
#include "home/map/WorldMapPop.h"

#include "data/tables/Stages.h"
#include "framework/ui/UIManager.h"
#include "shell/Services.h"

void WorldMapPop::ReceiveMessage(const ValueList& parameters) {
    auto* command = parameters.at(0).Try<std::string>();
    if (command && *command == "SetIslandsId") _WorldMap->SetDataIslandId(parameters.at(1).As<int>());
}
void WorldMapPop::Close() { UIManager::Instance()->CloseUI(*this, true); }

void Slot_World_Map::SetDataIslandId(int islandsId) {
    auto stage = SelectStageInfo(std::min(Tables().MainLineMaxStage(), User().GameStage()));
    if (!stage) return;
    int count = _Map_object_main->ChildCount() - 1, first = stage->Worldid * 100 + 1;
    SetText(stage->Worldid, islandsId, count);
    // Island ids start at world * 100 + 1. In world 3 a stage on island 304 gives 304 - 301 = 3,
    // so children 0 to 2 are clear, 3 is the current one and the rest are unclear.
    int player = std::max(0, stage->IslandsId - first), shown = std::max(0, islandsId - first);
    for (int i = 0; i < count; ++i) {
        SceneObject& island = _Map_object_main->Child(i);
        island.Get<UIGraphic>()->SetColor(i < player    ? _color_clear
                                          : i == player ? _color_now
                                                        : _color_unclear);
        // An index past the last island matches no child, and the sign stays where it was.
        if (i == shown) _Map_Sign->SetParent(island.Child(0));
    }
}

void Slot_World_Map::SetText(int worldId, int islandsId, int islandCount) {
    auto name = [](int id) { return DataText("ISLANDS_NAME_", id); };
    Kivo_Home_Text->SetText(name(worldId * 100 + 1));
    Mao_City_Text->SetText(name(worldId * 100 + islandCount));
    for (size_t i = 0; i < _betweenTexts.size(); ++i)
        _betweenTexts[i]->SetText(name(worldId * 100 + 2 + int(i)));
    _Now_Island_Text->SetText(name(islandsId));
    _textBox_Content->SetText(DataText("WORLD_INFO_", worldId));
}

COMPONENTS(Slot_World_Map, WorldMapPop)
