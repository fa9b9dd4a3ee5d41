/*
 * Walks a model's materials, inactive parts included, and sharpens the sampling of their colour
 * and normal maps until the object is destroyed.
 */
#include "heroes/preview/texture_sharpener.hpp"

#include "engine/render/renderer.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnUnlessZero SharpensTextures{"-zarncssharp"};

}  // namespace

TextureSharpener::TextureSharpener(Handle<Node> model) {
    if (!SharpensTextures()) {
        return;
    }
    for (const Handle<Renderer>& part : model->GetAllInTree<Renderer>(Inactive::Include)) {
        for (const Ref<Material>& material : part->materials) {
            for (const char* map : {"_MainTex", "_BaseMap", "_BumpMap"}) {
                Sharpen(material ? material->GetTexture(map) : nullptr);
            }
        }
    }
}

TextureSharpener::~TextureSharpener() {
    for (const auto& [texture, sampling] : before_) {
        texture->sampling = sampling;
    }
}

void TextureSharpener::Sharpen(const Ref<Texture>& texture) {
    // Several materials may share a texture. Only its first visit stores the settings; a second
    // would otherwise record the sharpened ones as the original. The negative bias below picks
    // finer mip levels.
    if (texture && before_.emplace(texture, texture->sampling).second) {
        texture->sampling.anisotropy = 8;
        texture->sampling.mipBias = -0.6f;
        texture->sampling.filter = TextureFilter::Trilinear;
    }
}

}  // namespace Orvessa::Keepwright
