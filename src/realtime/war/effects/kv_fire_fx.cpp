/*
 * Shows the fire, blasts, magic, comets and water of a war, mostly by handing particle settings to
 * AddWarEmitter. The materials are built once, on first use, and the blast's sheet decides whether
 * particles appear at all. Blast layers several short effects and two fading marks on one scaled
 * spot, while Comet adds a component that turns its sprites each frame. Wading works differently:
 * WadeInit makes two shared emitters that give off nothing by themselves, and Wade feeds them, so
 * it does nothing until WadeInit has succeeded.
 */
#include "realtime/war/effects/kv_fire_fx.hpp"

#include "effects/shots/effect_sheet.hpp"
#include "effects/shots/proj_fx.hpp"
#include "engine/math/directions.hpp"
#include "engine/math/random_points.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/scene/time.hpp"
#include "realtime/war/effects/painted_textures.hpp"
#include "services/resources/res.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

using namespace WarParticles;

namespace {

/// What the fire and water of a war are drawn with.
struct FireMaterials {
    /// Made once, with whatever is there then.
    static const FireMaterials& Get();
    /// The blast's sheet was found: without it, no particles are shown.
    bool Ready() const { return blastM != nullptr; }

    Ref<Material> blastM;
    // Can be null even when Ready is true, so test it before use: Blast then leaves out the ground
    // fire, and Fireball falls back on softAdd.
    Ref<Material> burnM;
    Ref<Material> softAlpha;
    Ref<Material> softAdd;
    Ref<Material> scorchM;
    // Crater uses this without asking Ready, since its texture does not come from a sheet.
    Ref<Material> craterM;
    Ref<Material> ringM;
};

constexpr bool kAdditive = true;
constexpr bool kBlended = false;

// A missing sheet gives null instead of a material without a picture; Ready and the tests of burnM
// rely on that.
Ref<Material> SheetMaterial(const char* name, const char* path) {
    const Ref<Texture> sheet = ZARN_Res::Load<Texture>(path);
    return sheet ? EffectMaterial(name, sheet, kBlended) : nullptr;
}

FireMaterials Make() {
    // One texture serves both soft materials, which differ only in how they blend.
    const Ref<Texture> dot = WarTextures::Radial(64, 2.2f);
    const Ref<Texture> soot = WarTextures::Radial(128, 1.4f, {0.05f, 0.04f, 0.03f});
    return {.blastM = SheetMaterial("KV_BLAST", "ZARN_FIRESIM/FIRE_BLAST_6x6"),
            .burnM = SheetMaterial("KV_BURN", "ZARN_FIRESIM/FIRE_BURN_6x6"),
            .softAlpha = EffectMaterial("KV_SOFT", dot, kBlended),
            .softAdd = EffectMaterial("KV_SOFTADD", dot, kAdditive),
            .scorchM = EffectMaterial("KV_SCORCH", soot, kBlended),
            .craterM = EffectMaterial("KV_CRATER", WarTextures::CraterTex(), kBlended),
            .ringM = EffectMaterial("KV_RIPPLE", WarTextures::RippleTex(), kBlended)};
}

const FireMaterials& FireMaterials::Get() {
    // Never deleted, so references stay good until the program ends. The first call settles which
    // sheets exist; one that is missing then stays null.
    static const auto& materials = *new FireMaterials(Make());
    return materials;
}

}  // namespace

Ref<Material> ZARN_KvFireFx::BurnMat() {
    return FireMaterials::Get().burnM;
}

// ---- Blasts

namespace {

constexpr int kSheetSide = ZARN_KvFireFx::kSheetSide;
/// All its pictures in one life.
const ParticleSheet kWholeSheet{.columns = kSheetSide, .rows = kSheetSide, .cycles = 1};

void Flash(const WarSpot& spot) {
    // The sheet begins with a spark and ends in smoke: only its ball of fire is shown.
    constexpr float kFirst = 7;
    constexpr float kLast = 21;
    // One particle plays part of the sheet in its life. The cycles are (21 - 7) / 36, about 0.39
    // of the sheet, so from cell 7 it moves on by 14 pictures. The bounds are floats because whole
    // numbers would divide to 0.
    AddWarEmitter(
        spot.parent, spot.Raised(2.6f), FireMaterials::Get().blastM,
        {.duration = 1.6f,
         .capacity = 2,
         .emission = {.bursts = {{0, 1}}},
         .start = {.life = 1.1f, .size = 8.5f * spot.unit, .color = Color{1, 0.86f, 0.68f}},
         .overLife = {.color = FadeOut(0.85f, 0.65f),
                      .size = Curve::Eased({{0, 0.5f}, {0.14f, 1}, {1, 1.04f}})},
         .sheet = {.columns = kSheetSide,
                   .rows = kSheetSide,
                   .firstCell = kFirst,
                   .cycles = (kLast - kFirst) / (kSheetSide * kSheetSide)}},
        3);
}

// All 34 sparks leave at once, within the capacity of 40, and gravity bends them back down.
void Embers(const WarSpot& spot) {
    AddWarEmitter(spot.parent, spot.Raised(0.6f), FireMaterials::Get().softAdd,
                  {.duration = 1.2f,
                   .capacity = 40,
                   .emission = {.bursts = {{0, 34}}},
                   .shape = Fountain(0.5f * spot.unit),
                   .start = {.life = {0.6f, 1.3f},
                             .speed = spot.Lengths(4, 9),
                             .size = spot.Lengths(0.18f, 0.4f),
                             .color = {{1, 0.6f, 0.2f}, {1, 0.85f, 0.4f}}},
                   .motion = {.gravity = 0.9f}},
                  3);
}

// The two bursts wait 0.15 and 0.5 seconds, so the smoke follows the flash instead of covering its
// start. Gravity is negative to make it rise, and each puff grows from 0.6 to 1.7 of its size as
// it fades.
void BlastSmoke(const WarSpot& spot) {
    AddWarEmitter(spot.parent, spot.Raised(2.2f), FireMaterials::Get().softAlpha,
                  {.duration = 3.5f,
                   .capacity = 40,
                   .emission = {.bursts = {{0.15f, 6}, {0.5f, 5}}},
                   .shape = Ball(0.8f * spot.unit),
                   .start = {.life = {2.5f, 4},
                             .speed = spot.Lengths(0.8f, 1.8f),
                             .size = spot.Lengths(1.4f, 2.4f),
                             .color = {{0.42f, 0.38f, 0.33f, 0.38f}, {0.6f, 0.54f, 0.46f, 0.3f}}},
                   .motion = {.gravity = -0.12f},
                   .overLife = {.color = FadeOut(0.8f), .size = Curve::Linear(0.6f, 1.7f)}},
                  8);
}

void GroundFire(const WarSpot& spot) {
    AddWarEmitter(spot.parent, spot.Raised(0.5f), FireMaterials::Get().burnM,
                  {.duration = 5,
                   .capacity = 12,
                   .emission = {.perSecond = 6},
                   .shape = LevelRing(1.4f * spot.unit),
                   .start = {.life = {0.8f, 1.2f}, .size = spot.Lengths(1.2f, 2)},
                   .sheet = kWholeSheet},
                  7);
}

}  // namespace

void ZARN_KvFireFx::Fireball(Handle<Node> rock, float unit) {
    const FireMaterials& materials = FireMaterials::Get();
    if (!materials.Ready() || !rock) {
        return;
    }
    const WarSpot spot{rock, rock->Position(), unit};
    // The soft dot is a single picture, so without the burning sheet the particles also need a
    // plain ParticleSheet; cutting the dot into 36 cells would show only fragments of it.
    const bool hasSheet = materials.burnM != nullptr;
    // At 26 a second and 0.35 seconds of life, about 9 flames are alive at once. The random
    // rotation hides that they all play the same pictures.
    AddWarEmitter(rock, spot.at, hasSheet ? materials.burnM : materials.softAdd,
                  {.loops = true,
                   .capacity = 30,
                   .emission = {.perSecond = 26},
                   .start = {.life = 0.35f, .size = spot.Lengths(0.9f, 1.3f), .rotation = {0, 360}},
                   .sheet = hasSheet ? kWholeSheet : ParticleSheet{}},
                  std::nullopt);
    // The smoke lives up to 1.1 seconds, longer than the flames, so about 44 puffs at most are
    // alive, well within the capacity.
    AddWarEmitter(rock, spot.at, materials.softAlpha,
                  {.loops = true,
                   .capacity = 120,
                   .emission = {.perSecond = 40},
                   .start = {.life = {0.6f, 1.1f},
                             .size = spot.Lengths(0.5f, 0.9f),
                             .color = {{0.25f, 0.22f, 0.2f, 0.55f}, {0.4f, 0.36f, 0.32f, 0.45f}}},
                   .overLife = {.color = FadeOut(0.9f), .size = Curve::Linear(0.7f, 2.4f)}},
                  std::nullopt);
}

void ZARN_KvFireFx::Blast(const WarSpot& place, float scale) {
    const FireMaterials& materials = FireMaterials::Get();
    if (!materials.Ready()) {
        return;
    }
    // The scale is applied once, here. Everything below takes the scaled spot, Crater included,
    // which does not scale again.
    const WarSpot spot = place.Scaled(scale);
    Flash(spot);
    Embers(spot);
    BlastSmoke(spot);
    if (materials.burnM) {
        GroundFire(spot);
    }
    Crater(spot);
    // Lies at 0.06, under the crater's 0.1, so that the smaller crater shows on top. It also goes
    // first, after 14 against 40.
    AddFadingMark(spot, {.material = materials.scorchM,
                         .side = 6 * spot.unit,
                         .above = 0.06f,
                         .life = 14,
                         .alpha = 0.85f});
}

// The mark is laid before Ready is asked, so a hole shows even without the blast's sheet; only the
// flying earth depends on it.
void ZARN_KvFireFx::Crater(const WarSpot& spot) {
    const FireMaterials& materials = FireMaterials::Get();
    AddFadingMark(spot, {.material = materials.craterM,
                         .side = 3.6f * spot.unit,
                         .above = 0.1f,
                         .life = 40,
                         .alpha = 0.85f});
    if (!materials.Ready()) {
        return;
    }
    // Gravity of 1.6 against the embers' 0.9 brings the earth down sooner than the sparks.
    AddWarEmitter(spot.parent, spot.Raised(0.4f), materials.softAlpha,
                  {.duration = 1.5f,
                   .capacity = 30,
                   .emission = {.bursts = {{0, 22}}},
                   .shape = Fountain(0.6f * spot.unit),
                   .start = {.life = {0.7f, 1.2f},
                             .speed = spot.Lengths(3, 7),
                             .size = spot.Lengths(0.25f, 0.55f),
                             .color = {{0.28f, 0.21f, 0.14f}, {0.42f, 0.33f, 0.22f}}},
                   .motion = {.gravity = 1.6f}},
                  2.5f);
}

// Healing changes the colour and turns gravity round: its sparks rise at -0.4, while those of a
// harmful hit sink at 0.3. Both kinds share the rest.
void ZARN_KvFireFx::MagicHit(const WarSpot& spot, bool heal) {
    const FireMaterials& materials = FireMaterials::Get();
    if (!materials.Ready()) {
        return;
    }
    const Color color = heal ? Color{0.45f, 1, 0.6f} : Color{0.95f, 0.55f, 1};
    AddWarEmitter(spot.parent, spot.Raised(0.8f), materials.softAdd,
                  {.duration = 0.5f,
                   .capacity = 20,
                   .emission = {.bursts = {{0, 14}}},
                   .shape = Ball(0.4f * spot.unit),
                   .start = {.life = {0.3f, 0.6f},
                             .speed = spot.Lengths(1.5f, 4),
                             .size = spot.Lengths(0.25f, 0.5f),
                             .color = color},
                   .motion = {.gravity = heal ? -0.4f : 0.3f}},
                  1.5f);
    // A single glow 2.4 metres wide behind the burst. Its 0.3 seconds match the shortest spark, so
    // the sparks outlast it.
    AddWarEmitter(
        spot.parent, spot.Raised(0.8f), materials.softAdd,
        {.duration = 0.4f,
         .capacity = 2,
         .emission = {.bursts = {{0, 1}}},
         .start = {.life = 0.3f, .size = 2.4f * spot.unit, .color = color.WithAlpha(0.8f)}},
        1);
}

// ---- Comets

namespace {

/// The glowing head of a shot, and its trail.
struct CometLook {
    // Empty for a shot that is only a glow; size is then not read.
    std::optional<Color> head;
    Color glow;
    float size = 0;      ///< of the head, in metres
    float glowSize = 0;  ///< in metres
    // Multiplies the unit for the trail alone, not for head or glow.
    float trailSize = 1;
    // With lives of up to 0.6 seconds and a capacity of 60, the trail has room for rates up to
    // 100.
    float trailRate = 24;  ///< particles a second
};

// The values fill the fields in the order of their declaration, so a reordered struct needs these
// lists changed too. Those left out keep their defaults: only a stone has a trail of double size
// at 40 a second.
CometLook LookOf(CometKind kind) {
    switch (kind) {
        case CometKind::Stone:
            return {kWhite, {1, 0.55f, 0.2f}, 2.4f, 2.16f, 2, 40};
        case CometKind::Magic:
            return {Color{1, 0.55f, 1}, {0.85f, 0.4f, 1}, 1.3f, 1.17f};
        case CometKind::Healing:
            break;
    }
    return {std::nullopt, {0.4f, 1, 0.6f}, 1, 1.1f};
}

/// A sprite that is so many world units wide, whatever the parent's scale.
Handle<SpriteRenderer> Spr(Handle<Node> parent, const char* name, const Ref<Sprite>& sprite,
                           float width, Color color) {
    constexpr float kLeast = 0.0001f;
    const Handle<Node> node = Node::Create(name, parent);
    node->SetLayer(parent->Layer());
    const auto renderer = node->Add<SpriteRenderer>();
    renderer->sprite = sprite;
    renderer->SetMaterial(ZARN_ProjFx::AddMat());
    renderer->color = color;
    // Undoes the sprite's own width and the parent's scale: for 1.3 units with a sprite 0.5 wide
    // under a parent scaled by 2, the local scale is 1.3. One factor serves both axes, which keeps
    // the picture's proportions.
    const float scale = width / std::max(sprite->Size().x, kLeast) /
                        std::max(std::abs(parent->WorldScale().x), kLeast);
    node->SetLocalScale({scale, scale, 1});
    return renderer;
}

/// Turns head and glow to the camera, and the head along its flight.
class KvComet final : public Component {
public:
    KvComet(Handle<SpriteRenderer> head, Handle<SpriteRenderer> glow) : head_(head), glow_(glow) {}

private:
    void LateUpdate() override {
        const Handle<Camera> camera = ZARN_World3D::Cam3();
        // Without a camera last_ is left alone too, so the next step measured spans the whole gap.
        if (!camera) {
            return;
        }
        constexpr float kStill = 1e-10f;
        const Quat facing = camera->GetNode()->Rotation();
        const Vec3 at = GetNode()->Position();
        // Rotating by the inverse of the camera's facing gives the movement as the viewer sees it.
        // The first call compares the position with itself and gets zero.
        const Vec3 seen = glm::inverse(facing) * (at - last_.value_or(at));
        last_ = at;
        // A step shorter than about 0.00001 units has no usable direction, so a shot that stands
        // still gets a roll of 0, not its last one.
        const float roll = LengthSquared(seen) > kStill ? DegreesOf(seen) : 0.0f;
        if (head_) {
            // Roll, then facing: the other order would swing the flat sprite out of the plane that
            // faces the viewer. The glow needs no roll.
            head_->GetNode()->SetRotation(facing * Euler(0, 0, roll));
        }
        if (glow_) {
            glow_->GetNode()->SetRotation(facing);
        }
    }

    Handle<SpriteRenderer> head_;
    Handle<SpriteRenderer> glow_;
    // Empty until the first call that finds a camera.
    std::optional<Vec3> last_;
};

// Disables and does not destroy, and passes over sprites and particle systems so that head, glow
// and trail survive. Parts that are inactive now are disabled as well.
void HideModel(Handle<Node> shot) {
    for (const Handle<Renderer>& renderer : shot->GetAllInTree<Renderer>(Inactive::Include)) {
        if (!renderer.As<SpriteRenderer>() && !renderer.As<ParticleSystem>()) {
            renderer->SetEnabled(false);
        }
    }
}

}  // namespace

void ZARN_KvFireFx::Comet(Handle<Node> shot, float unit, CometKind kind) {
    constexpr int kHeadTile = 4;
    constexpr int kGlowTile = 5;
    const Ref<Sprite> head = ZARN_ProjFx::Tile(kHeadTile);
    // Checked before anything is added or hidden, so a shot whose pictures are missing still flies
    // with its own model.
    if (!head || !ZARN_ProjFx::AddMat()) {
        return;
    }
    const CometLook look = LookOf(kind);
    const Color glowColor = look.glow.WithAlpha(0.8f);
    // A look without a head passes an empty handle, which LateUpdate skips.
    shot->Add<KvComet>(
        look.head ? Spr(shot, "kvHead", head, look.size * unit, *look.head)
                  : Handle<SpriteRenderer>(),
        Spr(shot, "kvGlow", ZARN_ProjFx::Tile(kGlowTile), look.glowSize * unit, glowColor));
    // Only the trail needs the war's materials. Without them the head and glow still show, and the
    // model is still hidden.
    if (FireMaterials::Get().Ready()) {
        const WarSpot spot{shot, shot->Position(), unit * look.trailSize};
        AddWarEmitter(shot, spot.at, FireMaterials::Get().softAdd,
                      {.loops = true,
                       .capacity = 60,
                       .emission = {.perSecond = look.trailRate},
                       .start = {.life = {0.3f, 0.6f},
                                 .size = spot.Lengths(0.15f, 0.3f),
                                 .color = glowColor}},
                      std::nullopt);
    }
    HideModel(shot);
}

// ---- Water

namespace {

/// Shared by all who wade, however many there are.
Handle<ParticleSystem> wadeDrop;
// Set by WadeInit right after wadeDrop; Wade needs both.
Handle<ParticleSystem> wadeRing;

/// A ring that spreads on the water, fast at first, and fades.
class KvRipple final : public Component {
public:
    explicit KvRipple(float maxWidth) : maxWidth_(maxWidth) {}

private:
    // Sets the starting size and opacity at once; otherwise the ring could be seen at the full
    // width that its mark was made with.
    void OnCreated() override { Show(); }

    void Update() override {
        constexpr float kSeconds = 1.6f;
        share_ += Time::Delta() / kSeconds;
        Show();
        if (share_ >= 1) {
            GetNode()->Destroy();
        }
    }

    // Opacity falls evenly while the width slows down. Halfway through, left is 0.5, so the width
    // is 0.15 + 0.85 * 0.75, about 79% of the full one, at half opacity. The clamp covers the last
    // frame, in which share_ can pass 1.
    void Show() {
        const float left = Clamp01(1 - share_);
        const float width = maxWidth_ * (0.15f + 0.85f * (1 - left * left));
        GetNode()->SetLocalScale({width, width, 1});
        GetNode()->Get<Renderer>()->color = kWhite.WithAlpha(left);
    }

    float maxWidth_;  ///< as a local scale
    float share_ = 0;
};

// The scale counts twice: it enlarges the spot's unit, and it adds drops. A scale of 1 gives 46
// drops and one of 0.5 gives 31, as the fixed 16 keeps small splashes from thinning out too much.
void Spray(const WarSpot& spot, float scale) {
    const WarSpot water = spot.Scaled(scale);
    AddWarEmitter(water.parent, water.at, FireMaterials::Get().softAlpha,
                  {.duration = 1.4f,
                   .capacity = 60,
                   .emission = {.bursts = {{0, RoundToInt(30 * scale + 16)}}},
                   .shape = {.kind = ShapeKind::Cone,
                             .radius = 0.4f * water.unit,
                             .angle = 18,
                             .rotation = kShapeUpward},
                   .start = {.life = {0.6f, 1.2f},
                             .speed = water.Lengths(4, 9),
                             .size = water.Lengths(0.35f, 0.8f),
                             .color = {{0.85f, 0.93f, 1, 0.85f}, {1, 1, 1, 0.95f}}},
                   .motion = {.gravity = 1.4f}},
                  3);
}

// A single burst of 9 puffs just after the impact. Negative gravity lifts them while they grow to
// three times their first size, from 0.6 to 1.8, and fade.
void Steam(const WarSpot& spot) {
    AddWarEmitter(spot.parent, spot.Raised(0.5f), FireMaterials::Get().softAlpha,
                  {.duration = 2.5f,
                   .capacity = 20,
                   .emission = {.bursts = {{0.05f, 9}}},
                   .shape = Ball(0.8f * spot.unit),
                   .start = {.life = {1.6f, 2.6f},
                             .speed = spot.Lengths(0.6f, 1.4f),
                             .size = spot.Lengths(1.6f, 2.6f),
                             .color = {{0.92f, 0.94f, 0.96f, 0.55f}, {1, 1, 1, 0.45f}}},
                   .motion = {.gravity = -0.15f},
                   .overLife = {.color = FadeOut(0.9f), .size = Curve::Linear(0.6f, 1.8f)}},
                  4);
}

}  // namespace

void ZARN_KvFireFx::WadeInit(Handle<Node> parent, float unit) {
    const FireMaterials& materials = FireMaterials::Get();
    // A live wadeDrop makes further calls harmless to the shared emitters, which would otherwise
    // be replaced while in use.
    if (wadeDrop || !materials.Ready() || !parent) {
        return;
    }
    const bool small = Platform().IsMobile();
    // Has no emission of its own, so drops appear only through Emit. The capacity is shared by all
    // who wade, and halved on mobile.
    wadeDrop = AddWarEmitter(parent, parent->Position(), materials.softAlpha,
                             {.capacity = small ? 70 : 140, .motion = {.gravity = 1.2f * unit}},
                             std::nullopt);
    // The flat form lays the rings on the water. Each grows from 0.3 of the size given to Emit up
    // to all of it.
    wadeRing = AddWarEmitter(parent, parent->Position(), materials.ringM,
                             {.capacity = small ? 20 : 40,
                              .overLife = {.color = FadeOut(0.75f), .size = Curve::Linear(0.3f, 1)},
                              .look = {.form = ParticleForm::Flat}},
                             std::nullopt);
}

void ZARN_KvFireFx::Wade(Vec3 at, float unit, float size, int drops) {
    if (!wadeDrop || !wadeRing) {
        return;
    }
    Random& random = Random::Shared();
    // Turns metres for a man into world units for this wader; all lengths and speeds of the drops
    // are multiplied by it.
    const float scale = size * unit;
    for (int i = 0; i < drops; ++i) {
        // The same offset sets both place and sideways speed, so a drop that starts left of the
        // middle flies further left and the drops spread outwards.
        const Vec2 out = RandomInDisc();
        const float upward = random.Range(1.8f, 3.4f);
        const float width = random.Range(0.14f, 0.3f);
        wadeDrop->Emit({.position = at + Vec3(0.35f * out.x, 0.035f, 0.35f * out.y) * scale,
                        .velocity = Vec3(1.3f * out.x, upward, 1.3f * out.y) * scale,
                        .life = random.Range(0.3f, 0.55f),
                        .size = width * scale,
                        .color = Color{0.9f, 0.96f, 1, 0.9f}});
    }
    // One ring for each call, even when drops is 0. Its height uses the unit alone, so it lies
    // equally close to the water for every size of wader.
    wadeRing->Emit({.position = at + kUp * (0.03f * unit),
                    .velocity = Vec3(0),
                    .life = 0.7f,
                    .size = 1.9f * scale,
                    .color = Color{0.95f, 0.98f, 1}});
}

void ZARN_KvFireFx::Splash(const WarSpot& spot, float scale, bool steam) {
    constexpr float kRippleMetres = 7.0f;
    if (!FireMaterials::Get().Ready()) {
        return;
    }
    Spray(spot, scale);
    const auto ripple =
        AddGroundMark(spot.parent, spot.Raised(0.05f), kRippleMetres * scale * spot.unit,
                      /*turn=*/0, FireMaterials::Get().ringM);
    // The mark's local scale is read before the component exists and becomes the ring's full
    // width, because OnCreated shrinks it to 0.15 at once. At scale 1 the ring grows from 1.05 to
    // 7 metres, then destroys its own node.
    ripple->GetNode()->Add<KvRipple>(ripple->GetNode()->LocalScale().x);
    if (steam) {
        Steam(spot);
    }
}

}  // namespace Orvessa::Keepwright
