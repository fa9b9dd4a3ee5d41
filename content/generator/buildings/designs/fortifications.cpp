#include "content/generator/buildings/designs/fortifications.hpp"

#include "content/generator/buildings/pieces/props.hpp"
#include "content/generator/buildings/pieces/structure.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

constexpr float kWallHeight = 1.6f;
constexpr Finish kGreenBamboo{Rgb(0xa8b45c)};
constexpr Finish kLaterite{Rgb(0xc08850), Pattern::Stones};
constexpr Finish kBluestone{Rgb(0x8c98a4), Pattern::Stones};

enum class Top { Stakes, Merlons, Tiles };

struct WallTier {
    int stage;  ///< the style of its gate
    Top top;
    Finish body;
    Finish trim;
};

constexpr std::array<WallTier, kWallTierCount> kTiers = {{
    {1, Top::Stakes, kGreenBamboo, kWood},
    {1, Top::Stakes, kBamboo, kTimber},
    {1, Top::Stakes, kWood, kIron},
    {2, Top::Merlons, kLaterite, kSand},
    {2, Top::Merlons, kStone, kPaleStone},
    {2, Top::Merlons, kBluestone, kPaleStone},
    {2, Top::Tiles, kOchre.With(Pattern::Stones), kTerracotta},
    {3, Top::Merlons, kBrick, kPaleStone},
    {3, Top::Tiles, kBrick, kJadeGlaze},
    {3, Top::Merlons, kBluestone.Shaded(0.75f), kGilt},
    {3, Top::Tiles, kLacquer.With(Pattern::Bricks), kYellowGlaze},
}};

/// The tier that stands for each stage in the 2D view.
int TierOf(const Style& style) {
    return std::array{2, 5, 8}[style.stage - 1];
}

void Stake(const Builder& site, float radius, float height, const Finish& finish) {
    site.Lathe({.profile = {{radius, 0}, {radius, height - radius * 2}, {0, height}},
                .sides = 5,
                .finish = finish});
}

void Stakes(const Builder& site, float height, const Finish& wood, const Finish& rail) {
    for (int i = 0; i < 4; ++i) {
        Stake(site.At(0.25f * i - 0.375f, 0, 0), 0.13f, height * (1 - 0.09f * (i % 2)),
              wood.Shaded(1 - 0.06f * (i % 3)));
    }
    for (const float share : {0.25f, 0.62f}) {
        site.At({.at = {0, height * share, 0}, .stretch = {1, 1, 3.6f}})
            .Bar({-0.5f, 0, 0}, {0.5f, 0, 0}, 0.08f, rail);
    }
}

}  // namespace

void WallPiece(const Builder& site, int tier) {
    const WallTier& wall = kTiers.at(tier - 1);
    if (wall.top == Top::Stakes) {
        Stakes(site, kWallHeight, wall.body, wall.trim);
        return;
    }
    constexpr float kCrown = 0.24f;
    const float course = (kWallHeight - kCrown) / 2;
    site.Box({.size = {1, course, 0.46f}, .finish = wall.body.Shaded(0.9f)});
    site.Box({.at = {0, course, 0}, .size = {1, course, 0.4f}, .finish = wall.body});
    const Builder top = site.Above(kWallHeight - kCrown);
    if (wall.top == Top::Tiles) {
        top.At({.at = {0, 0.06f, 0}, .stretch = {1, 0.45f, 1}})
            .Sweep({.path = {{-0.5f, 0, 0}, {0.5f, 0, 0}},
                    .radius = 0.4f,
                    .sides = 3,
                    .capped = true,
                    .finish = wall.trim});
        return;
    }
    top.Box({.size = {1, 0.06f, 0.5f}, .finish = wall.trim});
    for (const float x : {-0.25f, 0.25f}) {
        top.Box({.at = {x, 0.06f, 0}, .size = {0.28f, kCrown - 0.06f, 0.42f}, .finish = wall.body});
    }
}

void Gate(const Builder& site, int tier) {
    constexpr float kPassage = 1.75f;
    const WallTier& wall = kTiers.at(tier - 1);
    const Style style =
        wall.top == Top::Tiles ? StyleOf(wall.stage).Tiled(wall.trim) : StyleOf(wall.stage);
    for (const float side : {-1.0f, 1.0f}) {
        if (wall.top == Top::Stakes) {
            Stakes(site.At(side * 1.3f, 0, 0), kWallHeight, wall.body, wall.trim);
            site.Bar({side * 0.8f, 0, 0}, {side * 0.8f, kPassage, 0}, 0.24f, kTimber);
        } else {
            site.Box({.at = {side * 1.25f, 0, 0},
                      .size = {1.1f, kPassage, 0.8f},
                      .taper = 0.92f,
                      .finish = wall.body});
            site.Box({.at = {side * 1.25f, kPassage, 0},
                      .size = {1.1f, 0.1f, 0.84f},
                      .finish = kPaleStone});
        }
        // The leaves stand ajar.
        site.At({.at = {side * 0.72f, 0, 0}, .yaw = side * 35})
            .Box({.at = {side * -0.33f, 0, 0},
                  .size = {0.66f, kPassage - 0.3f, 0.07f},
                  .finish = style.post.With(Pattern::Planks)});
        Lantern(site.At(side * 0.85f, kPassage - 0.1f, -0.46f));
    }
    const Builder lintel = site.Above(kPassage - 0.15f);
    lintel.Box(
        {.size = {2.0f, 0.55f, 0.46f}, .bottom = true, .finish = style.post.With(Pattern::Planks)});
    for (const float yaw : {0.0f, 180.0f}) {
        lintel.At({.yaw = yaw}).Panel({0, 0.08f, -0.24f}, {0.8f, 0.24f}, style.metal);
    }
    Roof(lintel.Above(0.58f), style, {.eaves = {2.9f, 1.05f}, .rise = 0.5f, .top = {2.2f, 0}});
}

void Palisade(const Builder& site) {
    Stakes(site, kWallHeight, Finish{}, Finish{}.Shaded(0.7f));
}

void WallPost(const Builder& site, int wallTier) {
    const WallTier& tier = kTiers.at(wallTier - 1);
    if (tier.top == Top::Stakes) {
        for (const float angle : {0.0f, 120.0f, 240.0f}) {
            Stake(site.At({.at = OnCircle(angle, 0.13f)}), 0.14f, 0.98f + angle / 1500,
                  kWood.Shaded(1.15f));
        }
        site.Lathe({.profile = {{0.29f, 0.46f}, {0.29f, 0.55f}}, .sides = 6, .finish = kTimber});
        return;
    }
    site.Box({.size = {0.46f, 0.86f, 0.46f}, .taper = 0.9f, .finish = tier.body});
    site.Lathe({.profile = {{0.34f, 0.86f}, {0.34f, 0.92f}, {0.14f, 1.0f}},
                .sides = 4,
                .finish = tier.trim});
    if (tier.stage == kStageCount) {
        site.Lathe(
            {.profile = {{0.06f, 1.0f}, {0.12f, 1.08f}, {0, 1.24f}}, .sides = 4, .finish = kGilt});
    }
}

void WallPier(const Builder& site, const Style& style) {
    WallPost(site, TierOf(style));
}

void WallSpan(const Builder& site, const Style& style) {
    const WallTier& tier = kTiers.at(TierOf(style) - 1);
    const Builder middle = site.At(0.5f, 0, 0);
    if (tier.top == Top::Stakes) {
        Stakes(middle.At({.stretch = {0.6f, 1, 0.8f}}), 0.82f, tier.body, tier.trim);
        return;
    }
    middle.Box({.size = {0.56f, 0.62f, 0.3f}, .finish = tier.body});
    middle.Box({.at = {0, 0.62f, 0}, .size = {0.57f, 0.07f, 0.36f}, .finish = tier.trim});
}

void WallCorner(const Builder& site, const Style& style) {
    WallPier(site, style);
    for (const float yaw : {0.0f, -90.0f}) {
        WallSpan(site.At({.yaw = yaw}), style);
        WallPier(site.At({.yaw = yaw}).At(1, 0, 0), style);
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
