/*
 * Poses the model in its idle and its walk and notes for each weapon where it sits and how it
 * should be held under shared clips. `RunWeaponInit` finds the weapon nodes and has a `Survey`
 * make one record for each. Within a record the order matters: the idle grip is measured first,
 * then the place in the walk is noted, and only then is the way of running chosen from both. The
 * measuring functions turn meshes and skinned vertices into a box in the weapon's space, from
 * which shaft, grip and length follow.
 */
#include "heroes/gait/weapon_survey.hpp"

#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "heroes/look/model_parts.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

// ---- The shape of a weapon

namespace {

using Meshes = std::vector<Handle<MeshRenderer>>;
using Points = std::vector<Vec3>;

/// From the space of one node to that of another.
Mat4 Between(const Node& from, const Node& to) {
    // The rooms are so far out that going through the world would round to millimetres.
    return &from == &to ? Mat4(1) : Between(*from.Parent(), to) * from.LocalMatrix();
}

Meshes PlainMeshes(const Node& weapon) {
    Meshes meshes = weapon.GetAllInTree<MeshRenderer>();
    std::erase_if(meshes, [](const Handle<MeshRenderer>& part) {
        // Skinned parts are left out here because their vertices follow bones;
        // `AddSkinnedVertices` deals with them one bone at a time.
        return !part->mesh || part.As<SkinnedMeshRenderer>();
    });
    return meshes;
}

void AddCorners(Points& points, const MeshRenderer& part, const Node& weapon) {
    const Bounds box = part.mesh->LocalBounds().Transformed(Between(*part.GetNode(), weapon));
    // Two opposite corners are enough, as `ShapeOf` only needs the box around the points.
    points.insert(points.end(), {box.Min(), box.Max()});
}

void AddSkinnedVertices(Points& points, const SkinnedMeshRenderer& skin, Handle<Node> weapon) {
    if (!skin.Enabled() || !skin.mesh || skin.mesh->Data().bindPoses.size() < skin.bones.size()) {
        return;
    }
    const MeshData& data = skin.mesh->Data();
    for (int bone = 0; bone < Count(skin.bones); ++bone) {
        if (!skin.bones[bone] || !skin.bones[bone]->IsInside(weapon)) {
            continue;
        }
        // The bind pose takes a vertex from the mesh's space to the bone's, and `Between` carries
        // it on to the weapon's. The bone lies inside the weapon, so the climb ends there.
        const Mat4 toWeapon = Between(*skin.bones[bone], *weapon) * data.bindPoses[bone];
        for (int i = 0; i < Count(data.skin); ++i) {
            if (data.skin[i].bones[0] == bone && data.skin[i].weights[0] >= 0.5f) {
                points.push_back(TransformPoint(toWeapon, data.positions.at(i)));
            }
        }
    }
}

std::optional<WeaponShape> ShapeOf(const Points& points, const Node& weapon, Vec3 palm) {
    if (points.empty()) {
        return std::nullopt;
    }
    const Bounds box = Bounds::Around(points);
    const int axis = LongAxis(box).index;
    const float half = box.extents[axis];
    const float palmAlong = (weapon.ToLocal(palm) - box.center)[axis];

    WeaponShape shape{.grip = box.center};
    shape.shaft[axis] = palmAlong > 0 ? -1 : 1;
    shape.grip[axis] += Clamp(palmAlong, -half, half);
    // The box is in the weapon's space, where the model's scale does not show, so the length goes
    // through the world matrix. Extents are half sizes, hence the 2.
    shape.len = Length(TransformVector(weapon.WorldMatrix(), shape.shaft)) * 2 * half;
    return shape;
}

}  // namespace

Vec3 Palm(Handle<Node> hand, Handle<Node> middleFinger) {
    constexpr float kPalmShare = 0.55f;
    // A finger that is not a direct child of the hand is ignored, and the hand's own position
    // serves as the palm.
    return middleFinger && middleFinger->Parent() == hand
               ? Lerp(hand->Position(), middleFinger->Position(), kPalmShare)
               : hand->Position();
}

std::optional<WeaponShape> MeasureWeapon(const Node& model, Handle<Node> weapon, Vec3 palm) {
    Points points;
    for (const Handle<MeshRenderer>& part : PlainMeshes(*weapon)) {
        if (part->Enabled() && !Strings::Contains(part->GetNode()->Name(), "TASSEL")) {
            AddCorners(points, *part, *weapon);
        }
    }
    for (const Handle<SkinnedMeshRenderer>& skin : model.GetAllInTree<SkinnedMeshRenderer>()) {
        AddSkinnedVertices(points, *skin, weapon);
    }
    return ShapeOf(points, *weapon, palm);
}

// ---- The survey of a model's weapons

namespace {

/// From the plain meshes below it alone, and only from the named weapons if there are any.
std::optional<WeaponShape> MeasureShaft(Handle<Node> weapon, Vec3 palm) {
    const auto isNamedWeapon = [](const Handle<MeshRenderer>& part) {
        constexpr float kLeastDiagonal = 0.05f;
        return part->GetNode()->Name().starts_with("WEAPON_") &&
               Length(part->mesh->LocalBounds().Size()) > kLeastDiagonal;
    };
    const Meshes meshes = PlainMeshes(*weapon);
    const bool onlyNamed = std::ranges::any_of(meshes, isNamedWeapon);
    Points points;
    for (const Handle<MeshRenderer>& part : meshes) {
        if (part->Enabled() && (!onlyNamed || isNamedWeapon(part))) {
            AddCorners(points, *part, *weapon);
        }
    }
    return ShapeOf(points, *weapon, palm);
}

/// The weapon's own axis that points most nearly at the ground.
Vec3 LowestAxis(const Node& weapon) {
    const Quat turn = weapon.Rotation();
    return std::ranges::min({kRight, kUp, kForward, -kRight, -kUp, -kForward}, {},
                            [&](const Vec3& axis) { return (turn * axis).y; });
}

/// Runners keep a hold of their weapons at all.
constexpr OnUnlessZero HoldsInRun{"-zarnrunweapon"};

/// The hold is measured from the pose at rest.
constexpr OnUnlessZero MeasuresHold{"-zarnrunwpnfix"};

/// Walkers carry the weapon as they hold it at rest.
constexpr OnUnlessZero CarriesInWalk{"-zarnwalkcarry"};

/// A right hand turns its weapon over in a run.
constexpr OnWhenOne TurnsInRun{"-zarnrunrev", true};

constexpr std::string_view kLeftWeapon = "WEAPON_LEFT";

// In heights of the right hand.
constexpr float kHeldWithin = 0.12f;
constexpr float kLeastUsableLength = 0.3f;
constexpr float kLeastAimedLength = 0.45f;
// Unlike the limits above, a share of the weapon's own length.
constexpr float kHeldWithinOfLength = 0.35f;

/// How the idle pose holds a weapon.
struct IdleGrip {
    // May be true while `usable` is empty: a short weapon can be carried in the hand, but its
    // shaft is not trusted for aiming.
    bool isHeld = false;
    std::optional<WeaponShape> usable{};  ///< when it is held, and long enough to aim
};

bool IsWeapon(const Node& node) {
    return (node.Name() == "WEAPON_SPEAR" || node.Name() == kLeftWeapon) &&
           !node.Parent()->Name().starts_with("WEAPON_");
}

// Reads the options and looks up the hands once, then surveys one weapon after another. The right
// hand must exist, since it is used without a check; the left may be missing.
class Survey {
public:
    Survey(const HeroRig& rig, bool hasHoldLayer)
        : rig_(rig),
          right_(rig.FindT("RightHand")),
          left_(rig.FindT("LeftHand")),
          measures_(MeasuresHold()),
          mayCarry_(measures_ && hasHoldLayer && CarriesInWalk()) {}

    RunWpn Of(Handle<Node> weapon) const {
        RunWpn record{.weapon = weapon};
        const Clip& idle = rig_.clips.slots[HeroSlot::IDLE];
        IdleGrip grip;
        if (measures_ && idle) {
            // `StudyIdle` reads positions straight from the model, so it has to run before the
            // walk is sampled. Without an idle clip the grip stays empty, which counts as not
            // held, and the record's hand is left unset.
            AnimationGraph(rig_.model).Sample(idle, 0);
            grip = StudyIdle(record);
        }
        const Clip& ownWalk = rig_.clips.sectWalk;
        // The sect's own walk wins over the one in the slot. The model keeps this pose through
        // `ChooseRun`, which may measure the shaft and the lowest axis in it.
        AnimationGraph(rig_.model).Sample(ownWalk ? ownWalk : rig_.clips.slots[HeroSlot::WALK], 0);
        StudyWalk(record, grip);
        ChooseRun(record, grip);
        return record;
    }

private:
    Handle<Node> HandOf(const Node& weapon) const {
        return weapon.Name() == kLeftWeapon && left_ ? left_ : right_;
    }

    float HandHeight() const {
        // The floor of 0.05 keeps the limits built on this height above zero, even for a hand
        // level with the model's origin.
        return std::max(right_->Position().y - rig_.model->Position().y, 0.05f);
    }

    IdleGrip Measure(Handle<Node> weapon, Handle<Node> hand) const {
        const Vec3 palm = hand == right_ ? RightPalm(rig_) : LeftPalm(rig_);
        const std::optional<WeaponShape> shape = MeasureWeapon(*rig_.model, weapon, palm);
        if (!shape) {
            Log::Info("[RUNWPN] {} {} DO: khong thay luoi -> cach cu", rig_.code, weapon->Name());
            return {};
        }
        const float gap = Distance(palm, weapon->ToWorld(shape->grip));
        // The looser limit counts. With the hand at 0.9, a weapon of length 1.8 may be 0.63 away
        // from the palm, while one of 0.2 may be 0.108 away instead of only 0.07.
        const bool isHeld =
            gap <= std::max(kHeldWithinOfLength * shape->len, kHeldWithin * HandHeight());
        // With the hand at 0.9, a weapon needs a length of at least 0.27.
        const bool isUsable = isHeld && shape->len >= kLeastUsableLength * HandHeight();
        const char* unusable = isHeld ? "ngan, cach cu" : "khong cam tay luc dung, cach cu";
        Log::Info("[RUNWPN] {} {} DO: truc {} dai {:.2f}, {} cao {:.2f} cach {:.2f} -> {}",
                  rig_.code, weapon->Name(), Format::Vector(shape->shaft, "0"), shape->len,
                  hand->Name(), HandHeight(), gap, isUsable ? "DUNG" : unusable);
        return {.isHeld = isHeld, .usable = isUsable ? shape : std::nullopt};
    }

    IdleGrip StudyIdle(RunWpn& record) const {
        record.hand = HandOf(*record.weapon);
        IdleGrip grip = Measure(record.weapon, record.hand);
        // A weapon not named for the left hand may still lie in it. If the left does not hold it
        // either, the record goes back to the right hand, though the grip stays unheld.
        if (!grip.isHeld && record.hand == right_ && left_) {
            grip = Measure(record.weapon, left_);
            record.hand = grip.isHeld ? left_ : right_;
        }
        record.hOff = record.hand->ToLocal(record.weapon->Position());
        // Relative to the hand, so that the hand's rotation times `hRot` gives the weapon's
        // rotation back in another pose.
        record.hRot = Inverse(record.hand->Rotation()) * record.weapon->Rotation();
        return grip;
    }

    void StudyWalk(RunWpn& record, const IdleGrip& grip) const {
        const Vec3 place = record.weapon->Position();
        const Handle<Node> hand = HandOf(*record.weapon);
        const Handle<Node> back = rig_.FindT("Spine2");
        // Whichever is nearer to the weapon's origin becomes its anchor, the back or the hand that
        // its name calls for.
        const bool isOnBack =
            back && Distance(place, back->Position()) < Distance(place, hand->Position());
        const Quat toModel = Inverse(rig_.model->Rotation());
        record.anchor = isOnBack ? back : hand;
        // Undoing the model's rotation makes the offset independent of where the figure faces. It
        // is not divided by any scale, so it stays in the room's units.
        record.off = toModel * (place - record.anchor->Position());
        record.rot = toModel * record.weapon->Rotation();
        // A weapon that the walk puts on the back goes to the hand if the idle pose holds it, and
        // otherwise stays on the back. One already nearer the hand keeps `AsAnimated`.
        if (isOnBack && mayCarry_) {
            record.walking = grip.isHeld ? RunWpn::Walking::InHand : RunWpn::Walking::OnBack;
            Log::Info("[RUNWPN] {} di: {}", rig_.code, grip.isHeld ? "cam tay" : "giu sau lung");
        }
    }

    void ChooseRun(RunWpn& record, const IdleGrip& grip) const {
        const bool takesBoth = rig_.clips.run2h && record.weapon->Name() != kLeftWeapon && left_;
        // Short of a two-handed run, only a weapon that the walk keeps by the right hand can be
        // turned over; one on the back or in the left hand runs as it walks.
        if (!takesBoth && (record.anchor != right_ || !TurnsInRun())) {
            return;
        }
        // The idle measure is preferred. The fallback takes the palm from the walk pose that the
        // model is in now.
        const auto shape = grip.usable ? grip.usable : MeasureShaft(record.weapon, RightPalm(rig_));
        // An empty shape has length 0, which can never pass the length test for aiming further
        // down.
        record.shape = shape.value_or(WeaponShape{});
        if (takesBoth) {
            // The line of the palms means nothing without a known shaft, so an unmeasured weapon
            // stays `AsWalking`.
            record.running = shape ? RunWpn::Running::TwoHanded : RunWpn::Running::AsWalking;
            return;
        }
        const bool isAlwaysAimed = HeroClips::RevSect(rig_.code);
        if (isAlwaysAimed && !grip.usable) {
            // Replaces even a shaft that `MeasureShaft` found. The grip becomes the weapon's
            // origin and the length 0, so aiming must not depend on the length here.
            record.shape = {.shaft = LowestAxis(*record.weapon)};
        }
        // With the hand at 0.9, other sects' weapons are aimed only when longer than 0.405.
        if (isAlwaysAimed || record.shape.len > kLeastAimedLength * HandHeight()) {
            record.running = RunWpn::Running::Aimed;
            Log::Info("[RUNWPN] {} cam nguoc, truc can {}", rig_.code,
                      Format::Vector(record.shape.shaft, "0"));
        }
    }

    const HeroRig& rig_;
    const Handle<Node> right_;
    const Handle<Node> left_;
    const bool measures_;
    const bool mayCarry_;
};

}  // namespace

std::vector<RunWpn> RunWeaponInit(const HeroRig& rig, bool hasHoldLayer) {
    // The checks come before the survey because it uses the right hand unguarded and may fall back
    // on the walk slot. Leaving here also leaves the model's pose alone.
    if (!rig.clips.sharedRunClip || !rig.clips.slots[HeroSlot::WALK] || !rig.FindT("RightHand") ||
        !HoldsInRun()) {
        return {};
    }
    const Survey survey(rig, hasHoldLayer);
    std::vector<RunWpn> records;
    for (const Handle<Node>& node : rig.model->Tree()) {
        if (IsWeapon(*node)) {
            records.push_back(survey.Of(node));
        }
    }
    return records;
}

Vec3 RightPalm(const HeroRig& rig) {
    return Palm(rig.FindT("RightHand"), rig.FindT("RightHandMiddle1"));
}

Vec3 LeftPalm(const HeroRig& rig) {
    return Palm(rig.FindT("LeftHand"), rig.FindT("LeftHandMiddle1"));
}

}  // namespace Orvessa::Keepwright
