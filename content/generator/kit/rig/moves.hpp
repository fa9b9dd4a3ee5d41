// The stances and blows that all figures draw on.
#pragma once

#include "content/generator/kit/rig/motion.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

namespace Stances {

extern const Stance kBlade;   ///< one weapon in the right hand
extern const Stance kShield;  ///< and a shield in the left
extern const Stance kTwinBlades;
extern const Stance kMarch;   ///< a blade leads, edge down, as the game aims it on the move
extern const Stance kCharge;  ///< and the left hand likewise
extern const Stance kPole;    ///< both hands on a shaft
extern const Stance kStaff;   ///< a long weapon upright in the right hand
extern const Stance kBow;     ///< in the left hand
extern const Stance kCrossbow;
extern const Stance kFists;

}  // namespace Stances

namespace Moves {

extern const Move kChop;      ///< from over the shoulder, down in front
extern const Move kSlash;     ///< level, from right to left
extern const Move kBackhand;  ///< level, from left to right
extern const Move kLift;      ///< from low behind, upward
extern const Move kThrust;
extern const Move kWhirl;  ///< a hop with a whole turn
extern const Move kLeap;   ///< a jump that ends in a blow on the ground
extern const Move kBash;   ///< with the left hand or its shield
extern const Move kPunch;
extern const Move kCrane;   ///< a punch from one leg, with a wind-up wide enough to be slow
extern const Move kPush;    ///< both palms forward
extern const Move kCast;    ///< points the weapon at the foe
extern const Move kInvoke;  ///< raises both hands to the sky
extern const Move kThrow;
extern const Move kLoose;  ///< draws a bow and lets go
extern const Move kShoot;  ///< aims a crossbow, which kicks

// For a long shaft in both hands. They stand side-on, so that its butt passes the right hip.
extern const Move kPoleChop;
extern const Move kPoleSweep;  ///< level, from right to left
extern const Move kPoleLift;
extern const Move kPoleThrust;
extern const Move kPoleWhirl;
extern const Move kPoleLeap;

}  // namespace Moves

}  // namespace Orvessa::Keepwright::Content::Models::Figures
