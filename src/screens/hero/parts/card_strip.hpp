// A clipped row of cards that scrolls sideways.
#pragma once

#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

class ZARN_CardStrip {
public:
    struct Measures {
        float contentW = 0;  ///< the width of all cards
        float step = 0;      ///< how far a button scrolls
        float focusX = 0;    ///< what starts in the middle of the view
    };

    /// Gives the node that the cards go on. When they do not fit, a bar and two buttons hang
    /// below the view.
    static Handle<Node> Make(Handle<Node> parent, const std::string& name, const Edges& view,
                             const Measures& measures);
};

}  // namespace Orvessa::Keepwright
