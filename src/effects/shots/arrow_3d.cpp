/*
 * Shows a 3D arrow in place of a shot's flat one. A hidden prototype is built once from the loaded
 * model, texture and shader, then brought to a length of one unit and a common direction, so that
 * copies need only a scale. `Hook` decides which shots get an arrow, starts its flight and then
 * hides the flat picture. `TopOf` finds how high the buildings stand at a point, and the counters
 * feed the log line.
 */
#include "effects/shots/arrow_3d.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/assets/model.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/registry.hpp"
#include "services/resources/res.hpp"
#include "stage/fight_end.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kRoofMargin = 0.5f;
constexpr float kLowestRoof = 0.5f;

Handle<Node> proto;  ///< hidden, one unit long, and pointing forward
bool lacksContent = false;

// The arrow's own position is taken as the tip, and the axis runs to it from the node "TAIL".
// Without that node the model is taken to point forward at length 1. A distance of 2.5 scales the
// model by 0.4. The lower bound keeps the division from failing when tail and tip coincide.
void Normalise(Handle<Node> arrow) {
    const Handle<Node> tail = arrow->FindDeep("TAIL");
    const Vec3 axis = tail ? arrow->Position() - tail->Position() : kForward;
    const float length = std::max(Length(axis), 1e-4f);
    arrow->SetLocalRotation(FromToRotation(axis, kForward) * arrow->LocalRotation());
    arrow->SetLocalScale(arrow->LocalScale() / length);
    Log::Info("[ARROW3D] san sang: dai goc {} | huong duoi->mui {} | len {} m",
              Format::Number(length, "0.000"), Format::Vector(Normalized(axis)),
              Format::Number(ZARN_Arrow3D::Len(), "0.00"));
}

Handle<Node> MakeProto() {
    const auto model = ZARN_Res::Load<Model>("ZARN_3D/PROJ/ARROW_3D");
    const auto texture = ZARN_Res::Load<Texture>("ZARN_3D/PROJ/ARROW_TEX");
    const auto shader = ZARN_Res::Load<Shader>("ZARN_Shaders/ZARN_ArrowCut");
    if (!model || !texture || !shader) {
        Log::Warning("[ARROW3D] thieu tai nguyen: fbx {} tex {} shader {}",
                     Format::Bool(model != nullptr), Format::Bool(texture != nullptr),
                     Format::Bool(shader != nullptr));
        return {};
    }
    const auto material = std::make_shared<Material>(shader, "ARROW3D");
    material->SetMainTexture(texture);
    material->SetFloat("_Cutoff", 0.45f);

    const Handle<Node> arrow = model->Instantiate();
    arrow->SetName("~ARROW3D_PROTO");
    arrow->SetActive(false);
    // `proto` is kept for the whole program, so the node must outlive the scene it was made in.
    arrow->KeepAcrossScenes();
    // The root has just been switched off, so the search must include inactive nodes to find the
    // parts.
    for (const Handle<Renderer>& part : arrow->GetAllInTree<Renderer>(Inactive::Include)) {
        std::ranges::fill(part->materials, material);
    }
    Normalise(arrow);
    return arrow;
}

bool CastsMagic(const Shot& shot) {
    return !shot.fromTower &&
           (shot.kind == Data::UnitID::ysu || shot.kind == Data::UnitID::thuatsi);
}

}  // namespace

bool ZARN_Arrow3D::Ready() {
    // A failed build is remembered and not repeated, so missing content is reported once and not
    // at every shot. If the prototype itself is lost later, it is built again.
    if (!proto && !lacksContent) {
        proto = MakeProto();
        lacksContent = !proto;
    }
    return !lacksContent;
}

Handle<Node> ZARN_Arrow3D::Model(Handle<Node> parent, float length) {
    if (!Ready()) {
        return {};
    }
    const Handle<Node> arrow = proto->Copy(parent);
    // The prototype is one unit long, so the factor is also the arrow's length, in the parent's
    // units. The copy starts hidden like its source and has to be switched on.
    arrow->SetLocalScale(arrow->LocalScale() * length);
    arrow->SetActive(true);
    return arrow;
}

void ZARN_Arrow3D::Hook(const Shot& shot) {
    if (!shot.projectile || !shot.aim || !On() || !ZARN_World3D::Shown() || CastsMagic(shot)) {
        return;
    }
    const Handle<Node> flat = shot.projectile->GetNode();
    // The projectile's name decides, in any letter case. Only shots turned away here count as
    // skipped, not those stopped by the tests above. It comes before `Ready`, so other projectiles
    // do not cause the model to be loaded.
    if (!Strings::Contains(Unicode::ToLower(flat->Name()), "arrow")) {
        ++Skipped;
        return;
    }
    if (!Ready()) {
        return;
    }
    const Handle<Node> arrow = Stage::EndWithFight(Node::Create("~ARROW3D"));
    // The flat arrow is hidden only after the flight has begun. If `Begin` refuses, the new node
    // is removed and the shot keeps its flat look.
    if (!arrow->Add<Fly>(shot)->Begin(proto)) {
        arrow->DestroyNow();
        return;
    }
    for (const Handle<Renderer>& look : flat->GetAllInTree<Renderer>()) {
        look->SetEnabled(false);
    }
    ++Made;
    TowerMade += shot.fromTower ? 1 : 0;
}

float ZARN_Arrow3D::TopOf(Vec3 point, float fallback) {
    const std::optional<Vec3> ground = ZARN_World3D::To3D(point);
    if (!ground) {
        return fallback;
    }
    float top = 0;
    for (const Site& site : ZARN_W3DCity::Sites()) {
        if (!site.go || site.decor) {
            continue;
        }
        for (const Handle<Renderer>& part : site.go->GetAllInTree<Renderer>()) {
            const Bounds box = part->WorldBounds();
            // How far the point lies outside the box on each axis, negative when inside. With a
            // centre at x = 10 and an extent of 2, a point at 12.4 gives 0.4, which is within the
            // margin. Height is not compared, so the point counts anywhere above or below the box.
            const Vec3 outside = glm::abs(*ground - box.center) - box.extents;
            if (outside.x <= kRoofMargin && outside.z <= kRoofMargin) {
                top = std::max(top, box.Max().y);
            }
        }
    }
    // Boxes that reach no higher than 0.5 do not count as a roof, and neither does open ground,
    // where `top` is still 0.
    return top > kLowestRoof ? top : fallback;
}

std::vector<Handle<ZARN_Arrow3D::Fly>> ZARN_Arrow3D::Live() {
    return FindAll<Fly>();
}

// The number in brackets is the part of `made` that came from towers, not an addition to it.
std::string ZARN_Arrow3D::Line() {
    return fmt::format("[ARROW3D] made {} (thap {}) impacts {} stuck {} skipped {}", Made,
                       TowerMade, Impacts, Stuck, Skipped);
}

}  // namespace Orvessa::Keepwright
