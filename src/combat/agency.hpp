// The orders that the player gives by pointing, the count of decisions, and the latency log.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "core/signal.hpp"
#include "engine/math/vectors.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright {

class ZARN_Agency {
public:
    /// Of one battle. Times are game time, -1 for none.
    struct Decisions {
        int PlayerCmds = 0;
        int ManualMoves = 0;
        int ManualTargets = 0;
        int ManualSkillCasts = 0;
        int Sk24AutoOff = 0;
        float FirstDecision = -1;
        float LastDecision = -1;
        float LongestGap = 0;
    };

    static bool On();
    /// False while a scripted phase plays in place of the player.
    static bool InputIsReal();

    /// Every frame in which the HUD shows. A right click walks or attacks, unless it ends an aim.
    static void Tick(const std::shared_ptr<Battle>& sim, const Sim::Unit& hero, bool realInput,
                     bool aiming);
    static void Reset();
    /// The charged crescent waits for the player's aim. Called before the step that puts the hero
    /// on the field, for he may cast in it.
    static void KeepCrescentManual(const std::shared_ptr<Battle>& sim, const Data::Unit& hero);

    static void MoveTo(Vec2 battlePos);
    /// A count of 0 strikes until it falls. A wall out of reach is walked to first.
    static void Attack(int building, int count);

    /// Whether the hero can show the last attack order by now: the step that it came with has run.
    static bool HasOrderArrived(const Battle& sim) { return sim.frameCount > orderFrame_; }

    /// Raised when the player sends the hero to a point.
    static inline Signal<> walkOrdered;
    /// Raised when the hero has stopped short of the wall that it was to attack.
    static inline Signal<int> stoppedShortOf;

    static void Note();
    static void NoteSkill();
    static void Lat(std::string_view stage, int seq, int type, int frame = -1);

    static Decisions decisions;
    /// Lines of "stage,seq,type,frame,time,utc". Outside a scripted phase only the latest are kept.
    static inline std::string LatLog;

private:
    /// The walk to a wall. The simulation finds no way to one, so that an attack from afar would
    /// only stop the hero.
    struct Approach {
        Data::ZarnCmd walk;
        int wall = -1;
        int count = 0;
        bool wasAutomatic = false;
    };

    /// Starts the counters of a new battle.
    static void Follow(const std::shared_ptr<Battle>& sim);
    static void WalkTo(const Battle& sim, const Sim::Unit& hero, int wall, int count);
    static void Strike(int building, int count);
    static void NoteOrder(const Battle& sim);
    /// Strikes once the wall is in reach. Any other order that the hero follows meanwhile ends it.
    static void FollowApproach(const Battle& sim, const Sim::Unit& hero);
    /// Without a strike: a hero who fought by itself before does so again.
    static void EndApproach();

    static inline std::weak_ptr<Battle> simRef_;
    static inline std::optional<Approach> approach_;
    static inline int orderFrame_ = -1;  ///< the last attack order leaves after that frame
};

namespace Combat {

/// Tells the player how a hero who waits for orders fights by itself again: once in a battle, since
/// an order by pointing leaves him under manual control and idle once it is carried out, and
/// whenever he is losing his health meanwhile.
class IdleReminder {
public:
    /// Every frame of a battle, with whether the hero will fight by itself soon anyway.
    void Tick(const Sim::Unit& hero, bool isBorrowed);

private:
    /// Begins anew with each reminder.
    struct Wait {
        float since = 0;  ///< game time
        float health = 0;
    };

    std::optional<Wait> wait_;
    bool hasTold_ = false;
};

}  // namespace Combat

/// A log line and a count for each thing that the player means to do.
class ZARN_PlayerIntent {
public:
    enum class Source { MOBILE_TOUCH, PC_DEV_HARNESS, AUTOPILOT_TEST };

    static void Log(std::string_view intent, Source source, std::string_view detail);

    /// Only every twentieth is logged.
    static void Move(Vec2 direction, Source source);
    static void Target(int building, Source source);
    /// Also gives the order.
    static void Attack(int building, Source source, int count);
    static void Skill(int slot, Source source);
    static void Cancel(Source source);
    static void AutoMode(bool on, Source source, std::string_view why);

    static inline int Moves = 0;
    static inline int Targets = 0;
    static inline int Attacks = 0;
    static inline int Skills = 0;
    static inline int Cancels = 0;
    static inline int AutoModes = 0;
};

/// The source of all that the HUD gives.
inline constexpr auto kByTouch = ZARN_PlayerIntent::Source::MOBILE_TOUCH;

}  // namespace Orvessa::Keepwright
