#pragma once

#include <optional>

#include "engine/scene/handle.hpp"
#include "engine/scene/steps.hpp"

namespace Orvessa {

/// One running step sequence: its outermost coroutine, the innermost one, and what that waits for.
/// Internal to the scene.
class Sequence {
public:
    Sequence(Handle<Object> owner, Steps steps);

    /// Runs up to the next wait.
    void Resume();

    /// Resumes when the wait is over. `endOfFrame` says which of a frame's two passes this is.
    void Poll(bool endOfFrame);

    void WaitFor(Wait wait, std::coroutine_handle<> step);

    /// Ends it. A sequence that stops itself still runs to its next wait.
    void Stop();

    bool IsRunning() const { return !stopped_; }
    bool IsOwnedBy(const Object& object) const { return owner_.Id() == object.Id(); }

private:
    bool WaitIsOver(bool endOfFrame) const;
    template <class Step>
    void RunAsBoundary(Step step);

    Handle<Object> owner_;
    std::optional<Steps> steps_;
    std::coroutine_handle<> next_;
    Wait wait_;
    int waitFrame_ = 0;
    bool inStep_ = false;
    bool stopped_ = false;
};

}  // namespace Orvessa
