#include "home/ground/flat_ground.hpp"

#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "home/town_on_show.hpp"
#include "services/resources/res.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kGroundOrder = -32000;
constexpr float kGroundDepth = 5;
constexpr float kTilePixels = 512;
constexpr Vec4 kGrade{0.86f, 1.02f, 0.035f, 0.3f};

constexpr std::pair<PropertyId, std::string_view> kLayers[] = {
    {"_GrassA", "vs_grass_a"}, {"_GrassB", "vs_grass_b"}, {"_GrassC", "vs_grass_c"},
    {"_Dirt", "vs_dirt"},      {"_Noise", "vs_noise"},
};

Ref<Mesh> Square(float halfSide) {
    MeshData square;
    for (const Vec2 corner : {Vec2(-1, -1), {-1, 1}, {1, 1}, {1, -1}}) {
        square.positions.emplace_back(corner * halfSide, 0);
    }
    square.AddQuad(0, 1, 2, 3);
    return std::make_shared<Mesh>(std::move(square));
}

}  // namespace

std::vector<Plot> PlotsOf(const std::vector<Handle<Building>>& buildings) {
    std::vector<Plot> plots;
    for (const Handle<Building>& building : buildings) {
        plots.push_back({.kind = building->id,
                         .cell = {building->currentX(), building->currentY()},
                         .size = {std::max(building->columns(), 1), std::max(building->rows(), 1)},
                         .gate = IsGate(*building)});
    }
    return plots;
}

Ref<Texture> GroundTexture(std::string_view name) {
    const Ref<Texture> texture = ZARN_Res::Load<Texture>(ZARN_TempArt::VsCc0(name));
    if (texture) {
        // Its filtering is left alone, since the 3D ground shares it.
        texture->sampling.wrap = TextureWrap::Repeat;
    }
    return texture;
}

FlatGround::FlatGround(const Plan& plan)
    : root(Node::Create(plan.prefix + "root")),
      quad(Node::Create(plan.prefix + "ground", root)),
      material(std::make_shared<Material>(ZARN_Res::Load<Shader>(plan.shader))) {
    const Vec2 origin = plan.cells.ToWorld({0, 0});
    const Vec2 x = Vec2(plan.cells.ToWorld({1, 0})) - origin;
    const Vec2 y = Vec2(plan.cells.ToWorld({0, 1})) - origin;
    for (const auto& [property, name] : kLayers) {
        material->SetTexture(property, GroundTexture(name));
    }
    material->SetVector("_CellO", {origin, 0, 0});
    material->SetVector("_CellInv", Vec4(y.y, -y.x, -x.y, x.x) / (x.x * y.y - x.y * y.x));
    material->SetFloat("_TileWorld", ZARN_TempArt::WorldPerPx() * kTilePixels);
    material->SetVector("_Grade", kGrade);

    const float halfSide = (Length(x) + Length(y)) * (plan.gridCells + plan.marginCells) / 2;
    quad->SetPosition({origin + (x + y) * (plan.gridCells / 2.0f), kGroundDepth});
    quad->Add<MeshRenderer>(Square(halfSide), material)->sortingOrder = kGroundOrder;
}

FlatGround::~FlatGround() {
    if (root) {
        // A 3D town that is built later in this frame must not find its props.
        root->SetActive(false);
        root->Destroy();
    }
    for (const Handle<SpriteRenderer>& sprite : hidden_) {
        if (sprite) {
            sprite->SetEnabled(true);
        }
    }
}

void FlatGround::Show(const GroundMask& mask) const {
    const MaskArea& area = mask.area;
    material->SetTexture("_Mask", std::make_shared<Texture>(mask.Pack()));
    material->SetVector("_MaskRect", Vec4(area.first, area.first, area.cells, area.cells));
}

void FlatGround::HideLegacy(bool (*isLegacy)(const SpriteRenderer&)) {
    for (const Handle<SpriteRenderer>& sprite : FindAll<SpriteRenderer>()) {
        if (sprite->Enabled() && isLegacy(*sprite)) {
            sprite->SetEnabled(false);
            hidden_.push_back(sprite);
        }
    }
}

}  // namespace Orvessa::Keepwright
