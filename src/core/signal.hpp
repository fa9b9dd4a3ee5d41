#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "core/log.hpp"

namespace Orvessa {

/// Something whose subscriptions end with it. Every node and component is one; a plain class
/// derives from it or holds one.
class Subscriber {
public:
    Subscriber() = default;
    /// A copy starts without subscriptions.
    Subscriber(const Subscriber&) {}
    Subscriber& operator=(const Subscriber&) = delete;

    /// Leaves every signal.
    void DisconnectAll() { life_.reset(); }

    /// Expires when the subscriber dies or leaves every signal.
    std::weak_ptr<const void> Life() const {
        if (!life_) {
            life_ = std::make_shared<char>();
        }
        return life_;
    }

private:
    mutable std::shared_ptr<const void> life_;
};

/// An event. Listeners are called in subscription order, over a snapshot, each as a boundary
/// for exceptions. Main thread only.
template <class... Args>
class Signal {
public:
    using Listener = std::function<void(Args...)>;

    Signal() = default;
    /// A copy starts without listeners: a copied button does not act for its original.
    Signal(const Signal&) {}
    Signal& operator=(const Signal&) = delete;

    /// Listens for as long as the signal lasts.
    void Connect(Listener listener) { Add({.listener = std::move(listener)}); }

    /// Listens for as long as `owner` lives.
    void Connect(const Subscriber* owner, Listener listener) {
        Add({.owner = owner, .life = owner->Life(), .listener = std::move(listener)});
    }

    template <class Owner, class Base, class... Parameters>
    void Connect(Owner* owner, void (Base::*method)(Parameters...)) {
        Connect(owner, [owner, method](Args... args) { (owner->*method)(args...); });
    }

    void Disconnect(const Subscriber* owner) { slots_ = SlotsWithout(owner); }
    void Clear() { slots_.reset(); }

    void Raise(Args... args) const {
        const std::shared_ptr<const Slots> snapshot = slots_;
        if (!snapshot) {
            return;
        }
        for (const auto& slot : *snapshot) {
            if (slot->Lives()) {
                Guarded([&] { slot->listener(args...); });
            }
        }
    }

private:
    struct Slot {
        const Subscriber* owner = nullptr;
        std::weak_ptr<const void> life;
        Listener listener;

        bool Lives() const { return owner == nullptr || !life.expired(); }
    };
    using Slots = std::vector<std::shared_ptr<const Slot>>;

    void Add(Slot slot) {
        if (slot.listener) {
            std::shared_ptr<Slots> slots = SlotsWithout(nullptr);
            slots->push_back(std::make_shared<const Slot>(std::move(slot)));
            slots_ = std::move(slots);
        }
    }

    /// A new list of the living slots, less those of `owner` when one is given.
    std::shared_ptr<Slots> SlotsWithout(const Subscriber* owner) const {
        auto kept = std::make_shared<Slots>();
        for (std::size_t i = 0; slots_ && i < slots_->size(); ++i) {
            const auto& slot = (*slots_)[i];
            if (slot->Lives() && (owner == nullptr || slot->owner != owner)) {
                kept->push_back(slot);
            }
        }
        return kept;
    }

    /// Replaced, never changed, so that raising takes its snapshot without allocating.
    std::shared_ptr<const Slots> slots_;
};

}  // namespace Orvessa
