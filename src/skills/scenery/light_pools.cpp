/*
 * Plays a short glow for a blow: a soft disc on the ground and a point light above it, both in the
 * element's colour. LightPool checks the limit, takes a light slot and starts a Pool as a sequence
 * on the skill bench. Each step of the Pool sets the disc's alpha and size and the light's
 * brightness from the sequence's time, until it reports that it is done. The end callback then
 * frees the place in the count and darkens the light.
 */
#include "skills/scenery/light_pools.hpp"

#include <algorithm>
#include <array>

#include "engine/math/color.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/assets/properties.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "services/resources/res.hpp"
#include "skills/skill_bench.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// ---- Point lights

/// One of the four point lights of the 3D world. The newest flashes have them: a later one may take
/// it over, and what its old owner says is then ignored.
class FxLight {
public:
    /// Dark until its colour is set.
    static FxLight Take(Vec3 at, float range);

    void Set(Color color) const;

private:
    FxLight(int slot, int owner) : slot_(slot), owner_(owner) {}

    int slot_;
    int owner_;
};

constexpr int kLights = 4;

std::array<Vec4, kLights> fxlL{};  ///< position and range
std::array<Vec4, kLights> fxlC{};  ///< colour
std::array<int, kLights> fxlOwner{};
int fxlNext = 0;
int lastOwner = 0;

void FxUpload() {
    const bool anyLit = std::ranges::any_of(fxlC, [](Vec4 color) { return color != Vec4(0); });
    ShaderGlobals().SetVectorArray("_ZarnFxL", fxlL);
    ShaderGlobals().SetVectorArray("_ZarnFxC", fxlC);
    ShaderGlobals().SetFloat("_ZarnFxOn", anyLit ? 1 : 0);
}

FxLight FxLight::Take(Vec3 at, float range) {
    // The slot is the old value of fxlNext, which moves on in the same step: 0, 1, 2, 3, then 0
    // again.
    const int slot = std::exchange(fxlNext, (fxlNext + 1) % kLights);
    fxlL[slot] = Vec4(at, range);
    fxlC[slot] = Vec4(0);
    // Numbers start at 1 and rise with each Take, so a flash that has lost its slot no longer
    // matches it, and Set does nothing for it.
    fxlOwner[slot] = ++lastOwner;
    return {slot, lastOwner};
}

void FxLight::Set(Color color) const {
    if (fxlOwner[slot_] == owner_) {
        // The fourth part is 0 whatever the colour's alpha, so that black equals Vec4(0) and lets
        // FxUpload switch the lights off.
        fxlC[slot_] = {color.r, color.g, color.b, 0};
        FxUpload();
    }
}

// ---- The glow on the ground

/// The light that an element gives.
Color ElCol(WorldImpact::El element) {
    using enum WorldImpact::El;
    switch (element) {
        case HOA:
            return {1, 0.52f, 0.18f};
        case BANG:
            return {0.5f, 0.78f, 1};
        case THUY:
            return {0.35f, 0.65f, 1};
        case DOC:
            return {0.45f, 1, 0.28f};
        case KIM:
            return {1, 0.88f, 0.55f};
        case THO:
            return {0.95f, 0.7f, 0.38f};
        case LOI:
            break;
    }
    return {0.72f, 0.76f, 1};
}

constexpr int kMostPools = 8;
constexpr float kRise = 0.06f;  // seconds

int lpLive = 0;

struct PoolLook {
    float radius = 0;   ///< metres
    float seconds = 0;  ///< in which it fades
    float peak = 0;     ///< its greatest alpha
};
/// By force.
constexpr PoolLook kLooks[] = {
    {1.44f, 0.35f, 0.16f}, {2.24f, 0.5f, 0.22f}, {3.2f, 0.7f, 0.3f}, {4.48f, 0.95f, 0.3f}};

const Ref<Material>& PoolMaterial() {
    // Many pools lie on one another: each hides as much as it adds, or grass would turn lime.
    constexpr float kStrength = 0.75f;
    // Built at the first call and then shared by all pools; their differing colours therefore go
    // on the renderer, not on the material.
    static const Ref<Material> lpMat = [] {
        const auto material = std::make_shared<Material>(
            ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxAdd"), "ZARN_LIGHTPOOL");
        material->SetMainTexture(
            PaintAlpha({64, 64}, [](Vec2 at) { return SmoothStep(0, 1, 1 - Length(at)); }));
        material->SetFloat("_Cover", kStrength);
        material->SetFloat("_Boost", kStrength);
        return material;
    }();
    return lpMat;
}

struct Pool {
    PoolLook look;
    Color c;
    FxLight light;
    Handle<MeshRenderer> disc{};

    bool operator()(Seq& fx);

private:
    void Lay(Seq& fx);
};

void Pool::Lay(Seq& fx) {
    constexpr float kLift = 0.035f;
    const Handle<Node> node = fx.Own(Node::Create("~LIGHTPOOL"));
    node->SetLayer(ZARN_World3D::LAYER);
    node->SetPosition(Gd(fx.aim.g, kLift));
    node->SetRotation(Euler(90, 0, 0));
    disc = node->Add<MeshRenderer>(Primitives::Quad(), PoolMaterial());
}

bool Pool::operator()(Seq& fx) {
    if (fx.First()) {
        // The disc must exist before the lines below use it, in this same first step.
        Lay(fx);
    }
    // With 0.5 s to fade, the share is 0.5 both at 0.03 s, halfway up, and at 0.31 s, halfway
    // down. Squaring makes that a strength of 0.25, so the glow drops quickly from its peak and
    // trails off gently.
    const float share = fx.t < kRise ? fx.t / kRise : Clamp01(1 - (fx.t - kRise) / look.seconds);
    const float strength = share * share;
    disc->color = c.WithAlpha(strength * look.peak);
    // Twice the radius gives the quad its full width; it starts at 85% of that and reaches it
    // after 0.2 s.
    disc->GetNode()->SetLocalScale(2 * look.radius * Lerp(0.85f, 1, fx.t / 0.2f));
    light.Set(c * (1.6f * strength));
    return fx.t < look.seconds + kRise;
}

}  // namespace

void LightPool(const WorldImpact& impact) {
    constexpr float kLightHeight = 0.9f;
    // Comes before Take, so a blow that is turned away does not rob a running glow of its light.
    if (!LightPoolFlag() || lpLive >= kMostPools) {
        return;
    }
    // The force is used as an index, so its values must run from 0 to 3 in the order of kLooks.
    const PoolLook& look = kLooks[static_cast<int>(impact.force)];
    const FxLight light = FxLight::Take(Gd(impact.position, kLightHeight), look.radius);
    Seq& fx = ZARN_SkillBench::Play({.g = impact.position},
                                    Pool{.look = look, .c = ElCol(impact.element), .light = light});
    ++lpLive;
    ++ZARN_SkillBench::counts.LightPools;
    // Balances the count raised above; without it eight glows would block all later ones. The
    // captured light carries the same slot and owner as the Pool's copy, so it darkens the slot
    // only if no newer flash has taken it.
    fx.AtEnd([light] {
        --lpLive;
        light.Set(kBlack);
    });
}

}  // namespace Orvessa::Keepwright::Skills
