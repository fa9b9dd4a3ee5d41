/*
 * Finds what can be aimed at or tapped in the villages of a war. Questions about the enemy go
 * through EachEnemyVillage, which leaves out the player's own team and fallen villages; most of
 * those about the player start from Home. Rays meet the models in world space, and the places
 * found are then brought into the space of the scene's root. Indices of own buildings count along
 * blds, so they hold only as long as that list stays the same.
 */
#include "realtime/war/village_targets.hpp"

#include "engine/math/directions.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/hud/building_tags.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "world3d/view/building_under.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::VillageTargets {
namespace {

// Standing gives world places, one for each wall, so a gate is repeated for every wall that still
// holds it.
std::vector<Vec3> WallsOf(const ZARN_MpLab& lab, const WarVillage& village) {
    std::vector<Vec3> walls = village.walls.Standing();
    for (Vec3& wall : walls) {
        wall = Level(lab.scene.root->ToLocal(wall));
    }
    return walls;
}

/// The model that a ray meets first.
struct Foremost {
    Ray ray;
    Handle<Node> model{};
    float distance = std::numeric_limits<float>::max();

    // Keeps the nearest model so far. The distance starts at the largest float, so the first model
    // met is taken; at equal distances the earlier one stays. A model that gives no distance
    // changes nothing.
    void Offer(Handle<Node> other) {
        const std::optional<float> met = DistanceToModel(*other, ray);
        if (met && *met < distance) {
            distance = *met;
            model = other;
        }
    }
};

/// Calls the function with each plot and village of the other side that has not fallen.
template <class Use>
void EachEnemyVillage(const ZARN_MpLab& lab, Use use) {
    const WarLand& land = lab.Find<MpWar>()->land;
    for (const auto& [plot, village] : lab.Find<MpWarVillages>()->villages) {
        if (land.kvG->PlotTeam[plot] != lab.link.myTeam && !village.kvFallen) {
            use(land.kvG->Plots[plot].Ground(), village);
        }
    }
}

}  // namespace

// The reach is measured to the middle of a village and not to each building. With a reach of 30, a
// village 29 away gives all its standing buildings and walls, even those farther off, and one at
// 30 gives none.
std::vector<WarEnemyBuilding> EnemiesNear(const ZARN_MpLab& lab, MpPoint point, float reach) {
    std::vector<WarEnemyBuilding> found;
    EachEnemyVillage(lab, [&](MpPoint middle, const WarVillage& village) {
        if (Distance(middle, point) >= reach) {
            return;
        }
        for (const ZARN_KvVillage::Bld& building : village.blds) {
            if (building.t && !building.dead) {
                found.push_back(
                    {.at = lab.Find<MpWarVillages>()->PlaceOf(building), .id = building.id});
            }
        }
        for (const Vec3& wall : WallsOf(lab, village)) {
            found.push_back({.at = OnFloor(wall), .id = Data::BuildingID::wall});
        }
    });
    return found;
}

// Only villages whose middle is within kVillage of the ground point are tried, which spares the
// ray the models of all the others. Buildings and walls share one Foremost, so a wall in front
// hides the building behind it. The answer is the place of the model itself, not the point where
// the ray met it; it is empty without a camera or a hit.
std::optional<MpPoint> EnemyUnder(const ZARN_MpLab& lab, Vec2 screen, MpPoint ground) {
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    if (!camera) {
        return std::nullopt;
    }
    Foremost seen{.ray = camera->ScreenToRay(screen)};
    EachEnemyVillage(lab, [&](MpPoint middle, const WarVillage& village) {
        if (Distance(middle, ground) >= kVillage) {
            return;
        }
        for (const ZARN_KvVillage::Bld& building : village.blds) {
            if (building.t && !building.dead) {
                seen.Offer(building.t);
            }
        }
        for (const Handle<Node>& wall : village.walls.Pieces()) {
            seen.Offer(wall);
        }
    });
    return seen.model ? std::optional(OnFloor(lab.scene.root->ToLocal(seen.model->Position())))
                      : std::nullopt;
}

std::vector<Vec3> EnemyWalls(const ZARN_MpLab& lab) {
    std::vector<Vec3> found;
    EachEnemyVillage(lab, [&](MpPoint, const WarVillage& village) {
        const std::vector<Vec3> walls = WallsOf(lab, village);
        found.insert(found.end(), walls.begin(), walls.end());
    });
    return found;
}

// More than one plot may be marked as the player's, so all are gathered and KvMyPlot chooses, by
// the team and the place of the hero.
int OwnPlot(const ZARN_MpLab& lab) {
    std::set<int> own;
    for (const auto& [plot, village] : lab.Find<MpWarVillages>()->villages) {
        if (village.mine) {
            own.insert(plot);
        }
    }
    return lab.Find<MpWar>()->land.KvMyPlot(own, lab.link.myTeam, lab.hero.pred.Place());
}

std::vector<WarTapGround::Building> OwnOnMap(const ZARN_MpLab& lab) {
    std::vector<WarTapGround::Building> found;
    const MpWarVillages& villages = *lab.Find<MpWarVillages>();
    if (const WarVillage* own = villages.Home()) {
        // Every building gets an entry, dead or without a model, so that an index into this list
        // is also one into blds, as OwnNamedAt and OwnUnder return it.
        for (const ZARN_KvVillage::Bld& building : own->blds) {
            // One without a model cannot be tapped, either.
            found.push_back(building.t ? WarTapGround::Building{.at = villages.PlaceOf(building),
                                                                .dead = building.dead}
                                       : WarTapGround::Building{.dead = true});
        }
    }
    return found;
}

std::optional<std::size_t> OwnNamedAt(const ZARN_MpLab& lab, Vec2 screen) {
    const ZARN_KvVillage::Bld* named = lab.Find<MpBuildingTags>()->TrainerUnder(screen);
    const WarVillage* own = lab.Find<MpWarVillages>()->Home();
    for (std::size_t i = 0; own != nullptr && i < own->blds.size(); ++i) {
        // Compares addresses and not contents, as two buildings may be alike. It finds something
        // only if the tag's pointer leads into this very list; a null one matches nothing.
        if (&own->blds[i] == named) {
            return i;
        }
    }
    return std::nullopt;
}

// Dead buildings and those without a model are passed over but still counted, so the index fits
// blds.
std::optional<std::size_t> OwnUnder(const ZARN_MpLab& lab, Vec2 screen) {
    const WarVillage* own = lab.Find<MpWarVillages>()->Home();
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    if (own == nullptr || !camera) {
        return std::nullopt;
    }
    Foremost seen{.ray = camera->ScreenToRay(screen)};
    std::optional<std::size_t> found;
    for (std::size_t i = 0; i < own->blds.size(); ++i) {
        const ZARN_KvVillage::Bld& building = own->blds[i];
        if (building.t && !building.dead) {
            seen.Offer(building.t);
            // The model is this building's only if the offer has just made it the nearest;
            // otherwise the earlier index stays. Distances of 40, 25 and 30 give 0, then 1, and 1
            // again.
            found = seen.model == building.t ? i : found;
        }
    }
    return found;
}

// Goes by dead alone, so a building without a model counts as standing here, unlike in the
// searches by ray. Two buildings of one kind give its id twice.
std::vector<Data::BuildingID> OwnStanding(const ZARN_MpLab& lab) {
    std::vector<Data::BuildingID> standing;
    if (const WarVillage* own = lab.Find<MpWarVillages>()->Home()) {
        for (const ZARN_KvVillage::Bld& building : own->blds) {
            if (!building.dead) {
                standing.push_back(building.id);
            }
        }
    }
    return standing;
}

}  // namespace Orvessa::Keepwright::VillageTargets
