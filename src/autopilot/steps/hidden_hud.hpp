#pragma once

#include <vector>

#include "engine/ui/canvas.hpp"

namespace Orvessa::Keepwright {

/// Shows or hides every canvas over the world. With `worldToo`, also those that stand in it, and
/// its texts.
void HudVisible(bool show, bool worldToo);

/// For pictures of the world alone: every overlay that is on show stays hidden while this lives.
class HiddenHud {
public:
    HiddenHud();
    ~HiddenHud();
    HiddenHud(const HiddenHud&) = delete;
    HiddenHud& operator=(const HiddenHud&) = delete;

private:
    std::vector<Handle<Canvas>> hidden_;
};

}  // namespace Orvessa::Keepwright
