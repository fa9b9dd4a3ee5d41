// A developer's probe of what the Nga Mi effects cost.
#pragma once

#include "effects/blocks/load_levels.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// It plays ever more of them around the hero, and logs the frame times of each load level.
class ZARN_NgaMiPerf : public Component {
public:
    /// For the hero's unit, when it spawns. Does nothing unless the probe is asked for.
    static void Ensure(Handle<Node> hero);

    static inline Handle<ZARN_NgaMiPerf> inst;

private:
    void Update() override;

    void PlayBurst(int count) const;

    Handle<Node> hero_;
    std::optional<float> t0_;  ///< when the first level begins
    LoadLevels levels_{{.level = 6, .burst = 0.9f}};
};

}  // namespace Orvessa::Keepwright
