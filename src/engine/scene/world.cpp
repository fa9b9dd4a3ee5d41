/*
 * Keeps the lists behind a frame's stages and walks them when the frame asks. Components enter
 * through `Enlist` and `QueueStart`, sequences through `StartSequence`, and doomed objects through
 * `ScheduleDestroy` and `Bury`. The lists of components hold handles, which turn empty when their
 * object dies, so walks test each entry and sweep out empty ones later. Callbacks run inside
 * `Guarded`, one at a time, so that a failure costs one call and not the stage.
 */
#include "engine/scene/world.hpp"

#include <algorithm>

#include "engine/scene/registry.hpp"
#include "engine/scene/sequence.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa {

// The lists are walked by index throughout: the calls made on the way append to them.

World& World::Get() {
    // Never destroyed: at exit, components would outlive the services that they use.
    static World& world = *new World;
    return world;
}

void World::RunStarts() {
    while (!starts_.empty()) {
        // The queue is emptied before any call, so a component queued by a `Start` goes into
        // another round of the same loop and not into the batch being walked.
        std::vector<Handle<Component>> batch = std::exchange(starts_, {});
        std::ranges::stable_sort(batch, {}, [](const Handle<Component>& component) {
            return component ? component->ExecutionOrder() : 0;
        });
        for (const Handle<Component>& component : batch) {
            // An earlier `Start` in the batch may have destroyed or switched off this one, so it
            // is tested just before its turn. An inactive one leaves the queue unstarted.
            if (component && component->active_ && !component->started_) {
                // Set before the call, so a second entry for the same component does nothing.
                component->started_ = true;
                Guarded([&] { component->Start(); });
            }
        }
    }
}

void World::Run(CallList& list, void (Component::*callback)()) {
    std::erase_if(list.callers, [](const Caller& caller) { return !caller.component; });
    if (!list.sorted) {
        std::ranges::stable_sort(list.callers, {}, &Caller::order);
        list.sorted = true;
    }
    // What is made during this stage has its first turn in the next.
    const std::size_t count = list.callers.size();
    for (std::size_t i = 0; i < count; ++i) {
        Component* component = list.callers[i].component.Get();
        // A component with a `Start` gets no per-frame call until that has run; one without it
        // need not wait.
        if (component && component->active_ &&
            (component->started_ || !component->callbacks_.start)) {
            Guarded([&] { (component->*callback)(); });
        }
    }
}

void World::CallList::Add(Component& component) {
    const int order = component.ExecutionOrder();
    // Orders 0, 5, 5 keep the list sorted; adding 3 clears the flag, and the next `Run` sorts. The
    // sort is stable, so equal orders keep the order of their creation.
    sorted = sorted && (callers.empty() || callers.back().order <= order);
    callers.push_back({.order = order, .component = &component});
}

void World::PollSequences(bool endOfFrame) {
    const std::size_t count = sequences_.size();
    for (std::size_t i = 0; i < count; ++i) {
        // A step may start sequences and make the vector grow. That moves the shared pointers, but
        // the `Sequence` being polled stays in place.
        sequences_[i]->Poll(endOfFrame);
    }
    std::erase_if(sequences_, [](const auto& sequence) { return !sequence->IsRunning(); });
}

RunningSteps World::StartSequence(Component& owner, Steps steps) {
    const auto sequence = std::make_shared<Sequence>(&owner, std::move(steps));
    // Listed before its first step, so that `StopSequencesOf` can find it if that step stops its
    // owner's sequences.
    sequences_.push_back(sequence);
    sequence->Resume();
    return RunningSteps(sequence);
}

void World::StopSequencesOf(const Component& owner) {
    for (std::size_t i = 0; i < sequences_.size(); ++i) {
        if (sequences_[i]->IsOwnedBy(owner)) {
            sequences_[i]->Stop();
        }
    }
}

void World::ScheduleDestroy(Object& object, float scaledSeconds) {
    destroys_.push_back({.object = &object, .time = Time::Now() + std::max(0.0f, scaledSeconds)});
}

void World::RunDestroys() {
    for (std::size_t i = 0; i < destroys_.size(); ++i) {
        // A copy, because `DestroyNow` may lead to `ScheduleDestroy`, and a growing vector would
        // leave a reference dangling.
        const DueDestroy due = destroys_[i];
        if (due.object && due.time <= Time::Now()) {
            due.object->DestroyNow();
        }
    }
    std::erase_if(destroys_, [](const DueDestroy& due) { return !due.object; });

    // A destructor may destroy more.
    while (!graveyard_.empty()) {
        // The batch is taken out first, so a `Bury` from a destructor appends to a fresh list and
        // not to the one being cleared.
        std::exchange(graveyard_, {}).clear();
    }
}

void World::Clear() {
    while (!roots_.empty()) {
        // The loop ends only because `DestroyNow` takes the node off `roots_`.
        roots_.back()->DestroyNow();
    }
    RunDestroys();
    sequences_.clear();
}

void World::Enlist(Component& component) {
    // `typeid` gives the class of the object as it is now. `Enlist` and `Delist` must both see the
    // finished object: within a base constructor or destructor it would name the base, and another
    // list.
    classes_[typeid(component)].components.emplace_back(&component);
    if (component.callbacks_.update) {
        updates_.Add(component);
    }
    if (component.callbacks_.lateUpdate) {
        lateUpdates_.Add(component);
    }
}

void World::Delist(const Component& component) {
    ClassList& list = classes_[typeid(component)];
    // With 5 entries, the second death leaves the list alone (4 > 5 fails) and the third sweeps it
    // (6 > 5).
    if (++list.dead * 2 > list.components.size()) {
        std::erase_if(list.components, [](const Handle<Component>& entry) { return !entry; });
        list.dead = 0;
    }
}

std::vector<Handle<Component>> World::Find(bool (*isWanted)(const Component&), Inactive inactive) {
    std::vector<Handle<Component>> found;
    for (const auto& [type, list] : classes_) {
        const auto living = std::ranges::find_if(list.components, &Handle<Component>::Get);
        // One living member answers for its whole class, so `isWanted` should depend on the class
        // and not on the state of the component.
        if (living == list.components.end() || !isWanted(**living)) {
            continue;
        }
        for (const Handle<Component>& component : list.components) {
            if (component &&
                (inactive == Inactive::Include || component->node_->ActiveInHierarchy())) {
                found.push_back(component);
            }
        }
    }
    // The map has no fixed order of classes; sorting by id makes the result repeatable.
    std::ranges::sort(found, {}, &Handle<Component>::Id);
    return found;
}

std::vector<Handle<Component>> FindComponents(bool (*isWanted)(const Component&),
                                              Inactive inactive) {
    return World::Get().Find(isWanted, inactive);
}

}  // namespace Orvessa
