// All squads of the war's prototype: how they march, fight, fall and come back. It knows no scene.
#pragma once

#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "core/random.hpp"
#include "data/kinds.hpp"
#include "engine/math/vectors.hpp"
#include "sim/war_map/war_field.hpp"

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
    float ph = 0;       ///< seconds that its blows are ahead, so that squads don't strike in step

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

class SquadFight {
public:
    static constexpr float ENGAGE = 9;     ///< metres at which two squads begin to fight
    static constexpr int MAX_MINE = 8;     ///< squads of the player
    static constexpr float kTapReach = 7;  ///< metres from a tap to the enemy that is meant

    /// `field` must outlive it.
    explicit SquadFight(const WarField& field) : field_(field) {}

    /// One that roams the roads.
    Squad& AddRoaming(Squad squad, Random& random);
    /// One of the player's, which lines up at the village's gate. Null when there are too many.
    Squad* AddMine(Squad squad);

    /// Every squad in turn fights and walks.
    void Step(float seconds);

    /// Sends the selected squad after the enemy nearest to a place; false when there is none.
    bool TapEnemy(Vec3 place);
    void OrderSelected(Vec3 place);
    /// Sends an enemy against the selected squad, and gives the place where to watch it.
    Vec3 StageFight();
    /// On its way there, that enemy has met somebody: maybe an ally's squad.
    bool HasStagedFight() const { return stagedFight_; }

    /// Where the player's squads gather.
    Vec3 Gate() const;
    const WarPoint& Home() const { return field_.terrain.Plots.front(); }

    std::deque<Squad> squads;  ///< none is ever removed
    std::vector<Squad*> mine;  ///< the player's that live, oldest first
    Squad* sel = nullptr;

private:
    void Fight(Squad& squad, float seconds);
    Squad* NearestEnemy(int team, Vec3 place, float reach);
    void Kill(Squad& squad);
    void NewLeg(Squad& squad, Random& random) const;
    void Respawn(Squad& squad);
    void Walk(Squad& squad, float seconds);
    void Stand(Squad& squad) const;

    const WarField& field_;
    Random random_{5};
    Squad* chase_ = nullptr;  ///< the player's squad that follows an enemy
    Squad* chased_ = nullptr;
    Squad* staged_ = nullptr;  ///< the enemy of `StageFight`
    bool stagedFight_ = false;
};

}  // namespace Orvessa::Keepwright
