// Keeps the home screen's bars and buttons at the edges of a tall screen.
#pragma once

#include <map>

#include "engine/ui/layout_rect.hpp"

namespace Orvessa::Keepwright {

/// For the block of the home screen's widgets, which lies in the middle of the safe area: moves the
/// upper ones up, and the lower ones down, by what a 4:3 screen has to spare.
class HomeEdges : public Component {
private:
    void LateUpdate() override;

    std::map<Handle<LayoutRect>, float> moved_;  ///< upwards, in the block's units
};

}  // namespace Orvessa::Keepwright
