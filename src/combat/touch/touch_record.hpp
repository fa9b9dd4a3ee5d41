// What the touch controls note down in one battle, for the autopilot's reports.
#pragma once

#include <string>
#include <vector>

namespace Orvessa::Keepwright::Combat {

struct TouchRecord {
    std::string lastIntent{};  ///< what the player last meant to do, in words

    int mobAttacks = 0;
    int mobAttackNoTarget = 0;
    int mobAttackBlockedB = 0;  ///< presses that had to wait for the joystick
    int mobAtkQueued = 0;
    int mobHoldRetargets = 0;
    int mobUnreachable = 0;
    int mobLocks = 0;
    int mobCycles = 0;
    int mobOverrides = 0;  ///< automatic mode was interrupted,
    int mobResumes = 0;    ///< and came back
    int mobTouchLost = 0;
    int mobSk24MoveLocks = 0;
    int mobBuffered = 0;
    int mobBufferFired = 0;
    int mobBufferExpired = 0;
    int mobCastRetry = 0;
    int mobCastRetrySent = 0;

    // Frames in all, and those in which a control hid the hero or the locked target.
    int occFrames = 0;
    int occHeroFrames = 0;
    int occLockFrames = 0;

    // Milliseconds from a press to the first step, to the first swing, and to the attack order.
    std::vector<float> latMoveVisible{};
    std::vector<float> latAtkSwing{};
    std::vector<float> latAtkSend{};
};

}  // namespace Orvessa::Keepwright::Combat
