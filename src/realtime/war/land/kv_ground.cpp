/*
 * Turns the heights of a war's map into what is seen: tiles of land, the country round them, the
 * water, and the materials for these. ZARN_KvGround::Build describes its map as a LandSurface, and
 * ShowLand makes a node for each mesh of it. Each point of the land carries its mix of sand,
 * forest, rock and dirt as a colour, worked out by Splat from height, slope and noise. The water's
 * material gets the heights as a texture, so it is complete only after ShowLand.
 */
#include "realtime/war/land/kv_ground.hpp"

#include <algorithm>

#include "engine/render/assets/mesh.hpp"
#include "engine/render/light.hpp"
#include "services/resources/res.hpp"
#include "sim/war_map/war_noise.hpp"

namespace Orvessa::Keepwright {
namespace {

using WarNoise::SStep;

constexpr int kTileCells = 40;  ///< along each side of a tile

/// 0 to 1, with hills of about 1 unit.
float Fbm(float x, float z) {
    float sum = 0.0f;
    float total = 0.0f;
    float frequency = 1.0f;
    // Runs four times, with weights of 1, 0.5, 0.25 and 0.125. Dividing by their sum of 1.875
    // keeps the result in the range of the noise itself.
    for (float weight = 1.0f; weight > 0.1f; weight *= 0.5f) {
        sum += weight * PerlinNoise(frequency * x + 31, frequency * z + 17);
        total += weight;
        frequency *= 2.1f;
    }
    return sum / total;
}

// The land round the map, in metres.
constexpr float kOuterStep = 16.0f;
// Counts of points, not of squares: 118 steps of 16 m reach from -704 to 1184 in x, and 120 steps
// from -800 to 1120 in z. Column 44 and row 50 fall exactly on 0, the map's own edge.
constexpr int kOuterColumns = 119;
constexpr int kOuterRows = 121;
constexpr Vec2 kOuterCorner{-704, -800};

/// Towards the first sun that shines, or a usual one.
Vec4 SunDirection() {
    // A light shines along its forward, so the negated vector points back to it. The direction is
    // read once, when a material is made, and does not follow a light that turns later.
    std::optional<Vec3> first;
    Light::ForEachActive([&](const Light& light) {
        if (!first && light.kind == LightKind::Directional) {
            first = -light.GetNode()->Forward();
        }
    });
    return Vec4(first.value_or(Vec3(0.45f, 0.75f, 0.35f)), 0);
}

// A texture slot of the terrain's material, with the photograph for it and the picture to use when
// there is no photograph.
struct GroundPicture {
    const char* property;
    const char* photograph;
    const char* usual;
};
constexpr GroundPicture kPictures[] = {
    {"_Grass", "kv_ph_grass", "w3d_grass_ground"},
    {"_Forest", "kv_ph_forest", "w3d_forest_ground_04"},
    {"_Rock", "kv_ph_rock", "kv_rock"},
    {"_Sand", "kv_ph_sand", "kv_sand"},
    {"_Dirt", "kv_ph_dirt", "w3d_stony_dirt_path"},
};

Ref<Texture> LoadTiling(const std::string& name) {
    const auto found = Texture::ForSurface(ZARN_Res::Load<Texture>("ZARN_World3D/" + name));
    if (found) {
        found->sampling.wrap = TextureWrap::Repeat;
        found->sampling.anisotropy = 4;
    }
    return found;
}

Ref<Texture> LoadPicture(const GroundPicture& picture, bool photographs) {
    // Falls back for each picture alone, so one absent photograph does not cost the others. The
    // result is still null when the usual picture is absent too.
    const Ref<Texture> found = photographs ? LoadTiling(picture.photograph) : nullptr;
    return found ? found : LoadTiling(picture.usual);
}

/// Of the photographs that have any.
void AddRelief(Material& ground) {
    for (const GroundPicture& picture : kPictures) {
        if (const auto relief = LoadTiling(fmt::format("{}_n", picture.photograph))) {
            ground.SetTexture(fmt::format("{}N", picture.property), relief);
            // Switched on by the first relief that is found, so without any the material stays
            // without the keyword.
            ground.SetKeyword("_NORMALMAP", true);
        }
    }
}

Ref<Material> MaterialOf(const char* path) {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>(path);
    // An absent shader gives way to the plain lit one, so the land still shows.
    const auto material = std::make_shared<Material>(
        shader ? shader : ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DLit"));
    material->SetVector("_SunDir", SunDirection());
    return material;
}

}  // namespace

std::vector<Ref<Mesh>> LandSurface::Tiles() const {
    std::vector<Ref<Mesh>> tiles;
    // The grid has one point more than cells in each direction. With 101 points there are tiles at
    // 0, 40 and 80, and the last is only 20 cells wide.
    for (int row = 0; row < heights.nz - 1; row += kTileCells) {
        for (int column = 0; column < heights.nx - 1; column += kTileCells) {
            tiles.push_back(Tile(column, row));
        }
    }
    return tiles;
}

Ref<Mesh> LandSurface::Tile(int column, int row) const {
    const int lastColumn = std::min(column + kTileCells, heights.nx - 1);
    const int lastRow = std::min(row + kTileCells, heights.nz - 1);
    MeshData mesh;
    // Includes the last row and column, which the next tile starts with again; a full tile has 41
    // points a side. The positions are in the map's metres, so the tiles' nodes need no offset.
    for (int iz = row; iz <= lastRow; ++iz) {
        for (int ix = column; ix <= lastColumn; ++ix) {
            mesh.positions.emplace_back(Cell * static_cast<float>(ix), heights.At(ix, iz),
                                        Cell * static_cast<float>(iz));
            mesh.normals.push_back(NormalOf(ix, iz));
        }
    }
    JoinRows(mesh, {lastColumn - column + 1, lastRow - row + 1});
    // Splat reads positions and normals by the same index, so both must be filled before it.
    Splat(mesh, /*inner=*/true);
    return std::make_shared<Mesh>(std::move(mesh), "KvGround");
}

/// From the whole grid, so that two tiles agree on their shared edge and no seam shows.
Vec3 LandSurface::NormalOf(int ix, int iz) const {
    const MpPoint rise = RiseAt(heights, Cell, ix, iz);
    // A slope of 1 along x gives (-0.71, 0.71, 0). Splat uses the y as its measure of steepness: 1
    // is level ground.
    return Normalized(Vec3(-rise.x, 1, -rise.z));
}

void LandSurface::Splat(MeshData& mesh, bool inner) const {
    for (std::size_t i = 0; i < mesh.positions.size(); ++i) {
        const Vec3& at = mesh.positions[i];
        const float upright = mesh.normals[i].y;
        const float fine = PerlinNoise(0.031f * at.x + 3.1f, 0.031f * at.z + 7.7f);
        const float broad = PerlinNoise(0.008f * at.x + 11, 0.008f * at.z + 5);
        // From about -0.5 to 0.5, to fray the borders below: it moves the sand's by up to 0.3 m
        // and that of the high rock by up to 3 m.
        const float noise = fine - 0.5f;

        const float sand = 1 - SStep(0.6f, 2.3f, at.y + 0.6f * noise);
        // The limits stand in falling order, as rock grows while the normal leans over: none at
        // 0.86, all at 0.66.
        const float steep = SStep(0.86f, 0.66f, upright + 0.08f * noise);
        const float high = 0.8f * SStep(26, 36, at.y + 6 * noise);
        const float forest =
            0.85f * InverseLerp(1.5f, 6, at.y) * SStep(0.45f, 0.7f, 0.3f * fine + 0.7f * broad);
        // Only the map has roads and plots, so the outer land never asks for them. Dirt also fades
        // out on slopes and on sand.
        const float dirt =
            inner ? Dirt({at.x, at.z}, noise) * SStep(0.8f, 0.93f, upright) * (1 - sand) : 0.0f;
        const float rock = std::max(steep, high) * (1 - dirt);
        // Red, green, blue and alpha are sand, forest, rock and dirt. Grass has no channel of its
        // own. Dirt comes before rock, and rock before sand and forest, as each is scaled by what
        // the earlier ones leave over.
        mesh.colors.push_back(
            {sand * (1 - rock), forest * (1 - dirt) * (1 - sand) * (1 - rock), rock, dirt});
    }
}

/// Roads, and the trodden ground of each plot.
float LandSurface::Dirt(MpPoint at, float noise) const {
    float dirt = wearAt(at, noise);
    for (const WarPoint& plot : plots) {
        // The noise shifts the distance by up to 2.5 m, so that the trodden ground is no clean
        // circle.
        const float distance = Distance(plot.Ground(), at) + 5 * noise;
        // Takes the stronger of the two, so a road stays visible across a plot instead of adding
        // up with it. With a radius of 20 m, a plot is fully trodden up to 14.4 m and ends at 19
        // m.
        dirt =
            std::max(dirt, 0.75f * (1 - SStep(0.72f * plotRadius, 0.95f * plotRadius, distance)));
    }
    return dirt;
}

Ref<Mesh> LandSurface::Outer() const {
    constexpr float kUnderTheMap = -30.0f;
    MeshData mesh;
    for (int row = 0; row < kOuterRows; ++row) {
        for (int column = 0; column < kOuterColumns; ++column) {
            const float x = kOuterStep * static_cast<float>(column) + kOuterCorner.x;
            const float z = kOuterStep * static_cast<float>(row) + kOuterCorner.y;
            // Points on the map's edge, or within half a metre of it, still count as outside and
            // get a real height, where the outer land meets the map.
            const bool inside = x > 0.5f && z > 0.5f && x < SizeX - 0.5f && z < SizeZ - 0.5f;
            mesh.positions.emplace_back(x, inside ? kUnderTheMap : OuterHeight(x, z), z);
        }
    }
    const auto countHidden = [&mesh](std::uint32_t corner, std::uint32_t above) {
        const std::uint32_t square[] = {corner, corner + 1, above, above + 1};
        // The exact comparison works because hidden points hold this very constant, not a computed
        // height.
        return std::ranges::count_if(
            square, [&](std::uint32_t i) { return mesh.positions[i].y == kUnderTheMap; });
    };
    const auto addSquares = [&](const auto& isWanted) {
        JoinRows(mesh, {kOuterColumns, kOuterRows}, [&](std::uint32_t corner, std::uint32_t above) {
            return isWanted(countHidden(corner, above));
        });
    };
    // Squares with four hidden corners are never joined, so nothing is drawn beneath the middle of
    // the map. The first pass takes only open land, and the normals come from that alone.
    addSquares([](auto hidden) { return hidden == 0; });
    mesh.RecalculateNormals();
    // A skirt under the map's edge: it closes the gaps there, and must not tilt the normals.
    addSquares([](auto hidden) { return hidden > 0 && hidden < 4; });
    Splat(mesh, /*inner=*/false);
    return std::make_shared<Mesh>(std::move(mesh), "KvOuter");
}

/// Mountains behind the map, hills beside it, and the open sea in front.
float LandSurface::OuterHeight(float x, float z) const {
    constexpr float kReach = 140.0f;  // from the map's edge to where this land is all its own
    // The nearest point of the map. The small step back from the far edges keeps the lookup inside
    // the grid.
    const MpPoint edge{Clamp(x, 0, SizeX - 0.01f), Clamp(z, 0, SizeZ - 0.01f)};
    const float swell = Fbm(0.004f * x, 0.004f * z);
    // Folds the noise into crests: 0.5 gives 1, 0.25 and 0.75 give 0.5, and both ends give 0.
    const float ridge = 1 - std::abs(2 * Fbm(0.006f * x + 9, 0.006f * z + 4) - 1);
    float height = 55 * swell * ridge + 10;
    if (z > SizeZ) {
        // Between 40 and 130 m high behind the map, against 10 to 65 m at its sides.
        height = 90 * swell * ridge + 40;
    } else if (z < 0) {
        // How far x lies past the map's sides, and negative straight in front of it. There the
        // step gives 0 and the height is -14, the bed of the sea; hills rise between 80 and 300 m
        // to either side.
        const float beside = -std::min(x, SizeX - x);
        height = (40 * swell * ridge + 20) * SStep(80, 300, beside) - 14;
    }
    // At the edge the height is the map's own, so no step shows there. The land's own height takes
    // over fully at 140 m.
    return Lerp(HeightAt(edge.x, edge.z), height, SStep(0, kReach, Distance({x, z}, edge)));
}

Ref<Mesh> LandSurface::Water() const {
    constexpr int kSide = 17;
    // Sixteen steps of 118 and 120 m cover exactly the same ground as the outer land. A change to
    // its size has to be made here too.
    constexpr Vec2 kStep{118, 120};
    MeshData mesh;
    for (int row = 0; row < kSide; ++row) {
        for (int column = 0; column < kSide; ++column) {
            const Vec2 at = kOuterCorner + kStep * Vec2(column, row);
            mesh.positions.emplace_back(at.x, SeaLevel, at.y);
            mesh.normals.push_back(kUp);
        }
    }
    JoinRows(mesh, {kSide, kSide});
    return std::make_shared<Mesh>(std::move(mesh), "KvWater");
}

Ref<Texture> LandSurface::HeightTex() const {
    const Vec4 range = HeightRange();
    Bitmap picture(heights.nx, heights.nz);
    for (int iz = 0; iz < heights.nz; ++iz) {
        for (int ix = 0; ix < heights.nx; ++ix) {
            const float height = heights.At(ix, iz);
            // From 0 at half a metre below the water to 1 at half a metre above, and 0.5 on the
            // shoreline.
            const float nearWater = Clamp01(height - SeaLevel + 0.5f);
            // Red is the share of the height between the lowest and highest value of HeightRange,
            // so a reader needs that same range to get metres back.
            picture.At(ix, iz) =
                Color32::From({InverseLerp(range.x, range.y, height), nearWater, 0});
        }
    }
    return std::make_shared<Texture>(std::move(picture));
}

std::vector<Handle<Node>> ShowLand(const LandSurface& surface, Handle<Node> parent,
                                   const Ref<Material>& terrain, const Ref<Material>& water,
                                   int layer) {
    std::vector<Handle<Node>> shown;
    // Each node joins the result in the order of the calls: the tiles, then the outer land, and
    // the water last.
    const auto go = [&](const char* name, Ref<Mesh> mesh, const Ref<Material>& material) {
        const Handle<Node> node = Node::Create(name, parent);
        node->SetLayer(layer);
        node->Add<MeshRenderer>(std::move(mesh), material);
        shown.push_back(node);
    };
    for (Ref<Mesh>& tile : surface.Tiles()) {
        go("KvChunk", std::move(tile), terrain);
    }
    go("KvOuter", surface.Outer(), terrain);

    // Changes the material that was passed in. Two lands must not share one, or both would get the
    // heights of the last.
    water->SetTexture("_HMap", surface.HeightTex());
    water->SetVector("_HRange", surface.HeightRange());
    go("KvWater", surface.Water(), water);
    return shown;
}

// ---- The war's ground

std::unique_ptr<ZARN_KvGround> ZARN_KvGround::Load(ByteView bytes) {
    // Gives null when the bytes cannot be read as a map, so the caller has to test the result.
    std::optional<WarMap> map = ReadWarMap(bytes);
    return map ? std::unique_ptr<ZARN_KvGround>(new ZARN_KvGround(std::move(*map))) : nullptr;
}

std::vector<Handle<Node>> ZARN_KvGround::Build(Handle<Node> parent, const Ref<Material>& terrain,
                                               const Ref<Material>& water, int layer) const {
    constexpr float kWorn = 0.9f;
    const LandSurface surface{
        .SizeX = SizeX,
        .SizeZ = SizeZ,
        .Cell = Cell,
        .SeaLevel = SeaLevel,
        .heights = H,
        .plots = Plots,
        .wearAt = [this](MpPoint at, float) { return Road(at.x, at.z) ? kWorn : 0.0f; }};
    return ShowLand(surface, parent, terrain, water, layer);
}

// ---- Materials

Ref<Material> WarTerrainMaterial(bool photographs) {
    constexpr float kPhotographMetres = 7.0f;
    constexpr float kPaintingMetres = 9.0f;
    const Ref<Material> material = MaterialOf("ZARN_World3D/ZARN_KvTerrain");
    for (const GroundPicture& picture : kPictures) {
        material->SetTexture(picture.property, LoadPicture(picture, photographs));
    }
    if (photographs) {
        AddRelief(*material);
    }
    // The size follows the flag and not the pictures found, so a usual picture standing in for a
    // photograph is also laid at 7.
    material->SetFloat("_Tile", photographs ? kPhotographMetres : kPaintingMetres);
    return material;
}

Ref<Material> WarWaterMaterial() {
    return MaterialOf("ZARN_World3D/ZARN_KvWater");
}

}  // namespace Orvessa::Keepwright
