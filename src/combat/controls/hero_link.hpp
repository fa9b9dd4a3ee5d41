// What the controls' logic needs of the world: a clock, a way out for commands, and the battle.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/battle_report.hpp"
#include "engine/math/vectors.hpp"
#include "sim/battle.hpp"
#include "sim/state/unit.hpp"

namespace Orvessa::Keepwright::Combat {

// ---- The hero's skill slots, and what a button says of each

enum class BtnState { EMPTY, READY, COOLDOWN, NO_RESOURCE, INVALID_TARGET, DISABLED };

struct SlotStatus {
    BtnState state = BtnState::EMPTY;
    std::string_view tag{};  ///< why it cannot be cast; shown in place of its name
    float cooldownLeft = 0;
};

/// Null for an empty slot, and for any other number.
const Data::ZarnHeroSlot* SlotOf(const Sim::Unit& hero, int slot);
inline bool Aimable(const Data::ZarnHeroSlot& skill) {
    return Data::ZarnTarget::NeedsAim(skill.targetMode);
}

/// The first two words, unless they would end on a link such as "of".
std::string ShortName(std::string_view name);

// Any number may be given. An unknown one has an empty name.
std::string_view TargetModeName(int mode);
std::string_view RejectName(int code);
std::string_view RejectText(int code);

/// What the touch controls note down in one battle, for the autopilot's reports.
struct TouchRecord {
    std::string lastIntent{};  ///< what the player last meant to do, in words

    int mobAttacks = 0;
    int mobAttackNoTarget = 0;
    int mobAttackBlockedB = 0;  ///< presses that had to wait for the joystick
    int mobAtkQueued = 0;
    int mobHoldRetargets = 0;
    int mobUnreachable = 0;
    int mobLocks = 0;
    int mobCycles = 0;
    int mobOverrides = 0;  ///< automatic mode was interrupted,
    int mobResumes = 0;    ///< and came back
    int mobTouchLost = 0;
    int mobSk24MoveLocks = 0;
    int mobBuffered = 0;
    int mobBufferFired = 0;
    int mobBufferExpired = 0;
    int mobCastRetry = 0;
    int mobCastRetrySent = 0;

    // Frames in all, and those in which a control hid the hero or the locked target.
    int occFrames = 0;
    int occHeroFrames = 0;
    int occLockFrames = 0;

    // Milliseconds from a press to the first step, to the first swing, and to the attack order.
    std::vector<float> latMoveVisible{};
    std::vector<float> latAtkSwing{};
    std::vector<float> latAtkSend{};
};

/// The HUD's one line of advice. A new message replaces the old at once.
struct MessageLine {
    static constexpr float kSeconds = 1.8f;

    std::string text{};
    bool bad = false;
    float msgT = 0;  ///< seconds left
};

/// What the hero's 3D figure is doing. Without one, nothing ever changes here.
struct FigureActivity {
    int MxStarts = 0;    ///< swings begun so far,
    int MxContacts = 0;  ///< and landed
    bool MxSwinging = false;
    bool Sk24Active = false;      ///< the charged crescent plays,
    bool Sk24MoveLocked = false;  ///< and still roots the hero
};

struct HeroLink {
    std::function<float()> now;  ///< game time
    /// Gives the command's sequence number, or -1 when it was dropped.
    std::function<int(const Data::ZarnCmd&)> send;
    std::function<FigureActivity()> motion = [] { return FigureActivity{}; };
    /// The slot has a skill at home, which an unarmed hero cannot bring.
    std::function<bool(int slot)> lacksWeapon = [](int /*slot*/) { return false; };
    bool isTouch = false;  ///< the touch layout and its rules are in use
    std::shared_ptr<Battle> sim{};
    MessageLine message{};
    TouchRecord record{};

    /// Dead or alive; null before it is deployed. Valid until the next step.
    const Sim::Unit* Hero() const {
        const int index = sim ? sim->ZarnHeroIndex() : -1;
        return index >= 0 ? &sim->_units[index] : nullptr;
    }
    float MillisecondsSince(float time) const { return (now() - time) * 1000; }
    void Msg(std::string text, bool bad = false) {
        message = {.text = std::move(text), .bad = bad, .msgT = MessageLine::kSeconds};
    }
};

inline constexpr bool kBad = true;

inline Vec2 ToVec(Sim::BattleVector2 point) {
    return {point.x, point.y};
}

/// A command carries a point in hundredths of a cell.
inline void SetGroundPoint(Data::ZarnCmd& command, Vec2 point) {
    command.gx = RoundToInt(point.x * 100.0f);
    command.gy = RoundToInt(point.y * 100.0f);
}

/// It carries a unit direction in thousandths.
inline void SetDirection(Data::ZarnCmd& command, Vec2 direction) {
    command.dx = RoundToInt(direction.x * 1000.0f);
    command.dy = RoundToInt(direction.y * 1000.0f);
}

}  // namespace Orvessa::Keepwright::Combat
