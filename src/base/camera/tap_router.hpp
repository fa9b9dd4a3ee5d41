// Decides what a tap on the town means.
#pragma once

#include <optional>

#include "engine/scene/node.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {

class Building;
class CameraController;

/// What lay under a tap when it landed. It is taken before the widgets hear of the same release,
/// since a button may close its own panel and lay bare the town, or select a building.
struct Tap {
    Vec2 position{0.0f};
    bool isOnWidget = false;
    bool isOnOptions = false;         ///< on a button of the selected building
    std::optional<Stage::View> view;  ///< the view of a town that was showing
    Handle<Building> selected;

    static Tap At(Vec2 position);
};

void RouteTap(CameraController& camera, const Tap& tap);

/// The first of the views that show a town on the grid; none while a screen covers them.
std::optional<Stage::View> ShownTownView();

}  // namespace Orvessa::Keepwright
