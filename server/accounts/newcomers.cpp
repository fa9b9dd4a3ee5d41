#include "server/accounts/newcomers.hpp"

#include <deque>

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::size_t kFreeAnHour = 300;
constexpr double kWaitSeconds = 6.0;

/// When the latest accounts were made, the oldest first. No more than decide on the next one.
struct Newcomers {
    std::deque<DateTime> times;
};

}  // namespace

void AdmitNewcomer(const Request& request) {
    Realm& realm = request.realm;
    std::deque<DateTime>& times = realm.State<Newcomers>().times;
    const DateTime now = realm.clock.Now();
    const bool isCrowded =
        times.size() == kFreeAnHour && now - times.front() < TimeSpan{TimeSpan::kTicksPerHour};
    if (isCrowded && !request.wasPostponed) {
        throw Postponed{kWaitSeconds};
    }
    realm.db.AfterCommit([&times, now] {
        times.push_back(now);
        if (times.size() > kFreeAnHour) {
            times.pop_front();
        }
    });
}

}  // namespace Orvessa::Keepwright::Server
