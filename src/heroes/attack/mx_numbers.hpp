// The damage numbers of the player's modular hero, and the count of what its swings have done.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "effects/numbers/held_numbers.hpp"

namespace Orvessa::Keepwright {

/// What modular heroes' swings have done since the program started.
namespace MxStats {

// ---- Swings
inline int MxStarts = 0;  ///< of the player's hero alone
inline int MxRestarts = 0;
inline int MxPredicted = 0;
inline int MxConsumed = 0;  ///< predictions that the simulation confirmed,
inline int MxOrphans = 0;   ///< and those that it did not
inline int MxDeferred = 0;  ///< started after waiting for the stop
inline int MxDropped = 0;
inline int MxCuts = 0;
inline int MxSlideCuts = 0;  ///< those of the cuts in which the unit was pushed along
inline int MxSameFrameDup = 0;
inline int MxSteerSkips = 0;
inline int MxLastStartFrame = -1;

// ---- Contacts
inline int MxContacts = 0;  ///< of the player's hero alone
inline int MxReacts = 0;
inline int MxNoTarget = 0;
inline std::array<int, 4> MxMatCount{};  ///< by `MxMat`
inline float MxLastContactT = -1;

// ---- Damage numbers
inline int MxDmgEvents = 0;
inline int MxDmgNoDefer = 0;
inline int MxDmgJustAfter = 0;
inline int MxDmgAtContact = 0;
inline int MxDmgTimeout = 0;

// ---- The cost of the blade's effects
inline int MxPerfFrames = 0;
inline double MxPerfMsSum = 0;
inline double MxPerfMsMax = 0;
inline std::int64_t MxPerfPartSum = 0;
inline int MxPerfPartMax = 0;
inline int MxPerfTrailVMax = 0;

void MxPerfBegin();
void MxPerfEnd(int particles, int trailVertices);

// One line each, for the reports of test runs.
std::string MxStat();
std::string MxPerfStat();

/// A line of `SliceCsv` at that time of the swing, and one that belongs to no swing.
void MxEv(float attackTime, std::string_view event);
void MxLogS(std::string_view event);

}  // namespace MxStats

/// Holds the numbers until the blade lands.
namespace MxNumbers {

/// True when the number was held or shown; false for any other hero.
bool MxPresentHit(const HeldNumbers::Show& show, std::int64_t targetDb);
/// Holds it behind the numbers; false when none is held.
bool MxDeferExtra(const HeldNumbers::Show& show);

/// The blade has landed.
void OnContact();
/// Shows all that is held, and logs why.
void MxReleaseHits(std::string_view why);
/// Every frame: shows what has waited too long.
void MxHitQTick();
/// Drops what is held.
void Clear();

}  // namespace MxNumbers

}  // namespace Orvessa::Keepwright
