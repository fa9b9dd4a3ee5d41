#include "skills/spear/items.hpp"

#include <cmath>

#include "core/random.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

std::vector<Item> items;

void EmitCrack(LightBrush& brush, const Item& item, Color color) {
    constexpr float kGrowSeconds = 0.08f;
    const auto count = static_cast<float>(item.pts.size());
    const int shown = std::max(2, CeilToInt(Clamp01(item.t / kGrowSeconds) * count));
    for (int i = 1; i < shown && InRange(i, item.pts); ++i) {
        const float narrowing = 1 - 0.6f * static_cast<float>(i) / count;
        brush.GSeg(item.pts[i - 1], item.pts[i], item.w * narrowing, color);
    }
}

}  // namespace

float Item::Env(float k, float fin) {
    return k < fin ? k / fin : std::pow(1 - (k - fin) / (1 - fin), 1.6f);
}

void Item::EmitItem(LightBrush& brush) const {
    const float phase = Clamp01(t / life);
    const float left = 1 - phase;
    const float eased = 1 - left * left * left;
    const float size = s0 + (s1 - s0) * eased;
    const Color color = c.WithAlpha(c.a * Env(phase, fin));
    const Vec3 at = p + d * (eased * travel);

    brush.covers = alpha;
    brush.curBias = !noBias;
    brush.emitCat = cat;
    switch (k) {
        case K::BILL:
            brush.Bill(p, size, rot, reg, color);
            break;
        case K::STRK:
            brush.Strk(at, at + d * size, w, color);
            break;
        case K::RING:
        case K::GRING:
            brush.Ring3({.seg = k == K::RING ? 28 : 36,
                         .dashed = dashed,
                         .at = p,
                         .normal = k == K::RING ? d : kUp,
                         .r = size,
                         .w = w * (1 - 0.5f * phase),
                         .phase = rot * phase},
                        color);
            break;
        case K::GQUAD:
            brush.GQuad(p, size, rot, reg, color);
            break;
        case K::CRACK:
            EmitCrack(brush, *this, color);
            break;
        case K::LANCE:
            brush.Lance(p, d, size, w, color.a);
            break;
        case K::PUFF:
            brush.Bill(at + kUp * (0.35f * eased), size, rot + 40 * phase, reg, color);
            break;
    }
}

void Items::Add(Item item) {
    items.push_back(std::move(item));
    ++counts.Spawned;
}

void Items::Tick(float seconds) {
    std::erase_if(items, [seconds](Item& item) { return (item.t += seconds) >= item.life; });
}

void Items::Clear() {
    items.clear();
}

const std::vector<Item>& Items::All() {
    return items;
}

}  // namespace Orvessa::Keepwright::SpearSect
