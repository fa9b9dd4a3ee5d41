// A sword with a red tassel, which starts slowly and arrives fast.
#include "effects/blocks/trail.hpp"
#include "effects/modules/colors.hpp"
#include "effects/modules/kinds.hpp"
#include "effects/playback/projectile.hpp"

namespace Orvessa::Keepwright {
namespace {

// DrawBlade handles the sprites, while Draw moves the two trails and sheds the motes. The sprites
// vanish the moment the flight ends, but the module lives on a little so that the trails can run
// out behind them.
class ZARN_VfxProjSword : public ZARN_VfxProjectile {
    // The body is this long and a quarter as high. The glow, the edge and the tassel's anchor are
    // derived from it, so they follow when it changes.
    static constexpr float kLength = 1.15f;
    // Must stay longer than the tassel's trail time of 0.22, or the tassel would be cut off before
    // it has faded.
    static constexpr float kTrailsLinger = 0.24f;

    void Build() override {
        pool_ = L({.texture = "dot"});
        glow_ = L({.texture = "swordglow", .boost = 1.35f});
        // The ghosts and the body share one texture and blend, so a ghost differs from the blade
        // only in its place, its alpha and its order.
        for (VfxLayer* blade : {&farGhost_, &nearGhost_, &body_}) {
            *blade = L({.texture = "sword", .blend = VfxBlend::Alpha});
        }
        edge_ = L({.texture = "swordglow", .boost = 1.2f});
        trail_ = VfxTrail(GetNode(), {.time = 0.08f, .width = 0.06f, .boost = 1.1f});
        tassel_ = VfxTrail(GetNode(), {.time = 0.22f,
                                       .width = 0.07f,
                                       .head = {0.85f, 0.1f, 0.08f, 0.95f},
                                       .tail = {0.6f, 0.05f, 0.05f, 0}});
        // This has to follow the construction of the tassel, since it replaces the material on the
        // trail that was just made.
        tassel_.tr->SetMaterial(ZARN_VfxMat::Get("trail", VfxBlend::Alpha));
        motes_ = PS({.texture = "dot",
                     .max = 50,
                     .boost = 1.4f,
                     .drag = 3,
                     .fade = {.alpha = 0.9f},
                     .size = {.death = 0.2f}});
    }

    void OnLaunch() override {
        dur += kTrailsLinger;
        // The blade's trail takes its colours from the palette at each launch. The tassel keeps
        // the fixed red that Build gave it.
        trail_.Recolor(A(pal.core, 0.7f), pal.mid);
        trail_.Reset(a);
        tassel_.Reset(a);
    }

    // The curve starts with no speed and ends at 1.4 times the average: u = 0.5 gives 0.25 * 1.3 =
    // 0.325, and u = 1 gives exactly 1, so the sword still lands on its target.
    float Ease(float u) const override { return u * u * (1.6f - 0.6f * u); }

    void Draw(Vec3 pos, float dt, int ord) override {
        DrawBlade(pos, ord);
        trail_.Move(pos + Ahead(0.55f), Flying(), ord);
        // Half a length behind the centre is the end of the blade, so the tassel hangs from the
        // hilt, while the other trail starts close to the tip.
        tassel_.Move(pos - Ahead(kLength / 2), Flying(), ord + 1);
        motes_.Order(ord);
        shed.Add(Flying() ? 36 * dt : 0);
        while (const auto mote = shed.Take()) {
            motes_.Emit({.at = pos - Ahead(0.3f + 0.5f * Rnd(*mote, 41)),
                         .velocity = Up(0.15f),
                         .size = 0.05f * S,
                         .life = 0.3f,
                         .color = A(pal.hot, 0.9f)});
        }
    }

    void DrawBlade(Vec3 pos, int ord) {
        // There is no fade here. After the flight each sprite is still set, but with an alpha of
        // zero.
        const float shown = Flying() ? 1 : 0;
        const Vec2 blade = Size(kLength, kLength / 4);
        pool_.Set(GroundGlow(pos, Size(1.2f, 0.42f), A(pal.core, 0.22f * shown)));
        // The ghosts fall back as the flight goes on, which makes the sword look faster. Half way
        // they lag by 0.21 and 0.11, at the end by 0.42 and 0.22, and at the start they lie under
        // the blade.
        farGhost_.Set({.at = pos - Ahead(0.42f * Progress()),
                       .size = blade,
                       .turn = angle,
                       .color = A(kSteel, 0.18f * shown),
                       .order = ord});
        nearGhost_.Set({.at = pos - Ahead(0.22f * Progress()),
                        .size = blade,
                        .turn = angle,
                        .color = A(kSteel, 0.35f * shown),
                        .order = ord + 1});
        glow_.Set({.at = pos + Ahead(0.06f),
                   .size = Size(1.15f, 0.5f) * kLength,
                   .turn = angle,
                   .color = A(pal.mid, 0.28f * shown),
                   .order = ord + 2});
        body_.Set(
            {.at = pos, .size = blade, .turn = angle, .color = A(kSteel, shown), .order = ord + 3});
        edge_.Set({.at = pos + Ahead(0.2f),
                   .size = Size(0.66f, 0.05f) * kLength,
                   .turn = angle,
                   .color = A(pal.hot, 0.8f * shown),
                   .order = ord + 4});
    }

    VfxLayer pool_, glow_, farGhost_, nearGhost_, body_, edge_;
    VfxTrail trail_, tassel_;
    VfxParticles motes_;
};

}  // namespace

Handle<ZARN_VfxModule> VfxKinds::ProjSword(Node& node) {
    return node.Add<ZARN_VfxProjSword>();
}

}  // namespace Orvessa::Keepwright
