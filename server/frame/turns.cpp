/*
 * Orders senders by processor seconds: each user has a place, and what he uses moves it back.
 * Charge sets served_ to the user's place, adds the cost through Burden, and then forgets entries
 * that have lost their effect.
 */
#include "server/frame/turns.hpp"

#include <algorithm>
#include <ctime>

namespace Orvessa::Keepwright::Server {

bool Turns::IsResting(const Sender& sender, double now) const {
    const auto found = restsUntil_.find(sender.rester);
    return found != restsUntil_.end() && now < found->second;
}

double Turns::Reached() const {
    return std::max(served_, newest_);
}

/// Nobody saves up time by asking for nothing.
double Turns::PlaceOf(const Sender& sender) const {
    const auto found = places_.find(sender.user);
    return std::max(found != places_.end() ? found->second : sender.since, served_);
}

double Turns::Charge(const Sender& sender, double processorSeconds, double now) {
    served_ = PlaceOf(sender);
    // Must come before Burden, which enters the user in places_ and so hides that he is new. A
    // newcomer's 0.032 s move the next one's start back by 0.001 s.
    if (!places_.contains(sender.user)) {
        newest_ = Reached() + processorSeconds * kStep;
    }
    const double next = Burden(sender, processorSeconds, now);
    Forget(now);
    return next;
}

double Turns::Burden(const Sender& sender, double processorSeconds, double now) {
    if (sender.rester != 0 && processorSeconds > kDear) {
        // 0.1 s of work brings 0.4 s of rest; from 0.25 s on it stays at 1 s.
        restsUntil_[sender.rester] = now + std::min(processorSeconds * kRestForEach, kLongestRest);
    }
    return places_[sender.user] = PlaceOf(sender) + processorSeconds;
}

void Turns::Forget(double now) {
    // PlaceOf would lift such a place to served_ anyway.
    std::erase_if(places_, [this](const auto& entry) { return entry.second <= served_; });
    std::erase_if(restsUntil_, [now](const auto& entry) { return entry.second <= now; });
}

double ProcessorSeconds() {
    constexpr double kNanosecond = 1e-9;
    timespec used{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return static_cast<double>(used.tv_sec) + static_cast<double>(used.tv_nsec) * kNanosecond;
}

}  // namespace Orvessa::Keepwright::Server
