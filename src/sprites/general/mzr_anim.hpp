// The figure of the general, on the unit that carries the hero mark.
#pragma once

#include <vector>

#include "engine/render/sprite_renderer.hpp"
#include "sprites/general/general_motion.hpp"

namespace Orvessa::Keepwright {

class ZARN_Mzr3D;

/// Drawn frames that turn, lean and bob with the unit's movement. Where the general's 3D template
/// exists it builds `ZARN_Mzr3D` instead, and passes everything on to that.
class ZARN_MzrAnim : public Component {
public:
    using St = GeneralState;

    /// There is art for one figure or the other.
    static bool Available();
    /// For tests: the frames and the template are looked for again.
    static void Forget();

    void Build(float cellSize);

    /// `Idle` or `Walk`; ignored during a one-shot.
    void SetState(St looping);
    // A skill cuts a hit short, and a hit an attack; never the other way round.
    void PlayAttack() { PlayOnce(St::Attack, 1); }
    void PlayHit() { PlayOnce(St::Hit, 2); }
    void PlaySkill() { PlayOnce(St::Skill, 3); }

    St State() const { return state_; }
    int Frame() const { return frame_; }

private:
    void Update() override;

    void PlayOnce(St action, int priority);
    void Enter(St state);
    void LeanAndBob(float seconds);
    bool IsFrameOver(float distance, float seconds);
    void NextFrame();
    /// Shows the current frame.
    void Apply();

    Handle<ZARN_Mzr3D> three_;
    Handle<Node> pivot_;
    Handle<SpriteRenderer> body_;
    Handle<SpriteRenderer> rim_;
    float cell_ = 1;

    St state_ = St::Idle;
    int frame_ = 0;
    int oneShotPriority_ = 0;  ///< 0 while it loops
    float frameTime_ = 0;
    float walkDist_ = 0;  ///< toward the next frame

    GeneralFacing facing_;
    float lean_ = 0;  ///< degrees
    float leanSpeed_ = 0;
    float bob_ = 0;
};

}  // namespace Orvessa::Keepwright
