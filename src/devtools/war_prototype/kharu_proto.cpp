/*
 * Builds a war field far from the town, runs it frame by frame and gives the screen back to the
 * game when it closes. Boot leaves a component that calls Open once the player's town is there or
 * the wait is over; OnCreated then hides the game's cameras, lights and canvases and builds Parts,
 * which owns the whole field. Update runs camera, taps, fight, figures, effects, labels, map and
 * controls in that order, so that what is drawn follows this frame's moves. Close undoes the
 * hiding, the detail setting and the room's flag.
 */
#include "devtools/war_prototype/kharu_proto.hpp"

#include <algorithm>

#include "core/files.hpp"
#include "core/log.hpp"
#include "devtools/war_prototype/fight_effects.hpp"
#include "devtools/war_prototype/kharu_controls.hpp"
#include "devtools/war_prototype/kharu_labels.hpp"
#include "devtools/war_prototype/kharu_maps.hpp"
#include "engine/input/input.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/light.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/event_system.hpp"
#include "launch/option.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "stage/room.hpp"
#include "ui/escape_key.hpp"
#include "ui/no_theme.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/city/shadows.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Opens the prototype over the town.
constexpr OnWhenOne OpensPrototype{"-zarnkharu"};

/// Which land is grown.
constexpr IntegerOption Seed{"-zarnkvseed", kPlayedWarMap};

/// How many squads roam the roads.
constexpr IntegerOption RoamingSquads{"-zarnkvsquads", 120};

/// Below 1, models lose their detail sooner.
constexpr NumberOption LodBias{"-zarnkvlodbias", 0.45f};

/// A file that the field's map is baked into.
constexpr TextOption BakeInto{"-zarnkvbake"};

constexpr std::string_view KINDS[] = {"SOLDIER", "ARCHER", "KHIENBINH", "THUONG"};

/// The camera's, over the player's village and when the prototype opens.
constexpr float kHomeHeight = 60;

// Everything is created under the owner's node, which is how HideTheGame tells these cameras,
// lights and canvases from the game's.
KharuScene MakeScene(Handle<Node> owner) {
    KharuScene scene{.field = WarField::Grow(Seed()),
                     .root = Node::Create("KV_ROOT", owner),
                     .cam = Node::Create("KV_CAM", owner)->Add<Camera>(),
                     .ui = AddWidget<Canvas>(owner, "KV_UI", {}, /*order=*/300)};
    // Children of the root can then use field metres as local places: field (100, 0, 50) stands at
    // world (20100, 0, 50).
    scene.root->SetPosition(KharuScene::ORIGIN);
    AddDirectionalLight("KV_SUN", owner,
                        {.color = {1, 0.95f, 0.86f}, .intensity = 1.05f, .angles = {48, 30, 0}});
    ZARN_W3DShadow::KeepOff(scene.root);
    scene.cam->background = KharuScene::FOG;
    scene.cam->nearPlane = 1;
    scene.cam->farPlane = 2600;
    scene.cam->fieldOfView = 40;
    scene.cam->depth = 50;
    // The town's flat pictures follow whatever camera is on, and would darken the field.
    scene.cam->layers = LayerBit(KitLibrary::Layer);
    ShaderGlobals().SetColor("_KvFogCol", KharuScene::FOG);
    scene.ui->GetNode()->Add<CanvasScaler>(Vec2(1600, 900), 0.5f);
    ZARN_NoTheme::Mark(scene.ui);
    return scene;
}

// A view into the player's own list, not a copy: it holds only while that list stays unchanged.
// Without a player it is empty, which KvBoot takes for a town that is not there yet.
std::span<const Data::Building> TownOfPlayer() {
    return Player::instanse ? std::span<const Data::Building>(Player::instanse->data.buildings)
                            : std::span<const Data::Building>();
}

// Without a path, or when the bake yields nothing, it returns without a log line; only a failed
// write is an error.
void BakeIfAsked(const WarField& field) {
    const std::string path = BakeInto();
    const std::optional<BakedWarMap> baked = path.empty() ? std::nullopt : BakeWarMap(field);
    if (!baked) {
        return;
    }
    if (Files::Write(path, WriteWarMap(baked->map))) {
        Log::Info("[KHARU] BAKE {} {}", path, baked->summary);
    } else {
        Log::Error("[KHARU] BAKE cannot write {}", path);
    }
}

/// Waits for the player's town.
class KvBoot final : public Component {
    // The 90-second limit runs on unscaled time, so a slowed game cannot stretch it. When it runs
    // out the prototype opens all the same, even without the player's buildings.
    void OnCreated() override {
        Run([this]() -> Steps {
            constexpr float kLongestWait = 90;
            constexpr float kSettles = 3;
            const float until = Time::Unscaled() + kLongestWait;
            co_await Until([until] { return !TownOfPlayer().empty() || Time::Unscaled() > until; });
            co_await Seconds(kSettles);
            ZARN_KharuProto::Open();
            GetNode()->Destroy();
        });
    }
};

}  // namespace

struct ZARN_KharuProto::Parts {
    // Members are built in the order of their declaration below, not of this list, so each must be
    // declared after those it is built from: random and scene before field, field before maps and
    // labels, fight before army.
    explicit Parts(Handle<Node> owner)
        : scene(MakeScene(owner)),
          field(KharuField::Build(scene, TownOfPlayer(), random)),
          fight(scene.field),
          maps(scene, field.bases),
          labels(scene, field.bases),
          effects(scene) {
        // Teams alternate, so the usual 120 squads make 60 on each side. The braces draw ph before
        // kind, and AddRoaming draws after both; another order would change what the seed gives.
        for (int i = 0; i < RoamingSquads(); ++i) {
            fight.AddRoaming({.team = i % 2,
                              .ph = 3 * random.Value(),
                              .kind = std::string(KINDS[random.Range(0, Count(KINDS))])},
                             random);
        }
        // Taken before the army is gathered, so only roaming squads count: 120 of them at 6
        // figures each give 720.
        menCount = Squad::kMostFigures * Count(fight.squads);
        const auto state = ZARN_SliceClient::state;
        constexpr int kUsualCapacity = 45;
        // A carry below 1 counts as not known and falls back to the usual 45.
        const int capacity = state && state->armyCarry >= 1 ? state->armyCarry : kUsualCapacity;
        army.Gather(Player::instanse ? Player::instanse->data.units : std::vector<Data::Unit>(),
                    capacity);
        controls.emplace(scene, fight, army);
        ShowNewSquads();
    }

    // Figures and squads share an index: with 125 squads and 120 figures, it adds figures for
    // squads 120 to 124. This relies on new squads being appended at the end, where a deque grows
    // without moving its elements.
    void ShowNewSquads() {
        while (figures.size() < fight.squads.size()) {
            figures.emplace_back(scene, fight.squads[figures.size()]);
        }
    }

    Random random{77};  ///< the trees', the rocks' and the roaming squads', in this order
    KharuScene scene;
    KharuCamera camera;
    KharuField field;
    SquadFight fight;
    std::deque<SquadFigures> figures;
    KharuArmy army{fight};
    KharuMaps maps;
    KharuLabels labels;
    FightEffects effects;
    std::optional<KharuControls> controls;
    int menCount = 0;  ///< of the roaming squads
    Built built;
};

ZARN_KharuProto::ZARN_KharuProto() = default;
ZARN_KharuProto::~ZARN_KharuProto() = default;

void ZARN_KharuProto::Boot() {
    if (OpensPrototype()) {
        CreatePersistent<KvBoot>("~KvBoot");
    }
}

Handle<ZARN_KharuProto> ZARN_KharuProto::Open() {
    if (!I) {
        I = CreatePersistent<ZARN_KharuProto>("~ZARN_Kharu");
    }
    return I;
}

void ZARN_KharuProto::OnCreated() {
    const float started = Time::Real();
    Stage::room.prototypeRuns = true;
    HideTheGame();
    // The game's own detail setting is kept for Close to put back.
    oldLodBias_ = std::exchange(Graphics::Settings().lodBias, LodBias());
    parts_ = std::make_unique<Parts>(GetNode());
    Parts& p = *parts_;
    p.controls->home.Connect([this] { GoHome(); });
    p.controls->bigMap.Connect([this] { ShowBigMap(true); });
    p.controls->looked.Connect([this](const Squad& squad) { ComeDownTo(squad.at); });
    p.maps.picked.Connect([this](Vec3 place) { ComeDownTo(place); });
    BakeIfAsked(p.scene.field);
    const ZARN_KvTerrain& land = p.scene.field.terrain;
    View({land.SizeX / 2, 0, land.SizeZ / 2}, kHomeHeight, p.camera.yaw);

    p.built = {.buildSec = Time::Real() - started,
               .objCount = p.field.objCount,
               .totalTris = p.field.totalTris,
               .wallPieces = p.field.walls.wallPieces,
               .gateCount = p.field.walls.gates,
               .rockCount = Count(p.field.gRocks),
               .treeCount = Count(p.field.gTrees),
               .menCount = p.menCount};
    Log::Info(
        "[KHARU] built {:.1f}s bases={} baseTris={} objs={} trees={} rocks={} squads={} men={}",
        p.built.buildSec, p.field.bases.size(), p.built.totalTris, p.built.objCount,
        p.built.treeCount, p.built.rockCount, p.fight.squads.size(), p.built.menCount);
}

void ZARN_KharuProto::Close() {
    // A hidden part may have been destroyed in the meantime, so each handle is checked first.
    for (const Handle<Component>& part : hidden_) {
        if (part) {
            part->SetEnabled(true);
        }
    }
    Graphics::Settings().lodBias = oldLodBias_;
    Stage::room.prototypeRuns = false;
    // Cleared here because LateUpdate checks it and would otherwise hide again what was just
    // switched on.
    I = {};
    GetNode()->SetActive(false);
    GetNode()->Destroy();
}

/// Whatever the town switches on again is hidden again.
void ZARN_KharuProto::HideTheGame() {
    // Records only parts that are enabled now, so one that was already off stays off after Close.
    // As a set, hidden_ takes the same part again without a duplicate.
    const auto hide = [this](Handle<Component> part) {
        if (part->Enabled() && !part->GetNode()->IsInside(GetNode())) {
            part->SetEnabled(false);
            hidden_.insert(part);
        }
    };
    std::ranges::for_each(FindAll<Camera>(), hide);
    std::ranges::for_each(FindAll<Light>(), hide);
    for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
        if (canvas->IsRoot() && canvas->Space() == CanvasSpace::Overlay) {
            hide(canvas);
        }
    }
}

void ZARN_KharuProto::Update() {
    Parts& p = *parts_;
    const float seconds = Time::Delta();
    // With Manual off, the camera stays where View last put it and Escape is not read, but taps
    // still give orders.
    if (Manual) {
        p.camera.Steer(seconds, [&p](Vec2 point) { return p.maps.MiniHit(point); });
        if (EscapeKey::IsFree()) {
            Close();
            return;
        }
        View(p.camera.focus, p.camera.height, p.camera.yaw);
    }
    TakeTaps();
    p.fight.Step(seconds);
    p.ShowNewSquads();

    // Banners grow with the camera's height: 1 up to 70 metres, 1.29 at the usual limit of 90, and
    // 4 at most.
    const float bannerScale = Clamp(p.camera.height / 70, 1, 4);
    for (SquadFigures& figures : p.figures) {
        figures.Tick(p.scene, seconds, bannerScale);
    }
    // Detail is kept longer where the quality allows it.
    const float reach = std::max(Graphics::Settings().lodBias / LodBias.usual, 0.2f);
    // With the default bias of 0.45 reach is 1; a bias of 0.9 gives 2, and it never falls under
    // 0.2.
    ZARN_KvVillage::LodTick(p.field.lods, p.scene.cam->GetNode()->Position(), reach);
    p.effects.Strike(p.figures, seconds);
    p.effects.Tick(seconds);
    p.effects.ShowBars(p.figures, p.fight.sel);
    p.labels.LabelsTick(p.field.bases, p.camera.height);
    p.maps.DotsTick(p.fight.squads, p.field.bases);
    p.controls->Tick(seconds);
}

void ZARN_KharuProto::LateUpdate() {
    if (I) {
        HideTheGame();
    }
}

/// A tap on the field, which is no drag, sends the selected squad there.
void ZARN_KharuProto::TakeTaps() {
    constexpr float kDragPixels = 14;
    const Vec2 mouse = Input::MousePosition();
    // The press decides whether a tap can follow: over a widget, on the small map or with two
    // fingers down, pressedAt_ stays empty and the release does nothing.
    if (Input::Pressed(MouseButton::Left)) {
        const bool onField = !EventSystem::IsPointerOverWidget() && !parts_->maps.MiniHit(mouse) &&
                             Input::Touches().size() < 2;
        pressedAt_ = onField ? std::optional(mouse) : std::nullopt;
    }
    if (!Input::Released(MouseButton::Left) || !pressedAt_) {
        return;
    }
    // The exchange clears the press whatever comes of it. From (100, 100), a release at (110, 108)
    // is 12.8 pixels away and a tap; one at (110, 110) is 14.1 away and a drag.
    const bool isTap = glm::distance(mouse, *std::exchange(pressedAt_, {})) < kDragPixels;
    const std::optional<Vec3> place = isTap ? parts_->scene.GroundUnder(mouse) : std::nullopt;
    if (!place) {
        return;
    }
    // An enemy near the place goes before a march to it. TapEnemy is true only with a squad
    // selected, so sel can be read here.
    if (parts_->fight.TapEnemy(*place)) {
        parts_->controls->Mark(parts_->fight.sel->b);
    } else {
        OrderSelected(*place);
    }
}

void ZARN_KharuProto::View(Vec3 focus, float height, float yaw) {
    KharuCamera& camera = parts_->camera;
    camera.focus = focus;
    camera.height = height;
    camera.yaw = yaw;
    // Place clamps the camera's own fields, so MiniUpdate has to come after it to mark the view
    // that is really shown.
    camera.Place(parts_->scene);
    parts_->maps.MiniUpdate(camera);
}

void ZARN_KharuProto::ComeDownTo(Vec3 place) {
    constexpr float kHighest = 70;
    View(place, std::min(parts_->camera.height, kHighest), parts_->camera.yaw);
}

void ZARN_KharuProto::GoHome() {
    View(parts_->field.bases.front().c, kHomeHeight, parts_->camera.yaw);
}

void ZARN_KharuProto::ShowBigMap(bool on) {
    parts_->maps.ShowBigMap(on, parts_->camera);
}

void ZARN_KharuProto::Buy() {
    if (!parts_->army.owned.empty()) {
        parts_->controls->Buy(parts_->army.owned.back());
    }
}

int ZARN_KharuProto::MineCount() const {
    return static_cast<int>(std::ranges::count_if(parts_->fight.squads, &Squad::mine));
}

int ZARN_KharuProto::Used() const {
    return parts_->army.Used();
}

// Without a selection it gives zero, which is also a real place, the field's corner.
Vec3 ZARN_KharuProto::SelPos() const {
    return parts_->fight.sel ? parts_->fight.sel->at : Vec3(0);
}

void ZARN_KharuProto::OrderSelected(Vec3 place) {
    if (parts_->fight.sel) {
        parts_->fight.OrderSelected(place);
        parts_->controls->Mark(parts_->fight.sel->b);
    }
}

Vec3 ZARN_KharuProto::StageFight() {
    return parts_->fight.StageFight();
}

bool ZARN_KharuProto::HasStagedFight() const {
    return parts_->fight.HasStagedFight();
}

void ZARN_KharuProto::SetGroup(std::string_view group, bool on) {
    for (const Handle<Node>& node : parts_->field.Group(group)) {
        node->SetActive(on);
    }
    // Figures are flagged rather than switched off, and the fight beneath them goes on.
    if (group == "squads") {
        for (SquadFigures& figures : parts_->figures) {
            figures.hidden = !on;
        }
    }
}

const ZARN_KharuProto::Built& ZARN_KharuProto::Counts() const {
    return parts_->built;
}

const std::string& ZARN_KharuProto::ArmyLog() const {
    return parts_->army.armyLog;
}

const ZARN_KvTerrain& ZARN_KharuProto::T() const {
    return parts_->scene.field.terrain;
}

// Triangles count once for each renderer, so a mesh of 500 shared by three visible renderers adds
// 1500.
ZARN_KharuProto::Visible ZARN_KharuProto::VisibleStats() const {
    Visible visible;
    for (const auto& part : parts_->scene.root->GetAllInTree<MeshRenderer>()) {
        if (part->Enabled() && part->mesh && part->IsVisible()) {
            ++visible.rends;
            visible.tris += part->mesh->TriangleCount();
        }
    }
    return visible;
}

}  // namespace Orvessa::Keepwright
