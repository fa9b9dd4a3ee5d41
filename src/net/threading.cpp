/*
 * Gathers actions from any thread in one locked list, which the enabled pump empties at
 * `Frame::receiving`. The list is swapped out whole and run without the lock, so an action may
 * post another; that one waits for the next call.
 */
#include "net/threading.hpp"

#include <atomic>
#include <mutex>
#include <vector>

#include "core/log.hpp"
#include "engine/frame.hpp"

namespace Orvessa::Tidewire::Client {
namespace {

struct Posted {
    std::mutex mutex;
    std::vector<std::function<void()>> executeOnMainThread;
    std::atomic<bool> actionToExecuteOnMainThread = false;
};

/// Never destroyed: a socket thread may still post while the process ends.
Posted& ThePosted() {
    static Posted& posted = *new Posted;
    return posted;
}

}  // namespace

void Threading::ExecuteOnMainThread(std::function<void()> action) {
    if (!action) {
        Log::Info("No action to execute on main thread!");
        return;
    }
    Posted& posted = ThePosted();
    const std::scoped_lock lock(posted.mutex);
    posted.executeOnMainThread.push_back(std::move(action));
    posted.actionToExecuteOnMainThread = true;
}

void Threading::UpdateMain() {
    Posted& posted = ThePosted();
    // Lets a frame with nothing posted return without taking the lock.
    if (!posted.actionToExecuteOnMainThread) {
        return;
    }
    std::vector<std::function<void()>> batch;
    {
        const std::scoped_lock lock(posted.mutex);
        batch.swap(posted.executeOnMainThread);
        // Cleared under the same lock as the swap; otherwise an action posted in between could
        // lose its flag and wait until another post.
        posted.actionToExecuteOnMainThread = false;
    }
    for (const auto& action : batch) {
        Guarded(action);
    }
}

void Threading::OnEnabled() {
    Frame::receiving.Connect(this, &UpdateMain);
}

void Threading::OnDisabled() {
    Frame::receiving.Disconnect(this);
}

}  // namespace Orvessa::Tidewire::Client
