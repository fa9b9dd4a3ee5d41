#pragma once

#include "autopilot/steps/presentation_film.hpp"
#include "data/army.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// What every part is given. It outlives them all.
struct AgencyScript {
    Autopilot& run;
    PresentationFilm& film;
    Vec2 deployPoint{0};
    int crescentSlot = -1;          ///< -1 without the skill,
    Data::ZarnHeroSlot crescent{};  ///< which is this
};

/// What the hero is after. Without one, the buildings are -2.
struct HeroMind {
    int target = -2;
    int intent = -2;  ///< the building that the player has sent it to
    bool hasGoal = false;
    bool manual = false;

    static HeroMind Now();
};

/// Waits while the building stands and the hero is there.
Wait UntilFallen(int building, float longest);

/// Away from the target that it has chosen itself.
Steps MoveAway(const AgencyScript& script);
/// To one building, and from there to another.
Steps AttackAndChange(const AgencyScript& script);
/// The crescent is held back until it strikes the most, and is not cast meanwhile.
Steps HoldCrescent(const AgencyScript& script);
/// Back to where it was deployed.
Steps Retreat(const AgencyScript& script);
/// Under manual control, it stands still once its target has fallen.
Steps AttackToDeath(const AgencyScript& script);
/// Automatic mode takes over, and a new order takes the hero back.
Steps HandOverAndRegain(const AgencyScript& script);

}  // namespace Orvessa::Keepwright
