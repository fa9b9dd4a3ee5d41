// Logs for developers who hunt a missing building or a leak.
#pragma once

#include <optional>
#include <string>

#include "core/ordered_map.hpp"

namespace Orvessa::Keepwright {

/// Describes the city's first sites once, some seconds after the first tick.
class SiteDiagnosis {
public:
    SiteDiagnosis(std::string tag, float delay) : tag_(std::move(tag)), delay_(delay) {}

    /// Does nothing without `ZARN_World3D::ReplayDiag`.
    void Tick();

private:
    std::string tag_;
    float delay_;
    std::optional<float> due_;
    bool done_ = false;
};

/// Counts what is alive at a build, and names what has grown since the last build of that kind.
class MemoryCensus {
public:
    void Take(bool home);

private:
    using Counts = OrderedMap<std::string, int>;

    static Counts CountByName();

    int memBuilds = 0;
    std::optional<Counts> memPrevHome;
    std::optional<Counts> memPrevBattle;
};

}  // namespace Orvessa::Keepwright
