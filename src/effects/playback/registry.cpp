#include "effects/playback/registry.hpp"

#include "effects/modules/kinds.hpp"
#include "effects/modules/weapon.hpp"
#include "effects/playback/pool.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace VfxKinds;

constexpr VfxKind kKinds[] = {
    {.key = "RUN", .add = Run},
    {.key = "WEAPON_ENERGY", .add = Weapon},
    {.key = "CAST_SWORD_SUMMON", .add = CastSword},
    {.key = "REFLECT_KIMQUANG", .add = Reflect},
    {.key = "REFLECT_KIMCANG", .add = Reflect},
};

}  // namespace

std::span<const VfxKind> ZARN_VfxModules::Kinds() {
    return kKinds;
}

std::vector<std::string_view> ZARN_VfxModules::ALL() {
    std::vector<std::string_view> keys;
    for (const VfxKind& kind : kKinds) {
        if (kind.key != "RUN" && !kind.key.ends_with("_TEAM")) {
            keys.push_back(kind.key);
        }
    }
    return keys;
}

void ZARN_VfxModules::Cast(std::string_view key, VfxProfile profile, const VfxCast& cast) {
    if (const auto taken = ZARN_VfxPool::Get<ZARN_VfxCast>(key)) {
        taken->Play(std::move(profile), cast);
    }
}

void ZARN_VfxModules::Weapon(VfxProfile profile, Handle<ZARN_VfxHost> caster, float duration,
                             float intensity) {
    ZARN_VfxPool::Get<ZARN_VfxWeapon>("WEAPON_ENERGY")
        ->Play(std::move(profile), caster, duration, intensity);
}

void ZARN_VfxModules::Projectile(std::string_view key, VfxProfile profile, const VfxFlight& shot) {
    if (const auto taken = ZARN_VfxPool::Get<ZARN_VfxProjectile>(key)) {
        taken->Launch(std::move(profile), shot);
    }
}

void ZARN_VfxModules::Impact(std::string_view key, VfxProfile profile, const VfxImpact& impact) {
    if (const auto taken = ZARN_VfxPool::Get<ZARN_VfxImpact>(key)) {
        taken->Play(std::move(profile), impact);
    }
}

Handle<ZARN_VfxStatus> ZARN_VfxModules::NewStatus(std::string_view key) {
    return ZARN_VfxPool::Get<ZARN_VfxStatus>(key);
}

}  // namespace Orvessa::Keepwright
