#pragma once

namespace Orvessa::Keepwright {

/// The test drivers and the test badge. Outside test mode none of them starts.
void InstallAutopilot();

}  // namespace Orvessa::Keepwright
