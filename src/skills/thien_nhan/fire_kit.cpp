/*
 * Builds the fire, smoke and sparks for the sect's skills, and the mesh actors for hot objects and
 * the spear. TnkFlames and FireRing only choose spots on the ground and pass each to TnFire, which
 * draws the flame and its smoke. Timing is left to the callers: each call bills its pictures at
 * once. Apart from the set of mesh names already logged, nothing is kept here between calls. A
 * spear is made with MakeTnSpear first and then moved with PlaceTnSpear.
 */
#include "skills/thien_nhan/fire_kit.hpp"

#include <set>

#include "core/format.hpp"
#include "core/log.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright::Skills {

void TnFire(Seq& fx, Vec3 at, const FireLook& look) {
    // Life and height are rolled once, so that the smoke fits its own flame. A flame of 0.5 m and
    // 0.7 s gets smoke that starts 0.45 m up and lasts 1.12 s.
    const float life = look.life();
    const float height = look.grown();
    fx.Bill(kFlameFilm.Film(), {.at = at,
                                .life = life,
                                .size = Metres(look.born, height),
                                .color = {1, 0.85f, 0.75f, look.alpha},
                                .fps = 24});
    fx.Bill(kSmokeFilm.Film(), {.at = at + kUp * (0.9f * height),
                                .life = 1.6f * life,
                                .size = Metres(0.4f * height, 0.8f * height),
                                .color = {0.25f, 0.21f, 0.19f, 0.2f},
                                .fin = 0.25f,
                                .rot = kAnyAngle,
                                .v = kUp * 0.55f + InBall() * 0.12f});
}

void TnkFlames(Seq& fx, Vec3 middle, float radius, int count, const FireLook& look) {
    for (int i = 0; i < count; ++i) {
        // The square root spreads the flames evenly over the disc; without it they would crowd the
        // middle. A draw of 0.25 gives half the radius, which encloses a quarter of the area.
        const float out = radius * std::sqrt(Random::Shared().Value());
        TnFire(fx, Gd(middle + Compass(kAnyAngle()) * out, 0.02f), look);
    }
}

void FireRing(Seq& fx, Vec3 middle, float radius, int count, const FireLook& look) {
    for (int i = 0; i < count; ++i) {
        TnFire(fx, Gd(middle + Compass(360.0f * i / count) * radius, 0.02f), look);
    }
}

// `radius` scales the flash, the fireball and the smoke. `power` scales only how fast the sparks
// fly outward, not how fast they rise.
void TnkBurst(Seq& fx, Vec3 at, float radius, float power) {
    fx.Bill(Q_BURST, {.at = at + kUp * 0.5f,
                      .life = 0.45f,
                      .size = Metres(0.3f * radius, 0.7f * radius),
                      .color = {1, 0.85f, 0.75f, 0.95f},
                      .fin = 0.03f,
                      .rot = kAnyAngle});
    fx.Bill(kFireballFilm.Film(), {.at = at + kUp * 0.45f,
                                   .life = 0.6f,
                                   .size = Metres(0.35f * radius, 0.85f * radius),
                                   .color = {1, 0.8f, 0.7f, 0.95f},
                                   .fin = 0.03f,
                                   .rot = kAnyAngle});
    for (int i = 0; i < 10; ++i) {
        const Vec3 outward = Compass(kAnyAngle()) * (Roll(1, 2.4f)() * power);
        fx.Bill(Q_EMBER, {.at = at + kUp * 0.4f,
                          .life = {0.6f, 1},
                          .size = {0.05f, 0.1f},
                          .color = {1, 0.7f, 0.45f},
                          .fin = 0.02f,
                          .v = outward + kUp * Roll(1.2f, 2.8f)(),
                          .grav = true});
    }
    for (int i = 0; i < 3; ++i) {
        fx.Bill(kSmokeFilm.Film(), {.at = at + kUp * 0.5f + InBall() * (0.3f * radius),
                                    .life = {1.2f, 1.7f},
                                    .size = Metres(0.2f * radius, 0.55f * radius),
                                    .color = {0.18f, 0.13f, 0.12f, 0.5f},
                                    .v = kUp * 0.4f});
    }
}

MA MakeHotThing(Seq& fx, const std::string& mesh, std::string_view label) {
    constexpr std::string_view kShader = "ZARN_W3DFxMeteor";
    static std::set<std::string> noted;
    // Keyed by mesh alone, so a second label for the same mesh isn't logged. The loads here only
    // feed the log line; the actor is made whatever they find.
    if (noted.insert(mesh).second) {
        const auto shader = ZARN_Res::Load<Shader>("ZARN_World3D/" + std::string(kShader));
        Log::Info("[BENCH] TN {}: mesh {} mat {}", label,
                  Format::Bool(MeshDef::LoadMesh(mesh) != nullptr), Format::Bool(!!shader));
    }
    return MakeMA(fx, mesh, kShader);
}

MA MakeTnSpear(Seq& fx, float glow) {
    const MA spear = MakeMA(fx, "TN_SPEAR");
    spear.Tint({1, 0.85f, 0.75f});
    spear.Set("_GlowCol", {2, 0.55f, 0.25f});
    spear.Set("_Glow", 0.35f * glow);
    spear.Set("_Rim", {1, 0.35f, 0.2f, 1.6f});
    return spear;
}

void PlaceTnSpear(const MA& spear, Vec3 tip, float size, Vec3 direction) {
    const Vec3 along = Normalized(direction);
    // Placed by its middle, half a length behind the tip: a 2 m spear is centred 1 m back.
    spear.Place({.at = tip - along * (size / 2), .size = size, .rot = FromToRotation(kUp, along)});
}

}  // namespace Orvessa::Keepwright::Skills
