/*
 * Advances a mover by one tick from a stick and buttons. `Step` runs the timers and items, then
 * lets a running dash or lock use up the tick; otherwise it tries a dash, a skill, an attack and
 * walking, in that order, and returns what was started. Dashing and walking both end in `Move`,
 * which slides along a grid or, without one, is pushed out of the rocks. The remaining functions
 * judge reach, convert facings and build the input that `Step` reads.
 */
#include "sim/rooms/mp_core.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::ZarnMpCore {
namespace {

constexpr float kStickFull = 127.0f;
/// Squared lengths of the stick: below the first it does not walk, above the second it aims.
constexpr float kDeadZone = 0.0004f;
// As a length this is 0.2, so 26 of 127 on one axis aims and 25 does not. The dead zone ends at
// 0.02, between 2 and 3.
constexpr float kAims = 0.04f;

/// Whatever is no slot counts as the last one.
int Mover::* CooldownOf(int slot) {
    constexpr std::array kCooldowns = {&Mover::sk0, &Mover::sk1, &Mover::sk2, &Mover::sk3};
    return InRange(slot, kCooldowns) ? kCooldowns[slot] : kCooldowns.back();
}

void CountDown(int& ticks) {
    if (ticks >= 1) {
        --ticks;
    }
}

/// A potion that cannot be drunk still lets a scroll of the same press through.
void UseItems(Mover& mover, std::uint8_t buttons) {
    // The scroll waits until the last one has run out, so no running time is overwritten.
    if ((buttons & Button::kPotion) != 0 && mover.pot >= 1 && mover.potCd == 0) {
        --mover.pot;
        mover.potCd = POT_CD;
    } else if ((buttons & Button::kScroll) != 0 && mover.scr >= 1 && mover.spd == 0) {
        --mover.scr;
        mover.spd = SPD_T;
    }
}

void CoolDown(Mover& mover) {
    CountDown(mover.atkCd);
    CountDown(mover.sk0);
    CountDown(mover.sk1);
    CountDown(mover.sk2);
    CountDown(mover.sk3);
    CountDown(mover.dashCd);
}

void Face(Mover& mover, MpPoint direction) {
    mover.fx = direction.x;
    mover.fz = direction.z;
}

void FaceStick(Mover& mover, MpPoint stick) {
    // A stick near its centre leaves the facing alone, so a dash or skill goes where the mover
    // already looks.
    if (stick.SquaredLength() > kAims) {
        Face(mover, stick / stick.Length());
    }
}

void DashOn(Mover& mover, const ZarnMpGrid* grid) {
    Move(mover, {mover.fx, mover.fz}, DASH_STEP, grid);
}

bool StartDash(Mover& mover, std::uint8_t buttons, MpPoint stick, const ZarnMpGrid* grid) {
    if ((buttons & Button::kDash) == 0 || mover.dashCd > 0 || mover.carry) {
        return false;
    }
    FaceStick(mover, stick);
    mover.dashCd = DASH_CD;
    // One less, because the first step is made right below; the later ones follow in `Step`,
    // whatever the stick does.
    mover.dashT = DASH_T - 1;
    DashOn(mover, grid);
    return true;
}

/// Starts the first skill that was pressed and is ready.
int Cast(Mover& mover, std::uint8_t buttons, MpPoint stick) {
    for (int slot = 0; slot < kSlots; ++slot) {
        // The lowest ready slot wins. Other skills pressed in the same tick are not started and
        // keep their cooldowns.
        if ((buttons & Button::Skill(slot)) != 0 && Cd(mover, slot) < 1 && !mover.carry) {
            FaceStick(mover, stick);
            SetCd(mover, slot, SK_CD[slot]);
            mover.lck = SK_LOCK[slot];
            return Fired::Skill(slot);
        }
    }
    return Fired::kNothing;
}

void Walk(Mover& mover, MpPoint stick, const ZarnMpGrid* grid) {
    const float squared = stick.SquaredLength();
    if (squared < kDeadZone) {
        return;
    }
    // A full diagonal has length 1.414 and is cut to 1, or it would walk faster. Shorter sticks
    // are kept and walk slower in proportion.
    if (squared > 1.0f) {
        stick = stick / std::sqrt(squared);
    }
    const float length = stick.Length();
    // Lengths from 0.02 to 0.05 move without turning.
    if (length > 0.05f) {
        Face(mover, stick / length);
    }
    const float speed = (mover.carry ? SPEED * CARRY_MUL : SPEED) *
                        (mover.spd > 0 ? SPD_MUL : 1.0f) * (mover.slw > 0 ? SLOW_MUL : 1.0f);
    Move(mover, stick, speed * DT, grid);
}

/// Out of a corner: turned by up to 90 degrees either way, with shorter steps.
std::optional<MpPoint> SidleFrom(MpPoint from, MpPoint way, float length, int team,
                                 const ZarnMpGrid& grid) {
    constexpr float kTurn = 0.5235988f;  // 30 degrees
    for (int turns = 1; turns <= 3; ++turns) {
        const float cosine = std::cos(static_cast<float>(turns) * kTurn);
        const float sine = std::sin(static_cast<float>(turns) * kTurn);
        // The turns of 30, 60 and 90 degrees give 0.866, 0.5 and 0.35 of the length; without the
        // floor, the last would hardly move.
        const float step = std::max(0.35f, cosine) * length;
        // The first free place is taken, so for a way along +x the side towards +z is preferred.
        for (const float side : {1.0f, -1.0f}) {
            const MpPoint turned = {cosine * way.x - side * sine * way.z,
                                    cosine * way.z + side * sine * way.x};
            if (const MpPoint next = from + turned * step; !grid.Hit(next, team)) {
                return next;
            }
        }
    }
    return std::nullopt;
}

MpPoint SlideOnGrid(MpPoint from, MpPoint way, float length, int team, const ZarnMpGrid& grid) {
    const MpPoint next = from + way * length;
    if (!grid.Hit(next, team)) {
        return next;
    }
    // Each keeps one axis of the step, which is what makes a mover glide along a wall instead of
    // sticking to it.
    const MpPoint alongX = {next.x, from.z};
    const MpPoint alongZ = {from.x, next.z};
    const bool xIsBlocked = grid.Hit(alongX, team);
    const bool zIsBlocked = grid.Hit(alongZ, team);
    if (xIsBlocked && zIsBlocked) {
        // If every turn is blocked as well, the mover stays where it is.
        return SidleFrom(from, way, length, team, grid).value_or(from);
    }
    // Equal flags can only mean that both are free here and just the corner is hit. The longer
    // part of the way then wins: (0.6, 0.8) goes along z. Otherwise the free axis is taken.
    const bool goesAlongX =
        xIsBlocked == zIsBlocked ? std::abs(way.x) >= std::abs(way.z) : zIsBlocked;
    return goesAlongX ? alongX : alongZ;
}

bool IsOnLine(MpPoint from, int degrees, MpPoint foe) {
    constexpr float kBehind = 0.4f;
    constexpr float kHalfWidth = SK_LINE_W / 2 + R_HERO;
    const MpPoint way = DirectionOf(degrees);
    const MpPoint toFoe = foe - from;
    // Facing 0 degrees is (0, 1), so a foe at (0.5, 3) from the caster is 3 ahead and 0.5 aside.
    const float ahead = Dot(toFoe, way);
    const float aside = (toFoe - way * ahead).Length();
    return ahead >= -kBehind && ahead <= SK_R[1] && aside <= kHalfWidth;
}

}  // namespace

int Cd(const Mover& mover, int slot) {
    return mover.*CooldownOf(slot);
}

void SetCd(Mover& mover, int slot, int ticks) {
    mover.*CooldownOf(slot) = ticks;
}

int Step(Mover& mover, Input input, const ZarnMpGrid* grid) {
    // Counted before the items are used, so a potion can be drunk in the very tick its wait ends,
    // and a new wait starts at full length.
    CountDown(mover.potCd);
    CountDown(mover.spd);
    CountDown(mover.slw);
    UseItems(mover, input.btn);
    // Stands before the returns below, so cooldowns run on during a dash or a lock, as the use of
    // items does.
    CoolDown(mover);
    // With no facing at all, a dash would go nowhere.
    if (mover.fx == 0.0f && mover.fz == 0.0f) {
        mover.fx = 1.0f;
    }
    if (mover.dashT >= 1) {
        --mover.dashT;
        DashOn(mover, grid);
        return Fired::kNothing;
    }
    // The tick that brings the lock to 0 is still lost, so a lock of 3 costs the three ticks after
    // the one that set it.
    if (mover.lck >= 1) {
        --mover.lck;
        return Fired::kNothing;
    }

    const MpPoint stick = {static_cast<float>(input.dx) / kStickFull,
                           static_cast<float>(input.dz) / kStickFull};
    if (StartDash(mover, input.btn, stick, grid)) {
        return Fired::kDash;
    }
    if (const int skill = Cast(mover, input.btn, stick); skill != Fired::kNothing) {
        return skill;
    }
    // Unlike a skill, an attack does not turn the mover to the stick.
    if ((input.btn & Button::kAttack) != 0 && mover.atkCd == 0) {
        mover.lck = ATK_LOCK;
        mover.atkCd = ATK_CD;
        return Fired::kAttack;
    }
    Walk(mover, stick, grid);
    return Fired::kNothing;
}

void Move(Mover& mover, MpPoint way, float length, const ZarnMpGrid* grid) {
    // With a grid, neither the rocks nor the bounds in `Collide` are consulted; the grid alone
    // decides.
    if (grid != nullptr) {
        const MpPoint next = SlideOnGrid(mover.Place(), way, length, mover.team, *grid);
        mover.x = next.x;
        mover.z = next.z;
        return;
    }
    mover.x += way.x * length;
    mover.z += way.z * length;
    Collide(mover.x, mover.z);
}

void Collide(float& x, float& z) {
    for (const Rock& rock : ROCKS) {
        const float reach = rock.radius + R_HERO;
        const MpPoint out = {x - rock.x, z - rock.z};
        const float squared = out.SquaredLength();
        if (squared < reach * reach) {
            // At a rock's very centre there is no direction to leave by, and dividing would fail,
            // so +x is taken.
            const MpPoint direction = squared < 1e-6f ? MpPoint{1, 0} : out / std::sqrt(squared);
            x = rock.x + direction.x * reach;
            z = rock.z + direction.z * reach;
        }
    }
    // Comes last, so that a push from a rock cannot leave the mover outside the field.
    x = Clamp(x, R_HERO - AW, AW - R_HERO);
    z = Clamp(z, R_HERO - AH, AH - R_HERO);
}

int FacingOf(const Mover& mover) {
    // With x first, 0 degrees is +z and 90 is +x. `DirectionOf` reads angles the same way, so a
    // facing survives the trip but for the rounding to whole degrees.
    return RoundToInt(std::atan2(mover.fx, mover.fz) * kRadToDeg);
}

MpPoint DirectionOf(int degrees) {
    const float angle = static_cast<float>(degrees) * kDegToRad;
    return {std::sin(angle), std::cos(angle)};
}

bool Reaches(int fired, MpPoint from, int degrees, MpPoint foe) {
    if (Fired::IsSkill(fired) && ShapeOf(Fired::SlotOf(fired)) == Shape::Line) {
        return IsOnLine(from, degrees, foe);
    }
    return Distance(from, foe) <= RangeOf(fired);
}

MpPoint AvoidRocks(MpPoint from, MpPoint way) {
    constexpr float kCare = 1.0f;  // how near a rock's edge it begins to turn
    constexpr float kPush = 0.9f;
    for (const Rock& rock : ROCKS) {
        const MpPoint away = from - MpPoint{rock.x, rock.z};
        // A negative product means heading towards the rock; one that is being left behind does
        // not bend the way.
        if (away.Length() < rock.radius + kCare && Dot(way, away) < 0.0f) {
            // Adds a push at right angles to the rock. With a way of (1, 0) and the rock straight
            // ahead, the result is (1, 0.9).
            way = way + Direction({away.z, -away.x}) * (way.Length() * kPush);
        }
    }
    return way;
}

Input PushStick(MpPoint way, std::uint8_t buttons) {
    const auto axis = [](float value) {
        // Clamping keeps the value within ±127, which fits the type. Each axis is clamped alone,
        // so (2, 1) becomes a diagonal.
        return static_cast<std::int8_t>(RoundToInt(Clamp(value, -1.0f, 1.0f) * kStickFull));
    };
    return {.dx = axis(way.x), .dz = axis(way.z), .btn = buttons};
}

}  // namespace Orvessa::Keepwright::ZarnMpCore
