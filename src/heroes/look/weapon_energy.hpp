// The light that flows along a modular weapon: it gathers in a wind-up, flares at the blow and
// settles, in the weapon's shader, in a shell round it, in a lamp and in rising motes.
#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string_view>

#include "engine/render/light.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/renderer.hpp"
#include "heroes/look/modular_def.hpp"

namespace Orvessa::Keepwright {

class ZARN_WeaponEnergy : public Component {
public:
    enum class State { IDLE, COMBAT_READY, CHARGING, RELEASE, IMPACT, SETTLE };

    /// Where the weapon is.
    struct Mount {
        Handle<Node> markRoot{};
        Handle<Node> markTip{};
        int layer = 0;
        float worldScale = 1;
    };

    /// Adds the effect to the weapon's node, or arms the one that is there again.
    static Handle<ZARN_WeaponEnergy> Attach(Handle<Renderer> weapon, const ModEnergy& energy,
                                            const Mount& mount);
    void Detach() { SetEnabled(false); }

    /// Lasts one frame: call it in every frame of a wind-up. `cap` is the level of a full one.
    void Charge(float progress, float cap);
    void Release(float cap);
    void Impact(float cap);

    State Cur() const { return state_; }
    float Level() const { return level_; }

    /// The first three numbers as a colour, if there are so many.
    static Color Col(std::span<const float> channels, Color fallback);

    ModEnergy E;
    bool Ready = false;  ///< in battle, where it never goes quite dark
    /// Takes a position in the hero's room, a size in metres, an alpha and a velocity.
    std::function<void(Vec3, float, float, Vec3)> MoteSpawner;
    Handle<Renderer> AuraR;  ///< the shell

private:
    struct Targets {
        float level = 0;
        float front = kBeyondTip;
        float edge = 0;
    };
    static constexpr float kBeyondTip = 1.2f;

    void LateUpdate() override;
    /// After the figure has been posed.
    int ExecutionOrder() const override { return 1000; }
    void OnEnabled() override;
    void OnDisabled() override;

    void ShowLamp();
    float RestingLevel() const { return Ready ? E.ready : 0; }
    Targets AdvanceTimers(float seconds);
    void Follow(const Targets& targets, float seconds);
    void FeedShaders();
    void PlaceLamp();
    void EmitMotes(float seconds);

    Handle<Renderer> weapon_;
    Mount mount_;
    Handle<Light> lamp_;
    State state_ = State::IDLE;
    std::optional<float> chargeP_;
    float chargeCap_ = 0;
    float release_ = 0;  ///< runs from 1 down to 0
    float relCap_ = 0;
    float impact_ = 0;
    float level_ = 0;
    float front_ = kBeyondTip;  ///< how far along the blade the light has come
    float edge_ = 0;
    float moteAcc_ = 0;
};

// ---- The sheath of light, in the colour of the hero's element, round a sect's better weapons

/// The glow's material, for one more slot of the weapon. Null without the shader or a mesh.
Ref<Material> WeaponGlowMat(const MeshRenderer& weapon, bool top);
/// The glow's material at the intensity `k`, and moved towards a tint.
Ref<Material> WeaponGlowMatK(const MeshRenderer& weapon, bool top, float k, Color tint,
                             float tintAmount);

/// Drops the glows that a weapon has, and its empty slots.
void RemoveGlows(Renderer& weapon);

}  // namespace Orvessa::Keepwright
