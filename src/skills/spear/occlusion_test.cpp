/*
 * Lights two marks around the building nearest to the hero, one on the side away from the camera
 * and one on the near side, to show by eye what the building hides. Once the option, the hero and
 * the timer allow it, OccTest picks the site with NearestBuilding, and Mark puts a lance, a star
 * and a ring into the shared Items list.
 */
#include "skills/spear/occlusion_test.hpp"

#include "core/log.hpp"
#include "core/periodic.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/spear/items.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

constexpr OnWhenOne Tests{"-zarntvvfxocc"};

Vec3 MiddleOf(const Site& site) {
    return ZARN_World3D::Mapping().Logical3D(site.foot.Center(), /*height=*/1);
}

// Distances are compared in the 2D view, as the hero's position is. The result is empty when only
// gates, walls, inactive models or footprints one cell wide are found.
std::optional<Site> NearestBuilding(Vec3 hero) {
    std::optional<Site> nearest;
    float reach = std::numeric_limits<float>::max();
    for (const Site& site : ZARN_W3DCity::LiveObjects()) {
        const bool isWall = site.type == "GATE" || Strings::Contains(site.type, "WALL");
        const float away = Distance(Vec2(ZARN_World3D::To2D(MiddleOf(site))), Vec2(hero));
        if (site.go->ActiveInHierarchy() && site.foot.width > 1 && !isWall && away < reach) {
            nearest = site;
            reach = away;
        }
    }
    return nearest;
}

void Mark(Vec3 at) {
    const Item lance{.k = K::LANCE,
                     .p = at - kRight,
                     .life = 0.5f,
                     .s0 = 1.8f,
                     .s1 = 1.8f,
                     .c = WGOLD,
                     .d = kRight,
                     .w = 0.2f,
                     .fin = 0.1f,
                     .noBias = true};
    // Star and ring start as copies of the lance, so they keep its life, fin and noBias.
    Item star = lance;
    star.k = K::BILL;
    star.p = at;
    star.s0 = 0.9f;
    star.s1 = 1.2f;
    star.reg = STAR;
    Item ring = lance;
    ring.k = K::RING;
    ring.p = at;
    ring.s0 = 0.6f;
    ring.s1 = 1.4f;
    ring.c = GOLD;
    ring.d = kUp;
    ring.w = 0.06f;
    for (const Item& item : {lance, star, ring}) {
        Items::Add(item);
    }
}

}  // namespace

void OccTest() {
    static Periodic round{.seconds = 2.5f};
    const Handle<Node> hero = Stage::HeroNode();
    if (!Tests() || !hero || !round.IsDue(Time::Now())) {
        return;
    }
    if (const std::optional<Site> site = NearestBuilding(hero->Position())) {
        const Vec3 middle = MiddleOf(*site);
        const float radius = ZARN_World3D::Mpc() * static_cast<float>(site->foot.LongSide()) / 2;
        // With a long side of 4 cells of 1 m the radius is 2, so this mark lies 3.5 m behind the
        // middle and the next one 5 m before it, moved 3.6 m sideways.
        Mark(middle - ZARN_World3D::TowardCam() * (radius + 1.5f));
        Mark(middle + ZARN_World3D::TowardCam() * (radius + 3) +
             ZARN_World3D::ScreenVec(radius + 1.6f, 0));
        Log::Info("[TVVFX] OCC test {} frame={}", site->type, Time::FrameCount());
    }
}

}  // namespace Orvessa::Keepwright::SpearSect
