/*
 * Interprets touches on the war's map: KvOnTap finds the meaning of a tap by testing candidates in
 * a fixed order, and WarViewPoint turns presses, drags and pinches into a point of view and a
 * zoom. Press stores the pressed place; Drag and Lift act only while it is held. Pinch lets go of
 * it, so lifting a finger afterwards is no tap. EndPinch has to come before the next pinch, or its
 * first step would be measured against the old finger distance.
 */
#include "realtime/war/command/map_gestures.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright {
namespace {

WarTap OnVillage(MpPoint point, const WarTapGround& ground) {
    if (ground.onBuilding) {
        return {.meaning = WarTap::OpenShop, .building = *ground.onBuilding};
    }
    const std::span<const WarTapGround::Building> buildings = ground.buildings;
    WarTap tap;
    // Serves as the limit too: a building 4.5 m away or more is not taken, and the tap keeps its
    // default meaning, CloseShop.
    float nearest = 4.5f;  // metres
    for (std::size_t i = 0; i < buildings.size(); ++i) {
        const float distance = Distance(point, buildings[i].at);
        if (!buildings[i].dead && distance < nearest) {
            nearest = distance;
            tap = {.meaning = WarTap::OpenShop, .building = i};
        }
    }
    return tap;
}

/// How far a finger moves before it drags.
float SlackOf(float dpi) {
    constexpr float kPixels = 12.0f;
    constexpr float kInches = 3.0f / 25.4f;
    // At 160 dpi the inches give about 18.9 pixels and win; at 96 dpi they give 11.3, so the 12
    // pixels win.
    return std::max(kPixels, dpi * kInches);
}

float WithinLimits(float zoom) {
    constexpr float kNearest = 2.4f;
    return Clamp(zoom, kNearest, WarViewPoint::KV_ZOOM_MAX);
}

}  // namespace

WarTap KvOnTap(MpPoint point, const WarArmies& armies, const WarSquads& squads,
               const WarTapGround& ground) {
    constexpr float kBesideGeneral = 2.6f;  // metres, as all here
    constexpr float kOnSquad = 2.0f;
    constexpr float kBesideSquad = 5.0f;
    // Whoever has somebody to send does not mean those who stand beside the goal.
    const bool sends = ground.kvHeroSel || armies.KvSelCount() > 0;
    if (!sends && ground.onName) {
        return {.meaning = WarTap::OpenShop, .building = *ground.onName};
    }
    // Nearness counts only while nothing is selected, and an own squad within 2 m of the tap goes
    // before him. A tap on his very figure needs neither condition.
    const bool besideGeneral = !sends && Distance(point, ground.general) < kBesideGeneral &&
                               squads.KvOwnSquadNear(point, kOnSquad) == nullptr;
    if (ground.onSquad == 0 && (ground.onGeneral || besideGeneral)) {
        return {.meaning = WarTap::SelectGeneral};
    }
    const WarOwnSquad* beside = sends ? nullptr : squads.KvOwnSquadNear(point, kBesideSquad);
    const int squad = ground.onSquad != 0 || beside == nullptr ? ground.onSquad : beside->sid;
    const KvArmy* army = armies.KvArmyOf(squad);
    // Who taps the only selected army means the ground at its feet.
    if (army != nullptr && !(army->sel && armies.KvSelCount() == 1)) {
        return {.meaning = WarTap::SelectArmy, .army = army->id};
    }
    if (ground.kvHeroSel) {
        return {.meaning = WarTap::SendGeneral};
    }
    return armies.KvSelCount() > 0 ? WarTap{.meaning = WarTap::SendArmies}
                                   : OnVillage(point, ground);
}

// ---- Dragging and zooming

float WarViewPoint::LookAtHome(MpPoint village) {
    constexpr float kZoom = 5.5f;
    const MpPoint view = village + WarPlot::kFirstView;
    KvView = Vec3(view.x, 0.0f, view.z);
    return kZoom;
}

void WarViewPoint::Press(Vec2 screen, float now, std::optional<Vec3> place) {
    kvDown_ = screen;
    held_ = place;
    kvDownT_ = now;
    kvDragging_ = false;
}

void WarViewPoint::Drag(Vec2 screen, float dpi, MpPoint mapSize, const ViewWith& viewWith) {
    if (!held_) {
        return;
    }
    // Once past the slack it stays a drag, even if the finger returns to where it started.
    kvDragging_ = kvDragging_ || glm::distance(screen, kvDown_) > SlackOf(dpi);
    const auto view = kvDragging_ ? viewWith(*held_, screen) : std::nullopt;
    if (view) {
        KvView = Vec3(Clamp(view->x, 0.0f, mapSize.x), view->y, Clamp(view->z, 0.0f, mapSize.z));
    }
}

WarViewPoint::Release WarViewPoint::Lift(float now, bool armySelected) {
    constexpr float kLong = 0.45f;  // seconds
    const bool stayed = held_ && !kvDragging_;
    held_.reset();
    if (!stayed) {
        return Release::Nothing;
    }
    return armySelected && now - kvDownT_ > kLong ? Release::LongPress : Release::Tap;
}

float WarViewPoint::Pinch(float zoom, float pixels) {
    held_.reset();
    kvDragging_ = false;
    // The first step of a pinch has nothing to compare with, so the ratio is 1. Afterwards,
    // fingers that spread from 200 to 250 pixels turn a zoom of 10 into 8.
    const float before = kvPinch_ > 0.0f ? kvPinch_ : pixels;
    kvPinch_ = pixels;
    return pixels > 1.0f ? WithinLimits(zoom * before / pixels) : zoom;
}

float WarViewPoint::Wheel(float zoom, float turned) {
    constexpr float kShare = 0.12f;  // of the zoom, for one notch
    // One notch takes 10 to 8.8. Ten notches at once make the factor negative, which the limits
    // turn into 2.4.
    return WithinLimits((1.0f - kShare * turned) * zoom);
}

}  // namespace Orvessa::Keepwright
