// What the hero is told to do while it is filmed on a fixed step.
#pragma once

#include "autopilot/recording/filmed_table.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {

class SwingTrial {
public:
    /// The first order comes after so many frames.
    static constexpr int kLead = 12;

    virtual ~SwingTrial() = default;

    /// Before each frame.
    virtual void Order(ZARN_Char3D& hero, int frame) = 0;
    /// When all is filmed.
    virtual void SaveLogs(const FilmedTable& /*film*/) {}

    int frames = 0;  ///< to be filmed; an order may bring the end nearer
};

/// One attack, unless a launch option asks for the charged crescent, for the heal seal or for
/// presses at given times. The crescent flies in that direction of the screen.
std::unique_ptr<SwingTrial> ChooseTrial(Autopilot& run, const ZARN_Char3D& hero, Vec2 direction);

}  // namespace Orvessa::Keepwright
