// Chiến Ý: the will to fight burns along the spear.
#include "core/log.hpp"
#include "core/random.hpp"
#include "engine/scene/time.hpp"
#include "skills/spear/inst.hpp"
#include "skills/toolkit/aim.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

using Skills::Gd;

// Only logged here. How long the aura burns follows from the skill's life in EmitAura.
constexpr float CY_BUFF_S = 8;

// One event starts it: CyRaise adds the one-off pieces and sets raisedAt_. From then on, EmitInst
// draws the aura anew in each frame, in full detail only, until the skill's life has run out. With
// less detail, the rings and the star of the raising are all there is.
class ChienY : public Inst {
public:
    using Inst::Inst;

    void OnEvent(std::string_view event) override {
        if (event == "TV_CHIENY_RAISE") {
            CyRaise();
        }
    }

    void EmitInst(LightBrush& brush) override {
        // The order matters: the tip is brought up to date only once the aura burns, and EmitAura
        // may then read raisedAt_ and `tip` without tests of its own.
        if (full() && raisedAt_ && UpdateTip()) {
            EmitAura(brush);
        }
    }

    bool OutlastsClip() const override { return true; }

private:
    void CyRaise() {
        if (tipOk) {
            StarFlash(
                {.p = tip, .life = 0.2f, .s0 = 0.4f, .s1 = 0.9f, .cat = CAT_AURA, .fin = 0.08f});
            Items::Add({.k = K::RING,
                        .p = tip,
                        .life = 0.25f,
                        .s0 = 0.15f,
                        .s1 = 0.9f,
                        .c = GOLD,
                        .cat = CAT_AURA,
                        .d = dir,
                        .w = 0.04f});
        }
        const Vec3 feet = Gd(HeroFeet(), 0.04f);
        // Three cells. If Mpc() is 2, the ring runs from 0.5 out to 6 metres, and RaiseFromGround
        // scales its pieces by the same reach.
        const float reach = 3 * ZARN_World3D::Mpc();
        Items::Add({.k = K::GRING,
                    .p = feet,
                    .life = 0.55f,
                    .s0 = 0.5f,
                    .s1 = reach,
                    .c = GOLD,
                    .cat = CAT_AURA,
                    .w = 0.06f,
                    .fin = 0.1f});
        if (full()) {
            RaiseFromGround(feet, reach);
            LightPool(feet, 2.4f, 0.6f, 0.35f);
            Audio("tv_phantom", 0.6f);
        }
        raisedAt_ = t;
        Log::Info("[TVVFX] CY RAISE buff {} s frame={}", CY_BUFF_S, Time::FrameCount());
    }

    // The dashed ring hardly grows, from 0.55 to 0.6 of the reach, and outlives the fast one: 1.4
    // seconds against 0.55.
    static void RaiseFromGround(Vec3 feet, float reach) {
        Items::Add({.k = K::GRING,
                    .p = feet,
                    .life = 1.4f,
                    .s0 = 0.55f * reach,
                    .s1 = 0.6f * reach,
                    .c = BRONZE,
                    .cat = CAT_AURA,
                    .w = 0.03f,
                    .rot = 2,
                    .fin = 0.15f,
                    .dashed = true});
        for (int i = 0; i < 10; ++i) {
            // Ten streaks at steps of 36 degrees. With 8 of play either way, neighbours keep at
            // least 20 degrees between them.
            const Vec3 way = Skills::Compass(36 * static_cast<float>(i) + RandomBetween(-8, 8));
            Items::Add({.k = K::STRK,
                        .p = feet + way * RandomBetween(0.4f, 0.8f * reach),
                        .life = RandomBetween(0.35f, 0.55f),
                        .s0 = 0.2f,
                        .s1 = RandomBetween(0.8f, 1.6f),
                        .c = i % 2 == 0 ? GOLD : WGOLD,
                        .cat = CAT_AURA,
                        .w = RandomBetween(0.025f, 0.05f),
                        .fin = 0.15f,
                        .travel = RandomBetween(0.2f, 0.6f)});
        }
    }

    void EmitAura(LightBrush& brush) {
        const float left = cast_.skill->life - t;
        // Rises over 0.3 seconds after the raising and falls over the last 0.6 of the skill.
        // Raised at 1 with a life of 8, it is at one half at 1.15 and again at 7.7. Past the end,
        // the clamp holds it at 0.
        const float strength = Clamp01((t - *raisedAt_) / 0.3f) * Clamp01(left / 0.6f);
        // The product of the sines stays within 1 either way, so the pulse stays between 0.6 and
        // 1. The two speeds keep its beat uneven.
        const float pulse = 0.8f + 0.2f * std::sin(23 * t) * std::sin(7 * t);
        brush.emitCat = CAT_AURA;
        EmitBand(brush, pulse * strength);
        brush.Bill(tip, 0.22f * pulse, 90 * t, STAR, {1, 0.92f, 0.7f, 0.75f * strength});
        brush.Bill(tip, 0.35f, 0, GLOW, {1, 0.7f, 0.3f, 0.35f * strength});
        constexpr float kEmbersASecond = 21;
        // Carries the fraction over, so that the rate does not depend on the frame rate. At 60
        // frames a second each adds 0.35; the third reaches 1.05, releases one ember and leaves
        // 0.05. A slow frame of 0.1 seconds releases two at once. This counts on one call a frame.
        for (embersDue_ += kEmbersASecond * Time::Delta(); embersDue_ >= 1; --embersDue_) {
            AddEmber(strength);
        }
    }

    /// It flows towards the tip.
    void EmitBand(LightBrush& brush, float light) const {
        constexpr int kLast = 9;
        std::vector<Knot> band;
        std::vector<Knot> core;
        // Ten knots from 2 behind the tip up to the tip itself, growing wider and brighter on the
        // way.
        for (int i = 0; i <= kLast; ++i) {
            const float share = static_cast<float>(i) / kLast;
            // A crest stays where 9 * share - 12 * t is constant, so it moves by 12 / 9 of the
            // band a second, about 2.7 metres. Swapping the sign would make it flow away from the
            // tip.
            const float wave = 0.5f + 0.5f * std::sin(9 * share - 12 * t);
            const float width = (0.035f + 0.07f * share) * (0.8f + 0.4f * wave);
            const float alpha = light * (0.15f + 0.5f * share);
            const Vec3 at = tip - dir * (2 * (1 - share)) + kUp * (0.03f * wave);
            band.push_back({.at = at, .w = width, .c = {1, 0.7f, 0.25f, alpha}});
            // The core has 0.35 of the width and 1.3 times the alpha. At the tip that is 1.3 *
            // 0.65 = 0.845 of the light, so it does not exceed 1.
            core.push_back({.at = at, .w = 0.35f * width, .c = {1, 0.95f, 0.8f, 1.3f * alpha}});
        }
        brush.Ribbon(band);
        brush.Ribbon(core);
    }

    // Starts anywhere on the last 1.8 behind the tip. The strength becomes its alpha at birth, so
    // embers released late in the fade are already faint.
    void AddEmber(float strength) const {
        Items::Add({.k = K::STRK,
                    .p = tip - dir * RandomBetween(0, 1.8f),
                    .life = RandomBetween(0.25f, 0.45f),
                    .s0 = 0.04f,
                    .s1 = 0.12f,
                    .c = {1, 0.82f, 0.45f, strength},
                    .cat = CAT_AURA,
                    .d = Normalized(kUp + Skills::InBall() * 0.3f),
                    .w = 0.012f,
                    .travel = RandomBetween(0.3f, 0.6f)});
    }

    // Empty until the raising, which keeps EmitInst from drawing before it.
    std::optional<float> raisedAt_;
    float embersDue_ = 0;
};

}  // namespace

std::unique_ptr<Inst> MakeChienY(const Cast& cast) {
    return std::make_unique<ChienY>(cast);
}

}  // namespace Orvessa::Keepwright::SpearSect
