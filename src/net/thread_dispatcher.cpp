/*
 * Keeps sequences from any thread in one process-wide queue and starts them at the dispatcher's
 * update. Plain actions are wrapped as sequences first.
 */
#include "net/thread_dispatcher.hpp"

#include <deque>
#include <mutex>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {
namespace {

// Recursive because `Update` holds it while work runs, and that work may call `Enqueue` on the
// same thread.
std::recursive_mutex queueMutex;
std::deque<Steps> queue;

}  // namespace

void ThreadDispatcher::Initialize() {
    if (!instance_) {
        Node::Create("ThreadDispatcher")->Add<ThreadDispatcher>();
    }
}

void ThreadDispatcher::Enqueue(Steps steps) {
    const std::scoped_lock lock(queueMutex);
    queue.push_back(std::move(steps));
}

void ThreadDispatcher::Enqueue(std::function<void()> action) {
    Enqueue(WrappeAction(std::move(action)));
}

// Waiting for the future on the main thread before the next update would block the very thread
// that has to run the action.
std::future<bool> ThreadDispatcher::EnqueueAsync(std::function<void()> action) {
    // Shared because a `std::function` must be copyable, while a `std::packaged_task` can only be
    // moved.
    const auto task = std::make_shared<std::packaged_task<bool()>>([action = std::move(action)] {
        action();
        return true;
    });
    std::future<bool> result = task->get_future();
    Enqueue([task] { (*task)(); });
    return result;
}

Steps ThreadDispatcher::WrappeAction(std::function<void()> action) {
    action();
    co_await NextFrame();
}

void ThreadDispatcher::OnCreated() {
    if (!instance_) {
        instance_ = this;
        GetNode()->KeepAcrossScenes();
    }
    const std::scoped_lock lock(queueMutex);
    queue.clear();
}

void ThreadDispatcher::Update() {
    const std::scoped_lock lock(queueMutex);
    while (!queue.empty()) {
        Steps steps = std::move(queue.front());
        queue.pop_front();
        Run(std::move(steps));
    }
}

}  // namespace Orvessa::Keepwright
