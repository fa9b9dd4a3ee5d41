// The state of the controls in words, for the debug overlay and the autopilot's log.
#pragma once

#include "combat/controls/pointer_router.hpp"

namespace Orvessa::Keepwright::Combat {

/// A script's pointers; with `debug` every pointer, named and coloured by what it holds.
std::vector<FingerMark> MarkFingers(const PointerSource& source, const PointerRouter& router,
                                    const HeroControls& controls, bool debug);
std::string DbgText(const PointerRouter& router, const HeroControls& controls,
                    const Sim::Unit& hero);

std::string DescribeOcclusion(const HudView& view, const TouchRecord& record);
std::string DescribeCounters(const TouchRecord& record);

}  // namespace Orvessa::Keepwright::Combat
