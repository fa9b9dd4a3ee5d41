/*
 * Keeps the walls in the scene in step with the battle. `BuildWalls` notes which wall cells still
 * have health and compares that with the last build; on a change it lays rubble from the old node,
 * destroys that node and builds anew from the runs of the cells that stand. The runs become kit
 * pieces fitted to a cell or, when the kit is switched off or lacks its basic palisade, one
 * generated mesh of stakes and rails. Directions come from the mask of all wall cells, fallen ones
 * too, so a gap does not turn its neighbours.
 */
#include "world3d/city/walls.hpp"

#include <span>

#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/render/assets/mesh.hpp"
#include "engine/render/assets/painting.hpp"
#include "launch/option.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSpan = 1.04f;  ///< in cells: the overlap closes the joints
constexpr float kThickening = 1.1f;
// Keeps the divisions in `AddKitPiece` finite when a model is flat along an axis.
constexpr float kLeastSize = 0.01f;

/// A wall's model, turned so that it runs along x.
struct WallShape {
    Bounds bounds;
    Quat turn{};
};

// Measured once per asset, and the result serves later pieces too. So a new piece must come here
// before `AddKitPiece` shifts or scales it. The reference stays valid while the map grows.
const WallShape& ShapeOf(const std::string& asset, Handle<Node> piece) {
    static std::map<std::string, WallShape> _wallB;
    const auto [entry, isNew] = _wallB.try_emplace(asset);
    WallShape& shape = entry->second;
    if (isNew) {
        shape.bounds = LocalBounds(piece);
        // With extents of 0.2 in x and 1 in z the model gets a quarter turn. The box is turned
        // with it, so x is the long side for the callers.
        if (shape.bounds.extents.z > shape.bounds.extents.x) {
            shape.turn = YawTurn(90);
            shape.bounds = shape.bounds.Transformed(glm::mat4_cast(shape.turn));
        }
    }
    return shape;
}

// Hidden parts are searched too, since the wanted level may be switched off in the model. Parts
// without "LOD" in their names stay visible.
void ShowMiddleLod(Handle<Node> model) {
    for (const Handle<Node> part : model->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        part->SetActive(IsLod(part->Name(), 1) || !Strings::Contains(part->Name(), "LOD"));
    }
}

/// Builds walls of the kit's pieces; otherwise they are palisades.
constexpr OnWhenOne UsesWallKit{"-zarnw3dwallkit", true};

void TintByLevel(Handle<Node> piece, int level) {
    constexpr Color kOldPalisade{0.86f, 0.82f, 0.78f};
    const std::string asset = KitLibrary::WallAsset(level);
    // Pieces of a tier kit keep their own colours. A palisade still in use above level 3 gets the
    // weathered shade instead of the level's tint.
    if (!AssetTable::IsTierKit(asset)) {
        const bool outgrown = asset == "W_PALISADE" && level > 3;
        KitLibrary::ApplyTint(piece, outgrown ? kOldPalisade : AssetTable::WallTint(level));
    }
}

/// A gate's one model spans all of its cells, and goes with the first that falls.
bool HasLostItsGate(const City& city, Int2 cell) {
    return std::ranges::any_of(city.Sites, [cell](const Site& site) {
        return site.type == "GATE" && site.foot.Contains(cell) && site.go && !site.go->ActiveSelf();
    });
}

// `stands` runs parallel to `city.wallCells`, index by index.
std::vector<WallRun> StandingRuns(const City& city, const std::vector<bool>& stands) {
    const CellMask all = WallMask(city);
    std::vector<WallRun> runs;
    for (int i = 0; i < Count(city.wallCells); ++i) {
        const auto& [cell, isGate, simIndex] = city.wallCells[i];
        // A standing gate cell gets no wall, as the gate's model fills it. Once that model is
        // hidden, its remaining cells are closed with wall. The model must be hidden before
        // `BuildWalls` sees the fallen cell, because hiding it does not change the signature.
        if (stands[i] && (!isGate || HasLostItsGate(city, cell))) {
            runs.push_back(WallRun::Through(cell, all));
        }
    }
    return runs;
}

// ---- The palisade: stakes and rails that need no model

constexpr int kSeed = 4242;
constexpr int kStakesToACell = 4;
constexpr float kBarkRepeats = 1.6f;  ///< along a metre

// The three arrays must grow together, because `Post` and `Rail` take the size of `positions` as
// the index of their next vertex.
void AddVertex(MeshData& mesh, Vec3 position, Vec3 normal, Vec2 uv) {
    mesh.positions.push_back(position);
    mesh.normals.push_back(normal);
    mesh.uvs.push_back(uv);
}

/// Six-sided and pointed, each a little unlike the next.
void Post(MeshData& mesh, Vec3 foot, Random& random) {
    constexpr std::uint32_t kSides = 6;
    const float height = 1.15f * random.Range(0.86f, 1.08f);
    const float lean = random.Range(-0.03f, 0.03f);
    const float radius = 0.085f * random.Range(0.85f, 1.15f);
    const float grain = random.Value();
    const Vec3 head = foot + Vec3(lean, height, lean / 2);

    const auto first = static_cast<std::uint32_t>(mesh.positions.size());
    // Seven pairs for six sides: the first is repeated at the seam, so that u runs on by 0.5 in
    // all instead of jumping back. In a pair the foot comes first, then the head.
    for (std::uint32_t i = 0; i <= kSides; ++i) {
        const float angle = i * 2 * kPi / kSides;
        const Vec3 out(std::cos(angle), 0, std::sin(angle));
        const float u = grain + i / 12.0f;
        AddVertex(mesh, foot + out * radius, out, {u, 0});
        AddVertex(mesh, head + out * (0.92f * radius), out, {u, kBarkRepeats * height});
    }
    // The 14 ring vertices come before it, so this is `first + 14`.
    const auto tip = static_cast<std::uint32_t>(mesh.positions.size());
    AddVertex(mesh, head + kUp * (2.6f * radius), kUp, {grain, kBarkRepeats * height + 0.3f});
    // The last round starts at `first + 10` and reaches `first + 13`, the end of the ring.
    for (std::uint32_t at = first; at < first + 2 * kSides; at += 2) {
        mesh.AddQuad(at + 1, at + 3, at + 2, at);
        mesh.indices.insert(mesh.indices.end(), {at + 1, tip, at + 3});
    }
}

void Rail(MeshData& mesh, Vec3 start, Vec3 end) {
    constexpr std::uint32_t kSides = 4;
    const Vec3 up = kUp * 0.045f;
    // The rail must have some length and must not be upright, or the cross product is zero and has
    // no direction.
    const Vec3 side = Normalized(Cross(end - start, kUp)) * 0.04f;
    const Vec3 offsets[kSides] = {up, side, -up, -side};

    const auto first = static_cast<std::uint32_t>(mesh.positions.size());
    for (std::uint32_t i = 0; i <= kSides; ++i) {
        const Vec3 offset = offsets[i % kSides];
        const float u = 1.0f * i / kSides;
        AddVertex(mesh, start + offset, Normalized(offset), {u, 0});
        AddVertex(mesh, end + offset, Normalized(offset), {u, kBarkRepeats * Distance(start, end)});
    }
    for (std::uint32_t at = first; at < first + 2 * kSides; at += 2) {
        // The corners go round the rail's direction in the opposite sense to those of `Post`,
        // hence the reversed order of the quad. The ends stay open; in a straight row the next
        // cell's rail begins there.
        mesh.AddQuad(at + 2, at + 3, at + 1, at);
    }
}

/// Through a cell along one axis. Where it crosses a finished row, it leaves the middle to that.
void AddRow(MeshData& mesh, const City& city, Int2 cell, Vec2 axis, bool crosses, Random& random) {
    // Just more than the thickest stake's radius, 0.085 * 1.15 = 0.098, so the middle of the rail
    // lies outside the stakes.
    constexpr float kRailSetback = 0.102f;
    // For cell (3, 5) along x this is (3, 5.5), the middle of the cell's near edge.
    const Vec2 start = Vec2(cell) + 0.5f - axis / 2.0f;
    for (int i = 0; i < kStakesToACell; ++i) {
        // The stakes stand at 1/8, 3/8, 5/8 and 7/8 of the cell. A crossing row keeps the outer
        // two, so a corner has six stakes and not eight.
        if (!crosses || i == 0 || i == kStakesToACell - 1) {
            Post(mesh, city.PointOf(start + axis * ((i + 0.5f) / kStakesToACell)), random);
        }
    }
    // Both rails stay below the shortest stake's shoulder, at 1.15 * 0.86 = 0.99.
    for (const float height : {0.32f, 0.82f}) {
        const Vec3 offset(-kRailSetback * axis.y, height, -kRailSetback * axis.x);
        Rail(mesh, city.PointOf(start) + offset, city.PointOf(start + axis) + offset);
    }
}

Ref<Texture> PaintBark() {
    constexpr Color kDark{0.25f, 0.17f, 0.10f};
    constexpr Color kLight{0.52f, 0.38f, 0.24f};
    constexpr Int2 kSize{64, 256};
    const auto grain = [&](Vec2 point) {
        const Vec2 pixel = (point + 1.0f) / 2.0f * Vec2(kSize);
        // The noise changes about twelve times faster across than along, which draws the grain out
        // along the post.
        const float ridges = PerlinNoise(pixel.x * 0.35f, pixel.y * 0.03f);
        const float fibres = PerlinNoise(pixel.x * 1.7f, pixel.y * 0.25f);
        // Clamped first, since a negative base with a fractional exponent gives NaN.
        const float patches =
            std::pow(Clamp01(PerlinNoise(pixel.x * 0.12f + 9, pixel.y * 0.012f)), 1.4f);
        const float light = Lerp(ridges, fibres, 0.3f) * 0.75f + 0.45f * patches;
        return Lerp(kDark, kLight, light);
    };
    // It has to repeat: a post 1.15 high already runs to v = 1.84, and its tip goes 0.3 further.
    const Ref<Texture> texture =
        PaintColor(kSize, grain, {.wrap = TextureWrap::Repeat, .mipmaps = true});
    texture->SetName("w3d_bark");
    return texture;
}

/// The stakes and rails of all the cells.
Ref<Mesh> PalisadeMesh(const City& city, std::span<const WallRun> runs) {
    // A fixed seed, so the same runs give the same stakes at each build.
    Random random(kSeed);
    MeshData mesh;
    for (const WallRun& run : runs) {
        if (run.alongX) {
            AddRow(mesh, city, run.cell, {1, 0}, false, random);
        }
        if (run.alongY) {
            AddRow(mesh, city, run.cell, {0, 1}, run.alongX, random);
        }
    }
    return std::make_shared<Mesh>(std::move(mesh), "palisade");
}

const Ref<Texture>& BarkTex() {
    static const Ref<Texture> _bark = PaintBark();
    return _bark;
}

}  // namespace

// Two nodes share the work: the model inside is turned and shifted to fit, while the outer piece
// carries the scale and is left free for the caller to place and turn.
Handle<Node> AddKitPiece(Handle<Node> parent, std::string name, const std::string& asset,
                         PieceSize size) {
    // Checked before a node is made, so a missing model leaves nothing behind.
    if (!KitLibrary::Src(asset, false)) {
        return {};
    }
    const Handle<Node> piece = AddWorldNode(std::move(name), parent);
    const Handle<Node> model = KitLibrary::Module(asset, piece);
    ShowMiddleLod(model);

    const auto& [box, turn] = ShapeOf(asset, piece);
    model->SetLocalRotation(turn * model->LocalRotation());
    model->SetLocalPosition(-Vec3(box.center.x, box.Min().y, box.center.z));
    const Vec3 built = glm::max(box.Size(), kLeastSize);
    // A model 2 long, fitted to a length of 1.04, gets 0.52. Its depth follows with 0.52 * 1.1 =
    // 0.572, and only the height is fitted on its own.
    const float stretch = size.length / built.x;
    piece->SetLocalScale({stretch, size.height / built.y, stretch * kThickening});
    return piece;
}

WallRun WallRun::Through(Int2 cell, const CellMask& walls) {
    const auto joins = [&](Int2 step) { return walls.Has(cell + step) || walls.Has(cell - step); };
    const bool alongY = joins({0, 1});
    // At least one way is always set. Neighbours at (3, 2) and (2, 3) make cell (2, 2) a corner
    // with both; one at (2, 1) alone gives only y.
    return {.cell = cell, .alongX = joins({1, 0}) || !alongY, .alongY = alongY};
}

CellMask WallMask(const City& city) {
    CellMask walls;
    for (const WallCell& wall : city.wallCells) {
        walls.Add(wall.cell);
    }
    return walls;
}

std::vector<Handle<Node>> AddWallPieces(const City& city, Handle<Node> parent, const WallRun& run,
                                        int level) {
    const std::string asset = KitLibrary::WallAsset(level);
    const PieceSize size{city.MPC * kSpan, AssetTable::WallHeight(level, asset)};
    std::vector<Handle<Node>> pieces;
    for (const auto& [wanted, yaw] : {std::pair(run.alongX, 0.0f), std::pair(run.alongY, 90.0f)}) {
        const Handle<Node> piece =
            wanted ? AddKitPiece(parent, "wall_LV" + std::to_string(level), asset, size)
                   : Handle<Node>();
        // Empty both for a way that the run lacks and for a missing model.
        if (piece) {
            piece->SetLocalRotation(YawTurn(yaw));
            piece->SetLocalPosition(city.PointOf(Vec2(run.cell) + 0.5f));
            pieces.push_back(piece);
        }
    }
    return pieces;
}

void CityWalls::BuildWalls(City& city) {
    std::vector<bool> stands;
    for (const WallCell& wall : city.wallCells) {
        stands.push_back(BattleHealth(wall.simIndex) > 0);
    }
    // An unset signature equals no vector, so the first call builds even when there are no wall
    // cells.
    if (stands == wallSig) {
        return;
    }
    const bool first = !std::exchange(wallSig, stands);
    // Needs the old wall, so it comes before that is destroyed. On the first call the handle is
    // empty.
    rubble_.Lay(city, wallGo);

    HideAndDestroy(wallGo);
    wallGo = AddWorldNode("~W3D_PALISADE", city.cityRoot);
    const std::vector<WallRun> standing = StandingRuns(city, stands);
    city.counts.StatWallCells = Count(standing);
    if (!UsesWallKit() || !BuildWallsKit(city, standing)) {
        const int triangles = BuildPalisade(city, standing);
        // Counted at the first build only, or rebuilding would add the wall to the total again.
        city.counts.StatTris += first ? triangles : 0;
    }
    if (!first) {
        // Left to the next scan, the shadow of the whole wall would blink.
        ZARN_W3DShadow::Examine(wallGo);
    }
}

bool CityWalls::BuildWallsKit(const City& city, std::span<const WallRun> standing) const {
    // Every level falls back on this one, so no later piece can fail.
    if (!KitLibrary::Src("W_PALISADE", false)) {
        // Nothing hangs on `wallGo` yet, so the palisade starts with an empty node.
        return false;
    }
    for (const WallRun& run : standing) {
        const int level = city.LevelAt(run.cell);
        for (const Handle<Node>& piece : AddWallPieces(city, wallGo, run, level)) {
            TintByLevel(piece, level);
        }
    }
    return true;
}

int CityWalls::BuildPalisade(const City& city, std::span<const WallRun> standing) const {
    const Ref<Material> material = WorldMaterial("W3D_PALISADE", "");
    material->SetMainTexture(BarkTex());
    return wallGo->Add<MeshRenderer>(PalisadeMesh(city, standing), material)->mesh->TriangleCount();
}

}  // namespace Orvessa::Keepwright
