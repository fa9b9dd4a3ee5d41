// The models of skill effects. Each function gives the file of one.
#pragma once

#include "content/generator/kit/output.hpp"

namespace Orvessa::Keepwright::Content {

// ---- Đường Môn

/// Its head lies at -z.
Bytes Spider();
/// Three rings of slim petals, closed at first.
Bytes PoisonLotus();

// ---- Ngũ Độc

/// It rises from the origin, and its palm faces -z.
Bytes DemonArm();
/// It sits on the ground, and looks along +z.
Bytes Toad();

// ---- Minh Giáo

/// A plaque with a flame on it, which faces +z.
Bytes FireToken();
/// Its handle runs up to the head: a drum of jade between studded rims of bronze.
Bytes WarHammer();
/// Its open mouth points along +z.
Bytes JadeSerpent();

// ---- Flying swords, and the great hand that points

Bytes QiSword();  ///< points up
// These point down.
Bytes StraightSword();
Bytes BroadSword();
Bytes JadeSword();
Bytes WingedSword();

/// A fist with its first finger stretched out along +z, the back of the hand up.
Bytes PointingHand();

// ---- Apparitions

/// She swings a sword, and looks along +z.
Bytes IceFairy();
/// She looks along +x, and sprinkles water with a branch in her right hand.
Bytes GoddessOfMercy();

// ---- What comes down on the enemies of the sects of fire and of the hammer

Bytes Meteor();
/// It stands on its mouth, and is taller than it is wide.
Bytes GreatBell();
/// Its point is up.
Bytes FireSpear();
/// Its handle runs up to the head.
Bytes DrumHammer();

// ---- What the sect of monks calls up, all in gold

/// Of glass, with golden bands. It stands on its mouth.
Bytes GlassBell();
/// Its blade runs up, and widens towards the tip.
Bytes GoldenSaber();
Bytes GoldenStaff();
/// Its face lies along -y, and its crown along +z.
Bytes LionHead();
/// Its fingers point up, and it faces +z.
Bytes GiantHand();
/// He stands, and looks along +z.
Bytes Arhat();
/// The arhat with bones: he leaps ahead, and lands with both fists.
Bytes LeapingArhat();

// ---- For every sect

/// The full model, and a simpler one for crowds of them. Both have bones, and a clip of flight.
void WriteDragons(Output& output);

}  // namespace Orvessa::Keepwright::Content
