/*
 * Takes pictures and measurements of the life in the home town: birds, animals, sites, people at
 * work and at rest, and the frame rate. RunLifeShots goes through the subjects one after another,
 * and each step aims the camera for itself or relies on the view left by the one before. Subjects
 * that come and go are awaited with Search, and one that doesn't show up is logged without failing
 * the run. RunWallWalk stands apart: it checks through shared counters that nobody walks on walls.
 */
#include "autopilot/driver/autopilot.hpp"
#include "autopilot/scenarios/town_life/city_raid.hpp"
#include "autopilot/scenarios/town_life/phases.hpp"
#include "autopilot/steps/camera.hpp"
#include "base/home/ui_main.hpp"
#include "core/files.hpp"
#include "core/lookup.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/frame_series.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/animal_kinds.hpp"
#include "home/ambient/animals.hpp"
#include "home/ambient/life.hpp"
#include "home/villagers/city_life.hpp"
#include "home/villagers/path_search.hpp"
#include "launch/option.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Stands in the name of every picture.
inline constexpr TextOption LifeTag{"-zarnlifetag", "T"};

constexpr TextOption FollowsBird{"-zarnbird"};
constexpr OnWhenOne FilmsAnimal{"-zarnaniclip"};

// The step of every search here, and so the finest time that a search can report.
constexpr float kPause = 0.5f;

// Goes through all the scene's trees on each call and compares the beginning of the names, so one
// text finds a whole numbered family of nodes. Inactive nodes are left out.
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
    // The underscore at the end keeps out a node named "~LIFE_birds", which would match without
    // it.
    const std::vector<Handle<Node>> birds = NodesNamed("~LIFE_bird_");
    const auto bird = std::ranges::find_if(birds, [hall](const Handle<Node>& one) {
        // Both points are compared in the flat town's x and y; the third coordinate plays no part.
        return Distance(Vec2(ZARN_World3D::To2D(one->Position())), Vec2(hall)) < kReach;
    });
    return bird == birds.end() ? Handle<Node>() : *bird;
}

Handle<Node> FirstNamed(const std::string& name) {
    const std::vector<Handle<Node>> found = NodesNamed(name);
    return found.empty() ? Handle<Node>() : found.front();
}

// The defaults hold for shots that name only a type and a suffix.
struct SiteShot {
    std::string_view type;
    std::string_view suffix;
    float zoom = 3;
    float settle = 1.5f;
};

/// Looks at the middle of its body: from so near, the picture would end above its legs.
Steps Approach(Autopilot& run, const Node& subject, float zoom, float settle) {
    // Falls back to the node's own position when nothing in its tree is drawn.
    const Handle<Renderer> body = subject.GetInTree<Renderer>();
    const Vec3 middle = body ? body->WorldBounds().center : subject.Position();
    co_await Cam(run, ZARN_World3D::To2D(middle), zoom, settle);
}

/// "LIFE_T_WIDE".
std::string LifePicture(std::string_view suffix) {
    // The tag comes from the launch options, so it is made fit for a file name first.
    return fmt::format("LIFE_{}{}", Files::SafeName(LifeTag()), suffix);
}

FrameSeries FilmOf(const Autopilot& run, std::string_view series) {
    return FrameSeries(run.outDir, {.prefix = LifePicture(series), .ending = ".png"});
}

Steps AddFrame(Autopilot& run, FrameSeries& film) {
    // Captures a finished frame. The wait afterwards sets the pace of the film.
    co_await EndOfFrame();
    run.Capture(film);
    co_await Autopilot::Settle(0.1f);
}

/// Goes on with the next animal of the kind when one has left the town.
Steps Film(Autopilot& run, std::string name, Handle<Node> animal) {
    constexpr int kFrames = 60;
    constexpr float kPatience = 60;
    FrameSeries film = FilmOf(run, "_aniclip_");
    float searched = 0;
    while (film.Count() < kFrames && searched < kPatience) {
        if (!animal) {
            co_await Seconds(kPause);
            searched += kPause;
            animal = FirstNamed(name);
            continue;
        }
        co_await Approach(run, *animal, /*zoom=*/1.1f, /*settle=*/0.02f);
        co_await AddFrame(run, film);
    }
    run.L("clip thu {} khung", film.Count());
}

// A part without a material gets "-" for its shader, so the row keeps its form.
std::string BoundsAndShader(const Renderer& part) {
    const Bounds box = part.WorldBounds();
    const Ref<Material> material = part.GetMaterial();
    return fmt::format("bounds={}/{} shader={}", Format::Vector(box.center),
                       Format::Vector(box.Size()), material ? material->GetShader()->Name() : "-");
}

void DescribeBarrows(Autopilot& run) {
    for (const Handle<Node>& barrow : NodesNamed("~LIFE_barrow")) {
        // Hidden parts are included, so that a barrow which exists but isn't drawn still shows up
        // in the log with its bounds.
        const std::vector<Handle<Renderer>> parts =
            barrow->GetAllInTree<Renderer>(Inactive::Include);
        // One visible part is enough to count the barrow as drawn.
        const bool isSeen =
            std::ranges::any_of(parts, [](const auto& part) { return part->IsVisible(); });
        run.L("  xe: {} active={} ve={} layer={} rot={} {}", Format::Vector(barrow->Position()),
              Format::Bool(barrow->ActiveInHierarchy()), Format::Bool(isSeen), barrow->Layer(),
              Format::Vector(EulerAngles(barrow->Rotation()), "0"),
              parts.empty() ? "bounds=- shader=-" : BoundsAndShader(*parts.front()));
    }
}

/// Looks twice a second, and gives for how many seconds it did.
StepsOf<float> Search(std::function<bool()> found, float patience) {
    float searched = 0;
    // Looks before the first wait, so something already there gives 0, and once more after the
    // last. A result equal to the patience doesn't tell whether anything was found, which is why
    // the callers check for themselves.
    while (!found() && searched < patience) {
        co_await Seconds(kPause);
        searched += kPause;
    }
    co_return searched;
}

Steps ShootBarrow(Autopilot& run) {
    constexpr Vec3 kAside{0.6f, 0.35f, 0};
    const auto worker = [] { return ZARN_CityLife::CarryPos("WORKER"); };
    const float searched = co_await Search([worker] { return worker().has_value(); }, 60);
    // Search gives only the time, so the place is asked for again, and it may be empty by then.
    const std::optional<Vec3> place = worker();
    if (!place) {
        run.L("khong thay tho mo day xe trong 60 s");
        co_return;
    }
    // He may have unloaded before the camera is there.
    run.L("XE CUT KIT sau {} s | nguoi {}", Format::Number(searched, "0.0"),
          Format::Vector(*place));
    DescribeBarrows(run);
    // Aims a little to the side of the worker, not at him.
    co_await Cam(run, ZARN_World3D::To2D(*place) + kAside, /*zoom=*/1.6f, /*settle=*/0.6f);
    co_await run.Shot(LifePicture("_BARROW"));
}

// One kind of rest to look for, with the words for the log when it is seen and when it isn't.
struct Pastime {
    LifeMode mode;
    std::string_view suffix;
    std::string_view found;
    std::string_view missing;
};

Steps ShootPastime(Autopilot& run, Pastime pastime) {
    const auto person = [pastime] { return ZARN_CityLife::LifePos(pastime.mode); };
    // The function is handed over by value and keeps its own copy of the mode, so it stays valid
    // while the search is suspended.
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

/// Saves "LIFE_T_clip_000.png" and so on, ten a second.
Steps FilmLife(Autopilot& run, std::string_view series, int count) {
    FrameSeries film = FilmOf(run, series);
    // Counts the frames in the series and not the rounds, so the film has the asked length.
    while (film.Count() < count) {
        co_await AddFrame(run, film);
    }
}

/// Only with "-zarnbird": the next that flies over the town, whose hall is there.
Steps FollowBird(Autopilot& run, Vec3 hall) {
    constexpr int kPictures = 6;
    if (FollowsBird().empty()) {
        co_return;
    }
    Handle<Node> bird;
    // The condition also stores what it finds: the assignment inside it fills the handle used
    // below.
    co_await Search([&bird, hall] { return bool(bird = BirdOverTown(hall)); }, 30);
    // Kept now, because the bird may be gone when the name is logged.
    const std::string name = bird ? bird->Name() : "khong thay";
    // The handle is tested before each picture, so the series ends early when the bird has left.
    for (int i = 0; i < kPictures && bird; ++i) {
        co_await Approach(run, *bird, /*zoom=*/2.6f, /*settle=*/0.05f);
        co_await Seconds(0.25f);
        co_await run.Shot(LifePicture(fmt::format("_BIRDCAM_{}", i)));
    }
    run.L("CHIM bam theo: {}", name);
}

/// Only with "-zarnanimal deer" or another kind; "-zarnaniclip 1" films it too.
Steps FollowAnimal(Autopilot& run) {
    constexpr int kPictures = 8;
    if (OnlyAnimal().empty()) {
        co_return;
    }
    const std::string name = "~LIFE_ani_" + OnlyAnimal();
    Handle<Node> animal;
    // Matches by the beginning of the name, so it also finds animals with something added after
    // their kind.
    co_await Search([&animal, &name] { return bool(animal = FirstNamed(name)); }, 30);
    if (!animal) {
        run.L("THU HOANG: khong thay");
        co_return;
    }
    for (int i = 0; i < kPictures && animal; ++i) {
        co_await Approach(run, *animal, /*zoom=*/1.7f, /*settle=*/0.05f);
        co_await Seconds(0.6f);
        co_await run.Shot(LifePicture(fmt::format("_ANI_{}", i)));
    }
    run.L("THU HOANG: {} | da ra {}", ZARN_Animals::Last, ZARN_Animals::Spawned);
    if (FilmsAnimal()) {
        // The animal may have left during the pictures. Film takes an empty handle and looks for
        // the next one of that name.
        co_await Film(run, name, animal);
    }
}

/// Someone with a barrow, someone at a meal, and someone who wipes their brow.
Steps ShootPeople(Autopilot& run) {
    constexpr Pastime kPastimes[] = {
        {LifeMode::Meal, "_EAT", "AN COM", "an com"},
        {LifeMode::Wiping, "_WIPE", "LAU MO HOI", "lau mo hoi"},
    };
    co_await ShootBarrow(run);
    for (const Pastime& pastime : kPastimes) {
        co_await ShootPastime(run, pastime);
    }
}

/// Ends with two short films of the town.
constexpr OnWhenOne FilmsTown{"-zarnlifeclip", true};

constexpr Vec3 kTowardTrees{-6, 3.5f, 0};

Vec3 LifeCell(const CellRect& foot) {
    return UI_Main::instanse->_grid->GetCenterPosition(foot.xMin, foot.yMin, foot.height,
                                                       foot.width);
}

Vec3 HallPoint() {
    // A place to aim at in a town without a hall, so the wide pictures don't depend on one.
    constexpr CellRect kWithoutHall{25, 25, 4, 4};
    const Site* hall = LifeSite("HALL");
    return LifeCell(hall ? hall->foot : kWithoutHall);
}

Steps ShootFrom(Autopilot& run, Vec3 point, float zoom, float settle, std::string_view suffix) {
    co_await Cam(run, point, zoom, settle);
    co_await run.Shot(LifePicture(suffix));
}

const Site* TrainingCamp() {
    return FindWhere(ZARN_W3DCity::Sites(),
                     [](const Site& site) { return !site.decor && site.asset == "W_TRAIQUAN"; });
}

Steps ShootSites(Autopilot& run) {
    constexpr std::string_view kCamp = "";  // it has no type of its own
    constexpr SiteShot kShots[] = {
        {"HALL", "_FLAG", 3.2f}, {"FARM", "_FARM", 3.4f, 2.5f}, {"GOLD_MINE", "_MINE", 3.4f, 2.5f},
        {kCamp, "_CAMP", 3, 3},  {"GRANARY", "_GRANARY"},       {"WAREHOUSE", "_WAREHOUSE"}};
    for (const SiteShot& shot : kShots) {
        // The camp is told apart by kCamp and looked up by its asset, the others by their type. A
        // site that the town lacks is passed over without a word.
        if (const Site* site = shot.type == kCamp ? TrainingCamp() : LifeSite(shot.type)) {
            co_await ShootFrom(run, LifeCell(site->foot), shot.zoom, shot.settle, shot.suffix);
        }
    }
}

struct Drawn {
    int renderers = 0;
    int triangles = 0;
};

// Counts at one moment, not over time. A renderer that isn't a MeshRenderer, or has no mesh,
// raises the number of renderers but adds no triangles.
Drawn CountDrawn() {
    Drawn drawn;
    Renderer::ForEachActive([&drawn](const Renderer& renderer) {
        if (!renderer.IsVisible()) {
            return;
        }
        ++drawn.renderers;
        const auto* solid = dynamic_cast<const MeshRenderer*>(&renderer);
        drawn.triangles += solid && solid->mesh ? solid->mesh->TriangleCount() : 0;
    });
    return drawn;
}

/// Counts frames for eight seconds of the machine.
Steps LifePerf(Autopilot& run, std::string tag) {
    constexpr float kSeconds = 8;
    float total = 0;
    float longest = 0;
    int frames = 0;
    // Adds up unscaled time, so the game's speed doesn't change the measurement. 480 frames in 8 s
    // give a mean of 60.0, and a longest frame of 0.05 s gives a lowest rate of 20.0.
    while (total < kSeconds) {
        co_await NextFrame();
        ++frames;
        total += Time::UnscaledDelta();
        longest = std::max(longest, Time::UnscaledDelta());
    }
    const Drawn drawn = CountDrawn();
    run.L(
        "PERF {}: FPS tb {} | thap nhat {} | renderer dang ve {} | tam giac ~{} | {}x{} | thoi "
        "tiet {}",
        tag, Format::Number(frames / total, "0.0"),
        Format::Number(1 / std::max(longest, 0.0001f), "0.0"), drawn.renderers, drawn.triangles,
        Screen::Width(), Screen::Height(), Data::ToString(worldWeather.Now));
}

Steps ShootBirds(Autopilot& run) {
    const float searched = co_await Search([] { return ZARN_LifeStats::Birds > 0; }, 25);
    // Waits and shoots even if no bird came within the 25 s; the count in the log then shows it.
    co_await Seconds(4);
    co_await run.Shot(LifePicture("_BIRDS"));
    run.L("CHIM: {} con (sau {} s)", ZARN_LifeStats::Birds, Format::Number(searched, "0.0"));
}

Steps FilmTown(Autopilot& run, Vec3 hall) {
    co_await Cam(run, hall, /*zoom=*/6, /*settle=*/1.5f);
    co_await FilmLife(run, "_clip_", 60);
    run.L("clip 60 khung");
    // Moves on from the hall only after the first series, since FilmLife doesn't touch the camera.
    co_await Cam(run, hall + kTowardTrees, /*zoom=*/4.5f, /*settle=*/1.5f);
    co_await FilmLife(run, "_trees_", 50);
}

}  // namespace

// Lets the crowd walk for 150 s and then judges the samples gathered in walkCounts.
Steps RunWallWalk(Autopilot& run) {
    constexpr int kLooks = 10;
    constexpr int kSecondsBetween = 15;
    co_await run.Require(Autopilot::Home, 25, "ve thanh");
    co_await Seconds(5);
    // The counters are shared with the walkers, so they are cleared after the town has had 5 s to
    // settle. What was counted before doesn't belong to this check.
    walkCounts.WallSamples = 0;
    walkCounts.WallHits = 0;
    for (int look = 1; look <= kLooks; ++look) {
        co_await Seconds(kSecondsBetween);
        run.L("t={}s tren o tuong {} / {} mau | dan {} | khong duong {}", look * kSecondsBetween,
              walkCounts.WallHits, walkCounts.WallSamples, ZARN_CityLife::Count(),
              walkCounts.NoPath);
    }
    // No samples at all is a failure too, since a check that saw nobody walk proves nothing. One
    // hit on a wall is enough to fail, and an earlier failure stays.
    run.failed = run.failed || walkCounts.WallSamples == 0 || walkCounts.WallHits > 0;
    run.L("RESULT: {} | tren o tuong {} / {}{}", run.failed ? "FAIL" : "DONE", walkCounts.WallHits,
          walkCounts.WallSamples, SamplesSight() ? " (THUAT TOAN CU)" : "");
}

Steps RunLifeShots(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 40, "ve thanh");
    co_await Seconds(6);
    // Worked out once and handed to every later step that starts from the hall.
    const Vec3 hall = HallPoint();
    co_await ShootFrom(run, hall, /*zoom=*/9.5f, /*settle=*/2, "_WIDE");
    co_await ShootBirds(run);
    // Measured while the camera still has the wide view: ShootBirds doesn't move it. Placed after
    // the next shot, the figures would describe the trees under the name of the wide view.
    co_await LifePerf(run, LifeTag() + "_WIDE");
    co_await ShootFrom(run, hall + kTowardTrees, /*zoom=*/6.5f, /*settle=*/1.5f, "_TREES");
    co_await ShootSites(run);
    // Aims below the hall's middle, so that the people in front of it come into the picture.
    co_await ShootFrom(run, hall - kUp * 1.5f, /*zoom=*/4.2f, /*settle=*/2, "_PEOPLE");
    run.L("dan song: {}", ZARN_LifeStats::Describe());

    // The steps from here on may wait long for their subjects, up to 60 s for the barrow alone, so
    // the fixed views are done before them.
    co_await FollowBird(run, hall);
    co_await FollowAnimal(run);
    co_await ShootPeople(run);
    if (FilmsTown()) {
        co_await FilmTown(run, hall);
    }
}

}  // namespace Orvessa::Keepwright
