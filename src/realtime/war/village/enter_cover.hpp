// Hides a war until its villages stand.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class KvEnterCover {
public:
    /// Once a frame, with seconds of real time. It lasts a second longer than the villages take,
    /// and 25 at the most.
    void Tick(float now, bool areVillagesReady, Handle<Node> hud);

    bool IsDone() const { return kvEnterDone; }

private:
    bool IsWanted(float now, bool areVillagesReady);
    static Handle<Node> Show(Handle<Node> hud);

    Handle<Node> cover_;
    std::optional<float> kvEnterUntil;
    std::optional<float> kvEnterStable;  ///< when it may go, once the villages stand
    bool kvEnterDone = false;
};

}  // namespace Orvessa::Keepwright
