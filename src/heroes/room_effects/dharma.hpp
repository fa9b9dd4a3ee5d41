// A large glowing apparition that stands behind a hero during a skill.
#pragma once

#include <vector>

#include "engine/render/assets/render_texture.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "heroes/room_effects/wow_layer.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// The last few frames of a picture.
class FrameHistory {
public:
    /// Keeps a copy of `film`, and gives the copy of `delay` calls ago; a clear one at first, and
    /// after the film's size has changed.
    Ref<Texture> Delayed(const Ref<RenderTexture>& film, int delay);
    void FreeHist() { hist_.clear(); }

private:
    std::vector<Ref<RenderTexture>> hist_;
    int newest_ = 0;
};

/// Its styles: 1 is the hero's own picture, late and enlarged; 2 is the same,
/// rising and dissolving; 3 is a Buddha that pulses at the contact.
class DharmaOverlay {
public:
    static constexpr int DharmaDelay = 6;  ///< frames by which the picture lags

    static bool DHARMA_V2();
    static bool DHARMA_BUDDHA();

    explicit DharmaOverlay(HeroRig& rig);
    DharmaOverlay(const DharmaOverlay&) = delete;
    ~DharmaOverlay();

    /// Starts it anew, for that many seconds.
    void Dharma(float seconds);
    /// Once the hero's quad is placed.
    void DharmaFrame(float dt);
    void PutOut();

    bool Runs() const { return dharmaT >= 0; }

    float dharmaT = -1;  ///< seconds since it started
    float dharmaDur = 0;
    float DharmaContactT = -1;  ///< when the skill lands, on that clock; none up to 0
    float DharmaDipUntil = -1;  ///< the game time until which the staged Buddha is dimmed
    float DharmaScale = 2.2f;   ///< of the first two styles, against the hero

private:
    void MakeQuad();
    void ShowEcho(float in, float out);
    void ShowRisingEcho();
    void ShowBuddha();
    /// Grown about the hero's feet, and lifted by so many metres.
    void PlaceEcho(float scale, float lift);

    float Reveal() const;
    float Dissolve() const;
    std::optional<float> SinceContact() const;
    float StagedAlpha(float pulse) const;

    HeroRig& rig_;
    const WowOptions wow_;
    const bool isBuddha_;
    bool dharmaV2Live_ = false;  ///< the shader of the second and third style has loaded
    FrameHistory history_;
    Handle<MeshRenderer> dharmaQ_;
    Ref<Material> dharmaM_;
    Ref<Texture> buddhaTex_;
};

}  // namespace Orvessa::Keepwright
