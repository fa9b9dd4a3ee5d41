// What sets the queue of one event apart from that of another.
#pragma once

#include "realtime/party/event_icon.hpp"
#include "realtime/queue/queue_state.hpp"
#include "ui/edges.hpp"

namespace Orvessa::Keepwright {

/// The longer texts are patterns for `QueueState::Say`.
struct QueueEvent {
    /// The operations of the request `PARTY` by which the queue is asked.
    struct Operations {
        std::int32_t status = 0;
        std::int32_t enroll = 0;
        std::int32_t cancel = 0;
        std::int32_t practice = 0;
    };

    std::string_view word;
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
    std::string_view registers;      ///< said when the player does so
    std::string_view registersLate;  ///< and when the battle has begun
    std::string_view rejoins;        ///< said when the icon leads back into a battle
    std::string_view panelRejoins;   ///< and when the panel does
};

extern const QueueEvent kBattlefieldEvent;
extern const QueueEvent kWarEvent;

}  // namespace Orvessa::Keepwright
