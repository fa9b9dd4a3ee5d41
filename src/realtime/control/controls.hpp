// What the player wants of the own hero, from keys, fingers, mouse or a bot.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "data/hero_skill.hpp"
#include "engine/input/input_event.hpp"
#include "realtime/layer.hpp"
#include "sim/hero/self_cast.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

/// A finger, or the mouse while its left button is used.
struct MpPointer {
    static constexpr int kMouse = 99;

    int id = kMouse;
    TouchPhase phase = TouchPhase::Moved;
    Vec2 position{0.0f};

    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }
    /// It begins on a widget, whose press it is, or is the second half of a double click on one
    /// that has closed.
    bool BeginsOnWidget() const;
    /// The mouse counts only while no finger is down.
    static std::vector<MpPointer> OfFrame();
};

/// A press is latched until the tick that can honour it, or that knows it never will.
struct MpControls {
    Vec2 joy{0.0f};  ///< where the hero is to go, along the room's x and z; at most 1 long
    bool atkHeld = false;
    bool atkLatch = false;
    bool dashLatch = false;
    std::array<bool, ZarnMpCore::kSlots> skL{};
    bool bfPotL = false;  ///< a potion and a speed scroll
    bool bfScrL = false;

    int joyFinger = -1;  ///< the pointers that hold the stick and the attack button
    int atkFinger = -1;
    Vec2 joyOrigin{0.0f};  ///< where the stick was put down, in pixels

    std::array<std::string, ZarnMpCore::kSlots> mySkills;
    std::array<const ZarnSkillDef*, ZarnMpCore::kSlots> myDefs{};  ///< until the next state arrives
    std::array<Data::ZarnHeroSlot, ZarnMpCore::kSlots> myCasts;    ///< what they do
    /// The skill there strikes nobody.
    bool Helps(int slot) const { return !Sim::Strikes(myCasts.at(slot)); }
    int myN = ZarnMpCore::kSlots;  ///< slots in use
    int learned = 0;               ///< active skills, with a slot or without

    /// Fills the slots from the player's loadout, without gaps.
    void LoadMySkills(bool forBot);
    /// Once a frame, before its ticks.
    void ReadInput(ZARN_MpLab& lab);
    /// Forgets every press but those of keys that are still held.
    void KeepOnlyHeld();

private:
    /// A picture lies over the arena, and so over the room's buttons. Whoever presses now means
    /// something that was there before.
    bool IsArenaHidden();
    void ReadKeys(const ZARN_MpLab& lab);
    /// Says why nothing will come of it: an empty slot, or full hands.
    void PressSkill(const ZARN_MpLab& lab, int slot);
    void PressDash(const ZARN_MpLab& lab);
    void ReadPointers(ZARN_MpLab& lab);
    void Press(ZARN_MpLab& lab, const MpPointer& pointer);

    std::optional<float> hiddenSince_;  ///< unscaled time
};

/// Turns the controls into one input for each tick: applied here at once, and sent to the server.
class MpInputTicks {
public:
    explicit MpInputTicks(ZARN_MpLab& lab) : lab_(lab) {}

    /// The last input sent. It rises for as long as the program runs.
    static inline int seq = 0;

    double tickAcc = 0.0;  ///< milliseconds toward the next tick

    /// Runs the ticks that a frame of so many seconds has brought.
    void Pass(float frameSeconds);
    void InputTick();

private:
    /// An own act that has yet to strike.
    struct View {
        MpAct act;
        int ticks = 0;
    };

    void LetActsStrike();
    ZarnMpCore::Input NextInput();
    /// The stick, turned to where a dash goes, or to the target of a skill that is being cast.
    Vec2 AimedStick() const;
    /// Where the hero is steered, or else where he looks.
    Vec2 WayOfDash() const;
    void Began(int fired, Vec3 from);
    void ClearLatches();
    void LogReach(std::string_view kind, const MpAct& act) const;

    ZARN_MpLab& lab_;
    std::vector<View> views_;
};

}  // namespace Orvessa::Keepwright
