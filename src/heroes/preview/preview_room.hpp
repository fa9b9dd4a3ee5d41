// The hidden room in which the hero is filmed for the hero screens.
#pragma once

#include <optional>
#include <string>

#include "engine/render/camera.hpp"
#include "heroes/look/weapon_energy.hpp"
#include "heroes/preview/preview_motes.hpp"
#include "heroes/preview/preview_motion.hpp"
#include "heroes/preview/preview_weapon.hpp"
#include "heroes/preview/studio_render.hpp"
#include "heroes/preview/texture_sharpener.hpp"

namespace Orvessa::Keepwright {

/// It exists only where the model has loaded.
class PreviewRoom {
public:
    /// Builds the rest round a model that stands in the room's node.
    PreviewRoom(Handle<Node> previewModel, const PreviewSource& modelSource);

    /// Dresses the model, unless it wears that visual already.
    void Apply(const std::string& visual);
    /// Makes a new texture, and frames the hero anew, when the shape has really changed.
    void SetAspect(float wanted);
    float Aspect() const { return aspect_; }
    const Ref<RenderTexture>& Texture() const { return cam->target; }

    /// A room that is not live is hidden, and costs nothing.
    void SetLive(bool live);
    /// One frame of a live room.
    void Step();
    /// Makes the picture now.
    void Render();

    /// Charges the weapon's energy and lets it go.
    void DemoActivation();

    const PreviewSource source;
    const Handle<Node> model;
    const Handle<Camera> cam;
    PreviewMotion motion;
    PreviewWeapon weapon;
    PreviewMotes motes;
    std::optional<StudioRenderer> studio;
    Handle<ZARN_WeaponEnergy> Energy;
    std::optional<std::string> Visual;
    std::string ModInfo;
    std::string FrameInfo;

private:
    void DressSect();
    void DressModular();
    void Frame();
    void TickDemo(float seconds);

    float aspect_ = 1;
    std::optional<TextureSharpener> sharpener_;
    std::optional<float> demoTime_;
    bool demoReleased_ = false;
};

}  // namespace Orvessa::Keepwright
