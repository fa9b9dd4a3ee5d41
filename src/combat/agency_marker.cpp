/*
 * Draws flat rings on the ground and lets each one end itself. The static methods make or move a
 * ring, and Update then runs it by its kind: a goal fades out, a building's ring follows its
 * building, and the hero's ring hides when HeroRing stops being called. Target, lock and hero have
 * one shared handle each, so a new target or lock replaces the old, while goal rings are kept by
 * no handle and may overlap.
 */
#include "combat/agency_marker.hpp"

#include "combat/controls/picking.hpp"
#include "combat/view/widgets.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/fight_end.hpp"

namespace Orvessa::Keepwright {
namespace {

// Empties the handle whether or not it held a marker, so a second call does nothing.
void Remove(Handle<ZARN_AgencyMarker>& marker) {
    if (marker) {
        marker->GetNode()->Destroy();
    }
    marker = {};
}

}  // namespace

Handle<ZARN_AgencyMarker> ZARN_AgencyMarker::Make(Vec3 at, const Look& look) {
    const Handle<Node> node = Stage::EndWithFight(Node::Create(look.name));
    node->SetPosition(at);
    const auto marker = node->Add<ZARN_AgencyMarker>();
    marker->look_ = look;
    marker->ring_ = node->Add<SpriteRenderer>(Combat::SoftRing());
    marker->ring_->color = look.color;
    marker->ring_->sortingOrder = look.order;
    marker->Resize(look.size);
    return marker;
}

Handle<ZARN_AgencyMarker> ZARN_AgencyMarker::Bind(const std::shared_ptr<Battle>& sim, int building,
                                                  Look look) {
    constexpr float kLeastSize = 1.3f;
    constexpr float kSizePerColumn = 0.9f;
    // An index outside the battle's buildings gives an empty handle. Target and Lock clear the old
    // ring first, so such a call just removes it.
    if (!InRange(building, sim->_buildings)) {
        return {};
    }
    const Sim::Building& marked = sim->_buildings[building];
    const float columns = marked.IsZarnMaster() ? 0 : static_cast<float>(marked.building.columns);
    // Three columns give 0.9 * 3 = 2.7, which a lock's 1.18 raises to about 3.19. One column would
    // give 0.9 and is lifted to 1.3, as is a master, counted as 0 columns.
    look.size *= std::max(kSizePerColumn * columns, kLeastSize);
    const auto marker = Make(Combat::FeetOf(*sim, building), look);
    marker->sim_ = sim;
    marker->building_ = building;
    return marker;
}

void ZARN_AgencyMarker::Goal(Vec3 at) {
    Make(at, {.kind = Kind::Goal, .color = {0.45f, 1, 0.55f, 0.9f}, .size = 1.1f});
}

void ZARN_AgencyMarker::Target(const std::shared_ptr<Battle>& sim, int building) {
    ClearTarget();
    target_ = Bind(sim, building, {.color = {1, 0.3f, 0.25f, 0.9f}, .pulse = 6});
}

void ZARN_AgencyMarker::Lock(const std::shared_ptr<Battle>& sim, int building) {
    ClearLock();
    lock_ =
        Bind(sim, building,
             {.name = "~AgencyLock", .color = {1, 0.82f, 0.25f, 0.95f}, .size = 1.18f, .pulse = 4});
}

void ZARN_AgencyMarker::HeroRing(Vec3 at, bool manual) {
    constexpr Color kManual{0.45f, 0.72f, 1, 0.75f};
    constexpr Color kAutomatic{1, 1, 1, 0.28f};
    constexpr float kDrop = 0.05f;
    if (!hero_) {
        hero_ = Make(
            at, {.name = "~AgencyHeroRing", .kind = Kind::Hero, .size = 0.95f, .order = 27000});
    }
    // A hidden ring starts a new walk, so nothing carries over from the place where it was last
    // seen.
    if (!hero_->GetNode()->ActiveSelf()) {
        hero_->walk_ = {};
    }
    // Update hides the ring once this age passes 0.3 seconds, so each call buys it that much more
    // time.
    hero_->age_ = 0;
    hero_->ring_->color = manual ? kManual : kAutomatic;
    const Vec3 feet = hero_->walk_.Follow(at, Time::Delta(), Data::battleFrameRate);
    hero_->GetNode()->SetPosition(feet - kUp * kDrop);
    hero_->GetNode()->SetActive(true);
}

void ZARN_AgencyMarker::ClearTarget() {
    Remove(target_);
}

void ZARN_AgencyMarker::ClearLock() {
    Remove(lock_);
}

void ZARN_AgencyMarker::Clear() {
    ClearTarget();
    ClearLock();
    if (hero_) {
        hero_->GetNode()->SetActive(false);
    }
}

void ZARN_AgencyMarker::Update() {
    constexpr float kHeroRingLife = 0.3f;
    age_ += Time::Delta();
    if (look_.kind == Kind::Goal) {
        FadeAway();
    } else if (look_.kind == Kind::Building) {
        FollowBuilding();
    } else if (age_ > kHeroRingLife) {
        GetNode()->SetActive(false);
    }
}

/// An ellipse, to lie flat on the ground.
void ZARN_AgencyMarker::Resize(float size) {
    GetNode()->SetLocalScale({size, size / 2, 1});
}

void ZARN_AgencyMarker::FadeAway() {
    constexpr float kGoalLife = 0.8f;
    constexpr float kShrink = 0.4f;
    // Halfway, at 0.4 seconds, a goal ring has shrunk from 1.1 to 0.9 and its alpha has dropped
    // from 0.9 to 0.45.
    const float done = Clamp01(age_ / kGoalLife);
    Resize(look_.size - kShrink * done);
    ring_->color.a = look_.color.a * (1 - done);
    if (done >= 1) {
        GetNode()->Destroy();
    }
}

void ZARN_AgencyMarker::FollowBuilding() {
    constexpr float kSwing = 0.25f;
    const std::shared_ptr<Battle> sim = sim_.lock();
    // The weak pointer does not keep a finished battle alive. The ring goes with its battle, when
    // another one is on show, or when the building falls.
    if (!sim || sim != Stage::LiveBattle() || !sim->Stands(building_)) {
        GetNode()->Destroy();
        return;
    }
    GetNode()->SetPosition(Combat::FeetOf(*sim, building_));
    // The sine less 1 runs from -2 to 0, so the alpha only dips below the look's own: a target's
    // swings between 0.4 and 0.9.
    ring_->color.a = look_.color.a + kSwing * (std::sin(look_.pulse * Time::Now()) - 1);
}

}  // namespace Orvessa::Keepwright
