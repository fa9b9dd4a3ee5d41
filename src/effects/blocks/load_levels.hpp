// Frame times under a load that grows step by step, for the developers' probes of effects.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace Orvessa::Keepwright {

/// Plays bursts of 0, 1, 5, 10 and 20 effects, each for one level of its time. In real time.
class LoadLevels {
public:
    struct Pace {
        float level = 0;  ///< seconds
        float burst = 0;  ///< seconds from one to the next
    };

    struct Report {
        std::string frameTimes;
        int mostLive = 0;
        std::int64_t grownKb = 0;  ///< memory taken since the level began
    };

    explicit LoadLevels(const Pace& pace) : pace_(pace) {}

    /// One frame, so many seconds after the first level's start. `burst` plays that many effects,
    /// and `report` hears of a level that has ended.
    void Tick(float seconds, int live, const std::function<void(int count)>& burst,
              const std::function<void(const Report&)>& report);

private:
    void EnterLevel(int level);
    Report Summary();

    const Pace pace_;
    int level_ = -1;
    float nextBurst_ = 0;
    std::vector<float> frames_;  ///< of this level, in milliseconds
    int mostLive_ = 0;
    std::int64_t bytesBefore_ = 0;
};

}  // namespace Orvessa::Keepwright
