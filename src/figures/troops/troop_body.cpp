/*
 * Builds one figure from its kind's shared model and keeps the handles by which it is shown,
 * hidden and measured. The constructor instantiates the model in the room, scales it, puts on the
 * shared materials and enables the meshes of one level of detail, and then fits a vehicle to a
 * fixed footprint or turns an archer's bow. The order counts, because the fit multiplies the scale
 * that was set before it. Later calls ask what is seen, switch the renderers off and on, stop the
 * automatic choice of detail, or log how far the bow is from the hand.
 */
#include "figures/troops/troop_body.hpp"

#include <algorithm>
#include <set>
#include <utility>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/lod_group.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/time.hpp"
#include "figures/troops/troop_library.hpp"
#include "figures/troops/troop_reports.hpp"
#include "launch/option.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Troops always wear their simplest model.
constexpr OnWhenOne PrefersLowDetail{"-zarnnpclod"};

/// Archers hold their bow the right way round.
constexpr OnWhenOne TurnsBow{"-zarnbowflip", true};

constexpr float kVehicleFootprint = 2.4f;  ///< metres
constexpr std::string_view kWeaponPrefix = "NPC_WEAPON";
constexpr int kFramesBetweenBowLines = 7;

// Shared by all figures and never emptied here, so each kind is logged at most once, however many
// of its figures are built.
std::set<std::string> kindsWithoutLowDetail;
LogQuota vehicleLines(3);
LogQuota bowLines(2);
LogQuota shootingLines(12);

int TrianglesOf(const MeshRenderer& renderer) {
    return renderer.mesh ? renderer.mesh->TriangleCount() : 0;
}

/// The level of detail that a name ends in; 0 is the full one.
int LodOf(std::string_view name) {
    for (const int level : {1, 2, 3}) {
        if (IsLod(name, level)) {
            return level;
        }
    }
    return 0;
}

// Gives a unit axis of the box's own space. On a tie x wins over y, and y over z: a size of (0.1,
// 1.2, 0.3) gives kUp.
Vec3 LongestAxis(Vec3 size) {
    if (size.x >= size.y && size.x >= size.z) {
        return kRight;
    }
    return size.y >= size.z ? kUp : kForward;
}

}  // namespace

void TurnBows(Handle<Node> model) {
    for (const Handle<MeshRenderer>& part : model->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        const Handle<Node> node = part->GetNode();
        if (part->mesh && node->Name().starts_with(kWeaponPrefix)) {
            const Vec3 axis = LongestAxis(part->mesh->LocalBounds().Size());
            // The half turn is multiplied on the right, so it happens about the mesh's own axis,
            // before the node's rotation. The bow still lies along the same line and only its
            // front and back change places. A second call would turn it back.
            node->SetLocalRotation(node->LocalRotation() * AngleAxis(180, axis));
        }
    }
}

TroopBody::TroopBody(const std::string& kind, Handle<Node> room, bool lowDetail)
    : model_(TroopLibrary::Load(kind)->Instantiate(room)),
      renderers_(model_->GetAllInTree<Renderer>(Inactive::Include)) {
    model_->SetLocalScale(TroopLibrary::SCALE);
    model_->SetLayerOfTree(TroopLibrary::LAYER);
    DressSkins(kind, lowDetail || PrefersLowDetail());
    DressStillMeshes(kind);
    if (TroopLibrary::IsVeh(kind)) {
        FitVehicle(kind);
    }
    if (kind == "ARCHER" && TurnsBow()) {
        TurnBows(model_);
        if (bowLines.Take()) {
            Log::Info("[NPC3D] BOW pivot->tay trai {}", Format::Number(BowToHand(), "0.000"));
        }
    }
}

bool TroopBody::IsVisible() const {
    return std::ranges::any_of(renderers_, [](const Handle<Renderer>& renderer) {
        return renderer && renderer->Enabled() && renderer->IsVisible();
    });
}

// The flag is separate from Enabled(), so switching a figure back on does not bring up the levels
// of detail that DressSkins and DressStillMeshes disabled.
void TroopBody::SetForcedOff(bool off) {
    if (std::exchange(forcedOff_, off) == off) {
        return;
    }
    for (const Handle<Renderer>& renderer : renderers_) {
        renderer->forcedOff = off;
    }
}

void TroopBody::FixDetail() const {
    for (const Handle<LodGroup>& group : model_->GetAllInTree<LodGroup>(Inactive::Include)) {
        group->SetEnabled(false);
    }
}

void TroopBody::LogBowInAttack(float seconds) const {
    // The cheap tests come first, since BowToHand walks the whole tree. Room is only looked at
    // here and is taken below once there is a gap to log, so a model without a bow or a left hand
    // uses none of the quota.
    if (!shootingLines.HasRoom() || Time::FrameCount() % kFramesBetweenBowLines != 0) {
        return;
    }
    if (const float gap = BowToHand(); gap >= 0 && shootingLines.Take()) {
        Log::Info("[NPC3D] BOW dang ban actT={} cach tay {}", Format::Number(seconds, "0.00"),
                  Format::Number(gap, "0.000"));
    }
}

void TroopBody::DressSkins(const std::string& kind, bool lowDetail) {
    const auto skins = model_->GetAllInTree<SkinnedMeshRenderer>(Inactive::Include);
    std::set<int> levels;
    // A first pass collects the levels that exist, because the choice below has to know them all
    // before it enables one.
    for (const Handle<SkinnedMeshRenderer>& skin : skins) {
        levels.insert(LodOf(skin->GetNode()->Name()));
    }
    const int wanted = lowDetail ? 1 : 0;
    const bool hasWanted = levels.contains(wanted);
    if (!hasWanted && kindsWithoutLowDetail.insert(kind).second) {
        Log::Info("[NPC3D] {}: khong co luoi LOD1 -> dung luoi than goc", kind);
    }
    for (const Handle<SkinnedMeshRenderer>& skin : skins) {
        skin->FillMaterials(TroopLibrary::SharedMats(kind).body);
        // Without the wanted level the lowest number is shown: a model with levels 0 and 2 that
        // should show 1 shows 0. The set cannot be empty here, as each skin that the loop visits
        // has put its own level in.
        skin->SetEnabled(LodOf(skin->GetNode()->Name()) == (hasWanted ? wanted : *levels.begin()));
        triangles_ += skin->Enabled() ? TrianglesOf(*skin) : 0;
    }
}

void TroopBody::DressStillMeshes(const std::string& kind) {
    const TroopMaterials materials = TroopLibrary::SharedMats(kind);
    const bool isVehicle = TroopLibrary::IsVeh(kind);
    for (const Handle<MeshRenderer>& part : model_->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        // DressSkins has dealt with the skinned meshes, which would otherwise get the weapon's
        // material here.
        if (!part.As<SkinnedMeshRenderer>()) {
            part->FillMaterials(isVehicle ? materials.body : materials.weapon);
            part->SetEnabled(LodOf(part->GetNode()->Name()) == 0);
            triangles_ += isVehicle && part->Enabled() ? TrianglesOf(*part) : 0;
        }
    }
}

void TroopBody::FitVehicle(const std::string& kind) const {
    if (renderers_.empty()) {
        Log::Info("[NPC3D] XE {} khong co renderer", kind);
        return;
    }
    const Vec3 modelled = DrawnBounds(model_).Size();
    // The longer horizontal side becomes 2.4 metres: a model 4.8 wide and 3 long is scaled by 0.5.
    // One with almost no footprint keeps its scale, which avoids dividing by nearly zero.
    if (const float footprint = std::max(modelled.x, modelled.z); footprint > 0.0001f) {
        model_->SetLocalScale(model_->LocalScale() * (kVehicleFootprint / footprint));
    }
    // Measured again, since the new scale has changed the box. The children are moved rather than
    // the model, because VehicleMotion::Place overwrites the model's own local position.
    // Subtracting a world position works only while the room stands at the origin.
    const Bounds fitted = DrawnBounds(model_);
    const Vec3 bottomCenter(fitted.center.x, fitted.Min().y, fitted.center.z);
    for (const Handle<Node>& part : model_->Children()) {
        part->SetPosition(part->Position() - bottomCenter);
    }

    if (vehicleLines.Take()) {
        const Handle<Renderer> first = renderers_.front();
        const Ref<Material> material = first->GetMaterial();
        Log::Info("[NPC3D] XE {} khung goc {} -> {} | nut {} x{} | renderer {} {} vat lieu {}",
                  kind, Format::Vector(modelled), Format::Vector(fitted.Size()),
                  Format::Vector(EulerAngles(first->GetNode()->LocalRotation()), "F0"),
                  Format::Vector(first->GetNode()->LocalScale()), renderers_.size(),
                  first.As<SkinnedMeshRenderer>() ? "SkinnedMeshRenderer" : "MeshRenderer",
                  material ? material->GetShader()->Name() : "null");
    }
}

float TroopBody::BowToHand() const {
    Handle<Node> bow;
    Handle<Node> hand;
    // The search does not stop early, so the last match wins. Dividing by the model's scale below
    // makes the gap comparable between figures of different sizes.
    for (const Handle<Node>& node : model_->Tree()) {
        if (node->Name().starts_with(kWeaponPrefix)) {
            bow = node;
        } else if (node->Name().ends_with("LeftHand")) {
            hand = node;
        }
    }
    return bow && hand ? Distance(bow->Position(), hand->Position()) / model_->WorldScale().x : -1;
}

}  // namespace Orvessa::Keepwright
