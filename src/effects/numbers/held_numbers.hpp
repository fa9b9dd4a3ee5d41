// Damage numbers that wait for the blade, and the feedback that must follow them.
#pragma once

#include <functional>
#include <vector>

namespace Orvessa::Keepwright {

/// An action must hold what it needs by handles. One that throws does not stop the others.
class HeldNumbers {
public:
    using Show = std::function<void()>;
    /// Shows one number that has been held for so many seconds.
    using Presenter = std::function<void(const Show&, float held)>;

    void Hold(Show show);
    /// False when no number is held: the caller then acts at once.
    bool HoldExtra(Show show);
    /// The numbers, oldest first, then the extras. What they offer meanwhile is held anew.
    void Release(const Presenter& present);
    /// Drops everything unshown.
    void Clear();

    int Size() const { return static_cast<int>(numbers_.size()); }
    /// Seconds for which the oldest number has been held; 0 without one.
    float OldestAge() const;

private:
    struct Number {
        float time = 0;
        Show show;
    };

    std::vector<Number> numbers_;
    std::vector<Show> extras_;
};

}  // namespace Orvessa::Keepwright
