// The inputs of one player, until their tick comes.
#pragma once

#include <deque>
#include <optional>

#include "net/wire/rooms/requests.hpp"

namespace Orvessa::Keepwright::Server {

/// A hero moves once for each input, in order, and never without one: so the client can foretell
/// it. Each tick earns a player one step. Steps that a slow link leaves unused are saved, up to a
/// limit; sending more inputs than that gains nothing. What a long halt of the link leaves over is
/// skipped: the player would feel it as a lag for the rest of the match.
class InputQueue {
public:
    static constexpr int kMostSteps = 30;
    static constexpr std::size_t kMostWaiting = 64;
    static constexpr std::size_t kLongBacklog = 15;  ///< half a second

    void Take(const RoomInput& input);
    void EarnStep();
    /// The next input, if there is a step for it.
    std::optional<RoomInput> Next();

    int LastApplied() const { return lastApplied_; }
    int LastSeen() const { return lastSeen_; }

    /// A new connection begins its count anew.
    void Restart() { *this = InputQueue(); }

private:
    std::deque<RoomInput> waiting_;
    int steps_ = 0;
    int lastSeen_ = 0;
    int lastApplied_ = 0;
};

}  // namespace Orvessa::Keepwright::Server
