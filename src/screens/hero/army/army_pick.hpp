// The narrow panel on which the troops of the next battle are chosen.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// It accompanies the search screen, and the stronghold screen on request.
class ZARN_ArmyPick {
public:
    static constexpr int kUnderPanels = 3150;
    static constexpr int kOverPanels = 5200;
    /// The sorting order of the next build.
    static inline int Order = kUnderPanels;

    static bool Visible() { return bool(cv); }
    static void Show(bool on);
    /// Draws it from scratch; while it shows, every state does so.
    static void Build();

private:
    static inline Handle<Node> cv;  ///< its canvas
};

}  // namespace Orvessa::Keepwright
