/*
 * Builds and moves the visible body of each villager from the state in its Civ, which it only
 * reads. CivFigure makes the node, the model and the shadow once; its Show then places the figure,
 * picks a tier by where it stands in the picture, and spends work on pose, reach and particles
 * accordingly. CivPoser chooses one clip and computes its time from the Civ instead of adding up
 * frames, so skipped poses lose nothing. Loads, meals and tools follow the state at the end of
 * Show, and the particle systems for dust and sweat are shared by the whole crowd.
 */
#include "home/villagers/civ_figure.hpp"

#include <utility>

#include "core/lookup.hpp"
#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/math/directions.hpp"
#include "engine/math/vectors.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/lod_group.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/troop_body.hpp"
#include "heroes/blade/foot_ik.hpp"
#include "home/weather/weather_life.hpp"
#include "services/resources/res.hpp"
#include "sprites/look.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

// ---- CivPoser

namespace {

/// Someone with a barrow has both hands on it; other loads ride on the shoulders.
Ref<AnimationClip> CarryClip(const Civ& civ) {
    const Ref<AnimationClip> pushing = civ.Is("WORKER") ? civ.body->Knows("PUSH") : nullptr;
    return pushing ? pushing : civ.body->clips[C_CARRY];
}

// Movement comes before everything else, and flight before a load: someone who flees with a sack
// runs. On the spot, work and pastimes share the slot C_WORK, and otherwise the Civ's own `act`
// decides.
CivClip Wanted(const Civ& civ, bool isMoving) {
    if (isMoving) {
        if (civ.st == St::FLEE) {
            return C_RUN;
        }
        return civ.carrying ? C_CARRY : C_WALK;
    }
    // A smith also looks at his work, as the forge's round has it.
    const bool works = civ.st == St::WORK && !civ.Is("BLACKSMITH");
    return works || civ.lifeMode != LifeMode::None ? C_WORK : civ.act;
}

}  // namespace

// The model must have its final scale by now, because it is read once here and stretches the
// strides in TimeOf.
CivPoser::CivPoser(const Civ& civ, Handle<Node> model)
    : mixer_(std::make_shared<BlendMixer>(NCLIP)),
      graph_(model, mixer_),
      modelScale_(model->LocalScale().x) {
    for (int slot = 0; slot < NCLIP; ++slot) {
        cp[slot] = mixer_->ConnectClip(slot, civ.body->clips[slot]);
    }
    // Replaces what the loop has just put in this slot, since a worker may have a clip for
    // pushing.
    cp[C_CARRY] = mixer_->ConnectClip(C_CARRY, CarryClip(civ));
}

void CivPoser::Pose(const Civ& civ, bool isMoving) {
    if (!graph_.IsValid()) {
        return;
    }
    // The work clip may change during a life, through Civ::SwapWork. It is connected again only
    // when it differs, not at each pose.
    if (civ.workClip && (!cp[C_WORK] || cp[C_WORK]->Clip() != civ.workClip)) {
        cp[C_WORK] = mixer_->ConnectClip(C_WORK, civ.workClip);
    }
    if (const std::optional<CivClip> slot = Shown(Wanted(civ, isMoving), isMoving)) {
        mixer_->Solo(*slot);
        cp[*slot]->time = TimeOf(*slot, civ);
        graph_.Evaluate();
    }
}

// Falls back from the wanted clip to plain walking or standing, and at last to idling. Someone who
// carries a load but has no clip for it therefore walks. With none of them the body keeps the pose
// it has.
std::optional<CivClip> CivPoser::Shown(CivClip wanted, bool isMoving) const {
    for (const CivClip slot : {wanted, isMoving ? C_WALK : C_IDLE, C_IDLE}) {
        if (cp[slot]) {
            return slot;
        }
    }
    return std::nullopt;
}

// Steps follow the distance walked and not the clock, so the feet keep to the ground at any speed.
// With a scaled stride of 1.5 and a `walkDist` of 3.75, 2.5 cycles are done and the clip stands at
// half its length.
float CivPoser::TimeOf(CivClip slot, const Civ& civ) const {
    const float length = std::max(cp[slot]->Clip()->length, 0.1f);
    const auto cycles = [&](float stride) {
        return length * Repeat(civ.walkDist / std::max(stride * modelScale_, 0.2f), 1);
    };
    switch (slot) {
        case C_WALK:
            return cycles(civ.body->strideWalk);
        case C_CARRY:
            return cycles(civ.body->strideCarry);
        case C_RUN:
            return cycles(civ.body->strideRun);
        case C_PICK:
        case C_DROP:
            // Picking up and putting down run once, stretched over the whole action, and hold
            // their last frame if it overruns.
            return length * Clamp01(civ.t / std::max(civ.dur, 0.1f));
        default:
            break;
    }
    // A crowd must not move as one, but a pastime starts at its beginning.
    const float ahead = civ.lifeMode == LifeMode::None ? 0.37f * static_cast<float>(civ.id) : 0;
    const float pace = slot == C_WORK ? 1 : 0.9f;
    // For example, id 3 idling at `actT` 10 in a clip of 4 seconds: 9 + 1.11 = 10.11, which wraps
    // to 2.11.
    return Repeat(pace * civ.actT + ahead, length);
}

// ---- MealProps

namespace {

/// By the name of the model's material.
Color TintOf(const Ref<Material>& material) {
    constexpr std::pair<std::string_view, Color> kTints[] = {{"RICE", {0.96f, 0.95f, 0.90f}},
                                                             {"BOWL", {0.42f, 0.26f, 0.15f}},
                                                             {"STICK", {0.70f, 0.58f, 0.36f}}};
    constexpr Color kWood{0.58f, 0.45f, 0.27f};
    for (const auto& [word, tint] : kTints) {
        if (material && Strings::Contains(material->Name(), word)) {
            return tint;
        }
    }
    return kWood;
}

/// As large as that along its longest side.
Handle<Node> LifeProp(const std::string& name, Handle<Node> parent, float metres) {
    const Handle<Node> prop = LifeModel(name, parent);
    if (!prop) {
        return {};
    }
    prop->SetName("~LIFE_" + name);
    for (const Handle<Renderer>& renderer : prop->GetAllInTree<Renderer>(Inactive::Include)) {
        for (Ref<Material>& material : renderer->materials) {
            material = PropMaterial(TintOf(material));
        }
    }
    // The size counts the parent's scale, so that `metres` holds in the world. A model 0.5 long
    // under a parent of scale 2 would be 1 metre long, and a local scale of 0.3 makes it 0.3. The
    // tiny last value prevents a division by zero when there are no bounds.
    const Vec3 size = LocalBounds(prop).Size() * parent->WorldScale();
    prop->SetLocalScale(metres / std::max({size.x, size.y, size.z, 0.0001f}));
    return prop;
}

}  // namespace

MealProps::MealProps(Handle<Node> model, const CivBones& bones, float height)
    : stool_(LifeProp("W_STOOL", model, height * 0.32f / 1.7f)),
      bowl_(LifeProp("W_RICE_BOWL", bones.handL, height * 0.14f / 1.7f)) {
    if (stool_) {
        stool_->SetPosition(model->Position() - model->Forward() * (0.06f * height));
        stool_->SetRotation(model->Rotation());
    }
    if (bowl_) {
        bowl_->SetPosition(bones.handL->Position() + kUp * (0.02f * height));
        bowl_->SetRotation(model->Rotation());
    }
}

// The props hang on a body that outlives the meal, so they must be destroyed by hand.
MealProps::~MealProps() {
    for (const Handle<Node>& prop : {stool_, bowl_}) {
        if (prop) {
            prop->Destroy();
        }
    }
}

// ---- CivFigure

namespace {

constexpr float kCommonHeight = 1.7f;

/// Metres, as the body's `height` has them.
float Stature(const Civ& civ) {
    if (civ.Is("VILLAGER")) {
        return 1.62f;
    }
    return civ.IsGuard() ? 1.78f : 1.72f;
}

/// What the trade makes of the common clothes.
Color TradeTint(const std::string& kind) {
    static const std::map<std::string, Color> tints = {{"FARMER", {0.92f, 0.86f, 0.70f}},
                                                       {"WORKER", {0.72f, 0.78f, 0.92f}},
                                                       {"BLACKSMITH", {0.78f, 0.70f, 0.62f}},
                                                       {"PORTER", {0.80f, 0.90f, 0.76f}}};
    return ValueOr(tints, kind, kWhite);
}

Handle<Node> Capsule(Handle<Node> parent) {
    const Handle<Node> capsule = AddProp("capsule", parent, 1, Primitives::Capsule());
    // Raised by as much as it is stretched, so a capsule of half height 1 stands with its foot on
    // the ground.
    capsule->SetLocalScale({0.45f, 0.85f, 0.45f});
    capsule->SetLocalPosition({0, 0.85f, 0});
    return capsule;
}

}  // namespace

// The order matters: the scale comes before DressModel, which measures the height in the world,
// and before the poser, which reads the scale. The bones must be found before the tool is put on
// them. A body without a source model stays a capsule, with no bones, tool or poser of its own.
CivFigure::CivFigure(const Civ& civ, Handle<Node> crowd)
    : go(Node::Create(fmt::format("~CIV_{}_{}", civ.id, civ.kind), crowd)) {
    go->SetLayer(ZARN_World3D::LAYER);
    AddContactShadow();
    if (!civ.body->src) {
        model = Capsule(go);
        return;
    }
    model = civ.body->src->Instantiate(go);
    const float height = civ.body->height > 0.1f ? civ.body->height : kCommonHeight;
    // Brings the model to its stature whatever size it was made in. A guard of 1.78 on a body 1.7
    // high gets 1.047, times the person's own `stature`.
    model->SetLocalScale(Stature(civ) / height * civ.stature);
    DressModel(civ);
    model->SetLayerOfTree(ZARN_Look::CHAR_LAYER);
    bones_ = CivBones::Of(model);
    tool = bones_.Dress(civ.kind, model);
    poser_ = CivPoser(civ, model);
}

// `seconds` must be the time between `lastPos` and `pos`, since the two give the speed. The figure
// is placed before its tier is chosen, because the tier depends on where the node stands.
void CivFigure::Show(const Civ& civ, float metresPerCell, float seconds) {
    constexpr float kStanding = 0.1f;  // metres a second
    go->SetActive(!civ.hidden);
    if (civ.hidden) {
        return;
    }
    PlaceAt(civ, metresPerCell);
    tier = ChooseTier();
    if (shadow_) {
        shadow_->SetActive(!civ.deadT);  // it would stand upright beside one who lies
    }
    // The dead are not posed again, and keep the pose they fell in.
    if (!civ.deadT && IsPoseDue(seconds)) {
        const float metres = Distance(civ.pos, civ.lastPos) * metresPerCell;
        poser_.Pose(civ, metres > kStanding * seconds);
        // Only after a fresh pose: the reach blends from where the clip has put the hand, and
        // repeating it on an old pose would pull the hand further each time.
        if (civ.reach) {
            Reach(*civ.reach, metresPerCell);
        }
    }
    if (tier != FigureTier::Far) {
        PlayCues(civ);
    }
    ShowBelongings(civ);
}

// Near figures are posed at every call, middle ones at most 15 times a second, which is about
// every fourth frame at 60. Far ones are not posed, but their time still adds up, so they are due
// as soon as they come back.
bool CivFigure::IsPoseDue(float seconds) {
    constexpr float kMidPause = 1.0f / 15;
    animAcc += seconds;
    if (tier == FigureTier::Far || (tier == FigureTier::Mid && animAcc < kMidPause)) {
        return false;
    }
    animAcc = 0;
    return true;
}

void CivFigure::DressModel(const Civ& civ) {
    for (const Handle<LodGroup>& group : model->GetAllInTree<LodGroup>(Inactive::Include)) {
        // The level of detail is settled once, here, so the groups must not go on switching it.
        group->SetEnabled(false);
    }
    HideCoarseLods(model);
    for (const Handle<MeshRenderer>& part : model->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        const bool isSkin = static_cast<bool>(part.As<SkinnedMeshRenderer>());
        part->color = TradeTint(civ.kind);
        part->FillMaterials(!isSkin && civ.body->wpn ? civ.body->wpn : civ.body->mat);
        // Inactive meshes count neither for the triangles nor for the height. With several active
        // skins, the last one sets `height_`, which later sizes the load, the meal and the
        // particles.
        if (isSkin && part->GetNode()->ActiveSelf() && part->mesh) {
            StatTris += part->mesh->TriangleCount();
            height_ = part->WorldBounds().Size().y;
        }
    }
    if (civ.Is("ARCHER")) {
        TurnBows(model);
    }
}

void CivFigure::AddContactShadow() {
    const Ref<Material> material = ShadowMat();
    if (!material) {
        return;
    }
    const Vec2 along = ShadowDir;
    shadow_ = Node::Create("shadow", go);
    shadow_->SetLayer(ZARN_World3D::LAYER);
    // The quad is pitched by 90 degrees to lie flat, and lifted 12 millimetres so that it doesn't
    // flicker against the ground.
    shadow_->SetLocalPose({along.x * 0.12f, 0.012f, along.y * 0.12f},
                          Euler(90, -DegreesOf(along), 0), {0.8f, 0.5f, 1});
    shadow_->Add<MeshRenderer>(Primitives::Quad(), material);
}

/// The dead fall on their backs.
void CivFigure::PlaceAt(const Civ& civ, float metresPerCell) const {
    constexpr float kFallSeconds = 0.45f;
    constexpr float kLying = -86;
    // The square below makes the fall gather speed: after 0.225 seconds half the time is gone, but
    // the body has tipped only a quarter of the way, 21.5 degrees.
    const float fallen = civ.deadT ? Clamp01((Time::Now() - *civ.deadT) / kFallSeconds) : 0;
    const float height = civ.deadT ? 0.02f : civ.height;
    go->SetLocalPosition({civ.pos.x * metresPerCell, height, civ.pos.y * metresPerCell});
    go->SetLocalRotation(Euler(kLying * fallen * fallen, civ.yaw, 0));
}

// Far means outside the picture, with a margin because the point tested is at the feet and the
// body may still be in sight. Zooming out makes everyone in view Mid at best. Without a 3D camera
// all count as Near.
FigureTier CivFigure::ChooseTier() const {
    constexpr float kSmall = 11;  // half the height of the view, in its units
    constexpr Rect kView{-0.1f, -0.1f, 1.2f, 1.25f};
    constexpr Rect kMiddle{0.05f, 0.05f, 0.9f, 0.95f};
    const Handle<Camera> camera = ZARN_World3D::Cam3();
    if (!camera) {
        return FigureTier::Near;
    }
    const Vec2 place = camera->WorldToViewport(go->Position());
    if (!kView.Contains(place)) {
        return FigureTier::Far;
    }
    const bool isSmall = Camera::Main() && Camera::Main()->orthographicSize > kSmall;
    return isSmall || !kMiddle.Contains(place) ? FigureTier::Mid : FigureTier::Near;
}

void CivFigure::ShowBelongings(const Civ& civ) {
    // The load is made at the first carrying and then only hidden, whereas the meal is built anew
    // each time and destroyed when it ends.
    if (civ.carrying && !prop) {
        prop = std::make_unique<CarriedLoad>(civ.kind, model, height_);
    }
    if (prop) {
        prop->SetShown(civ.carrying);
    }
    if (civ.carrying) {
        prop->Hold(bones_.spine);
    }
    const bool isEating = civ.lifeMode == LifeMode::Meal;
    if (!isEating) {
        meal_.reset();
    } else if (!meal_) {
        meal_ = std::make_unique<MealProps>(model, bones_, height_);
    }
    if (tool) {
        tool->SetActive(!civ.carrying && civ.lifeMode == LifeMode::None);
    }
}

// The target is given in cells like the person's place, so it goes through the same parent as the
// figure. A weight of 0 leaves the hand where the clip has it, and 1 lays it on the target. Two
// hands lie 0.18 to either side, and an arm with missing bones is left alone.
void CivFigure::Reach(const HandReach& reach, float metresPerCell) const {
    constexpr float kHandsApart = 0.18f;
    const Vec3 target = go->Parent()->ToWorld(
        {reach.point.x * metresPerCell, reach.height, reach.point.y * metresPerCell});
    const Vec3 aside = reach.bothHands ? go->Right() * kHandsApart : Vec3(0.0f);
    const auto lay = [&](const std::string& side, Vec3 place) {
        const Limb arm = Limb::Arm(model, side);
        if (arm.IsWhole()) {
            TwoBoneIK(arm, Lerp(arm.end->Position(), place, reach.weight));
        }
    };
    lay("Right", target + aside);
    if (reach.bothHands) {
        lay("Left", target - aside);
    }
}

// ---- ZARN_LifeFx

namespace {

/// The dust and the sweat of people at work. Points are in the world, and `h` is the worker's
/// height in metres. One particle system of each kind serves the whole town.
class ZARN_LifeFx {
public:
    /// Where a tool breaks the ground: paler in a field than in a yard.
    static void Dust(Vec3 point, float h, bool field);
    // Throws `n` drops outwards and up from a ring around the head.
    static void Drops(Vec3 head, float h, int n);
};

constexpr float kFullTurn = 360;

/// A particle system for the whole town, which emits by hand only.
Handle<ParticleSystem> Make(std::string name, const std::string& picture, ParticleEffect effect) {
    // Sets the colour alone, so a caller's size curve stays. Particles fade in over the first 15
    // percent of their life, then out until its end.
    effect.overLife.color = {.alpha = {{0, 0}, {0.15f, 1}, {1, 0}}};
    const Handle<Node> node = Node::Create(std::move(name));
    // The callers keep the system in a static handle, so it has to outlive the scene it was made
    // in.
    node->KeepAcrossScenes();
    node->SetLayer(ZARN_World3D::LAYER);
    return node->Add<ParticleSystem>(
        effect, LifeMaterials::Picture("LIFE_FX_" + picture,
                                       ZARN_Res::Load<Texture>("ZARN_LIFE/" + picture)));
}

void ZARN_LifeFx::Dust(Vec3 point, float h, bool field) {
    constexpr Color kField{0.86f, 0.8f, 0.62f, 0.5f};
    constexpr Color kYard{0.62f, 0.55f, 0.46f, 0.55f};
    constexpr int kPuffs = 3;
    static Handle<ParticleSystem> dust;
    if (!AmbientLifeOn()) {
        return;
    }
    if (!dust) {
        dust = Make("~LIFE_dust", "LIFE_SMOKE_SHEET",
                    {.capacity = 200,
                     .overLife = {.size = Curve::Linear(0.5f, 1.5f)},
                     .sheet = {.columns = 4, .rows = 4, .cycles = 1}});
    }
    // Offsets, speeds and sizes are shares of the worker's height: at 1.7 metres a puff is between
    // 0.31 and 0.48 in size.
    for (int i = 0; i < kPuffs; ++i) {
        const Vec3 offset{RandomBetween(-0.12f, 0.12f), 0.02f, RandomBetween(-0.12f, 0.12f)};
        const Vec3 velocity{RandomBetween(-0.15f, 0.15f), RandomBetween(0.12f, 0.25f),
                            RandomBetween(-0.15f, 0.15f)};
        dust->Emit({.position = point + offset * h,
                    .velocity = velocity * h,
                    .life = RandomBetween(0.9f, 1.4f),
                    .size = RandomBetween(0.18f, 0.28f) * h,
                    .color = field ? kField : kYard,
                    .rotation = RandomBetween(0, kFullTurn)});
    }
}

void ZARN_LifeFx::Drops(Vec3 head, float h, int n) {
    constexpr Color kWater{0.86f, 0.94f, 1, 0.9f};
    static Handle<ParticleSystem> drops;
    if (!AmbientLifeOn()) {
        return;
    }
    if (!drops) {
        drops = Make("~LIFE_drops", "LIFE_DROP", {.capacity = 120, .motion = {.gravity = 0.6f}});
    }
    for (int i = 0; i < n; ++i) {
        const float angle = RandomBetween(0, kFullTurn) * kDegToRad;
        const Vec3 away(std::cos(angle), 0, std::sin(angle));
        const Vec3 speed{RandomBetween(0.35f, 0.7f), RandomBetween(0.25f, 0.55f),
                         RandomBetween(0.35f, 0.7f)};
        // Each axis has its own random speed, so the drops don't spread in an even ring.
        drops->Emit({.position = head + (away * 0.06f + kUp * 0.03f) * h,
                     .velocity = (away + kUp) * speed * h,
                     .life = RandomBetween(0.6f, 0.9f),
                     .size = RandomBetween(0.028f, 0.04f) * h,
                     .color = kWater});
    }
}

}  // namespace

// The cues are only read here, not cleared: dust left set sends out three more puffs at each Show.
void CivFigure::PlayCues(const Civ& civ) const {
    if (civ.cues.dust) {
        ZARN_LifeFx::Dust(model->Position() + model->Forward() * (0.15f * height_), height_,
                          civ.Is("FARMER"));
    }
    if (civ.cues.sweatDrops > 0 && bones_.head) {
        ZARN_LifeFx::Drops(bones_.head->Position(), height_, civ.cues.sweatDrops);
    }
}

}  // namespace Orvessa::Keepwright
