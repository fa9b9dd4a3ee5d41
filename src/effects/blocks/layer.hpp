// The materials and the sprites of effects.
#pragma once

#include <array>

#include "effects/palette.hpp"
#include "effects/textures/vfx_tex.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/sprite_renderer.hpp"

namespace Orvessa::Keepwright {

ENUMERATION(VfxBlend, Add, Alpha, Erode, Premul);

/// A grey texture that flickers, coloured through a ramp.
struct VfxSpiritLook {
    std::string_view texture;
    std::array<Color, 4> ramp{};  ///< from deep to bright
    std::string_view rampKey;     ///< stands for the ramp and the speed in the cache
    bool additive = false;
    float blur = 0;
    float boost = 1;
    float flicker = 0;
    float speed = 1;
};

/// Noise that streams through a mask.
struct VfxFlowLook {
    std::string_view mask;
    VfxPalette palette{};
    std::string_view paletteKey;  ///< stands for the palette in the cache
    float speed = 1;
    Vec2 tile{1};
    float boost = 1;
    float opacity = 1;
};

/// The shared materials of effects. Each is made once and never freed, so equal effects share a
/// draw. `boost` is a brightness.
class ZARN_VfxMat {
public:
    static Ref<Material> Get(std::string_view texture, VfxBlend blend, float boost = 1);
    /// Without a texture, for sprite renderers.
    static Ref<Material> Sprite(VfxBlend blend, float boost = 1);
    static Ref<Material> Spirit(const VfxSpiritLook& look);
    static Ref<Material> Flow(const VfxFlowLook& look);

    static int Count();
};

/// At this alpha or below, a sprite is not drawn.
inline constexpr float kVfxUnseen = 0.003f;

/// A hidden sprite renderer on a new child of `parent`.
Handle<SpriteRenderer> AddVfxSprite(Handle<Node> parent, std::string name, Ref<Material> material);

struct VfxLayerLook {
    std::string_view texture{};
    VfxBlend blend = VfxBlend::Add;
    float boost = 1;
};

/// Where and how a sprite shows in this frame.
struct VfxPose {
    Vec3 at{0};
    Vec2 size{1};    ///< in world units
    float turn = 0;  ///< degrees, counter-clockwise
    Color color = kWhite;
    int order = 0;
};

/// One sprite with a still picture. Its parent stands at the world's origin. A pose without size or
/// alpha hides it.
class VfxLayer {
public:
    VfxLayer() = default;
    VfxLayer(Handle<Node> parent, const VfxLayerLook& look, std::string name = "L");

    void Set(const VfxPose& pose);
    /// Lying on the ground: turned first, then squashed to its height.
    void SetGround(const VfxPose& pose);
    void Off() { sr->SetEnabled(false); }

    Handle<SpriteRenderer> sr;
    float aspect = 1;  ///< the sprite's height over its width

private:
    bool Show(const VfxPose& pose);
    Vec3 ScaleFor(Vec2 size) const;

    Handle<Node> ground_;  ///< the parent that squashes it
};

/// One sprite that shows a frame of a sheet. Its parent stands at the world's origin.
class VfxFlip {
public:
    VfxFlip() = default;
    VfxFlip(Handle<Node> parent, const VfxFlipbook& book, VfxBlend blend, float boost);

    /// Hidden while `progress` lies outside 0..1.
    void Set(float progress, const VfxPose& pose);
    void Off() { sr->SetEnabled(false); }

    Handle<SpriteRenderer> sr;

private:
    Ref<const ZARN_VfxTex::Frames> frames_;
};

}  // namespace Orvessa::Keepwright
