// A straw man on a post, to watch the hero's blade on. It has no part in the game.
#pragma once

#include <optional>
#include <vector>

#include "engine/math/color.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

// ---- A body that the hero's blade is measured against, and that may answer its blows

/// The first hit of a sequence is the light one.
enum class ZarnHitTier { Flinch = 1, Stagger = 2 };

/// Points are in the world, and lengths in metres.
class IZarnHitTarget {
public:
    virtual ~IZarnHitTarget() = default;

    virtual Handle<Node> Root() const = 0;
    /// Where the upright axis of its body meets the ground.
    virtual Vec3 AxisBase() const = 0;
    virtual float Height() const = 0;
    virtual float BodyRadius(float heightAboveBase) const = 0;
    /// It is still reacting, and is not to be moved.
    virtual bool Busy() const = 0;
    /// Each chip that flies off it is some mix of these two.
    virtual Color DebrisA() const = 0;
    virtual Color DebrisB() const = 0;

    virtual void Place(Vec3 groundPos, Vec3 faceDir) = 0;
    /// The blade has arrived, and stays for `hold` seconds.
    virtual void OnHitStart(Vec3 swingDir, float hold, ZarnHitTier tier) = 0;
    virtual void OnHitRelease(ZarnHitTier tier) = 0;
    virtual void AddCutMark(Vec3 contactPoint, Vec3 swingDir) = 0;
    virtual void ClearMarks() = 0;
    virtual void Tick(float seconds) = 0;
};

/// The shapes that the training dummy is put together from.
struct DummyBody {
    static DummyBody Build(Handle<Node> parent, int layer);

    /// Lifts `upper` that far above its usual height, and stretches the post to it.
    void Raise(float metres) const;

    Handle<Node> root;   ///< carries the foot and the post
    Handle<Node> upper;  ///< the straw man, which leans
    Handle<Node> post;
};

/// Its nodes go with their parent, and it moves only in `Tick`.
class ZarnTrainingDummy final : public IZarnHitTarget {
public:
    static constexpr float R = 0.16f;  ///< the radius of its body

    /// `quad` is the shape of its cut marks.
    ZarnTrainingDummy(Handle<Node> parent, int layer, Ref<Mesh> quad);

    /// Lifts the body on a longer post.
    void SetStandRaise(float raise);
    float StandRaise() const { return raise_; }
    void SetActive(bool on) { body_.root->SetActive(on); }

    Handle<Node> Root() const override { return body_.root; }
    Vec3 AxisBase() const override { return basePos_; }
    float Height() const override;
    float BodyRadius(float heightAboveBase) const override;
    bool Busy() const override;
    Color DebrisA() const override { return {0.66f, 0.54f, 0.32f}; }
    Color DebrisB() const override { return {0.9f, 0.8f, 0.52f}; }

    void Place(Vec3 groundPos, Vec3 faceDir) override;
    void OnHitStart(Vec3 swingDir, float hold, ZarnHitTier tier) override;
    void OnHitRelease(ZarnHitTier tier) override;
    void AddCutMark(Vec3 contactPoint, Vec3 swingDir) override;
    void ClearMarks() override;
    void Tick(float seconds) override;

private:
    struct Mark {
        Handle<MeshRenderer> cut;
        float age = 0;
    };

    // The first two give metres along the blow.
    float Shake(float seconds);
    float Slide(float seconds);
    void Lean(float seconds);
    void FadeMarks(float seconds);

    DummyBody body_;
    Ref<Mesh> quad_;
    Vec3 basePos_{0};
    Quat baseRot_{};
    float raise_ = 0;

    Vec3 slideDir_{0};  ///< of the last blow, level
    Vec3 tiltAxis_ = kRight;
    float tilt_ = 0;  ///< degrees
    float tiltV_ = 0;
    std::optional<float> slideT_;  ///< seconds, while it slides
    std::optional<float> shakeT_;
    float shakeLen_ = 0;
    std::vector<Mark> marks_;
};

}  // namespace Orvessa::Keepwright
