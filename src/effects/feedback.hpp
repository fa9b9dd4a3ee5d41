// Ties numbers, glints, hit-stops and arrows to the events that cause them.
#pragma once

namespace Orvessa::Keepwright {

void InstallFeedback();

}  // namespace Orvessa::Keepwright
