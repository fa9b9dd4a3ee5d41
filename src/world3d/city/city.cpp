/*
 * Switches the flat 2D art off while the 3D city is shown, and keeps the records through which the
 * city's models change detail and colour. HiddenSprites holds one set of nodes to search and
 * another of renderers it switched off, so that Apply2D can undo just those. AddSite lists a site
 * and passes it to Track, whose `Live` record SetLod and ShowMarks then work from. Track models
 * before calling SetLod, which does nothing when asked for the level it already has.
 */
#include "world3d/city/city.hpp"

#include "base/building/building.hpp"
#include "engine/math/vectors.hpp"
#include "engine/render/sprite_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// No model shows how far a defence reaches, nor that a mine is boosted.
bool IsMark(const Node& node, Handle<Building> building) {
    if (!building) {
        return false;
    }
    const BuildingLook& look = building->look;
    return std::ranges::any_of(
        std::array{look._rangeEffects, look._blindRangeEffects, look._boostEffects},
        [&](Handle<Node> mark) { return mark && node.IsInside(mark); });
}

}  // namespace

void HiddenSprites::HideFor(Handle<Node> building) {
    hide2DSrc.insert(building);
}

void HiddenSprites::Rescan(Handle<Node> building) {
    if (shown && hide2DSrc.contains(building)) {
        for (const auto& renderer : building->GetAllInTree<Renderer>(Inactive::Include)) {
            if (!IsMark(*renderer->GetNode(), building->Get<Building>())) {
                HideFlat(renderer);
            }
        }
    }
}

void HiddenSprites::Hide(Handle<Renderer> renderer) {
    renderer->SetEnabled(false);
    hidden2D.insert(renderer);
}

void HiddenSprites::HideFlat(Handle<Renderer> renderer) {
    // A renderer that something else has switched off stays out of `hidden2D`, or Apply2D would
    // later turn it on. The layer test spares the city's own models.
    if (renderer->Enabled() && renderer->GetNode()->Layer() != KitLibrary::Layer) {
        Hide(renderer);
    }
}

void HiddenSprites::Apply2D(bool force) {
    constexpr float kScanSeconds = 0.25f;
    if (!shown) {
        // The exchange empties the set, so a repeated call finds nothing to restore.
        for (const Handle<Renderer>& renderer : std::exchange(hidden2D, {})) {
            if (renderer) {
                renderer->SetEnabled(true);
            }
        }
        return;
    }
    if (!force && Time::Unscaled() < scan2D) {
        return;
    }

    scan2D = Time::Unscaled() + kScanSeconds;
    // Drops handles whose node is gone before Rescan reads through the rest.
    std::erase_if(hide2DSrc, std::logical_not());
    for (const Handle<Node>& building : hide2DSrc) {
        Rescan(building);
    }
    if (everySprite) {
        for (const Handle<SpriteRenderer>& sprite : FindAll<SpriteRenderer>()) {
            HideFlat(sprite);
        }
    }
}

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
    // The scale and rotation stored here are the resting pose that a collapse starts from, so
    // track a model before changing them. `site.go` must not be empty.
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
        // Counts full detail alone, or a model with three levels would be counted three times.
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
        // A model without meshes for this level falls back to its finest: at level 2, one with
        // just LOD0 and LOD1 shows LOD0.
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
        // The last colour is remembered, so the renderers are written to when it changes and not
        // on each call.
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
