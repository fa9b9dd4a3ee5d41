// Measures what the scene shows, for the audit of its layout.
#pragma once

#include "autopilot/audits/ui_audit.hpp"

namespace Orvessa::Keepwright {

/// Every button and every text on show, in the order of the scene's search.
ShownScreen MeasureScreen();

}  // namespace Orvessa::Keepwright
