/*
 * Turns skills, loadouts and battle counters into single lines of text for logs and picture names.
 * Nothing here changes the battle: the figures come from the hero's state, from a slot passed in,
 * or from the probes. Where the battle or the loadout is missing, the line is just "-".
 */
#include "autopilot/steps/combat_texts.hpp"

#include "autopilot/steps/battle_probes.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Tells the pictures of one run from those of another.
constexpr TextOption Tag{"-zarntag", "co"};

using Slot = Data::ZarnHeroSlot;

// Pairs a field of the slot with the word shown when it is above 0. The order here is the order in
// the text, and each word brings its own leading space.
constexpr std::pair<float Slot::*, std::string_view> kEffectWords[] = {
    {&Slot::stunSec, " stun"},           {&Slot::weakenSec, " weak"},
    {&Slot::rootSec, " root"},           {&Slot::slowSec, " slow"},
    {&Slot::lifestealPct, " lifesteal"}, {&Slot::shieldSec, " shield"},
    {&Slot::moveBuffSec, " haste"},      {&Slot::buffSec, " buff"}};

}  // namespace

// Without the option, "cast" becomes "co_co_cast": the first part is fixed, the second is the
// default tag.
std::string TaggedName(std::string_view what) {
    return fmt::format("co_{}_{}", Tag(), what);
}

std::string LoadoutStr() {
    // Held in a local so that the reference to the loadout stays valid while the text is built.
    const auto state = Autopilot::S();
    if (!state || !state->loadout) {
        return "-";
    }
    const ZarnLoadoutView& loadout = *state->loadout;
    return fmt::format("ACTIVE[{}] PASSIVE[{}] AURA[{}]", Strings::Join(loadout.active, ","),
                       Strings::Join(loadout.passive, ","), Strings::Join(loadout.aura, ","));
}

std::string SlotStr(const Slot& skill) {
    if (skill.skillId.empty()) {
        return "(trong)";
    }
    // A directional skill reaches as far as its line, others as far as their cast range; both
    // appear under "tam=".
    const bool isDirectional = skill.targetMode == Data::ZarnTarget::DIRECTIONAL;
    std::string text = fmt::format(
        "{} {} tm={} cd={} tam={} vfx={}", skill.skillId, skill.name,
        Combat::TargetModeName(skill.targetMode), Format::Number(skill.cooldown),
        Format::Number(isDirectional ? skill.lineLength : skill.castRange), skill.vfxProfile);
    if (skill.hitCount > 1) {
        text += fmt::format(" x{}", skill.hitCount);
    }
    if (skill.dotSec > 0) {
        text += fmt::format(" dot{}", skill.dotKind);
    }
    // A slot with 3 hits, a stun and a slow ends in " x3 stun slow"; effects at 0 leave no trace.
    for (const auto& [amount, word] : kEffectWords) {
        text += skill.*amount > 0 ? word : "";
    }
    return text;
}

std::string CoStat() {
    const auto battle = Probe::Sim();
    if (!battle) {
        return "-";
    }
    // A reference into the battle, which the local `battle` keeps alive until the line is joined.
    const Sim::Statistics& stats = battle->stats;
    const std::string pieces[] = {
        fmt::format("castOk {} (o {}) auto {}", stats.zarnCastOk, CastsBySlotStr(),
                    stats.zarnAutoCasts),
        fmt::format("heroHits {}", stats.zarnHeroHits),
        fmt::format("dot {} dotDmg {}", stats.zarnDotApplied, RoundToInt(stats.zarnDotDamage)),
        fmt::format("stun {}", stats.zarnStunApplied),
        fmt::format("weak {}", stats.zarnWeakApplied),
        fmt::format("root {}", stats.zarnRootApplied),
        fmt::format("slow {}", stats.zarnSlowApplied),
        fmt::format("buff {}", stats.zarnBuffApplied),
        fmt::format("shield {} absorbed {}", stats.zarnShieldApplied,
                    RoundToInt(stats.zarnShieldAbsorbed)),
        fmt::format("lifesteal {}", RoundToInt(stats.zarnLifestealHeal)),
        fmt::format("haste {}", stats.zarnMoveBuffApplied),
        fmt::format("regen {}", RoundToInt(stats.zarnAuraRegen)),
        Probe::HeroStr()};
    return Strings::Join(pieces, " | ");
}

// Shows four slots, always in the order 0 to 3, so "2,0,1,0" means two casts of slot 0 and one of
// slot 2.
std::string CastsBySlotStr() {
    return fmt::format("{},{},{},{}", Probe::C(0), Probe::C(1), Probe::C(2), Probe::C(3));
}

std::string PointStr(Vec2 point) {
    return Format::Number(point.x, "0.00") + "," + Format::Number(point.y, "0.00");
}

// The names are found by the state's number, so they must stay in the order of `BtnState`. A value
// past the sixth makes `at` throw rather than read beyond the array. The view stays valid after
// the return because it points at string literals.
std::string_view StateName(Combat::BtnState state) {
    constexpr std::array<std::string_view, 6> kNames = {
        "EMPTY", "READY", "COOLDOWN", "NO_RESOURCE", "INVALID_TARGET", "DISABLED"};
    return kNames.at(static_cast<std::size_t>(state));
}

}  // namespace Orvessa::Keepwright
