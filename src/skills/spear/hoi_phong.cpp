// Hồi Phong: the spear whirls, and strikes twice.
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "skills/spear/inst.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

// Two kinds of clip events drive it: those that begin with "TV_HOIPHONG_HIT" strike, and any other
// gathers light at the tip for 0.2 seconds. A '2' at the end of either picks the heavier variant.
class HoiPhong : public Inst {
public:
    using Inst::Inst;

    void OnEvent(std::string_view event) override {
        const bool isSecond = event.ends_with('2');
        if (event.starts_with("TV_HOIPHONG_HIT")) {
            HpHit(isSecond);
            return;
        }
        Charge(0.2f);
        if (full()) {
            Audio(isSecond ? "sl_swing_heavy" : "sl_swing_light", 0.7f);
        }
    }

    void EmitInst(LightBrush& brush) override {
        const std::optional<float> charged = Charged();
        if (charged && UpdateTip()) {
            // The light is larger once a blow has been drawn.
            EmitCharge(brush, *charged, hit > 0 ? 1.15f : 1);
        }
    }

private:
    void HpHit(bool isSecond) {
        // A hit does not look for the spear itself. It strikes at the tip that UpdateTip found
        // last, and is dropped whole, with its log line, if that search failed or never ran.
        if (!tipOk) {
            return;
        }
        ++hit;
        const float strength = isSecond ? 1.22f : 1;
        // The blade starts 0.3 m behind the tip and grows forward through it: from 0.6 to 1.8 m
        // for the first blow, and from 0.73 to 2.2 m for the second.
        Items::Add({.k = K::LANCE,
                    .p = tip - dir * 0.3f,
                    .life = 0.24f,
                    .s0 = 0.6f * strength,
                    .s1 = 1.8f * strength,
                    .c = WGOLD,
                    .cat = CAT_LANCE,
                    .d = dir,
                    .w = 0.17f * strength,
                    .fin = 0.18f});
        ContactBurst(tip, dir, strength, cast_.lod);
        if (full()) {
            LightPool(tip, 1.1f * strength, 0.26f, 0.32f);
            Audio("sl_impact_wood", isSecond ? 0.85f : 0.7f);
        }
        // This holds at full detail as well, so `lod` 0 gets both blocks, 1 only this one, and 2
        // just the lance and the burst.
        if (med()) {
            cast_.tgt.Hit(dir, isSecond ? 0.09f : 0.06f);
            Glow(0.8f);
        }
        Log::Info("[TVVFX] HP HIT{} t={:.2f} p={} frame={}", isSecond ? 2 : 1, t,
                  Format::Vector(tip), Time::FrameCount());
    }

    int hit = 0;
};

}  // namespace

std::unique_ptr<Inst> MakeHoiPhong(const Cast& cast) {
    return std::make_unique<HoiPhong>(cast);
}

}  // namespace Orvessa::Keepwright::SpearSect
