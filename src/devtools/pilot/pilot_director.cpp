#include "devtools/pilot/pilot_director.hpp"

#include <algorithm>
#include <fstream>

#include "devtools/fail_run.hpp"
#include "devtools/pilot/pilot_report.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/folders.hpp"
#include "engine/render/frame_series.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/fixed_step.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

/// As good as players may have it, and as fast as the machine can.
void ChooseBestQuality() {
    Application::targetFrameRate = -1;
    Application::verticalSync = false;
    GraphicsSettings& settings = Graphics::Settings();
    settings.shadowMapSide = 2048;
    settings.softShadows = true;
    settings.screenSamples = 4;
    settings.lodBias = 1;
}

std::filesystem::path OutputFolder() {
    return Folders::Data() / "pilot_out";
}

Vec3 OnGround(Vec3 way) {
    return {way.x, 0, way.z};
}

}  // namespace

void ZARN_PilotDirector::Start() {
    ChooseBestQuality();
    Ambient() = plan_.ambient;
    if (plan_.bandit.go) {
        plan_.soldier.Face(plan_.bandit.go->Position());
        plan_.archer.Face(plan_.bandit.go->Position());
    }
    if (plan_.soldier.go) {
        plan_.bandit.Face(plan_.soldier.go->Position());
    }
    for (PilotActor* fighter : {&plan_.soldier, &plan_.bandit, &plan_.archer}) {
        fighter->Play(fighter->clips.attack);
    }
    plan_.hero.Play(plan_.hero.clips.move);
    Run(Direct());
}

void ZARN_PilotDirector::Update() {
    const float seconds = Time::Delta();
    for (PilotActor* actor : {&plan_.hero, &plan_.soldier, &plan_.bandit, &plan_.archer}) {
        actor->Update(seconds);
    }
    if (plan_.hero.go) {
        PatrolHero(seconds);
        FollowHero(seconds);
    }
}

void ZARN_PilotDirector::PatrolHero(float seconds) {
    constexpr float kThere = 0.1f;
    constexpr float kStrikes = 1.6f;
    PilotActor& hero = plan_.hero;
    if (heroWait > 0) {
        heroWait -= seconds;
        if (heroWait <= 0) {
            ++heroLeg;
            hero.Play(hero.clips.move);
        }
        return;
    }
    const Vec3 goal = heroLeg % 2 == 0 ? plan_.pathB : plan_.pathA;
    const Vec3 way = OnGround(goal - hero.go->Position());
    if (Length(way) < kThere) {
        heroWait = kStrikes;
        hero.Play(hero.clips.attack);
    } else {
        hero.Face(goal);
        hero.go->SetPosition(hero.go->Position() + ClampLength(way, seconds * plan_.walkSpeed));
    }
}

void ZARN_PilotDirector::FollowHero(float seconds) {
    constexpr float kDistance = 60;
    constexpr float kRate = 6;
    constexpr int kFirstFrames = 2;
    if (!plan_.cam) {
        return;
    }
    const Handle<Node> node = plan_.cam->GetNode();
    plan_.cam->orthographic = true;
    plan_.cam->orthographicSize = plan_.camHalfH;
    node->SetRotation(Euler(30, 45, 0));
    const Vec3 goal = plan_.hero.go->Position() + kUp - node->Forward() * kDistance;
    const float share = Time::FrameCount() <= kFirstFrames ? 1 : ClosingShare(kRate, seconds);
    node->SetPosition(Lerp(node->Position(), goal, share));
}

Steps ZARN_PilotDirector::Direct() {
    constexpr float kWarmUp = 2;
    co_await RealSeconds(kWarmUp);
    co_await Measure();
    co_await Capture();
    const int next = Scenes::ActiveIndex() + 1;
    if (next < Scenes::Count()) {
        Scenes::Load(next);
    } else {
        Application::Quit();
    }
}

Steps ZARN_PilotDirector::Measure() {
    PilotReport report;
    const float end = Time::Real() + plan_.measureSec;
    do {
        report.AddFrame();
        co_await NextFrame();
    } while (Time::Real() <= end);

    std::error_code ignored;  // a folder that is missing shows when the file is written
    std::filesystem::create_directories(OutputFolder(), ignored);
    const std::filesystem::path file = OutputFolder() / "pilot_perf.txt";
    std::ofstream stream(file, std::ios::app);
    if (!(stream << report.Text(plan_.sceneLabel) << std::flush)) {
        FailRun("cannot write " + file.string());
    }
}

Steps ZARN_PilotDirector::Capture() {
    constexpr int kFrameRate = 30;
    const FixedStep pace(1.0f / kFrameRate);
    const int frames = CeilToInt(plan_.captureSec * kFrameRate);
    FrameSeries film(OutputFolder(), {.prefix = plan_.sceneLabel + "_f", .ending = ".png"});
    while (film.Count() < frames) {
        co_await EndOfFrame();
        if (!film.Add()) {
            FailRun("cannot write to " + film.Folder().string());
        }
        co_await NextFrame();
    }
}

}  // namespace Orvessa::Keepwright
