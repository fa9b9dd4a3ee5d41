#include "engine/particles/particle_asset.hpp"

#include <nlohmann/json.hpp>

#include "engine/assets/resource_source.hpp"
#include "engine/particles/particle_json.hpp"

namespace Orvessa {
namespace {

using Json = nlohmann::json;

template <Loadable T>
Ref<T> LoadNamed(const Json& description, const char* field, const ResourceFile& file) {
    const std::string path = description.value(field, "");
    if (path.empty()) {
        return nullptr;
    }
    Ref<T> asset = file.source.Load<T>(path);
    if (!asset) {
        throw std::runtime_error(fmt::format("its {} {} is missing", field, path));
    }
    return asset;
}

ParticleAsset::Emitter ReadEmitter(Json description, const ResourceFile& file) {
    const auto material =
        std::make_shared<Material>(LoadNamed<Shader>(description, "shader", file));
    material->SetMainTexture(LoadNamed<Texture>(description, "texture", file));
    description.erase("shader");
    description.erase("texture");
    // Without further words it is one picture, which follows the whole effect.
    ParticleEffect effect{.duration = 0.1f,
                          .space = ParticleSpace::Plane,
                          .scaling = ParticleScaling::ShapeSizeAndSpeed};
    if (!description.contains("emission")) {
        effect.emission.bursts = {{.count = 1}};
    }
    ReadParticleEffect(description, effect);
    return {.effect = std::move(effect), .material = material};
}

}  // namespace

Ref<ParticleAsset> ParticleAsset::FromFile(const ResourceFile& file) {
    const auto asset = std::make_shared<ParticleAsset>();
    for (const Json& description : Json::parse(file.bytes)) {
        asset->emitters.push_back(ReadEmitter(description, file));
    }
    return asset;
}

}  // namespace Orvessa
