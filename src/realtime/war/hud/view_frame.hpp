// The part of the war's map that the player sees, framed on the minimap.
#pragma once

#include <array>

#include "engine/ui/image.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpViewFrame : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void RefreshHud() override;

    /// In shares of the minimap; nothing where the screen shows no ground.
    std::optional<Rect> Seen() const;

    std::array<Handle<Image>, 4> kvViewEdge;
};

}  // namespace Orvessa::Keepwright
