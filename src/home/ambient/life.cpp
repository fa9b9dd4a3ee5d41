/*
 * Dresses a built town with smoke and ground props, and keeps its wind, birds, flags and yard
 * moving every frame. ZARN_Life is the hub: CityEvents::built leads to Build, CityEvents::clearing
 * to Clear, and Update ticks the parts in between. The parts share the global wind, which Update
 * refreshes before the flags and the smoke read it. WorkSmoke and TownProps hold handles to the
 * nodes that they made, and their build methods append to those lists, so a clearing must come
 * between two builds. The totals go to ZARN_LifeStats for reports.
 */
#include "home/ambient/life.hpp"

#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/assets/model.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/town_space.hpp"
#include "home/ambient/wind.hpp"
#include "home/villagers/city_life.hpp"
#include "home/villagers/outfit.hpp"
#include "home/weather/weather_life.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/hooks.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

// ---- ZARN_LifeStats

std::string ZARN_LifeStats::Describe() {
    // The seven placeholders are filled by position, so the arguments must keep this order. The
    // first is read from the current city at the time of the call, the rest from the static
    // counters.
    return fmt::format(
        "cay 3D {} | co {} | khoi {} | dan an com {} | dan nghi/lau mo hoi {} | dao cu {} | chim "
        "{}",
        ZARN_W3DCity::Current().counts.StatVeg, Flags, Smokes, Eaters, Resters, Props, Birds);
}

// ---- WorkSmoke

namespace {

/// The smoke over one kind of workplace.
struct SmokeLook {
    std::string_view name = "~LIFE_mine_smoke";
    // A y of 1 is the top of the building's bounds and -1 the bottom.
    Vec3 place{0.0f};  ///< from the middle, in halves of the building's size
    float above = 0;   ///< added to it, in heights of the building
    float size = 1;    ///< in heights of the building
    Color color{};
    float perSecond = 1;
};

// On a building 4 m high this plume has h = 4.4 m and starts 0.2 m below the top of the bounds.
constexpr SmokeLook kForge{.place = {0.3f, 1, -0.25f},
                           .above = -0.05f,
                           .size = 1.1f,
                           .color = {0.78f, 0.77f, 0.74f, 0.3f},
                           .perSecond = 4.2f};
constexpr SmokeLook kHouse{.place = {-0.25f, 1, -0.25f},
                           .above = -0.05f,
                           .size = 0.8f,
                           .color = {0.97f, 0.96f, 0.93f, 0.24f},
                           .perSecond = 1.6f};
// Measured from the base, unlike the other looks: a farm 4 m high smokes from 1.4 m above its
// bottom.
constexpr SmokeLook kFarm{.name = "~LIFE_farm_smoke",
                          .place = {-0.35f, -1, 0.3f},
                          .above = 0.35f,
                          .color = {0.98f, 0.97f, 0.94f, 0.3f},
                          .perSecond = 2.2f};
constexpr SmokeLook kMine{.place = {0.2f, 1, -0.15f},
                          .above = 0.05f,
                          .color = {0.93f, 0.9f, 0.84f, 0.26f},
                          .perSecond = 3.4f};

/// Null for a building without smoke.
const SmokeLook* LookOf(const Site& site) {
    if (IsOfType(site, {"BLACKSMITH", "FORGE"})) {
        return &kForge;
    }
    // IsOfType looks for substrings, and "WAREHOUSE" contains "HOUSE", so warehouses have to be
    // ruled out by name or they would smoke like homes.
    if (IsOfType(site, {"HOUSE"}) && !IsOfType(site, {"WAREHOUSE"})) {
        return &kHouse;
    }
    if (IsOfType(site, {"FARM", "ELIXIR_MINE", "ELIXIRMINE"})) {
        return &kFarm;
    }
    return IsOfType(site, {"GOLD_MINE", "GOLDMINE"}) ? &kMine : nullptr;
}

// Sizes and speeds scale with h while lifetimes do not, so plumes of any size keep the same
// proportions. With h = 2 a puff starts at 0.2 to 0.32 m/s and lives 3.2 to 4.6 s. The fastest
// look emits 4.2 a second, which leaves about 19 puffs alive at most, well within the capacity of
// 40.
ParticleEffect Plume(const SmokeLook& look, float h) {
    constexpr float kFullTurn = 360;
    constexpr float kSpin = 14;
    return {.loops = true,
            .prewarm = true,
            .capacity = 40,
            .emission = {.perSecond = look.perSecond},
            .shape = {.kind = ShapeKind::Sphere, .radius = 0.06f * h},
            .start = {.life = {3.2f, 4.6f},
                      .size = {0.28f * h, 0.4f * h},
                      .color = look.color,
                      .rotation = {0, kFullTurn}},
            .motion = {.velocity = {kUp * (0.1f * h), kUp * (0.16f * h)}, .spin = {-kSpin, kSpin}},
            .overLife = {.color = {.alpha = {{0, 0}, {0.2f, 1}, {0.6f, 0.7f}, {1, 0}}},
                         .size = Curve::Linear(0.45f, 1.6f)},
            .sheet = {.columns = 4, .rows = 4, .cycles = 1}};
}

}  // namespace

// Appends to the list without emptying it, so Clear has to run before a second build.
void WorkSmoke::BuildSmokes() {
    // Keeps a very flat building from getting a plume too small to see.
    constexpr float kLeastHeight = 0.3f;
    const Ref<Texture> sheet = ZARN_Res::Load<Texture>("ZARN_LIFE/LIFE_SMOKE_SHEET");
    if (!sheet) {
        Log::Warning("[LIFE] thieu LIFE_SMOKE_SHEET");
        return;
    }
    // Made once and kept for later towns. It has to come after the check above, since a static
    // made from an empty sheet would stay that way.
    static const Ref<Material> smokeM = LifeMaterials::Picture("LIFE_WORK_SMOKE", sheet);
    for (const Site& site : ZARN_W3DCity::LiveObjects()) {
        // Decor and buildings without a look leave the bounds empty, so the one check below covers
        // them as well as buildings with nothing visible.
        const SmokeLook* look = site.decor ? nullptr : LookOf(site);
        const std::optional<Bounds> building = look ? RendBounds(site.go) : std::nullopt;
        if (!building) {
            continue;
        }
        const float height = std::max(building->Size().y, kLeastHeight);
        const float h = look->size * height;
        const Vec3 at =
            building->center + building->extents * look->place + kUp * (look->above * height);
        // The plume hangs below the building and goes with it. The "~" in its name keeps
        // RendBounds from counting it when the building is measured again.
        const auto plume =
            TownSpace::Emit(std::string(look->name), site.go, at, Plume(*look, h), smokeM);
        plume->sortingBias = -2;
        smokes.push_back({.ps = plume, .h = h});
    }
    ZARN_LifeStats::Smokes = Count(smokes);
    Log::Info("[LIFE] khoi lam viec: {}", smokes.size());
}

void WorkSmoke::Clear() {
    for (const SmokeWind& smoke : smokes) {
        // A plume can go together with its building, which leaves an empty handle here.
        if (smoke.ps) {
            HideAndDestroy(smoke.ps->GetNode());
        }
    }
    smokes.clear();
    ZARN_LifeStats::Smokes = 0;
}

void WorkSmoke::Drift() {
    for (const SmokeWind& smoke : smokes) {
        if (smoke.ps) {
            // With h = 2 and a strength of 1 the force is 0.1, and it grows in step with both. The
            // y of the flat wind becomes z in the world.
            const Vec2 push = wind.WindDir * (smoke.h * 0.05f * wind.Strength);
            smoke.ps->effect.motion.force = {push.x, 0, push.y};
        }
    }
}

// ---- TownProps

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
Handle<Node> PlaceProp(const PropPlan& plan) {
    constexpr float kStep = 0.6f;
    constexpr Color kShade{0.82f, 0.82f, 0.82f};
    const Ref<Model> model = ZARN_Res::Load<Model>("ZARN_LIFE/" + std::string(plan.model));
    // A blocked cell gets one try 0.6 cells further along the facing: (10, 5) facing (0, 1)
    // becomes (10, 5.6). If that is blocked too, the check below gives up.
    const Vec2 cell = IsTaken(plan.cell) ? plan.cell + plan.facing * kStep : plan.cell;
    if (!model || IsTaken(cell)) {
        return {};
    }
    const Handle<Node> prop =
        AddWorldModel(*model, "~LIFE_" + std::string(plan.model), TownSpace::Root());
    HideCoarseLods(prop);
    PaintAsProp(prop, kShade);
    // PointOf is local to the town's root, which is the prop's parent. The facing is applied on
    // top of the model's own rotation and scale, so how the model was authored is kept.
    prop->SetLocalPose(ZARN_W3DCity::Current().PointOf(cell),
                       LookRotation({plan.facing.x, 0, plan.facing.y}) * prop->LocalRotation(),
                       prop->LocalScale() * plan.scale);
    return prop;
}

// Types are compared whole here, not by substring as in LookOf. A type without a plan yields an
// empty list.
std::vector<PropPlan> PlansFor(const Site& site) {
    const Vec2 front = OutDir(site.doorSide);
    const Vec2 along = LeftOf(front);
    const bool isWide = site.doorSide == 0 || site.doorSide == 2;
    // Half the length of the side with the door. A warehouse 4 cells wide gives 2, which puts its
    // chests 1.6 cells to either side of the door.
    const float half = 0.5f * static_cast<float>(isWide ? site.foot.width : site.foot.height);
    const Vec2 door = site.doorOut;
    if (site.type == "GRANARY") {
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
        if (const Handle<Node> prop = PlaceProp(plan)) {
            props.push_back(prop);
        }
    }
    // Such a house has no plan in PlansFor, so the yard is all that it gets.
    if (site.type == "HOUSE" && site.asset == "W_TRAIQUAN" && ZARN_W3DCity::Home()) {
        AddYard(site);
    }
}

void TownProps::AddYard(const Site& camp) {
    const auto [open, yard] = ZARN_W3DCity::OpenSide(camp);
    const Vec2 aside = LeftOf(open);
    // The rack stands 2 cells to one side and faces inwards. The two dummies stand 1.4 cells out,
    // 1.6 cells apart, and face back towards the camp.
    const PropPlan plans[] = {{"W_RACK", yard + 2.0f * aside - 0.4f * open, -aside, 1.5f},
                              {"W_DUMMY", yard + 1.4f * open + 0.8f * aside, -open, 1.5f},
                              {"W_DUMMY", yard + 1.4f * open - 0.8f * aside, -open, 1.5f}};
    for (const PropPlan& plan : plans) {
        if (const Handle<Node> prop = PlaceProp(plan)) {
            props.push_back(prop);
            // Yard props are in both lists, so that TickYard can hide them apart from the rest.
            yardProps.push_back(prop);
        }
    }
}

void TownProps::Clear() {
    // Going through props alone reaches the yard as well, since yardProps holds the same nodes.
    // yardHideT is left as it is, so a yard rebuilt during an alarm is still hidden at the next
    // tick.
    std::ranges::for_each(props, HideAndDestroy);
    props.clear();
    yardProps.clear();
}

void TownProps::TickYard() {
    constexpr float kStaysHidden = 2;
    if (ZARN_CityLife::Danger()) {
        // Pushed on in every frame of danger, so the two seconds count from its end: danger last
        // seen at 100 s keeps the yard away until 102 s.
        yardHideT = Time::Now() + kStaysHidden;
    }
    const bool isShown = Time::Now() >= yardHideT;
    bool changed = false;
    for (const Handle<Node>& prop : yardProps) {
        // Comparing first limits the switching, and the log line below, to frames in which
        // something changes.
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

// ---- ZARN_Life

void ZARN_Life::Boot() {
    // Remembers the component between calls, so booting again does not make a second one.
    static Handle<ZARN_Life> inst;
    if (AmbientLifeOn() && !inst) {
        inst = CreatePersistent<ZARN_Life>("~ZARN_Life");
    }
}

int ZARN_Life::ExecutionOrder() const {
    return ZARN_World3D::kExecutionOrder + 1;
}

void ZARN_Life::OnCreated() {
    CityEvents::built.Connect(this, [this] { Build(); });
    CityEvents::clearing.Connect(this, [this] { Clear(); });
}

void ZARN_Life::Update() {
    // Has to come first, because Turn and Drift read the wind that it sets; otherwise they would
    // lag a frame behind.
    TickWind();
    props_.TickYard();
    flocks_.TickBirds();
    flags_.Turn();
    smoke_.Drift();
}

void ZARN_Life::Build() {
    // Flags and smoke both measure buildings, but what they add is named with "~" and not counted,
    // so neither disturbs the other.
    flags_.BuildFlags();
    smoke_.BuildSmokes();
    props_.BuildProps();
}

void ZARN_Life::Clear() {
    flags_.Clear();
    smoke_.Clear();
    props_.Clear();
}

}  // namespace Orvessa::Keepwright
