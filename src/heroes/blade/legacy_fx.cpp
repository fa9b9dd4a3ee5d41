/*
 * Draws the sabre's fading trail and the burst of effects when a blow lands. LegacyTrail puts two
 * marks on the weapon, samples them in each update and builds a ribbon from the samples. LegacyFx
 * owns such a trail and, on Contact, places a flash between those marks, throws sparks along the
 * trail's last tip move, raises dust and lets a waiting building flash. The trail is constructed
 * first, so its marks can exist before any contact asks for them. The two are switched apart: the
 * trail by the second motion set, the burst by effect mode 1.
 */
#include "heroes/blade/legacy_fx.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/math/directions.hpp"
#include "engine/math/random_points.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "figures/hits/sprite_reactions.hpp"
#include "heroes/attack/attack_chain.hpp"
#include "heroes/attack/fixed_skills.hpp"
#include "heroes/blade/building_contact.hpp"
#include "heroes/blade/room_fx.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/look/model_parts.hpp"

namespace Orvessa::Keepwright {

// ---- LegacyTrail

namespace {

// Seconds of the action in which the trail is recorded, when there are no contact effects.
constexpr float StrikeFrom = 0.34f;
constexpr float StrikeTo = 0.8f;

// For SK_A to SK_C: the seconds of trail before the contact, and the life of a sample.
constexpr std::array SK_TRAIL_PRE{0.22f, 0.3f, 0.3f};
constexpr std::array SK_TRAIL_LIFE{0.12f, 0.16f, 0.14f};

constexpr float kSlowestStrike = 5;  // metres a second

struct TrailColors {
    Color tip;
    Color root;
};
// The inner edge is fully transparent in each set of colours, which gives the ribbon a soft side
// towards the grip and a bright one at the tip.
constexpr TrailColors kPlain{.tip = {1, 0.96f, 0.85f}, .root = {1, 0.85f, 0.55f, 0}};
constexpr TrailColors kSteel{.tip = {1, 0.97f, 0.88f}, .root = {0.85f, 0.62f, 0.32f, 0}};
constexpr TrailColors kGold{.tip = {1, 0.86f, 0.52f}, .root = kSteel.root};
constexpr TrailColors kEmber{.tip = {1, 0.84f, 0.5f}, .root = {0.56f, 0.18f, 0.14f, 0}};
constexpr std::array kSkillColors{kSteel, kGold, kEmber};

// The first node in tree order whose name has this prefix is taken; a model without one gets an
// empty handle, and SetupTrail then leaves the figure without marks or ribbon.
Handle<Node> FindSabre(const Node& model) {
    for (const Handle<Node>& node : model.Tree()) {
        if (node->Name().starts_with("WEAPON_DAI_DAO")) {
            return node;
        }
    }
    return {};
}

/// From the weapon's origin to its far end, in its own space.
Vec3 ReachOf(const Node& weapon) {
    const Handle<MeshRenderer> shape = weapon.Get<MeshRenderer>();
    // Without a mesh there are no bounds to measure, so a box centred 0.4 up with half sides of
    // 0.5 decides the reach.
    const Bounds bounds = shape && shape->mesh
                              ? shape->mesh->LocalBounds()
                              : Bounds{.center = 0.4f * kUp, .extents = Vec3(0.5f)};
    const LongAxis axis(bounds);
    return axis.towardsTip * axis.reach;
}

Handle<Node> AddMark(Handle<Node> weapon, std::string name, Vec3 at) {
    const Handle<Node> mark = Node::Create(std::move(name), weapon);
    mark->SetLocalPosition(at);
    return mark;
}

}  // namespace

LegacyTrail::LegacyTrail(HeroRig& rig) : rig_(rig), fxMode_(HeroSwitches::FxMode()) {
    if (HeroSwitches::M2()) {
        SetupTrail();
    }
}

void LegacyTrail::SetupTrail() {
    const Handle<Node> weapon = FindSabre(*rig_.model);
    if (!weapon) {
        return;
    }
    const Vec3 reach = ReachOf(*weapon);
    HeroMarks& marks = rig_.marks;
    marks.tipT = AddMark(weapon, "~ZARN3D_Tip", 0.97f * reach);
    // The inner mark sits farther out in mode 1, which narrows the ribbon: with a reach of 1 it
    // runs from 0.62 to 0.97, otherwise from 0.45 to 0.97.
    marks.rootT = AddMark(weapon, "~ZARN3D_TrailRoot", (fxMode_ == 1 ? 0.62f : 0.45f) * reach);
    Log::Info("[ZARN3D] trail tip {} world len {}", Format::Vector(marks.tipT->LocalPosition()),
              Format::Number(Distance(marks.tipT->Position(), weapon->Position()), "0.00"));
    ribbon_ = MakeRibbon(
        {.name = "~ZARN3D_Trail", .parent = rig_.room.GetNode(), .layer = HeroRoom::LAYER},
        Material::DefaultSprite());
}

// The order matters: samples age before the new one joins them, the speed is brought up to date
// before IsStriking tests it, and the mesh is built last so that it includes the present pose.
// Building goes on outside a strike too, so that the remaining samples can fade.
void LegacyTrail::UpdateTrail(float dt) {
    HeroMarks& marks = rig_.marks;
    if (!marks.tipT || !ribbon_) {
        return;
    }
    const float life = SampleLife();
    // The life follows the present action, even for samples recorded during an earlier one.
    for (TrailSample& sample : samples_) {
        sample.life = life;
    }
    AgeTrail(samples_, dt);

    const Vec3 tip = marks.tipT->Position();
    // Before a first pose has been stored, the move is zero; the difference from an unset
    // `prevTip` would look like a huge swing.
    tipMove_ = hasPrevTip_ ? tip - marks.prevTip : Vec3(0);
    // Smoothing evens out jumps between frames: from 5, a measured 10 gives 5 + 0.6 * 5 = 8.
    tipSpeed_ = Lerp(tipSpeed_, Length(tipMove_) / dt, 0.6f);
    marks.prevTip = tip;
    hasPrevTip_ = true;
    if (marks.rootT && IsStriking()) {
        samples_.push_back(
            {.tip = tip, .inner = marks.rootT->Position(), .strength = tipSpeed_, .life = life});
    }
    BuildMesh();
}

// An action before SK_A yields no skill, which sends the callers to their values for ordinary
// attacks. SK_A itself yields 0, the first entry of each skill table.
std::optional<int> LegacyTrail::Skill() const {
    const int skill = rig_.action.actIdx - HeroSlot::SK_A;
    return skill >= 0 ? std::optional(skill) : std::nullopt;
}

float LegacyTrail::SampleLife() const {
    if (const std::optional<int> skill = Skill()) {
        return SK_TRAIL_LIFE.at(*skill);
    }
    return fxMode_ == 1 ? 0.11f : 0.18f;
}

bool LegacyTrail::IsStriking() const {
    const auto isBetween = [time = rig_.action.atkT](float from, float to) {
        return from <= time && time <= to;
    };
    if (fxMode_ < 0) {
        return isBetween(StrikeFrom, StrikeTo);
    }
    // Slow tip movement leaves no trail even inside the window, so a wind-up or a pause near the
    // contact stays clear.
    if (fxMode_ == 0 || tipSpeed_ <= kSlowestStrike) {
        return false;
    }
    if (const std::optional<int> skill = Skill()) {
        const float contact = SK_CONTACT().at(*skill);
        return isBetween(contact - SK_TRAIL_PRE.at(*skill), contact + 0.12f);
    }
    // For an ordinary attack with its contact at 0.4, samples are taken from 0.24 to 0.54.
    const float contact = AttackChain::ContactS();
    return isBetween(contact - 0.16f, contact + 0.14f);
}

void LegacyTrail::BuildMesh() const {
    constexpr float kFastestStrike = 15;
    constexpr int kRowsPerSample = 4;
    // Clearing comes before the early return; otherwise the last drawn ribbon would hang in the
    // air when the samples run out.
    RibbonBuilder strip(ClearRibbon(*ribbon_), RibbonSides::Both);
    if (Count(samples_) < 2) {
        return;
    }
    // In mode 1 an ordinary attack borrows the first skill's colours; the other modes use the
    // plain ones for every action.
    const TrailColors& colors = fxMode_ == 1 ? kSkillColors.at(Skill().value_or(0)) : kPlain;
    for (const TrailRow& row : SmoothTrail(samples_, kRowsPerSample)) {
        const float speed =
            InverseLerp(kSlowestStrike, kFastestStrike, samples_[row.sample].strength);
        // With a freshness of 0.5 and a speed of 0.5, mode 1 gives about 0.41 * 0.775 = 0.31,
        // while the other modes give 0.4 whatever the speed.
        const float alpha = fxMode_ == 1 ? std::pow(row.Freshness(), 1.3f) * Lerp(0.55f, 1, speed)
                                         : 0.8f * row.Freshness();
        strip.Row({{row.tip, colors.tip.WithAlpha(alpha)}, {row.inner, colors.root}});
    }
}

// ---- LegacyFx

namespace {

constexpr Color kHotSpark{1, 0.95f, 0.8f};
constexpr Color kCoolSpark{1, 0.62f, 0.2f};

}  // namespace

// The swing and a random offset weigh the same, so sparks scatter widely around the blow, with a
// slight lift. The result is a pure direction, which ThrowSparks multiplies by a speed.
Vec3 LegacyFx::Blow::SparkDirection() const {
    return Normalized(0.9f * (swingDir + RandomInSphere()) + 0.3f * kUp);
}

Color LegacyFx::SparkColor() {
    return Lerp(kHotSpark, kCoolSpark, Random::Shared().Value());
}

LegacyFx::LegacyFx(HeroRig& rig) : rig_(rig), trail_(rig) {
    if (HeroSwitches::FxMode() == 1) {
        SetupFx();
    }
}

void LegacyFx::SetupFx() {
    const Handle<Node> room = rig_.room.GetNode();
    // Once the spark system exists the others have been made as well, so a repeated call would
    // only duplicate them.
    if (fxSpark || !room) {
        return;
    }
    fxSpark = RoomFx::MakePS(room, {.name = "~ZARN3D_Spark", .stretch = true, .gravity = 1.2f});
    fxDust = RoomFx::MakePS(room, {.name = "~ZARN3D_Dust", .gravity = -0.05f});
    fxFlash_ = RoomFx::MakeFlash(room, "~ZARN3D_Flash");
}

void LegacyFx::Contact() {
    ++FxContacts;
    const HeroMarks& marks = rig_.marks;
    // FxContacts has gone up by now, drawn or not. Leaving here also leaves the pending hit for
    // someone else to take.
    if (!marks.tipT || !fxSpark) {
        return;
    }
    ThrowSparks(FlashOnBlade());
    RaiseDust(marks.tipT->Position());
    // The building flashes as the blade is seen to land, not when the simulation said so.
    if (const Handle<Node> struck = PendingHit::Target()) {
        HitFlash::Run(struck);
        PendingHit::Clear();
    }
}

LegacyFx::Blow LegacyFx::FlashOnBlade() {
    const HeroMarks& marks = rig_.marks;
    const Vec3 tip = marks.tipT->Position();
    // The flash sits seven tenths of the way from the inner mark to the tip, on the blade itself;
    // without an inner mark it falls back to the tip.
    const Vec3 at = marks.rootT ? Lerp(marks.rootT->Position(), tip, 0.7f) : tip;
    flashAge_ = 0;
    fxFlash_->SetEnabled(true);
    fxFlash_->GetNode()->SetPosition(at);
    // The flash takes the camera's rotation at the contact and is not turned again while it fades.
    fxFlash_->GetNode()->SetRotation(rig_.room.GetCamera()->GetNode()->Rotation());
    // A contact comes before its frame's pose, when the tip still stands at `prevTip`.
    return {.at = at, .swingDir = DirectionOr(trail_.TipMove(), kForward)};
}

void LegacyFx::ThrowSparks(const Blow& blow) const {
    constexpr int kSparks = 20;
    Random& random = Random::Shared();
    for (int i = 0; i < kSparks; ++i) {
        fxSpark->Emit({.position = blow.at,
                       .velocity = blow.SparkDirection() * random.Range(3.5f, 8.5f),
                       .life = random.Range(0.18f, 0.38f),
                       .size = random.Range(0.08f, 0.14f),
                       .color = SparkColor()});
    }
}

void LegacyFx::RaiseDust(Vec3 above) const {
    constexpr int kDustPuffs = 10;
    constexpr Color kDust{0.8f, 0.72f, 0.6f, 0.5f};
    Random& random = Random::Shared();
    // Dust belongs on the ground, so only the tip's place in plan counts and the height comes from
    // the room.
    const Vec3 onGround = Level(above) + kUp * rig_.RoomGround().y;
    for (int i = 0; i < kDustPuffs; ++i) {
        // One random point sets both the start and the heading, so puffs drift apart from the
        // centre. The constant 0.45 keeps the vector from being zero when that point is.
        const Vec2 out = RandomInDisc();
        fxDust->Emit({.position = onGround + Vec3(0.2f * out.x, 0.05f, 0.2f * out.y),
                      .velocity = Normalized(Vec3(out.x, 0.45f, out.y)) * random.Range(1.2f, 2.6f),
                      .life = random.Range(0.45f, 0.8f),
                      .size = random.Range(0.45f, 1.0f),
                      .color = kDust});
    }
}

void LegacyFx::UpdateFx(float dt) {
    constexpr float kFlashSeconds = 0.14f;
    constexpr Color kFlash{1, 0.97f, 0.88f};
    if (!flashAge_) {
        return;
    }
    // The age is advanced and read in one step. After 0.07 s of the 0.14 done is 0.5, which gives
    // a width of about 1.69 and an alpha of 0.65.
    const float done = (*flashAge_ += dt) / kFlashSeconds;
    if (done >= 1) {
        fxFlash_->SetEnabled(false);
        // Emptying the age makes later updates return at once until FlashOnBlade sets it to 0
        // again.
        flashAge_.reset();
        return;
    }
    const float width = Lerp(0.7f, 2.1f, std::sqrt(done));
    fxFlash_->GetNode()->SetLocalScale({width, 0.6f * width, 1});
    fxFlash_->color = kFlash.WithAlpha(Clamp01(1.3f * (1 - done)));
}

}  // namespace Orvessa::Keepwright
