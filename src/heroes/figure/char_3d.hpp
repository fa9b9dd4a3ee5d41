// The 3D figure of a hero. See docs/heroes/README.md.
#pragma once

#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

/// Sits on a unit's node in the 2D view and takes the place of its sprite, which plays on unseen.
/// It only presents. A figure never changes its look: new gear needs a new one.
class ZARN_Char3D : public HeroFigure, public HeroSwitches, public HeroModels {
public:
    // Each is empty when there is no model for it; the sprite then stays.

    /// The player's own hero.
    static Handle<ZARN_Char3D> Attach(Handle<Node> host, Handle<ZARN_DirSprite> driver,
                                      float mul = 1.1f);
    /// For the hero of another player.
    static Handle<ZARN_Char3D> AttachRemote(Handle<Node> host, Handle<ZARN_DirSprite> driver,
                                            float mul, const std::string& sectId,
                                            const std::string& visual, const std::string& route);
    /// A sect's, without a driver: callers start its actions themselves.
    static Handle<ZARN_Char3D> AttachCode(Handle<Node> host, float mul, const std::string& code,
                                          const std::string& visual = "");

    /// Builds the player's hero once and throws it away, while a cover hides the long frame.
    static Steps Prewarm();

    /// Oldest first.
    static std::vector<Handle<ZARN_Char3D>> All();
    /// The player's own figure; see `ZARN_TLSkillFx::Hero`.
    static Handle<ZARN_Char3D> Hero() { return ZARN_TLSkillFx::Hero().As<ZARN_Char3D>(); }

    explicit ZARN_Char3D(bool isInstance) : isInstance_(isInstance) {}

    bool IsSectInstance() const override { return isInstance_; }

    HeroRig& Rig() { return *rig_; }
    const HeroRig& Rig() const { return *rig_; }
    HeroLayers& Layers() { return rig_->layers; }

private:
    static Handle<ZARN_Char3D> Build(Handle<Node> host, const HeroRecipe& recipe);

    void OnDestroyed() override { rig_.reset(); }
    void LateUpdate() override;

    const bool isInstance_;
    std::unique_ptr<HeroRig> rig_;
};

}  // namespace Orvessa::Keepwright
