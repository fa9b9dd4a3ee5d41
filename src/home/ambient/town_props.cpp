/*
 * Places props beside the doors of certain workplaces and in a camp's training yard, and hides the
 * yard while there is danger. BuildProps goes through the sites, PlansFor turns a site into plans
 * measured in cells, and Prop turns a plan into a node if the model and a free cell exist. Nodes
 * are kept in props, and those of the yard in yardProps too, which TickYard switches on and off.
 * BuildProps appends, so Clear must run before the next build.
 */
#include "home/ambient/town_props.hpp"

#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/model.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/life_stats.hpp"
#include "home/ambient/town_space.hpp"
#include "home/villagers/city_life.hpp"
#include "home/villagers/props.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Points and directions are in cells.
struct PropPlan {
    std::string_view model;
    Vec2 cell{0.0f};
    Vec2 facing{0.0f};
    float scale = 1;
};

bool IsTaken(Vec2 cell) {
    const Int2 at = CellAt(cell);
    return ZARN_W3DCity::IsBlocked(at.x, at.y);
}

/// Empty without its model, or without a free cell for it.
Handle<Node> Prop(const PropPlan& plan) {
    constexpr float kStep = 0.6f;
    constexpr Color kShade{0.82f, 0.82f, 0.82f};
    const Ref<Model> model = ZARN_Res::Load<Model>("ZARN_LIFE/" + std::string(plan.model));
    // If the planned cell is blocked, one step of 0.6 cells along the facing is tried, and the
    // check below rejects the prop if that is blocked as well.
    const Vec2 cell = IsTaken(plan.cell) ? plan.cell + plan.facing * kStep : plan.cell;
    if (!model || IsTaken(cell)) {
        return {};
    }
    const Handle<Node> prop =
        AddCityModel(*model, "~LIFE_" + std::string(plan.model), TownSpace::Root());
    SetEveryMaterial(prop, PropMaterial(kShade));
    // The pose is local to the town's root. Multiplying by the model's own rotation and scale
    // keeps the way it was authored.
    prop->SetLocalPose(ZARN_W3DCity::Current().PointOf(cell),
                       LookRotation({plan.facing.x, 0, plan.facing.y}) * prop->LocalRotation(),
                       prop->LocalScale() * plan.scale);
    return prop;
}

std::vector<PropPlan> PlansFor(const Site& site) {
    const Vec2 front = OutDir(site.doorSide);
    const Vec2 along = LeftOf(front);
    // Doors on sides 0 and 2 open along the footprint's width, the others along its height.
    const bool isWide = site.doorSide == 0 || site.doorSide == 2;
    const float half = 0.5f * static_cast<float>(isWide ? site.foot.width : site.foot.height);
    const Vec2 door = site.doorOut;
    if (site.type == "GRANARY") {
        // Slid along the front to 0.3 cells short of the corner, and 0.2 cells back towards the
        // building. With a front of 4 cells that is 1.7 cells from the door.
        return {{"W_SACKS", door + (half - 0.3f) * along - 0.2f * front, front, 1.2f}};
    }
    if (site.type == "WAREHOUSE") {
        return {{"W_CHEST", door + (half - 0.4f) * along, front, 1.5f},
                {"W_CHEST", door - (half - 0.4f) * along, -along, 1.5f}};
    }
    if (site.type == "BLACKSMITH") {
        return {{"W_RACK", door - (half - 0.2f) * along - 0.1f * front, along, 1.5f}};
    }
    return {};
}

}  // namespace

void TownProps::BuildProps() {
    for (const Site& site : ZARN_W3DCity::Sites()) {
        if (!site.decor && !site.building) {
            Add(site);
        }
    }
    ZARN_LifeStats::Props = Count(props);
    Log::Info("[LIFE] dao cu dac trung: {}", props.size());
}

void TownProps::Add(const Site& site) {
    for (const PropPlan& plan : PlansFor(site)) {
        if (const Handle<Node> prop = Prop(plan)) {
            props.push_back(prop);
        }
    }
    // All three must hold: the exact type, the camp's model and the home town.
    if (site.type == "HOUSE" && site.asset == "W_TRAIQUAN" && ZARN_W3DCity::Home()) {
        AddYard(site);
    }
}

void TownProps::AddYard(const Site& camp) {
    const auto [open, yard] = ZARN_W3DCity::OpenSide(camp);
    const Vec2 aside = LeftOf(open);
    // Everything is laid out from the yard's point along two directions, so the group turns with
    // the camp's open side. The dummies end up 0.8 cells to either side of the middle.
    const PropPlan plans[] = {{"W_RACK", yard + 2.0f * aside - 0.4f * open, -aside, 1.5f},
                              {"W_DUMMY", yard + 1.4f * open + 0.8f * aside, -open, 1.5f},
                              {"W_DUMMY", yard + 1.4f * open - 0.8f * aside, -open, 1.5f}};
    for (const PropPlan& plan : plans) {
        if (const Handle<Node> prop = Prop(plan)) {
            props.push_back(prop);
            yardProps.push_back(prop);
        }
    }
}

void TownProps::Clear() {
    // Each yard prop is in props too, so this one pass removes everything, and the second list
    // just has to be emptied.
    std::ranges::for_each(props, Remove);
    props.clear();
    yardProps.clear();
}

void TownProps::TickYard() {
    constexpr float kStaysHidden = 2;
    if (ZARN_CityLife::Danger()) {
        // Renewed while danger lasts, so brief lulls of under two seconds do not make the yard
        // flicker.
        yardHideT = Time::Now() + kStaysHidden;
    }
    const bool isShown = Time::Now() >= yardHideT;
    bool changed = false;
    for (const Handle<Node>& prop : yardProps) {
        // An emptied handle is skipped, and props already in the right state do not count as a
        // change.
        if (prop && prop->ActiveSelf() != isShown) {
            prop->SetActive(isShown);
            changed = true;
        }
    }
    if (changed) {
        Log::Info("[LIFE] thao truong {} | linh tap an: {}",
                  isShown ? "HIEN LAI (an toan)" : "DON DI (co giac)",
                  ZARN_CityLife::HiddenSparrers());
    }
}

}  // namespace Orvessa::Keepwright
