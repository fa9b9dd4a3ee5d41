/*
 * Checks that the town's animal really moves its bones, and films it from the side. RunAniClose
 * waits for the town and the animal, notes a Pose, and lets FilmAnimal take its pictures while the
 * animal does as it likes. The largest bone turn between that Pose and the end of the filming
 * decides the verdict. MeasureClips then forces six clips one after another, and what it finds is
 * logged without touching the verdict. Between waits the animal can disappear, so it is asked for
 * again through Present or a handle.
 */
#include "autopilot/scenarios/town_life/phases.hpp"
#include "autopilot/scenarios/town_life/side_camera.hpp"
#include "home/ambient/animals/animals.hpp"
#include "home/ambient/town_models.hpp"
#include "sprites/look.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How an animal's bones were turned at one moment.
class Pose {
public:
    // Rotations are local, so a bone that merely rides along with its turning parent does not
    // count as turned.
    explicit Pose(const Node& animal) {
        for (const Handle<Node>& bone : animal.Tree()) {
            bones_.emplace_back(bone, bone->LocalRotation());
        }
    }

    int Bones() const { return Count(bones_); }

    /// The degrees by which the bone that has turned most differs now.
    float LargestTurn() const {
        float largest = 0;
        for (const auto& [bone, rotation] : bones_) {
            // A bone that has gone since is passed over. When none is left the result is 0, which
            // reads as no movement.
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
    if (!animal) {
        run.Abort("RESULT: FAIL | thu da di mat");
    }
    return *animal;
}

Steps FilmAnimal(Autopilot& run, Handle<Node> model) {
    constexpr int kFrames = 24;
    const SideCamera camera({480, 320},
                            LayerBit(ZARN_W3DCity::Layer) | LayerBit(ZARN_Look::CHAR_LAYER));
    const std::filesystem::path folder = run.PathFor("anigif_" + ZARN_Animals::Last);
    // Measured once, so that the picture's scale does not pulse with the gait. A model without
    // bounds has height 0 and falls back to the smallest view, 0.2.
    const float height = RendBounds(model).value_or(Bounds{}).Size().y;
    Vec3 last = model->Position();
    for (int frame = 0; frame < kFrames; ++frame) {
        co_await EndOfFrame();
        const Node& animal = Present(run, model);
        const Vec3 place = animal.Position();
        // The direction comes from the step since the last picture; an animal that stands is
        // filmed along its own forward direction.
        const Vec3 way = WayAlongGround(place - last, animal.Forward());
        last = place;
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
    // An animal without the clip still shows another one after the pause, and is left out of the
    // log.
    if (!ZARN_Animals::CurGo || ZARN_Animals::CurClip() != clip) {
        co_return;
    }
    const Pose before(*ZARN_Animals::CurGo);
    float largest = 0;
    for (int sample = 0; sample < kSamples; ++sample) {
        co_await Seconds(kPause);
        // A looping clip can be back near its first pose at any one sample, so the largest of six,
        // spread over 0.6 seconds, counts.
        largest = std::max(largest, before.LargestTurn());
    }
    run.L("EP CLIP {}: xuong doi max {} do", clip, Format::Number(largest, "0.0"));
}

Steps MeasureClips(Autopilot& run) {
    ZARN_Animals::TestHold = true;
    for (const char* clip : {"IDLE", "WALK", "TROT", "RUN", "ROOT", "HOP"}) {
        co_await MeasureClip(run, clip);
    }
    ZARN_Animals::TestHold = false;
}

}  // namespace

Steps RunAniClose(Autopilot& run) {
    constexpr float kMoves = 5;  // degrees
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await run.Wait([] { return bool(ZARN_Animals::CurGo); }, 60, "thu xuat hien",
                      /*fatal=*/false);
    if (!ZARN_Animals::CurGo) {
        run.Abort("RESULT: FAIL | khong co thu");
    }
    co_await Seconds(1.5f);
    // This handle stays with the same animal even if CurGo comes to name another.
    const Handle<Node> animal = ZARN_Animals::CurGo;
    const Pose before(Present(run, animal));
    const Vec3 start = animal->Position();
    co_await FilmAnimal(run, animal);

    const Vec3 forward = Present(run, animal).Forward();
    // Drops the height, so that the distance and the direction are those along the ground.
    const Vec3 way = (animal->Position() - start) * Vec3(1, 0, 1);
    // Must be read before MeasureClips, whose forced clips would turn the bones and spoil the
    // verdict.
    const float turn = before.LargestTurn();
    co_await MeasureClips(run);
    run.L("thu {} | clip {} | xuong {} goc doi max {} do | di {} | dot(huong di, forward) {}",
          ZARN_Animals::Last, ZARN_Animals::CurClip(), before.Bones(), Format::Number(turn, "0.0"),
          Format::Number(Length(way), "0.00"),
          Format::Number(Dot(Normalized(way), forward), "0.00"));
    // Exactly 5 degrees still fails. A failure noted earlier in the run is kept.
    run.failed |= turn <= kMoves;
    run.L("RESULT: {} | xuong cu dong {}", turn > kMoves ? "DONE" : "FAIL",
          Format::Number(turn, "0.0"));
}

}  // namespace Orvessa::Keepwright
