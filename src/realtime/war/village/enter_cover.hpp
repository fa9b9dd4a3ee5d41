// Hides a war until its villages stand.
#pragma once

#include <optional>

#include "engine/scene/node.hpp"
#include "realtime/war/village/blind_cameras.hpp"

namespace Orvessa::Keepwright {

class KvEnterCover {
public:
    struct Now {
        float time = 0.0f;  ///< seconds, whatever the time scale
        int built = 0;      ///< villages
        bool areAllBuilt = false;
    };
    /// Once a frame. It lasts a second longer than the villages take, and 25 at the most.
    void Tick(const Now& now, Handle<Node> hud);
    bool IsGone() const { return kvEnterDone; }

private:
    bool IsWanted(const Now& now);

    Handle<Node> cover_;
    std::optional<BlindCameras> blind_;
    std::optional<float> kvEnterUntil;
    std::optional<float> kvEnterStable;  ///< when it may go, once the villages stand
    bool kvEnterDone = false;
};

}  // namespace Orvessa::Keepwright
