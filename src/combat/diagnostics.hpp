// The state of the controls in words, for the debug overlay and the autopilot's log.
#pragma once

#include <optional>

#include "combat/controls/pointers.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Combat {

/// A script's pointers; with `debug` every pointer, named and coloured by what it holds.
std::vector<FingerMark> MarkFingers(const PointerSource& source, const PointerRouter& router,
                                    const HeroControls& controls, bool debug);
std::string DbgText(const PointerRouter& router, const HeroControls& controls,
                    const Sim::Unit& hero);

std::string DescribeOcclusion(const HudView& view, const TouchRecord& record);
std::string DescribeCounters(const TouchRecord& record);

/// If it is asked for, probes once whether a tap on each enemy on screen would pick it.
class TapSelfTest {
public:
    /// Every frame. It logs its one line once the camera has had time to settle.
    void Tick(const Battle& sim, float now);

private:
    std::optional<float> tapTestAt_;
    bool tapTested_ = false;
};

}  // namespace Orvessa::Keepwright::Combat
