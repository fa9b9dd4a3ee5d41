#pragma once

#include <compare>
#include <concepts>
#include <functional>
#include <stdexcept>
#include <vector>

#include "core/signal.hpp"
#include "engine/scene/instance_id.hpp"

namespace Orvessa {

class Component;
class Node;

template <class T>
class Handle;

/// What nodes and components share: an identity that handles can test, and an end.
/// A destroyed object's memory stays until the frame is over, so a method may destroy its own.
class Object : public Subscriber {
public:
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    InstanceId Id() const { return id_; }
    bool IsAlive() const { return Lives(slot_, id_); }

    /// At the end of this frame. Harmless twice, like the other two.
    void Destroy() { DestroyAfter(0.0f); }
    void DestroyAfter(float scaledSeconds);
    virtual void DestroyNow() = 0;

    /// How many nodes and components there are.
    static int LivingCount();

protected:
    Object();
    Object(const Object&) : Object() {}

    /// From here on handles test false, and no signal calls this object.
    void EndLife();

private:
    template <class T>
    friend class Handle;

    /// Each living object has a slot that holds its id. Slot 0 is that of the empty handle.
    static std::vector<InstanceId>& Slots() {
        static auto& slots = *new std::vector<InstanceId>{-1};
        return slots;
    }
    static bool Lives(int slot, InstanceId id) { return Slots()[slot] == id; }

    InstanceId id_ = NextInstanceId();
    int slot_ = 0;
};

/// Thrown by using a handle that is empty, or whose object was destroyed.
class EmptyHandle : public std::logic_error {
    using logic_error::logic_error;
};

[[noreturn]] void ThrowEmptyHandle(InstanceId id);

/// A weak reference to a node or component: the only way to keep one across frames. It tests
/// false once the object is destroyed, but keeps its id, so it still works as a map key.
template <class T>
class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}

    Handle(T* object) : object_(object) {
        if (const Object* base = object) {
            slot_ = base->slot_;
            id_ = base->id_;
        }
    }

    template <class Derived>
        requires std::is_convertible_v<Derived*, T*>
    Handle(const Handle<Derived>& other)
        : object_(other.Get()), slot_(other.slot_), id_(other.id_) {}

    /// A component stands for its node: a box can be given as the parent of a label.
    template <class Part>
        requires std::same_as<T, Node> && std::is_convertible_v<Part*, const Component*>
    Handle(const Handle<Part>& part) : Handle(part ? part->GetNode() : Handle()) {}

    explicit operator bool() const { return Object::Lives(slot_, id_); }

    /// Null when there is no object. Not to be kept past this frame.
    T* Get() const { return *this ? object_ : nullptr; }

    T* operator->() const {
        if (!*this) {
            ThrowEmptyHandle(id_);
        }
        return object_;
    }
    T& operator*() const { return *operator->(); }

    /// 0 for a handle that never had an object.
    InstanceId Id() const { return id_; }

    /// Empty when the object is not a `Derived`.
    template <class Derived>
    Handle<Derived> As() const {
        return dynamic_cast<Derived*>(Get());
    }

    bool operator==(const Handle& other) const { return id_ == other.id_; }
    auto operator<=>(const Handle& other) const { return id_ <=> other.id_; }
    /// It would be unclear about a destroyed object: test the handle itself.
    bool operator==(std::nullptr_t) const = delete;

private:
    template <class Other>
    friend class Handle;

    T* object_ = nullptr;
    int slot_ = 0;
    InstanceId id_ = 0;
};

/// Destroys the object at the end of the frame, if there is one. Given a component, it destroys
/// that component and leaves its node.
template <class T>
void Destroy(const Handle<T>& object) {
    if (object) {
        object->Destroy();
    }
}

}  // namespace Orvessa

template <class T>
struct std::hash<Orvessa::Handle<T>> {
    std::size_t operator()(const Orvessa::Handle<T>& handle) const { return handle.Id(); }
};
