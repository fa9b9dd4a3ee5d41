// The loaders of interface art by name.
#pragma once

#include <string>
#include <string_view>

#include "engine/render/assets/sprite.hpp"

namespace Orvessa::Keepwright {

/// The game's named sprites. Both loaders give null for art that is missing.
class ZARN_Art {
public:
    /// The sprite "ZARN/<name>": plates, buttons, rings and glyphs.
    static Ref<Sprite> S(std::string_view name);

    /// The whole picture "ZARN_UI2/<name>": tab icons, card art and shop art. A missing
    /// "<x>_art" falls back to "<x>". Each name is looked up once, misses included.
    static Ref<Sprite> U(const std::string& name);
};

/// A named sprite of a whole texture, clamped and smooth, with its pivot at the centre.
/// Null when the texture is missing.
Ref<Sprite> LoadWholeSprite(const std::string& path, std::string name, SpriteBorder border = {});

}  // namespace Orvessa::Keepwright
