/*
 * Keeps the player's hero in the 3D town: where they stand, how they look and where taps send
 * them. For a hero with a model, `Update` turns a tap into a path, lets `Stroll` advance along it,
 * places the node and hands the metres covered to `HeroBody`, whose walk cycle follows them. The
 * static calls reach the one hero through `_i`, which `Spawn` sets and `Despawn` empties.
 * `builtCode` holds the sect the body was built for; when `CurCode` differs from it the body is
 * built anew, while the stroll goes on.
 */
#include "home/home_hero.hpp"

#include "base/camera/camera_controller.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/flat/click_fx.hpp"
#include "engine/input/input.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/event_system.hpp"
#include "heroes/figure/hero_clips.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/figure/shared_clips.hpp"
#include "heroes/gait/locomotion.hpp"
#include "home/villagers/crowd.hpp"
#include "home/villagers/path_search.hpp"
#include "home/villagers/town_map.hpp"
#include "services/resources/res.hpp"
#include "session/slice_client.hpp"
#include "sprites/look.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/view/building_under.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

// ---- HeroBody

namespace {

/// The inputs of the body's mixer.
enum BodyInput { kIdle, kWalk, kInputs };

constexpr std::string_view kMenWalk = "ZARN_3D/SECT/SECT_WALK_M";

std::string NameOf(const Ref<ClipPlayer>& player) {
    return player ? player->Clip()->Name() : "-";
}

void AddShadow(Handle<Node> hero) {
    const Ref<Material> material = ShadowMat();
    if (!material) {
        return;
    }
    // The quad is turned to lie flat and lifted slightly, so that it does not share a plane with
    // the ground and flicker. It is longer across than deep, 0.9 to 0.6.
    AddWorldMesh("shadow", hero, Primitives::Quad(), material)
        ->SetLocalPose({0, 0.013f, 0}, Euler(90, 0, 0), {0.9f, 0.6f, 1});
}

}  // namespace

HeroBody::HeroBody(Handle<Node> hero, const std::string& path, const std::string& code)
    : model(PlainModel::Load(hero, {.path = path, .sectCode = code})) {
    // The layer is given to the tree as it stands here, before the shadow joins it.
    hero->SetLayerOfTree(ZARN_Look::CHAR_LAYER);
    BuildGraph(path, code);
    AddShadow(hero);
    Log::Info("[HOME3D] nhan vat chinh: {}{} | clip idle {} walk {} | cao goc {}", path,
              maleWalk ? " | DI NAM chung" : "", NameOf(cIdle), NameOf(cWalk),
              Format::Number(model.height, "0.00"));
}

void HeroBody::BuildGraph(const std::string& path, const std::string& code) {
    mixer = std::make_shared<BlendMixer>(kInputs);
    // The graph starts with the mixer as its output. `HoldWeapon` may put its layers in between
    // afterwards, so it can only run once the mixer exists.
    graph = AnimationGraph(model.node, mixer);
    cIdle = mixer->ConnectClip(kIdle, HeroClips::FirstEnding(path, "IDLE"));
    cWalk = mixer->ConnectClip(kWalk, WalkFor(path, code));
    if (maleWalk && cIdle && !Locomotion::WalkFreeHand(code)) {
        HoldWeapon(code);
    }
    // Poses the model in its idle at once, so that it need not wait for the first `Step`.
    mixer->Solo(kIdle);
    graph.Evaluate();
}

/// Men share a walk, and its stride.
Clip HeroBody::WalkFor(const std::string& path, const std::string& code) {
    const Clip own = HeroClips::FirstEnding(path, "WALK");
    // A model without a walk of its own gets none here either, even if its sect would share one.
    // `Step` then leaves it in the idle.
    if (!own || code.empty() || !HeroClips::MaleWalkSect(code)) {
        return own;
    }
    const Clip shared = SharedClips::Ending(kMenWalk, "WALK", code);
    maleWalk = shared != nullptr;
    if (!maleWalk) {
        return own;
    }
    if (const float stride = HeroClips::RunStrideOf(fmt::format("{}_STRIDE", kMenWalk));
        stride > 0) {
        model.strideM = stride * model.node->LocalScale().x;
    }
    return shared;
}

/// The arms that hold it stay nearly as they are in the sect's idle.
void HeroBody::HoldWeapon(const std::string& code) {
    holdLayer = std::make_shared<LayerMixer>(2);
    // Input 0 is the whole body as the mixer blends it, at full weight. Input 1 covers just the
    // masked arms, and its weight is set in `Step`.
    holdLayer->Connect(0, mixer);
    holdLayer->SetWeight(0, 1);
    holdLayer->SetMask(
        1, BodyMasks::Arms(model.node, {.leftToo = HeroClips::Run2HSect(code), .weapons = true}));
    cHold = holdLayer->ConnectClip(1, cIdle->Clip());
    graph.SetOutput(holdLayer);
}

void HeroBody::Step(float metres, float seconds) {
    constexpr float kStanding = 0.1f;  // metres a second
    constexpr float kChangePace = 10;
    constexpr float kHold = 0.85f;
    if (!mixer) {
        return;
    }
    // The metres are compared as a speed, so the frame rate does not matter: in a frame of 0.02
    // seconds, more than 0.002 metres count as walking.
    const bool walks = metres > kStanding * seconds;
    speedSm = Approach(speedSm, walks ? 1.0f : 0.0f, kChangePace, seconds);

    if (cIdle) {
        // The lower bound keeps the wrap from dividing by zero for a clip without length.
        idleT = Repeat(idleT + seconds, std::max(cIdle->Clip()->length, 0.1f));
        cIdle->time = idleT;
    }
    if (cWalk) {
        // The distance wraps at one stride. With a stride of 1.5 metres, 1.4 walked and 0.3 more
        // leave 0.2, and the clip stands at 0.2 / 1.5 = 13% of its length.
        walkDist = Repeat(walkDist + metres, model.strideM);
        cWalk->time = walkDist / model.strideM * cWalk->Clip()->length;
    }
    // Without a walk clip the idle keeps the full weight, so the two weights add up to 1 in either
    // case.
    const float walk = cWalk ? speedSm : 0;
    mixer->SetWeight(kIdle, 1 - walk);
    mixer->SetWeight(kWalk, walk);
    if (holdLayer) {
        // The held arms run in time with the idle below them, so fading the layer in or out does
        // not make them jump. `cIdle` is there whenever `holdLayer` is, as `BuildGraph` asks for
        // it first.
        cHold->time = cIdle->time;
        holdLayer->SetWeight(1, kHold * walk);
    }
    graph.Evaluate();
}

// ---- Stroll

bool Stroll::Take(std::vector<Vec2> way) {
    constexpr float kNowhere = 0.1f;
    // The old way is dropped even when the answer is false, so an empty way stops the walker on
    // the spot. A way that ends within a tenth of a cell is still kept and walked.
    path = std::move(way);
    pi = 0;
    return !path.empty() && Distance(path.back(), pos) > kNowhere;
}

float Stroll::Step(float seconds, float metresPerCell, std::optional<Vec2> faced) {
    constexpr float kStanding = 0.05f;  // metres a second
    constexpr float kCloseBy = 0.5f;
    constexpr float kWalkingTurn = 540;  // degrees a second
    constexpr float kStandingTurn = 270;

    const Vec2 start = pos;
    // The loop may pass several points in one frame. With a budget of 1 cell and the next point
    // 0.4 away, `pi` moves on and 0.6 is left for the leg after it. A point out of reach makes the
    // budget negative, which ends the loop.
    for (float budget = seconds * MPS / metresPerCell; budget > 0 && !Arrived();) {
        const float distance = Distance(pos, path[pi]);
        pos = MoveTowards(pos, path[pi], budget);
        pi += distance <= budget;
        budget -= distance;
    }

    // This is the straight line from start to end of the frame, so a corner turned within it
    // counts for slightly less than the path walked.
    const float metres = Distance(start, pos) * metresPerCell;
    if (metres > kStanding * seconds) {
        // Turning is limited in speed: at 540 degrees a second a half turn takes a third of a
        // second, and twice that for one who stands.
        yaw = MoveTowardsAngle(yaw, HeadingOf(pos - start), kWalkingTurn * seconds);
    } else if (faced && Distance(*faced, pos) > kCloseBy) {
        yaw = MoveTowardsAngle(yaw, HeadingOf(*faced - pos), kStandingTurn * seconds);
    }
    return metres;
}

// ---- GroundTap

namespace {

/// The first finger, or the mouse while no finger is down.
struct Pointer {
    // These defaults read the mouse at the moment a `Pointer` is made, which is why `FirstPointer`
    // can return an empty one when there are no touches.
    int id = kMousePointer;
    Vec2 at = Input::MousePosition();
    bool begins = Input::Pressed(MouseButton::Left);
    bool ends = Input::Released(MouseButton::Left);
};

Pointer FirstPointer() {
    if (Input::Touches().empty()) {
        return {};
    }
    const Touch& finger = Input::Touches().front();
    return {.id = finger.id,
            .at = finger.position,
            .begins = finger.phase == TouchPhase::Began,
            .ends = finger.phase == TouchPhase::Ended};
}

}  // namespace

std::optional<Vec2> GroundTap::Read() {
    constexpr float kFarthest = 14;  // pixels
    constexpr float kLongest = 0.4f;
    const Pointer pointer = FirstPointer();
    if (pointer.begins) {
        down_ = {.at = pointer.at, .time = Time::Unscaled()};
    }
    // This comes after the press is noted, so two fingers that land in the same frame leave no
    // press behind.
    if (Input::Touches().size() > 1) {
        down_.reset();
    }
    if (!pointer.ends || !down_) {
        return std::nullopt;
    }
    const Press press = *std::exchange(down_, std::nullopt);
    const bool isTap =
        Distance(press.at, pointer.at) <= kFarthest && Time::Unscaled() - press.time <= kLongest;
    // The end of a double click counts as meant for the interface, so it does not also send the
    // hero off.
    const bool isForWidget =
        EventSystem::IsPointerOverWidget(pointer.id) || EventSystem::EndsDoubleClick(pointer.at);
    return isTap && !isForWidget ? std::optional(pointer.at) : std::nullopt;
}

// ---- ZARN_HomeHero

namespace {

constexpr std::string_view kVillager = "ZARN_3D/CIV/CIV_MALE";
constexpr std::string_view kNovice = "ZARN_3D/CIV/CIV_HERO_TL";

/// A member of some sect whose model is missing, and no novice.
bool IsPlainMember() {
    // A `TestCode` rules this out, so a test without a usable model name gets the novice and not
    // the villager.
    const auto& state = ZARN_SliceClient::state;
    return !ZARN_HomeHero::TestCode && state && !state->sectId.empty() &&
           state->sectId != "SECT_01";
}

std::string PathFor(const std::string& code) {
    // The name becomes part of a resource path, so one that fails the check is treated like an
    // empty one.
    if (!code.empty() && HeroModels::IsSafeName(code)) {
        return HeroModels::SectPath(code, "LOW");
    }
    return std::string(IsPlainMember() ? kVillager : kNovice);
}

bool IsBuilding() {
    const Handle<CameraController> view = CameraController::instanse;
    return view && (view->isPlacingBuilding || view->isReplacingBuilding);
}

}  // namespace

void ZARN_HomeHero::Spawn(Handle<Node> city, Vec2 cell) {
    // The old hero has to go first: once `_i` is overwritten, nothing here could remove its node.
    Despawn();
    _i = AddWorldNode("~ZARN_HomeHero", city)->Add<ZARN_HomeHero>();
    _i->stroll_.pos = TownMap(ZARN_W3DCity::Current()).FreePoint(cell);
    _i->Build();
    ZARN_SliceClient::StateChanged.Connect(_i.Get(), &ZARN_HomeHero::FollowSect);
}

void ZARN_HomeHero::Despawn() {
    if (_i) {
        HideAndDestroy(_i->GetNode());
        // Emptied right away, so that calls later in the same frame find no hero.
        _i = {};
    }
}

bool ZARN_HomeHero::WalkTo(Vec2 cell) {
    return _i && _i->stroll_.Take(FindPath(ZARN_W3DCity::Current().grid, Cell(), cell));
}

void ZARN_HomeHero::TestWalkStraight(Vec2 offset) {
    if (_i) {
        _i->stroll_.Take({Cell() + offset});
    }
}

std::optional<Vec2> ZARN_HomeHero::ScreenToCell(Vec2 screenPoint) {
    constexpr float kLevel = 1e-6f;
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    if (!camera) {
        return std::nullopt;
    }
    const Ray ray = camera->ScreenToRay(screenPoint);
    // A ray level with the ground never meets it, and the division below would blow up.
    if (std::abs(ray.direction.y) < kLevel) {
        return std::nullopt;
    }
    // Follows the ray to height 0. From a height of 10 with a direction of -0.5, the factor is
    // -20, and subtracting it moves 20 lengths forward. Dividing by the metres per cell then gives
    // cells.
    const Vec3 ground = ray.origin - ray.direction * (ray.origin.y / ray.direction.y);
    return Vec2(ground.x, ground.z) / ZARN_W3DCity::MPC();
}

Vec3 ZARN_HomeHero::Pos2D() {
    return _i ? ZARN_World3D::To2D(_i->GetNode()->Position()) : Vec3(0.0f);
}

Handle<Node> ZARN_HomeHero::Tr() {
    return _i && _i->body_.Model() ? _i->GetNode() : Handle<Node>();
}

int ZARN_HomeHero::ExecutionOrder() const {
    return ZARN_World3D::kExecutionOrder + 1;
}

std::string ZARN_HomeHero::CurCode() {
    const auto& state = ZARN_SliceClient::state;
    return TestCode.value_or(state ? HeroModels::SectOf(state->sectId, state->routeId) : "");
}

void ZARN_HomeHero::Build() {
    // Noted before loading, so a sect whose model is missing is not built again at each look of
    // `FollowSect`.
    builtCode = CurCode();
    std::string path = PathFor(builtCode);
    // A missing model falls back to the villager. If that is missing too, the body stays empty,
    // `Tr` gives nothing and `Update` stops early.
    if (!ZARN_Res::Load<Model>(path)) {
        path = kVillager;
    }
    if (ZARN_Res::Load<Model>(path)) {
        body_ = HeroBody(GetNode(), path, builtCode);
    } else {
        Log::Warning("[HOME3D] khong co than nhan vat");
    }
}

void ZARN_HomeHero::Rebuild() {
    // The body lets go of its graph and model before the nodes they work on are destroyed. The
    // stroll is left alone, so the hero walks on in the new dress.
    body_ = {};
    GetNode()->DestroyChildren();
    Build();
}

void ZARN_HomeHero::FollowSect() {
    if (const std::string code = CurCode(); code != builtCode) {
        Log::Info("[HOME3D] doi mon phai '{}' -> '{}' -> dung lai nhan vat", builtCode, code);
        Rebuild();
    }
}

void ZARN_HomeHero::Update() {
    if (sectLook_.IsDue(Time::Unscaled())) {  // `TestCode` changes without a signal
        FollowSect();
    }
    if (!body_.Model()) {
        return;
    }
    // Read before the stroll moves, so a tap sets the hero going in the same frame.
    HandleTap();
    const float metresPerCell = ZARN_W3DCity::MPC();
    const float metres = stroll_.Step(Time::Delta(), metresPerCell, FaceCell);
    Walked += metres;
    // The node is placed from `stroll_` in each frame, so moving it from elsewhere does not last.
    GetNode()->SetLocalPosition(ZARN_W3DCity::Current().PointOf(stroll_.pos));
    GetNode()->SetLocalRotation(YawTurn(stroll_.yaw));
    body_.Step(metres, Time::Delta());
}

void ZARN_HomeHero::HandleTap() {
    // The tap is read before the other tests, even while a building is being placed. `GroundTap`
    // must see every frame, or a press begun then would be judged wrongly later.
    const std::optional<Vec2> point = tap_.Read();
    if (!point || IsBuilding() || BuildingUnder(*point)) {
        return;
    }
    const std::optional<Vec2> cell = ScreenToCell(*point);
    // `WalkTo` stands last because it changes the path. A blocked cell is turned down before it,
    // so the current walk goes on, and neither the count nor the effect follows.
    if (cell && !ZARN_W3DCity::Current().grid.IsBlocked(CellAt(*cell)) && WalkTo(*cell)) {
        ++Taps;
        ZARN_ClickFx::Move(*point);
    }
}

}  // namespace Orvessa::Keepwright
