/*
 * Ties each effect key to the function that adds its module, and starts effects by key. A call
 * takes a module from `ZARN_VfxPool`, which builds one from the table if none is waiting, and then
 * passes it the profile and the shot, cast or hit. A key that is unknown, or whose module is of
 * another class, draws nothing in `Cast`, `Projectile` and `Impact`.
 */
#include "effects/playback/registry.hpp"

#include "effects/modules/kinds.hpp"
#include "effects/modules/weapon.hpp"
#include "effects/playback/pool.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace VfxKinds;

// Several keys may share a function, as the four gathering casts do, yet their modules wait in
// separate stacks because the pool files them by key. Rows with `.warm = false` are passed over by
// `ZARN_VfxPool::Warm` and built when first asked for.
constexpr VfxKind kKinds[] = {
    {.key = "RUN", .add = Run},
    {.key = "WEAPON_ENERGY", .add = Weapon},
    {.key = "CAST_DRAGON_GATHER", .add = CastDragon},
    {.key = "PROJECTILE_DRAGON_PALM", .add = ProjDragon},
    {.key = "IMPACT_DRAGON_PALM", .add = ImpDragon},
    {.key = "CAST_PALM_GATHER", .add = CastGather},
    {.key = "CAST_POISON_GATHER", .add = CastGather},
    {.key = "CAST_WATER_GATHER", .add = CastGather},
    {.key = "CAST_BLADE_CHARGE", .add = CastGather},
    {.key = "CAST_SWORD_SUMMON", .add = CastSword},
    {.key = "PROJECTILE_PALM", .add = ProjPalm},
    {.key = "PROJECTILE_BLADE_ENERGY", .add = ProjBlade},
    {.key = "PROJECTILE_FLYING_SWORD", .add = ProjSword},
    {.key = "PROJECTILE_ICE", .add = ProjIce},
    {.key = "PROJECTILE_WATER_PALM", .add = ProjWaterPalm, .warm = false},
    {.key = "IMPACT_FIRE_PALM", .add = ImpFirePalm},
    {.key = "IMPACT_BLADE_CROSS", .add = ImpBlade},
    {.key = "IMPACT_SWORD", .add = ImpSword},
    {.key = "IMPACT_POISON_BLOOM", .add = ImpPoison},
    {.key = "IMPACT_ICE", .add = ImpIce},
    {.key = "IMPACT_WATER_BLOOM", .add = ImpWaterBloom, .warm = false},
    {.key = "IMPACT_ICE_PILLARS", .add = ImpIcePillars, .warm = false},
    {.key = "IMPACT_FROST_SHATTER", .add = ImpFrostShatter, .warm = false},
    {.key = "IMPACT_LOTUS_HEAL", .add = ImpLotusHeal, .warm = false},
    {.key = "IMPACT_AOE_TUTUONG", .add = ImpTuTuong},
    {.key = "IMPACT_TARGET_MARK", .add = ImpMark},
    {.key = "TELEGRAPH_TUTUONG", .add = Telegraph},
    {.key = "ACT_KIMCANG", .add = ActKimCang},
    {.key = "STATUS_POISON", .add = StPoison},
    {.key = "STATUS_SLOW", .add = StSlow},
    {.key = "STATUS_BURN", .add = StBurn},
    {.key = "STATUS_STUN", .add = StStun},
    {.key = "STATUS_REFLECT", .add = StAlaHan},
    {.key = "STATUS_REFLECT_TEAM", .add = StAlaHan},
    {.key = "STATUS_SHIELD", .add = StKimCang},
    {.key = "STATUS_SHIELD_TEAM", .add = StKimCang, .warm = false},
    {.key = "STATUS_LOTUS", .add = StLotus, .warm = false},
    {.key = "REFLECT_KIMQUANG", .add = Reflect},
    {.key = "REFLECT_KIMCANG", .add = Reflect},
};

}  // namespace

std::span<const VfxKind> ZARN_VfxModules::Kinds() {
    // The table is static, so the span stays valid for the whole program.
    return kKinds;
}

std::vector<std::string_view> ZARN_VfxModules::ALL() {
    std::vector<std::string_view> keys;
    for (const VfxKind& kind : kKinds) {
        // Leaves out RUN and the team variants: STATUS_SHIELD is listed, STATUS_SHIELD_TEAM is
        // not.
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
    // Used without a check, unlike the other calls, so it depends on the WEAPON_ENERGY row being
    // present and adding a `ZARN_VfxWeapon`.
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

// The status is handed over before its run has begun, and may be empty. The caller must start it:
// `Release` ignores a module that is not alive, so one left unstarted does not find its way back
// to the pool.
Handle<ZARN_VfxStatus> ZARN_VfxModules::NewStatus(std::string_view key) {
    return ZARN_VfxPool::Get<ZARN_VfxStatus>(key);
}

}  // namespace Orvessa::Keepwright
