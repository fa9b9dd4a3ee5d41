// The full-screen banner of a general's ultimate, and the troops' answer to it.
#pragma once

#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/node.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/widget_effects.hpp"
#include "screens/hero/generals.hpp"

namespace Orvessa::Keepwright {

/// The banner. Each lives on a canvas of its own, and goes with it after 2.35 seconds or with the
/// battle.
class ZARN_Ultimate : public Component {
public:
    /// With a burst at that world point. Nothing outside a raid.
    static void Play(const ZARN_GeneralDef& general, Vec3 at);

private:
    void OnCreated() override;
    void Update() override;

    void BuildBackdrop(Color color);
    void BuildGeneral(const ZARN_GeneralDef& general);
    void Animate(float done);

    Handle<CanvasGroup> group_;
    Handle<Node> band_;
    Handle<LayoutRect> portrait_;
    Handle<Label> title_;
    float age_ = 0;
};

/// A troop's answer to the proclamation: it flashes warm, and hops.
class ZARN_Rally : public Component {
public:
    explicit ZARN_Rally(float delay) : age_(-delay) {}

    /// A figure that is still rallying is left alone.
    static void Apply(Handle<Node> figure, float delay);

private:
    struct Tinted {
        Handle<SpriteRenderer> sprite;
        Color own;
    };

    void Start() override;
    void Update() override;
    void Brighten(float glow) const;

    std::vector<Tinted> targets_;
    float age_;  ///< seconds into the flash
};

}  // namespace Orvessa::Keepwright
