/*
 * Converts the file's materials into engine materials with the lit or the unlit shader.
 * `ReadMaterials` passes them all through one `MaterialReader`, whose texture cache lets materials
 * share a decoded picture and whose pixel count runs over the whole model.
 */
#include "engine/render/gltf/readers.hpp"

namespace Orvessa::Gltf {
namespace {

/// In all of one model's pictures.
constexpr std::size_t kMaxPixels = 128 << 20;

// Starts from opaque black, so a list of three keeps alpha 1: an emission of (0.5, 0, 0) becomes
// (0.5, 0, 0, 1). Numbers past the fourth are ignored.
Color ColorOf(const std::vector<double>& numbers) {
    Vec4 color(0, 0, 0, 1);
    for (int i = 0; i < std::min(Count(numbers), Vec4::length()); ++i) {
        color[i] = static_cast<float>(numbers[i]);
    }
    return {color.x, color.y, color.z, color.w};
}

class MaterialReader {
public:
    explicit MaterialReader(const Document& document) : document_(document) {}

    Ref<Material> Read(const tinygltf::Material& source) {
        const bool unlit = source.extensions.contains("KHR_materials_unlit");
        auto material =
            std::make_shared<Material>(unlit ? Shader::Unlit() : Shader::Lit(), source.name);
        const tinygltf::PbrMetallicRoughness& surface = source.pbrMetallicRoughness;
        material->SetMainColor(ColorOf(surface.baseColorFactor));
        material->SetMainTexture(TextureAt(surface.baseColorTexture.index));
        material->SetFloat("_Metallic", static_cast<float>(surface.metallicFactor));
        // Glossiness is roughness reversed: 0.3 becomes 0.7. A roughness of 1.5 would give -0.5
        // and is clamped to 0.
        material->SetFloat("_Glossiness", Clamp01(1 - static_cast<float>(surface.roughnessFactor)));
        material->SetColor("_EmissionColor", ColorOf(source.emissiveFactor));
        // The keyword is set only along with a texture, so the shader variant for normal maps is
        // not chosen when `TextureAt` gives none.
        if (Ref<Texture> normals = TextureAt(source.normalTexture.index)) {
            material->SetTexture("_BumpMap", std::move(normals));
            material->SetKeyword("_NORMALMAP", true);
        }
        material->SetCull(source.doubleSided ? CullMode::Off : CullMode::Back);
        SetTransparency(*material, source);
        return material;
    }

private:
    // Any other mode, such as "OPAQUE", leaves the material as its shader set it up.
    static void SetTransparency(Material& material, const tinygltf::Material& source) {
        if (source.alphaMode == "MASK") {
            material.SetKeyword("_CUTOUT", true);
            material.SetFloat("_Cutoff", static_cast<float>(source.alphaCutoff));
            material.queue = RenderQueue::kCutout;
        } else if (source.alphaMode == "BLEND") {
            // An alpha of 0.25 keeps three quarters of what is already in the picture, so the
            // result depends on drawing order; hence the separate queue.
            material.SetBlend(BlendFactor::SrcAlpha, BlendFactor::OneMinusSrcAlpha);
            material.SetDepth(Comparison::LessEqual, false);
            material.queue = RenderQueue::kTransparent;
        }
    }

    /// None for -1, and for a picture that is not in the file's own buffer.
    Ref<Texture> TextureAt(int index) {
        if (index < 0) {
            return nullptr;
        }
        const tinygltf::Texture& source = At(document_.File().textures, index);
        const tinygltf::Image& image = At(document_.File().images, source.source);
        // Cached by texture, not by image, because the sampling belongs to the texture. For a
        // picture outside the buffer the new entry stays null, and that null is returned.
        Ref<Texture>& texture = textures_[index];
        if (!texture && image.bufferView >= 0) {
            texture = std::make_shared<Texture>(
                Bitmap::Decode(document_.ViewBytes(image.bufferView)), SamplingOf(source));
            texture->SetName(image.name);
            // Counted only when decoded, so a texture that several materials use counts once.
            // Eight pictures of 4096 by 4096 just reach the limit.
            pixels_ += texture->Pixels().Pixels().size();
            Require(pixels_ <= kMaxPixels, "the pictures are too large");
        }
        return texture;
    }

    Sampling SamplingOf(const tinygltf::Texture& texture) const {
        // A default `Sampler` states no filter and repeats, which comes out below as linear,
        // repeating and with mipmaps.
        const tinygltf::Sampler sampler = texture.sampler < 0
                                              ? tinygltf::Sampler()
                                              : At(document_.File().samplers, texture.sampler);
        // Only `magFilter` and `wrapS` decide. The horizontal wrap serves both directions, and
        // mirrored repeat is treated as plain repeat.
        const bool point = sampler.magFilter == TINYGLTF_TEXTURE_FILTER_NEAREST;
        const bool clamped = sampler.wrapS == TINYGLTF_TEXTURE_WRAP_CLAMP_TO_EDGE;
        return {.filter = point ? TextureFilter::Point : TextureFilter::Linear,
                .wrap = clamped ? TextureWrap::Clamp : TextureWrap::Repeat,
                .mipmaps = !point};
    }

    const Document& document_;
    std::map<int, Ref<Texture>> textures_;
    std::size_t pixels_ = 0;
};

}  // namespace

std::vector<Ref<Material>> ReadMaterials(const Document& document) {
    MaterialReader reader(document);
    std::vector<Ref<Material>> materials;
    for (const tinygltf::Material& source : document.File().materials) {
        materials.push_back(reader.Read(source));
    }
    // Added after the loop, so the file's material numbers still match their positions and
    // `back()` finds the default even when the file has no materials.
    materials.push_back(std::make_shared<Material>(Shader::Lit()));
    return materials;
}

}  // namespace Orvessa::Gltf
