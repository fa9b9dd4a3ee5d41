#include "world3d/city/city.hpp"

#include "engine/math/segment.hpp"
#include "world3d/city/city_parts.hpp"

namespace Orvessa::Keepwright {

Vec3 City::FootCenter(const Live& live) const {
    const Vec3 center = PointOf(live.s.foot.Center());
    return cityRoot ? cityRoot->ToWorld(center) : center;
}

bool City::IsNearRoad(Vec2 point) const {
    constexpr float kHalfWidth = 1.3f;
    return std::ranges::any_of(Roads, [point](const RoadSegment& road) {
        return SegDist(point, road.start, road.end) < kHalfWidth;
    });
}

void City::Track(const Site& site) {
    Live live{.s = site,
              .go = site.go,
              .rends = site.go->GetAllInTree<Renderer>(Inactive::Include),
              .baseScale = site.go->LocalScale(),
              .baseRot = site.go->LocalRotation()};
    for (const auto& part : site.go->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        const std::string& name = part->GetNode()->Name();
        for (int level = 0; level < Live::kLodCount; ++level) {
            if (IsLod(name, level)) {
                live.lods[level].push_back(part);
            }
        }
        if (part->mesh && !IsCoarseLod(name)) {
            counts.StatTris += part->mesh->TriangleCount();
        }
    }
    lives.push_back(std::move(live));
}

void City::AddSite(const Site& site) {
    Sites.push_back(site);
    Track(site);
}

void City::SetLod(int level) {
    if (std::exchange(curLod, level) == level) {
        return;
    }
    for (const Live& live : lives) {
        if (!live.go || (live.lods[0].empty() && live.lods[1].empty())) {
            continue;
        }
        const int shown = live.lods.at(level).empty() ? 0 : level;
        for (int i = 0; i < Live::kLodCount; ++i) {
            for (const Handle<Node>& mesh : live.lods[i]) {
                mesh->SetActive(i == shown);
            }
        }
    }
}

void City::ShowMarks() {
    for (Live& live : lives) {
        if (!live.s.bld || live.mark == live.s.bld->mark) {
            continue;
        }
        live.mark = live.s.bld->mark;
        for (const Handle<Renderer>& part : live.rends) {
            if (part) {
                part->color = live.mark;
            }
        }
    }
}

}  // namespace Orvessa::Keepwright
