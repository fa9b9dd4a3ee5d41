/*
 * Gives the skills what they share: where the spear is, sound and glow for the real cast only, and
 * the light that gathers at the tip. UpdateTip must succeed before `tip` and `dir` are used, since
 * EmitCharge draws at `tip` without a check of its own.
 */
#include "skills/spear/inst.hpp"

#include "heroes/attack/sect_contact.hpp"
#include "services/audio/skill_audio.hpp"
#include "skills/toolkit/aim.hpp"

namespace Orvessa::Keepwright::SpearSect {

// `tip` already contains the copy's offset, so that comes off before the feet are asked for and
// goes back onto the result.
Vec3 Inst::HeroFeet() const {
    return Skills::Feet(cast_.h, tip - cast_.off) + cast_.off;
}

bool Inst::UpdateTip() {
    constexpr float kSpearLength = 2.4f;
    // Cleared first, so that every early return leaves it false; `tip` and `dir` then keep their
    // old values.
    tipOk = false;
    const auto held = cast_.h ? cast_.h->Layers().sectContact->SpearTipRoom() : std::nullopt;
    if (!held) {
        return false;
    }
    const HeroRig& rig = cast_.h->Rig();
    const std::optional<Vec3> end = rig.To3DRoom(held->point);
    const std::optional<Vec3> tail = rig.To3DRoom(held->point - held->direction * kSpearLength);
    // Equal ends would leave no direction to normalise.
    if (!end || !tail || *end == *tail) {
        return false;
    }
    tip = *end + cast_.off;
    dir = Normalized(*end - *tail);
    tipOk = true;
    return true;
}

void Inst::Audio(const std::string& event, float volume) const {
    if (IsReal() && cast_.h) {
        ZARN_SkillAudio::OfHero(
            cast_.h, event,
            {.at = cast_.h->GetNode()->Position(), .volume = volume, .screen = false});
    }
}

void Inst::Glow(float strength) const {
    if (IsReal()) {
        GlowAt(cast_.h, cast_.tgt, strength);
    }
}

void Inst::Charge(float seconds) {
    chargeT0 = t;
    chargeT1 = t + seconds;
}

std::optional<float> Inst::Charged() const {
    // After Charge(0.2f) at age 0.5, age 0.55 gives 0.25, and from 0.7 on there is nothing.
    // Refusing an empty span also keeps InverseLerp from dividing by zero.
    if (chargeT0 < 0 || chargeT1 <= t) {
        return std::nullopt;
    }
    return InverseLerp(chargeT0, chargeT1, t);
}

void Inst::EmitCharge(LightBrush& brush, float charged, float size) const {
    brush.Bill(tip, size * (0.12f + 0.2f * charged), 400 * t, STAR,
               {1, 0.93f, 0.75f, 0.35f + 0.6f * charged});
    brush.Bill(tip, size * (0.2f + 0.22f * charged), 0, GLOW,
               {1, 0.72f, 0.3f, 0.25f + 0.3f * charged});
}

}  // namespace Orvessa::Keepwright::SpearSect
