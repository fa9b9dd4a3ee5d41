// Everyone who lives in one town, and what they share.
#pragma once

#include "core/random.hpp"
#include "home/villagers/civ.hpp"

namespace Orvessa::Keepwright {

class TestDrive;
class ZARN_ActionWorld;

/// A living attacker.
struct Enemy {
    Vec2 pos;
    std::string name{};
};

/// Something to be heard at a place in the town.
struct CitySound {
    std::string_view name;
    Vec2 cell;
    float volume = 1;
    bool isDoor = false;  ///< as loud wherever it is, and among the noises of combat
};

/// It needs no scene: figures are shown from it, and tests run it as it is.
struct Crowd {
    /// Every town has the same luck each time that it is built.
    static constexpr std::uint64_t kSeed = 20261006;

    /// The enemy is close, or has been.
    bool Danger() const {
        return Level == Alert::ENEMY_NEAR || Level == Alert::EVACUATE || Level == Alert::SHELTERED;
    }
    /// The nearest enemy's place; one cell toward -y when there is none.
    Vec2 ThreatDir(Vec2 from) const;

    /// Sends someone off into a state. Whatever they were doing in passing ends.
    void Go(Civ& civ, St state, Vec2 destination) const;
    /// One step through a building's door. True once they are in, and at once where none moves.
    bool Enter(Civ& civ, const SitePtr& building);

    TownMap town{};
    std::vector<Civ> civs{};
    std::vector<Enemy> enemies{};
    Alert Level = Alert::SAFE;
    float LevelSince = 0;
    float now = 0;                    ///< game time
    float step = 0;                   ///< how long the running step lasts
    float battleT0 = 0;               ///< when the town was built
    std::vector<CitySound> sounds{};  ///< of this step
    Random random{kSeed};

    std::shared_ptr<ZARN_ActionWorld> doors{};  ///< null unless doors and gates move
    std::shared_ptr<TestDrive> test{};          ///< null unless one is wanted
};

}  // namespace Orvessa::Keepwright
