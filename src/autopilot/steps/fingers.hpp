// Steps that work the combat HUD with simulated fingers, each known by its id. Points are screen
// pixels from the bottom left.
#pragma once

#include "autopilot/steps/battle_probes.hpp"
#include "engine/math/vectors.hpp"
#include "engine/scene/steps.hpp"

namespace Orvessa::Keepwright {

/// It stays where it was last put, and has to outlive its steps.
class Finger {
public:
    explicit Finger(int id) : id_(id) {}

    // Both wait until the HUD has seen it.
    Steps Press(Vec2 point) const;
    Steps Release(Vec2 point) const;

    // These do not wait: give the HUD a frame before the next.
    void Put(Vec2 point) const;
    void MoveTo(Vec2 point) const;
    void Lift(Vec2 point) const;
    Steps HoldAt(Vec2 point, float seconds) const;
    /// Eased at both ends.
    Steps Slide(Vec2 from, Vec2 to, float seconds) const;

private:
    int id_;
};

/// The quickest tap that counts.
Steps McTap(int id, Vec2 point);
/// One of a person's length.
Steps TapAt(int id, Vec2 point);
/// Slides for `seconds`, then rests at `to` for `hold` before it lifts; both in game time.
Steps DragAt(int id, Vec2 from, Vec2 to, float seconds, float hold);

struct AimedDrag {
    Vec2 direction{1, 0.3f};  ///< on the screen, of any length
    float reach = 0;          ///< a share of the longest drag
};

/// The one that aims at a building of the battle, however far that is.
AimedDrag DragTowards(int building);
/// Where the finger ends on the screen.
Vec2 EndOf(const AimedDrag& drag, Vec2 button);

/// The building nearest to the hero, or with `farther` the second nearest if there is one; walls
/// and the building `exclude` apart. -1 when there is none, or no hero.
int PaPick(const Battle& battle, int exclude, bool farther);
int PaPick(int exclude = -1, bool farther = false);

/// The nearest too, but rather a guard that is near.
int MxNearestAlive(const Battle& battle);

/// What a straight skill strikes in one direction.
struct StraightAim {
    Vec2 direction{1, 0};
    int bestN = 0;            ///< buildings
    bool hitsMaster = false;  ///< one of them is a hero
};

using AimScore = int (*)(const StraightAim&);
inline int CountBuildings(const StraightAim& aim) {
    return aim.bestN;
}

/// The direction with the highest score, of 72 around the hero; of equals the first. To the right
/// when none scores above 0.
StraightAim McBestDir(const Battle& battle, const Data::ZarnHeroSlot& skill,
                      AimScore score = CountBuildings);
StraightAim McBestDir(const Data::ZarnHeroSlot& skill, AimScore score = CountBuildings);

}  // namespace Orvessa::Keepwright
