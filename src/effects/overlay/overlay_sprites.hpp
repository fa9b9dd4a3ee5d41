// The pooled sprites of the developer's overlay: loose ones, and frame sets.
#pragma once

#include "effects/blocks/particles.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "sprites/temp_art.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {

/// The base of both kinds of sprite, each of which has a pool of its own.
template <class Kind>
class PooledOverlaySprite : public Component {
public:
    /// Hides it and hands it back.
    void Recycle() {
        if (GetNode()->ActiveSelf()) {
            ++Recycled;
            follow = nullptr;
            GetNode()->SetActive(false);
            pool.push_back(static_cast<Kind*>(this));
        }
    }

    static inline int Created = 0;
    static inline int Reused = 0;
    static inline int Recycled = 0;

protected:
    /// Active and additive, under that name and at that place.
    static Handle<Kind> Take(std::string name, Vec3 at) {
        std::erase_if(pool, [](const Handle<Kind>& idle) { return !idle; });
        Handle<Kind> taken;
        if (pool.empty()) {
            taken = Stage::EndWithFight(Node::Create(name))->Add<Kind>();
            taken->sr = taken->GetNode()->template Add<SpriteRenderer>();
            ++Created;
        } else {
            taken = pool.back();
            pool.pop_back();
            ++Reused;
        }
        const Handle<Node> node = taken->GetNode();
        node->SetName(std::move(name));
        node->SetPosition(at);
        node->SetActive(true);
        taken->sr->SetMaterial(ZARN_TempArt::Additive());
        taken->t = 0;
        return taken;
    }

    /// What it had to stay with is gone or hidden.
    bool LostLeader() const { return hadFollow && !(follow && follow->ActiveInHierarchy()); }

    Handle<SpriteRenderer> sr;
    float t = 0;
    Handle<Node> follow;
    bool hadFollow = false;

private:
    static inline std::vector<Handle<Kind>> pool;
};

struct KnSprite {
    Vec3 at{0};
    int bias = 0;  ///< of its sorting order
    Handle<Node> follow{};
    Color color = kWhite;
    VfxGrowth size{};  ///< in world units
    float life = 0;
    float turn = 0;     ///< degrees
    float spin = 0;     ///< degrees a second
    float stretch = 1;  ///< of its width
    bool flat = false;  ///< squashed, as if it lay on the ground
    Vec3 velocity{0};
    float drag = 0;
};

/// A loose additive sprite that grows, drifts and fades by itself.
class ZARN_KnFx : public PooledOverlaySprite<ZARN_KnFx> {
public:
    /// Empty when the texture is missing.
    static Handle<ZARN_KnFx> Spawn(const std::string& texture, const KnSprite& look);
    /// From "ZARN_VFX/kn_" and the name; one world unit wide.
    static Ref<Sprite> Tex(const std::string& name);

    void Tick(float dt);

private:
    void Update() override;

    void Drift(float dt);
    /// Long-lived sprites appear quickly and then shimmer.
    bool Lingers() const { return look_.life > 3; }
    float Growth() const;
    float Strength() const;

    KnSprite look_;  ///< its `turn` and `velocity` move on
    Vec3 off_{0};    ///< from what it follows
};

/// Carries its node along a straight line, then destroys it.
class ZARN_KnMover : public Component {
public:
    void Setup(Vec3 from, Vec3 to, float time);

private:
    void Update() override;

    Vec3 from_{0};
    Vec3 to_{0};
    float time_ = 1;
    float t_ = 0;
};

struct QoAnimation {
    std::string_view action;
    Vec3 at{0};
    Vec2 screenDir{0};
    float scale = 1;
    float fps = 16;
    float life = 0;  ///< it loops that long; at 0 it loops while it travels, or plays once
    std::optional<Vec3> moveTo{};
    float travel = 0;  ///< seconds
    Handle<Node> follow{};
    Vec3 offset{0};  ///< from what it follows
};

/// Plays one frame set as an effect.
class ZARN_QoFx : public PooledOverlaySprite<ZARN_QoFx> {
public:
    /// Empty when the visual lacks the action.
    static Handle<ZARN_QoFx> Play(const std::string& visual, const QoAnimation& animation);

    /// The next one that plays takes this colour.
    static inline std::optional<Color> NextRecolor;

private:
    void Update() override;

    void Begin(Ref<FrameSet> frames, const QoAnimation& animation);
    void TakeRecolor();
    void ShowFrame(int frame);

    Ref<FrameSet> frames_;
    QoAnimation animation_;
    int dir_ = 0;
    bool loop_ = false;
};

}  // namespace Orvessa::Keepwright
