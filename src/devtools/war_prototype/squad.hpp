// One squad of the war's prototype, without its looks.
#pragma once

#include <string>

#include "data/kinds.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// It walks along a straight leg, from `a` to `b`. Places are in metres on the map.
struct Squad {
    static constexpr int kMostFigures = 6;

    /// Works out its strength from its troops. It is at full health after that.
    void Stats();
    /// How many of its figures stand: at least one while any health is left.
    int Alive() const;
    float Health() const { return Clamp01(hp / std::max(maxHp, 1.0f)); }
    /// Starts on the straight way to a place.
    void Order(Vec3 from, Vec3 to);

    int team = 0;       ///< 0 is the player's side
    bool mine = false;  ///< the player commands it

    std::string kind;   ///< of its figures
    std::string label;  ///< the troop's name
    Data::UnitID uid{};
    int count = Squad::kMostFigures;  ///< troops
    int level = 1;
    int shown = kMostFigures;  ///< figures at full strength
    int hosing = 1;            ///< army slots that one troop takes
    int slots = 0;             ///< and all of them

    Vec3 at{0};
    Vec3 facing = kForward;  ///< level
    Vec3 a{0};
    Vec3 b{0};
    float s = 0;   ///< the share of the leg that is done
    float sp = 0;  ///< the share done in a second
    bool hold = false;

    float hp = 0;
    float maxHp = 0;
    float dps = 0;  ///< damage a second
    Squad* foe = nullptr;
    bool dead = false;
    float deadT = 0;  ///< seconds until it comes back
};

}  // namespace Orvessa::Keepwright
