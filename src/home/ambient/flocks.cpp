#include "home/ambient/flocks.hpp"

#include "core/log.hpp"
#include "core/random.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/flock_birth.hpp"
#include "home/ambient/life_stats.hpp"
#include "home/ambient/town_space.hpp"
#include "home/villagers/city_life.hpp"
#include "launch/device.hpp"
#include "services/audio/sfx.hpp"
#include "world3d/city/planar_shadow.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kStandsStill = 0.0001f;

Sky CityCenter() {
    return {.c = TownSpace::At(ZARN_W3DCity::CoreCell()),
            .S = TownSpace::Length(1),
            .R = TownSpace::Length(30)};
}

bool InDanger() {
    return ZARN_CityLife::Danger() || !ZARN_W3DCity::Home() ||
           (ZARN_Device::TestMode() && flockTest.TestDanger);
}

void Scatter(Flock& flock, const Sky& sky) {
    ZARN_Sfx::At3D("wl_birds_flutter", flock.pos, ZarnPrio::Ambience, 0.5f);
    const Vec3 away = flock.pos - sky.c;
    flock.scatter = true;
    flock.vel = (Normalized(Vec3(away.x, 0, away.z)) * 9.0f + kUp * 3.0f) * sky.S;
}

void Fly(Flock& flock, const Sky& sky) {
    const float seconds = Time::Delta();
    flock.life -= seconds;
    if (flock.scatter) {
        flock.vel += kUp * (0.5f * sky.S * seconds);
    } else if (flock.circles) {
        constexpr float kCloses = 0.08f;  // of the way to its place on the circle, a frame
        flock.ang += 0.25f * seconds;
        const Vec3 onCircle(std::cos(flock.ang) * flock.circleR, flock.alt,
                            std::sin(flock.ang) * flock.circleR);
        const Vec3 way = sky.c + onCircle - flock.pos;
        flock.vel += (way / std::max(seconds, 0.001f) - flock.vel) * kCloses;
        flock.pos += way * kCloses;
        return;
    }
    flock.pos += flock.vel * seconds;
}

bool IsOver(const Flock& flock, const Sky& sky) {
    return flock.life <= 0 || Distance(flock.pos, sky.c) > 3.2f * sky.R;
}

/// The nose of a bird's model points to -z.
void CheckFacing(const Node& bird, Vec3 velocity) {
    const float dot = Dot(bird.Rotation() * -kForward, Normalized(velocity));
    ++flockTest.FacingChecks;
    flockTest.FacingBad += dot < 0.5f ? 1 : 0;
    flockTest.FacingMinDot = std::min(flockTest.FacingMinDot, dot);
}

void Place(const Bird& bird, const Flock& flock, float cell) {
    static const Quat HEAD_FIX = Euler(0, 180, 0);
    const float now = Time::Now();
    const float phase = bird.phase;
    const bool moves = LengthSquared(flock.vel) > kStandsStill;
    const Vec3 way = moves ? Normalized(flock.vel) : kForward;
    const Quat level = LookRotation(Vec3(way.x, 0, way.z) + kForward * 0.0001f);
    const Vec3 bob(0.25f * std::sin(0.9f * now + phase), 0.1f * std::sin(1.3f * now + 2 * phase),
                   0.25f * std::cos(0.7f * now + phase));
    const Quat roll = Euler(0, 0, 8 * std::sin(now + phase));
    const bool oldFacing = ZARN_Device::TestMode() && BirdsFlyBackwards();

    const Handle<Node> node = bird.r->GetNode();
    node->SetPosition(flock.pos + level * bird.off + bob * cell);
    node->SetRotation(LookRotation(way) * roll * (oldFacing ? Quat() : HEAD_FIX));
    if (ZARN_Device::TestMode() && moves) {
        CheckFacing(*node, flock.vel);
    }
}

/// The shader reads the wings' pace, swing and phase from the renderer's colour.
void Flap(Bird& bird, const Flock& flock) {
    constexpr float kFastest = 32;
    const Species& species = *flock.sp;
    const float now = Time::Now();
    const bool flaps = flock.scatter || now < bird.flapUntil;
    if (!flaps && Random::Shared().Chance(Time::Delta() * species.flapChance)) {
        bird.flapUntil = now + Random::Shared().Range(0.8f, 2.0f);
    }
    bird.r->color = {species.flapF * (flock.scatter ? 1.6f : 1) / kFastest,
                     flaps ? species.flapA : species.glideA, bird.phase / (2 * kPi)};
}

/// A swarm has no fixed places.
void Wander(Bird& bird, float cell) {
    const float now = Time::Now();
    const Vec3 way(0.4f * std::sin(2.3f * now + bird.phase),
                   0.2f * std::sin(3.1f * now + bird.phase),
                   0.4f * std::cos(1.9f * now + bird.phase));
    bird.off += way * (Time::Delta() * cell);
}

void MoveBirds(Flock& flock, float cell) {
    for (Bird& bird : flock.birds) {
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
    if (ZARN_Device::TestMode() && std::exchange(flockTest.TestSpawn, false)) {
        nextFlock = 0;
        ClearBirds();
    }
    const Sky sky = CityCenter();
    const bool inDanger = InDanger();
    TrySpawn(inDanger);
    if (birdRoot) {
        birdRoot->SetActive(town->ActiveInHierarchy());
    }
    for (Flock& flock : flocks) {
        if (inDanger && !flock.scatter) {
            Scatter(flock, sky);
        }
        Fly(flock, sky);
        MoveBirds(flock, sky.S);
    }
    std::erase_if(flocks, [&](const Flock& flock) {
        const bool isOver = IsOver(flock, sky);
        if (isOver) {
            Release(flock);
        }
        return isOver;
    });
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
    if (isNight || Time::Now() < nextFlock || Count(flocks) >= most) {
        return;
    }
    nextFlock = Time::Now() + (isRain ? Random::Shared().Range(20.0f, 40.0f)
                                      : Random::Shared().Range(8.0f, 18.0f));
    if (inDanger) {
        return;
    }
    if (!birdRoot) {
        birdRoot = Node::Create("~LIFE_birds");
        birdRoot->KeepAcrossScenes();
        ZARN_W3DShadow::KeepOff(birdRoot);
    }
    Flock flock = SpawnFlock(CityCenter(), birdRoot);
    if (flock.birds.empty()) {
        return;
    }
    ZARN_LifeStats::Birds += Count(flock.birds);
    Log::Info("[LIFE] dan chim {} x{}{}", flock.sp->mesh, flock.birds.size(),
              flock.circles ? " (luon vong)" : " (bay ngang, xuoi gio)");
    flocks.push_back(std::move(flock));
}

void Flocks::ClearBirds() {
    std::ranges::for_each(flocks, Release);
    flocks.clear();
}

}  // namespace Orvessa::Keepwright
