/*
 * Loads interface sprites by name, either as ready sprites or by wrapping a whole texture in a new
 * sprite.
 */
#include "ui/art.hpp"

#include <unordered_map>

#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

Ref<Sprite> LoadWholeSprite(const std::string& path, std::string name, SpriteBorder border) {
    const Ref<Texture> texture = ZARN_Res::Load<Texture>(path);
    if (!texture) {
        return nullptr;
    }
    // Set on the texture and not on the sprite, so whatever else draws from this texture object
    // gets it too.
    texture->sampling.wrap = TextureWrap::Clamp;
    texture->sampling.filter = TextureFilter::Linear;
    auto sprite = std::make_shared<Sprite>(texture, SpriteOptions{.border = border});
    sprite->SetName(std::move(name));
    return sprite;
}

Ref<Sprite> ZARN_Art::S(std::string_view name) {
    return ZARN_Res::Load<Sprite>("ZARN/" + std::string(name));
}

Ref<Sprite> ZARN_Art::U(const std::string& name) {
    constexpr std::string_view kSuffix = "_art";
    static std::unordered_map<std::string, Ref<Sprite>> spr;

    // A new name starts with a null entry, which stays if both loads fail; that is how a miss is
    // remembered.
    const auto [entry, isNew] = spr.try_emplace(name);
    Ref<Sprite>& sprite = entry->second;
    if (isNew) {
        const std::string path = "ZARN_UI2/" + name;
        sprite = LoadWholeSprite(path, name);
        if (!sprite && name.ends_with(kSuffix)) {
            // For "gem_art" this loads "ZARN_UI2/gem", but the sprite is still named and stored as
            // "gem_art".
            sprite = LoadWholeSprite(path.substr(0, path.size() - kSuffix.size()), name);
        }
    }
    return sprite;
}

}  // namespace Orvessa::Keepwright
