// The panel of an event's queue: its hours and rules, and the buttons to take part.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class EventQueue;

class QueuePanel {
public:
    /// Hidden at first.
    void Build(EventQueue& queue);
    void Show(bool shows);
    /// Nothing while it is hidden.
    void Rebuild(EventQueue& queue);

private:
    void AddTexts(const EventQueue& queue) const;
    void AddButtons(EventQueue& queue) const;

    Handle<Node> panel;
    Handle<Node> root_;  ///< holds all texts and buttons
};

}  // namespace Orvessa::Keepwright
