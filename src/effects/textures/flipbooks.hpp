// The authored sheets of animated fire and smoke.
#pragma once

#include <string_view>

namespace Orvessa::Keepwright {

struct VfxFlipbook {
    // Views the name without owning it; the literals below live as long as the program.
    std::string_view texture;
    // The grid must match the sheet's layout, or a frame would show pieces of its neighbours. The
    // defaults describe a single picture.
    int columns = 1;
    int rows = 1;
};

inline constexpr VfxFlipbook kFireballBook{.texture = "@fb_fireball_8x8", .columns = 8, .rows = 8};
inline constexpr VfxFlipbook kBlastBook{.texture = "@fb_explosion_5x5", .columns = 5, .rows = 5};
inline constexpr VfxFlipbook kFlameBook{.texture = "@fb_flame_16x4", .columns = 16, .rows = 4};
inline constexpr VfxFlipbook kSmokeBook{.texture = "@fb_smoke_8x8", .columns = 8, .rows = 8};
inline constexpr VfxFlipbook kCloudBook{.texture = "@fb_cloud_8x8", .columns = 8, .rows = 8};

}  // namespace Orvessa::Keepwright
