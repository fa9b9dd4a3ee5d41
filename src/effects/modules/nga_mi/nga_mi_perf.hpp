// A developer's probe of what the Nga Mi effects cost.
#pragma once

#include <vector>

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

    void EnterLevel(int level);
    void Report();
    void PlayBurst(int count) const;

    Handle<Node> hero_;
    std::optional<float> t0_;  ///< when the first level begins
    float next_ = 0;           ///< when the next burst is due
    int lvl_ = -1;
    int liveMax_ = 0;
    std::int64_t gc0_ = 0;   ///< bytes in use when the level began
    std::vector<float> ms_;  ///< its frame times
};

}  // namespace Orvessa::Keepwright
