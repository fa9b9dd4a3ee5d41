/*
 * Counts the player's intents and writes the logged ones twice, as a mark through ZARN_Agency::Lat
 * and as a line in the log. Attack alone also passes its order on; the rest only record.
 */
#include "combat/agency/player_intent.hpp"

#include <array>

#include "combat/agency/agency.hpp"
#include "core/log.hpp"

namespace Orvessa::Keepwright {

void ZARN_PlayerIntent::Log(std::string_view intent, Source source, std::string_view detail) {
    constexpr std::array kSources = {"MOBILE_TOUCH", "PC_DEV_HARNESS", "AUTOPILOT_TEST"};
    // The names stand in the order of Source, so a new enumerator needs its name here too: at()
    // throws on an index past the end.
    const std::string_view name = kSources.at(static_cast<std::size_t>(source));
    ZARN_Agency::Lat(fmt::format("INTENT_{}_{}", intent, name), -1, 0);
    Orvessa::Log::Info("[ZARN_INTENT] {} ({}) {}", intent, name, detail);
}

void ZARN_PlayerIntent::Move(Vec2 direction, Source source) {
    constexpr int kLogEvery = 20;
    // The count rises before the test, so calls 1, 21 and 41 are logged.
    if (++Moves % kLogEvery == 1) {
        Log("MOVE", source, Format::Vector(direction));
    }
}

void ZARN_PlayerIntent::Target(int building, Source source) {
    ++Targets;
    Log("TARGET", source, fmt::format("b{}", building));
}

void ZARN_PlayerIntent::Attack(int building, Source source, int count) {
    ++Attacks;
    // Building 7 with count 3 gives "b7 x3"; a count below 1 gives just "b7".
    Log("ATTACK", source,
        fmt::format("b{}{}", building, count >= 1 ? fmt::format(" x{}", count) : ""));
    ZARN_Agency::Attack(building, count);
}

void ZARN_PlayerIntent::Skill(int slot, Source source) {
    ++Skills;
    Log("SKILL", source, fmt::format("slot{}", slot + 1));
}

void ZARN_PlayerIntent::Cancel(Source source) {
    ++Cancels;
    Log("CANCEL", source, "");
}

void ZARN_PlayerIntent::AutoMode(bool on, Source source, std::string_view why) {
    ++AutoModes;
    Log(on ? "AUTO_ON" : "AUTO_OFF", source, why);
}

}  // namespace Orvessa::Keepwright
