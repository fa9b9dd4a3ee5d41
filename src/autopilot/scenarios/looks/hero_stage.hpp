// The stage on which the hero is pictured: the first stronghold, with the hero alone on the field.
#pragma once

#include <span>

#include "autopilot/driver/autopilot.hpp"
#include "engine/scene/steps.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright {

/// What the hero does there until a script tells it otherwise.
struct StageControl {
    bool manual = true;         ///< it waits for orders
    bool keepsCasting = false;  ///< its skills go on casting by themselves
    bool followed = true;       ///< by the camera
    float rest = 0;             ///< game seconds until the script begins
};

/// From home into the battle, up to that control. Without a battle or a hero the run ends.
Steps EnterStage(Autopilot& run, StageControl control);
/// The second half, for a script that has something to say on the way in.
Steps TakeStage(Autopilot& run, StageControl control);

/// Waits, though not for long, until the hero lands its next blow or has fallen.
StepsOf<bool> WaitForBlow(Autopilot& run, std::string what);

/// The hero's 3D figure. Without one the run ends as failed, with the complaint in its log.
Handle<ZARN_Char3D> NeedFigureOnStage(Autopilot& run,
                                      std::string_view complaint = "KHONG CO NHAN VAT 3D");

/// The figure faces that way on the screen, until `ReleaseFacing`. Nothing, for one that is gone.
void FaceOnScreen(Handle<ZARN_Char3D> figure, Vec2 direction);
void ReleaseFacing(Handle<ZARN_Char3D> figure);

/// A side from which the hero is pictured.
struct StageView {
    const char* name;
    Vec2 direction;  ///< that the hero faces on the screen
};

/// The sides that show an attack, from its front to its back.
inline constexpr StageView kAttackViews[] = {{"front", {0.3f, -1}},
                                             {"3q_front", {1, -0.6f}},
                                             {"side", {1, 0}},
                                             {"3q_back", {0.8f, 0.8f}},
                                             {"back", {-0.3f, 1}}};
/// Those that show how the hero carries itself.
inline constexpr auto kPoseViews = std::span(kAttackViews).first<4>();
/// Those that show a skill's clip.
inline constexpr auto kClipViews = std::span(kAttackViews).subspan<1, 3>();

/// When the figure's normal attack lands, in seconds from its start.
float BlowTime(const ZARN_Char3D& figure);

/// Plays a fixed skill's clip at the empty ground that lies in that direction of the screen, so
/// many metres away.
void PlayAtGround(ZARN_Char3D& figure, int skill, Vec2 direction, float metres = 2.5f);

/// How many attacks and fixed skills have come to their contact, since the program began.
int ContactsShown();

/// Saves the still when the figure's attack or skill is `t` seconds old, or when that has ended
/// before. A script can take several of one clip, since it goes on at once.
Steps ShotAtT(Autopilot& run, Handle<ZARN_Char3D> figure, float t, std::string name);

/// Walks the hero, who is under manual control, until the slot's skill has a target, but no longer
/// than that many game seconds.
Steps Approach(Autopilot& run, int slot, float maxSeconds);

/// Logs the frame rate of so many seconds, and their longest frame.
Steps FpsWindow(Autopilot& run, std::string name, float seconds);

/// Twice so many bursts of a skill's contact, all around the figure.
Steps StressFx(Handle<ZARN_Char3D> figure, int count);

/// Where a unit faces on the screen, clockwise. `UnitFigures::DirVec` gives each as a vector.
enum class Facing { Down, DownLeft, Left, UpLeft, Up, UpRight, Right, DownRight };

/// For so many game seconds. The hero walks on until the next order.
Steps WalkTowards(Facing facing, float seconds);
/// Stands still for so many.
Steps Halt(float seconds);

}  // namespace Orvessa::Keepwright
