/*
 * Counts the chests that each team brings home, without an end to the duel; only CMD_RESET starts
 * the score anew.
 */
#include "server/rooms/duel.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kHighestScore = 255;

}  // namespace

void Duel::Advance(Field& field) {
    if (const std::optional<int> winner = chest_.Advance(field)) {
        int& score = score_.at(*winner);
        // Stops at 255, as Objective sends the score in one byte.
        score = std::min(score + 1, kHighestScore);
    }
}

RoomObjective Duel::Objective() const {
    RoomObjective objective{.score0 = static_cast<std::uint8_t>(score_[0]),
                            .score1 = static_cast<std::uint8_t>(score_[1])};
    chest_.Describe(objective);
    return objective;
}

void Duel::Command(Field& field, RoomHero& /*sender*/, const RoomCommand& command) {
    if (command.operation != MpCodes::CMD_RESET) {
        return;
    }
    score_ = {};
    chest_.MoveTo(field.Centre());
    for (RoomHero& hero : field.heroes) {
        // Also clears the carry flag of a hero who held the chest, which MoveTo leaves alone.
        field.Revive(hero);
    }
}

}  // namespace Orvessa::Keepwright::Server
