// Tests of the client against a server on this machine.
#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Orvessa::Testing {

/// Points the client at a port of 127.0.0.1 through "-zarnserver", beside other launch options.
void LaunchAgainst(int port, std::vector<std::string> options = {});

/// Runs frames, leaving the clock alone, until the network has brought about the condition.
/// False after 30 s of the machine's time.
[[nodiscard]] bool PumpUntil(const std::function<bool()>& condition);

}  // namespace Orvessa::Testing
