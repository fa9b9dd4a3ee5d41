/*
 * Gives a healing hero a lasting aura. The start function picks one of two constants by sect and
 * hands a copy to the skill bench, which then calls it as an effect step in the Aura group. All
 * state between steps is in the sequence's clock, so the constants can serve several heroes. The
 * step itself decides when the aura ends.
 */
#include "skills/entry/sect_aura.hpp"

#include <algorithm>
#include <iterator>

#include "skills/layer/skill_bench.hpp"
#include "skills/nga_mi/cells.hpp"
#include "skills/quads/atlas_sheet.hpp"
#include "skills/thuy_yen/cells.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Skills;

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
    // This is the normal end of an aura: RunningEffects::Clear passes over the Aura group.
    if (!hero || !hero->IsActive()) {
        return false;
    }
    const std::optional<Vec3> at = ZARN_World3D::To3D(hero->GetNode()->Position());
    // Draws nothing but stays alive, so the aura returns once the world is shown again. False here
    // would end it for good.
    if (!at || !ZARN_SkillBench::On()) {
        return true;
    }
    // Swings between 0 and 1, one breath in about 3.9 seconds.
    const float breath = 0.5f + 0.5f * std::sin(1.6f * fx.t);
    if (fx.Every(0.12f)) {
        // A seal lives 0.3 seconds and a new one comes every 0.12, so two or three overlap and
        // hide the change from one to the next. Altering either time also alters how strong the
        // seal looks.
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

}  // namespace

bool StartSectAura(Handle<Node> hero, std::string_view sect) {
    const Handle<ZARN_Char3D> figure = hero ? hero->Get<ZARN_Char3D>() : nullptr;
    // Asks for the flag and not On(), since the step can wait for the world to be shown.
    if (!figure || !ZARN_SkillBench::Flag()) {
        return false;
    }
    for (const SectAura& aura : {NmAura, TyAura}) {
        if (aura.sect == sect && AtlasSheet::Of(*aura.sealR.atlas) != nullptr) {
            ZARN_SkillBench::Play({.cast = {.hero = figure}}, aura, TickGroup::Aura);
            return true;
        }
    }
    return false;
}

}  // namespace Orvessa::Keepwright
