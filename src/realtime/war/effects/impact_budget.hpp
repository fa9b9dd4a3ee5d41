// Keeps a great battle from drowning in small effects.
#pragma once

namespace Orvessa::Keepwright {

/// Counts by windows of one second of real time, each opened by the first call after the last.
class ImpactBudget {
public:
    static constexpr int MaxPerSecond = 40;

    /// For what may be dropped: false once the window is full.
    bool Take() {
        Tick();
        if (count_ >= MaxPerSecond)
            return false;
        ++count_;
        return true;
    }

    /// For what is always shown: it leaves less for the others.
    void Note() {
        Tick();
        ++count_;
    }

private:
    void Tick();

    float start_ = -999;
    int count_ = 0;
};

}  // namespace Orvessa::Keepwright
