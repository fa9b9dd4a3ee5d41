#pragma once

namespace Orvessa::Testing {

/// Shows a skill of the raid's hero as it does once the server has accepted the cast: at the
/// nearest building, or towards it. Nothing is struck.
void ShowCast(int slot);

}  // namespace Orvessa::Testing
