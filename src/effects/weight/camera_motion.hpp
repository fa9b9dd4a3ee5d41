// Pushes and kicks of the main camera. All last only while it draws, so that whatever steers it
// never sees them.
#pragma once

#include <optional>

#include "engine/render/camera.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {

/// Eases the view toward a zoom and a shift, and holds them until it is told otherwise.
class CamPush : public Component {
public:
    /// 0.05 shows 5% less; below 0 widens the view.
    static void Set(float share, float seconds);
    static void Shift(Vec2 offset, float seconds);
    /// The view is back at once.
    static void End();

    void Apply(Camera& camera);
    void Undo(Camera& camera);

private:
    struct Rest {
        float size = 0;
        Vec3 position{0};
    };

    void Update() override;

    float cur_ = 0;
    float want_ = 0;
    float speed_ = 1;  ///< seconds to ease in
    Vec2 sh_{0};
    Vec2 shWant_{0};
    float shSpeed_ = 0.5f;
    std::optional<Rest> rest_;  ///< while applied
};

/// Moves the view for one drawing, for a caller that works out its own motion frame by frame.
class CamOffset : public Component {
public:
    static void Add(Vec3 offset);

    void Apply(Camera& camera);
    void Undo(Camera& camera);

private:
    Vec3 offset_{0};
    std::optional<Vec3> rest_;  ///< while applied
};

struct CameraKick {
    Vec3 direction{0};  ///< down when zero
    float pixels = 0;
    float seconds = 0;
    float zoom = 0;  ///< the share by which the view narrows half-way
};

/// Shakes the view, and carries out the punch-in of `ZARN_CinePunch`. The 3D view follows it, so
/// `Stage::viewPush` tells where the player sees things.
class CamImpulse : public Component {
public:
    /// A weaker kick never cuts a stronger one short.
    static void Kick(const CameraKick& kick);
    static void End();
    /// Applies it early, for the 3D camera to follow.
    static void PreSync();

    /// At most once a frame.
    void ApplyNow(Camera& camera);
    void Undo(Camera& camera);

private:
    struct Nudge {
        Vec3 offset{0};
        float sizeFactor = 1;
    };

    void Update() override;
    void OnDisabled() override;
    bool IsRunning() const { return t_ < kick_.seconds; }
    Nudge KickNudge(float viewSize) const;

    CameraKick kick_;
    float t_ = 0;
    std::optional<Nudge> applied_;
    int appliedFrame_ = -1;
    Vec3 shiftedPos_{0};  ///< where it left the camera
};

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
