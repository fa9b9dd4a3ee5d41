// The orders that the player gives by pointing, the count of decisions, and the latency log.
#pragma once

#include <memory>
#include <string>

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

    static void MoveTo(Vec2 battlePos);
    /// A count of 0 strikes until it falls.
    static void Attack(int building, int count);

    static void Note();
    static void NoteSkill();
    static void Lat(std::string_view stage, int seq, int type, int frame = -1);

    static Decisions decisions;
    /// Lines of "stage,seq,type,frame,time,utc". Outside a scripted phase only the latest are kept.
    static inline std::string LatLog;

private:
    static void KeepCrescentManual(const Battle& sim, const Sim::Unit& hero);

    static inline std::weak_ptr<Battle> simRef_;
    static inline bool sk24Done_ = false;
    static inline int orderFrame_ = -1;  ///< of the last attack order
};

}  // namespace Orvessa::Keepwright
