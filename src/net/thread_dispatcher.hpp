// A general queue of work for the main thread.
#pragma once

#include <functional>
#include <future>

#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// Starts what is queued at its next update; what that work queues in turn starts in the same pass.
/// Any thread may queue. Making a dispatcher empties the queue.
class ThreadDispatcher : public Component {
public:
    /// Makes the dispatcher unless there is one.
    static void Initialize();
    /// Empty before `Initialize`.
    static Handle<ThreadDispatcher> instance() { return instance_; }

    static void Enqueue(Steps steps);
    static void Enqueue(std::function<void()> action);
    /// The result is true once the action has run, or the action's exception.
    static std::future<bool> EnqueueAsync(std::function<void()> action);

    /// The action as a sequence that ends a frame after running it.
    static Steps WrappeAction(std::function<void()> action);

private:
    void OnCreated() override;
    void Update() override;

    static inline Handle<ThreadDispatcher> instance_;
};

}  // namespace Orvessa::Keepwright
