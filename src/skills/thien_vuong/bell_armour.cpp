// A bell of glass drops over the hero, and flashes when the hero is hurt.
#include "engine/render/assets/mesh.hpp"
#include "engine/render/assets/painting.hpp"
#include "skills/thien_vuong/thien_vuong.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// Also the divisor for the texture's height in MakeWall, so the top ring has to end exactly here
// for the picture to span the whole bell.
constexpr float kHeight = 1.1f;

Ref<Mesh> MakeWall() {
    // Each ring gets 41 points. The last lies where the first does but has u = 1 instead of 0;
    // without it the final strip would squeeze the whole texture in backwards.
    constexpr int kColumns = 40;
    // From the open mouth up to the crown. The last radius of 0 draws all points of that ring
    // together and closes the top.
    constexpr struct {
        float radius, height;
    } kRings[] = {{0.52f, 0},     {0.5f, 0.04f},  {0.44f, 0.1f},  {0.4f, 0.2f},  {0.39f, 0.35f},
                  {0.39f, 0.55f}, {0.4f, 0.72f},  {0.38f, 0.82f}, {0.32f, 0.9f}, {0.2f, 0.96f},
                  {0.09f, 0.99f}, {0.08f, 1.08f}, {0, kHeight}};
    MeshData data;
    for (const auto& ring : kRings) {
        for (int column = 0; column <= kColumns; ++column) {
            const float u = static_cast<float>(column) / kColumns;
            const Vec3 outward(std::cos(2 * kPi * u), 0, std::sin(2 * kPi * u));
            data.positions.push_back(outward * ring.radius + kUp * ring.height);
            data.uvs.emplace_back(u, ring.height / kHeight);
        }
    }
    // Relies on the order of the loops above: whole rings, one after another, of kColumns + 1
    // points. The normals are worked out from the joined faces, so that call has to come after
    // this one.
    JoinRows(data, {kColumns + 1, Count(kRings)});
    data.RecalculateNormals();
    return std::make_shared<Mesh>(std::move(data), "TVC_BELL");
}

/// In grey, for the bell's tint.
Ref<Texture> PaintWall() {
    const Ref<Texture> wall = PaintColor({128, 128}, [](Vec2 at) {
        // Turns -1 to 1 into 0 to 1, to match the v that MakeWall gives: the band at 0.8 sits 0.88
        // m up the bell.
        const float v = (at.y + 1) / 2;
        const bool isBand = std::abs(v - 0.8f) < 0.015f || std::abs(v - 0.7f) < 0.02f ||
                            std::abs(v - 0.25f) < 0.02f;
        // The factor on at.x must stay a whole number. Across a width of 2 it gives 8 lines, and
        // the pattern meets itself where the wall closes.
        const bool isLine =
            v > 0.33f && v < 0.65f && std::abs(Repeat(3 * v + 4 * at.x, 1) - 0.5f) < 0.06f;
        const float light = isBand ? 1.0f : isLine ? 0.88f : 0.12f;
        return Color{light, light, light};
    });
    wall->SetName("TVC_BELL_TEX");
    return wall;
}

/// A bell that stands on its open mouth, with bands and slanting lines on its wall.
const MeshDef& TvBell() {
    // Built on the first call and shared by all later ones, so the mesh and the texture are made
    // once.
    static const MeshDef bell{.mesh = MakeWall(), .tex = PaintWall(), .size = kHeight};
    return bell;
}

constexpr float kLands = 0.25f;

/// Of the battle's hero; none outside of a battle.
std::optional<float> HeroHealth() {
    const Sim::Unit* hero = Stage::HeroUnit();
    return hero != nullptr ? std::optional(hero->health) : std::nullopt;
}

struct BellArmour {
    BellGuard guard{};
    MA bell{};
    std::optional<float> lastHp{};
    float flash = 0;

    bool operator()(Seq& fx) {
        if (!guard.Tick(fx)) {
            return false;
        }
        if (fx.First()) {
            bell = MakeMA(fx, TvBell(), "ZARN_W3DGlassBell");
            bell.Tint({1, 0.45f, 0.2f});
            bell.Set("_RimCol", {1, 0.78f, 0.35f});
            bell.Set("_Body", 0.16f);
            bell.Set("_RimPow", 2.6f);
        }
        // Runs even when the guard has no place to show the bell, so lastHp stays current and an
        // old loss does not flash later.
        NoticeHits(fx.t - fx.t0);
        if (guard.at) {
            Place(fx, *guard.at);
        }
        return true;
    }

private:
    void NoticeHits(float seconds) {
        constexpr float kLeastHit = 0.5f;
        const std::optional<float> health = HeroHealth();
        // Needs two readings, so the first step and the time outside of a battle give no flash. A
        // fall from 100 to 99.6 is ignored, and one to 99 counts. The comparison is with the
        // previous step, so a slow drain does not light the bell.
        if (health && lastHp && *health < *lastHp - kLeastHit) {
            flash = 1;
        }
        lastHp = health;
        // A full flash dies in a quarter of a second. The floor of 0 keeps a long step from making
        // it negative.
        flash = std::max(flash - 4 * seconds, 0.0f);
    }

    void Place(Seq& fx, Vec3 at) const {
        // The bell starts 1.4 m up and is down at kLands; halfway there, at 0.125 s, it is 0.7 m
        // up.
        const float fallen = SmoothStep(0, 1, fx.t / kLands);
        bell.Place({.at = Gd(at, 1.4f * (1 - fallen)),
                    .size = 2.6f,
                    .rot = AngleAxis(30 * fx.t, kUp),
                    .feet = true});
        // The guard's own alpha is multiplied by a slow pulse between 0.45 and 0.65.
        bell.Fade(guard.alpha * (0.55f + 0.1f * std::sin(4 * fx.t)));
        // The landing gives a flash of its own, 1 at kLands and about 0.37 a sixth of a second
        // later. It is added to that of a hit, so the sum can pass 1.
        bell.Set("_Flash", flash + (fx.t < kLands ? 0 : std::exp(-6 * (fx.t - kLands))));
        if (fx.Once(kLands)) {
            fx.Sound(
                "tv_bell_armor",
                {.priority = ZarnPrio::PlayerAction, .volume = 0.7f, .at = at, .screen = false});
            fx.Kick(-kUp, 5, 0.18f);
        }
    }
};

}  // namespace

EffectStep TvcKimChung() {
    return BellArmour{};
}

}  // namespace Orvessa::Keepwright::Skills
