#include "home/villagers/civ_figure.hpp"

#include <utility>

#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "engine/math/directions.hpp"
#include "engine/render/lod_group.hpp"
#include "engine/render/skinned_mesh_renderer.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/troop_body.hpp"
#include "heroes/blade/limb_ik.hpp"
#include "home/ambient/life_fx.hpp"
#include "home/villagers/props.hpp"
#include "sprites/look.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/contact_shadows.hpp"
#include "world3d/city/planar_shadow.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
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
    const Vec3 size = LocalBounds(prop).Size() * parent->WorldScale();
    prop->SetLocalScale(metres / std::max({size.x, size.y, size.z, 0.0001f}));
    return prop;
}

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
    static const std::map<std::string, Color> tints = {{"FARMER", {0.98f, 0.88f, 0.68f}},
                                                       {"WORKER", {0.66f, 0.78f, 1.0f}},
                                                       {"BLACKSMITH", {0.82f, 0.66f, 0.56f}},
                                                       {"PORTER", {0.82f, 0.95f, 0.74f}}};
    return ValueOr(tints, kind, kWhite);
}

Handle<Node> Capsule(Handle<Node> parent) {
    const Handle<Node> capsule = AddProp("capsule", parent, 1, Primitives::Capsule());
    capsule->SetLocalScale({0.45f, 0.85f, 0.45f});
    capsule->SetLocalPosition({0, 0.85f, 0});
    return capsule;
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

MealProps::~MealProps() {
    for (const Handle<Node>& prop : {stool_, bowl_}) {
        if (prop) {
            prop->Destroy();
        }
    }
}

CivFigure::CivFigure(const Civ& civ, Handle<Node> crowd)
    : go(Node::Create(fmt::format("~CIV_{}_{}", civ.id, civ.kind), crowd)) {
    go->SetLayer(ZARN_World3D::LAYER);
    if (!ZARN_W3DShadow::Flag()) {
        AddContactShadow();
    }
    if (!civ.body->src) {
        model = Capsule(go);
        return;
    }
    model = civ.body->src->Instantiate(go);
    const float height = civ.body->height > 0.1f ? civ.body->height : kCommonHeight;
    model->SetLocalScale(Stature(civ) / height * civ.stature);
    DressModel(civ);
    model->SetLayerOfTree(ZARN_Look::CHAR_LAYER);
    bones_ = CivBones::Of(model);
    tool = Dress(civ.kind, model, bones_, height_ / kCommonHeight);
    poser_ = CivPoser(civ, model);
}

void CivFigure::Show(const Civ& civ, float metresPerCell, float seconds) {
    constexpr float kStanding = 0.1f;  // metres a second
    go->SetActive(!civ.hidden);
    if (civ.hidden) {
        return;
    }
    PlaceAt(civ, metresPerCell);
    tier = ChooseTier();
    if (!civ.deadT && IsPoseDue(seconds)) {
        const float metres = Distance(civ.pos, civ.lastPos) * metresPerCell;
        poser_.Pose(civ, metres > kStanding * seconds);
        if (civ.reach) {
            Reach(*civ.reach, metresPerCell);
        }
    }
    if (tier != FigureTier::Far) {
        PlayCues(civ);
    }
    ShowBelongings(civ);
}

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
        group->SetEnabled(false);
    }
    for (const Handle<MeshRenderer>& part : model->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        const bool isSkin = static_cast<bool>(part.As<SkinnedMeshRenderer>());
        part->color = TradeTint(civ.kind);
        if (!isSkin) {
            part->FillMaterials(civ.body->wpn ? civ.body->wpn : civ.body->mat);
            continue;
        }
        part->FillMaterials(civ.body->mat);
        part->SetEnabled(!part->GetNode()->Name().ends_with("LOD1"));
        if (part->Enabled() && part->mesh) {
            StatTris += part->mesh->TriangleCount();
            height_ = part->WorldBounds().Size().y;
        }
    }
    if (civ.Is("ARCHER")) {
        TurnBows(model);
    }
}

void CivFigure::AddContactShadow() const {
    const Ref<Material> material = ShadowMat();
    if (!material) {
        return;
    }
    const Vec2 along = ShadowDir;
    const Handle<Node> shadow = Node::Create("shadow", go);
    shadow->SetLayer(ZARN_World3D::LAYER);
    shadow->SetLocalPose({along.x * 0.12f, 0.012f, along.y * 0.12f},
                         Euler(90, -DegreesOf(along), 0), {0.8f, 0.5f, 1});
    shadow->Add<MeshRenderer>(Primitives::Quad(), material);
}

/// The dead fall on their backs.
void CivFigure::PlaceAt(const Civ& civ, float metresPerCell) const {
    constexpr float kFallSeconds = 0.45f;
    constexpr float kLying = -86;
    const float fallen = civ.deadT ? Clamp01((Time::Now() - *civ.deadT) / kFallSeconds) : 0;
    const float height = civ.deadT ? 0.02f : civ.height;
    go->SetLocalPosition({civ.pos.x * metresPerCell, height, civ.pos.y * metresPerCell});
    go->SetLocalRotation(Euler(kLying * fallen * fallen, civ.yaw, 0));
}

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
