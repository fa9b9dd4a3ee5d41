// The stars, the destruction and the clock, as a battle and a replay show them.
#pragma once

#include <array>
#include <string>

#include "engine/ui/label.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright {

/// "02:00". Time that has run out reads "00:00".
std::string MinutesAndSeconds(double seconds);
/// 0 to 100.
int DestroyedPercent(const Battle& battle);

struct ScorePanel {
    /// At the top right of a screen.
    static ScorePanel Build(Handle<Node> parent, std::string name);
    /// In the top right corner, or below the strip that a stronghold's battle shows there.
    void Place(bool belowStrip) const;
    void Show(const Battle& battle) const;

    Handle<Node> root;
    Handle<Label> _percentageText;
    std::array<Handle<Node>, 3> stars{};
};

struct TimerPlate {
    Handle<Label> _timerDescription;
    Handle<Label> _timerText;
};
/// At the top of a screen.
TimerPlate AddTimerPlate(Handle<Node> parent);

/// The plate of a town's owner, at the top left. Gives the label for `ShowPlayerName`.
Handle<Label> AddOwnerPlate(Handle<Node> parent);
/// Shows an encoded name just as its owner wrote it.
void ShowPlayerName(Handle<Label> label, std::string_view encodedName);

}  // namespace Orvessa::Keepwright
