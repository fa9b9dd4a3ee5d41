// What marks the ground: where a skill will land, and whom it has struck.
#include "effects/modules/kinds.hpp"
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A ring under one of several targets, which follows it.
class ZARN_VfxImpMark : public ZARN_VfxImpact {
    float Life() const override { return 0.55f; }

    void Build() override { ring_ = L({.texture = "ring", .boost = 1.3f}); }

    void Tick(float /*dt*/) override {
        const Vec3 feet = host ? host->Feet() : at;
        ring_.Set({.at = feet + Up(0.02f),
                   .size = Flat(0.75f * (0.6f + 0.4f * OutCubic(t / 0.2f))),
                   .color = A(pal.hot, 0.85f * Falling({.after = 0.25f, .over = 0.3f})),
                   .order = VfxU::Ord(feet.y + 0.6f * S, 0)});
    }

    VfxLayer ring_;
};

/// A ring with circling glyphs that shows, from the start of a cast, where it will land.
class ZARN_VfxTelegraph : public ZARN_VfxImpact {
    static constexpr float kVanishing = 0.05f;

    float Life() const override { return lead + kVanishing; }

    void Build() override {
        fill_ = L({.texture = "shock", .boost = 0.8f});
        ring_ = L({.texture = "ring", .boost = 1.2f});
        glyphs_ = Layers<4>({.texture = "glyph", .boost = 1.3f});
    }

    void Tick(float /*dt*/) override {
        // As wide as the burst will be.
        const float radius = 1.15f * std::max(P ? P->impact.scale : 1, 0.3f);
        const float opened = OutCubic(t / 0.2f);
        const float shown = opened * Falling({.after = lead, .over = kVanishing});
        ring_.Set({.at = at,
                   .size = Flat(2 * radius * (0.9f + 0.1f * opened)),
                   .color = A(pal.core, 0.75f * shown),
                   .order = OrdGround() + 1});
        fill_.Set({.at = at,
                   .size = Flat(2 * radius),
                   .color = A(pal.mid, 0.16f * shown),
                   .order = OrdGround()});
        for (int i = 0; i < Count(glyphs_); ++i) {
            const float twinkle = 0.7f + 0.3f * std::sin(12 * t + static_cast<float>(i));
            glyphs_[i].Set(
                {.at = at + Around(Circle<4>()[i] + 0.8f * t, Vec2(0.9f, 0.45f) * radius),
                 .size = Size(0.34f, 0.204f),
                 .color = A(pal.hot, shown * twinkle),
                 .order = OrdGround() + 2});
        }
    }

    VfxLayer fill_, ring_;
    std::array<VfxLayer, 4> glyphs_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ImpMark(Node& node) {
    return node.Add<ZARN_VfxImpMark>();
}

Handle<ZARN_VfxModule> VfxKinds::Telegraph(Node& node) {
    return node.Add<ZARN_VfxTelegraph>();
}

}  // namespace Orvessa::Keepwright
