/*
 * Draws wall halves, corner posts and gates as textured quads cut from picture sheets. Load finds
 * the art and works out its scale and slant, each drawing method picks a cut, a pivot and a
 * sorting order, and Quad makes the node. Cuts are in picture pixels with y running down, and
 * become world units in Shape. Materials and meshes are kept and shared between quads; where art
 * is missing, nothing is drawn.
 */
#include "home/walls/wall_pieces.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "launch/device.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kHalfBias = -10;
constexpr int kPostBias = 2;
constexpr int kGateBias = 5;

// The step must have some x on screen, since the slope is divided by it.
float SlopeOf(Vec3 step) {
    return step.y / step.x;
}

}  // namespace

std::optional<WallPieces::Art> WallPieces::Load(const Place& place, std::string_view suffix) {
    const std::string key = place.family + std::string(suffix);
    Art art{.key = key, .set = ZARN_TempArt::Json(key), .sheet = ZARN_TempArt::Tex(key)};
    if (!art.set || !art.sheet || art.set->frames.empty()) {
        return std::nullopt;
    }
    if (art.set->pxPerCell > 0) {
        art.pixelsPerCell = art.set->pxPerCell;
    }
    // One cell of the picture comes out as wide as one grid step: at 100 pixels per cell and a
    // step of 0.5 across, a pixel is 0.005 wide.
    art.pixel = Vec2(1, VSCALE) * std::abs(place.step.x) / art.pixelsPerCell;
    // The picture already slants by its own slope; the shear adds what it lacks to follow the
    // grid's.
    art.shear = SlopeOf(place.step) - VSCALE * art.set->slopeQO;
    return art;
}

WallPieces::Cut WallPieces::Whole(const SetJ& set) {
    return {.right = static_cast<float>(set.frameW), .pivot = Vec2(set.postU, set.postV)};
}

void WallPieces::Half(const Place& place, int coordinate, int direction) {
    const auto art = Load(place, SlopeOf(place.step) > 0 ? "_rising" : "_falling");
    if (!art) {
        return;
    }
    const SetJ& set = *art->set;
    const float cell = art->pixelsPerCell;
    // Neighbouring cells show neighbouring tiles of the strip, from left to right.
    const int tiles = std::max(ToInt((static_cast<double>(set.u1) - set.u0) / cell), 1);
    const int wrapped = ToInt(Repeat(coordinate, tiles));
    // Where the axis runs left on screen the count is turned round: of 4 tiles, coordinate 5 takes
    // tile 1, or tile 2 with the axis reversed.
    const int tile = place.step.x > 0 ? wrapped : tiles - 1 - wrapped;
    const float middle = set.u0 + cell * (tile + 0.5f);
    const float reach = direction * Sign(place.step.x) * cell / 2;

    const Cut cut{.left = std::min(middle, middle + reach),
                  .right = std::max(middle, middle + reach),
                  .pivot = {middle, set.baseC - set.slopeQO * middle}};
    const Vec3 pivot = place.centre - kUp * SINK * art->pixel.y;
    // Sorted by the middle of this half's foot, a quarter of a step from the centre, so the two
    // halves of a cell can differ in order.
    const float footY = pivot.y + reach / 2 * art->pixel.x * SlopeOf(place.step);
    Quad(place.tile, *art, cut, pivot, ZARN_TempArt::Order(footY, kHalfBias));
}

void WallPieces::Post(const Place& place) {
    if (auto art = Load(place, "_post")) {
        // A post stands upright whichever way the walls run.
        art->shear = 0;
        Quad(place.tile, *art, Whole(*art->set), place.centre - kUp * SINK * art->pixel.y,
             ZARN_TempArt::Order(place.centre.y, kPostBias));
    }
}

void WallPieces::DrawGate(const Place& place) {
    const float slope = SlopeOf(place.step);
    const auto art = Load(place, slope > 0 ? "_gate_rising" : "_gate_falling");
    if (!art) {
        return;
    }
    const SetJ& set = *art->set;
    // The pivot is the left end of the span where the picture's slope is above zero, otherwise the
    // right end, hence the sign.
    const float halfSpan = art->pixel.x * set.spanPx / (set.slopeQO > 0 ? 2.0f : -2.0f);
    const Vec3 pivot = place.centre - Vec3(halfSpan, slope * halfSpan + SINK * art->pixel.y, 0);
    Quad(place.tile, *art, Whole(set), pivot,
         ZARN_TempArt::Order(std::min(pivot.y, place.centre.y), kGateBias));
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_GATE] {} axis {} center {} s={:.4f} h={:.2f} wallStep={:.2f}", art->key,
                  slope > 0 ? "rising" : "falling", Format::Vector(place.centre), art->pixel.x,
                  art->pixel.y * set.frameH, std::abs(place.step.x));
    }
}

MeshData WallPieces::Shape(const Art& art, const Cut& cut) {
    const FrameJ& frame = art.set->frames.front();
    const float bottom = art.set->frameH;
    const Vec2 sheetSize(art.sheet->Width(), art.sheet->Height());
    MeshData quad;
    for (const Vec2 corner :
         {Vec2(cut.left, 0), {cut.right, 0}, {cut.right, bottom}, {cut.left, bottom}}) {
        const Vec2 offset = (corner - cut.pivot) * art.pixel;
        const Vec2 fromTop = (corner + Vec2(frame.x, frame.y)) / sheetSize;
        quad.positions.emplace_back(offset.x, art.shear * offset.x - offset.y, 0);
        quad.uvs.emplace_back(fromTop.x, 1 - fromTop.y);
    }
    quad.AddQuad(0, 1, 2, 3);
    return quad;
}

void WallPieces::Quad(Handle<Node> tile, const Art& art, const Cut& cut, Vec3 pivot, int order) {
    Ref<Material>& material = mats[art.key];
    if (!material) {
        material = Material::DefaultSprite()->Clone();
        material->SetMainTexture(art.sheet);
    }
    // The left edge tells the cuts of one sheet apart: with cells of 100 pixels starting at 0, the
    // halves of the first tile begin at 0 and 50, those of the next at 100 and 150.
    Ref<Mesh>& mesh = meshes_[{art.key, cut.left}];
    if (!mesh) {
        mesh = std::make_shared<Mesh>(Shape(art, cut));
    }
    const Handle<Node> node = Node::Create("~ZARN_WallQuad", tile);
    node->SetPosition(pivot);
    node->Add<MeshRenderer>(mesh, material)->sortingOrder = order;
}

}  // namespace Orvessa::Keepwright
