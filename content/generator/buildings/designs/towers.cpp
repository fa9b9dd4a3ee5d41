// The defences that stand tall.

#include "content/generator/buildings/designs/designs.hpp"
#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/buildings/pieces/structure.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

// The red disc sits 0.045 from the hub, 0.01 beyond half the wheel's 0.07 thickness, so that the
// two flat faces don't share a plane.
void ArcheryTarget(const Builder& site) {
    site.Bar({0, 0, 0.08f}, {0, 0.55f, 0.08f}, 0.08f, kWood);
    Wheel(site.Above(0.52f), 0.27f, 0.07f, kCanvas);
    site.At({.at = {0, 0.52f, 0}, .pitch = -90}).Disc({0, 0.045f, 0}, 0.13f, 8, kRedCloth);
}

/// An eight-sided tower with a flared head.
Builder RoundTower(const Builder& site, const Style& style, float radius, float height) {
    site.Lathe({.profile = {{radius * 1.25f, 0}, {radius * 1.2f, style.plinthHeight}},
                .finish = style.plinth});
    site.Lathe({.profile = {{radius, 0}, {radius * 0.9f, height / 2}, {radius * 0.8f, height}},
                .open = true,
                .finish = style.rampart});
    // The head starts 0.1 below the top of the shaft at the shaft's own radius, which hides the
    // join, then flares out and ends at height + 0.2. That is the level returned, so callers build
    // on top of the head.
    site.Lathe({.profile = {{radius * 0.8f, height - 0.1f},
                            {radius, height + 0.06f},
                            {radius, height + 0.2f}},
                .finish = style.stage == 1 ? kWood : kPaleStone});
    // The wall narrows as it rises, hence the door's slight pitch. It stands on top of the plinth,
    // not on the ground.
    Door(site.At({.at = {0, style.plinthHeight, -radius * 0.91f}, .pitch = 4}), style,
         {radius * 0.36f, 0.45f});
    return site.Above(height + 0.2f);
}

void Orb(const Builder& site, float radius) {
    site.Blob({.radii = glm::vec3(radius),
               .sides = 8,
               .bands = 5,
               .smooth = true,
               .finish = {.colour = kSpark.colour}});
}

/// Three bent prongs that hold something above the origin.
void Prongs(const Builder& site, const Finish& metal) {
    // The prongs spread to 0.5 and close to 0.25 at a height of 1.1. LightningTower starts them at
    // 0.42, so their tips, at 1.52, bend in over an orb that is centred at 1.05 and ends at 1.39.
    for (const float angle : {20.0f, 140.0f, 260.0f}) {
        site.Sweep({.path = {OnCircle(angle, 0.15f), OnCircle(angle, 0.5f, 0.35f),
                             OnCircle(angle, 0.48f, 0.75f), OnCircle(angle, 0.25f, 1.1f)},
                    .radius = 0.09f,
                    .taper = 0.15f,
                    .finish = metal});
    }
}

}  // namespace

void ArcherTower(const Builder& site, const Style& style) {
    // The keep is 0.5 high at stage 2 and 0.8 at stage 3, while the last figure given to Stilts
    // shrinks by 0.17 a stage to offset part of that gain.
    const Builder base =
        style.stage == 1 ? site : Keep(site, style, {2.1f, 0.3f * style.stage - 0.1f, 2.1f});
    const Builder deck = Stilts(base, style, 1.25f, 1.55f - 0.17f * style.stage);
    for (const float yaw : {0.0f, 90.0f, 180.0f, 270.0f}) {
        deck.At({.yaw = yaw})
            .Box({.at = {0, 0, -0.66f},
                  .size = {1.3f, 0.3f, 0.06f},
                  .finish = style.stage == 1 ? kWattle : style.post.With(Pattern::Planks)});
    }
    Shelter(deck, style.OfDefence(), {1.2f, 0.98f, 1.2f});
    ArcheryTarget(site.At({.at = {0.8f, 0, -1.22f}, .yaw = 20}));
    // At x -1.1 the barrel reaches in to about -0.89. The keep of the later stages is 1.05 from
    // middle to side, so the barrel would stand partly inside it.
    if (style.stage == 1) {
        Barrel(site.At(-1.1f, 0, -0.2f));
    }
}

void Watchtower(const Builder& site, const Style& style) {
    const Builder top = Keep(site, style, {1.4f, 1.15f + 0.15f * style.stage, 1.4f});
    top.Box({.size = {1.05f, 0.26f, 1.05f}, .finish = style.wall});
    Shelter(top, style.OfDefence(), {1.0f, 0.85f, 1.0f});
    // A lantern reaches 0.5 below its origin, so this one ends 0.3 above the top, just clear of
    // the 0.26 high wall.
    Lantern(top.At(0, 0.8f, -0.62f));
    Banner(site.At(0.85f, 0, -0.8f), 1.35f, kRedCloth);
    SpearRack(site.At({.at = {-0.8f, 0, 0}, .yaw = 90, .scale = 0.8f}), style);
}

void LightningTower(const Builder& site, const Style& style) {
    const Builder top = RoundTower(site, style, 0.95f, 1.1f + 0.2f * style.stage);
    top.Lathe({.profile = {{1.12f, -0.04f}, {0.6f, 0.2f}, {0.3f, 0.5f}},
               .finish = kBlueGlaze.With(style.roof.pattern)});
    Prongs(top.Above(0.42f), style.metal);
    Orb(top.Above(1.05f), 0.34f);
}

void ThunderRod(const Builder& site, const Style& style) {
    const Builder floor = Emplacement(site, style, 0.85f);
    const int gongs = 1 + style.stage;
    const float height = 0.5f + 0.27f * gongs;
    floor.Lathe(
        {.profile = {{0.22f, 0}, {0.08f, 0.2f}, {0.06f, height}}, .sides = 6, .finish = kTimber});
    for (int i = 0; i < gongs; ++i) {
        // The gongs rise by 0.27 and narrow by 0.07 each. Stage 1 has two, at 0.38 and 0.65, on a
        // rod 1.04 high; as the height comes from the same count, the rod always outreaches its
        // last gong.
        floor.Above(0.38f + 0.27f * i)
            .Lathe({.profile = {{0.46f - 0.07f * i, 0}, {0.06f, 0.13f}},
                    .finish = style.stage == 1 ? kBronze : style.metal});
    }
    Orb(floor.Above(height + 0.1f), 0.2f);
}

void BombTower(const Builder& site, const Style& style) {
    const Builder top = Keep(site, style, {2.0f, 1.0f + 0.15f * style.stage, 2.0f});
    Battlements(top, style, glm::vec2(1.6f), 3);
    FirePot(top.At({.scale = 2.7f}), kIron);
    // Pots are 0.2 in radius, so at 1.22 they just clear the keep, whose sides are 1.0 from the
    // middle.
    FirePot(site.At(0.75f, 0, -1.22f), kIron);
    FirePot(site.At(-1.22f, 0, -0.3f), kIron);
}

void Beacon(const Builder& site, const Style& style) {
    const Builder top = RoundTower(site, style, 0.68f, 1.1f + 0.2f * style.stage);
    top.Lathe({.profile = {{0.25f, 0}, {0.62f, 0.26f}, {0.66f, 0.4f}}, .finish = style.metal});
    // Lies 0.01 above the bowl's rim, or the bowl's own top would share its plane.
    top.Disc({0, 0.41f, 0}, 0.55f, 8, kFlame);
    Flames(top.At({.at = {0, 0.4f, 0}, .scale = 2}));
    LogPile(site.At({.at = {-0.85f, 0, 0}, .yaw = 90, .scale = 0.6f}));
}

}  // namespace Orvessa::Keepwright::Content::Models
