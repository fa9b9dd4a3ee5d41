// Turns the controls into one input for each tick: applied here at once, and sent to the server.
#pragma once

#include <vector>

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpInputTicks {
public:
    explicit MpInputTicks(ZARN_MpLab& lab) : lab_(lab) {}

    /// The last input sent. It rises for as long as the program runs.
    static inline int seq = 0;

    double tickAcc = 0.0;  ///< milliseconds toward the next tick

    /// Runs the ticks that a frame of so many seconds has brought.
    void Pass(float frameSeconds);
    void InputTick();

private:
    /// An own act that has yet to strike.
    struct View {
        MpAct act;
        int ticks = 0;
    };

    void LetActsStrike();
    ZarnMpCore::Input NextInput();
    /// The stick, turned to the target of a skill that is being cast.
    Vec2 AimedStick() const;
    void Began(int fired, Vec3 from);
    void ClearLatches();
    void LogReach(std::string_view kind, const MpAct& act) const;

    ZARN_MpLab& lab_;
    std::vector<View> views_;
};

}  // namespace Orvessa::Keepwright
