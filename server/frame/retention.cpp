/*
 * Registers a job that once a minute runs a deletion with the server clock's time minus 30 days as
 * its value.
 */
#include "server/frame/retention.hpp"

namespace Orvessa::Keepwright::Server {

void KeepForAMonth(Realm& realm, Sql deletion) {
    constexpr double kSecondsBetweenRuns = 60.0;
    static constexpr TimeSpan kMonth{30 * TimeSpan::kTicksPerDay};
    realm.jobs.Every(kSecondsBetweenRuns,
                     [deletion](Realm& now) { now.db.Run(deletion, now.clock.Now() - kMonth); });
}

}  // namespace Orvessa::Keepwright::Server
