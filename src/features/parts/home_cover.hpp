#pragma once

namespace Orvessa::Keepwright {

/// Another screen, or a question, lies where the home screen shows its banner and its ticker.
bool IsHomeCovered();

}  // namespace Orvessa::Keepwright
