/*
 * Turns command-line options and environment variables into a battle's optional tuning sets and
 * flags. Switches::FromEnv asks each set's own FromEnv, which gets one word from Choice and
 * compares it with the known names through Names. A word that matches none leaves the set absent
 * and raises no error. ProcessSwitches starts from the defaults, not from the environment, so the
 * result of FromEnv must be assigned to it to count there.
 */
#include "sim/state/switches.hpp"

#include <cstdlib>

#include "core/parse.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright::Sim {
namespace {

/// The word after the last `option`, or else the environment variable.
std::string Choice(std::span<const std::string> commandLine, std::string_view option,
                   const char* variable) {
    const char* value = std::getenv(variable);
    // getenv gives null for an unset variable, and building a string from null is undefined.
    std::string choice = value != nullptr ? value : "";
    // Stops one short of the end, so an option in last place has no word to read and is ignored.
    // Written as `index + 1`, the test also holds for an empty command line, where `size() - 1`
    // would wrap around.
    for (std::size_t index = 0; index + 1 < commandLine.size(); ++index) {
        if (commandLine[index] == option) {
            // No break, so the last one wins: "-zarnkimexp A -zarnkimexp C" gives C.
            choice = commandLine[index + 1];
        }
    }
    return choice;
}

bool Names(std::string_view id, std::string_view preset) {
    return Strings::EqualsIgnoreCase(Strings::Trim(id), preset);
}

// Callers must name Params, since it cannot be deduced from nested braces. The first match wins.
template <class Params>
std::optional<Params> Pick(std::string_view id,
                           std::initializer_list<std::pair<std::string_view, Params>> presets) {
    for (const auto& [preset, params] : presets) {
        if (Names(id, preset)) {
            return params;
        }
    }
    return std::nullopt;
}

ZarnRouteParams StaffRoute() {
    // Designated initialisers must keep the order of the struct's fields. Those left out keep
    // their defaults, so procCd stays 45.
    return {.route = "SECT_01_R2",
            .name = "TL_CON_V1",
            .dmgMul = 0.8f,
            .hpMul = 1.2f,
            .reflectPct = 0.08f,
            .lowHpPct = 0.25f,
            .procShieldPct = 0.3f,
            .procSec = 4.0f,
            .procReflectPct = 0.2f};
}

ZarnRouteParams MaceRoute(std::string name, float dmgMul, float resistPct, float crowdPct) {
    return {.route = "SECT_03_R2",
            .name = std::move(name),
            .dmgMul = dmgMul,
            .hpMul = 1.15f,
            .lowHpPct = 0.25f,
            .procInvulSec = 2.0f,
            .resistPct = resistPct,
            .resistExceptElem = 4,
            .crowdPct = crowdPct,
            .crowdMax = 10};
}

}  // namespace

std::optional<ZarnKimParams> ZarnKimParams::Preset(std::string_view id) {
    // N is B without reflection, and U is B with other limits on it. For B, InFactor gives 0.92 /
    // 1.12, about 0.82 of the damage.
    return Pick<ZarnKimParams>(
        id,
        {
            {"A",
             {.name = "SHAOLIN_BALANCE_CANDIDATE_A",
              .hpMul = 1.08f,
              .defPct = 0.05f,
              .dmgMul = 0.95f,
              .reflectPct = 0.10f}},
            {"B",
             {.name = "SHAOLIN_BALANCE_CANDIDATE_B",
              .hpMul = 1.12f,
              .defPct = 0.08f,
              .dmgMul = 0.92f,
              .reflectPct = 0.15f}},
            {"C",
             {.name = "SHAOLIN_BALANCE_CANDIDATE_C",
              .hpMul = 1.18f,
              .defPct = 0.10f,
              .dmgMul = 0.88f,
              .reflectPct = 0.22f,
              .capPerSecPct = 0.09f}},
            {"N", {.name = "SHAOLIN_NO_REFLECT", .hpMul = 1.12f, .defPct = 0.08f, .dmgMul = 0.92f}},
            {"U",
             {.name = "REFLECT_UNSAFE_REFERENCE",
              .hpMul = 1.12f,
              .defPct = 0.08f,
              .dmgMul = 0.92f,
              .reflectPct = 0.15f,
              .capPerSecPct = 99.0f,
              .floorPct = 0.0f}},
        });
}

std::optional<ZarnKimParams> ZarnKimParams::FromEnv(std::span<const std::string> commandLine) {
    return Preset(Choice(commandLine, "-zarnkimexp", "ZARN_KIM_EXP"));
}

ZarnTvParams ZarnTvParams::Make() {
    ZarnTvParams params;
    if (const char* share = std::getenv("ZARN_TV_BONLOI_SEC")) {
        // Text that does not parse leaves the default of 0.4.
        params.bonloiSecondary = Parse::Float(share).value_or(params.bonloiSecondary);
    }
    return params;
}

std::optional<ZarnTvParams> ZarnTvParams::FromEnv(std::span<const std::string> commandLine) {
    // Without this word the set stays absent, even if ZARN_TV_BONLOI_SEC is set.
    const bool chosen =
        Names(Choice(commandLine, "-zarntvbalance", "ZARN_TV_BALANCE"), "EXPERIMENTAL");
    return chosen ? std::optional(Make()) : std::nullopt;
}

std::optional<ZarnRouteParams> ZarnRouteParams::Preset(std::string_view id) {
    // Names are compared whole, so the first mace entry does not catch its later versions. All
    // three carry the same `route`.
    return Pick<ZarnRouteParams>(
        id, {
                {"SECT_01_R2", StaffRoute()},
                {"SECT_03_R2", MaceRoute("TV_CHUY_V1", 0.85f, 0.2f, 0.02f)},
                {"SECT_03_R2_V2", MaceRoute("TV_CHUY_V2", 0.85f, 0.15f, 0.015f)},
                {"SECT_03_R2_V3", MaceRoute("TV_CHUY_V3", 0.75f, 0.15f, 0.015f)},
            });
}

std::optional<ZarnRouteParams> ZarnRouteParams::FromEnv(std::span<const std::string> commandLine) {
    return Preset(Choice(commandLine, "-zarnrouteforce", "ZARN_ROUTE_FORCE"));
}

Switches Switches::FromEnv(std::span<const std::string> commandLine) {
    const char* interrupt = std::getenv("ZARN_CASTINT");
    // Just the exact text "1" turns this on; "true" does not.
    return {.ZARN_CASTINT = interrupt != nullptr && std::string_view(interrupt) == "1",
            .zarnKim = ZarnKimParams::FromEnv(commandLine),
            .zarnTv = ZarnTvParams::FromEnv(commandLine),
            .zarnRoute = ZarnRouteParams::FromEnv(commandLine)};
}

Switches& ProcessSwitches() {
    // Built once, on the first call. Callers share this object, so a change shows in later reads.
    static Switches switches;
    return switches;
}

}  // namespace Orvessa::Keepwright::Sim
