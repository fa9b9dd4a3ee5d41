// Steps that work the combat HUD as fingers would, and read what it has counted.
#pragma once

#include <vector>

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/steps/fingers.hpp"
#include "combat/combat_hud.hpp"
#include "combat/test_port.hpp"

namespace Orvessa::Keepwright {

namespace TestPort = Combat::TestPort;

/// The skill buttons as the player counts them.
enum SkillSlot : int { kO1, kO2, kO3, kO4 };

/// The kinds of the developer's status command.
enum DevKind : int { kDevStun = 1, kDevRoot, kDevSlow, kDevDrain };

/// A finger on the movement stick, wherever that was when this was made.
class Stick {
public:
    explicit Stick(int id) : finger_(id) {}

    Steps Press() const { return finger_.Press(centre_); }
    Steps Release() const { return finger_.Release(centre_); }
    /// `tilt` is a screen direction, of length 1 at the stick's rim.
    void Tilt(Vec2 tilt) const { finger_.MoveTo(centre_ + tilt * radius_); }
    Steps Hold(Vec2 tilt, float seconds) const {
        return finger_.HoldAt(centre_ + tilt * radius_, seconds);
    }
    Steps Push(Vec2 from, Vec2 to, float seconds) const {
        return finger_.Slide(centre_ + from * radius_, centre_ + to * radius_, seconds);
    }

private:
    Finger finger_;
    Vec2 centre_ = TestPort::JoyScreen();
    float radius_ = TestPort::JoyRadiusPx();
};

/// A copy of the HUD's counters; all zero without it.
Combat::CommandCounters HudCounters();
int HudCancels();
bool IsReady(int slot);
/// The slots, of the first four, that hold a skill.
std::vector<int> FilledSlots(const Data::Unit& hero);
/// The first slot with that skill; -1 without it.
int SlotOf(const Data::Unit& hero, std::string_view skillId);
/// The last slot with the charged crescent; -1 without it.
int CrescentSlot(const Data::Unit& hero);

/// A cast at a point, in battle cells.
Data::ZarnCmd GroundCast(int slot, Vec2 point);

/// Waits for the condition without a word, but no longer than that many game seconds.
Wait UntilOrAfter(float seconds, Autopilot::Condition condition);
/// Waits until the server has answered another command since `before`, or three seconds.
Wait UntilAnswered(const Combat::CommandCounters& before);
/// Waits until the slot can be cast or the battle is over, but no longer than `max` game seconds.
Wait McWaitReady(int slot, float max);
/// Waits out the slot's cooldown, and `extra` seconds.
Wait CooledDown(Autopilot& run, int slot, float extra);

/// Taps the mode button; the run fails unless the hero comes under manual control.
Steps TapToManual(Autopilot& run, std::string what);
/// Switches every slot's auto-cast off, as far as it is on.
Steps SwitchAutoCastsOff(Autopilot& run, Data::Unit hero);
/// Switches every slot's auto-cast off, and the hero to manual control.
Steps TakeFullControl(Autopilot& run, Data::Unit hero);

}  // namespace Orvessa::Keepwright
