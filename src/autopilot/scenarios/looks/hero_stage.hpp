// The stage on which the hero is pictured: the first stronghold, with the hero alone on the field.
#pragma once

#include "autopilot/driver/autopilot.hpp"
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

}  // namespace Orvessa::Keepwright
