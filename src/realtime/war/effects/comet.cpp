// The glowing heads of shots, with their trails.
#include "effects/shots/proj_fx.hpp"
#include "engine/math/directions.hpp"
#include "realtime/war/effects/fire_materials.hpp"
#include "realtime/war/effects/kv_fire_fx.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

struct CometLook {
    std::optional<Color> head;
    Color glow;
    float size = 0;      ///< of the head, in metres
    float glowSize = 0;  ///< in metres
    float trailSize = 1;
    float trailRate = 24;  ///< particles a second
};

// Magic names only four values, so its trail keeps the defaults of 1 and 24. Healing leaves the
// switch for the last return, which has no head, so its size of 1 goes unused and only the glow of
// 1.1 metres shows.
CometLook LookOf(CometKind kind) {
    switch (kind) {
        case CometKind::Stone:
            return {kWhite, {1, 0.55f, 0.2f}, 2.4f, 2.16f, 2, 40};
        case CometKind::Magic:
            return {Color{1, 0.55f, 1}, {0.85f, 0.4f, 1}, 1.3f, 1.17f};
        case CometKind::Healing:
            break;
    }
    return {std::nullopt, {0.4f, 1, 0.6f}, 1, 1.1f};
}

/// A sprite that is so many world units wide, whatever the parent's scale.
Handle<SpriteRenderer> Spr(Handle<Node> parent, const char* name, const Ref<Sprite>& sprite,
                           float width, Color color) {
    constexpr float kLeast = 0.0001f;
    const Handle<Node> node = Node::Create(name, parent);
    node->SetLayer(parent->Layer());
    const auto renderer = node->Add<SpriteRenderer>();
    renderer->sprite = sprite;
    renderer->SetMaterial(ZARN_ProjFx::AddMat());
    renderer->color = color;
    // A sprite 1.2 units wide that must be 2.4 wide under a parent scaled by 2 gets 2.4 / 1.2 / 2
    // = 1. The floor keeps both divisors above zero, and the absolute value keeps a mirrored
    // parent from turning the scale negative.
    const float scale = width / std::max(sprite->Size().x, kLeast) /
                        std::max(std::abs(parent->WorldScale().x), kLeast);
    node->SetLocalScale({scale, scale, 1});
    return renderer;
}

/// Turns head and glow to the camera, and the head along its flight.
class KvComet final : public Component {
public:
    KvComet(Handle<SpriteRenderer> head, Handle<SpriteRenderer> glow) : head_(head), glow_(glow) {}

private:
    void LateUpdate() override {
        const Handle<Camera> camera = ZARN_World3D::Cam3();
        if (!camera) {
            return;
        }
        constexpr float kStill = 1e-10f;
        const Quat facing = camera->GetNode()->Rotation();
        const Vec3 at = GetNode()->Position();
        // The step since the last call is turned into the camera's axes, where a roll about the
        // view axis can follow it. On the first call last_ is empty, so the step is zero and the
        // roll stays 0.
        const Vec3 seen = glm::inverse(facing) * (at - last_.value_or(at));
        last_ = at;
        const float roll = LengthSquared(seen) > kStill ? DegreesOf(seen) : 0.0f;
        if (head_) {
            // The roll comes first, in the sprite's own plane, and then the facing; swapped, it
            // would turn about a world axis and tip the head away from the camera.
            head_->GetNode()->SetRotation(facing * Euler(0, 0, roll));
        }
        if (glow_) {
            glow_->GetNode()->SetRotation(facing);
        }
    }

    Handle<SpriteRenderer> head_;
    Handle<SpriteRenderer> glow_;
    std::optional<Vec3> last_;
};

// Switches renderers off but leaves sprites and particle systems, so what Comet has just added
// stays visible. Inactive nodes are included, so a part that is activated later does not bring the
// model back.
void HideModel(Handle<Node> shot) {
    for (const Handle<Renderer>& renderer : shot->GetAllInTree<Renderer>(Inactive::Include)) {
        if (!renderer.As<SpriteRenderer>() && !renderer.As<ParticleSystem>()) {
            renderer->SetEnabled(false);
        }
    }
}

}  // namespace

void ZARN_KvFireFx::Comet(Handle<Node> shot, float unit, CometKind kind) {
    constexpr int kHeadTile = 4;
    constexpr int kGlowTile = 5;
    const Ref<Sprite> head = ZARN_ProjFx::Tile(kHeadTile);
    // Leaving here, before HideModel, lets the shot keep its own model. The head's tile is needed
    // even for a healing shot.
    if (!head || !ZARN_ProjFx::AddMat()) {
        return;
    }
    const CometLook look = LookOf(kind);
    const Color glowColor = look.glow.WithAlpha(0.8f);
    shot->Add<KvComet>(
        look.head ? Spr(shot, "kvHead", head, look.size * unit, *look.head)
                  : Handle<SpriteRenderer>(),
        Spr(shot, "kvGlow", ZARN_ProjFx::Tile(kGlowTile), look.glowSize * unit, glowColor));
    if (FireMaterials::Get().Ready()) {
        const WarSpot spot{shot, shot->Position(), unit * look.trailSize};
        AddWarEmitter(shot, spot.at, FireMaterials::Get().softAdd,
                      {.loops = true,
                       .capacity = 60,
                       .emission = {.perSecond = look.trailRate},
                       .start = {.life = {0.3f, 0.6f},
                                 .size = spot.Lengths(0.15f, 0.3f),
                                 .color = glowColor}},
                      std::nullopt);
    }
    HideModel(shot);
}

}  // namespace Orvessa::Keepwright
