// The rules of the real-time rooms: how a hero moves and strikes. The server runs them, and the
// client foretells its own hero with them, so both ends link this code and get the same position,
// bit for bit.
#pragma once

#include <array>
#include <cstdint>

#include "sim/rooms/mp_grid.hpp"
#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright::ZarnMpCore {

inline constexpr int TICK_MS = 33;   ///< milliseconds
inline constexpr float DT = 0.033f;  ///< the same in seconds

inline constexpr float SPEED = 3.6f;  ///< a second
inline constexpr float CARRY_MUL = 0.72f;
inline constexpr float SPD_MUL = 1.35f;  ///< with a speed scroll
inline constexpr float SLOW_MUL = 0.7f;
inline constexpr float R_HERO = 0.45f;  ///< of the hero's body
inline constexpr float AW = 22.0f;      ///< half the length and the breadth of the open arena
inline constexpr float AH = 13.0f;

inline constexpr float EXTRACT_R = 2.4f;  ///< how near its home a chest counts as delivered
inline constexpr float PICK_R = 1.1f;
inline constexpr int CHEST_RESPAWN = 90;
inline constexpr int DROP_LOCK = 30;  ///< nobody can pick up a chest that was just dropped

inline constexpr int HP = 100;
inline constexpr int RESPAWN_TICKS = 120;
inline constexpr int INVULN_TICKS = 45;  ///< after it

inline constexpr int ATK_LOCK = 7;
inline constexpr int ATK_CD = 16;
inline constexpr int ATK_HIT_T = 4;  ///< from the press to the blow
inline constexpr float ATK_RANGE = 2.0f;
inline constexpr float ATK_SLACK = 0.35f;
inline constexpr int ATK_DMG = 12;

inline constexpr int DASH_T = 7;
inline constexpr int DASH_CD = 105;
inline constexpr float DASH_STEP = 0.7f;  ///< a tick

inline constexpr int POT_CD = 240;
inline constexpr int SPD_T = 150;

// Of the four skill slots.
inline constexpr int kSlots = 4;
inline constexpr std::array<int, kSlots> SK_LOCK = {8, 8, 6, 13};
inline constexpr std::array<int, kSlots> SK_CD = {150, 180, 120, 420};
inline constexpr std::array<int, kSlots> SK_HIT_T = {5, 4, 4, 10};
inline constexpr std::array<int, kSlots> SK_DMG = {24, 26, 20, 42};
inline constexpr std::array<float, kSlots> SK_R = {3.0f, 5.5f, 7.0f, 4.2f};
inline constexpr float SK_LINE_W = 1.6f;  ///< of a skill that strikes along a line

struct Rock {
    float x = 0.0f;
    float z = 0.0f;
    float radius = 0.0f;
};
/// The obstacles of the open arena.
inline constexpr std::array<Rock, 12> ROCKS = {{{-6, 5, 1.3f},
                                                {6, -5, 1.3f},
                                                {-5, -6, 1.1f},
                                                {5, 6, 1.1f},
                                                {0, 8.5f, 1.4f},
                                                {0, -8.5f, 1.4f},
                                                {-12, 8, 1.2f},
                                                {12, -8, 1.2f},
                                                {-12, -8.5f, 1.2f},
                                                {12, 8.5f, 1.2f},
                                                {-3, 0, 0.9f},
                                                {3, 0, 0.9f}}};

/// What moves of one hero.
struct Mover {
    float x = 0.0f;
    float z = 0.0f;
    float fx = 0.0f;  ///< where it faces: of length 1, or zero until it is set
    float fz = 0.0f;
    int lck = 0;    ///< ticks in which input is ignored
    int atkCd = 0;  ///< cooldowns: of the attack, the four skills and the dash
    int sk0 = 0;
    int sk1 = 0;
    int sk2 = 0;
    int sk3 = 0;
    int dashCd = 0;
    int dashT = 0;       ///< ticks that a dash still runs
    bool carry = false;  ///< the chest, which slows it and forbids dashes and skills
    int team = 0;        ///< decides which gates it may pass
    int spd = 0;         ///< ticks of a speed scroll left
    int pot = 0;         ///< potions held
    int scr = 0;         ///< speed scrolls held
    int potCd = 0;
    int slw = 0;  ///< ticks of a slow left

    bool operator==(const Mover&) const = default;
    MpPoint Place() const { return {x, z}; }
};

/// The bits of `Input::btn`.
namespace Button {
inline constexpr std::uint8_t kAttack = 1U << 0U;
inline constexpr std::uint8_t kPotion = 1U << 6U;
inline constexpr std::uint8_t kScroll = 1U << 7U;
inline constexpr std::uint8_t kDash = 1U << 5U;
constexpr std::uint8_t Skill(int slot) {
    return static_cast<std::uint8_t>(2U << static_cast<unsigned>(slot));
}
}  // namespace Button

/// One tick of a player's controls.
struct Input {
    std::int8_t dx = 0;  ///< the stick, each way -127..127
    std::int8_t dz = 0;
    std::uint8_t btn = 0;

    bool operator==(const Input&) const = default;
};

/// What a tick has started. The slots' skills lie between the attack and the dash.
namespace Fired {
inline constexpr int kNothing = 0;
inline constexpr int kAttack = 1;
inline constexpr int kDash = 7;
constexpr int Skill(int slot) {
    return slot + 2;
}
constexpr bool IsSkill(int fired) {
    return fired >= Skill(0) && fired < Skill(kSlots);
}
constexpr int SlotOf(int fired) {
    return fired - Skill(0);
}
}  // namespace Fired

/// Where a team starts and delivers in the open arena.
constexpr float SpawnX(int team) {
    return team == 1 ? 19.0f : -19.0f;
}

/// The cooldown of a slot.
int Cd(const Mover& mover, int slot);
void SetCd(Mover& mover, int slot, int ticks);

/// Advances a mover by one tick, and gives what it has `Fired`. Without a grid it is in the open
/// arena.
int Step(Mover& mover, Input input, const ZarnMpGrid* grid);

/// Moves by `way` times `length`, along whatever is in the way.
void Move(Mover& mover, MpPoint way, float length, const ZarnMpGrid* grid);

/// Pushes a point out of the rocks and into the open arena.
void Collide(float& x, float& z);

/// The direction in which a mover faces, in whole degrees: 0 is +z, and 90 is +x.
int FacingOf(const Mover& mover);
MpPoint DirectionOf(int degrees);

// ---- Whom an attack or a skill can strike

/// The shapes of the four skills, by slot.
enum class Shape {
    Around,  ///< everybody near the caster
    Line,    ///< everybody ahead of it
    Target,  ///< one foe within reach
};
constexpr Shape ShapeOf(int slot) {
    return slot == 1 ? Shape::Line : slot == 2 ? Shape::Target : Shape::Around;
}

/// From the start of an attack or a skill to its blow, and what that takes.
constexpr int HitTicksOf(int fired) {
    return Fired::IsSkill(fired) ? SK_HIT_T[Fired::SlotOf(fired)] : ATK_HIT_T;
}
constexpr int DamageOf(int fired) {
    return Fired::IsSkill(fired) ? SK_DMG[Fired::SlotOf(fired)] : ATK_DMG;
}
constexpr float RangeOf(int fired) {
    return Fired::IsSkill(fired) ? SK_R[Fired::SlotOf(fired)] : ATK_RANGE + ATK_SLACK;
}

/// A little less than a skill's reach: the foe may step back before the blow.
constexpr float SafeReachOf(int slot) {
    return ShapeOf(slot) == Shape::Line ? SK_R[slot] * 0.8f : SK_R[slot] - 0.4f;
}

/// Whether a foe is within the reach of what was `fired` at `from`, facing `degrees`.
bool Reaches(int fired, MpPoint from, int degrees, MpPoint foe);

// ---- How a bot finds its way

/// Bends a way that leads into the rocks of the open arena past them, always on the same side.
MpPoint AvoidRocks(MpPoint from, MpPoint way);

/// A stick pushed that way, all the way when `way` has the length 1.
Input PushStick(MpPoint way, std::uint8_t buttons = 0);

}  // namespace Orvessa::Keepwright::ZarnMpCore
