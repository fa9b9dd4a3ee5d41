/*
 * Builds two benchmark scenes from rows of scenery, a sun, a camera and four figures, and lets a
 * director component run them unattended. Build hands the figures and the camera to the director
 * in a Plan; from then on Update moves and animates them each frame, while the coroutine Direct
 * warms up, measures, films and moves on by scene index. Timing comes before filming, because
 * filming fixes the time step and saves pictures. Missing models or clips leave empty handles,
 * which are checked before use, so the run goes on without them.
 */
#include "devtools/pilot_director.hpp"

#include <algorithm>
#include <fstream>
#include <numeric>
#include <string>
#include <vector>

#include "core/format.hpp"
#include "devtools/fail_run.hpp"
#include "engine/animation/animation_graph.hpp"
#include "engine/animation/clip_player.hpp"
#include "engine/audio/audio_source.hpp"
#include "engine/math/directions.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/folders.hpp"
#include "engine/platform/memory.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/assets/mesh.hpp"
#include "engine/render/assets/model.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/assets/texture.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/frame_series.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/light.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "realtime/client_log.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A figure of a benchmark scene. One that is missing does nothing.
class PilotActor {
public:
    struct Clips {
        Ref<AnimationClip> move;
        Ref<AnimationClip> attack;
    };

    PilotActor() = default;
    PilotActor(Handle<Node> figure, Clips clipsOfIt);

    void Face(Vec3 target);
    /// Without end, from its start unless it is playing already.
    void Play(const Ref<AnimationClip>& clip);
    void Update(float seconds);

    Handle<Node> go;
    Clips clips;
    float faceOffset = 0;  ///< added to every facing

private:
    Quat baseRot_;  ///< how it stands when it faces ahead
    AnimationGraph graph_;
    Ref<ClipPlayer> play_;
};

/// Measures a benchmark scene by itself: its hero patrols and its fighters fight, while it times
/// the frames for `pilot_perf.txt` and then films them. It goes on to the next scene, and ends the
/// program after the last one.
class ZARN_PilotDirector : public Component {
public:
    /// What the scene gives it.
    struct Plan {
        std::string sceneLabel = "SCENE";
        PilotActor hero{};
        PilotActor soldier{};
        PilotActor bandit{};
        PilotActor archer{};
        /// The ends of the hero's patrol, of which he makes for B first.
        Vec3 pathA{1.2f, 0, -13};
        Vec3 pathB{1, 0, -1.5f};
        float walkSpeed = 1.25f;  ///< units a second
        Handle<Camera> cam{};
        float camHalfH = 7.5f;
        AmbientLight ambient{};
        float measureSec = 10;  ///< of real time
        float captureSec = 6;   ///< of the game's
    };

    explicit ZARN_PilotDirector(Plan plan) : plan_(std::move(plan)) {}

private:
    void Start() override;
    void Update() override;

    void PatrolHero(float seconds);
    void FollowHero(float seconds);

    /// From the warm-up to the next scene.
    Steps Direct();
    Steps Measure();
    Steps Capture();

    Plan plan_;
    int heroLeg = 0;     ///< legs of the patrol behind him
    float heroWait = 0;  ///< seconds that he still strikes at the end of one
};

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
    return Format::Number(static_cast<double>(bytes) / (1 << 20), pattern);
}

template <class... Arrays>
std::int64_t BytesOf(const Arrays&... arrays) {
    return ((std::ssize(arrays) * static_cast<std::int64_t>(sizeof(arrays[0]))) + ...);
}

std::int64_t MeshBytes(const MeshData& mesh) {
    return BytesOf(mesh.positions, mesh.normals, mesh.uvs, mesh.colors, mesh.extras, mesh.skin,
                   mesh.indices);
}

std::string Median(const std::vector<float>& values) {
    return Format::Number(Percentile(values, 0.5f), "0");
}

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
    // Needs at least one frame, which the do-while in Measure guarantees. One over the mean time
    // equals frames over total time: 600 frames in 10 s give 60 FPS.
    const float average =
        std::accumulate(dts.begin(), dts.end(), 0.0f) / static_cast<float>(dts.size());
    const auto milliseconds = [](float seconds) { return Format::Number(seconds * 1000, "0.00"); };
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
    // Without a cap or a wait for the display, a frame's time shows the work in it; at 60 Hz,
    // vertical sync would hold quick frames to about 16.7 ms.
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

PilotActor::PilotActor(Handle<Node> figure, Clips clipsOfIt)
    : go(figure), clips(std::move(clipsOfIt)) {
    if (go) {
        const Quat rotation = go->Rotation();
        // Undoing the heading leaves only the tilt that the figure was placed with, and Face can
        // then put a new heading on top. A figure turned by 90 degrees about the vertical and not
        // tilted gets the identity.
        baseRot_ = glm::inverse(AngleAxis(EulerAngles(rotation).y, kUp)) * rotation;
    }
}

void PilotActor::Face(Vec3 target) {
    // Compared with a squared distance, so it stands for 0.01 units on the ground. Nearer than
    // that, the direction is too uncertain and the figure keeps its facing.
    constexpr float kTooNear = 1e-4f;
    if (!go) {
        return;
    }
    const Vec3 way = target - go->Position();
    if (way.x * way.x + way.z * way.z >= kTooNear) {
        const float heading = HeadingOf(way);
        go->SetRotation(AngleAxis(heading + faceOffset, kUp) * baseRot_);
    }
}

void PilotActor::Play(const Ref<AnimationClip>& clip) {
    // A repeated request for the current clip must not make a new player, or the clip would jump
    // back to its start. A null clip leaves the former one running.
    if (!go || !clip || (play_ && play_->Clip() == clip)) {
        return;
    }
    play_ = std::make_shared<ClipPlayer>(clip);
    graph_ = AnimationGraph(go, play_);
}

void PilotActor::Update(float seconds) {
    if (play_ && graph_.IsValid()) {
        // Wraps round at the clip's end: in a clip of 1.2 s, 1.19 s plus 0.03 s comes to 0.02 s.
        // The time is set before Evaluate, so that the pose belongs to this frame.
        play_->time = Repeat(play_->time + seconds, play_->Clip()->length);
        graph_.Evaluate();
    }
}

void ZARN_PilotDirector::Start() {
    ChooseBestQuality();
    Ambient() = plan_.ambient;
    // The fighters are turned once, here, and are not moved later, so their facings stay right.
    // Soldier and bandit face each other, and the archer faces the bandit.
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
    // At the end of a leg he stands and strikes until the wait has run out. Only then does the leg
    // count go up, which swaps the goal, and the walk resumes.
    if (heroWait > 0) {
        heroWait -= seconds;
        if (heroWait <= 0) {
            ++heroLeg;
            hero.Play(hero.clips.move);
        }
        return;
    }
    // Even legs lead to B, odd ones to A. With the default ends a leg is about 11.5 units, so at
    // 1.25 units a second he walks some 9 s before he strikes.
    const Vec3 goal = heroLeg % 2 == 0 ? plan_.pathB : plan_.pathA;
    const Vec3 way = OnGround(goal - hero.go->Position());
    if (Length(way) < kThere) {
        heroWait = kStrikes;
        hero.Play(hero.clips.attack);
    } else {
        hero.Face(goal);
        // ClampLength keeps him from overshooting: at 30 frames a second a step is at most 1.25 /
        // 30, about 0.042 units. The way has no height in it, so his own stays unchanged.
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
    // The rotation must be set before this, as the goal lies 60 units back along the view. In an
    // orthographic view that distance does not make the hero smaller; it leaves room for scenery
    // in front of him.
    const Vec3 goal = plan_.hero.go->Position() + kUp - node->Forward() * kDistance;
    // A share of 1 puts the camera right at its goal while the frame count is at most 2; later
    // frames close only part of the gap, so it glides after him.
    const float share = Time::FrameCount() <= kFirstFrames ? 1 : ClosingShare(kRate, seconds);
    node->SetPosition(Lerp(node->Position(), goal, share));
}

Steps ZARN_PilotDirector::Direct() {
    constexpr float kWarmUp = 2;
    // Frames of the first two seconds, when starting up may still cost time, stay out of the
    // report.
    co_await RealSeconds(kWarmUp);
    co_await Measure();
    co_await Capture();
    // Goes by index, so the benchmark scenes must follow one another, and a scene defined behind
    // them would be loaded as well. After the highest index the program ends.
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
    // Adds a frame before looking at the clock, so that the report is not empty even with a
    // measureSec of 0.
    do {
        report.AddFrame();
        co_await NextFrame();
    } while (Time::Real() <= end);

    std::error_code ignored;  // a folder that is missing shows when the file is written
    std::filesystem::create_directories(OutputFolder(), ignored);
    const std::filesystem::path file = OutputFolder() / "pilot_perf.txt";
    // Appends, so that the second scene's lines follow the first's; those of earlier runs stay
    // too.
    std::ofstream stream(file, std::ios::app);
    // The flush comes before the test, since an error in writing may show only when the buffer
    // goes out. A file that did not open fails here as well.
    if (!(stream << report.Text(plan_.sceneLabel) << std::flush)) {
        FailRun("cannot write " + file.string());
    }
}

Steps ZARN_PilotDirector::Capture() {
    constexpr int kFrameRate = 30;
    // Held until the coroutine ends. Game time moves 1/30 s a frame meanwhile, however long saving
    // takes, so the default 6 s make 180 pictures with even motion.
    const FixedStep pace(1.0f / kFrameRate);
    const int frames = CeilToInt(plan_.captureSec * kFrameRate);
    FrameSeries film(OutputFolder(), {.prefix = plan_.sceneLabel + "_f", .ending = ".png"});
    while (film.Count() < frames) {
        // The picture is taken once the frame is drawn; the wait for the next frame at the end of
        // the loop keeps the same one from being taken twice.
        co_await EndOfFrame();
        if (!film.Add()) {
            FailRun("cannot write to " + film.Folder().string());
        }
        co_await NextFrame();
    }
}

/// Part of the scenery, of which copies stand in a row.
struct Row {
    const char* model;
    Vec3 first;
    Vec3 step;
    int count = 1;
    float scale = 1;
    float turn = 0;  ///< degrees
};

// The trees flank the patrol at x = -7 and x = 7, and the bamboo runs across at z = 3, beyond the
// hero's turning point at z = -1.5.
constexpr Row kMeadow[] = {
    {"ZARN_W3DKIT/VEG/W_TREE_BANYAN_A", {-7, 0, -15}, {0, 0, 5}, 4},
    {"ZARN_W3DKIT/VEG/W_TREE_ARECA_A", {7, 0, -14}, {0, 0, 2.5f}, 7},
    {"ZARN_W3DKIT/VEG/W_BAMBOO_A", {-4, 0, 3}, {2.2f, 0, 0}, 6},
    {"ZARN_W3DKIT/VEG/W_SHRUB_A", {3, 0, -12}, {0, 0, 3}, 4},
};

constexpr Row kVillage[] = {
    {"ZARN_W3DKIT/W_HOUSE_L8", {-6, 0, -14}, {0, 0, 5}, 4, 1, 90},
    {"ZARN_W3DKIT/W_GRANARY_L4", {8, 0, -14}, {0, 0, 5}, 3, 1, -90},
    {"ZARN_W3DKIT/W_HALL_L8", {1, 0, 5}, {0, 0, 0}, 1, 1, 180},
    {"ZARN_W3DKIT/P_BARRELS", {4, 0, -12}, {0, 0, 4}, 3},
};

Handle<Node> Place(const char* path, Vec3 at, float scale, float turn) {
    const auto model = ZARN_Res::Load<Model>(path);
    // The empty handle stands for a missing model: Build passes over it for scenery, and
    // PilotActor takes it as a figure that does nothing.
    if (!model) {
        return {};
    }
    const Handle<Node> node = model->Instantiate();
    node->SetPosition(at);
    node->SetLocalScale(scale);
    node->SetRotation(Euler(0, turn, 0));
    return node;
}

void AddGround() {
    constexpr Color kGrass{0.42f, 0.52f, 0.26f, 1};
    constexpr float kSide = 120;
    const auto ground = Node::Create("Ground")->Add<MeshRenderer>(
        Primitives::Quad(), std::make_shared<Material>(ZARN_Res::Load<Shader>("Engine/Lit")));
    ground->color = kGrass;
    ground->GetNode()->SetRotation(Euler(90, 0, 0));
    ground->GetNode()->SetLocalScale(kSide);
}

PilotActor AddActor(const std::string& kind, Vec3 at) {
    constexpr float kScale = 1.8f;
    const std::string path = "ZARN_3D/NPC/NPC_" + kind;
    const auto model = ZARN_Res::Load<Model>(path);
    if (!model) {
        return {};
    }
    const auto clip = [&](std::string_view name) {
        // The first clip of exactly this name, or null, which Play passes over.
        const auto found = std::ranges::find(model->clips, name, &Asset::Name);
        return found == model->clips.end() ? nullptr : *found;
    };
    return {Place(path.c_str(), at, kScale, 0), {.move = clip("WALK"), .attack = clip("ATTACK")}};
}

void Build(const std::string& label, std::span<const Row> scenery) {
    AddGround();
    for (const Row& row : scenery) {
        for (int i = 0; i < row.count; ++i) {
            Place(row.model, row.first + row.step * static_cast<float>(i), row.scale, row.turn);
        }
    }
    AddDirectionalLight(
        "Sun", {}, {.color = {1, 0.95f, 0.85f}, .angles = {50, -30, 0}, .shadowStrength = 0.6f});
    const Handle<Node> node = Node::Create("Main Camera");
    node->Add<AudioListener>();
    const auto camera = node->Add<Camera>();
    camera->isMain = true;
    camera->background = {0.62f, 0.75f, 0.85f, 1};
    Node::Create("Pilot")->Add<ZARN_PilotDirector>(
        ZARN_PilotDirector::Plan{.sceneLabel = label,
                                 .hero = AddActor("DAITUONG", {1.2f, 0, -13}),
                                 .soldier = AddActor("SOLDIER", {-1.6f, 0, -6}),
                                 .bandit = AddActor("BANDIT", {-0.4f, 0, -6}),
                                 .archer = AddActor("ARCHER", {-2.5f, 0, -10}),
                                 .cam = camera,
                                 .ambient = {.sky = {0.45f, 0.48f, 0.52f, 1},
                                             .equator = {0.32f, 0.32f, 0.3f, 1},
                                             .ground = {0.18f, 0.17f, 0.14f, 1}}});
}

}  // namespace

void DefinePilotScenes(int first) {
    // The indices have to be neighbours, because Direct goes from one scene to the next by adding
    // 1.
    Scenes::Define(first, "PilotMeadow", [] { Build("MEADOW", kMeadow); });
    Scenes::Define(first + 1, "PilotVillage", [] { Build("VILLAGE", kVillage); });
}

}  // namespace Orvessa::Keepwright
