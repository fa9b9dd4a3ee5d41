/*
 * Decides in each tick what enhancement a figure shows, and drives its glow, slash and sparks from
 * the pose. PlusWeaponTick first settles the look, then finds the edge that cuts: the held blade,
 * or a stretch along the faster hand when the blade is missing or too short. The speed of that
 * edge's tip becomes a swing, which sets the glow's pulse, the strength of the slash and the
 * number of sparks. Edges are found in the room and converted to the 3D world before a slash or
 * particle uses them. Speeds and travels compare with the place stored by the call before, so
 * these steps belong on the finished pose, once a frame.
 */
#include "heroes/plus/plus_weapon.hpp"

#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/math/color.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "heroes/blade/blade_layer.hpp"
#include "heroes/look/model_parts.hpp"
#include "heroes/plus/plus_tier.hpp"
#include "services/resources/res.hpp"
#include "stage/room.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {

// ---- StrikingPalm

namespace {

constexpr float kShortestBladeInForeArms = 1.3f;

StrikingPalm::Arm ArmOf(const Node& model, const std::string& side) {
    return {.foreArm = model.FindDeep(side + "ForeArm"),
            .hand = model.FindDeep(side + "Hand"),
            .finger = model.FindDeep(side + "HandMiddle1")};
}

bool IsWhole(const StrikingPalm::Arm& arm) {
    return arm.foreArm && arm.hand;
}

}  // namespace

// The bones are looked up once, so the model has to exist here; a bone that is not found stays
// empty.
StrikingPalm::StrikingPalm(Handle<Node> model)
    : model_(model), right_(ArmOf(*model, "Right")), left_(ArmOf(*model, "Left")) {}

// With a forearm of 0.25 the limit is 0.325, so a blade of 0.3 gives way to the palm. Without a
// whole right arm the answer is no, and the blade is used whatever its length.
bool StrikingPalm::Outreaches(const BladeEnds& blade) const {
    return IsWhole(right_) && Distance(blade.tip, blade.butt) <
                                  kShortestBladeInForeArms *
                                      Distance(right_.hand->Position(), right_.foreArm->Position());
}

std::optional<BladeEnds> StrikingPalm::PalmSeg() {
    if (!IsWhole(right_)) {
        return std::nullopt;
    }
    const float rightTravel = Travel(right_);
    // Right wins a tie, as on the first call, when both have travelled 0. The left hand is
    // measured only if its bones exist.
    const Arm& arm = IsWhole(left_) && Travel(left_) > rightTravel ? left_ : right_;
    const Vec3 elbow = arm.foreArm->Position();
    const Vec3 wrist = arm.hand->Position();
    // The middle finger's first bone is stretched to stand for the fingertips; without it, the
    // forearm's direction serves. A finger bone 0.1 from the wrist gives 0.24 here, and a tip 0.48
    // past the wrist.
    const Vec3 toFingertips =
        arm.finger ? 2.4f * (arm.finger->Position() - wrist) : 0.45f * (wrist - elbow);
    return BladeEnds{.tip = wrist + 2.0f * toFingertips, .butt = Lerp(elbow, wrist, 0.2f)};
}

// Measured in the model's space, so walking or turning does not count as a strike. The exchange
// stores the new place as it hands back the old one, so a second call in the same pose returns 0.
float StrikingPalm::Travel(Arm& arm) const {
    const Vec3 place = model_->ToLocal(arm.hand->Position());
    return Distance(place, std::exchange(arm.lastPlace, place).value_or(place));
}

// ---- BladeAura

namespace {

bool IsWeapon(const std::string& name) {
    return name.starts_with("WEAPON") && !Strings::Contains(name, "TASSEL");
}

}  // namespace

// May be called again and again: a weapon that has the material does not get it twice, and one
// that has since been disabled loses it. Hidden nodes are searched too, so that taking it off
// reaches them.
void BladeAura::PlusAuraAttach(bool on) {
    if (on && !material_) {
        if (const auto shader = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DFxBladeAura")) {
            material_ = std::make_shared<Material>(shader, "PLUS_BLADE_AURA");
        }
    }
    if (!model_ || !material_) {
        return;
    }
    for (const auto& weapon : model_->GetAllInTree<MeshRenderer>(Inactive::Include)) {
        if (!IsWeapon(weapon->GetNode()->Name())) {
            continue;
        }
        if (!on || !weapon->Enabled()) {
            std::erase(weapon->materials, material_);
        } else if (std::ranges::count(weapon->materials, material_) == 0) {
            weapon->materials.push_back(material_);
            BladeAxis(*weapon);
        }
    }
}

// The weapons share one material and so one axis. A left-hand weapon is skipped, to leave the
// values of the other in place.
void BladeAura::BladeAxis(const MeshRenderer& weapon) const {
    constexpr float kSwellOfLength = 0.012f;
    const Handle<Node> node = weapon.GetNode();
    if (!weapon.mesh || node->Name().ends_with("_L")) {
        return;
    }
    const Bounds& box = weapon.mesh->LocalBounds();
    const int axis = LongAxis(box).index;
    Vec3 along(0);
    along[axis] = 1;
    Vec3 hilt = box.center - along * box.extents;
    Vec3 point = box.center + along * box.extents;
    const Handle<Node> hand = model_->FindDeep("RightHand");
    // The end nearer the right hand is the hilt. A box from -0.1 to 0.9 gives the range (-0.1,
    // 0.9), or (0.9, -0.1) when the mesh points the other way. Skinned meshes skip this test, as
    // bones and not the node place their vertices.
    if (hand && !node->Get<SkinnedMeshRenderer>() &&
        Distance(node->ToWorld(point), hand->Position()) <
            Distance(node->ToWorld(hilt), hand->Position())) {
        std::swap(hilt, point);
    }
    material_->SetVector("_Axis", Vec4(along, 0));
    material_->SetVector("_AxisRange", {hilt[axis], point[axis], 0, 0});
    material_->SetFloat("_Inflate", box.Size()[axis] * kSwellOfLength);
}

void BladeAura::Show(const PlusLook& look, float pulse) const {
    if (!material_) {
        return;
    }
    // Swings between 0.7 and 1 about every 1.5 s, so the aura of tier 3 moves between 0.91 and
    // 1.3.
    const float breath = look.Sparkles() ? 0.85f + 0.15f * std::sin(4.2f * Time::Now()) : 1;
    material_->SetMainColor(look.color);
    material_->SetFloat("_Intensity", PW_AURA.at(look.tier) * breath);
    material_->SetFloat("_Pulse", pulse);
    material_->SetFloat("_Fire", look.Burns() ? 1 : 0);
}

// ---- PlusWeapon

namespace {

constexpr float kPulseDecay = 3;  ///< a second

/// Model units a second, from no swing to a full one.
constexpr Between<float> kBladeSpeeds{2.5f, 9};
constexpr Between<float> kPalmSpeeds{1, 4};

// A palm strikes when so fast a swing loses so much in one frame.
constexpr float kStrikeFrom = 0.55f;
constexpr float kStrikeDrop = 0.25f;
constexpr float kPalmLifeShare = 0.6f;
constexpr float kPalmInner = 0.35f;

}  // namespace

// Keeps a reference to the rig, which has to outlive this object. The ribbon and the particles
// belong to the host node, not to the model.
PlusWeapon::PlusWeapon(HeroRig& rig)
    : rig_(rig), palm_(rig.model), aura_(rig.model), slash_(rig.host), sparks_(rig.host) {}

bool PlusWeapon::IsOwnHero() const {
    return !rig_.instSect || Stage::room.ownFigure == rig_.figure;
}

PlusLook PlusWeapon::WantedLook() const {
    return !PlusAuraRunner::Off && IsOwnHero() ? PlusAuraRunner::Own() : PlusLook{};
}

void PlusWeapon::PlusWeaponTick(float dt) {
    UpdateLook();
    if (look_.tier == 0) {
        slash_.PlusTrailClear();
        return;
    }
    const std::optional<Edge> edge = FindEdge();
    const bool attacks = rig_.action.Plays() && rig_.clips.slots.at(rig_.action.actIdx);
    const float speed = MeasureSwing(edge, dt);
    if (edge && edge->isPalm) {
        // A strike is a sudden stop: from 0.8 to 0.5 counts, from 0.6 to 0.4 does not.
        // `lastSwing_` may only be overwritten after this test.
        const bool stops = lastSwing_ > kStrikeFrom && speed < lastSwing_ - kStrikeDrop;
        LightPalms(edge->ends.tip, attacks && stops, dt);
    }
    lastSwing_ = speed;

    const float swing = attacks ? speed : 0;
    // Rises at once with a swing and falls by 3 a second, so a full pulse takes a third of a
    // second to fade.
    pulse_ = std::max(swing, pulse_ - kPulseDecay * dt);
    aura_.Show(look_, pulse_);

    rig_.layers.blade->HideRibbon();
    // Ageing comes before the new sample, which so starts at its full life. It also runs without
    // an edge, so an old ribbon still fades.
    slash_.Age(dt, LifeOf(edge));
    if (edge) {
        Cut(*edge, swing, dt);
    }
    slash_.PlusTrailBuild(look_);
    // Tiers 3 and 4 shed sparks from a blade at rest, so they count even without a slash.
    if (!slash_.IsEmpty() || look_.Sparkles()) {
        ZARN_World3D::FxWant();
    }
}

void PlusWeapon::PlusFxDetach() {
    aura_.PlusAuraAttach(false);
    slash_.PlusTrailClear();
    sparks_.Clear();
    // Makes the next tick see a change and put everything back on if a look is still wanted, so
    // ticks have to end before this is called.
    look_.tier = 0;
}

void PlusWeapon::UpdateLook() {
    if (const PlusLook wanted = WantedLook(); wanted != look_) {
        look_ = wanted;
        // Makes the scan below due now; otherwise a new look could wait half a second for its
        // aura. The regular scan catches weapons that are swapped or hidden later.
        scan_.Hurry();
        if (look_.tier > 0) {
            Log::Info("[PLUS12] vu khi bac {} mau {}: {} phai {}", look_.tier,
                      Format::Rgba(look_.color), rig_.host->Name(), rig_.code);
        }
    }
    if (scan_.IsDue(Time::Unscaled())) {
        aura_.PlusAuraAttach(look_.tier > 0);
    }
}

// A blade is only refused when the right arm is whole, and then PalmSeg has an answer, so a short
// blade never leaves the frame without an edge.
std::optional<PlusWeapon::Edge> PlusWeapon::FindEdge() {
    if (const auto blade = rig_.layers.blade->RndBladeRoom(); blade && !palm_.Outreaches(*blade)) {
        return Edge{.ends = *blade};
    }
    if (const auto reach = palm_.PalmSeg()) {
        return Edge{.ends = *reach, .isPalm = true};
    }
    return std::nullopt;
}

float PlusWeapon::MeasureSwing(const std::optional<Edge>& edge, float dt) {
    constexpr float kSpeedSmoothing = 0.6f;  // a frame
    float speed = 0;
    if (edge) {
        const Vec3 tip = rig_.model->ToLocal(edge->ends.tip);
        // `dt` has to be above 0. The first tip seen counts as standing still.
        speed = Distance(tip, std::exchange(lastTip_, tip).value_or(tip)) / dt;
    }
    // Takes 60% of the new speed each frame, which dampens jitter. From rest, a blade tip at 10
    // gives 6 and a swing of (6 - 2.5) / 6.5 = 0.54, and 8.4 and 0.91 a frame later.
    tipSpeed_ = Lerp(tipSpeed_, speed, kSpeedSmoothing);
    const Between<float>& range = edge && edge->isPalm ? kPalmSpeeds : kBladeSpeeds;
    return InverseLerp(range.low, range.high, tipSpeed_);
}

// The glow follows both hands throughout; the burst comes only on a strike, at the tip of the
// reach. A hand without a bone or a place in the 3D world is left out.
void PlusWeapon::LightPalms(Vec3 tip, bool strikes, float dt) {
    std::vector<Vec3> hands;
    for (const Handle<Node>& hand : {palm_.Right().hand, palm_.Left().hand}) {
        if (const auto at = hand ? rig_.To3DRoom(hand->Position()) : std::nullopt) {
            hands.push_back(*at);
        }
    }
    sparks_.HandGlow(look_, hands, RoomToWorldScale(), dt);
    if (const auto at = strikes ? rig_.To3DRoom(tip) : std::nullopt) {
        sparks_.PalmBurst(look_, *at, RoomToWorldScale());
    }
}

void PlusWeapon::Cut(const Edge& edge, float swing, float dt) {
    constexpr float kLeastSwing = 0.02f;
    const auto at = [&](float share) { return rig_.To3DRoom(edge.ends.At(share)); };
    const auto inner = at(edge.isPalm ? kPalmInner : PW_INNER.at(look_.tier));
    // At tier 4 the slash spans 0.36 to 1.55 blades from the butt. A palm has no reach past its
    // tip, and its shares do not depend on the tier.
    const auto outer = at(edge.isPalm ? 1 : 1 + PW_EXT.at(look_.tier));
    const auto tip = at(1);
    if (!inner || !outer || !tip) {
        return;
    }
    if (swing > kLeastSwing) {
        slash_.Add({.tip = *outer, .inner = *inner, .strength = swing, .life = LifeOf(edge)});
    }
    // Stands outside the test above, so a blade held still sparkles too. The sparks stay on the
    // blade itself and ignore the slash's extra reach.
    if (!edge.isPalm && look_.Sparkles()) {
        sparks_.PlusParticles(look_, *inner, *tip, swing, dt);
    }
}

float PlusWeapon::LifeOf(const std::optional<Edge>& edge) const {
    return PW_LIFE.at(look_.tier) * (edge && edge->isPalm ? kPalmLifeShare : 1);
}

// Converts two points one metre apart and measures between them; 1 stands in when either has no
// place in the 3D world.
float PlusWeapon::RoomToWorldScale() const {
    const auto ground = rig_.To3DRoom(rig_.RoomGround());
    const auto above = rig_.To3DRoom(rig_.RoomGround() + kUp);
    return ground && above ? Distance(*ground, *above) : 1;
}

}  // namespace Orvessa::Keepwright
