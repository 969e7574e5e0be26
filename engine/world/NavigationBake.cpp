/*
 * Draws triangles onto a grid with Recast and hands the result to Detour tile by tile. Measure
 * copies the triangles, marks those flat enough to walk on and turns the settings into cells.
 * Prepare then sets up the tile cache and the mesh, which must happen before tiles are added. For
 * each tile, BakeTile finds its walkable layers and AddLayer stores them in the cache, from which
 * the mesh's polygons are built at once. The cache keeps these layers, so a tile can be rebuilt
 * round an obstacle without the triangles.
 */
#include "engine/world/NavigationBake.h"

#include <DetourNavMeshBuilder.h>
#include <DetourTileCacheBuilder.h>
#include <Recast.h>

#include <bit>

#include "engine/core/Errors.h"

namespace {

// Along each side. An obstacle cuts a hole into 8 tiles at most, so tiles are half as wide as the widest
// ones; small tiles are quicker to cut.
constexpr int kTileCells = 20;

// Tiles are small enough to be kept as they are.
struct NoCompression : dtTileCacheCompressor {
    // The buffer that compress writes to is sized by this, so it needs no check of its own;
    // decompress is told its room and has to look.
    int maxCompressedSize(int size) override { return size; }
    dtStatus compress(const uint8_t* from, int size, uint8_t* to, int, int* written) override {
        std::memcpy(to, from, size_t(size));
        *written = size;
        return DT_SUCCESS;
    }
    dtStatus decompress(const uint8_t* from, int size, uint8_t* to, int room, int* written) override {
        return size <= room ? compress(from, size, to, room, written) : DT_FAILURE;
    }
};

// Runs for each tile that is built, also after obstacles change. Detour's default filter passes
// over polygons whose flags are 0, so without this no way would be found.
struct AllWalkable : dtTileCacheMeshProcess {
    void process(dtNavMeshCreateParams* mesh, uint8_t*, uint16_t* flags) override {
        std::fill_n(flags, mesh->polyCount, uint16_t(1));
    }
};

// Measured once and read by all tiles. Corners aren't shared between triangles, so the indices
// simply count up.
struct Ground {
    std::vector<float> corners;
    std::vector<int> triangles;
    std::vector<uint8_t> areas;
    rcConfig config{};
};

// Failures inside the bake end here as an exception. Ground that can't be walked on isn't one;
// BakeNavigation returns false for it.
void Check(bool done) {
    if (!done) throw InvalidOperationException("no memory for the navigation mesh");
}

// Needs at least one whole triangle, which BakeNavigation makes sure of. One or two corners left
// over at the end are skipped.
Ground Measure(std::span<const Vec3> triangles, const NavigationSettings& settings) {
    Ground ground;
    Bounds bounds{triangles[0], triangles[0]};
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        Vec3 a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
        // Recast takes a triangle that faces down for unwalkable. Corners (0,0,0), (1,0,0),
        // (0,0,1) give a cross product with y = -1, so the last two are swapped.
        if (Cross(b - a, c - a).y < 0) std::swap(b, c);  // all face up
        for (Vec3 corner : {a, b, c}) {
            bounds.Include(corner);
            ground.triangles.push_back(int(ground.triangles.size()));
            ground.corners.insert(ground.corners.end(), {corner.x, corner.y, corner.z});
        }
    }
    // Areas start at 0, which is unwalkable, and only triangles within the slope are marked below.
    // Steep ones are still drawn and so stand in the way.
    ground.areas.resize(triangles.size() / 3);

    rcConfig& config = ground.config;
    config.cs = settings.cellSize;
    config.ch = CellHeight(settings);
    // Height and radius are rounded up and the climb down, so rounding doesn't let agents through
    // where they wouldn't fit.
    config.walkableHeight = int(std::ceil(settings.agentHeight / config.ch));
    config.walkableClimb = int(settings.maxClimb / config.ch);
    config.walkableRadius = int(std::ceil(settings.agentRadius / config.cs));
    // Each tile is drawn with a rim of its neighbours' ground. Without it, shrinking the ground by
    // the agent's radius would take the tile's own edge for a real one and leave gaps between
    // tiles. A radius of 0.1 is 2 cells of 0.05, the border is 5, and the grid 20 + 2 * 5 = 30
    // cells wide.
    config.borderSize = config.walkableRadius + 3;
    config.tileSize = kTileCells;
    config.width = config.height = kTileCells + config.borderSize * 2;
    rcVcopy(config.bmin, &bounds.min.x);
    rcVcopy(config.bmax, &bounds.max.x);
    rcContext context(false);
    rcMarkWalkableTriangles(&context, settings.maxSlope, ground.corners.data(), int(triangles.size()),
                            ground.triangles.data(), int(ground.areas.size()), ground.areas.data());
    return ground;
}

void AddLayer(const rcHeightfieldLayer& layer, int x, int y, int index, dtTileCache& tiles) {
    dtTileCacheLayerHeader header{
        .magic = DT_TILECACHE_MAGIC, .version = DT_TILECACHE_VERSION, .tx = x, .ty = y, .tlayer = index};
    rcVcopy(header.bmin, layer.bmin);
    rcVcopy(header.bmax, layer.bmax);
    header.hmin = uint16_t(layer.hmin), header.hmax = uint16_t(layer.hmax);
    // A layer is without its border, so its sides are 20 cells and fit into a byte.
    header.width = uint8_t(layer.width), header.height = uint8_t(layer.height);
    header.minx = uint8_t(layer.minx), header.maxx = uint8_t(layer.maxx);
    header.miny = uint8_t(layer.miny), header.maxy = uint8_t(layer.maxy);
    uint8_t* data = nullptr;
    int size = 0;
    Check(dtStatusSucceed(dtBuildTileCacheLayer(tiles.getCompressor(), &header, layer.heights, layer.areas,
                                                layer.cons, &data, &size)));
    // The cache owns the data only once it has taken the tile; until then it has to be freed here.
    if (dtStatusFailed(tiles.addTile(data, size, DT_COMPRESSEDTILE_FREE_DATA, nullptr))) {
        dtFree(data);
        Check(false);
    }
}

int BakeTile(const Ground& ground, int x, int y, dtTileCache& tiles) {
    const rcConfig& config = ground.config;
    // With cells of 0.05 a tile is 1 unit wide and its border 0.25, so tile 2 draws from 1.75 to
    // 3.25 past the lowest corner.
    float size = kTileCells * config.cs, border = float(config.borderSize) * config.cs;
    float low[3] = {config.bmin[0] + float(x) * size - border, config.bmin[1],
                    config.bmin[2] + float(y) * size - border};
    float high[3] = {low[0] + size + 2 * border, config.bmax[1], low[2] + size + 2 * border};

    rcContext context(false);
    rcHeightfield solid;
    Check(
        rcCreateHeightfield(&context, solid, config.width, config.height, low, high, config.cs, config.ch) &&
        rcRasterizeTriangles(&context, ground.corners.data(), int(ground.triangles.size()),
                             ground.triangles.data(), ground.areas.data(), int(ground.areas.size()), solid,
                             config.walkableClimb));
    // This one makes low steps walkable and the next two take ledges and low places away. It has
    // to come first, or it could give back what they took.
    rcFilterLowHangingWalkableObstacles(&context, config.walkableClimb, solid);
    rcFilterLedgeSpans(&context, config.walkableHeight, config.walkableClimb, solid);
    rcFilterWalkableLowHeightSpans(&context, config.walkableHeight, solid);

    rcCompactHeightfield open;
    rcHeightfieldLayerSet layers;
    // Each stage reads what the one before left, and the first that fails stops the rest. Floors
    // above one another end up in layers of their own; a tile without ground has none.
    Check(rcBuildCompactHeightfield(&context, config.walkableHeight, config.walkableClimb, solid, open) &&
          rcErodeWalkableArea(&context, config.walkableRadius, open) &&
          rcBuildHeightfieldLayers(&context, open, config.borderSize, config.walkableHeight, layers));
    for (int i = 0; i < layers.nlayers; ++i) AddLayer(layers.layers[i], x, y, i, tiles);
    return layers.nlayers;
}

void Prepare(const Ground& ground, const NavigationSettings& settings, int across, int along,
             dtTileCache& tiles, dtNavMesh& mesh) {
    // The cache keeps pointers to these and calls them again at later rebuilds, so they have to
    // outlive it. They hold no state, and all meshes can share them.
    static dtTileCacheAlloc memory;
    static NoCompression compression;
    static AllWalkable walkable;
    constexpr int kLayers = 4, kObstacles = 256, kIdBits = 22;
    const rcConfig& config = ground.config;
    // Tiles and the polygons in each share 22 bits of an id. 10 by 10 tiles with 4 layers make
    // 400, which takes 9 bits: room for 512 tiles of 8192 polygons. At the limit of 14 bits, 256
    // polygons a tile are left.
    int tileBits = std::bit_width(unsigned(across * along * kLayers));
    if (tileBits > 14) throw ArgumentException("the ground is too wide for its cell size");

    dtTileCacheParams cache{};
    rcVcopy(cache.orig, config.bmin);
    cache.cs = config.cs, cache.ch = config.ch;
    cache.width = cache.height = kTileCells;
    // The cache wants these in units, while the config has them in cells.
    cache.walkableHeight = settings.agentHeight;
    cache.walkableRadius = settings.agentRadius;
    cache.walkableClimb = settings.maxClimb;
    cache.maxSimplificationError = 1.3f;
    cache.maxTiles = 1 << tileBits;
    cache.maxObstacles = kObstacles;
    dtNavMeshParams parameters{};
    rcVcopy(parameters.orig, config.bmin);
    // Origin and width have to match those in BakeTile, or the tiles wouldn't meet.
    parameters.tileWidth = parameters.tileHeight = kTileCells * config.cs;
    parameters.maxTiles = 1 << tileBits;
    parameters.maxPolys = 1 << (kIdBits - tileBits);
    Check(dtStatusSucceed(tiles.init(&cache, &memory, &compression, &walkable)) &&
          dtStatusSucceed(mesh.init(&parameters)));
}

}  // namespace

bool BakeNavigation(std::span<const Vec3> triangles, const NavigationSettings& settings, dtTileCache& tiles,
                    dtNavMesh& mesh) {
    if (triangles.size() < 3) return false;
    Ground ground = Measure(triangles, settings);
    int width = 0, depth = 0, layers = 0;
    rcCalcGridSize(ground.config.bmin, ground.config.bmax, settings.cellSize, &width, &depth);
    // Rounded up, so that the last strip gets a tile too: 45 cells need 3 tiles of 20.
    int across = (width + kTileCells - 1) / kTileCells, along = (depth + kTileCells - 1) / kTileCells;
    Prepare(ground, settings, across, along, tiles, mesh);
    for (int y = 0; y < along; ++y)
        for (int x = 0; x < across; ++x) {
            layers += BakeTile(ground, x, y, tiles);
            Check(dtStatusSucceed(tiles.buildNavMeshTilesAt(x, y, &mesh)));
        }
    return layers > 0;
}
