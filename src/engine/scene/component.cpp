/*
 * Runs a component from Create to Retire and works out when it is active. Changes of state go
 * through RefreshActive, which calls OnEnabled or OnDisabled only when the outcome differs. An end
 * has two stages: AnnounceEnd runs the last callbacks while the node still exists, then Retire
 * stops the sequences and ends the handles.
 */
#include "engine/scene/component.hpp"

#include "engine/scene/node.hpp"
#include "engine/scene/world.hpp"

namespace Orvessa {
namespace {

// The parameter lives in this coroutine's frame, so the lambda and its captures last as long as
// the steps that use them.
Steps KeepAliveAndRun(std::function<Steps()> makeSteps) {
    co_await makeSteps();
}

}  // namespace

void Component::SetEnabled(bool enabled) {
    enabled_ = enabled;
    RefreshActive();
}

RunningSteps Component::Run(Steps steps) {
    if (!IsAlive()) {
        return {};
    }
    ranSteps_ = true;
    return World::Get().StartSequence(*this, std::move(steps));
}

RunningSteps Component::Run(std::function<Steps()> makeSteps) {
    return Run(KeepAliveAndRun(std::move(makeSteps)));
}

void Component::StopAllSteps() {
    if (ranSteps_) {
        World::Get().StopSequencesOf(*this);
    }
}

void Component::DestroyNow() {
    if (ending_) {
        return;
    }
    AnnounceEnd();
    // Its own callbacks may have destroyed the whole node meanwhile.
    if (node_) {
        Retire();
        node_->Release(*this);
    }
}

void Component::Create() {
    if (ending_) {
        return;
    }
    World::Get().Enlist(*this);
    Guarded([this] { OnCreated(); });
    // Set after OnCreated, so a SetEnabled call in there cannot trigger OnEnabled early.
    created_ = true;
    RefreshActive();
}

void Component::RefreshActive() {
    const bool active = created_ && enabled_ && !ending_ && node_->ActiveInHierarchy();
    if (active == active_) {
        return;
    }
    // Stored before the callbacks, so a nested call compares with the new state.
    active_ = active;
    if (active && callbacks_.start && !started_) {
        World::Get().QueueStart(*this);
    }
    Guarded([&] { active ? OnEnabled() : OnDisabled(); });
}

void Component::AnnounceEnd() {
    if (!ending_) {
        // Set first, which makes RefreshActive turn an active component off: OnDisabled comes
        // before OnDestroyed.
        ending_ = true;
        RefreshActive();
        Guarded([this] { OnDestroyed(); });
    }
}

void Component::Retire() {
    StopAllSteps();
    EndLife();
    World::Get().Delist(*this);
}

}  // namespace Orvessa
