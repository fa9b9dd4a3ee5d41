/*
 * Makes textures, sprites and sprite sheets on demand and keeps them in maps from which nothing is
 * removed. A request looks in its own map first; on a miss, sprites and sheets go through Get,
 * which loads an authored file or paints a motif. The maps are shared by all callers and have no
 * lock, so calls must not overlap on different threads.
 */
#include "effects/textures/vfx_tex.hpp"

#include <map>

#include "core/log.hpp"
#include "effects/textures/motifs.hpp"
#include "services/resources/res.hpp"
#include "sprites/frame_set.hpp"

namespace Orvessa::Keepwright {
namespace {

// The transparent comparison lets a string_view be looked up without building a string first.
template <class T>
using Cache = std::map<std::string, Ref<T>, std::less<>>;

Cache<Texture> tex;  ///< null for a file that is missing
Cache<Sprite> spr;
Cache<const ZARN_VfxTex::Frames> sheets;

Ref<Texture> LoadAuthored(std::string_view name) {
    Ref<Texture> texture = ZARN_Res::Load<Texture>(fmt::format("ZARN_VFX/{}", name.substr(1)));
    if (!texture) {
        Log::Warning("[ZARN_VFX] thieu tai san {}", name);
    }
    // A null is stored too, so a missing file is looked for and warned about once.
    return tex[std::string(name)] = texture;
}

Bitmap Paint(Int2 size, const ZARN_VfxTex::Painter& painter) {
    const auto byte = [](float value) {
        // Clamping first keeps a painter's stray value, such as 1.2, from overflowing the byte.
        return static_cast<std::uint8_t>(ToInt(Clamp01(value) * 255));
    };
    Bitmap pixels(size.x, size.y);
    for (int row = 0; row < size.y; ++row) {
        for (int column = 0; column < size.x; ++column) {
            // The half moves from the pixel's corner to its centre: a width of 4 gives u = -0.75,
            // -0.25, 0.25 and 0.75.
            const Vec2 centre = (Vec2(column, row) + 0.5f) / Vec2(size) * 2.0f - 1.0f;
            const ZARN_VfxTex::Texel texel = painter(centre.x, centre.y);
            const std::uint8_t grey = byte(texel.light);
            pixels.At(column, row) = {grey, grey, grey, byte(texel.alpha)};
        }
    }
    return pixels;
}

Ref<Sprite> WholeSprite(const std::string& cacheKey, std::string_view name, Vec2 pivot) {
    if (const auto found = spr.find(cacheKey); found != spr.end()) {
        return found->second;
    }
    const Ref<Texture> texture = ZARN_VfxTex::Get(name);
    if (!texture) {
        return nullptr;
    }
    const SpriteOptions options{.pivot = pivot,
                                .pixelsPerUnit = static_cast<float>(texture->Width())};
    return spr[cacheKey] = std::make_shared<Sprite>(texture, options);
}

}  // namespace

Ref<Texture> ZARN_VfxTex::Get(std::string_view name) {
    if (const auto found = tex.find(name); found != tex.end()) {
        return found->second;
    }
    if (name.starts_with('@')) {
        return LoadAuthored(name);
    }
    // The iterator points into the table and not into the temporary span, so it may outlive it.
    const auto motif = std::ranges::find(VfxMotifs(), name, &VfxMotif::key);
    return motif == VfxMotifs().end() ? nullptr : Make(name, motif->size, motif->paint);
}

Ref<Texture> ZARN_VfxTex::Make(std::string_view name, Int2 size, const Painter& painter,
                               bool mipmaps) {
    // The name alone decides: if it is taken, the size, painter and mipmaps passed here are
    // ignored.
    if (const auto found = tex.find(name); found != tex.end()) {
        return found->second;
    }
    const Sampling sampling{.wrap = name == "noise" ? TextureWrap::Repeat : TextureWrap::Clamp,
                            .mipmaps = mipmaps};
    const auto texture = std::make_shared<Texture>(Paint(size, painter), sampling);
    texture->SetName(fmt::format("ZARN_VFX_{}", name));
    return tex[std::string(name)] = texture;
}

Ref<Sprite> ZARN_VfxTex::Sprite(std::string_view name) {
    // Inside the class, `Sprite` means this method, so the type needs its namespace.
    const Ref<Orvessa::Sprite> sprite = WholeSprite(std::string(name), name, Vec2(0.5f));
    if (sprite) {
        sprite->SetName(fmt::format("ZARN_VFX_{}", name));
    }
    return sprite;
}

Ref<Sprite> ZARN_VfxTex::SpriteP(std::string_view name, Vec2 pivot) {
    // Pivots that agree to three decimals share one sprite: 0.5001 and 0.5004 both become "0.500".
    return WholeSprite(fmt::format("{}|{:.3f},{:.3f}", name, pivot.x, pivot.y), name, pivot);
}

Ref<const ZARN_VfxTex::Frames> ZARN_VfxTex::Sheet(std::string_view name, int columns, int rows) {
    const std::string key = fmt::format("{}|{}x{}", name, columns, rows);
    if (const auto found = sheets.find(key); found != sheets.end()) {
        return found->second;
    }
    const Ref<Texture> texture = Get(name);
    if (!texture || columns < 1 || rows < 1) {
        return nullptr;
    }
    return sheets[key] = std::make_shared<const Frames>(SheetFrames(texture, {columns, rows}));
}

int ZARN_VfxTex::Generated() {
    // Counts the null entries of missing files as well.
    return Count(tex);
}

}  // namespace Orvessa::Keepwright
