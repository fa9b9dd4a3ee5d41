/*
 * Rebuilds two lists of the effect camera from the running casts and the living items: a square on
 * the screen for each region, and the greatest depth that it reaches. Both are cleared together
 * and filled in pairs, so one index means the same region in both.
 */
#include "skills/spear/draw/screen_regions.hpp"

#include <algorithm>

#include "world3d/view/cameras.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

/// A point of the 3D world, and the metres around it.
void AddRect(Vec3 point, float metres) {
    // Casts come before items, so past 48 regions it is the last items that go without.
    constexpr std::size_t kMost = 48;
    if (EffectCamera::FxScreenRects.size() < kMost) {
        const Vec3 centre = ZARN_World3D::To2D(point);
        const float radius = metres * ZARN_World3D::WorldPerM();
        EffectCamera::FxScreenRects.push_back(Rect{centre.x, centre.y, 0, 0}.Expanded(radius));
        EffectCamera::FxDepthMax.push_back(centre.z + radius);
    }
}

}  // namespace

void FxRects(std::span<const std::unique_ptr<Inst>> insts) {
    EffectCamera::FxScreenRects.clear();
    EffectCamera::FxDepthMax.clear();
    for (const std::unique_ptr<Inst>& inst : insts) {
        AddRect(inst->HeroFeet() + kUp, 2.5f);
        if (const std::optional<Vec3> end = inst->FarEnd()) {
            AddRect(*end, 1.5f);
        }
    }
    for (const Item& item : Items::All()) {
        // Reaches as far as the item ever will: its whole flight, and the larger of its two sizes.
        AddRect(item.p, item.travel + std::max(item.s0, item.s1) + 0.6f);
    }
}

}  // namespace Orvessa::Keepwright::SpearSect
