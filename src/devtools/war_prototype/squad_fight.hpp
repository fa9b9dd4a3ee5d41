// All squads of the war's prototype: how they march, fight, fall and come back. It knows no scene.
#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "core/random.hpp"
#include "devtools/war_prototype/squad.hpp"
#include "sim/war_map/war_field.hpp"

namespace Orvessa::Keepwright {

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
    Vec3 stagedAt_{0};         ///< where it is sent to
    bool stagedFight_ = false;
};

}  // namespace Orvessa::Keepwright
