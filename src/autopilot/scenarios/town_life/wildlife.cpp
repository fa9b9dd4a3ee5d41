/*
 * Checks that the town's animals and birds appear and move as they should, and films them from the
 * side. The phases steer the running town through ZARN_Animals and flockTest, wait, and read back
 * what it has counted there, so settings must be made before a wait and results read after it.
 * Bone movement is measured by comparing a stored Pose with the same bones later. Verdicts are
 * added to run.failed, so an earlier failure is kept.
 */
#include "autopilot/driver/autopilot.hpp"
#include "autopilot/scenarios/town_life/phases.hpp"
#include "engine/render/camera.hpp"
#include "home/ambient/animals.hpp"
#include "home/ambient/flocks.hpp"
#include "home/ambient/town_space.hpp"
#include "home/villagers/city_life.hpp"
#include "sprites/look.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Pictures what moves through the town, always from its left.
class SideCamera {
public:
    /// `distance` is in metres.
    SideCamera(std::string name, Int2 pixels, LayerMask layers, float distance);
    ~SideCamera();
    // The destructor destroys the camera's node, so a copy would destroy the same node twice.
    SideCamera(const SideCamera&) = delete;

    /// Stands to the left of what is at `middle` and moves along `way`. `size` is half the height
    /// in view, in metres.
    void Film(Autopilot& run, Vec3 middle, Vec3 way, float size,
              const std::filesystem::path& file) const;

private:
    Handle<Camera> camera_;
    const float distance_;
};

SideCamera::SideCamera(std::string name, Int2 pixels, LayerMask layers, float distance)
    : camera_(Node::Create(std::move(name))->Add<Camera>()), distance_(distance) {
    // Disabled, so the only pictures it draws are those that Film asks for.
    camera_->SetEnabled(false);
    camera_->target = std::make_shared<RenderTexture>(pixels.x, pixels.y);
    camera_->layers = layers;
    camera_->background = {0.62f, 0.74f, 0.86f, 1};
    camera_->orthographic = true;
}

SideCamera::~SideCamera() {
    Destroy(camera_->GetNode());
}

void SideCamera::Film(Autopilot& run, Vec3 middle, Vec3 way, float size,
                      const std::filesystem::path& file) const {
    const Vec3 right = Cross(kUp, way);
    // `right` points to the right of `way`, so subtracting it puts the camera on the left, looking
    // back across. For a way of (0, 0, 1) and a distance of 20 it stands at x - 20 and looks along
    // +x.
    camera_->GetNode()->SetPosition(middle - right * distance_);
    camera_->GetNode()->SetRotation(LookRotation(right));
    camera_->orthographicSize = size;
    // Must come before ReadBack, which fetches what was drawn into the target.
    camera_->Render();
    if (!camera_->target->ReadBack().Save(file)) {
        run.Abort("FAIL khong ghi duoc {}", file.string());
    }
}

/// The direction along the ground, or `otherwise` for what moves less than `least`.
Vec3 WayAlongGround(Vec3 move, float least, Vec3 otherwise) {
    const Vec3 along(move.x, 0, move.z);
    // Height does not count: with a `least` of 0.001, a move of (0.0003, 0.2, 0.0004) is only
    // 0.0005 long on the ground and gives `otherwise`. The result has length one, so Film's
    // distance stays in metres.
    return Normalized(Length(along) < least ? otherwise : along);
}

/// How an animal's bones were turned at one moment.
class Pose {
public:
    explicit Pose(const Node& animal) {
        for (const Handle<Node>& bone : animal.Tree()) {
            // Local rotations leave out what a bone merely inherits from its parent, so one
            // turning joint does not make all bones below it count as turned.
            bones_.emplace_back(bone, bone->LocalRotation());
        }
    }

    int Bones() const { return Count(bones_); }

    /// The degrees by which the bone that has turned most differs now.
    float LargestTurn() const {
        // Bones that have gone since are skipped, and if none are left the answer is 0. Turns of
        // 3, 12 and 7 degrees give 12.
        float largest = 0;
        for (const auto& [bone, rotation] : bones_) {
            if (bone) {
                largest = std::max(largest, Angle(rotation, bone->LocalRotation()));
            }
        }
        return largest;
    }

private:
    std::vector<std::pair<Handle<Node>, Quat>> bones_;
};

/// When the animal has gone, nothing can be measured, and the run fails.
Node& Present(Autopilot& run, Handle<Node> animal) {
    // The line below needs a living animal, so this relies on Abort to leave the function. The
    // reference is good only until the next wait; ask again after each one.
    if (!animal) {
        run.Abort("RESULT: FAIL | thu da di mat");
    }
    return *animal;
}

Steps FilmAnimal(Autopilot& run, Handle<Node> model) {
    constexpr int kFrames = 24;
    const SideCamera camera("~TEST_anicam", {480, 320},
                            LayerBit(ZARN_W3DCity::Layer) | LayerBit(ZARN_Look::CHAR_LAYER),
                            /*distance=*/20);
    const std::filesystem::path folder = run.PathFor("anigif_" + ZARN_Animals::Last);
    // An animal without bounds counts as 0 high; the camera then aims at its position and shows
    // the smallest view, 0.2.
    const float height = RendBounds(model).value_or(Bounds{}).Size().y;
    Vec3 last = model->Position();
    for (int frame = 0; frame < kFrames; ++frame) {
        co_await EndOfFrame();
        const Node& animal = Present(run, model);
        const Vec3 place = animal.Position();
        // An animal that stands still has no direction of movement, so the way it faces is used
        // instead.
        const Vec3 way = WayAlongGround(place - last, /*least=*/0.001f, animal.Forward());
        last = place;
        // For an animal 1 m high the camera aims 0.45 m above its position and shows 0.9 m up and
        // down from there, from -0.45 to 1.35 m, which leaves room around it.
        camera.Film(run, place + kUp * (0.45f * height), way, std::max(0.2f, 0.9f * height),
                    folder / fmt::format("f{:02}_{}.png", frame, ZARN_Animals::CurClip()));
        co_await Seconds(0.08f);
    }
}

/// Logs how far a clip turns the bones, if the animal has it.
Steps MeasureClip(Autopilot& run, std::string clip) {
    constexpr int kSamples = 6;
    constexpr float kPause = 0.1f;
    ZARN_Animals::ForceClip(clip);
    co_await Seconds(kPause);
    // An animal that lacks the clip does not take it up, so the current clip differs from the one
    // asked for and there is nothing to measure.
    if (!ZARN_Animals::CurGo || ZARN_Animals::CurClip() != clip) {
        co_return;
    }
    const Pose before(*ZARN_Animals::CurGo);
    // The largest of several samples, because a bone that swings may be back near its start at any
    // single one.
    float largest = 0;
    for (int sample = 0; sample < kSamples; ++sample) {
        co_await Seconds(kPause);
        largest = std::max(largest, before.LargestTurn());
    }
    run.L("EP CLIP {}: xuong doi max {} do", clip, Format::Number(largest, "0.0"));
}

Steps MeasureClips(Autopilot& run) {
    // Stays set while all the clips are tried, and is cleared afterwards so that the hold does not
    // outlast the measuring.
    ZARN_Animals::TestHold = true;
    for (const char* clip : {"IDLE", "WALK", "TROT", "RUN", "ROOT", "HOP"}) {
        co_await MeasureClip(run, clip);
    }
    ZARN_Animals::TestHold = false;
}

struct Flight {
    float degrees = 0;
    std::string_view text;
    std::string_view picture{};  ///< none without a name
    bool circles = false;
    bool flees = false;
};

// Six straight courses in opposite pairs, such as 45 and 225 degrees, then one that circles and
// one that is frightened on the way.
constexpr Flight kFlights[] = {
    {0, "huong 0 do", "dir0"},
    {180, "huong 180 do"},
    {45, "huong 45 do"},
    {225, "huong 225 do"},
    {135, "huong 135 do"},
    {315, "huong 315 do"},
    {.degrees = 30,
     .text = "bay vong (len / xuong theo vong)",
     .picture = "circle",
     .circles = true},
    {.degrees = 30, .text = "vo to (tran: bay ra + bay len)", .flees = true},
};

// Goes into file names and the log, so that pictures of the two ways of flying do not overwrite
// each other.
std::string Tag() {
    return BirdsFlyBackwards() ? "OLD" : "FIX";
}

void SendFlock(float degrees, bool circles) {
    // Replaces the whole struct, so the counts and the danger of the previous flight go back to
    // their defaults.
    flockTest = {.TestSpawn = true, .TestDirDeg = degrees, .TestCircle = circles};
}

void ForgetChecks() {
    flockTest.FacingChecks = 0;
    flockTest.FacingBad = 0;
    // 1 is the largest dot product of two directions, so any worse reading takes its place.
    flockTest.FacingMinDot = 1;
}

/// Whether all of its birds look where they fly.
StepsOf<bool> Check(Autopilot& run, const Flight& flight) {
    constexpr float kHalf = 3;
    SendFlock(flight.degrees, flight.circles);
    co_await Seconds(kHalf);
    if (flight.flees) {
        // Drops the checks of the calm first half, so a fleeing flock is judged only by how it
        // flies after the alarm. Other flights are judged by all six seconds.
        ForgetChecks();
        flockTest.TestDanger = true;
    }
    co_await Seconds(kHalf);
    // A flight without a single check fails, since nothing shows that birds were there.
    const bool passes = flockTest.FacingChecks > 0 && flockTest.FacingBad == 0;
    run.L("BIRD {}: kiem {} lan | nguoc {} | dot nho nhat {} => {}", flight.text,
          flockTest.FacingChecks, flockTest.FacingBad,
          Format::Number(flockTest.FacingMinDot, "0.00"), passes ? "PASS" : "FAIL");
    if (!flight.picture.empty()) {
        co_await run.Shot(fmt::format("BIRD_{}_{}", Tag(), flight.picture));
    }
    co_return passes;
}

Steps FilmFlock(Autopilot& run) {
    constexpr int kFrames = 60;
    const SideCamera camera("~TEST_birdcam", {640, 360}, LayerBit(ZARN_W3DCity::Layer),
                            /*distance=*/30);
    const std::filesystem::path folder = run.PathFor("birdgif_" + Tag());
    for (int frame = 0; frame < kFrames; ++frame) {
        co_await Seconds(0.06f);
        co_await EndOfFrame();
        // Follows the position the flock reports for itself. A flock slower than 0.01 is filmed as
        // if it flew along kRight. A size of 2 gives a half height of 1.5, and a size of 0.2 gives
        // the minimum of 0.3.
        camera.Film(run, flockTest.TestFlockPos,
                    WayAlongGround(flockTest.TestFlockVel, /*least=*/0.01f, kRight),
                    std::max(0.3f, 0.75f * flockTest.TestFlockSize),
                    folder / fmt::format("f{:03}.png", frame));
    }
}

// Counts the children of the active bird node, whether or not the camera shows them; without such
// a node there are 0.
int BirdsInSight() {
    const Handle<Node> birds = Node::FindActive("~LIFE_birds");
    return birds ? birds->ChildCount() : 0;
}

}  // namespace

Steps RunAniClose(Autopilot& run) {
    constexpr float kMoves = 5;  // degrees
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    // Not fatal, so that running out of time leads to the abort below, which logs a RESULT line.
    co_await run.Wait([] { return bool(ZARN_Animals::CurGo); }, 60, "thu xuat hien",
                      /*fatal=*/false);
    if (!ZARN_Animals::CurGo) {
        run.Abort("RESULT: FAIL | khong co thu");
    }
    co_await Seconds(1.5f);
    // Kept apart from CurGo, which may change, so that the film and the measured turn belong to
    // the same animal.
    const Handle<Node> animal = ZARN_Animals::CurGo;
    const Pose before(Present(run, animal));
    const Vec3 start = animal->Position();
    co_await FilmAnimal(run, animal);

    const Vec3 forward = Present(run, animal).Forward();
    // The factor removes the height, leaving the distance covered on the ground.
    const Vec3 way = (animal->Position() - start) * Vec3(1, 0, 1);
    // Must be read before MeasureClips, whose forced clips turn the bones themselves and would
    // hide an animal that did not move on its own.
    const float turn = before.LargestTurn();
    co_await MeasureClips(run);
    run.L("thu {} | clip {} | xuong {} goc doi max {} do | di {} | dot(huong di, forward) {}",
          ZARN_Animals::Last, ZARN_Animals::CurClip(), before.Bones(), Format::Number(turn, "0.0"),
          Format::Number(Length(way), "0.00"),
          Format::Number(Dot(Normalized(way), forward), "0.00"));
    // Exactly 5 degrees still fails; the line below uses the same limit, so the log and the run
    // agree.
    run.failed |= turn <= kMoves;
    run.L("RESULT: {} | xuong cu dong {}", turn > kMoves ? "DONE" : "FAIL",
          Format::Number(turn, "0.0"));
}

Steps RunBirdFacing(Autopilot& run) {
    const auto townStands = [] { return Autopilot::Home() && ZARN_W3DCity::Root(); };
    co_await run.Require(townStands, 40, "ve thanh");
    co_await Seconds(3);
    int failures = 0;
    for (const Flight& flight : kFlights) {
        failures += co_await Check(run, flight) ? 0 : 1;
    }
    // A fresh straight flock for the film, given three seconds to get under way.
    SendFlock(/*degrees=*/0, /*circles=*/false);
    co_await Seconds(3);
    co_await FilmFlock(run);
    // Back to the defaults, so the town's birds are no longer steered by the test.
    flockTest = {};
    run.failed |= failures > 0;
    run.L("BIRD_RESULT {}: {}", Tag(),
          failures == 0 ? "PASS" : fmt::format("FAIL ({} truong hop)", failures));
}

Steps RunLifeCheck(Autopilot& run) {
    constexpr int kLooks = 10;
    constexpr int kSecondsBetween = 15;
    constexpr int kPictureAt = 60;
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    // Animals that came before the check are subtracted: going from 3 to 5 counts as 2.
    const int before = ZARN_Animals::Spawned;
    for (int look = 1; look <= kLooks; ++look) {
        co_await Seconds(kSecondsBetween);
        const int seconds = look * kSecondsBetween;
        run.L("t={}s thu ra {} (cuoi: {}) | bao dong {} | chim {} | life {} | lang3D {}", seconds,
              ZARN_Animals::Spawned - before, ZARN_Animals::Last,
              Data::ToString(ZARN_CityLife::Level()), BirdsInSight(), Format::Bool(AmbientLifeOn()),
              Format::Bool(ZARN_W3DCity::Home()));
        // Reached at the fourth look. The time must be a multiple of 15 up to 150, or no picture
        // is taken.
        if (seconds == kPictureAt) {
            co_await run.Shot("LIFE_60S");
        }
    }
    const int came = ZARN_Animals::Spawned - before;
    // One animal within the 150 seconds is enough to pass.
    run.failed |= came == 0;
    run.L("RESULT: {} | thu ra {}", came > 0 ? "DONE" : "FAIL", came);
}

}  // namespace Orvessa::Keepwright
