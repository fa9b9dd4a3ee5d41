/*
 * Keeps the latest news of each plot and a queue of those still to be built. Add queues a plot
 * that is new or changed, Next hands out one at a time, and Restart queues all that are known. The
 * queue holds only numbers, each of which has its entry in kvPlotAll.
 */
#include "realtime/war/village/plot_queue.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {
namespace {

// Name and owner are not compared, so a change of these alone builds nothing again. The order of
// the buildings counts.
bool IsSameTown(const KvPlotJob& job, const KvPlotJob& other) {
    const auto look = [](const Data::Building& building) {
        return std::tuple(building.id, building.level, building.x, building.y, building.columns,
                          building.rows, building.zarnTag);
    };
    return std::ranges::equal(job.lay, other.lay, {}, look, look);
}

}  // namespace

KvPlotJob KvPlotJob::Of(const WarPlotTail& tail) {
    KvPlotJob job{.k = tail.plot, .name = tail.name, .mine = tail.mine};
    for (const WarPlotTail::Building& building : tail.buildings) {
        job.lay.push_back({.id = static_cast<Data::BuildingID>(building.id),
                           .level = building.level,
                           .x = building.x,
                           .y = building.y,
                           .columns = building.columns,
                           .rows = building.rows,
                           .zarnTag = building.zarnTag});
    }
    return job;
}

void KvPlotQueue::Add(KvPlotJob job) {
    const auto known = kvPlotAll.find(job.k);
    const bool waits = std::ranges::count(kvPlotQ, job.k) > 0;
    // A plot that waits is queued anew even if its town is the same, as mine may have changed its
    // place in the queue. Erasing it first keeps it from being there twice.
    if (waits || known == kvPlotAll.end() || !IsSameTown(known->second, job)) {
        std::erase(kvPlotQ, job.k);
        Enqueue(job);
    }
    kvPlotAll[job.k] = std::move(job);
}

void KvPlotQueue::Restart() {
    kvPlotQ.clear();
    for (const auto& [plot, job] : kvPlotAll) {
        Enqueue(job);
    }
}

void KvPlotQueue::Enqueue(const KvPlotJob& job) {
    kvPlotQ.insert(job.mine ? kvPlotQ.begin() : kvPlotQ.end(), job.k);
}

const KvPlotJob* KvPlotQueue::Next(int frame) {
    constexpr int kFramesEach = 2;
    if (kvPlotQ.empty() || frame < kvPlotQFrame) {
        return nullptr;
    }
    // A plot given out in frame 10 holds back the next until frame 12.
    kvPlotQFrame = frame + kFramesEach;
    const int plot = kvPlotQ.front();
    kvPlotQ.pop_front();
    // Points into kvPlotAll, so a later Add for this plot changes what the caller sees.
    return &kvPlotAll.at(plot);
}

}  // namespace Orvessa::Keepwright
