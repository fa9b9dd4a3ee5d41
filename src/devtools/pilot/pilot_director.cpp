/*
 * Runs a benchmark scene from warm-up to the next scene, or to the end of the program. Update
 * moves the figures and the camera, while the coroutine Direct runs beside it, so that measuring
 * and filming both see the scene in motion. PilotReport gathers raw values frame by frame and
 * works out its figures only when the text is asked for. The scenes share one output folder:
 * reports are appended to one file, and pictures are told apart by the scene's label.
 */
#include "devtools/pilot/pilot_director.hpp"

#include <algorithm>
#include <fstream>
#include <numeric>
#include <string>
#include <vector>

#include "core/format.hpp"
#include "devtools/fail_run.hpp"
#include "engine/math/directions.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/folders.hpp"
#include "engine/platform/memory.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/frame_series.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/material.hpp"
#include "engine/render/mesh.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/render/texture.hpp"
#include "engine/scene/fixed_step.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "realtime/log/statistics.hpp"

namespace Orvessa::Keepwright {
namespace {

/// What the frames of a benchmark scene cost, and what is loaded meanwhile.
class PilotReport {
public:
    void AddFrame();
    /// Three lines, each of which begins with the label.
    std::string Text(const std::string& label) const;

private:
    std::string DescribeFrames() const;
    std::string DescribeWork() const;
    static std::string DescribeMemory();

    // One value a frame.
    std::vector<float> dts;  ///< seconds of real time
    std::vector<float> sDraw;
    std::vector<float> sSetPass;
    std::vector<float> sTris;
};

std::string Megabytes(std::int64_t bytes, std::string_view pattern) {
    // A megabyte is 1,048,576 bytes here, so 3,145,728 bytes read "3.0" with the pattern "0.0".
    return Format::Number(static_cast<double>(bytes) / (1 << 20), pattern);
}

template <class... Arrays>
std::int64_t BytesOf(const Arrays&... arrays) {
    // For 100 elements of 12 bytes and 300 of 4 the sum is 2400. An empty array adds 0, and its
    // first element is never touched, because sizeof does not evaluate it.
    return ((std::ssize(arrays) * static_cast<std::int64_t>(sizeof(arrays[0]))) + ...);
}

std::int64_t MeshBytes(const MeshData& mesh) {
    return BytesOf(mesh.positions, mesh.normals, mesh.uvs, mesh.colors, mesh.extras, mesh.skin,
                   mesh.indices);
}

std::string Median(const std::vector<float>& values) {
    return Format::Number(Percentile(values, 0.5f), "0");
}

// Called once a frame, it keeps the four lists equally long.
void PilotReport::AddFrame() {
    const FrameCounters& frame = GetRenderCounters().lastFrame;
    dts.push_back(Time::UnscaledDelta());
    sDraw.push_back(static_cast<float>(frame.draws));
    sSetPass.push_back(static_cast<float>(frame.materialChanges));
    sTris.push_back(static_cast<float>(frame.triangles));
}

std::string PilotReport::Text(const std::string& label) const {
    return fmt::format("[{0}] {1}\n[{0}] {2}\n[{0}] {3}\n", label, DescribeFrames(), DescribeWork(),
                       DescribeMemory());
}

std::string PilotReport::DescribeFrames() const {
    // This divides by the number of frames, so at least one must have been added; the loop in
    // Measure sees to that.
    const float average =
        std::accumulate(dts.begin(), dts.end(), 0.0f) / static_cast<float>(dts.size());
    const auto milliseconds = [](float seconds) { return Format::Number(seconds * 1000, "0.00"); };
    // The rate is the inverse of the average time: frames of 10 and 30 ms average 20 ms and give
    // 50.0, not the mean of 100 and 33.3. The percentiles show the slow frames that an average
    // evens out.
    return fmt::format("{}x{} | {} | FPS avg {} ({} ms) | P95 {} ms | P99 {} ms | frames {}",
                       Screen::Width(), Screen::Height(), Platform().graphicsDevice,
                       Format::Number(1 / average, "0.0"), milliseconds(average),
                       milliseconds(Percentile(dts, 0.95f)), milliseconds(Percentile(dts, 0.99f)),
                       dts.size());
}

/// This engine's draws are batches already.
std::string PilotReport::DescribeWork() const {
    const std::string draws = Median(sDraw);
    return fmt::format("median: batches {} | draw calls {} | setpass {} | tris {}", draws, draws,
                       Median(sSetPass), Median(sTris));
}

std::string PilotReport::DescribeMemory() {
    std::int64_t meshBytes = 0;
    for (const Ref<Mesh>& mesh : Asset::All<Mesh>()) {
        meshBytes += MeshBytes(mesh->Data());
    }
    return fmt::format(
        "loaded: textures {} = {} MB | meshes {} MB | materials {} | GC alloc {} MB | reserved {} "
        "MB",
        Asset::All<Texture>().size(), Megabytes(GetRenderCounters().textureBytes, "0.0"),
        Megabytes(meshBytes, "0.0"), Asset::All<Material>().size(),
        Megabytes(AllocatedBytes(), "0"), Megabytes(ResidentBytes(), "0"));
}

/// As good as players may have it, and as fast as the machine can.
void ChooseBestQuality() {
    // No limit on the rate and no waiting for the display, or the times would tell of the limit
    // and not of the work.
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

PilotActor::PilotActor(Handle<Node> figure, Clips clipsOfIt)
    : go(figure), clips(std::move(clipsOfIt)) {
    if (go) {
        const Quat rotation = go->Rotation();
        // The rotation is a heading about the up axis times the rest. Multiplying by the inverse
        // of the heading from the left leaves the rest, to which Face can add any heading.
        baseRot_ = glm::inverse(AngleAxis(EulerAngles(rotation).y, kUp)) * rotation;
    }
}

void PilotActor::Face(Vec3 target) {
    constexpr float kTooNear = 1e-4f;
    if (!go) {
        return;
    }
    const Vec3 way = target - go->Position();
    // Height is left out. Below 0.01 units on the ground, whose square is the limit, a direction
    // means little, so the figure keeps the heading it has.
    if (way.x * way.x + way.z * way.z >= kTooNear) {
        const float heading = HeadingOf(way);
        go->SetRotation(AngleAxis(heading + faceOffset, kUp) * baseRot_);
    }
}

void PilotActor::Play(const Ref<AnimationClip>& clip) {
    // Asking again for the clip that is playing changes nothing, so a repeated call does not throw
    // it back to its start.
    if (!go || !clip || (play_ && play_->Clip() == clip)) {
        return;
    }
    play_ = std::make_shared<ClipPlayer>(clip);
    graph_ = AnimationGraph(go, play_);
}

void PilotActor::Update(float seconds) {
    if (play_ && graph_.IsValid()) {
        // The time wraps at the clip's end: in a clip of 2 seconds, 1.9 and a step of 0.2 lead to
        // 0.1.
        play_->time = Repeat(play_->time + seconds, play_->Clip()->length);
        graph_.Evaluate();
    }
}

void ZARN_PilotDirector::Start() {
    ChooseBestQuality();
    Ambient() = plan_.ambient;
    // The fighters are turned once, here, since nothing in this class moves them later. The hero
    // is missing because PatrolHero turns him as he walks.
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
    // Both calls use the hero's node without a check of their own. The patrol goes first, so the
    // camera follows the place he has just reached.
    if (plan_.hero.go) {
        PatrolHero(seconds);
        FollowHero(seconds);
    }
}

void ZARN_PilotDirector::PatrolHero(float seconds) {
    constexpr float kThere = 0.1f;
    constexpr float kStrikes = 1.6f;
    PilotActor& hero = plan_.hero;
    // While this is above zero he stands and strikes. When it runs out, the next leg begins and he
    // starts walking in the following frame.
    if (heroWait > 0) {
        heroWait -= seconds;
        if (heroWait <= 0) {
            ++heroLeg;
            hero.Play(hero.clips.move);
        }
        return;
    }
    // Even legs lead to B and odd ones to A, so leg 0 starts toward B and leg 1 brings him back.
    const Vec3 goal = heroLeg % 2 == 0 ? plan_.pathB : plan_.pathA;
    const Vec3 way = OnGround(goal - hero.go->Position());
    if (Length(way) < kThere) {
        heroWait = kStrikes;
        hero.Play(hero.clips.attack);
    } else {
        hero.Face(goal);
        // The step is at most 0.025 units for 0.02 seconds at a speed of 1.25, and never longer
        // than the way left, so he cannot overshoot the goal.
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
    // The goal lies 60 units back along the view from a point one unit above his origin. With an
    // orthographic camera this distance does not change his size in the picture; camHalfH does.
    const Vec3 goal = plan_.hero.go->Position() + kUp - node->Forward() * kDistance;
    // A share of 1 puts the camera right at the goal. Later frames close only part of the gap, by
    // the time that has passed, so it glides after him.
    const float share = Time::FrameCount() <= kFirstFrames ? 1 : ClosingShare(kRate, seconds);
    node->SetPosition(Lerp(node->Position(), goal, share));
}

Steps ZARN_PilotDirector::Direct() {
    constexpr float kWarmUp = 2;
    // Real time, so that the costs of a scene's first moments stay out of the measurement.
    co_await RealSeconds(kWarmUp);
    // Measuring comes before filming, because saving pictures and the fixed step would spoil the
    // frame times.
    co_await Measure();
    co_await Capture();
    const int next = Scenes::ActiveIndex() + 1;
    // With three scenes, 0 and 1 lead on to the next, while 2 makes next 3 and ends the program.
    if (next < Scenes::Count()) {
        Scenes::Load(next);
    } else {
        Application::Quit();
    }
}

Steps ZARN_PilotDirector::Measure() {
    PilotReport report;
    const float end = Time::Real() + plan_.measureSec;
    // The first frame is added before the clock is looked at, so even a measureSec of 0 gives the
    // report one frame to divide by.
    do {
        report.AddFrame();
        co_await NextFrame();
    } while (Time::Real() <= end);

    std::error_code ignored;  // a folder that is missing shows when the file is written
    std::filesystem::create_directories(OutputFolder(), ignored);
    const std::filesystem::path file = OutputFolder() / "pilot_perf.txt";
    // Appending keeps the reports of earlier scenes, and of earlier runs too.
    std::ofstream stream(file, std::ios::app);
    // The flush makes a failed write show in this test; left to the stream's destructor, it would
    // pass unnoticed.
    if (!(stream << report.Text(plan_.sceneLabel) << std::flush)) {
        FailRun("cannot write " + file.string());
    }
}

Steps ZARN_PilotDirector::Capture() {
    constexpr int kFrameRate = 30;
    // A filmed frame stands for 1/30 second of the game's time, so slow saving does not make the
    // motion jump.
    const FixedStep pace(1.0f / kFrameRate);
    // Rounded up, so a part of a frame still gets a picture: 6 seconds make 180 frames, and 5.01
    // make 151.
    const int frames = CeilToInt(plan_.captureSec * kFrameRate);
    FrameSeries film(OutputFolder(), {.prefix = plan_.sceneLabel + "_f", .ending = ".png"});
    while (film.Count() < frames) {
        // The frame has to be fully drawn before it is saved.
        co_await EndOfFrame();
        if (!film.Add()) {
            FailRun("cannot write to " + film.Folder().string());
        }
        co_await NextFrame();
    }
}

}  // namespace Orvessa::Keepwright
