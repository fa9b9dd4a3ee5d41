#include "world3d/city/damage.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "world3d/city/asset_table.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/city/planar_shadow.hpp"
#include "world3d/city/ruins.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/fire/w3d_fx.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum DamageState;

struct DamageLook {
    std::string_view word;
    float brightness = 1;
    float burn = 0;
};
/// By `DamageState`.
constexpr DamageLook kLooks[] = {
    {"NORMAL", 1, 0}, {"DAMAGED", 0.85f, 0.35f}, {"DESTROYED", 0.75f, 0.5f}};

constexpr Color kAshTint{0.20f, 0.18f, 0.17f};
constexpr float kAshBurn = 0.85f;
constexpr Vec3 kSquash{1, 0.42f, 1};
constexpr Vec3 kTilt{4, 0, -3};
constexpr float kFlameSeconds = 9;
constexpr float kSmokeSeconds = 14;

DamageState StateAt(float health) {
    if (health <= 0) {
        return DESTROYED;
    }
    return health <= 0.5f ? DAMAGED : NORMAL;
}

void Collapse(const City& city, const Live& live) {
    const bool burnt = ZARN_BuildingBurn::Ash(live.go);
    if (burnt) {
        ApplyTint(live.go, kAshTint, kAshBurn);
    }

    // The model's root stands at the city's origin, far from what it holds.
    const Vec3 pivot = city.PointOf(live.s.foot.Center());
    const Quat rotation = live.baseRot * Euler(kTilt);
    live.go->SetLocalPose(pivot - rotation * pivot, rotation, live.baseScale * kSquash);

    const float width = city.MPC * live.s.foot.width;
    ZARN_W3DFx::Fire(city.FootCenter(live), width, kFlameSeconds);
    ZARN_W3DFx::Dust(city.FootCenter(live), width);
    ZARN_W3DShadow::DropShadow(live.go);
    Ruins(city, live, burnt);
}

void ShowState(const City& city, const Live& live, float health) {
    const DamageLook& look = kLooks[static_cast<int>(live.state)];
    ApplyTint(live.go, AssetTable::LevelTint(live.s.level) * look.brightness, look.burn);
    Log::Info("[W3DCITY] {} sim#{} -> {} (hp {})", live.s.type, live.s.simIndex, look.word,
              Format::Number(health, "0.00"));
    if (live.state == DAMAGED) {
        ZARN_W3DFx::Smoke(city.FootCenter(live) + kUp * 0.8f, kSmokeSeconds);
    } else if (live.state == DESTROYED) {
        Collapse(city, live);
    }
}

}  // namespace

void ShowDamage(City& city) {
    for (Live& live : city.lives) {
        if (!live.go || live.s.simIndex < 0 || live.s.type == "GATE") {
            continue;
        }
        const float health = live.s.Hp01();
        ZARN_BuildingBurn::Tick({.model = live.go,
                                 .center = city.FootCenter(live),
                                 .type = live.s.type,
                                 .foot = live.s.foot,
                                 .health = health,
                                 .parent = city.cityRoot,
                                 .layer = KitLibrary::Layer,
                                 .metresPerCell = city.MPC});
        if (std::exchange(live.state, StateAt(health)) != StateAt(health)) {
            ShowState(city, live, health);
        }
    }
}

}  // namespace Orvessa::Keepwright
