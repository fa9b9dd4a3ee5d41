// The hidden room in which the hero is filmed for the hero screens.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/render/assets/texture.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/node.hpp"
#include "heroes/look/weapon_energy.hpp"
#include "heroes/preview/preview_motion.hpp"
#include "heroes/preview/preview_set.hpp"
#include "heroes/preview/preview_weapon.hpp"

namespace Orvessa::Keepwright {

/// Filters a model's textures more finely while it is seen close up. They are shared with every
/// other user, so they are put back afterwards. They are sharp for as long as it lives.
class TextureSharpener {
public:
    explicit TextureSharpener(Handle<Node> model);
    ~TextureSharpener();
    TextureSharpener(const TextureSharpener&) = delete;
    TextureSharpener& operator=(const TextureSharpener&) = delete;

private:
    void Sharpen(const Ref<Texture>& texture);

    std::map<Ref<Texture>, Sampling> before_;
};

/// A few motes of light that drift through the preview's room and fade.
class PreviewMotes {
public:
    /// It fits a weapon energy's `MoteSpawner`. Beyond forty, motes are dropped.
    void RoomMote(Handle<Node> room, Vec3 at, float size, float alpha, Vec3 velocity);
    void TickMotes(float seconds, const Quat& cameraRotation);

private:
    struct Mote {
        Handle<MeshRenderer> quad;
        Vec3 velocity{0};
        float life = 1;
        float peakAlpha = 1;
        float age = 0;
    };

    std::vector<Mote> motes_;
    Ref<Material> material_;
};

/// The room, its hero and all that lights and moves them. It exists only where the model has
/// loaded.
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
