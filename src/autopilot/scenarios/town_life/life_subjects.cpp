/*
 * Finds birds, animals and people in the running town, moves the camera to them and saves
 * pictures. A shoot first polls through Search until its subject turns up or patience runs out,
 * then aims the camera and takes its shots. A subject that never appears is logged and does not
 * fail the run. Stills and film frames both take their names from LifePicture, so one tag marks a
 * whole run. Node handles are tested again after waits, because an animal or bird may have left in
 * the meantime.
 */
#include "autopilot/scenarios/town_life/life_subjects.hpp"

#include "autopilot/steps/camera.hpp"
#include "core/files.hpp"
#include "engine/render/frame_series.hpp"
#include "engine/render/renderer.hpp"
#include "home/ambient/animals/animals.hpp"
#include "home/ambient/animals/kinds.hpp"
#include "home/villagers/city_life.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr TextOption FollowsBird{"-zarnbird"};
constexpr OnWhenOne FilmsAnimal{"-zarnaniclip"};

// The step of both polling loops here, and also what each adds to its count of seconds, so the two
// cannot drift apart.
constexpr float kPause = 0.5f;

// Matches the beginning of a name, so "~LIFE_barrow" also finds "~LIFE_barrow_2". It walks the
// trees of all roots on each call, which is why callers that wait for something ask only once per
// kPause.
std::vector<Handle<Node>> NodesNamed(std::string_view beginning) {
    std::vector<Handle<Node>> found;
    for (const Handle<Node>& root : Node::Roots()) {
        for (const Handle<Node>& node : root->Tree(Inactive::Skip)) {
            if (node->Name().starts_with(beginning)) {
                found.push_back(node);
            }
        }
    }
    return found;
}

/// Near enough to the middle of the town for the camera to follow it.
Handle<Node> BirdOverTown(Vec3 hall) {
    constexpr float kReach = 9;
    const std::vector<Handle<Node>> birds = NodesNamed("~LIFE_bird_");
    const auto bird = std::ranges::find_if(birds, [hall](const Handle<Node>& one) {
        // The hall is given in 2D coordinates, so the bird's 3D place is converted before the two
        // are compared. With the hall at (0, 0), a bird at (6, 6) is 8.49 away and is taken, while
        // one at (7, 6) is 9.22 away and is not.
        return Distance(Vec2(ZARN_World3D::To2D(one->Position())), Vec2(hall)) < kReach;
    });
    return bird == birds.end() ? Handle<Node>() : *bird;
}

Handle<Node> FirstNamed(const std::string& name) {
    const std::vector<Handle<Node>> found = NodesNamed(name);
    return found.empty() ? Handle<Node>() : found.front();
}

// Reads the position once, so a moving subject is followed only by calling this again for every
// picture.
Steps Approach(Autopilot& run, const Node& subject, float zoom, float settle) {
    co_await Cam(run, ZARN_World3D::To2D(subject.Position()), zoom, settle);
}

FrameSeries FilmOf(const Autopilot& run, std::string_view series) {
    return FrameSeries(run.outDir, {.prefix = LifePicture(series), .ending = ".png"});
}

// Captures only once the frame has ended, then waits, which keeps a film to ten frames a second at
// most. The loops in Film and FilmLife stop by film.Count(), so they rely on the capture here to
// add to the series.
Steps AddFrame(Autopilot& run, FrameSeries& film) {
    co_await EndOfFrame();
    run.Capture(film);
    co_await Seconds(0.1f);
}

/// Goes on with the next animal of the kind when one has left the town.
Steps Film(Autopilot& run, std::string name, Handle<Node> animal) {
    constexpr int kFrames = 60;
    // Counts only the seconds spent without an animal, added up over all gaps: 120 empty looks of
    // half a second end the film early, however long the filming itself took.
    constexpr float kPatience = 60;
    FrameSeries film = FilmOf(run, "_aniclip_");
    float searched = 0;
    while (film.Count() < kFrames && searched < kPatience) {
        if (!animal) {
            co_await Seconds(kPause);
            searched += kPause;
            animal = FirstNamed(name);
            // Back to the loop's test, since the new search may have come back empty too.
            continue;
        }
        co_await Approach(run, *animal, /*zoom=*/1.1f, /*settle=*/0.02f);
        co_await AddFrame(run, film);
    }
    run.L("clip thu {} khung", film.Count());
}

std::string BoundsAndShader(const Renderer& part) {
    const Bounds box = part.WorldBounds();
    const Ref<Material> material = part.GetMaterial();
    return fmt::format("bounds={}/{} shader={}", Format::Vector(box.center),
                       Format::Vector(box.Size()), material ? material->GetShader()->Name() : "-");
}

void DescribeBarrows(Autopilot& run) {
    for (const Handle<Node>& barrow : NodesNamed("~LIFE_barrow")) {
        // Parts that are switched off are included, so a barrow that cannot be seen still gets its
        // bounds and shader logged.
        const std::vector<Handle<Renderer>> parts =
            barrow->GetAllInTree<Renderer>(Inactive::Include);
        const bool isSeen =
            std::ranges::any_of(parts, [](const auto& part) { return part->IsVisible(); });
        run.L("  xe: {} active={} ve={} layer={} rot={} {}", Format::Vector(barrow->Position()),
              Format::Bool(barrow->ActiveInHierarchy()), Format::Bool(isSeen), barrow->Layer(),
              Format::Vector(EulerAngles(barrow->Rotation()), "0"),
              parts.empty() ? "bounds=- shader=-" : BoundsAndShader(*parts.front()));
    }
}

Steps ShootBarrow(Autopilot& run) {
    // Added after To2D, so this offset is in 2D coordinates and not in those of the 3D world.
    constexpr Vec3 kAside{0.6f, 0.35f, 0};
    const auto worker = [] { return ZARN_CityLife::CarryPos("WORKER"); };
    const float searched = co_await Search([worker] { return worker().has_value(); }, 60);
    // Search tells only how long it looked, not whether it found anyone, so the worker is asked
    // for again.
    const std::optional<Vec3> place = worker();
    if (!place) {
        run.L("khong thay tho mo day xe trong 60 s");
        co_return;
    }
    // He may have unloaded before the camera is there.
    run.L("XE CUT KIT sau {} s | nguoi {}", Format::Number(searched, "0.0"),
          Format::Vector(*place));
    DescribeBarrows(run);
    co_await Cam(run, ZARN_World3D::To2D(*place) + kAside, /*zoom=*/1.6f, /*settle=*/0.6f);
    co_await run.Shot(LifePicture("_BARROW"));
}

// What differs between two pastimes: whom to look for, the end of the picture's name, and the
// words for the log when someone was found or was missing.
struct Pastime {
    LifeMode mode;
    std::string_view suffix;
    std::string_view found;
    std::string_view missing;
};

Steps ShootPastime(Autopilot& run, Pastime pastime) {
    const auto person = [pastime] { return ZARN_CityLife::LifePos(pastime.mode); };
    const float searched = co_await Search([person] { return person().has_value(); }, 40);
    const std::optional<Vec3> place = person();
    if (!place) {
        run.L("khong thay nguoi {} trong 40 s", pastime.missing);
        co_return;
    }
    co_await Cam(run, ZARN_World3D::To2D(*place), /*zoom=*/1.6f, /*settle=*/1.2f);
    co_await run.Shot(LifePicture(pastime.suffix));
    run.L("{} sau {} s", pastime.found, Format::Number(searched, "0.0"));
}

}  // namespace

// The tag comes from the command line, so it goes through SafeName before it becomes part of a
// file name.
std::string LifePicture(std::string_view suffix) {
    return fmt::format("LIFE_{}{}", Files::SafeName(LifeTag()), suffix);
}

// Leaves the camera where it stands. A count of 30 takes at least three seconds, and a count of 0
// saves nothing.
Steps FilmLife(Autopilot& run, std::string_view series, int count) {
    FrameSeries film = FilmOf(run, series);
    while (film.Count() < count) {
        co_await AddFrame(run, film);
    }
}

// Looks before it waits, so something already there gives 0. The result does not tell success:
// with a patience of 30 it looks a last time after 60 pauses and returns 30 either way. Callers
// must test for the subject themselves.
StepsOf<float> Search(std::function<bool()> found, float patience) {
    float searched = 0;
    while (!found() && searched < patience) {
        co_await Seconds(kPause);
        searched += kPause;
    }
    co_return searched;
}

Steps FollowBird(Autopilot& run, Vec3 hall) {
    constexpr int kPictures = 6;
    if (FollowsBird().empty()) {
        co_return;
    }
    Handle<Node> bird;
    // The test also stores what it finds, so after a successful look the bird is already in hand.
    co_await Search([&bird, hall] { return bool(bird = BirdOverTown(hall)); }, 30);
    // Copied before the shots, because the bird may be gone by the time its name is logged.
    const std::string name = bird ? bird->Name() : "khong thay";
    for (int i = 0; i < kPictures && bird; ++i) {
        co_await Approach(run, *bird, /*zoom=*/2.6f, /*settle=*/0.05f);
        co_await Seconds(0.25f);
        co_await run.Shot(LifePicture(fmt::format("_BIRDCAM_{}", i)));
    }
    run.L("CHIM bam theo: {}", name);
}

Steps FollowAnimal(Autopilot& run) {
    constexpr int kPictures = 8;
    if (OnlyAnimal().empty()) {
        co_return;
    }
    const std::string name = "~LIFE_ani_" + OnlyAnimal();
    Handle<Node> animal;
    co_await Search([&animal, &name] { return bool(animal = FirstNamed(name)); }, 30);
    if (!animal) {
        run.L("THU HOANG: khong thay");
        co_return;
    }
    // The handle is tested before each picture, so an animal that leaves early only cuts the
    // series short.
    for (int i = 0; i < kPictures && animal; ++i) {
        co_await Approach(run, *animal, /*zoom=*/1.7f, /*settle=*/0.05f);
        co_await Seconds(0.6f);
        co_await run.Shot(LifePicture(fmt::format("_ANI_{}", i)));
    }
    run.L("THU HOANG: {} | da ra {}", ZARN_Animals::Last, ZARN_Animals::Spawned);
    if (FilmsAnimal()) {
        // The animal may have left during the pictures. Film then starts with an empty handle and
        // searches by name.
        co_await Film(run, name, animal);
    }
}

Steps ShootPeople(Autopilot& run) {
    constexpr Pastime kPastimes[] = {
        {LifeMode::Meal, "_EAT", "AN COM", "an com"},
        {LifeMode::Wiping, "_WIPE", "LAU MO HOI", "lau mo hoi"},
    };
    // One after the other, as they share the camera. A missing subject only ends its own part, so
    // the searches take 60 + 40 + 40 = 140 seconds at worst.
    co_await ShootBarrow(run);
    for (const Pastime& pastime : kPastimes) {
        co_await ShootPastime(run, pastime);
    }
}

}  // namespace Orvessa::Keepwright
