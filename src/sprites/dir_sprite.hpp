// Plays the frame sets of one 2D figure, in eight screen directions.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/render/sprite_renderer.hpp"
#include "sprites/frame_set.hpp"

namespace Orvessa::Keepwright {

/// The driver of a figure: it shows a looping action, or a one-shot that then hands back to the
/// loop.
///
/// It is also what a 3D figure follows: that hides the renderer, and reads `RequestCount`,
/// `LastRequest`, `Current` and `LastFaceVec` every frame. Followers never write to it.
class ZARN_DirSprite : public Component {
public:
    /// Makes the child "~ZARN_<visual>" of the host. Empty, and nothing is made, when the visual
    /// cannot stand ("st01").
    static Handle<ZARN_DirSprite> Attach(Handle<Node> host, const std::string& visual,
                                         float scaleMul = 1);

    bool Has(std::string_view action) { return Get(action) != nullptr; }
    /// Seconds; 0 for an action that the visual lacks.
    float OnceDuration(std::string_view action);

    /// Turns to the sector of a screen direction. A zero vector changes nothing.
    void FaceScreen(Vec2 direction);
    /// It never cuts a one-shot short, nor restarts the loop on show.
    void SetLoop(std::string_view action);
    /// The request is counted even when the visual lacks the action.
    void PlayOnce(std::string_view action);
    /// Starts at a frame, and is no request: followers do not see it.
    void PlayOnceFrom(std::string_view action, int frame);

    /// 0 is down, then clockwise on the screen.
    int Dir() const { return dir; }
    const std::string& Current() const { return current_; }
    bool PlayingOnce() const { return once_; }
    /// Of the sprite on show, among all frames of its set.
    int CurFrameIndex() const { return frameIndex_; }
    Handle<SpriteRenderer> Renderer() const { return renderer_; }

    std::string visual;
    int dir = 0;
    float fps = 12;
    int orderBias = 0;
    /// A one-shot ends by holding its last frame and disabling the driver.
    bool destroyAfterOnce = false;

    Vec2 LastFaceVec{0.0f};
    int OnceCount = 0;     ///< one-shots that started
    int RequestCount = 0;  ///< calls of `PlayOnce`
    std::string LastRequest;

private:
    void Update() override;

    const FrameSet* Get(std::string_view action);
    /// Shows a frame of the current action.
    void Apply(const FrameSet& set, int frame);
    float FrameRate() const { return std::max(fps, 1.0f); }

    Handle<SpriteRenderer> renderer_;
    std::map<std::string, Ref<FrameSet>, std::less<>> sets_;  ///< by action, misses included
    std::string current_{SpriteAction::kStand};
    std::string loopAct_{SpriteAction::kStand};
    bool once_ = false;
    float time_ = 0;  ///< since the current action started
    int frameIndex_ = 0;
};

/// The local scale that gives a child of `parent` a size in world units, whatever the parent's.
Vec3 ScaleUnder(Handle<Node> parent, float size);

}  // namespace Orvessa::Keepwright
