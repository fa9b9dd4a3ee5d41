// What the client knows of the registration for an event, and what sets one event apart from
// another.
#pragma once

#include <string>
#include <string_view>

#include "net/wire/rooms/modes.hpp"
#include "net/wire/rooms/party.hpp"
#include "realtime/party/event_icon.hpp"
#include "ui/edges.hpp"

namespace Orvessa::Keepwright {

struct QueueState {
    BfQueueStatus status;
    std::string slots;    ///< of the war: when the day's battles begin, as "12:00,20:00"
    double secsAt = 0.0;  ///< of `Clock::Seconds`, when the status came
    bool got = false;     ///< the server has told at least once

    /// Slots that are not told stay as they were.
    void Read(Packet& packet, double clockSeconds);
    /// What is left of the present stage.
    int SecsLeft(double clockSeconds) const;
    std::string Slots(std::string_view separator) const;
    /// The day has another war after the present one.
    bool HasLaterSlot() const;
    /// Fills in {reg}, {opn}, {cls}, {count}, {slots} and {left}, the time that is left.
    std::string Say(std::string_view pattern, double clockSeconds) const;

    /// "01:15"; there may be more than 99 minutes.
    static std::string Mmss(int seconds);
};

/// An event. The longer texts are patterns for `QueueState::Say`.
struct QueueEvent {
    /// The operations of the request `PARTY` by which the queue is asked.
    struct Operations {
        std::int32_t status = 0;
        std::int32_t enroll = 0;
        std::int32_t cancel = 0;
        std::int32_t practice = 0;
    };

    GameMode mode;
    Operations operations;
    QueueState usual;  ///< until the server tells

    EventIcon::Look icon;
    std::string_view panel;  ///< the canvas's name
    int panelOrder = 0;

    std::string_view hours;
    std::string_view closed;
    std::string_view enrolled;
    std::string_view rules;
    Edges rulesPlace;
    float rulesSize = 0;

    std::string_view announcement;
    std::string_view registers;      ///< said when the player has registered
    std::string_view registersLate;  ///< said when he has after the battle has begun
    std::string_view rejoins;        ///< said when the icon leads back into a battle
    std::string_view panelRejoins;   ///< said when the panel leads back
};

extern const QueueEvent kBattlefieldEvent;
extern const QueueEvent kWarEvent;

}  // namespace Orvessa::Keepwright
