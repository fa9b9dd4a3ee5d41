/*
 * Runs the life of the town's birds, from the choice of a species to the removal of their nodes.
 * TickBirds drives it once a frame: it may add a flock through TrySpawn, then moves each flock's
 * point with Fly and sets the birds around that point with MoveBirds, and lastly drops the flocks
 * that are over. Danger turns a flock to flight once, and it does not return to its course. Flocks
 * own their birds' nodes only through handles, so Release must run before a flock is forgotten.
 */
#include "home/ambient/flocks.hpp"

#include <map>

#include "core/log.hpp"
#include "core/random.hpp"
#include "core/unicode.hpp"
#include "engine/math/random_points.hpp"
#include "engine/render/assets/model.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/life.hpp"
#include "home/ambient/town_space.hpp"
#include "home/ambient/wind.hpp"
#include "home/villagers/city_life.hpp"
#include "launch/device.hpp"
#include "services/audio/sfx.hpp"
#include "services/resources/res.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

/// The kinds of birds that cross the town's sky. Lengths are in cells.
struct Species {
    std::string_view mesh;  ///< its model, below `ZARN_LIFE/`
    Color c1;               ///< of most feathers
    Color c2;               ///< of the others
    // Multiplied by the length of a cell to give the scale of the bird's node.
    float size = 1;
    float speed = 1;  ///< a second
    float altMin = 1;
    float altMax = 1;
    // Flap multiplies it by up to 1.6 and divides it by 32, so a value up to 20 keeps the result
    // within 1.
    float flapF = 1;       ///< the wings' pace
    float flapA = 0;       ///< how far they swing,
    float glideA = 0;      ///< and while it glides
    float flapChance = 0;  ///< that a gliding bird begins to flap, a second
    float spread = 1;
    float life = 1;  ///< seconds
    int nMin = 1;
    int nMax = 1;
    bool vee = false;  ///< they fly in a V, and not as a swarm
};

namespace {

/// Every flock is of this kind: "crane", "bird" or "sparrow".
constexpr TextOption OnlyBird{"-zarnbird"};

// ChooseSpecies picks by position: 0 is the choice in rain, 1 and 2 share the higher draws. The
// ends of the mesh names also serve as the words for `-zarnbird`, so a new order or name changes
// both.
constexpr Species SPECIES[] = {{.mesh = "W_BIRD_CRANE",
                                .c1 = {0.86f, 0.85f, 0.82f},
                                .c2 = {0.08f, 0.08f, 0.09f},
                                .size = 1.4f,
                                .speed = 2.6f,
                                .altMin = 9,
                                .altMax = 13,
                                .flapF = 4.5f,
                                .flapA = 0.16f,
                                .glideA = 0.01f,
                                .flapChance = 0.12f,
                                .spread = 1.3f,
                                .life = 55,
                                .nMin = 3,
                                .nMax = 5,
                                .vee = true},
                               {.mesh = "W_BIRD",
                                .c1 = {0.13f, 0.12f, 0.12f},
                                .c2 = {0.05f, 0.05f, 0.06f},
                                .size = 2.9f,
                                .speed = 4.2f,
                                .altMin = 7,
                                .altMax = 11,
                                .flapF = 10,
                                .flapA = 0.13f,
                                .glideA = 0.015f,
                                .flapChance = 0.25f,
                                .spread = 0.9f,
                                .life = 40,
                                .nMin = 4,
                                .nMax = 7,
                                .vee = true},
                               {.mesh = "W_BIRD_SPARROW",
                                .c1 = {0.45f, 0.33f, 0.22f},
                                .c2 = {0.82f, 0.74f, 0.6f},
                                .size = 4.2f,
                                .speed = 6,
                                .altMin = 4.5f,
                                .altMax = 7,
                                .flapF = 18,
                                .flapA = 0.14f,
                                .glideA = 0.03f,
                                .flapChance = 0.8f,
                                .spread = 1.4f,
                                .life = 25,
                                .nMin = 6,
                                .nMax = 9}};

/// What its birds are drawn with; without a mesh when the model is missing.
struct BirdModel {
    Ref<Mesh> mesh;
    // Applied to the bird before its facing, because the mesh is drawn without the model's own
    // node.
    Quat turn;  ///< as its file has it
    Ref<Material> material;
};

BirdModel Load(const Species& species) {
    const auto model = ZARN_Res::Load<Model>("ZARN_LIFE/" + std::string(species.mesh));
    if (!model) {
        return {};
    }
    // Takes the first node that has a mesh; a model without one counts as missing.
    const auto bird =
        std::ranges::find_if(model->nodes, [](const ModelNode& node) { return !!node.mesh; });
    if (bird == model->nodes.end()) {
        return {};
    }
    const auto material = std::make_shared<Material>(
        ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DBird"), "LIFE_" + std::string(species.mesh));
    material->SetMainColor(species.c1);
    material->SetColor("_Color2", species.c2);
    material->SetFloat("_Detail", species.mesh == "W_BIRD_CRANE" ? 1 : 0);
    return {.mesh = bird->mesh, .turn = model->TurnOf(*bird), .material = material};
}

/// The one that `-zarnbird` asks for; otherwise by a draw from 0 up to 1, for which rain leaves
/// only cranes.
const Species& ChooseSpecies(float draw) {
    const std::string wanted = Unicode::ToUpper(OnlyBird());
    const auto isWanted = [&](const Species& one) { return one.mesh.ends_with(wanted); };
    // An empty wish has to be ruled out, as each name ends with the empty string and the crane
    // would be found every time. A found wish goes before the weather, so it holds in rain too.
    if (const auto* const found = std::ranges::find_if(SPECIES, isWanted);
        !wanted.empty() && found != std::end(SPECIES)) {
        return *found;
    }
    const WeatherLook& weather = worldWeather;
    const bool isDusk = weather.Active && weather.Now == WeatherKind::DUSK;
    // On an ordinary day draws below 0.28 give cranes, those up to 0.65 the second kind and the
    // rest sparrows. Dusk moves the first limit to 0.45, which takes only from the second kind: a
    // draw of 0.4 is then a crane.
    if (weather.Raining || draw < (isDusk ? 0.45f : 0.28f)) {
        return SPECIES[0];
    }
    return SPECIES[draw < 0.65f ? 1 : 2];
}

const BirdModel& ModelOf(const Species& species) {
    // The keys view the literals in SPECIES, which outlive the map. Its entries stay in place when
    // others are added, so a returned reference remains good.
    static std::map<std::string_view, BirdModel> models;
    BirdModel& model = models[species.mesh];
    // A model that failed to load is tried again at each call.
    if (!model.mesh) {
        model = Load(species);
    }
    return model;
}

/// The sky over the town, as birds measure it.
struct Sky {
    Vec3 c{0.0f};  ///< over the town's core, on the ground
    float S = 1;   ///< the length of a cell
    float R = 30;  ///< of thirty
};

Sky CityCenter() {
    return {.c = TownSpace::At(ZARN_W3DCity::CoreCell()),
            .S = TownSpace::Length(1),
            .R = TownSpace::Length(30)};
}

/// Bird 0 leads, and the others trail on both sides.
Vec3 PlaceInVee(int bird, float spread) {
    const float row = static_cast<float>((bird + 1) / 2);
    const float side = bird % 2 == 0 ? 1.0f : -1.0f;
    return Vec3(side * row * 0.9f, RandomBetween(-0.3f, 0.3f), -row * 0.8f) * spread;
}

Bird Hatch(const Species& species, int number, float cell, Handle<Node> birdRoot) {
    const BirdModel& model = ModelOf(species);
    const auto body = TownSpace::Place("~LIFE_bird_" + std::string(species.mesh), birdRoot, Vec3(0))
                          ->Add<MeshRenderer>(model.mesh, model.material);
    body->GetNode()->SetLocalScale(cell * species.size * RandomBetween(0.9f, 1.1f));
    // A V has a place for each number, while a swarm is strewn through a ball of 1.6 cells. Both
    // get a further random shift of up to a quarter of a cell, so that the V is not too exact.
    const Vec3 place = species.vee ? PlaceInVee(number, species.spread) : RandomInSphere() * 1.6f;
    // Each bird begins by flapping for up to two seconds, and its own end time keeps the flock
    // from falling into a glide together.
    return {.r = body,
            .off = (place + RandomInSphere() * 0.25f) * cell,
            .phase = RandomBetween(0, 2 * kPi),
            .flapUntil = Time::Now() + RandomBetween(0, 2)};
}

/// The angle at which a flock flies or begins its circle: more or less downwind.
float Heading() {
    if (ZARN_Device::TestMode() && flockTest.TestDirDeg) {
        return *flockTest.TestDirDeg * kDegToRad;
    }
    return std::atan2(wind.WindDir.y, wind.WindDir.x) + RandomBetween(-0.7f, 0.7f);
}

void CrossSky(Flock& flock, const Sky& sky, float heading) {
    const Vec3 way(std::cos(heading), 0, std::sin(heading));
    // At right angles to the way, on the level.
    const Vec3 aside(-way.z, 0, way.x);
    flock.pos = sky.c + kUp * flock.alt + (aside * RandomBetween(-0.5f, 0.5f) - way * 1.5f) * sky.R;
    flock.vel = way * (flock.sp->speed * RandomBetween(0.85f, 1.15f) * sky.S);
}

void Circle(Flock& flock, const Sky& sky, float angle) {
    // Between 15 and 27 cells, so the circle stays well within the distance at which IsOver gives
    // a flock up.
    flock.circleR = RandomBetween(0.5f, 0.9f) * sky.R;
    flock.ang = angle;
    flock.pos =
        sky.c + Vec3(std::cos(angle) * flock.circleR, flock.alt, std::sin(angle) * flock.circleR);
}

/// A new flock upwind of the town, or on its circle; without birds when their model is missing.
Flock SpawnFlock(const Sky& sky, Handle<Node> birdRoot) {
    const Species& species = ChooseSpecies(Random::Shared().Value());
    if (!ModelOf(species).mesh) {
        return {};
    }
    Flock flock{.sp = &species,
                .alt = RandomBetween(species.altMin, species.altMax) * sky.S,
                .circles = species.vee && Random::Shared().Chance(0.3f),
                .life = species.life};
    if (ZARN_Device::TestMode() && flockTest.TestDirDeg) {
        flock.circles = flockTest.TestCircle;
    }
    (flock.circles ? Circle : CrossSky)(flock, sky, Heading());
    const int count = Random::Shared().Range(species.nMin, species.nMax + 1);
    for (int number = 0; number < count; ++number) {
        flock.birds.push_back(Hatch(species, number, sky.S, birdRoot));
    }
    return flock;
}

bool InDanger() {
    // Being away from home counts as danger. Where LiveSim keeps TickBirds going, the flocks
    // therefore flee and no new ones come.
    return ZARN_CityLife::Danger() || !ZARN_W3DCity::Home() ||
           (ZARN_Device::TestMode() && flockTest.TestDanger);
}

void Scatter(Flock& flock, const Sky& sky) {
    ZARN_Sfx::At3D("wl_birds_flutter", flock.pos, ZarnPrio::Ambience, 0.5f);
    const Vec3 away = flock.pos - sky.c;
    flock.scatter = true;
    // Straight away from the core at 9 cells a second and upward at 3. This replaces the old
    // velocity, so a circling flock leaves its circle at once.
    flock.vel = (Normalized(Vec3(away.x, 0, away.z)) * 9.0f + kUp * 3.0f) * sky.S;
}

void Fly(Flock& flock, const Sky& sky) {
    const float seconds = Time::Delta();
    // Counts down for fleeing flocks too, so flight does not lengthen a life.
    flock.life -= seconds;
    if (flock.scatter) {
        flock.vel += kUp * (0.5f * sky.S * seconds);
    } else if (flock.circles) {
        constexpr float kCloses = 0.08f;  // of the way to its place on the circle, a frame
        // A full circle takes about 25 seconds, so the 55 seconds of a crane allow a little over
        // two.
        flock.ang += 0.25f * seconds;
        const Vec3 onCircle(std::cos(flock.ang) * flock.circleR, flock.alt,
                            std::sin(flock.ang) * flock.circleR);
        const Vec3 way = sky.c + onCircle - flock.pos;
        // On the circle the velocity does not move the flock; it follows the direction of the gap
        // smoothly and tells the birds where to look. The lower bound guards against a frame of no
        // length.
        flock.vel += (way / std::max(seconds, 0.001f) - flock.vel) * kCloses;
        flock.pos += way * kCloses;
        // The position is already set, and the line at the end would move the flock a second time.
        return;
    }
    flock.pos += flock.vel * seconds;
}

bool IsOver(const Flock& flock, const Sky& sky) {
    // 3.2 R is 96 cells. A crossing flock starts about 47 cells out, so it is not over at birth,
    // and it can pass the town and go far beyond before it is dropped.
    return flock.life <= 0 || Distance(flock.pos, sky.c) > 3.2f * sky.R;
}

/// The nose of a bird points to -z, once its model is turned as its file has it.
void CheckFacing(Quat facing, Vec3 velocity) {
    const float dot = Dot(facing * -kForward, Normalized(velocity));
    ++flockTest.FacingChecks;
    // Below 0.5 the nose is more than 60 degrees off the way. A bird that flies tail first gives
    // about -1.
    flockTest.FacingBad += dot < 0.5f ? 1 : 0;
    flockTest.FacingMinDot = std::min(flockTest.FacingMinDot, dot);
}

void Place(const Bird& bird, const Flock& flock, float cell) {
    constexpr float kStandsStill = 0.0001f;
    static const Quat HEAD_FIX = Euler(0, 180, 0);
    const float now = Time::Now();
    const float phase = bird.phase;
    const bool moves = LengthSquared(flock.vel) > kStandsStill;
    // A flock that hardly moves has no direction to normalise, so its birds look forward.
    const Vec3 way = moves ? Normalized(flock.vel) : kForward;
    // Uses only the level part of the way, so that the formation does not tip over when the flock
    // climbs. The small addition leaves a direction even when the way is straight up.
    const Quat level = LookRotation(Vec3(way.x, 0, way.z) + kForward * 0.0001f);
    // Each bird sways by up to a quarter of a cell, at its own phase, so the flock does not look
    // rigid.
    const Vec3 bob(0.25f * std::sin(0.9f * now + phase), 0.1f * std::sin(1.3f * now + 2 * phase),
                   0.25f * std::cos(0.7f * now + phase));
    const Quat roll = Euler(0, 0, 8 * std::sin(now + phase));
    const bool oldFacing = ZARN_Device::TestMode() && BirdsFlyBackwards();

    const Handle<Node> node = bird.r->GetNode();
    node->SetPosition(flock.pos + level * bird.off + bob * cell);
    // LookRotation points the front along the way; the half turn then brings the nose, at -z, to
    // that side. The roll is about the long axis and does not move the nose.
    const Quat facing = LookRotation(way) * roll * (oldFacing ? Quat() : HEAD_FIX);
    // The model's turn stands last, so it acts on the mesh first. CheckFacing gets the rotation
    // without it.
    node->SetRotation(facing * ModelOf(*flock.sp).turn);
    if (ZARN_Device::TestMode() && moves) {
        CheckFacing(facing, flock.vel);
    }
}

/// The shader reads the wings' pace, swing and phase from the renderer's colour.
void Flap(Bird& bird, const Flock& flock) {
    constexpr float kFastest = 32;
    const Species& species = *flock.sp;
    const float now = Time::Now();
    const bool flaps = flock.scatter || now < bird.flapUntil;
    // Chance times frame time makes the rate independent of the frame rate: at 0.12 a crane glides
    // for about 8 seconds on average, at 0.8 a sparrow for little more than one. The draw is made
    // only while gliding, and the new flapping shows from the next frame.
    if (!flaps && Random::Shared().Chance(Time::Delta() * species.flapChance)) {
        bird.flapUntil = now + Random::Shared().Range(0.8f, 2.0f);
    }
    // A crane's pace of 4.5 becomes 0.14, or 0.225 in flight from danger. A fleeing sparrow comes
    // to 18 * 1.6 / 32 = 0.9.
    bird.r->color = {species.flapF * (flock.scatter ? 1.6f : 1) / kFastest,
                     flaps ? species.flapA : species.glideA, bird.phase / (2 * kPi)};
}

/// A swarm has no fixed places.
void Wander(Bird& bird, float cell) {
    const float now = Time::Now();
    const Vec3 way(0.4f * std::sin(2.3f * now + bird.phase),
                   0.2f * std::sin(3.1f * now + bird.phase),
                   0.4f * std::cos(1.9f * now + bird.phase));
    // The sines take back what they add, so a bird strays by about 0.2 cells and the swarm holds
    // together without a limit.
    bird.off += way * (Time::Delta() * cell);
}

void MoveBirds(Flock& flock, float cell) {
    for (Bird& bird : flock.birds) {
        // A bird whose renderer is gone is passed over; the rest of the flock flies on.
        if (!bird.r) {
            continue;
        }
        Place(bird, flock, cell);
        Flap(bird, flock);
        if (!flock.sp->vee) {
            Wander(bird, cell);
        }
    }
}

// Leaves the flock's list as it is, with handles to destroyed nodes, so the callers drop the flock
// right after.
void Release(const Flock& flock) {
    for (const Bird& bird : flock.birds) {
        if (bird.r) {
            bird.r->GetNode()->Destroy();
        }
    }
}

}  // namespace

void Flocks::TickBirds() {
    const Handle<Node> town = TownSpace::Root();
    if (!town || (!ZARN_W3DCity::Home() && !ZARN_World3D::LiveSim())) {
        ClearBirds();
        return;
    }
    // The exchange uses up the wish, so it works for one frame. Clearing the time and the sky
    // removes two reasons to refuse a flock, but night and danger still prevent it.
    if (ZARN_Device::TestMode() && std::exchange(flockTest.TestSpawn, false)) {
        nextFlock = 0;
        ClearBirds();
    }
    const Sky sky = CityCenter();
    const bool inDanger = InDanger();
    // Before the loop, so that a new flock is moved and its birds leave the origin in the same
    // frame.
    TrySpawn(inDanger);
    if (birdRoot) {
        // The birds' root does not hang below the town, so its visibility has to be copied.
        birdRoot->SetActive(town->ActiveInHierarchy());
    }
    for (Flock& flock : flocks) {
        // The flag makes this happen once for each flock; otherwise the sound would play and the
        // velocity start over every frame.
        if (inDanger && !flock.scatter) {
            Scatter(flock, sky);
        }
        Fly(flock, sky);
        MoveBirds(flock, sky.S);
    }
    // The test runs once for each flock, which lets it destroy the birds' nodes on the way.
    std::erase_if(flocks, [&](const Flock& flock) {
        const bool isOver = IsOver(flock, sky);
        if (isOver) {
            Release(flock);
        }
        return isOver;
    });
    // With no flocks left, the last measured values remain.
    if (!flocks.empty()) {
        flockTest.TestFlockPos = flocks.front().pos;
        flockTest.TestFlockVel = flocks.front().vel;
        flockTest.TestFlockSize = sky.S * flocks.front().sp->size;
    }
}

void Flocks::TrySpawn(bool inDanger) {
    const bool isRain = worldWeather.Raining;
    const bool isNight = worldWeather.Active && worldWeather.Now == WeatherKind::NIGHT;
    const int most = isRain ? 1 : 2;
    // These refusals leave the clock alone, so a try that fell due at night, or under a full sky,
    // is made as soon as the reason ends.
    if (isNight || Time::Now() < nextFlock || Count(flocks) >= most) {
        return;
    }
    // Set before the checks below: danger or a missing model costs a whole wait, not a new try
    // each frame.
    nextFlock = Time::Now() + (isRain ? Random::Shared().Range(20.0f, 40.0f)
                                      : Random::Shared().Range(8.0f, 18.0f));
    if (inDanger) {
        return;
    }
    // Made at the first need and kept through changes of scene, so later flocks share it.
    if (!birdRoot) {
        birdRoot = Node::Create("~LIFE_birds");
        birdRoot->KeepAcrossScenes();
        ZARN_W3DShadow::KeepOff(birdRoot);
    }
    Flock flock = SpawnFlock(CityCenter(), birdRoot);
    if (flock.birds.empty()) {
        return;
    }
    // A running total of hatched birds, which does not fall when a flock leaves.
    ZARN_LifeStats::Birds += Count(flock.birds);
    // Has to come before the move below, which empties the flock.
    Log::Info("[LIFE] dan chim {} x{}{}", flock.sp->mesh, flock.birds.size(),
              flock.circles ? " (luon vong)" : " (bay ngang, xuoi gio)");
    flocks.push_back(std::move(flock));
}

void Flocks::ClearBirds() {
    // Neither the root nor the time of the next try is touched, so flocks can come again as
    // before.
    std::ranges::for_each(flocks, Release);
    flocks.clear();
}

}  // namespace Orvessa::Keepwright
