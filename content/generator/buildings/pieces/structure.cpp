#include "content/generator/buildings/pieces/structure.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models {
namespace {

constexpr glm::vec3 kUp{0, 1, 0};
/// How far a flat detail stands off its wall.
constexpr float kProud = 0.012f;

float Overhang(glm::vec2 plan) {
    return Clamp(std::min(plan.x, plan.y) * 0.26f, 0.2f, 0.36f);
}

}  // namespace

Points CornersOf(glm::vec2 plan) {
    const glm::vec2 half = plan / 2.0f;
    return {{-half.x, 0, -half.y}, {half.x, 0, -half.y}, {half.x, 0, half.y}, {-half.x, 0, half.y}};
}

Builder Plinth(const Builder& site, const Style& style, glm::vec2 plan) {
    const float height = style.plinthHeight;
    site.Box({.size = {plan.x, height, plan.y}, .taper = 0.97f, .finish = style.plinth});
    site.Box({.at = {0, 0, -plan.y / 2 - 0.06f},
              .size = {std::min(plan.x * 0.4f, 0.9f), height / 2, 0.2f},
              .finish = style.plinth.Shaded(1.08f)});
    return site.Above(height);
}

void Post(const Builder& site, const Style& style, glm::vec3 at, float height) {
    site.Bar(at, at + kUp * height, 0.11f, style.post);
}

void Colonnade(const Builder& site, const Style& style, float length, float height, int posts) {
    for (int i = 0; i < posts; ++i) {
        Post(site, style, {length * (1.0f * i / (posts - 1) - 0.5f), 0, 0}, height);
    }
}

void Door(const Builder& wall, const Style& style, glm::vec2 size) {
    wall.Panel({0, 0, -kProud}, size + glm::vec2(0.12f, 0.06f),
               style.stage == kStageCount ? kGilt : kTimber);
    wall.Panel({0, 0, -2 * kProud}, size,
               style.stage == kStageCount ? kLacquer.With(Pattern::Planks).Shaded(0.8f) : kRoom);
}

void AddWindow(const Builder& wall, const Style& style, glm::vec3 at, float size) {
    wall.Panel(at - glm::vec3(0, 0.035f, kProud), glm::vec2(size + 0.07f), style.post);
    wall.Panel(at - glm::vec3(0, 0, 2 * kProud), glm::vec2(size), kRoom);
}

Builder Walls(const Builder& site, const Style& style, glm::vec3 size) {
    const glm::vec2 plan(size.x, size.z);
    site.Box({.size = size, .finish = style.wall});
    for (const glm::vec3& corner : CornersOf(plan)) {
        Post(site, style, corner, size.y);
    }
    const Builder front = site.At(0, 0, -size.z / 2);
    Door(front, style, {std::min(size.x * 0.3f, 0.5f), size.y * 0.68f});

    const float window = std::min(size.y * 0.3f, 0.28f);
    const float sill = size.y * 0.3f;
    for (const float side : {-1.0f, 1.0f}) {
        AddWindow(site.At({.yaw = 90 * side}), style, {0, sill, -size.x / 2}, window);
        if (size.x > 1.5f) {
            AddWindow(front, style, {side * size.x * 0.32f, sill, 0}, window);
        }
    }
    AddWindow(site.At({.yaw = 180}), style, {0, sill, -size.z / 2}, window);
    return site.Above(size.y);
}

Builder RoofOver(const Builder& top, const Style& style, glm::vec2 plan) {
    const glm::vec2 eaves = plan + 2 * Overhang(plan);
    const bool square = plan.x == plan.y;
    const float ridge = eaves.x - eaves.y * (style.Thatched() ? 0.62f : 0.56f);
    const float rise = eaves.y * (square ? 0.46f : 0.42f);
    Roof(top, style, {.eaves = eaves, .rise = rise, .top = {square ? 0 : ridge, 0}});
    return top.Above(rise);
}

Builder SkirtOver(const Builder& top, const Style& style, glm::vec2 plan, glm::vec2 upperPlan) {
    const glm::vec2 eaves = plan + 2 * Overhang(plan);
    const float rise = (eaves.y - upperPlan.y) * 0.33f;
    Roof(top, style, {.eaves = eaves, .rise = rise, .top = upperPlan});
    return top.Above(rise - 0.02f);
}

void House(const Builder& site, const Style& style, glm::vec3 size) {
    const glm::vec2 plan(size.x, size.z);
    RoofOver(Walls(Plinth(site, style, plan + 0.34f), style, size), style, plan);
}

void Shelter(const Builder& site, const Style& style, glm::vec3 size) {
    const glm::vec2 plan(size.x, size.z);
    for (const glm::vec3& corner : CornersOf(plan)) {
        Post(site, style, corner, size.y);
    }
    RoofOver(site.Above(size.y), style, plan);
}

Builder Keep(const Builder& site, const Style& style, glm::vec3 size) {
    constexpr float kTaper = 0.86f;
    constexpr float kCornice = 0.1f;
    site.Box({.size = size, .taper = kTaper, .finish = style.rampart});
    site.Box({.at = kUp * size.y,
              .size = {size.x * kTaper + 0.14f, kCornice, size.z * kTaper + 0.14f},
              .finish = style.stage == 1 ? kBamboo.With(Pattern::Planks) : kPaleStone});
    // The door leans with the wall.
    const float lean = std::atan2(size.z * (1 - kTaper) / 2, size.y) * kRadToDeg;
    Door(site.At({.at = {0, 0, -size.z / 2}, .pitch = lean}), style,
         {std::min(size.x * 0.28f, 0.56f), std::min(size.y * 0.66f, 0.62f)});
    return site.Above(size.y + kCornice);
}

Builder Stilts(const Builder& site, const Style& style, float width, float height) {
    constexpr float kDeck = 0.09f;
    const Points feet = CornersOf(glm::vec2(width * 1.3f));
    const Points heads = CornersOf(glm::vec2(width * 0.85f));
    const auto onLeg = [&](int leg, float t) {
        return glm::mix(feet[leg % 4], heads[leg % 4] + kUp * height, t);
    };
    for (int leg = 0; leg < 4; ++leg) {
        site.Bar(onLeg(leg, 0), onLeg(leg, 1), 0.13f, style.post);
        site.Bar(onLeg(leg, 0.18f), onLeg(leg + 1, 0.88f), 0.06f, kBamboo);
        site.Bar(onLeg(leg, 0.88f), onLeg(leg + 1, 0.18f), 0.06f, kBamboo);
    }
    site.Box({.at = kUp * height, .size = {width * 1.2f, kDeck, width * 1.2f}, .finish = kBoards});
    return site.Above(height + kDeck);
}

Builder Emplacement(const Builder& site, const Style& style, float radius) {
    const float height = 0.14f + 0.14f * style.stage;
    const float rim = radius * 0.93f;
    site.Lathe({.profile = {{radius, 0}, {rim, height}}, .open = true, .finish = style.rampart});
    site.Disc(kUp * height, rim, 8, style.stage == 1 ? kWood : kPaleStone);
    site.Disc(kUp * (height + kProud), rim * 0.8f, 8, kSand);
    for (int i = 0; i < 8; ++i) {
        const glm::vec3 at = OnCircle((i + 0.5f) * 45, rim * 0.97f);
        site.At({.at = at, .yaw = -(i + 0.5f) * 45})
            .Box({.size = {0.2f, height + 0.16f, 0.2f},
                  .taper = 0.8f,
                  .finish = style.stage == 2 ? kPaleStone : style.post});
    }
    return site.Above(height + kProud);
}

void Battlements(const Builder& site, const Style& style, glm::vec2 plan, int count) {
    const Points corners = CornersOf(plan);
    const bool stakes = style.stage == 1;
    for (int side = 0; side < 4; ++side) {
        for (int i = 0; i + 1 < count; ++i) {
            const glm::vec3 at =
                glm::mix(corners[side], corners[(side + 1) % 4], i / (count - 1.0f));
            if (stakes) {
                site.Lathe({.at = at,
                            .profile = {{0.1f, 0}, {0.1f, 0.22f}, {0, 0.4f}},
                            .sides = 4,
                            .finish = kBamboo});
            } else {
                site.Box({.at = at, .size = {0.25f, 0.22f, 0.25f}, .finish = style.rampart});
            }
        }
    }
}

void Fence(const Builder& site, const Style& style, glm::vec3 from, glm::vec3 to) {
    const int spans = std::max(RoundToInt(glm::distance(from, to) / 0.7f), 1);
    for (int i = 0; i <= spans; ++i) {
        site.Lathe({.at = glm::mix(from, to, 1.0f * i / spans),
                    .profile = {{0.06f, 0}, {0.06f, 0.42f}},
                    .sides = 4,
                    .finish = style.post});
    }
    site.Bar(from + kUp * 0.3f, to + kUp * 0.3f, 0.05f, kBamboo);
}

void Banner(const Builder& site, float height, const Finish& cloth) {
    constexpr float kSide = 0.5f;
    constexpr int kTongues = 3;
    site.Lathe({.profile = {{0.04f, 0}, {0.03f, height}, {0, height + 0.18f}},
                .sides = 3,
                .finish = kTimber});
    // Square on to the town view.
    const Builder flag = site.At({.at = kUp * (height - kSide), .yaw = 32, .scale = kSide});
    const Finish border{.colour = kGilt.colour, .bright = true};
    const Finish field{.colour = cloth.colour * 0.9f, .bright = true};
    flag.Sheet({{0, 0, 0}, {0, 1, 0}, {1, 0.94f, 0}, {1, -0.06f, 0}}, field);
    for (const float yaw : {0.0f, 180.0f}) {
        flag.At({.at = {0.5f, 0.47f, 0}, .yaw = yaw, .roll = 45})
            .Panel({0, -0.2f, -0.01f}, glm::vec2(0.4f), border);
    }
    for (int i = 0; i < kTongues; ++i) {
        const float low = 1.0f * i / kTongues - 0.06f;
        flag.Sheet({{1, low, 0}, {1, low + 1.0f / kTongues, 0}, {1.34f, low + 0.05f, 0}}, border);
    }
}

}  // namespace Orvessa::Keepwright::Content::Models
