// Bôn Lôi: the hero charges with the spear ahead, in a trail of lightning.
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "skills/layer/skill_bench.hpp"
#include "skills/spear/casts/charge_strike.hpp"
#include "skills/spear/casts/charge_trail.hpp"
#include "skills/spear/casts/dash_dragon.hpp"
#include "skills/spear/casts/inst.hpp"
#include "skills/spear/hooks.hpp"
#include "skills/toolkit/aim.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

using Skills::Gd;

// Two events drive it. The start sets `dash` and may create the dragon; the contact clears `dash`
// and notes the time in landedAt_. Tick lengthens the trail only in between, while EmitInst goes
// on drawing it, so that the lightning fades out after the blow.
class BonLoi : public Inst {
public:
    using Inst::Inst;

    void OnEvent(std::string_view event) override {
        if (event == "TV_BONLOI_DASH_START") {
            BlStart();
        } else if (event == "TV_BONLOI_CONTACT" && tipOk) {
            BlContact();
        }
    }

    void Tick(float seconds) override {
        if (dragon_) {
            dragon_->DragonTick(seconds);
        }
        // The trail gets a point only if UpdateTip succeeds, so a frame without a tip leaves no
        // false one. The points are stamped with `t`, the same clock by which EmitInst ages them.
        if (dash && UpdateTip()) {
            trail_.Add(tip, HeroFeet(), t);
        }
    }

    void EmitInst(LightBrush& brush) override {
        const float fade = DashFade();
        if (full()) {
            trail_.EmitTrack(brush, t);
        }
        // One point makes no ribbon. The dragon waits for the second one too, but the track above
        // does not.
        if (trail_.IsEmpty()) {
            return;
        }
        trail_.EmitLightning(brush, t, fade, cast_.lod);
        if (dragon_) {
            dragon_->Emit(brush, fade);
        }
    }

private:
    void BlStart() {
        dash = true;
        const Vec3 feet = HeroFeet();
        // The dragon and the star need the tip. The ring and the dust below start from the feet
        // and appear without it.
        if (tipOk && med()) {
            dragon_.emplace(tip + dir * 0.2f, DragonEnd(), full());
        }
        // The hook is asked only when the flag is set, and replaces nothing but the star, which is
        // left out if it returns true.
        if (tipOk && !(ZARN_SkillBench::Flag() && SpearHooks::TvBonLoiStart({tip, dir, feet}))) {
            StarFlash(tip, 0.16f, 0.2f, 0.42f);
        }
        ShockRing(Gd(feet, 0.04f), 0.28f, 0.2f, 1.1f, 0.05f);
        if (full()) {
            Dust3(feet, 0.7f, 6);
            Audio("tv_phantom", 0.75f);
        }
    }

    // On a target, the dragon ends at the surface met from the hero's side. Without one it flies
    // straight on: if Mpc() is 2, it ends 4 * 2 + 1.5 = 9.5 metres past the tip.
    Vec3 DragonEnd() const {
        constexpr float kCells = 4;
        constexpr float kBeyond = 1.5f;  // metres
        return cast_.tgt.ok ? cast_.tgt.Surface(HeroFeet(), DashDragon::DG_H) + cast_.off
                            : tip + dir * (kCells * ZARN_World3D::Mpc() + kBeyond);
    }

    void BlContact() {
        dash = false;
        // DashFade counts from here, so this has to be set together with clearing `dash`;
        // otherwise the lightning would vanish at once.
        landedAt_ = t;
        if (dragon_) {
            BurstFlash(dragon_->Head(), {0.4f, 0.9f}, {0.5f, 1.1f}, CAT_HEAD);
        }
        const Vec3 ground = GroundStruck();
        // If the hook takes the blow over, it replaces ChargeStrike and the dragon collapses. The
        // ring, the push and the light below follow in both cases.
        if (ZARN_SkillBench::Flag() && SpearHooks::TvBonLoiContact({tip, dir, ground})) {
            if (dragon_) {
                dragon_->Collapse();
            }
        } else {
            ChargeStrike(tip, dir, ground, cast_.lod);
        }
        constexpr float kReach[] = {1.6f, 1.2f, 0.8f};  // metres, by detail
        ShockRing(ground, 0.3f, 0.3f, kReach[cast_.lod], 0.08f);
        if (med()) {
            RingAroundSpear();
            // React turns 0.12 into a push of 0.28 seconds. Halfway through, the building is 0.12
            // * 0.8 = 0.096 metres back and at 95.2% of its height.
            cast_.tgt.Hit(dir, 0.12f);
            Glow(1);
        }
        if (full()) {
            LightPool(tip, 2.6f, 0.36f, 0.45f);
            Audio("sk24_impact_wood", 0.9f);
        }
        Log::Info("[TVVFX] BL CONTACT t={:.2f} p={} lod={} frame={}", t, Format::Vector(tip),
                  cast_.lod, Time::FrameCount());
    }

    /// Under the spear, or before the building in which that sticks.
    Vec3 GroundStruck() const {
        const Vec3 below = Gd(tip, 0.04f);
        // Inside the building, the ring and the cracks would start beneath it, so they move to its
        // surface on the hero's side at the same height.
        return cast_.tgt.Inside(below) ? cast_.tgt.Surface(HeroFeet(), below.y) : below;
    }

    void RingAroundSpear() const {
        Items::Add({.k = K::RING,
                    .p = tip,
                    .life = 0.2f,
                    .s0 = 0.2f,
                    .s1 = 1.1f,
                    .c = WGOLD,
                    .cat = CAT_SHOCK,
                    .d = dir,
                    .w = 0.05f,
                    .fin = 0.05f});
    }

    /// 1 in the charge, and then soon 0.
    float DashFade() const {
        constexpr float kFade = 0.22f;  // seconds
        if (dash) {
            return 1;
        }
        // Before any contact there is nothing to fade, hence 0. Landing at 0.5 gives one half at
        // 0.61 and nothing from 0.72 on.
        return landedAt_ ? Clamp01(1 - (t - *landedAt_) / kFade) : 0;
    }

    bool dash = false;
    std::optional<float> landedAt_;
    ChargeTrail trail_;
    // Empty if the start had no tip or too little detail, so each use tests it first.
    std::optional<DashDragon> dragon_;
};

}  // namespace

std::unique_ptr<Inst> MakeBonLoi(const Cast& cast) {
    return std::make_unique<BonLoi>(cast);
}

}  // namespace Orvessa::Keepwright::SpearSect
