// The narrow panel on which the troops of the next battle are chosen.
#pragma once

#include "engine/scene/node.hpp"
#include "stage/canvas_order.hpp"

namespace Orvessa::Keepwright {

/// It accompanies the search screen, and the stronghold screen on request.
class ZARN_ArmyPick {
public:
    /// The canvas order of the next build.
    static inline int Order = CanvasOrder::kArmyPick;

    static bool Visible() { return bool(cv); }
    static void Show(bool on);
    /// Draws it from scratch; while it shows, every state does so.
    static void Build();

private:
    static inline Handle<Node> cv;  ///< its canvas
};

}  // namespace Orvessa::Keepwright
