/*
 * Starts the client against a local port, and runs its frames while the network works in real
 * time.
 */
#include "tests/support/net/network.hpp"

#include <thread>

#include "core/clock.hpp"
#include "engine/frame.hpp"
#include "launch/device.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Testing {

void LaunchAgainst(int port, std::vector<std::string> options) {
    options.insert(options.end(), {"-zarnserver", "127.0.0.1:" + std::to_string(port)});
    LaunchWith(std::move(options));
    Keepwright::ZARN_ServerAddr::Forget();
}

bool PumpUntil(const std::function<bool()>& condition) {
    // A busy machine may need a minute for what takes seconds on a quiet one.
    constexpr double kPatienceSeconds = 120;
    // Measured by the machine, since a test may have stopped the game's clock and the limit would
    // never come.
    const double limit = Clock::MachineSeconds() + kPatienceSeconds;
    while (!condition()) {
        if (Clock::MachineSeconds() > limit) {
            return false;
        }
        // Gives other threads and the network time to work between frames.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Frame::Run();
    }
    return true;
}

}  // namespace Orvessa::Testing
