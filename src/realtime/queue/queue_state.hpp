// What the client knows of the registration for an event.
#pragma once

#include <string>
#include <string_view>

#include "net/wire/battlefield/queue.hpp"

namespace Orvessa::Keepwright {

struct QueueState {
    BfQueueStatus status;
    std::string slots;            ///< of the war: when the day's battles begin, as "12:00,20:00"
    double secsAt = 0.0;          ///< of `Clock::Seconds`, when the status came
    bool got = false;             ///< the server has told at least once
    bool isPracticeFull = false;  ///< for now, it opens no more practice matches

    /// Slots that are not told stay as they were.
    void Read(Packet& packet, double clockSeconds);
    /// What is left of the present stage.
    int SecsLeft(double clockSeconds) const;
    std::string Slots(std::string_view separator) const;
    /// Fills in {reg}, {opn}, {cls}, {count}, {slots} and {left}, the time that is left.
    std::string Say(std::string_view pattern, double clockSeconds) const;

    /// "01:15"; there may be more than 99 minutes.
    static std::string Mmss(int seconds);
};

}  // namespace Orvessa::Keepwright
