// Everyone who lives in one town, and what they share.
#pragma once

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/random.hpp"
#include "data/enumeration.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/assets/model.hpp"
#include "home/villagers/town_map.hpp"

namespace Orvessa::Keepwright {

class TestDrive;
class ZARN_ActionWorld;

// ---- The bodies that the people of the town share

/// A body's clips, which are also the inputs of a figure's mixer.
enum CivClip : int {
    C_IDLE,
    C_WALK,
    C_RUN,
    C_CARRY,
    C_WORK,
    C_PICK,
    C_DROP,
    C_TALK,
    C_SCARED,
    NCLIP
};

/// The model of one kind of body, and all that goes with it. Shared, so never change any of it.
struct Body {
    /// The body of a key such as "MALE" or "NPC_SOLDIER": loaded on first use, and kept. `src` is
    /// null when the content lacks it.
    static std::shared_ptr<const Body> Load(const std::string& key);

    /// The clip of a trade or pastime, such as "DIG"; null for a body that does not know it.
    Ref<AnimationClip> Knows(const std::string& key) const;
    /// The clip of a trade; failing that, the body's usual work.
    Ref<AnimationClip> Work(const std::string& key) const;

    Ref<Model> src{};
    std::array<Ref<AnimationClip>, NCLIP> clips{};  ///< any may be missing
    std::map<std::string, Ref<AnimationClip>> work{};
    // The ground that one cycle covers, in the model's own units.
    float strideWalk = 1.3f;
    float strideRun = 2.4f;
    float strideCarry = 1.1f;
    float height = 1.7f;  ///< what the model is taken to measure
    Ref<Material> mat{};
    Ref<Material> wpn{};  ///< for what a soldier's model holds
};

// ---- What is known of everyone who lives in the 3D town. Places are in cells and times in
// seconds.

/// What someone is about.
ENUMERATION(St, HOME, TRAVEL_TO_WORK, WORK, PICKUP, CARRY, DELIVER, SOCIAL_IDLE, RETURN_HOME, ALERT,
            FLEE, SHELTERED, RETURN_TO_ROUTINE);

/// How much danger the town is in.
ENUMERATION(Alert, SAFE, SUSPICIOUS, ENEMY_NEAR, EVACUATE, SHELTERED, SAFE_RETURN);

/// Something done in passing, with a clip of its own in the place of the work.
enum class LifeMode { None, Meal, Wiping, Sparring };

/// How a guard stands to the town's danger.
enum class Watch {
    Peaceful,  ///< patrols
    Called,    ///< hurries to the post
    Holding,   ///< stays at the post until the danger is over
};

/// What the figure should show once.
struct CivCues {
    int sweatDrops = 0;
    bool dust = false;
};

/// Where someone's hands belong while they work a door.
struct HandReach {
    Vec2 point{0.0f};
    float height = 0;  ///< metres above the ground
    float weight = 0;  ///< 0..1, against what the clip does with them
    bool bothHands = false;
};

struct Civ {
    bool Is(std::string_view other) const { return kind == other; }
    bool Arrived() const { return pi >= Count(path); }
    bool IsGuard() const { return kind == "GUARD" || kind == "ARCHER" || kind == "SPARRER"; }
    /// Turns toward a point.
    void FaceTo(Vec2 point);
    /// Puts a clip in the place of the work; nothing without one.
    void SwapWork(const Ref<AnimationClip>& clip);

    int id = 0;          ///< from 0 for villagers, 100 for guards and archers, 200 for sparrers
    std::string kind{};  ///< "WORKER", "FARMER", "BLACKSMITH", "PORTER", "VILLAGER", "GUARD"...
    std::string bodyKey{};
    float stature = 1;  ///< against others of the kind
    std::shared_ptr<const Body> body{};

    // Each may be null but the home.
    SitePtr home{};
    SitePtr work{};
    SitePtr deliver{};
    SitePtr shelter{};
    Vec2 workSpot{0.0f};  ///< a sparrer's

    // ---- Walking

    Vec2 pos{0.0f};
    Vec2 lastPos{0.0f};  ///< before this step
    std::vector<Vec2> path{};
    int pi = 0;             ///< the next point of the path
    float speedMul = 1;     ///< a pace of one's own
    float lane = 0;         ///< keeps to one side of the others
    float yaw = 0;          ///< see `HeadingOf`
    float walkDist = 0;     ///< metres
    bool hidden = false;    ///< inside a building
    bool awInside = false;  ///< and at home, behind a door that moves
    float height = 0;       ///< metres above the ground, on a threshold
    std::optional<HandReach> reach{};

    // ---- What they do

    St st = St::HOME;
    St resume = St::TRAVEL_TO_WORK;  ///< after an alert
    float t = 0;                     ///< since the state began
    float dur = 0;                   ///< how long it lasts; 0 where that has yet to begin
    int loops = 0;                   ///< work stints, deliveries and patrols done
    bool carrying = false;
    int hammerT = -1;  ///< the forge's blow that was heard last
    Watch watch = Watch::Peaceful;

    // ---- Danger. These times are the town's.

    int slot = 0;                     ///< the place in the queue before the shelter
    std::optional<float> returnAt{};  ///< when to leave the shelter
    float scaredUntil = 0;            ///< looks at the enemy until then
    std::optional<Int2> rallyCell{};  ///< where those without a shelter run to
    std::optional<float> deadT{};     ///< when they fell

    // ---- What they show

    CivClip act = C_IDLE;  ///< while standing
    float actT = 0;
    Ref<AnimationClip> workClip{};
    Ref<AnimationClip> baseWork{};  ///< that of the trade
    LifeMode lifeMode = LifeMode::None;
    float lifeUntil = 0;
    float dustT = 0;   ///< when work raises dust next,
    float sweatT = 0;  ///< and sweat drops fall
    CivCues cues{};
};

/// A living attacker.
struct Enemy {
    Vec2 pos;
    Data::UnitID kind{};
};

/// Something to be heard at a place in the town.
struct CitySound {
    std::string_view name;
    Vec2 cell;
    float volume = 1;
    bool isDoor = false;  ///< as loud wherever it is, and among the noises of combat
};

/// The people of one town, their enemies and their alarm. It needs no scene: figures are shown from
/// it, and tests run it as it is.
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
