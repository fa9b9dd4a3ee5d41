// Four pillars of ice that shoot up around the target, one after another, and break.
#include "effects/hooks.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/modules/nga_mi/nga_mi_vfx.hpp"
#include "effects/playback/impact.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace ZARN_NgaMiVfx;

// The proportions of one pillar. DrawPillar scales the height to the size on screen, and derives
// the pillar's width from it too.
struct PillarShape {
    float height;
    float tilt;  ///< degrees
    // The small crystal at its side.
    float sideTilt;
    // It has the same sign as sideTilt in each row below, so the crystal leans to the side on
    // which it stands.
    float sideOffset;
};

// The number of rows sets how many pillars there are, but Tick takes their places from
// Circle<4>(). Both have to change together.
constexpr std::array<PillarShape, 4> kShapes{{
    {.height = 1.12f, .tilt = -5, .sideTilt = 28, .sideOffset = 0.16f},
    {.height = 0.86f, .tilt = 7, .sideTilt = -24, .sideOffset = -0.15f},
    {.height = 1, .tilt = -3, .sideTilt = -30, .sideOffset = -0.17f},
    {.height = 0.94f, .tilt = 4, .sideTilt = 22, .sideOffset = 0.14f},
}};

// The timing comes from t alone, except for the single spray of shards, which needs the broke
// flag. Tick draws the layers on the ground first and then runs DrawPillar and DrawBreak for each
// pillar. These two share BreaksAt, so a pillar fades just as its burst opens.
class ZARN_VfxImpIcePillars : public ZARN_VfxImpact {
    struct Pillar {
        VfxLayer body, glow, burst, side;
        // Set on the first frame after the break and cleared by OnPlay, so each play sprays the
        // shards once per pillar.
        bool broke = false;
    };

    // The last pillar breaks at 0.71, and its shards live for 0.4 seconds, until about 1.11. A
    // later break or longer-lived shards need a longer life here.
    float Life() const override { return 1.15f; }

    void Build() override {
        std::string_view tall = "@NM_ICE_PILLAR";
        std::string_view small = "@NM_ICE_PILLAR_B";
        for (Pillar& pillar : pillars_) {
            pillar = {.body = L({.texture = tall, .blend = VfxBlend::Alpha}),
                      .glow = L({.texture = tall, .boost = 1.1f}),
                      .burst = L({.texture = "@NM_SHARDS", .boost = 1.2f}),
                      .side = L({.texture = small, .blend = VfxBlend::Alpha})};
            // The two pictures trade places after each pillar, so neighbours differ, and each side
            // crystal gets the picture that its pillar does not use.
            std::swap(tall, small);
        }
        ripple_ = L({.texture = "@NM_RIPPLE"});
        frost_ = L({.texture = "@NM_MIST", .blend = VfxBlend::Alpha});
        flash_ = L({.texture = "core", .boost = 1.2f});
        // Four pillars throw six shards each, 24 in all, which fits under the cap of 40.
        shards_ = PS({.texture = "@NM_SPEAR",
                      .max = 40,
                      .boost = 1.2f,
                      .stretch = true,
                      .drag = 2.5f,
                      .gravity = -2,
                      .size = {.death = 0.5f}});
    }

    void OnPlay() override {
        for (Pillar& pillar : pillars_) {
            pillar.broke = false;
        }
        shards_.Order(OrdFront() + 5);
        EffectHooks::captureShots(
            {.name = "NM_PILLARS", .at = at, .count = 24, .every = 2, .maxPer = 2});
    }

    void Tick(float /*dt*/) override {
        // The frost comes up in 0.2 seconds, holds until 0.75 and is gone at 1.1, shortly before
        // the module ends.
        const float frozen = Rising({.over = 0.2f}) * Falling({.after = 0.75f, .over = 0.35f});
        ripple_.SetGround({.at = at,
                           .size = Flat(0.85f * (0.4f + 1.6f * OutCubic(t / 0.6f))),
                           .turn = 25 * t,
                           .color = A(ICE_CORE, 0.6f * Falling({.over = 0.9f})),
                           .order = OrdGround()});
        frost_.SetGround({.at = at,
                          .size = Flat(1.87f),
                          .color = A(ICE_MID, 0.3f * frozen),
                          .order = OrdGround() + 1});
        flash_.Set({.at = at + Up(0.3f),
                    .size = Size(0.8f),
                    .color = A(ICE_CORE, 0.6f * Falling({.over = 0.1f})),
                    .order = OrdFront() + 2});
        for (int i = 0; i < Count(pillars_); ++i) {
            // The eighth of a turn puts the feet on the diagonals, about 0.6 to the side and 0.3
            // up or down, so that no pillar stands straight in front of the target.
            const Vec3 foot = at + Around(Circle<4>()[i] + kPi / 4, {0.85f, 0.425f});
            // A foot higher up than the target is farther away, so its pillar sorts with the
            // ground layers, and the nearer ones sort in front.
            const int order = foot.y > at.y ? OrdGround() : OrdFront();
            DrawPillar(i, foot, order);
            DrawBreak(i, foot, order);
        }
    }

    // The breaks follow each other by 0.03 seconds, at 0.62, 0.65, 0.68 and 0.71. The pillars
    // start 0.04 apart, so the last one stands a little shorter than the first.
    static float BreaksAt(int pillar) { return 0.62f + 0.03f * static_cast<float>(pillar); }

    void DrawPillar(int i, Vec3 foot, int order) {
        const PillarShape& shape = kShapes[i];
        // Negative until this pillar's turn comes: pillar 3 begins at -0.12 and starts to rise at
        // t = 0.12.
        const float age = t - 0.04f * static_cast<float>(i);
        const float risen = E01(age / 0.18f);
        // The hump is zero at both ends of the rise, so the pillar shoots past its height and
        // settles back. At three quarters of the rise the sum is about 0.984 + 0.042, or 1.027.
        const float overshoot = 0.06f * std::sin(kPi * risen);
        const float height = 0.95f * shape.height * (OutCubic(risen) + overshoot);
        // The width uses the shape's height and not the animated one, so a pillar grows upwards
        // without getting wider.
        const Vec2 size = Size(0.3f * (0.85f + 0.3f * (shape.height - 0.8f)), height);
        const float shown = E01(age / 0.03f) * Falling({.after = BreaksAt(i), .over = 0.06f});

        Pillar& pillar = pillars_[i];
        // The sprite is placed by its centre, so it moves up by half its height to keep its base
        // on the foot while it grows.
        pillar.body.Set({.at = foot + Up(height / 2),
                         .size = size,
                         .turn = shape.tilt,
                         .color = A(ICE_MID, 0.92f * shown),
                         .order = order + 3});
        pillar.glow.Set({.at = foot + Up(height / 2),
                         .size = size * Vec2(1.05f, 1.02f),
                         .turn = shape.tilt,
                         .color = A(ICE_CORE, 0.38f * shown),
                         .order = order + 4});
        // The crystal is 0.46 as high as the pillar. Raising it by 0.42 of its own height, less
        // than half, sinks its base slightly below the foot. It appears 0.05 seconds after the
        // pillar does.
        pillar.side.Set({.at = foot + Offset(shape.sideOffset, 0.42f * 0.46f * height),
                         .size = size * Vec2(0.62f, 0.46f),
                         .turn = shape.sideTilt,
                         .color = A(ICE_MID, 0.85f * shown * E01((age - 0.05f) / 0.05f)),
                         .order = order + 2});
    }

    void DrawBreak(int i, Vec3 foot, int order) {
        if (t < BreaksAt(i)) {
            return;
        }
        const auto place = static_cast<float>(i);
        const float spread = Rising({.after = BreaksAt(i), .over = 0.18f});
        pillars_[i].burst.Set({.at = foot + Up(0.5f * kShapes[i].height),
                               .size = Size(0.3f + 0.6f * spread),
                               .turn = 40 * place,
                               .color = A(ICE_MID, 0.9f * (1 - spread)),
                               .order = order + 4});
        // The exchange sets the flag and returns its old value, so the first call goes on to the
        // shards and later ones stop here, after the burst has been updated.
        if (std::exchange(pillars_[i].broke, true)) {
            return;
        }
        // Adding the pillar's index as radians turns each star of six, so the four sprays do not
        // all point the same way.
        for (const float around : Circle<6>()) {
            shards_.Emit({.at = foot + Up(0.5f),
                          .velocity = Around(around + place, {1.2f, 0.6f}) + Up(0.8f),
                          .size = 0.18f * S,
                          .life = 0.4f,
                          .color = ICE_CORE});
        }
    }

    std::array<Pillar, kShapes.size()> pillars_;
    VfxLayer ripple_, frost_, flash_;
    VfxParticles shards_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ImpIcePillars(Node& node) {
    return node.Add<ZARN_VfxImpIcePillars>();
}

}  // namespace Orvessa::Keepwright
