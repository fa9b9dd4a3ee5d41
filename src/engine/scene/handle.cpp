/*
 * Gives each object a slot that holds its id while it lives, which is what handles compare
 * against. Slots are used again but ids are not, so an old handle does not match a newcomer in its
 * slot.
 */
#include "engine/scene/handle.hpp"

#include "core/numbers.hpp"
#include "engine/scene/world.hpp"

namespace Orvessa {
namespace {

std::vector<int>& FreeSlots() {
    static auto& slots = *new std::vector<int>;
    return slots;
}

}  // namespace

Object::Object() {
    if (FreeSlots().empty()) {
        slot_ = Count(Slots());
        Slots().push_back(id_);
        return;
    }
    slot_ = FreeSlots().back();
    FreeSlots().pop_back();
    Slots()[slot_] = id_;
}

Object::~Object() {
    EndLife();
}

void Object::DestroyAfter(float scaledSeconds) {
    World::Get().ScheduleDestroy(*this, scaledSeconds);
}

int Object::LivingCount() {
    // Slot 0 belongs to the empty handle, hence the 1: five slots with one free mean three
    // objects.
    return Count(Slots()) - 1 - Count(FreeSlots());
}

void Object::EndLife() {
    if (IsAlive()) {
        // Ids start at 1, so -1 matches none. It also makes a second call do nothing.
        Slots()[slot_] = -1;
        FreeSlots().push_back(slot_);
        DisconnectAll();
    }
}

void ThrowEmptyHandle(InstanceId id) {
    throw EmptyHandle(id == 0 ? std::string("an empty handle was used")
                              : fmt::format("object {} was used after it was destroyed", id));
}

}  // namespace Orvessa
