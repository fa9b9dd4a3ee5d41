/*
 * Fits the kit's wall models, whatever their size or facing, to one cell of a town's wall.
 * AddWallPieces takes the asset for a level and adds one piece for each way that WallRun::Through
 * found in the mask from WallMask. Each piece is two nodes: the inner model is turned and centred
 * once, and the outer node is scaled, turned and placed, so that neither step upsets the other.
 */
#include "world3d/city/wall_piece.hpp"

#include "core/strings.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/kit_library.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kSpan = 1.04f;  ///< in cells: the overlap closes the joints
constexpr float kThickening = 1.1f;
constexpr float kLeastSize = 0.01f;

/// A wall's model, turned so that it runs along x.
struct WallShape {
    Bounds bounds;
    Quat turn{};
};

const WallShape& ShapeOf(const std::string& asset, Handle<Node> piece) {
    // Kept for the whole run, one entry per asset, measured on the first piece. AddKitPiece must
    // therefore call this before it turns or moves the model.
    static std::map<std::string, WallShape> _wallB;
    const auto [entry, isNew] = _wallB.try_emplace(asset);
    WallShape& shape = entry->second;
    if (isNew) {
        shape.bounds = LocalBounds(piece);
        // Half sizes of 0.2 in x and 2 in z mean that the model runs along z; after the turn they
        // are 2 and 0.2.
        if (shape.bounds.extents.z > shape.bounds.extents.x) {
            shape.turn = Yaw(90);
            shape.bounds = shape.bounds.Transformed(glm::mat4_cast(shape.turn));
        }
    }
    return shape;
}

void ShowMiddleLod(Handle<Node> model) {
    for (const Handle<Node> part : model->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        // Parts without LOD in their names have no variants and stay on.
        part->SetActive(IsLod(part->Name(), 1) || !Strings::Contains(part->Name(), "LOD"));
    }
}

}  // namespace

Handle<Node> AddKitPiece(Handle<Node> parent, std::string name, const std::string& asset,
                         PieceSize size) {
    // Tested before a node is made, so a missing model leaves no empty node behind.
    if (!KitLibrary::Src(asset, false)) {
        return {};
    }
    const Handle<Node> piece = AddCityNode(std::move(name), parent);
    const Handle<Node> model = KitLibrary::Module(asset, piece);
    ShowMiddleLod(model);

    const auto& [box, turn] = ShapeOf(asset, piece);
    // Multiplied from the left, so the turn comes after the model's own rotation, which the
    // measured box already includes.
    model->SetLocalRotation(turn * model->LocalRotation());
    model->SetLocalPosition(-Vec3(box.center.x, box.Min().y, box.center.z));
    // Keeps a model that is flat along one axis from causing a division by zero.
    const Vec3 built = glm::max(box.Size(), kLeastSize);
    // A model 2 long, wanted at 1.04, is scaled by 0.52 in length and by 0.572 in thickness.
    const float stretch = size.length / built.x;
    piece->SetLocalScale({stretch, size.height / built.y, stretch * kThickening});
    return piece;
}

WallRun WallRun::Through(Int2 cell, const CellMask& walls) {
    const auto joins = [&](Int2 step) { return walls.Has(cell + step) || walls.Has(cell - step); };
    const bool alongY = joins({0, 1});
    // A cell with neighbours at x + 1 and y - 1 runs both ways, one with none along x, so at least
    // one way is set.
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
        if (piece) {
            piece->SetLocalRotation(Yaw(yaw));
            // Half a cell is added to get from the cell's corner to its middle.
            piece->SetLocalPosition(city.PointOf(Vec2(run.cell) + 0.5f));
            pieces.push_back(piece);
        }
    }
    return pieces;
}

}  // namespace Orvessa::Keepwright
