/*
 * Gives each figure a place to stand and decides when its picture is taken anew. Backstage, a room
 * gets a cell of the shared atlas or, when none is free, a far-off spot where its own camera films
 * it; GoWorld gives both up and puts the model into the 3D world. Film runs for the flat view, and
 * Picture then tells where the result lies. The sign of cell_ chooses between atlas and own film
 * throughout.
 */
#include "figures/troops/troop_room.hpp"

#include <utility>

#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/troop_library.hpp"
#include "figures/troops/troop_reports.hpp"
#include "launch/option.hpp"
#include "sprites/look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Troops stand in the 3D world; otherwise each is a picture in the flat one.
constexpr OnUnlessZero MayEnterWorld{"-zarnnpcworld"};

/// Troops that nobody sees are not drawn.
constexpr OnUnlessZero HidesUnseen{"-zarnnpccull"};

/// From how many troops on they count as a crowd, and are drawn more simply.
constexpr IntegerOption Crowd{"-zarnnpccrowd"};

constexpr Vec3 kFirstOwnRoom{30000, 30000, 0};
constexpr float kOwnRoomSpacing = 20;
constexpr int kOwnRooms = 400;
constexpr int kNoCrowd = 999;
constexpr int kFramesBetweenIdlePictures = 6;

int ownRoomsMade = 0;

}  // namespace

namespace TroopLens {

Handle<Camera> AddCamera(Handle<Node> parent) {
    return kLens.AddCamera(Node::Create("Cam", parent), TroopLibrary::LAYER);
}

void SharedLights() {
    // The first room builds the lights for all; the node outlives the scene in which that
    // happened.
    static Handle<Node> lights;
    if (lights) {
        return;
    }
    lights = Node::Create("~ZARN_Npc3DLights");
    lights->KeepAcrossScenes();
    ZARN_Look::Exclusive(TroopLibrary::LAYER,
                         ZARN_Look::Rig(lights, LayerBit(TroopLibrary::LAYER), ""));
    Log::Info("{}", ZARN_Look::Line());
}

int PixelsFor(float worldSize) {
    constexpr int kWithoutCamera = 256;
    constexpr float kSharpness = 1.25f;
    constexpr float kStep = 32;
    constexpr float kSmallest = 96;
    constexpr float kLargest = 512;

    const Handle<Camera> camera = Camera::Main();
    if (!camera) {
        return kWithoutCamera;
    }
    const float onScreen = worldSize * static_cast<float>(Screen::Height()) /
                           std::max(2 * camera->orthographicSize, 0.0001f);
    // A size of 2 on a screen 1080 high, with an orthographic size of 5, covers 216 pixels. Times
    // 1.25 that is 270, which rounds to 8 steps of 32, or 256.
    return ToInt(Clamp(Round(onScreen * kSharpness / kStep) * kStep, kSmallest, kLargest));
}

bool HasDrifted(int pixels, int wanted) {
    // More than a quarter off: a film of 256 still serves at 320 but not at 352.
    return std::abs(wanted - pixels) * 4 > pixels;
}

}  // namespace TroopLens

TroopRoom::TroopRoom()
    : node_(Node::Create("~ZARN_Npc3DRoom")),
      camera_(TroopLens::AddCamera(node_)),
      cullOn_(HidesUnseen()),
      crowdN_(Crowd.Or(kNoCrowd)) {
    TroopLens::SharedLights();
    if (const Handle<Camera> main = Camera::Main()) {
        // The main camera must not see this layer, or the models backstage could show up in the
        // game's view.
        main->layers &= ~LayerBit(TroopLibrary::LAYER);
    }
}

TroopRoom::~TroopRoom() {
    FreeCell();
    if (node_) {
        // Its cell may be taken again in this very frame.
        node_->SetActive(false);
        node_->Destroy();
    }
}

bool TroopRoom::WorldMode() {
    return ZARN_World3D::IsUp() && MayEnterWorld();
}

void TroopRoom::GoBackstage(const TroopBody& body) {
    atlas_ = ZARN_Npc3DAtlas::Get();
    cell_ = atlas_ ? atlas_->Alloc() : -1;
    if (cell_ >= 0) {
        body.FixDetail();
        node_->SetPosition(ZARN_Npc3DAtlas::RoomPos(cell_));
    } else {
        // The places come round again after 400 rooms: number 3 stands 60 to the right of the
        // first, and number 400 on the first.
        const auto number = static_cast<float>(ownRoomsMade++ % kOwnRooms);
        node_->SetPosition(kFirstOwnRoom + kRight * number * kOwnRoomSpacing);
    }
}

void TroopRoom::GoWorld(TroopBody& body) {
    inWorld_ = true;
    FreeCell();
    camera_->target = nullptr;
    // The last Film may have hidden the body, and nothing would film it here to show it again.
    body.SetForcedOff(false);
    body.FixDetail();
    body.Model()->SetLayerOfTree(ZARN_Look::CHAR_LAYER);
}

void TroopRoom::ScaleInWorld(float size) const {
    node_->SetLocalScale(size / std::max(ZARN_World3D::WorldPerM(), 0.0001f));
}

void TroopRoom::PlaceWorld(Vec3 point) const {
    if (const std::optional<Vec3> ground = ZARN_World3D::To3D(point)) {
        node_->SetPosition(*ground);
    }
}

void TroopRoom::Film(TroopBody& body, const Demand& demand) {
    // Without a picture yet, even a figure off the screen is filmed, so that it has something to
    // show when it appears.
    const bool isCulled = cullOn_ && hasPicture_ && !demand.onScreen;
    if (cell_ < 0) {
        FilmAlone(demand, isCulled);
        return;
    }
    atlas_->Want(demand.pixels);
    body.SetForcedOff(isCulled);
    troopStats.SkippedN += isCulled ? 1 : 0;
    hasPicture_ = true;
}

TroopPicture TroopRoom::Picture() const {
    if (cell_ >= 0 && atlas_) {
        return {.texture = atlas_->RT(), .uv = atlas_->UV(cell_)};
    }
    return {.texture = camera_ ? camera_->target : nullptr};
}

void TroopRoom::FilmAlone(const Demand& demand, bool isCulled) {
    Ref<RenderTexture>& film = camera_->target;
    if (!film || TroopLens::HasDrifted(film->Width(), demand.pixels)) {
        film = std::make_shared<RenderTexture>(demand.pixels, demand.pixels, TroopLens::kFilm);
        // A new film is blank, so this forces a render below, even for a figure that is culled or
        // resting.
        hasPicture_ = false;
    }
    // The id spreads the figures over the frames.
    const InstanceId turn = Time::FrameCount() + node_.Id();
    const bool rests = demand.mayRest && demand.figures > crowdN_ && turn % 2 == 1;
    // A resting figure skips the odd turns and is drawn on the even ones. A culled one is drawn
    // only every sixth turn, such as 12 and 18. Multiples of six are even, so that exception never
    // wakes a resting figure on its odd turn.
    if (hasPicture_ && (isCulled || rests) && turn % kFramesBetweenIdlePictures != 0) {
        ++troopStats.SkippedN;
        return;
    }
    const ScopedTiming timing(troopStats.TkRender);
    camera_->Render();
    hasPicture_ = true;
    ++troopStats.RenderedN;
}

void TroopRoom::FreeCell() {
    if (atlas_) {
        // The cell is set to -1 before Free runs, so a second call, as when a room is destroyed
        // after GoWorld, cannot free a cell that another figure has taken since.
        atlas_->Free(std::exchange(cell_, -1));
    }
}

}  // namespace Orvessa::Keepwright
