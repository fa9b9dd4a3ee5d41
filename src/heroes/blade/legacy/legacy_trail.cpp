/*
 * Draws a fading ribbon behind the sabre by sampling two marks on its blade in each update. The
 * constructor adds the marks and the ribbon when the second motion set is on and the model has
 * such a weapon; without them UpdateTrail does nothing. An update ages the old samples, measures
 * the tip's move and speed, records a new sample if the action is within its strike window, and
 * rebuilds the mesh. The tip mark and its last place live in the rig's marks, which other code can
 * read, while the samples stay here.
 */
#include "heroes/blade/legacy/legacy_trail.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "heroes/attack/sect/attack_chain.hpp"
#include "heroes/blade/skill_contact.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/figure/hero_switches.hpp"
#include "heroes/look/model_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// Seconds of the action in which the trail is recorded, when there are no contact effects.
constexpr float StrikeFrom = 0.34f;
constexpr float StrikeTo = 0.8f;

// For SK_A to SK_C: the seconds of trail before the contact, and the life of a sample.
constexpr std::array SK_TRAIL_PRE{0.22f, 0.3f, 0.3f};
constexpr std::array SK_TRAIL_LIFE{0.12f, 0.16f, 0.14f};

constexpr float kSlowestStrike = 5;  // metres a second
constexpr float kFastestStrike = 15;
constexpr int kRowsPerSample = 4;

struct TrailColors {
    Color tip;
    Color root;
};
// Each root colour has an alpha of 0, so the ribbon is strongest at the tip and melts away towards
// the grip.
constexpr TrailColors kPlain{.tip = {1, 0.96f, 0.85f}, .root = {1, 0.85f, 0.55f, 0}};
constexpr TrailColors kSteel{.tip = {1, 0.97f, 0.88f}, .root = {0.85f, 0.62f, 0.32f, 0}};
constexpr TrailColors kGold{.tip = {1, 0.86f, 0.52f}, .root = kSteel.root};
constexpr TrailColors kEmber{.tip = {1, 0.84f, 0.5f}, .root = {0.56f, 0.18f, 0.14f, 0}};
constexpr std::array kSkillColors{kSteel, kGold, kEmber};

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
    // A weapon without a mesh is treated as a box with half sides of 0.5, centred 0.4 above its
    // origin, so that the marks still get a place.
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
    // The marks are children of the weapon and follow its pose. In mode 1 the ribbon covers 0.97 -
    // 0.62 = 0.35 of the reach, otherwise a broader 0.52.
    marks.rootT = AddMark(weapon, "~ZARN3D_TrailRoot", (fxMode_ == 1 ? 0.62f : 0.45f) * reach);
    Log::Info("[ZARN3D] trail tip {} world len {}", Format::Vector(marks.tipT->LocalPosition()),
              Format::Number(Distance(marks.tipT->Position(), weapon->Position()), "0.00"));
    ribbon_ = MakeRibbon(
        {.name = "~ZARN3D_Trail", .parent = rig_.room.GetNode(), .layer = HeroRoom::LAYER},
        Material::DefaultSprite());
}

void LegacyTrail::UpdateTrail(float dt) {
    HeroMarks& marks = rig_.marks;
    if (!marks.tipT || !ribbon_) {
        return;
    }
    const float life = SampleLife();
    // Older samples take the present action's life as well, so a change of action alters how fast
    // the whole trail fades instead of leaving stretches with different lives.
    for (TrailSample& sample : samples_) {
        sample.life = life;
    }
    AgeTrail(samples_, dt);

    const Vec3 tip = marks.tipT->Position();
    // The first pose has nothing to compare with, so it counts as no move; otherwise the unset
    // `prevTip` would give a false leap and a burst of speed.
    tipMove_ = hasPrevTip_ ? tip - marks.prevTip : Vec3(0);
    // Six tenths of the new measurement are taken at once: a smoothed 5 and a measured 15 give 11.
    // This must come before IsStriking, which tests the result.
    tipSpeed_ = Lerp(tipSpeed_, Length(tipMove_) / dt, 0.6f);
    marks.prevTip = tip;
    hasPrevTip_ = true;
    if (marks.rootT && IsStriking()) {
        samples_.push_back(
            {.tip = tip, .inner = marks.rootT->Position(), .strength = tipSpeed_, .life = life});
    }
    BuildMesh();
}

std::optional<int> LegacyTrail::Skill() const {
    // Slots before SK_A give a negative number and thus no skill. The others index tables of three
    // entries, so the result has to stay within 0 to 2.
    const int skill = rig_.action.actIdx - HeroSlot::SK_A;
    return skill >= 0 ? std::optional(skill) : std::nullopt;
}

float LegacyTrail::SampleLife() const {
    if (const std::optional<int> skill = Skill()) {
        return SK_TRAIL_LIFE.at(*skill);
    }
    return fxMode_ == 1 ? 0.11f : 0.18f;
}

// A mode below 0 uses fixed times and ignores speed, and mode 0 records nothing. Above 0 the tip
// must be fast and the time close to the contact: for SK_A with a contact at 0.5, that is from
// 0.28 to 0.62.
bool LegacyTrail::IsStriking() const {
    const auto isBetween = [time = rig_.action.atkT](float from, float to) {
        return from <= time && time <= to;
    };
    if (fxMode_ < 0) {
        return isBetween(StrikeFrom, StrikeTo);
    }
    if (fxMode_ == 0 || tipSpeed_ <= kSlowestStrike) {
        return false;
    }
    if (const std::optional<int> skill = Skill()) {
        const float contact = SK_CONTACT().at(*skill);
        return isBetween(contact - SK_TRAIL_PRE.at(*skill), contact + 0.12f);
    }
    const float contact = AttackChain::ContactS();
    return isBetween(contact - 0.16f, contact + 0.14f);
}

void LegacyTrail::BuildMesh() const {
    // The ribbon is cleared before the samples are counted, so that the last remnant vanishes once
    // fewer than two are left to span a strip.
    RibbonBuilder strip(ClearRibbon(*ribbon_), RibbonSides::Both);
    if (Count(samples_) < 2) {
        return;
    }
    const TrailColors& colors = fxMode_ == 1 ? kSkillColors.at(Skill().value_or(0)) : kPlain;
    for (const TrailRow& row : SmoothTrail(samples_, kRowsPerSample)) {
        const float speed =
            InverseLerp(kSlowestStrike, kFastestStrike, samples_[row.sample].strength);
        // In mode 1 a faster swing shows more strongly: a sample at 10 metres a second gives a
        // speed of 0.5 and a factor of 0.775. The other modes fade with age alone, from 0.8.
        const float alpha = fxMode_ == 1 ? std::pow(row.Freshness(), 1.3f) * Lerp(0.55f, 1, speed)
                                         : 0.8f * row.Freshness();
        strip.Row({{row.tip, colors.tip.WithAlpha(alpha)}, {row.inner, colors.root}});
    }
}

}  // namespace Orvessa::Keepwright
