// What the controls' logic needs of the world: a clock, a way out for commands, and the battle.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "combat/touch/touch_record.hpp"
#include "data/hero_command.hpp"
#include "engine/math/vectors.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Combat {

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
