#pragma once

#include "core/periodic.hpp"

namespace Orvessa::Keepwright {

/// What the sect heroes' blades have done in this process, for the test reports.
struct BladeStats {
    /// Logs the counts, at most every six seconds.
    void RndSummary();
    /// Logs the counts of walking while attacking, at most every six seconds, once there has been
    /// an attack.
    void LogCastWalk();

    int RndContacts = 0;
    int RndContactEarly = 0;  ///< frames in which a blade was fast and low before its release
    int RndTrailFrames = 0;

    // The second hand's grip. Distances are between the hands, in the model's units.
    int RndGripFixes = 0;
    int GripStuckBefore = 0;
    int GripStuckAfter = 0;
    float GripBeforeMin = 99;
    float GripAfterMin = 99;

    // Frames of the player's hero in an attack or skill; all but the first while it walked.
    int CastFrames = 0;
    int CastWalkFrames = 0;
    int CwSkillWindup = 0;
    int CwAtkWindup = 0;
    int CwAfter = 0;
    int WindupFastFrames = 0;
    float CwMeters = 0;
    int cwDiagN = 0;  ///< lines that explain one

    // Release times that were measured from the blade's motion.
    int KinDerived = 0;
    int KinUsed = 0;
    int KinFallback = 0;
    float KinMsTotal = 0;

    // The two lines that sum all this up.
    Periodic rndSumT{.seconds = 6};
    Periodic cwLogT{.seconds = 6};
};

inline BladeStats bladeStats;

}  // namespace Orvessa::Keepwright
