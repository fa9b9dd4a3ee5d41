#pragma once

#include <functional>
#include <memory>
#include <type_traits>

#include "engine/scene/handle.hpp"
#include "engine/scene/steps.hpp"

namespace Orvessa {

class CopyMap;
class Node;

// Whether a class leaves that callback to `Component`. A private override cannot be named from
// here, so the comparison fails for it too, as it should.
template <class T>
concept InheritsStart = std::is_same_v<decltype(&T::Start), void (Component::*)()>;
template <class T>
concept InheritsUpdate = std::is_same_v<decltype(&T::Update), void (Component::*)()>;
template <class T>
concept InheritsLateUpdate = std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>;

/// One behaviour or part of a node, made by `Node::Add`. Override the callbacks that you need
/// (privately, if you like); each is a boundary for exceptions.
class Component : public Object {
public:
    /// Known from `OnCreated` on, not in the constructor.
    Handle<Node> GetNode() const { return node_; }

    bool Enabled() const { return enabled_; }
    void SetEnabled(bool enabled);

    /// Enabled, on a node that is active in the hierarchy.
    bool IsActive() const { return active_; }

    /// Starts a sequence: its first step runs at once, and it dies with this component.
    /// Disabling or hiding does not stop it.
    RunningSteps Run(Steps steps);
    /// For a lambda: `Run([=]() -> Steps {...})`, uncalled, so that its captures are kept alive.
    RunningSteps Run(std::function<Steps()> makeSteps);
    void StopAllSteps();

    void DestroyNow() final;

    /// At once when added, also on an inactive node.
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    /// Once, when active, before the first update.
    virtual void Start() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnDisabled() {}
    /// The node, its other components and its children are still there.
    virtual void OnDestroyed() {}

    /// The node, or one of its ancestors, has a new parent.
    virtual void OnParentChanged() {}
    /// The node gained or lost a child, or its children changed order.
    virtual void OnChildrenChanged() {}
    /// The node's local pose was set. Only for the component given to `Node::SetPoseWatcher`.
    virtual void OnPoseChanged() {}

    /// Lower numbers start and update first; equal ones in creation order.
    virtual int ExecutionOrder() const { return 0; }

    /// For `Node::Copy`: `return std::make_unique<Image>(*this);`. Without it, the copy of the
    /// node lacks this component.
    virtual std::unique_ptr<Component> Copy() const { return nullptr; }
    /// Called on a copy before `OnCreated`, to point its handles at the copies of their objects.
    virtual void Relink(const CopyMap& /*copies*/) {}

protected:
    Component() = default;
    Component(const Component& other)
        : Object(other), callbacks_(other.callbacks_), enabled_(other.enabled_) {}

private:
    friend class Node;
    friend class World;

    /// Which of the per-frame callbacks the class overrides: only those are called.
    struct Callbacks {
        bool start = false;
        bool update = false;
        bool lateUpdate = false;
    };

    template <class T>
    static constexpr Callbacks CallbacksOf() {
        return {.start = !InheritsStart<T>,
                .update = !InheritsUpdate<T>,
                .lateUpdate = !InheritsLateUpdate<T>};
    }

    void Create();
    void RefreshActive();
    void AnnounceEnd();
    void Retire();

    Handle<Node> node_;
    Callbacks callbacks_;
    bool enabled_ = true;
    bool active_ = false;
    bool created_ = false;
    bool started_ = false;
    bool ending_ = false;
    bool ranSteps_ = false;
};

}  // namespace Orvessa
