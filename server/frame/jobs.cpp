/*
 * Keeps a list of repeating jobs and, at each call of `RunDue`, runs those whose time has come.
 */
#include "server/frame/jobs.hpp"

#include "core/clock.hpp"
#include "core/log.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void Jobs::Every(double seconds, std::function<void(Realm&)> work) {
    jobs_.push_back({.gap = seconds, .work = std::move(work)});
}

void Jobs::RunDue(Realm& realm) {
    const double now = Clock::Seconds();
    for (Job& job : jobs_) {
        if (now >= job.dueAt) {
            // Set before the work, so that a job that throws still waits its gap.
            job.dueAt = now + job.gap;
            Guarded([&] { realm.Transact([&] { job.work(realm); }); });
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
