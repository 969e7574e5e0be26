// Draws the ground onto a grid of square tiles, from which the navigation mesh is made and, where obstacles
// come and go, made again.
#pragma once

#include <DetourNavMesh.h>
#include <DetourTileCache.h>

#include "engine/world/Navigation.h"

// Heights are finer than the grid, so that models stand on the ground.
constexpr float CellHeight(const NavigationSettings& settings) { return settings.cellSize / 5; }

// Fills both. False when nothing can be walked on.
bool BakeNavigation(std::span<const Vec3> triangles, const NavigationSettings& settings, dtTileCache& tiles,
                    dtNavMesh& mesh);
