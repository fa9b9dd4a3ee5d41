/*
 * Films each hero's model in a room far away from the rest of the scene and shows that film in the
 * 2D view. `HeroRoom` owns the node with the camera and holds a share in the one set of lights;
 * `FitFilm` gives the camera a texture that suits the size on screen. `HeroCard` puts this texture
 * on a quad at the host, with a shadow below it and, in some settings, a cast one made from the
 * same film. Room and card agree on where the feet are through the same lens.
 */
#include "heroes/figure/hero_room.hpp"

#include <array>
#include <utility>

#include "core/log.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/assets/primitives.hpp"
#include "engine/render/light.hpp"
#include "engine/scene/registry.hpp"
#include "figures/figure_view.hpp"
#include "heroes/figure/hero_models.hpp"
#include "services/quality/quality_jump.hpp"
#include "services/resources/res.hpp"
#include "sprites/temp_art.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

/// One set of lights for all rooms: a directional light reaches them all, so a set each would make
/// every hero brighter with each one that joins.
class HeroRoom::Lights {
public:
    static std::shared_ptr<Lights> SetupLights() {
        // The weak pointer keeps nothing alive: the set goes with the last room that holds it. A
        // set whose node has gone is replaced even while older rooms still hold it.
        static std::weak_ptr<Lights> shared;
        std::shared_ptr<Lights> lights = shared.lock();
        if (!lights || !lights->node_) {
            lights = std::make_shared<Lights>();
            shared = lights;
        }
        return lights;
    }

    Lights() : node_(Node::Create("~ZARN3D_Lights")) {
        // Options and quality are read once for each set, so a later change shows only when a new
        // set is made.
        const bool neutral = HeroSwitches::Dbg() == "neutral";
        const bool m2 = HeroSwitches::M2();
        Add("~ZARN3D_Key",
            {.color = neutral || m2 ? Color{1, 0.99f, 0.97f} : Color{1, 0.93f, 0.82f},
             .intensity = (m2 ? 0.9f : 0.95f) * HeroLightK(),
             .angles = {48, -40, 0},
             .shadowStrength = m2 ? 0.4f : 0.55f});
        const Color fill = m2 ? Color{0.86f, 0.88f, 0.92f} : Color{0.7f, 0.74f, 0.84f};
        Add("~ZARN3D_Fill",
            {.color = neutral ? kWhite : fill, .intensity = 0.26f, .angles = {20, 150, 0}});
        if (ZARN_QualityJump::On()) {
            Add("~ZARN3D_Rim", {.color = {1, 0.86f, 0.62f},
                                .intensity = 0.55f * HeroRimK(),
                                .angles = {28, 205, 0}});
        }
    }

    Lights(const Lights&) = delete;

    ~Lights() {
        if (node_) {
            // Switched off first, so that it gives no more light even if the node outlives this
            // call for a while.
            node_->SetActive(false);
            node_->Destroy();
        }
    }

private:
    void Add(std::string name, DirectionalLight look) const {
        // These lights reach the rooms' layer alone; `KeepOthersOut` takes that layer from the
        // other lights.
        look.layers = LayerBit(LAYER);
        AddDirectionalLight(std::move(name), node_, look);
    }

    Handle<Node> node_;
};

// ---- HeroRoom

namespace {

constexpr Vec3 kFirstRoom{20000, 20000, 0};
// Place 3 lies at x = 20150, and the last place, 199, at 29950.
constexpr float kRoomSpacing = 50;
/// The row starts again after so many, before a float grows too coarse for a blade.
constexpr int kRoomsInRow = 200;

constexpr FigureLens kLens{.side = HeroRoom::VIEW_M, .lookUp = 1.25f};

// Counts the rooms ever built and does not go down when one goes. It names a room and tells where
// the search for a place starts.
int rooms = 0;

/// The room that stands at each place of the row; empty once it has gone.
std::array<Handle<Node>, kRoomsInRow> row;

/// The next free place, or simply the next one while all are taken.
int NextPlace() {
    // After 201 rooms the search starts at place 1 and wraps round at the end of the row.
    const int next = rooms % kRoomsInRow;
    for (int tries = 0; tries < kRoomsInRow; ++tries) {
        if (const int place = (next + tries) % kRoomsInRow; !row[place]) {
            return place;
        }
    }
    return next;
}

Handle<Camera> AddCamera(Handle<Node> node) {
    const Handle<Camera> camera = kLens.AddCamera(node, HeroRoom::LAYER);
    camera->depth = -50;
    return camera;
}

AmbientLight AmbientOfRooms() {
    if (HeroSwitches::Dbg() == "neutral") {
        return {.sky = {0.37f, 0.37f, 0.37f},
                .equator = {0.27f, 0.27f, 0.27f},
                .ground = {0.17f, 0.17f, 0.17f}};
    }
    if (HeroSwitches::M2()) {
        return {.sky = {0.38f, 0.38f, 0.36f},
                .equator = {0.27f, 0.27f, 0.27f},
                .ground = {0.17f, 0.17f, 0.16f}};
    }
    return {.sky = {0.34f, 0.33f, 0.31f},
            .equator = {0.26f, 0.25f, 0.23f},
            .ground = {0.15f, 0.14f, 0.12f}};
}

/// The 3D world has an ambient light of its own.
void SetAmbientOnce() {
    static bool envSet = false;
    // The flag is set only when the light is applied, so while the 3D world is on, each new room
    // asks again.
    if (!envSet && !ZARN_World3D::On() && !ZARN_World3D::HomeOn()) {
        envSet = true;
        Ambient() = AmbientOfRooms();
    }
}

// This runs for each new room, so it also reaches lights that were added since the last one.
void KeepOthersOut() {
    constexpr LayerMask kRooms = LayerBit(HeroRoom::LAYER);
    for (const Handle<Light>& light : FindAll<Light>()) {
        // The prefix alone marks a light as one of the rooms', so a new light for them must have
        // it in its name.
        if (!light->GetNode()->Name().starts_with("~ZARN3D_")) {
            light->layers &= ~kRooms;
        }
    }
    if (const Handle<Camera> main = Camera::Main()) {
        main->layers &= ~kRooms;
    }
}

}  // namespace

// With one multiplier, a size of 2 on a screen 1080 high and an orthographic size of 5 covers 216
// pixels; times 1.5 that is 324, which rounds to 320, the nearest step of 32.
std::optional<int> HeroRoom::PixelsFor(float worldSize) {
    constexpr float kSharpness = 1.5f;
    constexpr float kStep = 32;
    constexpr int kSmallest = 128;
    constexpr int kLargest = 1536;
    const Handle<Camera> main = Camera::Main();
    if (!main) {
        return std::nullopt;
    }
    const int times = HeroSwitches::RTMUL();
    const float onScreen = worldSize * static_cast<float>(Screen::Height()) /
                           std::max(2 * main->orthographicSize, 0.0001f);
    const float wanted = Round(onScreen * kSharpness * static_cast<float>(times) / kStep) * kStep;
    // Only the upper limit grows with the multiplier, up to 6144 for 4.
    return Clamp(ToInt(wanted), kSmallest, kLargest * times);
}

HeroRoom::HeroRoom()
    : node_(Node::Create(fmt::format("~ZARN3D_Room{}", rooms))),
      camera_(AddCamera(Add("~ZARN3D_Cam"))),
      lights_(Lights::SetupLights()) {
    // Asked for before `rooms` goes up, so the first room stands at place 0.
    const int place = NextPlace();
    row[place] = node_;
    ++rooms;
    node_->SetPosition(kFirstRoom + kRight * kRoomSpacing * static_cast<float>(place));
    KeepOthersOut();
    SetAmbientOnce();
}

// The handles in `other` are emptied, or its destructor would destroy the node that this room now
// owns.
HeroRoom::HeroRoom(HeroRoom&& other) noexcept
    : node_(std::exchange(other.node_, {})),
      camera_(std::exchange(other.camera_, {})),
      lights_(std::move(other.lights_)) {}

// `row` needs no clearing, as its handle reads empty once the node has gone.
HeroRoom::~HeroRoom() {
    Destroy(node_);
}

Handle<Node> HeroRoom::Add(std::string name) const {
    const Handle<Node> node = Node::Create(std::move(name), node_);
    node->SetLayer(LAYER);
    return node;
}

Vec2 HeroRoom::Feet() {
    return kLens.Feet();
}

// Turning back by the pitch brings the point into the plane of the picture, where depth can be
// dropped. The result is in metres, and zero for a room without a node.
Vec2 HeroRoom::FromFeet(Vec3 roomPoint) const {
    return node_ ? Vec2(Euler(-FigureLens::kPitch, 0, 0) * (roomPoint - Ground())) : Vec2(0.0f);
}

void HeroRoom::FitFilm(float worldSize) const {
    constexpr int kWithoutCamera = 512;
    const Ref<RenderTexture> film = Film();
    // Without a main camera the film keeps its size, and a first film gets 512.
    const int side = PixelsFor(worldSize).value_or(film ? film->Width() : kWithoutCamera);
    // Within a fifth it stays, so that a zoom does not remake it in every frame.
    if (film && std::abs(side - film->Width()) * 5 <= film->Width()) {
        // A film of 320 stays for any side from 256 to 384, because 64 * 5 is exactly 320.
        return;
    }
    // The film may be another texture after this, so it has to be fetched again before it is
    // shown.
    camera_->target =
        std::make_shared<RenderTexture>(side, side, RenderTextureOptions{.samples = 4});
    // The native family's camera is switched on with its first film. In the older families it
    // stays as it was, and `FilmIfManual` does the filming while it is off.
    camera_->SetEnabled(camera_->Enabled() || HeroSwitches::NATIVE());
    Log::Info("[ZARN3D] RT {}x{}", side, side);
}

void HeroRoom::FilmIfManual() const {
    if (!camera_->Enabled()) {
        camera_->Render();
    }
}

// ---- HeroCard

namespace {

constexpr Color kShadowColor{0, 0, 0, 0.42f};

/// The picture, of side 1, laid on the ground with its feet at the origin.
const Ref<Mesh>& LyingQuad() {
    // Built once and shared by all cards, so it must not be altered for one hero.
    static const Ref<Mesh> mesh = [] {
        MeshData data = Primitives::Quad()->Data();
        for (Vec3& corner : data.positions) {
            // The quad's corners run from -0.5 to 0.5; adding a half makes that 0 to 1, the range
            // in which the feet are given.
            const Vec2 fromFeet = Vec2(corner) + 0.5f - HeroRoom::Feet();
            corner = {Vec2(fromFeet.x, 0) + FigureView::kLyingUp * fromFeet.y, 0};
        }
        return std::make_shared<Mesh>(std::move(data));
    }();
    return mesh;
}

Ref<Material> QuadMaterial(bool premultiplied) {
    // Each call makes a new material, because each card sets its own texture on it.
    return std::make_shared<Material>(
        premultiplied ? ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_RTPremul") : nullptr);
}

}  // namespace

HeroCard::HeroCard(Handle<Node> host, float M, bool premultiplied)
    : host_(host),
      worldPerMetre_(M),
      castsShadow_((ZARN_QualityJump::On() || ZARN_W3DShadow::Flag()) &&
                   !FigureView::MobileNoCast()),
      quad_(Node::Create("~ZARN3D_Quad", host)
                ->Add<MeshRenderer>(Primitives::Quad(), QuadMaterial(premultiplied))),
      shadow_(
          Node::Create("~ZARN3D_Shadow", host)->Add<SpriteRenderer>(FigureView::ShadowSprite())) {
    shadow_->color = kShadowColor;
    // Until it has a picture it would be a white square.
    quad_->forcedOff = true;
    shadow_->forcedOff = true;
}

// After `HandOver` the handles of quad and shadow are empty, so those two stay with the corpse and
// only the cast shadow is destroyed.
HeroCard::~HeroCard() {
    for (const Handle<Node> part : {Handle<Node>(quad_), {shadow_}, {castR_}}) {
        Destroy(part);
    }
}

void HeroCard::SetQuadTint(Color tint) const {
    if (quad_) {
        quad_->GetMaterial()->SetMainColor(tint);
    }
}

void HeroCard::Lunge(bool mayLunge, float dt) {
    constexpr float kLongestLunge = 3;
    constexpr float kLungeSpeed = 10;  // world units a second
    // The age counts while a target is set. After three seconds the target is dropped, so that a
    // lunge nobody ends cannot keep the picture away from its unit.
    lungeAge_ = LengthSquared(VisLunge) > 1e-6f ? lungeAge_ + dt : 0;
    if (lungeAge_ > kLongestLunge) {
        VisLunge = Vec3(0.0f);
        lungeAge_ = 0;
    }
    // Out and back go at the same speed, 2 units in 0.2 seconds. Without `mayLunge` the picture
    // glides home although the target stays set.
    lungeVis_ = MoveTowards(lungeVis_, mayLunge ? VisLunge : Vec3(0.0f), kLungeSpeed * dt);
}

void HeroCard::Place(const Ref<RenderTexture>& film, Handle<ZARN_DirSprite> driver) {
    constexpr float kShadowMetres = 0.95f;
    quad_->forcedOff = false;
    quad_->GetMaterial()->SetMainTexture(film);
    quad_->GetNode()->SetLocalScale(ScaleUnder(host_, Side()));
    // The quad is centred on its node, so it is shifted until the feet in the picture meet
    // `Feet()`. If they were at (0.5, 0.25) with a side of 2, it would move up by 0.5.
    quad_->GetNode()->SetPosition(Feet() + Vec3((0.5f - HeroRoom::Feet()) * Side(), 0));
    if (const Handle<SpriteRenderer> sprite = driver ? driver->Renderer() : nullptr) {
        quad_->sortingLayer = sprite->sortingLayer;
        quad_->sortingOrder = sprite->sortingOrder;
    } else {
        // Without a sprite to copy from, the order comes from the host's height in the view.
        quad_->sortingOrder =
            ZARN_TempArt::Order(host_->Position().y, driver ? driver->orderBias : 0);
    }

    shadow_->forcedOff = false;
    shadow_->sortingLayer = QuadLayer();
    shadow_->sortingOrder = QuadOrder() - 1;
    // Dividing by the sprite's width makes the shadow 0.95 m wide, whatever the size of its art.
    shadow_->GetNode()->SetLocalScale(
        ScaleUnder(host_, worldPerMetre_ * kShadowMetres / FigureView::ShadowSprite()->Size().x));
    if (castsShadow_) {
        CastShadow(film);
    }
}

// The corpse gets the quad with the last film on it. `Place` must not be called afterwards, since
// it uses both emptied handles without a test.
void HeroCard::HandOver(Handle<Node> corpse) {
    std::exchange(quad_, {})->GetNode()->SetParent(corpse, Keep::WorldPose);
    std::exchange(shadow_, {})->GetNode()->SetParent(corpse, Keep::WorldPose);
    if (castR_) {
        castR_->SetEnabled(false);
    }
}

void HeroCard::CastShadow(const Ref<RenderTexture>& film) {
    constexpr Color kCastColor{0.05f, 0.04f, 0.06f, 0.42f};
    // Made at the first use, so a card that casts no shadow never gets this node.
    if (!castR_) {
        castR_ = Node::Create("~ZARN3D_Cast", host_)
                     ->Add<MeshRenderer>(LyingQuad(), QuadMaterial(/*premultiplied=*/false));
        castR_->color = kCastColor;
    }
    castR_->GetMaterial()->SetMainTexture(film);
    castR_->GetNode()->SetLocalScale(ScaleUnder(host_, Side()));
    // The mesh has the lying direction in its corners already, so a turn of the host must not be
    // added.
    castR_->GetNode()->SetRotation(Quat());
    castR_->sortingLayer = QuadLayer();
    castR_->sortingOrder = QuadOrder() - 1;
}

}  // namespace Orvessa::Keepwright
