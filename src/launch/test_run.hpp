#pragma once

#include "launch/option.hpp"

/// The options of a test run that several modules read.
namespace Orvessa::Keepwright::TestRun {

/// The autopilot's phase. The game then keeps its own notices and hints away.
constexpr TextOption Phase{"-zarnphase"};

/// The folder for the pictures and tables that the run writes.
constexpr TextOption OutputFolder{"-zarnout"};

/// The run makes no sound.
constexpr OnWhenOne IsMuted{"-zarnmute"};

}  // namespace Orvessa::Keepwright::TestRun
