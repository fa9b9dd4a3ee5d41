#pragma once

#include <vector>

#include "core/signal.hpp"
#include "engine/scene/instance_id.hpp"

namespace Orvessa {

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

}  // namespace Orvessa
