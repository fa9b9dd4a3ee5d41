// A shader with values for its properties.
#pragma once

#include "engine/render/assets/shader.hpp"

namespace Orvessa {

/// Starts with the shader's defaults, so `Has` tells which properties the shader offers.
class Material : public Asset, public Properties {
public:
    /// Shared materials of the default shaders. Clone one before changing it.
    static const Ref<Material>& DefaultSprite();
    static const Ref<Material>& DefaultUi();

    /// Without a shader it takes the default sprite shader.
    explicit Material(Ref<Shader> shader, std::string name = {});
    Ref<Material> Clone() const;

    const Ref<Shader>& GetShader() const { return shader_; }

    Ref<Texture> MainTexture() const { return GetTexture(kMainTexture); }
    void SetMainTexture(Ref<Texture> texture) { SetTexture(kMainTexture, std::move(texture)); }
    /// The main texture is read at uv * scale + offset.
    void SetMainTextureTiling(Vec2 scale, Vec2 offset = {0, 0});
    Color MainColor() const { return GetColor(kMainColor); }
    void SetMainColor(Color color) { SetColor(kMainColor, color); }

    // These reach shaders that leave the state to `_SrcBlend`, `_DstBlend`, `_ZTest`, `_ZWrite`
    // and `_Cull`, as the engine's own do.
    void SetBlend(BlendFactor source, BlendFactor destination);
    void SetDepth(Comparison test, bool write);
    void SetCull(CullMode mode);

    /// A keyword that the shader does not declare is ignored.
    void SetKeyword(std::string_view keyword, bool enabled);
    std::vector<std::string> Keywords() const;
    std::uint32_t KeywordBits() const { return keywords_; }
    /// The value of the shader's `#pragma tag`, or the empty text.
    std::string Tag(std::string_view key) const;

    int queue;  ///< see `RenderQueue`; starts as the shader's

private:
    Ref<Shader> shader_;
    std::uint32_t keywords_ = 0;
};

}  // namespace Orvessa
