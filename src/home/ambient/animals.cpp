/*
 * Sends one wild animal at a time along the edge of the player's town. Update checks that the town
 * is there, then either waits in AwaitNext or advances the current animal through Tick, where
 * Behave picks clip and speed and Move, Face and LookAround carry them out. A holder node takes
 * position and rotation, while the model below it takes scale and animation. A raid redirects the
 * animal through Flee, and Kill removes it once it has arrived.
 */
#include "home/ambient/animals.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "core/random.hpp"
#include "core/strings.hpp"
#include "data/constants.hpp"
#include "engine/math/vectors.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/town_space.hpp"
#include "home/home_hero.hpp"
#include "home/villagers/city_life.hpp"
#include "home/villagers/outfit.hpp"
#include "launch/option.hpp"
#include "services/audio/sfx.hpp"
#include "sprites/look.hpp"
#include "stage/room.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

// ---- The way past the town

namespace {

AnimalRoute AnyRoute(std::span<const Vec2> plants) {
    constexpr float kNearPlant = 1.6f;
    Random& random = Random::Shared();
    AnimalRoute route{.side = random.Range(0, 2)};
    const float inset = random.Range(1.0f, 3.6f);
    float start = random.Range(-4.0f, 6.0f);
    float end = Data::gridSize + random.Range(-6.0f, 4.0f);
    if (random.Chance(0.5f)) {
        std::swap(start, end);
    }
    // Both ends start out below the grid, and the far one drifts by up to a cell: inset 2 with a
    // draw of 0.5 runs from y -2 to y -2.5. Side 1 swaps x and y for the left edge.
    route.a = {start, -inset};
    route.b = {end, -inset - random.Range(-1.0f, 1.0f)};
    if (route.side == 1) {
        std::swap(route.a.x, route.a.y);
        std::swap(route.b.x, route.b.y);
    }
    route.plants = static_cast<int>(std::ranges::count_if(
        plants, [&](Vec2 plant) { return SegDist(plant, route.a, route.b) < kNearPlant; }));
    return route;
}

}  // namespace

AnimalRoute ChooseRoute(std::span<const Vec2> plants) {
    constexpr int kTries = 8;
    AnimalRoute best = AnyRoute(plants);
    for (int tries = 1; tries < kTries; ++tries) {
        const AnimalRoute route = AnyRoute(plants);
        best = route.plants < best.plants ? route : best;
    }
    return best;
}

// ---- ZARN_Animals

namespace {

constexpr OnUnlessZero HasAnimals{"-zarnanimals"};

/// While it stands, it looks at whoever is near.
constexpr OnUnlessZero LooksAround{"-zarnanilook"};

/// Animals walk tail first, as they once did.
constexpr OnWhenOne HasOldFace{"-zarnanioldface"};

void Call(const Node& animal, std::string_view sound, float volume, float delay = 0) {
    ZARN_Sfx::At3D(std::string(sound), animal.Position(), ZarnPrio::Ambience, volume, delay);
}

// Gives plant positions in the cell units that ChooseRoute expects. It needs a town root, which
// Update has checked before a spawn.
std::vector<Vec2> PlantCells() {
    const float cell = std::max(ZARN_W3DCity::MPC(), 0.0001f);
    std::vector<Vec2> cells;
    for (const Handle<Node>& plant : ZARN_W3DCity::VegGos()) {
        if (plant) {
            const Vec3 place = TownSpace::Root()->ToLocal(plant->Position());
            cells.emplace_back(place.x / cell, place.z / cell);
        }
    }
    return cells;
}

// Seconds until the next arrival: 35 to 80, or 56 to 128 at night. Naming a kind by option
// shortens it to 4, even when the name matches none and NextKind falls back to PickAnimal.
float Pause() {
    if (!OnlyAnimal().empty()) {
        return 4;
    }
    const bool isNight = worldWeather.Active && worldWeather.Now == WeatherKind::NIGHT;
    return Random::Shared().Range(35.0f, 80.0f) * (isNight ? 1.6f : 1.0f);
}

const AnimalKind& NextKind() {
    const AnimalKind* wanted = FindAnimal(OnlyAnimal());
    return wanted ? *wanted : PickAnimal();
}

void LogArrival(const AnimalKind& kind, const AnimalRoute& route) {
    std::vector<std::string> clips;
    for (const auto& [name, clip] : ModelOf(kind).clips) {
        clips.push_back(name);
    }
    Log::Info("[LIFE] thu hoang: {} | canh {} | tu {} -> {} | cay gan duong {} | clips {}", kind.id,
              route.side, Format::Vector(route.a, "0.0"), Format::Vector(route.b, "0.0"),
              route.plants, Strings::Join(clips, ","));
}

}  // namespace

void ZARN_Animals::Boot() {
    if (AmbientLifeOn() && HasAnimals() && !inst) {
        inst = CreatePersistent<ZARN_Animals>("~ZARN_Animals");
    }
}

Quat ZARN_Animals::FaceFix() {
    return HasOldFace() ? Quat() : Euler(0, 180, 0);
}

void ZARN_Animals::ForceClip(std::string_view name) {
    if (inst && inst->cur) {
        // Play ignores a clip that is already running, so the name is cleared to start it afresh.
        // Evaluate then shows the pose at once.
        inst->cur->clip.clear();
        Play(*inst->cur, name);
        inst->cur->g.Evaluate();
    }
}

int ZARN_Animals::ExecutionOrder() const {
    return ZARN_World3D::kExecutionOrder + 1;
}

void ZARN_Animals::Update() {
    if (!ZARN_W3DCity::Home() || !TownSpace::Root() || Stage::room.inWorld) {
        Kill();
        return;
    }
    if (!cur) {
        AwaitNext();
        return;
    }
    if (!cur->go) {
        Kill();
        nextT = Time::Now() + 5;
        return;
    }
    // While held, the animal neither ages nor moves, because Tick is skipped.
    if (TestHold) {
        cur->g.Evaluate(Time::Delta());
    } else {
        Tick(*cur);
    }
    // Arrival comes first, so an animal at its end is removed rather than sent off again. The
    // phase test lets Flee run once per animal, since nothing resets Fleeing.
    if (cur->done) {
        Kill();
    } else if (ZARN_CityLife::Danger() && cur->mind.phase != AnimalMood::Fleeing) {
        Flee(*cur);
    }
}

void ZARN_Animals::AwaitNext() {
    if (ZARN_CityLife::Danger() || Time::Now() < nextT) {
        return;
    }
    // Set before spawning, so a missing model costs a full pause instead of a new try each frame.
    // The pause counts from arrival, so after a long crossing the next animal may follow at once.
    nextT = Time::Now() + Pause();
    const AnimalKind& kind = NextKind();
    cur = Spawn(kind);
    if (cur && kind.id == "wolf") {
        Call(*cur->go, "wl_wolf_howl", /*volume=*/0.45f, /*delay=*/1.5f);
    }
}

std::optional<ZARN_Animals::Ani> ZARN_Animals::Spawn(const AnimalKind& kind) {
    constexpr float HumanH = 2.0125f;  // metres, by which every kind is measured
    const AnimalModel& model = ModelOf(kind);
    if (!model.src) {
        Log::Warning("[LIFE] thieu thu {}", kind.mesh);
        return {};
    }
    const AnimalRoute route = ChooseRoute(PlantCells());
    Ani ani{.k = &kind, .route = route, .pos = route.a};
    ani.holder = Node::Create("~LIFE_ani_" + std::string(kind.id), TownSpace::Root());
    ani.go = model.src->Instantiate(ani.holder);
    ani.go->SetName("model");
    ani.holder->SetLayerOfTree(ZARN_Look::CHAR_LAYER);
    if (model.material->MainTexture()) {
        SetEveryMaterial(ani.go, model.material);
    } else {
        PaintAsProp(ani.go, model.material->GetColor("_Tint"));
    }
    const float height = RendBounds(ani.go).value_or(Bounds{.extents = Vec3(0.5f)}).Size().y;
    // Brings the model to its kind's height whatever size it was made in: a rabbit gets 2.0125 *
    // 0.38, about 0.76 m. The lower limit prevents a division by zero.
    ani.go->SetLocalScale(ani.go->LocalScale() * (HumanH * kind.hMul / std::max(height, 0.0001f)));
    ani.g = AnimationGraph(ani.go);
    Face(ani, route.b - route.a, /*snap=*/true);
    // A speed of 0 puts the holder at the route's start without marking the animal as done.
    Move(ani, 0);

    ++Spawned;
    Last = kind.id;
    CurGo = ani.go;
    LogArrival(kind, route);
    return ani;
}

void ZARN_Animals::Tick(Ani& ani) {
    ani.mind.t += Time::Delta();
    const AnimalAct act = Behave(*ani.k, ani.mind, Time::Now());
    // Compared before Play updates ani.clip, so that a call goes with the change of clip.
    const bool isNew = ani.clip != act.clip;
    if (isNew && !act.call.empty() && Random::Shared().Chance(act.callChance)) {
        Call(*ani.go, act.call, act.callVolume);
    }
    Play(ani, act.clip);
    ani.g.Evaluate(Time::Delta());
    if (act.speed > 0) {
        Move(ani, act.speed);
        Face(ani, ani.route.b - ani.route.a, /*snap=*/false);
    } else {
        LookAround(ani);
    }
}

void ZARN_Animals::LookAround(const Ani& ani) {
    constexpr float kSeesHero = 25;
    constexpr float kSeesVillager = 18;
    constexpr float kAtItsFeet = 0.5f;
    if (!LooksAround()) {
        return;
    }
    // The hero takes precedence over a villager, even one who is nearer.
    const bool seesHero =
        ZARN_HomeHero::Exists() && Distance(ZARN_HomeHero::Cell(), ani.pos) < kSeesHero;
    const std::optional<Vec2> target =
        seesHero ? ZARN_HomeHero::Cell() : ZARN_CityLife::NearestCiv(ani.pos, kSeesVillager);
    if (target && Distance(*target, ani.pos) > kAtItsFeet) {
        Face(ani, *target - ani.pos, /*snap=*/false);
    }
}

void ZARN_Animals::Flee(Ani& ani) {
    constexpr float kCells = 14;
    const std::map<std::string_view, std::string_view> cries = {
        {"deer", "wl_deer_alert"}, {"rabbit", "wl_rabbit_run"}, {"boar", "wl_boar_grunt"}};
    if (const auto cry = cries.find(ani.k->id); cry != cries.end()) {
        Call(*ani.go, cry->second, /*volume=*/0.5f);
    }
    // Away from the middle of the grid: from (-2, gridSize / 2) the way leads 14 cells left, to x
    // = -16. Both ends of the route are replaced, because Tick steers by b - a and Move heads for
    // b.
    const Vec2 outward = Normalized(ani.pos - Vec2(Data::gridSize / 2.0f));
    ani.mind.phase = AnimalMood::Fleeing;
    ani.route.a = ani.pos;
    ani.route.b = ani.pos + outward * kCells;
}

/// A hard cut. Without such a clip it goes on with the last one.
void ZARN_Animals::Play(Ani& ani, std::string_view name) {
    const Ref<AnimationClip> clip = ModelOf(*ani.k).Clip(name);
    if (clip && ani.clip != name) {
        ani.clip = _clip = name;
        const auto player = std::make_shared<ClipPlayer>(clip);
        player->loops = true;
        ani.g.SetOutput(player);
    }
}

void ZARN_Animals::Face(const Ani& ani, Vec2 direction, bool snap) {
    constexpr float kTurn = 220;  // degrees a second
    if (LengthSquared(direction) < 0.0001f) {
        return;
    }
    const Quat wanted = LookRotation({direction.x, 0, direction.y}) * FaceFix();
    // Snapping allows 360 degrees, enough for any turn. Otherwise a frame of 0.02 s turns the
    // holder by 4.4 degrees at most.
    const float most = snap ? 360 : kTurn * Time::Delta();
    ani.holder->SetLocalRotation(RotateTowards(ani.holder->LocalRotation(), wanted, most));
}

void ZARN_Animals::Move(Ani& ani, float speed) {
    const float cell = std::max(0.05f, ZARN_W3DCity::MPC() * 1.3f);
    // Metres become cells here: with MPC at 2 a cell counts as 2.6 m, so a speed of 2.6 covers one
    // cell a second. The equality test below relies on MoveTowards ending exactly on b.
    ani.pos = MoveTowards(ani.pos, ani.route.b, speed * Time::Delta() / cell);
    ani.done = speed > 0 && ani.pos == ani.route.b;
    ani.holder->SetLocalPosition(ZARN_W3DCity::Current().PointOf(ani.pos));
}

void ZARN_Animals::Kill() {
    if (cur) {
        HideAndDestroy(cur->holder);
        cur.reset();
    }
}

}  // namespace Orvessa::Keepwright
