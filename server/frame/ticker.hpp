// The beat of what runs in real time, such as the rooms.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

namespace Orvessa::Keepwright::Server {

struct Realm;

/// Ticks fall 33 ms apart on `Clock::Seconds`, whatever delays the loop: a late one is made up for,
/// with the time at which it was due. Their work is in no transaction. With the clock's rate at 0,
/// a test passes them one by one.
class Ticker {
public:
    struct Tick {
        std::int32_t number = 0;
        std::int32_t ms = 0;  ///< of `Clock::Seconds`
    };

    /// After a longer halt the older ticks are left out.
    static constexpr int kMostMissed = 30;

    void Add(std::function<void(Realm&, const Tick&)> work) { work_.push_back(std::move(work)); }

    void RunDue(Realm& realm);

private:
    std::vector<std::function<void(Realm&, const Tick&)>> work_;
    std::int32_t last_ = 0;
};

/// The clock of the ticks, between them too.
std::int32_t TickerMilliseconds();

}  // namespace Orvessa::Keepwright::Server
