/*
 * Turns one landing of the blade into what the player sees. MxRealContact announces the landing,
 * settles the target and its material, and then lets that material decide the recoil and the
 * debris. Chips and puffs come from the caller with each blow, while the spark system is made at
 * the first throw and kept for later ones. The remaining functions hold no state of a contact:
 * they paint the streak's texture once and build the strips behind the blade from the trail's
 * samples.
 */
#include "heroes/attack/mx_contact.hpp"

#include <fmt/format.h>

#include "base/building/building.hpp"
#include "effects/vfx.hpp"
#include "engine/math/random_points.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/ribbon_builder.hpp"
#include "engine/scene/time.hpp"
#include "figures/hits/sprite_reactions.hpp"
#include "heroes/attack/mx_attack.hpp"
#include "heroes/attack/mx_numbers.hpp"
#include "heroes/blade/building_contact.hpp"
#include "heroes/blade/room_fx.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/signals.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {

using namespace MxStats;

// A kind that is not listed counts as wood, so a new building of metal or stone needs its own case
// here.
MxMat MatOf(Data::BuildingID kind) {
    using enum Data::BuildingID;
    switch (kind) {
        case cannon:
        case mortor:
        case airdefense:
        case hiddentesla:
        case xbow:
        case infernotower:
            return MxMat::Metal;
        case archertower:
        case wizardtower:
        case bombtower:
        case airsweeper:
            return MxMat::Stone;
        case guard:
            return MxMat::FleshCloth;
        default:
            return MxMat::Wood;
    }
}

// ---- MxDebris

namespace {

// The lower bounds stand in MxDebris::Throw: 1.4 for a chip's speed and 0.16 for a puff's size. A
// count of 0 skips its loop, so a recipe may leave out the fields of particles that it does not
// throw, as the one for metal does.
struct Recipe {
    int chips = 0;
    float chipSpeed = 0;  ///< at most
    Vec2 chipSize{0};
    Color darkChip{};
    Color lightChip{};
    int puffs = 0;
    float puffSize = 0;  ///< at most
    Color puff{};
    int sparks = 0;
};

/// By `MxMat`.
const std::array<Recipe, 4> kRecipes = {{
    {.chips = 3,
     .chipSpeed = 2.8f,
     .chipSize = {0.035f, 0.05f},
     .darkChip = {0.62f, 0.2f, 0.14f},
     .lightChip = {0.86f, 0.78f, 0.62f},
     .puffs = 2,
     .puffSize = 0.24f,
     .puff = {0.9f, 0.84f, 0.74f, 0.28f}},
    {.chips = 7,
     .chipSpeed = 2.8f,
     .chipSize = {0.045f, 0.08f},
     .darkChip = {0.8f, 0.62f, 0.38f},
     .lightChip = {0.97f, 0.86f, 0.62f},
     .puffs = 2,
     .puffSize = 0.24f,
     .puff = {0.88f, 0.78f, 0.58f, 0.34f}},
    {.chips = 5,
     .chipSpeed = 3.4f,
     .chipSize = {0.03f, 0.055f},
     .darkChip = {0.52f, 0.5f, 0.46f},
     .lightChip = {0.78f, 0.76f, 0.7f},
     .puffs = 4,
     .puffSize = 0.32f,
     .puff = {0.8f, 0.78f, 0.72f, 0.42f},
     .sparks = 3},
    {.sparks = 8},
}};

constexpr Color kWhiteHot{1, 0.97f, 0.85f};
constexpr Color kEmber{1, 0.74f, 0.32f};

}  // namespace

void MxDebris::Throw(MxMat material, Vec3 at, Vec3 swing, Vec3 flat) const {
    // The enumerator's value is the index, so kRecipes must keep the order of MxMat: flesh, wood,
    // stone, metal. MxMatCount relies on the same order.
    const Recipe& recipe = kRecipes.at(static_cast<int>(material));
    const float scale = MxOptions::MX_FXSCALE();
    Random& random = Random::Shared();
    for (int i = 0; i < recipe.chips; ++i) {
        // The weights set only the direction, since the sum is normalized and the speed is drawn
        // apart from it. Upward and random parts spread the chips around the way of the swing.
        const Vec3 way = 0.35f * swing + 0.7f * flat + 0.5f * RandomInSphere() + 0.45f * kUp;
        chips->Emit({.position = at,
                     .velocity = Normalized(way) * random.Range(1.4f, recipe.chipSpeed),
                     .life = random.Range(0.25f, 0.45f),
                     .size = scale * random.Range(recipe.chipSize.x, recipe.chipSize.y),
                     .color = Lerp(recipe.darkChip, recipe.lightChip, random.Value())});
    }
    for (int i = 0; i < recipe.puffs; ++i) {
        // Puffs keep their size whatever MX_FXSCALE says. Chips and sparks grow with it: at 1.8,
        // wood chips of 0.045 to 0.08 become 0.081 to 0.144.
        puffs->Emit({.position = at + 0.05f * RandomInSphere(),
                     .velocity = 0.25f * flat + 0.2f * RandomInSphere(),
                     .life = random.Range(0.35f, 0.6f),
                     .size = random.Range(0.16f, recipe.puffSize),
                     .color = recipe.puff});
    }
    for (int i = 0; i < recipe.sparks; ++i) {
        // Sparks glance back off the target.
        const Vec3 way = 0.5f * flat - 0.4f * swing + 0.7f * RandomInSphere() + 0.5f * kUp;
        sparks->Emit({.position = at,
                      .velocity = Normalized(way) * random.Range(2.5f, 5.0f),
                      .life = random.Range(0.08f, 0.16f),
                      .size = scale * random.Range(0.018f, 0.03f),
                      .color = Lerp(kWhiteHot, kEmber, random.Value())});
    }
}

// ---- MxContact

namespace {

// An empty node means that there is no target, and the kind then says nothing.
struct Target {
    Handle<Node> node{};
    Data::BuildingID kind{};
};

/// The building that the hero attacks in the simulation, else the one that it has just hit.
Target MxTarget() {
    const Sim::Unit* unit = Stage::HeroUnit();
    if (const Handle<Node> node = unit ? Stage::BuildingNodeAt(unit->target) : Handle<Node>()) {
        return {.node = node,
                .kind = Stage::RunningBattle()->_buildings.at(unit->target).building.id};
    }
    const Handle<Node> node = PendingHit::Target();
    // A node that carries no Building still counts as the target, with the kind's default value.
    const Handle<Building> building = node ? node->Get<Building>() : Handle<Building>();
    return {.node = node, .kind = building ? building->data().id : Data::BuildingID{}};
}

/// In heights of a character.
float RecoilOf(MxMat material) {
    // Shares of a character's height: flesh gives way by 0.075, almost five times as far as metal
    // with 0.016.
    if (material == MxMat::FleshCloth) {
        return 0.075f;
    }
    return material == MxMat::Metal ? 0.016f : 0.028f;
}

}  // namespace

bool MxContact::MxRealContact(const Blow& blow) {
    // Raised for every hero, before the part that belongs to the player's hero alone.
    AttackEvents::bladeLanded.Raise(rig_, blow.cp, blow.dir);
    // The numbers and the target are the player's hero's, not a defender's.
    const bool isHero = rig_.IsHero();
    if (isHero) {
        ++MxContacts;
        MxLastContactT = Time::Now();
        MxNumbers::OnContact();
    }
    // A hero that is not the player's gets no target here. It therefore throws the debris of
    // flesh, makes nothing recoil and adds to MxNoTarget.
    const Target target = isHero ? MxTarget() : Target();
    const MxMat material = target.node ? MatOf(target.kind) : MxMat::FleshCloth;
    MxNoTarget += target.node ? 0 : 1;
    ++MxMatCount.at(static_cast<int>(material));
    MxEv(rig_.action.atkT, fmt::format("CHAM {} {}", Data::ToString(material),
                                       target.node ? ToString(target.kind) : "(khong muc tieu)"));

    if (blow.doReact && MxOptions::MX_REACT() && target.node) {
        Recoil(target.node, material, blow.hold);
    }
    // Both systems must be there, even for metal, whose recipe uses neither of them.
    const bool throwsDebris = blow.chips && blow.puffs && MxOptions::MX_MAT();
    if (throwsDebris) {
        ThrowDebris(blow, material);
    }
    return throwsDebris;
}

void MxContact::ThrowDebris(const Blow& blow, MxMat material) {
    // Made only when debris is first thrown; until then SparkCount gives 0.
    if (!mxSparks_) {
        mxSparks_ = RoomFx::MakePS(rig_.room.GetNode(),
                                   {.name = "~MX_Sparks", .stretch = true, .gravity = 1.4f});
    }
    const Vec3 level(blow.dir.x, 0, blow.dir.z);
    // A blade that comes straight down has no level part, and normalizing it would divide by zero,
    // so the way the model faces is used instead.
    const Vec3 flat = LengthSquared(level) > 1e-6f ? Normalized(level) : rig_.model->Forward();
    const MxDebris debris{.chips = blow.chips, .puffs = blow.puffs, .sparks = mxSparks_};
    debris.Throw(material, blow.cp, blow.dir, flat);
}

void MxContact::Recoil(Handle<Node> target, MxMat material, float hold) const {
    const Vec2 gap = target->Position() - rig_.Position();
    // When both stand on the same spot there is no direction between them, and the recoil takes
    // the right-hand side.
    const Vec2 away = LengthSquared(gap) > 1e-6f ? Normalized(gap) : Vec2(1, 0);
    // The blow comes from above, so the recoil leans down the screen.
    ZarnSpriteHitReact::Run(target, {.dir = Normalized(0.55f * away + Vec2(0, -0.85f)),
                                     .hold = hold,
                                     .amp = ZARN_Vfx::CharH() * RecoilOf(material),
                                     .soft = material == MxMat::FleshCloth});
    ++MxReacts;
    if (MxOptions::MX_WFLASH()) {
        ZarnSpriteAddFlash::Run(target);
    } else {
        HitFlash::Run(target);
    }
}

// Painted on the first call and shared from then on. The width shrinks from 0.55 in the middle to
// 0.18 at the ends, so the division below never meets zero.
const Ref<Texture>& MxStreak() {
    static const Ref<Texture> streak = PaintAlpha({128, 32}, [](Vec2 point) {
        const float along = Clamp01(1 - std::pow(std::abs(point.x), 1.6f));
        const float halfWidth = along * 0.37f + 0.18f;
        const float across = std::exp(-point.y * point.y / (halfWidth * halfWidth * 0.18f));
        // The middle reaches 1.3 and is clamped to 1, which keeps a fully opaque core until the
        // product of both falloffs drops below about 0.77.
        return Clamp01(along * across * 1.3f);
    });
    return streak;
}

// ---- The look of the swing

namespace {

// Seconds in which the steel strip and the soft one fade.
constexpr float MX_LIFE_A = 0.06f;
constexpr float MX_LIFE_B = 0.09f;

/// The trail fades with age, and is not there at all where the blade was no faster than `slowest`.
float Opacity(const TrailRow& row, float life, float slowest) {
    constexpr float kToFullSpeed = 0.4f;
    // Squaring makes the trail fade fast at first: at half its life a quarter is left. With a
    // strength 0.2 above the slowest, the speed's share is 0.5, which leaves 0.125 in all.
    const float fresh = Clamp01(1 - row.age / life);
    return fresh * fresh * SmoothStep(0, 1, (row.strength - slowest) / kToFullSpeed);
}

void SteelStrip(std::span<const TrailRow> rows, MeshData& mesh) {
    RibbonBuilder strip(mesh, RibbonSides::Both);
    for (const TrailRow& row : rows) {
        const float alpha = Opacity(row, MX_LIFE_A, 0.45f);
        strip.Row({{.at = row.tip, .color = {0.93f, 0.96f, 1, 0.95f * alpha}},
                   {.at = row.Across(0.3f), .color = {0.85f, 0.9f, 1, 0}}});
    }
}

// Faint at the tip, strongest at Across(0.6f) and gone at Across(1.9f), so the veil has no hard
// outer edge. The gain scales all of it.
void SoftStrip(std::span<const TrailRow> rows, MeshData& mesh, float gain) {
    RibbonBuilder strip(mesh, RibbonSides::Both);
    for (const TrailRow& row : rows) {
        const float alpha = Opacity(row, MX_LIFE_B, 0.3f) * gain;
        strip.Row({{.at = row.tip, .color = {0.88f, 0.9f, 0.95f, 0.1f * alpha}},
                   {.at = row.Across(0.6f), .color = {0.92f, 0.93f, 0.96f, 0.17f * alpha}},
                   {.at = row.Across(1.9f), .color = {0.9f, 0.9f, 0.92f, 0}}});
    }
}

}  // namespace

// Style 'C' draws both strips and so needs the longer life, 0.09 s. With only 0.06 s of samples
// the soft strip would end before it has faded.
float MxAccentKeep(char style) {
    return style == 'A' ? MX_LIFE_A : MX_LIFE_B;
}

void MxAccentMesh(char style, std::span<const TrailSample> samples, MeshData& mesh) {
    constexpr int kRowsPerSample = 4;
    constexpr float kVeilUnderSteel = 0.55f;
    const std::vector<TrailRow> rows = SmoothTrail(samples, kRowsPerSample);
    // The two tests exclude rather than select, so 'C' passes both, as does any character other
    // than 'A' and 'B'.
    if (style != 'B') {
        SteelStrip(rows, mesh);
    }
    if (style != 'A') {
        // Under the steel strip the veil's strongest alpha falls from 0.17 to about 0.09, which
        // lets the bright edge stand out.
        SoftStrip(rows, mesh, style == 'B' ? 1 : kVeilUnderSteel);
    }
}

}  // namespace Orvessa::Keepwright
