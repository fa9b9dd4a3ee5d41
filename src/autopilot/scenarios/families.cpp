/*
 * Gathers the phase tables of the scenario folders into one constant table and answers lookups by
 * name from it. FindPhase turns an exact request into a row, Families exposes the whole table for
 * listing, and Names tests a phase against a written selection without consulting the table. A new
 * family needs its header included here and a row in kFamilies, or FindPhase will not see its
 * phases.
 */
#include "autopilot/scenarios/families.hpp"

#include "autopilot/scenarios/agency/phases.hpp"
#include "autopilot/scenarios/army/phases.hpp"
#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/scenarios/bag/phases.hpp"
#include "autopilot/scenarios/client/phases.hpp"
#include "autopilot/scenarios/combat/phases.hpp"
#include "autopilot/scenarios/defence/phases.hpp"
#include "autopilot/scenarios/effects/phases.hpp"
#include "autopilot/scenarios/films/phases.hpp"
#include "autopilot/scenarios/first_hour.hpp"
#include "autopilot/scenarios/game_loop/phases.hpp"
#include "autopilot/scenarios/gear/phases.hpp"
#include "autopilot/scenarios/guilds/phases.hpp"
#include "autopilot/scenarios/home_base/phases.hpp"
#include "autopilot/scenarios/loadout/phases.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/scenarios/market/phases.hpp"
#include "autopilot/scenarios/progression.hpp"
#include "autopilot/scenarios/raids.hpp"
#include "autopilot/scenarios/recordings/phases.hpp"
#include "autopilot/scenarios/rooms.hpp"
#include "autopilot/scenarios/second_sect.hpp"
#include "autopilot/scenarios/shops/phases.hpp"
#include "autopilot/scenarios/touch/phases.hpp"
#include "autopilot/scenarios/town_life/phases.hpp"
#include "autopilot/scenarios/trailers.hpp"
#include "autopilot/scenarios/war/phases.hpp"
#include "core/strings.hpp"

namespace Orvessa::Keepwright {
namespace {

/// No phase is named by two families, so their order has no effect.
constexpr Family kFamilies[] = {
    {"client", kClientPhases},
    {"raids", kRaidPhases},
    {"combat", kCombatPhases},
    {"loadout", kLoadoutPhases},
    {"agency", kAgencyPhases},
    {"touch", kTouchPhases},
    {"effects", kEffectPhases},
    {"second_sect", kSecondSectPhases},
    {"recordings", kRecordingPhases},
    {"films", kFilmPhases},
    {"game_loop", kGameLoopPhases},
    {"gear", kGearPhases},
    {"defence", kDefencePhases},
    {"army", kArmyPhases},
    {"home_base", kHomeBasePhases},
    {"bag", kBagPhases},
    {"progression", kProgressionPhases},
    {"first_hour", kFirstHourPhases},
    {"rooms", kRoomPhases},
    {"war", kWarPhases},
    {"town_life", kTownLifePhases},
    {"market", kMarketPhases},
    {"shops", kShopPhases},
    {"guilds", kGuildPhases},
    {"audits", kAuditPhases},
    {"trailers", kTrailerPhases},
    {"looks", kLookPhases},
};

}  // namespace

// True if at least one word of the selection fits the phase. A word must equal it in full, unless
// it ends in a star, which matches by prefix: "raid*" fits "raid_two", while "raid" does not. A
// star alone leaves an empty prefix and so fits every phase, and a selection without words fits
// none.
bool Names(std::string_view names, std::string_view phase) {
    return std::ranges::any_of(Strings::Words(names), [phase](std::string_view name) {
        return name.ends_with('*') ? phase.starts_with(name.substr(0, name.size() - 1))
                                   : phase == name;
    });
}

std::span<const Family> Families() {
    return kFamilies;
}

// Asks the families in table order and stops at the first hit. Were a name in both "raids" and
// "combat", the "raids" row would win and the other could not be reached from here.
const PhaseRow* FindPhase(std::string_view phase) {
    for (const Family& family : kFamilies) {
        if (const PhaseRow* row = FindRow(family.phases, phase)) {
            return row;
        }
    }
    return nullptr;
}

}  // namespace Orvessa::Keepwright
