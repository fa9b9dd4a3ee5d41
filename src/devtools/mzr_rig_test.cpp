/*
 * Films a general's rig on a cleared stage and writes a table of bone positions next to the
 * frames. Boot adds the component only when the option is given, and Play then runs the whole test
 * as one coroutine. Walk, Strike and Phase all go through Cap, which saves one picture and adds
 * one row, so the film's own count numbers the rows. The stage has to be set before the first Cap,
 * because that is when the general and his bones are found.
 */
#include "devtools/mzr_rig_test.hpp"

#include <algorithm>
#include <utility>

#include "base/camera/camera_controller.hpp"
#include "base/home/ui_main.hpp"
#include "base/town_sprites.hpp"
#include "combat/generals/battle_hud.hpp"
#include "core/files.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "core/unicode.hpp"
#include "data/json.hpp"
#include "devtools/fail_run.hpp"
#include "effects/flat/fx.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/folders.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"
#include "sprites/general/mzr_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

// These are prefixes, so "shadow_2" goes as well as "shadow". They are in lower case because Prop
// lowers a name before it asks.
constexpr std::string_view HIDE[] = {"base", "grass", "grass_tile", "center", "muzzle", "shadow"};

/// Asked for each picture in turn.
class OneFacing {
public:
    // The answer depends on what was asked before, so one object serves one prop. Asked for "1",
    // "2", "front", "roof" and "back" in turn, it says yes, no, yes, yes, no.
    bool Keeps(std::string_view name) {
        const auto begins = [name](std::string_view prefix) { return name.starts_with(prefix); };
        if (std::ranges::any_of(HIDE, begins)) {
            return false;
        }
        if (name == "front") {
            return !std::exchange(hasFront_, true);
        }
        if (name == "back" || name == "left" || name == "right") {
            return false;
        }
        // One or two characters that begin with a digit count as a number, such as "7" or "12";
        // "100" is an ordinary name and stays.
        const bool isNumber = !name.empty() && name.size() <= 2 && name[0] >= '0' && name[0] <= '9';
        return !isNumber || !std::exchange(hasNumber_, true);
    }

private:
    bool hasFront_ = false;
    bool hasNumber_ = false;
};

/// The general's rig is filmed on a stage of its own.
constexpr OnWhenGiven IsAskedFor{"-zarnmzrtest"};

// The stage, in world units.
constexpr Vec3 kStart{-3.6f, -0.85f, 0};
constexpr Vec3 kStop{2.15f, 0.62f, 0};
constexpr Vec3 kTower{3.55f, 1.15f, 0};
constexpr Vec3 kSideBuilding{-2.9f, 1.95f, 0};
constexpr Vec3 kMate{-0.35f, -1.75f, 0};
constexpr Vec3 kCamera{-0.3f, 0.7f, -10};
constexpr float kHalfHeight = 4.1f;

template <class... Args>
void Tell(fmt::format_string<Args...> pattern, Args&&... args) {
    Log::Info("[MZRTEST] {}", fmt::format(pattern, std::forward<Args>(args)...));
}

// Cap is not used for this, so these frames are neither saved nor counted.
Steps Frames(int count) {
    for (int i = 0; i < count; ++i) {
        co_await NextFrame();
    }
}

void DescribeMesh(Handle<Node> general) {
    const auto skin = general->GetInTree<SkinnedMeshRenderer>(Inactive::Include);
    Tell("ZARN_Mzr3D = {} | SkinnedMeshRenderer = {}",
         Format::Bool(bool(general->GetInTree<ZARN_Mzr3D>(Inactive::Include))),
         Format::Bool(bool(skin)));
    // Without a skinned mesh the log gets only the line above, and the test goes on.
    if (!skin) {
        return;
    }
    const Ref<Material> material = skin->GetMaterial();
    Tell("mesh {} dinh, {} tam giac, {} xuong, vat lieu {}, shader {}", skin->mesh->VertexCount(),
         skin->mesh->TriangleCount(), skin->bones.size(), material->Name(),
         material->GetShader()->Name());
    const float height = skin->WorldBounds().Size().y;
    Tell("cao tren man {} don vi the gioi (~{} o luoi)", Format::Number(height, "0.000"),
         Format::Number(height / ZARN_FX::CellSize(), "0.00"));
}

/// With at most five decimals.
std::string Coordinates(Vec3 point) {
    constexpr std::string_view kPattern = "0.#####";
    return fmt::format("{},{},{}", Format::Number(point.x, kPattern),
                       Format::Number(point.y, kPattern), Format::Number(point.z, kPattern));
}

}  // namespace

std::optional<ZARN_MzrTestKit> ZARN_MzrTestKit::Load() {
    const auto file = ZARN_Res::Load<TextAsset>("ZARN/MZR_TestKit");
    return file ? std::optional(Data::FromJson<ZARN_MzrTestKit>(file->text)) : std::nullopt;
}

Handle<Node> Instantiate(const KitTemplate& pattern, Vec3 at) {
    const Handle<Node> node = Node::Create("Template");
    node->SetPosition(at);
    for (const KitPicture& picture : pattern) {
        const auto shown = AddPicture(node, picture.name, {.path = picture.path});
        shown->GetNode()->SetLocalPosition(kUp * picture.height);
        if (shown->sprite && picture.width > 0) {
            // A sprite 2 units wide that should be 3 wide gets the scale 1.5. A width of 0, or a
            // picture without a sprite, leaves the scale alone, which also avoids reading the size
            // of nothing.
            shown->GetNode()->SetLocalScale(picture.width / shown->sprite->Size().x);
        }
    }
    return node;
}

Handle<Node> Prop(const KitTemplate& pattern, Vec3 at, int order) {
    // A template without pictures makes no node at all, and the caller gets an empty handle.
    if (pattern.empty()) {
        return {};
    }
    const Handle<Node> prop = Instantiate(pattern, at);
    OneFacing facing;
    for (const auto& picture : prop->GetAllInTree<SpriteRenderer>(Inactive::Include)) {
        const bool isKept = facing.Keeps(Unicode::ToLower(picture->GetNode()->Name()));
        picture->SetEnabled(isKept && picture->sprite != nullptr);
        picture->sortingOrder = order;
    }
    return prop;
}

void ZARN_MzrRigTest::Boot() {
    if (IsAskedFor()) {
        // The test begins during the first scene and must live through the change to the town that
        // AwaitTown waits for.
        CreatePersistent<ZARN_MzrRigTest>("~ZARN_MzrRigTest");
    }
}

Steps ZARN_MzrRigTest::Play() {
    constexpr int kSettling = 21;
    const std::filesystem::path folder =
        TestRun::OutputFolder.Or((Folders::Data() / "mzr_rig" / "frames").string());
    // Cap and SaveTrace use the film without asking whether it is there, so it is made before
    // anything else.
    film_.emplace(folder, FrameSeries::Style{.digits = 4, .ending = ".png"});
    co_await AwaitTown();
    co_await Frames(kSettling);
    // This has to come before the fixed step below, which would otherwise hide the machine's real
    // pace.
    co_await MeasureFrames();

    // The coroutine holds this until it ends. From here a frame is worth 1/60 second of the game's
    // time, however long its picture takes to save, so runs can be compared frame by frame.
    const FixedStep pace(1.0f / FPS);
    Quiet();
    const std::optional<ZARN_MzrTestKit> kit = ZARN_MzrTestKit::Load();
    if (!kit) {
        Tell("THIEU TUI DO");
        co_return;
    }
    SetStage(*kit);
    co_await Phase(1);
    co_await Walk();
    for (int time = 1; time <= 3; ++time) {
        co_await Strike(time);
    }
    co_await Phase(0.8f);
    SaveTrace();
    Tell("XONG {} khung -> {}", film_->Count(), folder.string());
    co_await NextFrame();
    Application::Quit();
}

/// Its scene would take the stage away. Without a town the test goes on all the same.
Steps ZARN_MzrRigTest::AwaitTown() {
    constexpr float kLongest = 60;
    const float until = Time::Unscaled() + kLongest;
    co_await Until([until] {
        // Unscaled time keeps the limit at 60 real seconds even if the game's clock is slowed or
        // stopped meanwhile.
        return (UI_Main::instanse && UI_Main::instanse->isActive()) || Time::Unscaled() > until;
    });
}

Steps ZARN_MzrRigTest::MeasureFrames() {
    constexpr int kMeasured = 120;
    float sum = 0;
    float worst = 0;
    for (int i = 0; i < kMeasured; ++i) {
        co_await NextFrame();
        sum += Time::UnscaledDelta();
        worst = std::max(worst, Time::UnscaledDelta());
    }
    // The rate comes from the summed time, not from a mean of single rates: 120 frames in 2
    // seconds give 60.0 fps and 16.67 ms. The worst frame is told apart, since an average hides
    // it.
    Tell("FPS that: {} fps | frame time tb {} ms | xau nhat {} ms",
         Format::Number(kMeasured / sum, "0.0"), Format::Number(sum / kMeasured * 1000, "0.00"),
         Format::Number(worst * 1000, "0.00"));
}

void ZARN_MzrRigTest::Quiet() {
    int hidden = 0;
    for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
        // Canvases in world space are part of the scene and stay. Only those that exist at this
        // moment are turned off.
        if (canvas->Space() != CanvasSpace::World) {
            canvas->SetEnabled(false);
            ++hidden;
        }
    }
    Tell("tat {} lop giao dien phu man hinh", hidden);
}

void ZARN_MzrRigTest::SetStage(const ZARN_MzrTestKit& kit) {
    Tell("cellSize = {}", Format::Number(ZARN_FX::CellSize(), "0.0000"));
    Prop(kit.targetTower, kTower, /*order=*/300);
    Prop(kit.sideBuilding, kSideBuilding, /*order=*/280);
    Prop(kit.mateUnit, kMate, /*order=*/840);
    // This sets hero, which DescribeMesh and FindBones read, so it comes before both.
    AddGeneral(kit.soldier);
    DescribeMesh(hero);
    FindBones();
    PlaceCamera();
}

void ZARN_MzrRigTest::AddGeneral(const KitTemplate& pattern) {
    constexpr Color kGold{0.93f, 0.78f, 0.35f, 1};
    const Handle<Node> node = Instantiate(pattern, kStart);
    node->SetName("MZR_HERO");
    hero = node->Add<BattleUnit>(Data::UnitID::barbarian, UnitLook());
    // His target is the place where he stands, so he has nowhere to go until Walk moves it.
    hero->positionTarget = kStart;
    node->Add<ZARN_HeroMark>()->Setup(kGold, "VELMORIN");
}

// A bone that is not found leaves its handle empty. Cap then writes no rows, but the film is made
// all the same.
void ZARN_MzrRigTest::FindBones() {
    for (const Handle<Node>& node : hero->GetNode()->Tree(Inactive::Include)) {
        // Of several with the same name, the last one counts.
        if (node->Name() == "L_Foot") {
            tFoot = node;
        } else if (node->Name() == "Sword") {
            tSword = node;
        } else if (node->Name() == "Root") {
            tRoot = node;
        }
    }
    Tell("bam xuong: L_Foot={} Sword={}", Format::Bool(bool(tFoot)), Format::Bool(bool(tSword)));
}

void ZARN_MzrRigTest::PlaceCamera() {
    const Handle<Camera> camera = Camera::Main();
    if (!camera) {
        return;
    }
    if (const auto controller = camera->GetNode()->GetInParents<CameraController>()) {
        // Otherwise the controller could move the camera away from the place and size set below.
        controller->SetEnabled(false);
    }
    camera->GetNode()->SetPosition(kCamera);
    camera->orthographicSize = kHalfHeight;
    Tell("camera: truc giao={} co={}", Format::Bool(camera->orthographic),
         Format::Number(camera->orthographicSize));
}

// He is led by his target, which moves a little each frame, instead of being given the far end at
// once.
Steps ZARN_MzrRigTest::Walk() {
    const Vec3 direction = Normalized(kStop - kStart);
    const float total = Distance(kStart, kStop);
    hero->moving = true;
    for (float gone = 0; gone < total;) {
        // At 60 frames a second a step is 0.028 units, so the way of about 5.93 units takes some
        // 212 frames. The minimum cuts the last step short, so he stops at the end and the loop
        // finishes.
        gone = std::min(total, gone + Time::Delta() * WALK_SPEED);
        hero->positionTarget = kStart + direction * gone;
        co_await Cap();
    }
    hero->moving = false;
    hero->positionTarget = kStop;
    co_await Phase(0.55f);
}

Steps ZARN_MzrRigTest::Strike(int time) {
    Tell("chem lan {}", time);
    // Nothing waits for the blow itself. The 1.55 seconds after it, 93 frames, are filmed whether
    // it is over or not.
    hero->Attack(kTower);
    co_await Phase(1.55f);
}

Steps ZARN_MzrRigTest::Phase(float seconds) {
    // Time is counted in whole frames, not read from a clock, so a phase has the same length in
    // every run: 0.55 seconds are 33 frames.
    const int frames = RoundToInt(seconds * FPS);
    for (int i = 0; i < frames; ++i) {
        co_await Cap();
    }
}

Steps ZARN_MzrRigTest::Cap() {
    // The picture is complete only at the end of the frame, and the bones then have the pose that
    // it shows.
    co_await EndOfFrame();
    if (tRoot && tFoot && tSword) {
        // The count is read before the picture is added, so a row bears the number of pictures
        // saved before its own. The places are relative to the root, so his walk across the stage
        // does not drown the movement of the limbs.
        trace += fmt::format("{},{},{}\n", film_->Count(),
                             Coordinates(tRoot->ToLocal(tFoot->Position())),
                             Coordinates(tRoot->ToLocal(tSword->Position())));
    }
    if (!film_->Add()) {
        FailRun("[MZRTEST] khong ghi duoc " + film_->Folder().string());
    }
    // The caller goes on in a new frame, where Walk reads a fresh time step and the next Cap gets
    // a new picture.
    co_await NextFrame();
}

void ZARN_MzrRigTest::SaveTrace() const {
    // The table goes beside the folder of frames, not into it: frames in "mzr_rig/frames" give
    // "mzr_rig/mzr_trace.csv".
    const std::filesystem::path file = film_->Folder().parent_path() / "mzr_trace.csv";
    if (!Files::WriteText(file, trace)) {
        FailRun("[MZRTEST] khong ghi duoc " + file.string());
    }
}

}  // namespace Orvessa::Keepwright
