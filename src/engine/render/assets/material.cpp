/*
 * Keeps a material's changeable state as properties under fixed names, and its keywords as bits of
 * one mask. The constructor first takes over the shader's queue and defaults, and the setters then
 * replace single values. Blending, depth and culling are stored as plain floats, like any other
 * property.
 */
#include "engine/render/assets/material.hpp"

namespace Orvessa {
namespace {

template <class Enumeration>
float NumberOf(Enumeration value) {
    return static_cast<float>(static_cast<int>(value));
}

}  // namespace

const Ref<Material>& Material::DefaultSprite() {
    static const auto material = std::make_shared<Material>(Shader::DefaultSprite(), "Sprite");
    return material;
}

const Ref<Material>& Material::DefaultUi() {
    static const auto material = std::make_shared<Material>(Shader::DefaultUi(), "Ui");
    return material;
}

// The shader is settled before the body runs, so it can lend its name when none is given.
Material::Material(Ref<Shader> shader, std::string name)
    : shader_(shader ? std::move(shader) : Ref<Shader>(Shader::DefaultSprite())) {
    SetName(name.empty() ? std::string(shader_->Name()) : std::move(name));
    queue = shader_->Source().queue;
    Merge(shader_->Source().defaults);
}

Ref<Material> Material::Clone() const {
    return std::make_shared<Material>(*this);
}

void Material::SetMainTextureTiling(Vec2 scale, Vec2 offset) {
    // Packed into one vector: a scale of (2, 2) with an offset of (0.5, 0) is kept as (2, 2, 0.5,
    // 0).
    SetVector("_MainTex_ST", {scale, offset});
}

void Material::SetBlend(BlendFactor source, BlendFactor destination) {
    SetFloat("_SrcBlend", NumberOf(source));
    SetFloat("_DstBlend", NumberOf(destination));
}

void Material::SetDepth(Comparison test, bool write) {
    SetFloat("_ZTest", NumberOf(test));
    SetFloat("_ZWrite", write ? 1 : 0);
}

void Material::SetCull(CullMode mode) {
    SetFloat("_Cull", NumberOf(mode));
}

void Material::SetKeyword(std::string_view keyword, bool enabled) {
    const std::uint32_t bit = shader_->KeywordBit(keyword);
    // A bit of 0 changes nothing either way. With 0101 set, turning 0100 off leaves 0001.
    keywords_ = enabled ? keywords_ | bit : keywords_ & ~bit;
}

std::vector<std::string> Material::Keywords() const {
    std::vector<std::string> enabled;
    // Listed in the shader's order, not in that of switching on.
    for (const std::string& keyword : shader_->Source().keywords) {
        if (keywords_ & shader_->KeywordBit(keyword)) {
            enabled.push_back(keyword);
        }
    }
    return enabled;
}

std::string Material::Tag(std::string_view key) const {
    const auto& tags = shader_->Source().tags;
    const auto found = tags.find(key);
    return found == tags.end() ? "" : found->second;
}

}  // namespace Orvessa
