#include "heroes/look/modular_def.hpp"

#include "core/log.hpp"
#include "data/json.hpp"
#include "engine/assets/text_asset.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

const ModMat* ModDef::FindMaterial(const std::string& name) const {
    const ModMat* found = nullptr;
    for (const ModMat& material : materials) {
        found = material.name == name ? &material : found;
    }
    return found;
}

Ref<const ModDef> LoadModDef() {
    constexpr const char* kPath = "ZARN_3D/MODULAR/SHAOLIN_MODULAR_APPEARANCE";
    static Ref<const ModDef> modDef;
    if (modDef) {
        return modDef;
    }
    if (const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>(kPath)) {
        Guarded([&] { modDef = std::make_shared<ModDef>(Data::FromJson<ModDef>(file->text)); });
    }
    if (!modDef) {
        Log::Warning("[ZARN3D] MODULAR thieu {}", kPath);
    }
    return modDef;
}

}  // namespace Orvessa::Keepwright
