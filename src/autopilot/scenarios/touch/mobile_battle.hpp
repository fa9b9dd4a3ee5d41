#pragma once

#include "autopilot/scenarios/touch/touch_trial.hpp"

namespace Orvessa::Keepwright {

// ---- The joystick

/// It takes the hero over at once, and gives it back after a while.
Steps JoyOverride(TouchTrial& trial);
/// The hero runs where the stick points, and not at all in the dead zone.
Steps JoyMove(TouchTrial& trial);

// ---- The attack and target buttons

/// A tap locks an enemy, and the button goes on to others.
Steps SelectTarget(TouchTrial& trial);
Steps AttackOnce(TouchTrial& trial);
/// It goes on from one building to the next.
Steps HoldAttack(TouchTrial& trial);

// ---- The skill buttons

/// Hold, aim and release: one cast.
Steps AimCrescent(TouchTrial& trial);
/// Released on the cancel button, it casts nothing.
Steps CancelCrescent(TouchTrial& trial);
/// Aimed with one thumb while the other keeps the hero running.
Steps AimOnTheRun(TouchTrial& trial);
Steps CancelOnTheRun(TouchTrial& trial);
/// In automatic mode.
Steps AimUnderAutomatic(TouchTrial& trial);

// ---- Attacks on the run

/// The attack goes before the joystick, which has the hero again afterwards.
Steps MoveAttack(TouchTrial& trial);
/// Thrice: stop, swing without a slide, land, and run on.
Steps MoveAttackCycle(TouchTrial& trial);

// ---- Who has the hero

/// Between the player and automatic mode.
Steps HandOff(TouchTrial& trial);
/// Fingers that vanish without a release.
Steps TouchLoss(TouchTrial& trial);
/// Four seconds of hammering on everything.
Steps Spam(TouchTrial& trial);
/// Free play, which is not judged.
Steps FullEncounter(TouchTrial& trial);

}  // namespace Orvessa::Keepwright
