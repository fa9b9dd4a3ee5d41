#pragma once

#include <algorithm>
#include <functional>
#include <initializer_list>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace Orvessa {

/// What every hook has: a name, and whether a higher module has filled it.
class HookBase {
public:
    explicit constexpr HookBase(std::string_view name) : name_(name) {}
    HookBase(const HookBase&) = delete;
    HookBase& operator=(const HookBase&) = delete;

    std::string_view Name() const { return name_; }
    virtual bool IsFilled() const = 0;

protected:
    ~HookBase() = default;

private:
    std::string_view name_;
};

template <class Signature>
class Hook;

/// A call from a lower module into one higher module. The lower one defines it,
///
///     inline Hook<bool(Vec2)> blocksCamera{"base.blocksCamera"};
///
/// lists it with `Hooks::Declare` in its `Install`, and calls it like a function. Empty, it does
/// nothing and gives a zero value: word it so that this means "that layer is switched off".
template <class Result, class... Args>
class Hook<Result(Args...)> final : public HookBase {
public:
    using HookBase::HookBase;

    void Fill(std::function<Result(Args...)> call) { call_ = std::move(call); }
    void Clear() { call_ = nullptr; }
    bool IsFilled() const override { return static_cast<bool>(call_); }

    Result operator()(Args... args) const {
        if (!call_) {
            return Result();
        }
        return call_(std::forward<Args>(args)...);
    }

private:
    std::function<Result(Args...)> call_;
};

/// An event that several higher modules may take. It is offered to each link in turn, lowest
/// order first, until one answers true.
template <class... Args>
class HookChain final : public HookBase {
public:
    using HookBase::HookBase;

    void Add(int order, std::function<bool(Args...)> take) {
        const auto place = std::ranges::upper_bound(links_, order, {}, &Link::order);
        links_.insert(place, {order, std::move(take)});
    }
    void Clear() { links_.clear(); }
    bool IsFilled() const override { return !links_.empty(); }

    /// True when a link took the event.
    bool Offer(Args... args) const {
        return std::ranges::any_of(links_, [&](const Link& link) { return link.take(args...); });
    }

private:
    struct Link {
        int order = 0;
        std::function<bool(Args...)> take;
    };
    std::vector<Link> links_;
};

/// The list of all hooks, kept so that a test can name those that nobody filled.
namespace Hooks {

void Declare(std::initializer_list<const HookBase*> hooks);

/// The names of the declared hooks that are empty, sorted.
std::vector<std::string_view> Empty();

}  // namespace Hooks
}  // namespace Orvessa
