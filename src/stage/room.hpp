// What the client of the real-time rooms is doing.
#pragma once

#include "stage/hero_figure.hpp"

namespace Orvessa::Keepwright::Stage {

/// Written by the room client alone, which puts it back to `{}` when it ends.
struct RoomState {
    bool isOpen = false;   ///< a client exists, joined or not
    bool inWorld = false;  ///< the room plays in the town's scene, and owns its grid and camera
    bool arenaPending = false;   ///< that scene does not show the arena yet
    bool holdsWorld = false;     ///< nor may it be rebuilt now
    bool isWar = false;          ///< 10 against 10
    bool isAutomated = false;    ///< a scenario plays, so no notice need wait for the end
    bool prototypeRuns = false;  ///< the offline war prototype, which wants no cover
    Handle<HeroFigure> ownFigure{};
};
inline RoomState room;

}  // namespace Orvessa::Keepwright::Stage
