// The two lotuses: one closes on whoever is healed, and one opens under a figure.
#include "core/strings.hpp"
#include "effects/hooks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A ring of petals that closes on the one who is healed, and blooms.
class ZARN_VfxImpLotusHeal : public ZARN_VfxImpact {
    static constexpr int N = 8;  ///< petals
    static constexpr Color HEAL{0.62f, 0.98f, 0.86f, 1};
    // The turning point, in seconds: the petals begin to fade, the centre begins to open and the
    // sparkles begin to rise.
    static constexpr float kBlooms = 0.5f;

    float Life() const override { return 1.05f; }

    void Build() override {
        pet_ = Layers<N>({.texture = "@NM_LOTUS_PETAL", .boost = 1.15f});
        bloom_ = L({.texture = "@NM_LOTUS_CENTER", .boost = 1.3f});
        rise_ = PS({.texture = "@NM_SPARKLE",
                    .max = 24,
                    .boost = 1.3f,
                    .drag = 0.4f,
                    .gravity = -0.1f,
                    .size = {.death = 0.2f}});
    }

    void OnPlay() override {
        // Drops whatever share of a sparkle the last play left over.
        sparkles_.Reset();
        EffectHooks::captureShots(
            {.name = "NM_HEAL", .at = at, .count = 22, .every = 2, .maxPer = 2});
    }

    // The point on which the petals close. Its height of 0.5 is the one they reach in DrawPetals,
    // 0.15 + 0.35.
    Vec3 Heart() const { return at + Up(0.5f); }

    void Tick(float dt) override {
        DrawPetals();
        const float open = Rising({.after = kBlooms, .over = 0.12f});
        // The centre grows from 0.3 to 0.9 while it appears, between 0.5 and 0.62 s, then fades
        // until 1.02 s, just before the life ends.
        bloom_.Set({.at = Heart(),
                    .size = Size(0.3f + 0.6f * open),
                    .turn = 30 * t,
                    .color = A(HEAL, 0.9f * open * Falling({.after = 0.62f, .over = 0.4f})),
                    .order = OrdFront() + 4});
        rise_.Order(OrdFront() + 5);
        // Sparkles that went on past its life would keep the module playing for ever.
        sparkles_.Add(t > kBlooms && t < dur ? 20 * dt : 0);
        // At 20 a second over the 0.55 s left after the bloom starts, about eleven sparkles rise,
        // under the maximum of 24.
        while (const auto sparkle = sparkles_.Take()) {
            Dice roll(*sparkle, 71);
            rise_.Emit({.at = Heart() + Offset(roll(-0.25f, 0.25f), roll(-0.2f, 0.2f)),
                        .velocity = Up(0.6f),
                        .size = 0.11f * S,
                        .life = 0.7f,
                        .color = HEAL});
        }
    }

    // Draws the ring in from a radius of 0.95 to 0.05 as it turns, raising and shortening the
    // petals on the way. The radius stops short of zero, so a petal still has a direction towards
    // Heart() to turn by.
    void DrawPetals() {
        const float closed = Smooth(t / 0.55f);
        for (int i = 0; i < N; ++i) {
            const float around = Circle<N>()[i] + 2.2f * t;
            const Vec3 place = at + Around(around, {1, 0.5f}) * (0.95f - 0.9f * closed) +
                               Up(0.15f + 0.35f * closed);
            // The long side of a petal is its height, so 90 degrees are taken off the angle to
            // make it point at the heart. Petals on the far half of the ring go to the ground
            // order, the others in front of the figure.
            pet_[i].Set({.at = place,
                         .size = Size(0.18f, 0.36f * (1 - 0.5f * closed)),
                         .turn = VfxU::Ang(Heart() - place) - 90,
                         .color = A(HEAL, 0.85f * Falling({.after = kBlooms, .over = 0.1f})),
                         .order = (std::sin(around) > 0 ? OrdGround() : OrdFront()) + 2});
        }
    }

    std::array<VfxLayer, N> pet_;
    VfxLayer bloom_;
    VfxParticles rise_;
    VfxRate sparkles_;
};

/// The lotus's size: "A", "B" or "C".
constexpr TextOption LotusSize{"-zarnnmlotus", "B"};

/// "code" gives it plain petals.
constexpr TextOption PetalArt{"-zarnnmlotustex", "vxl"};

constexpr Color BLUSH{1, 0.93f, 0.95f, 1};
constexpr Color SHADOW{0.04f, 0.08f, 0.14f, 1};
constexpr Color ICE_CORE{0.82f, 0.95f, 1, 1};
constexpr Color ICE_MID{0.42f, 0.76f, 0.95f, 1};

/// The sorting bias of the near petals; the far ones have its opposite.
constexpr int kInFront = 6;
// Darkens the far petals, and stands in for the 0.8 of the near ones in the opacity of the rims.
constexpr float kFarShade = 0.78f;

// The upper half of the circle on screen is the side behind the figure. The two points exactly at
// the sides, where the sine is 0, count as near.
bool IsFar(float around) {
    return std::sin(around) > 0;
}

/// An ice-blue lotus that opens under a figure, and stays while the status lasts.
class ZARN_VfxStLotus : public ZARN_VfxStatus {
public:
    static float SizeK();
    /// It uses the richer petals.
    static bool VxlTex();

    // Counts the calls to OnStart over all instances. Nothing in this class lowers it, so it is
    // not the number of lotuses now open.
    static inline int Spawned = 0;

private:
    struct Ring;

    void Build() override;
    void OnStart() override;
    void Draw(float dt, float k) override;

    // Asks the host each time, so the lotus follows it as it moves. The host must not be null
    // here.
    Vec3 Centre() const { return host->Feet() + Up(0.01f); }
    // Goes from 0 to 1 in the first 0.45 s and drives both the spread and the lift of the petals.
    float Opening() const { return Smooth(t / 0.45f); }
    // Swings between 0 and 1 about every 4.5 s (a full turn divided by 1.4), starting from the
    // middle.
    float Breath() const { return 0.5f + 0.5f * std::sin(1.4f * t); }
    void DrawGround(float shown);
    void DrawPetals(float k);
    /// `rims` is empty, or has a layer for each petal.
    void DrawRing(const Ring& ring, std::span<VfxLayer> petals, std::span<VfxLayer> rims = {});
    VfxPose Petal(const Ring& ring, float place, float around) const;
    void Exhale(float seconds);

    // Set at the start of Draw, before the drawing methods that read it.
    float sizeK_ = 1;
    // The rims need as many layers as the petals, since DrawRing uses one index for both.
    std::array<VfxLayer, 10> outer_, outerRim_;
    std::array<VfxLayer, 8> mid_;
    std::array<VfxLayer, 7> inner_;
    VfxLayer center_, glowGround_, ripple1_, ripple2_, shadow_;
    VfxParticles mist_, sparkle_;
    // Separate from the inherited shed, which here counts the mist, as the two run at different
    // rates.
    VfxRate sparkles_;
};

/// One ring of petals in this frame. Lengths are in size units.
struct ZARN_VfxStLotus::Ring {
    float turn = 0;  ///< degrees
    // The distance from the centre at which the petals are rooted; rOut is that of their tips.
    float rIn = 0;
    float rOut = 0;
    float width = 0;
    float lift = 0;         ///< of the tips
    float nearLift = 1;     ///< the share of it that the near petals have
    float sway = 0.04f;     ///< of the lift
    float swaySpeed = 0;    ///< radians a second
    float swayStagger = 1;  ///< radians from one petal to the next
    Color color = kWhite;
    // Added to the near or far sorting bias, to put one ring above another.
    int bias = 0;
};

// Any text but "A" and "C" counts as "B", whose size depends on the skill layer: 0.7 with it and 1
// without. The other two sizes ignore the layer.
float ZARN_VfxStLotus::SizeK() {
    const std::string size = LotusSize();
    if (Strings::EqualsIgnoreCase(size, "A")) {
        return 0.78f;
    }
    if (Strings::EqualsIgnoreCase(size, "C")) {
        return 1.22f;
    }
    return EffectHooks::skillLayerOn() ? 0.7f : 1;
}

bool ZARN_VfxStLotus::VxlTex() {
    return PetalArt() != "code";
}

// The choice of petals is made here, when the layers are built, whereas Draw asks for the size
// anew in each frame. The shadow and the glow on the ground have the plain centre texture in
// either case.
void ZARN_VfxStLotus::Build() {
    const bool rich = VxlTex();
    const char* petal = rich ? "@NM_LOTUS_PETAL_VXL" : "@NM_LOTUS_PETAL";
    shadow_ = L({.texture = "@NM_LOTUS_CENTER", .blend = VfxBlend::Alpha});
    glowGround_ = L({.texture = "@NM_LOTUS_CENTER"});
    ripple1_ = L({.texture = "@NM_RIPPLE"});
    ripple2_ = L({.texture = "@NM_RIPPLE"});
    outer_ = Layers<10>({.texture = petal, .blend = VfxBlend::Alpha});
    outerRim_ = Layers<10>({.texture = petal, .boost = 1.1f});
    mid_ = Layers<8>({.texture = petal, .blend = VfxBlend::Alpha});
    inner_ = Layers<7>(
        {.texture = rich ? "@NM_LOTUS_PETAL_IN_VXL" : "@NM_LOTUS_PETAL_IN", .boost = 1.15f});
    center_ = L({.texture = rich ? "@NM_LOTUS_CENTER_VXL" : "@NM_LOTUS_CENTER", .boost = 1.2f});
    mist_ = PS({.texture = "@NM_MIST",
                .blend = VfxBlend::Alpha,
                .max = 14,
                .drag = 0.8f,
                .gravity = -0.03f,
                .fade = {.alpha = 0.5f, .peakAt = 0.25f},
                .size = {.birth = 0.6f, .death = 1.3f}});
    sparkle_ = PS({.texture = "@NM_SPARKLE",
                   .max = 18,
                   .boost = 1.3f,
                   .drag = 0.4f,
                   .gravity = -0.05f,
                   .fade = {.peakAt = 0.15f},
                   .size = {.death = 0.3f}});
}

void ZARN_VfxStLotus::OnStart() {
    sparkles_.Reset();
    ++Spawned;
    if (host && !EffectHooks::skillLayerOn()) {
        EffectHooks::captureShots(
            {.name = "NM_LOTUS", .at = host->Feet(), .count = 48, .every = 3, .maxPer = 2});
    }
}

// The ground fades in with the opening, so it gets k * Opening(). The petals get k alone, because
// they open by spreading and rising instead. Scaling the time given to Exhale makes the mist and
// sparkles thin out as k falls.
void ZARN_VfxStLotus::Draw(float dt, float k) {
    sizeK_ = SizeK();
    DrawGround(k * Opening());
    DrawPetals(k);
    Glow(A(ICE_MID, 0.1f * k));
    Exhale(k * dt);
}

void ZARN_VfxStLotus::DrawGround(float shown) {
    shadow_.SetGround({.at = Centre(),
                       .size = Size(1.05f, 0.5f) * sizeK_,
                       .color = A(SHADOW, 0.3f * shown),
                       .order = host->Order(-9)});
    glowGround_.SetGround({.at = Centre(),
                           .size = Size(1.25f, 0.62f) * sizeK_,
                           .color = A(ICE_MID, 0.3f * shown),
                           .order = host->Order(-8)});
    // Each ripple widens and fades over about 2.2 s (1 / 0.45), then starts again small. Its
    // opacity has reached nothing by then, so the wide ring is not seen to vanish. The head start
    // of 0.5 keeps the two half a cycle apart.
    const auto ripple = [&](VfxLayer& layer, float headStart, float twist) {
        const float spread = Repeat(0.45f * t + headStart, 1);
        layer.SetGround({.at = Centre(),
                         .size = Flat(0.5f + 0.9f * spread) * sizeK_,
                         .turn = twist * spread,
                         .color = A(ICE_CORE, 0.45f * shown * (1 - spread)),
                         .order = host->Order(-7)});
    };
    ripple(ripple1_, 0, 40);
    ripple(ripple2_, 0.5f, -30);
    // At 2 - 6 = -4 the centre lies above the far petals and their rims, which go up to -5, and
    // below the near ones, which start at 6.
    center_.SetGround({.at = Centre() + Up(0.02f),
                       .size = Flat(0.36f) * sizeK_,
                       .turn = 20 * t,
                       .color = A(ICE_CORE, shown * (0.28f + 0.1f * Breath())),
                       .order = host->Order(2 - kInFront)});
}

// Describes the three rings for this frame and hands each to DrawRing. The inner ones are narrower
// and lift higher, and the innermost turns against the other two. As the flower opens, only the
// radius of the tips changes here; Petal applies the opening to the lift.
void ZARN_VfxStLotus::DrawPetals(float k) {
    const float open = Opening();
    const Ring outer{.turn = 9 * t,
                     .rIn = 0.1f,
                     .rOut = 0.18f + 0.4f * open,
                     .width = 0.3f,
                     .lift = 0.2f,
                     .nearLift = 0.7f,
                     .sway = 0.05f,
                     .swaySpeed = 1.3f,
                     .color = A(ICE_MID, k * (0.62f + 0.12f * Breath()))};
    // 22.5 degrees is half the gap between eight petals.
    const Ring middle{.turn = 5 * t + 22.5f,
                      .rIn = 0.07f,
                      .rOut = 0.13f + 0.27f * open,
                      .width = 0.24f,
                      .lift = 0.26f,
                      .nearLift = 0.75f,
                      .swaySpeed = 1.5f,
                      .swayStagger = 0.9f,
                      .color = A(Lerp(ICE_MID, ICE_CORE, 0.45f), k * (0.55f + 0.1f * Breath()))};
    // The start of 0.3 is in radians and has to be converted, since Ring::turn is in degrees.
    const Ring inner{.turn = 0.3f * kRadToDeg - 14 * t,
                     .rIn = 0.05f,
                     .rOut = 0.08f + 0.18f * open,
                     .width = 0.16f,
                     .lift = 0.3f,
                     .swaySpeed = 1.7f,
                     .swayStagger = 1.3f,
                     .color = A(BLUSH, k * (0.38f + 0.12f * Breath())),
                     .bias = 1};
    DrawRing(outer, outer_, outerRim_);
    DrawRing(middle, mid_);
    DrawRing(inner, inner_);
}

void ZARN_VfxStLotus::DrawRing(const Ring& ring, std::span<VfxLayer> petals,
                               std::span<VfxLayer> rims) {
    for (std::size_t i = 0; i < petals.size(); ++i) {
        const auto place = static_cast<float>(i);
        // The petals are evenly spaced: 36 degrees apart in the ring of ten.
        const float around =
            ring.turn * kDegToRad + kTurn * place / static_cast<float>(petals.size());
        VfxPose pose = Petal(ring, place, around);
        petals[i].Set(pose);
        if (!rims.empty()) {
            // The rim reuses the pose of its petal, so the two coincide, and lies one step above
            // it. The petal has to be set first, because the pose is changed here.
            pose.color = A(ICE_CORE, 0.45f * ring.color.a * (IsFar(around) ? kFarShade : 0.8f));
            pose.order += 1;
            rims[i].Set(pose);
        }
    }
}

// Stretches one petal from its root to its tip. The tip alone is lifted, so the lift changes both
// the length and the tilt. The share of the width that shows runs from 0.725 at the sides to 1
// straight in front and behind.
VfxPose ZARN_VfxStLotus::Petal(const Ring& ring, float place, float around) const {
    const bool far = IsFar(around);
    const float sway = ring.sway * std::sin(ring.swaySpeed * t + ring.swayStagger * place);
    // Near petals rise less. In the open outer ring, leaving out the sway, far tips rise by 0.2
    // and near ones by 0.2 * 0.7 = 0.14.
    const float lift = Opening() * (ring.lift + sway) * (far ? 1 : ring.nearLift);
    const Vec3 out = Around(around, {1, 0.5f});
    const Vec3 base = out * ring.rIn * sizeK_;
    const Vec3 tip = (out * ring.rOut + Up(lift)) * sizeK_;
    // Petals at the sides are seen edge on; near ones are thin, so that the legs show through.
    const float facing = 0.45f + 0.55f * std::hypot(std::sin(around), 0.5f * std::cos(around));
    // The length is measured between points that already contain sizeK_, so only the width is
    // multiplied by it. A petal that points straight up has an angle of 90 and so a turn of 0.
    return {
        .at = Centre() + (base + tip) / 2.0f,
        .size = {ring.width * facing * S * sizeK_, Distance(base, tip)},
        .turn = VfxU::Ang(tip - base) - 90,
        .color = A(ring.color.Shaded(far ? kFarShade : 1), ring.color.a * (far ? 0.85f : 0.55f)),
        .order = host->Order(ring.bias + (far ? -kInFront : kInFront))};
}

// The mist at 9 and the sparkles at 10 are drawn over the near petals and rims, which go up to 7.
// At full strength about two mists and four sparkles are alive at once, far below their maxima.
void ZARN_VfxStLotus::Exhale(float seconds) {
    mist_.Order(host->Order(kInFront + 3));
    shed.Add(1.6f * seconds);
    while (const auto puff = shed.Take()) {
        Dice roll(*puff, 11);
        mist_.Emit({.at = Centre() + Around(roll.Radians(), {0.45f, 0.22f}) * sizeK_,
                    .velocity = Up(0.18f),
                    .size = 0.42f * S * sizeK_,
                    .life = 1.4f,
                    .color = A(ICE_MID, 0.35f),
                    .turn = roll.Degrees()});
    }
    sparkle_.Order(host->Order(kInFront + 4));
    sparkles_.Add(4.5f * seconds);
    while (const auto sparkle = sparkles_.Take()) {
        Dice roll(*sparkle, 21);
        const Vec3 out = Around(roll.Radians(), {1, 0.5f}) * sizeK_;
        sparkle_.Emit({.at = Centre() + out * roll(0.15f, 0.55f),
                       .velocity = Up(roll(0.35f, 0.65f)),
                       .size = 0.1f * S * sizeK_,
                       .life = 0.9f,
                       .color = A(ICE_CORE, 0.9f)});
    }
}

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ImpLotusHeal(Node& node) {
    return node.Add<ZARN_VfxImpLotusHeal>();
}

Handle<ZARN_VfxModule> VfxKinds::StLotus(Node& node) {
    return node.Add<ZARN_VfxStLotus>();
}

}  // namespace Orvessa::Keepwright
