#pragma once

#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/scene/node.hpp"

namespace Orvessa {

/// Owns every node and runs the scene's stages of a frame. Internal to the engine.
class World {
public:
    static World& Get();

    std::vector<std::unique_ptr<Node>>& Roots() { return roots_; }

    void RunStarts();
    void RunUpdates() { Run(updates_, &Component::Update); }
    void RunLateUpdates() { Run(lateUpdates_, &Component::LateUpdate); }
    void RunSequences() { PollSequences(false); }
    void RunEndOfFrameWaits() { PollSequences(true); }

    /// Destroys what is due, and frees all that was destroyed in this frame.
    void RunDestroys();

    /// Destroys everything, persistent nodes too.
    void Clear();

    void Enlist(Component& component);
    void Delist(const Component& component);
    void QueueStart(Component& component) { starts_.emplace_back(&component); }
    std::vector<Handle<Component>> Find(bool (*isWanted)(const Component&), Inactive inactive);

    RunningSteps StartSequence(Component& owner, Steps steps);
    void StopSequencesOf(const Component& owner);

    void ScheduleDestroy(Object& object, float scaledSeconds);
    void Bury(std::unique_ptr<Object> object) { graveyard_.push_back(std::move(object)); }

private:
    struct Caller {
        int order = 0;
        Handle<Component> component;
    };

    /// The components that have one per-frame callback.
    struct CallList {
        std::vector<Caller> callers;
        bool sorted = true;

        void Add(Component& component);
    };

    /// The components of one class. Dead handles are swept out once they are the greater part.
    struct ClassList {
        std::vector<Handle<Component>> components;
        std::size_t dead = 0;
    };

    struct DueDestroy {
        Handle<Object> object;
        float time = 0.0f;
    };

    void Run(CallList& list, void (Component::*callback)());
    void PollSequences(bool endOfFrame);

    std::vector<std::unique_ptr<Node>> roots_;
    std::vector<Handle<Component>> starts_;
    CallList updates_;
    CallList lateUpdates_;
    std::unordered_map<std::type_index, ClassList> classes_;
    std::vector<std::shared_ptr<Sequence>> sequences_;
    std::vector<DueDestroy> destroys_;
    std::vector<std::unique_ptr<Object>> graveyard_;
};

}  // namespace Orvessa
