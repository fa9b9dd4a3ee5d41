#include "home/ground/flat_ground.hpp"

#include "engine/render/camera.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "home/town_on_show.hpp"
#include "services/resources/res.hpp"
#include "sprites/temp_art.hpp"

namespace Orvessa::Keepwright {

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
    const auto texture = Texture::ForSurface(ZARN_Res::Load<Texture>(ZARN_TempArt::VsCc0(name)));
    if (texture) {
        // Its filtering is left alone, since the 3D ground shares it.
        texture->sampling.wrap = TextureWrap::Repeat;
    }
    return texture;
}

// ---- FlatGround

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

// ---- Screen shades

namespace {

constexpr int kBandPixels = 64;
constexpr Color kBandTint{0.06f, 0.05f, 0.04f, 1};

/// One world unit wide.
Ref<Sprite> VignetteSprite() {
    const auto picture = ZARN_Res::Load<Texture>(ZARN_TempArt::VsCc0("vs_vignette"));
    if (!picture) {
        return nullptr;
    }
    return std::make_shared<Sprite>(
        picture, SpriteOptions{.pixelsPerUnit = static_cast<float>(picture->Width())});
}

/// It hangs from its pivot, and is darkest there.
Ref<Sprite> BandSprite() {
    Bitmap fade(1, kBandPixels);
    for (int row = 0; row < kBandPixels; ++row) {
        const float opacity = std::pow(row / (kBandPixels - 1.0f), 2.2f);
        fade.At(0, row) = Color32::From(kBandTint.WithAlpha(opacity));
    }
    return std::make_shared<Sprite>(std::make_shared<Texture>(std::move(fade)),
                                    SpriteOptions{.pivot = {0.5f, 1}, .pixelsPerUnit = 1});
}

/// Stretches its sprite over the main camera's view.
class ZARN_VsFollowCam : public Component {
public:
    Handle<SpriteRenderer> sr;
    float topBand = 0;  ///< the share of the screen's height that it covers; 0 for all of it

private:
    void LateUpdate() override {
        constexpr float kOverscan = 1.02f;
        const Handle<Camera> camera = Camera::Main();
        if (!camera || !sr) {
            return;
        }
        const float height = 2 * camera->orthographicSize;
        const float width = height * camera->Aspect() * kOverscan;
        const Vec2 centre = camera->GetNode()->Position();
        const bool isBand = topBand > 0;
        GetNode()->SetPosition({centre.x, isBand ? centre.y + height / 2 : centre.y, 0});
        GetNode()->SetLocalScale({width, height * (isBand ? topBand / kBandPixels : kOverscan), 1});
    }
};

Handle<ZARN_VsFollowCam> AddFollower(Handle<Node> node, Ref<Sprite> sprite, Color tint, int order) {
    const auto follower = node->Add<ZARN_VsFollowCam>();
    follower->sr = node->Add<SpriteRenderer>(std::move(sprite));
    follower->sr->color = tint;
    follower->sr->sortingOrder = order;
    // A clear picture still costs a whole screen of pixels.
    follower->sr->forcedOff = tint.a <= 0;
    return follower;
}

}  // namespace

void AddScreenShades(Handle<Node> parent, const ScreenShades& shades) {
    constexpr int kBandOrder = 29400;
    constexpr int kVignetteOrder = 29500;
    constexpr Color kVignetteTint{0.1f, 0.08f, 0.05f, 1};
    const std::string prefix(shades.prefix);
    AddFollower(Node::Create(prefix + "vignette", parent), VignetteSprite(),
                kVignetteTint.WithAlpha(shades.vignette), kVignetteOrder);
    AddFollower(Node::Create(prefix + "topband", parent), BandSprite(),
                kWhite.WithAlpha(shades.band), kBandOrder)
        ->topBand = shades.bandHeight;
}

}  // namespace Orvessa::Keepwright
