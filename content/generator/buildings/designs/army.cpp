// Where troops are armed and quartered.

#include "content/generator/buildings/designs/designs.hpp"
#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/buildings/pieces/structure.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

void Furnace(const Builder& site, const Style& style) {
    const Finish body = style.stage == 1 ? kClay : style.rampart;
    const float height = 1.35f + 0.12f * style.stage;
    site.Lathe({.profile = {{0.66f, 0}, {0.62f, 0.66f}, {0.34f, 1.1f}, {0.27f, height}},
                .sides = 4,
                .open = true,
                .finish = body});
    site.Box({.at = {0, height, 0}, .size = {0.5f, 0.1f, 0.5f}, .finish = kIron});
    // Starts 0.02 below the top of the iron rim, so no gap shows under the fire.
    Flames(site.At({.at = {0, height + 0.08f, 0}, .scale = 0.75f}));
    // The four-sided body of radius 0.66 has its flat side 0.66 * cos 45° = 0.467 from the middle,
    // so 0.475 puts the glow just in front of it. The heart lies another 0.01 out, or the two
    // would flicker through each other.
    site.Panel({0, 0.1f, -0.475f}, {0.5f, 0.42f}, kFlame);
    site.Panel({0, 0.1f, -0.485f}, {0.3f, 0.24f}, kFlameHeart);
}

void Anvil(const Builder& site) {
    site.Lathe({.profile = {{0.22f, 0}, {0.19f, 0.22f}}, .sides = 6, .finish = kWood});
    site.Box({.at = {0, 0.22f, 0}, .size = {0.2f, 0.18f, 0.12f}, .taper = 1.7f, .finish = kIron});
    site.Sweep({.path = {{0.15f, 0.35f, 0}, {0.38f, 0.38f, 0}},
                .radius = 0.07f,
                .taper = 0,
                .finish = kIron});
}

/// A ridge tent, open toward -z.
void Tent(const Builder& site, const Finish& cloth) {
    const auto section = [](float z) {
        return Points{
            {-0.56f, 0, z}, {-0.46f, 0.34f, z}, {0, 0.86f, z}, {0.46f, 0.34f, z}, {0.56f, 0, z}};
    };
    const Points front = section(-0.55f);
    const Points back = section(0.55f);
    // Five points make four strips. The first and last are the low side walls, in the tent's
    // cloth; the two between them are the roof slopes, in canvas.
    for (int i = 0; i < 4; ++i) {
        site.Face({front[i], back[i], back[i + 1], front[i + 1]},
                  i == 0 || i == 3 ? cloth : kCanvas);
    }
    site.Face(front, kCanvas);
    // Taken backwards, since the order of the corners decides which way a face looks, and this end
    // has to look toward +z.
    site.Face({back.rbegin(), back.rend()}, kCanvas);
    site.Face({{-0.22f, 0, -0.56f}, {0, 0.62f, -0.56f}, {0.22f, 0, -0.56f}}, kRoom);
    site.Bar({0, 0.87f, -0.66f}, {0, 0.87f, 0.66f}, 0.07f, cloth);
}

void CommandTent(const Builder& site, const Style& style, const Finish& cloth) {
    site.Lathe({.profile = {{0.74f, 0}, {0.7f, 0.62f}}, .open = true, .finish = kCanvas});
    site.Lathe({.profile = {{0.8f, 0.52f}, {0.8f, 0.64f}}, .open = true, .finish = style.metal});
    site.Lathe({.profile = {{0.8f, 0.64f}, {0.3f, 0.98f}, {0, 1.4f}}, .finish = cloth});
    // Leans inward with the wall. The tip at 0.55 ends behind the metal band, which starts at
    // 0.52.
    site.Face({{-0.24f, 0, -0.7f}, {0, 0.55f, -0.67f}, {0.24f, 0, -0.7f}}, kRoom);
}

void Campfire(const Builder& site) {
    site.Lathe({.profile = {{0.4f, 0}, {0.34f, 0.11f}}, .sides = 7, .finish = kStone});
    site.Disc({0, 0.12f, 0}, 0.25f, 7, kGloom);
    Flames(site.Above(0.1f));
}

}  // namespace

void Forge(const Builder& site, const Style& style) {
    House(site.At(-0.4f, 0, 0.55f), style.OfTrade(), {1.5f, 0.95f, 1.2f});
    Furnace(site.At(0.92f, 0, -0.3f), style);
    Anvil(site.At({.at = {0.2f, 0, -1.05f}, .yaw = 20, .scale = 1.15f}));
    SpearRack(site.At(-0.85f, 0, -0.95f), style);
    if (style.stage > 1) {
        Bucket(site.At(1.1f, 0, -1.15f));
    }
}

void NightBarracks(const Builder& site, const Style& style) {
    Style dark = style.Tiled(kNightGlaze);
    dark.wall = style.stage == 1 ? kBoards.Shaded(0.6f) : kStone.Shaded(0.7f);
    // Asks the style as it came in, because dark has already been through Tiled. Thatch stays
    // thatch, only darker, and other roofs keep the night glaze.
    dark.roof = style.Thatched() ? kThatch.Shaded(0.6f) : dark.roof;
    House(site.At(0, 0, 0.35f), dark, {2.1f, 1.0f, 1.4f});
    SpearRack(site.At(-0.85f, 0, -1.1f), dark);
    Banner(site.At(1.25f, 0, -1.15f), 1.7f, kViolet);
    Barrel(site.At(0.75f, 0, -1.1f));
}

void Camp(const Builder& site, const Style& style) {
    // The table is read without a check, so the stage has to be 1, 2 or 3.
    const Finish cloth = std::array{kWood, kIndigo, kRedCloth}[style.stage - 1];
    Tent(site.At({.at = {-1.05f, 0, 1.1f}, .yaw = -10}), cloth);
    Tent(site.At({.at = {1.12f, 0, -0.75f}, .yaw = 80}), cloth);
    if (style.stage == 1) {
        Tent(site.At({.at = {0.8f, 0, 0.95f}, .yaw = 25, .scale = 1.2f}), cloth);
    } else {
        // Grows with the stage: its scale is 1.11 at stage 2 and 1.24 at stage 3.
        CommandTent(
            site.At({.at = {0.8f, 0, 0.85f}, .yaw = 30, .scale = 0.85f + 0.13f * style.stage}),
            style, cloth);
        Drum(site.At({.at = {0.15f, 0, -1.5f}, .scale = 0.8f}));
    }
    Campfire(site.At(-0.45f, 0, -0.45f));
    SpearRack(site.At({.at = {-1.6f, 0, -0.3f}, .yaw = 90}), style);
    LogPile(site.At({.at = {-1.0f, 0, -1.35f}, .yaw = 15, .scale = 0.8f}));
    Banner(site.At(-0.2f, 0, 1.55f), 0.85f + 0.25f * style.stage, kRedCloth);
    // Just two sides are fenced, at z 1.85 and x 1.85. The second run starts at z 1.2, which
    // leaves a gap of 0.65 at their corner.
    Fence(site, style, {-1.85f, 0, 1.85f}, {1.85f, 0, 1.85f});
    Fence(site, style, {1.85f, 0, 1.2f}, {1.85f, 0, -1.85f});
}

void Garrison(const Builder& site, const Style& style) {
    // The rest is placed from the terrace that Keep returns, so it rises with the stage as the
    // height goes from 0.7 to 0.9. The lookout stands off centre, toward +x and +z, to leave room
    // for the banner and the crate.
    const Builder terrace = Keep(site, style, {2.6f, 0.6f + 0.1f * style.stage, 2.6f});
    Battlements(terrace, style, glm::vec2(2.12f), 5);
    const Builder lookout = terrace.At(0.25f, 0, 0.25f);
    lookout.Box({.size = {1.0f, 0.6f, 1.0f}, .finish = style.wall});
    Door(lookout.At(0, 0, -0.5f), style, {0.28f, 0.42f});
    Shelter(lookout.Above(0.6f), style.OfDefence(), {0.9f, 0.55f, 0.9f});
    Banner(terrace.At(-0.75f, 0, 0.8f), 1.7f, kRedCloth);
    Crate(terrace.At(-0.55f, 0, -0.5f));
}

}  // namespace Orvessa::Keepwright::Content::Models
