// The textures of effects, by key, and the sprites cut from them.
#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/render/assets/sprite.hpp"

namespace Orvessa::Keepwright {

/// A key that begins with "@" names a file in "ZARN_VFX/"; any other is painted in grey, to be
/// tinted. Everything is made once, and every sprite is one world unit wide.
class ZARN_VfxTex {
public:
    /// Both are held to 0..1 afterwards.
    struct Texel {
        float light = 1;
        float alpha = 1;
    };
    /// Takes the centre of a pixel, -1..1 from the bottom left on both axes.
    using Painter = std::function<Texel(float u, float v)>;
    using Frames = std::vector<Ref<Orvessa::Sprite>>;

    /// Null for an unknown key or a missing file.
    static Ref<Texture> Get(std::string_view name);
    static Ref<Texture> Make(std::string_view name, Int2 size, const Painter& painter,
                             bool mipmaps = false);

    static Ref<Orvessa::Sprite> Sprite(std::string_view name);
    /// With a pivot, 0..1 from the bottom left.
    static Ref<Orvessa::Sprite> SpriteP(std::string_view name, Vec2 pivot);
    /// Left to right, top row first.
    static Ref<const Frames> Sheet(std::string_view name, int columns, int rows);

    /// Textures painted or looked for.
    static int Generated();
};

/// The authored sheets of animated fire and smoke.
struct VfxFlipbook {
    std::string_view texture;
    int columns = 1;
    int rows = 1;
};

inline constexpr VfxFlipbook kFireballBook{.texture = "@fb_fireball_8x8", .columns = 8, .rows = 8};
inline constexpr VfxFlipbook kBlastBook{.texture = "@fb_explosion_5x5", .columns = 5, .rows = 5};
inline constexpr VfxFlipbook kFlameBook{.texture = "@fb_flame_16x4", .columns = 16, .rows = 4};
inline constexpr VfxFlipbook kSmokeBook{.texture = "@fb_smoke_8x8", .columns = 8, .rows = 8};
inline constexpr VfxFlipbook kCloudBook{.texture = "@fb_cloud_8x8", .columns = 8, .rows = 8};

}  // namespace Orvessa::Keepwright
