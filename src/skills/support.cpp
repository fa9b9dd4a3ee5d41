/*
 * Turns combat events about healing, revival and inner energy into floating text, sound and light,
 * and keeps a lasting aura under the healers of two sects. SupportEvent picks out the three kinds
 * it knows, finds the unit's node and hands its position to one helper. The light of those helpers
 * goes through ShinesAt, so it drops out while the skills have no 3D effects, but text and sound
 * stay. StartSectAura works apart from this: it hands a SectAura to the skill bench, which then
 * runs it until the aura returns false.
 */
#include "skills/support.hpp"

#include "core/log.hpp"
#include "effects/numbers/float_text.hpp"
#include "services/audio/audio_mix.hpp"
#include "sim/state/hero_rules.hpp"
#include "skills/nga_mi/nga_mi.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/skill_bench.hpp"
#include "skills/thuy_yen/thuy_yen.hpp"
#include "skills/toolkit/aim.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/fx_ground.hpp"

namespace Orvessa::Keepwright {
using namespace Skills;
namespace {

/// A seal on the ground that breathes, and motes that rise from it.
struct SectAura {
    std::string_view sect;
    Picture sealR;
    Color seal;
    Picture moteR;
    Color mote;

    bool operator()(Seq& fx) const;
};

constexpr SectAura NmAura{
    "SECT_02", NK_GLOW, {0.55f, 0.92f, 1, 0.09f}, NK_SPARK, {0.75f, 0.97f, 1, 0.75f}};
constexpr SectAura TyAura{
    "SECT_06", YK_SEAL, {0.7f, 0.9f, 1, 0.1f}, YK_SNOW, {0.92f, 0.97f, 1, 0.7f}};

/// It lasts for as long as the hero's figure shows.
bool SectAura::operator()(Seq& fx) const {
    const Handle<ZARN_Char3D> hero = fx.aim.cast.hero;
    // False ends the aura for good, so it is kept for a figure that is gone or inactive.
    if (!hero || !hero->IsActive()) {
        return false;
    }
    const std::optional<Vec3> at = FxGround::ToFlat(hero->GetNode()->Position());
    // True without drawing keeps the aura alive while its light has nowhere to show, so it resumes
    // by itself once it can.
    if (!at || !ZARN_SkillBench::On()) {
        return true;
    }
    // The breath swings between 0 and 1, once in about 3.9 seconds. It moves the size from 0.62 to
    // 0.66 and the alpha from 75% to 100% of the seal's own, so 0.0675 to 0.09 for NmAura.
    const float breath = 0.5f + 0.5f * std::sin(1.6f * fx.t);
    // A new seal comes before the last has gone (0.12 against a life of 0.3), so two or three
    // overlap and the breath looks smooth.
    if (fx.Every(0.12f)) {
        fx.Ground(sealR, {.at = Gd(*at, 0.03f),
                          .life = 0.3f,
                          .size = 0.62f + 0.04f * breath,
                          .color = seal.WithAlpha((0.75f + 0.25f * breath) * seal.a),
                          .fin = 0.1f,
                          .hold = 0.4f});
    }
    if (fx.Every(0.35f)) {
        const Vec3 aside(Roll(-0.35f, 0.35f)(), Roll(0.05f, 0.4f)(), Roll(-0.25f, 0.25f)());
        fx.Bill(moteR, {.at = Gd(*at, 0) + aside,
                        .life = 1.1f,
                        .size = {0.03f, 0.07f},
                        .color = mote,
                        .fin = 0.2f,
                        .hold = 0.3f,
                        .v = kUp * 0.45f});
    }
    return true;
}

/// Where light can shine on the unit: nowhere while the skills have no 3D effects.
std::optional<Vec3> ShinesAt(Vec3 unit) {
    // An empty result tells the callers to skip their light.
    return ZARN_SkillBench::On() ? FxGround::ToFlat(unit) : std::nullopt;
}

void SaveLife(Vec3 unit, float health) {
    ZARN_FloatText::Spawn({.at = unit + kUp * 2.0f,
                           .text = "PHẬT QUANG HỘ MỆNH",
                           .color = {1, 0.92f, 0.6f},
                           .size = 15,
                           .scale = 0.5f});
    ZARN_AudioMix::Event("nm_holy_heal", unit, ZarnPrio::PlayerHitConfirm, /*volume=*/1,
                         /*delay=*/0,
                         /*screen=*/true);
    // Text and sound have gone out by now, so a saved life is still told of without 3D effects.
    if (const std::optional<Vec3> at = ShinesAt(unit)) {
        LiveQuads::Add(FK::BILL, NK_HALO,
                       {.at = Gd(*at, 1.2f),
                        .life = 1.4f,
                        .size = {0.45f, 0.8f},
                        .color = kWhite.WithAlpha(0.8f),
                        .fin = 0.1f,
                        .hold = 0.4f});
        LiveQuads::Add(FK::BILL, NK_BUTTER,
                       {.at = Gd(*at, 1),
                        .life = 1.6f,
                        .size = {0.3f, 0.55f},
                        .color = kWhite.WithAlpha(0.75f),
                        .fin = 0.15f,
                        .spin = 60});
    }
    Log::Info("[NMK] CUU MANG hoi {} mau", RoundToInt(health));
}

void GiveEnergy(Vec3 unit, float percent) {
    // Tests the rounded number, the one that is shown: 0.4 rounds to 0 and would read "+0%".
    if (RoundToInt(percent) == 0) {
        return;
    }
    ZARN_FloatText::Spawn({.at = unit + kUp * 1.7f,
                           .text = fmt::format("NỘI LỰC +{}%", RoundToInt(percent)),
                           .color = {0.5f, 0.85f, 1},
                           .size = 12,
                           .scale = 0.45f});
}

/// The battle field already shows a number for every heal.
void Heal(Vec3 unit) {
    if (const std::optional<Vec3> at = ShinesAt(unit)) {
        LiveQuads::Add(FK::BILL, NK_GLOW,
                       {.at = Gd(*at, 0.6f),
                        .life = 0.6f,
                        .size = {0.15f, 0.3f},
                        .color = {0.7f, 1, 0.75f, 0.6f},
                        .fin = 0.2f,
                        .v = kUp * 0.4f});
    }
}

}  // namespace

bool StartSectAura(Handle<Node> hero, std::string_view sect) {
    const Handle<ZARN_Char3D> figure = hero ? hero->Get<ZARN_Char3D>() : nullptr;
    if (!figure || !ZARN_SkillBench::Flag()) {
        return false;
    }
    for (const SectAura& aura : {NmAura, TyAura}) {
        // The sect alone is not enough: without the atlas of the seal the loop finds no match, and
        // the caller gets false.
        if (aura.sect == sect && AtlasSheet::Of(*aura.sealR.atlas) != nullptr) {
            ZARN_SkillBench::Play({.cast = {.hero = figure}}, aura, TickGroup::Aura);
            return true;
        }
    }
    return false;
}

bool SupportEvent(const CombatEvent& event) {
    using namespace Sim::HeroEvent;
    const bool isSupport =
        event.kind == kRevived || event.kind == kMana || event.kind == kSelfSkillHeal;
    // The node is looked up for the three support kinds alone, so other events leave with the same
    // null test as a unit that has no node.
    const Handle<Node> unit = isSupport ? Stage::UnitNodeAt(event.index) : nullptr;
    if (!unit) {
        return false;
    }
    // The value means health for a revival and a percentage for energy; a heal does not use it.
    // The result is true even when GiveEnergy finds too little to show.
    if (event.kind == kRevived) {
        SaveLife(unit->Position(), event.value);
    } else if (event.kind == kMana) {
        GiveEnergy(unit->Position(), event.value);
    } else {
        Heal(unit->Position());
    }
    return true;
}

}  // namespace Orvessa::Keepwright
