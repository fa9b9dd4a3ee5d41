/*
 * Turns the acts and hits of a room into rings, particles, dust, shakes and flashes. Acted answers
 * the start of an act, Struck its blow, and Happened a hit that the server reports. Struck gathers
 * what it knows in a Cast, and SkillFx shakes the world and then picks the look by the slot. Rings
 * go to MpRings, which keeps the discs and widens them frame by frame. MpRings, MpAim and
 * MpBattlefield are fetched from the lab and used at once, so they must be among its layers.
 */
#include "realtime/effects/skill_effects.hpp"

#include "realtime/battlefield/battlefield.hpp"
#include "realtime/control/aim.hpp"
#include "realtime/effects/blows.hpp"
#include "realtime/entities/entity.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/scene/scene_kit.hpp"
#include "sim/rooms/mp_core.hpp"
#include "world3d/post.hpp"

namespace Orvessa::Keepwright {
using namespace ZarnMpCore;
namespace {

// A ring's width in metres at first, and how long it opens.
constexpr float kFirstWidth = 0.6f;
constexpr float kLife = 0.45f;  // seconds

/// The particle effects of the sects that have their own, for each slot and for a common hit.
struct SectFx {
    // In capitals, as SectFamily2 returns it, because the search compares exactly.
    std::string_view family;
    std::array<const char*, kSlots> slots;
    const char* hit;
};
constexpr SectFx kSectFx[] = {
    {"TL", {"SK24_PEEL", "SK24_HIT", "SL_IMPACT", "TV_THUNDER"}, "SK24_HIT"},
    {"NM", {"NM96_BOLT", "NM_WATER_HIT", "NM96_BOLT", "NM_WATER_HIT"}, "NM_WATER_HIT"},
    {"TV", {"TV_THUNDER", "TV_PHANTOM_HIT", "TV_PHANTOM_HIT", "TV_THUNDER"}, "TV_TWIN_HIT"},
    {"DM", {"DM72_DARTS", "SL_IMPACT", "DM_DART_HIT", "TV_THUNDER"}, "DM_POISON_HIT"},
};
constexpr SectFx kUsualFx = {
    "", {"TV_BONLOI", "SL_IMPACT", "SL_IMPACT", "TV_THUNDER"}, "SL_IMPACT"};

// Finds the row by the first two letters of the sect's code. SL shares the row of TL, so "SLK" and
// "TLC" look alike. An empty or unlisted code gets the usual effects. The result refers to a
// constant table, so it outlives the call.
const SectFx& FxOf(std::string_view sect) {
    const std::string letters = SectFamily2(sect);
    const std::string_view family = letters == "SL" ? "TL" : std::string_view(letters);
    const auto* own = std::ranges::find(kSectFx, family, &SectFx::family);
    return own != std::end(kSectFx) ? *own : kUsualFx;
}

constexpr Color kTeamCast{0.45f, 0.8f, 1.0f};
constexpr Color kFoeCast{1.0f, 0.55f, 0.3f};
constexpr Color kAreaCast{1.0f, 0.8f, 0.35f};
constexpr Color kPressed{0.5f, 0.85f, 1.0f};
constexpr Color kHelped{0.55f, 1.0f, 0.65f};

Vec3 WayOf(int degrees) {
    return InRoom(DirectionOf(degrees));
}

}  // namespace

// The disc starts at the first width whatever the radius is; the radius counts as the goal that
// Draw opens it to.
void MpRings::Ring(Vec3 at, float radius, Color color) {
    if (lab.scene.root) {
        const Handle<Node> go = MpKit::GlowDisc(
            lab.scene.root, {.name = "skillRing", .width = kFirstWidth, .color = color});
        MpKit::LayDisc(lab.scene, go, at, radius);
        rings_.push_back({.go = go, .c = color, .maxR = radius});
    }
}

void MpRings::Draw(float dt) {
    for (Opening& ring : rings_) {
        ring.t += dt;
        const float share = std::min(ring.t / kLife, 1.0f);
        // A ring ends when its time is up or when its node is already gone. The emptied handle
        // marks it for the removal after the loop, since erasing here would upset the iteration.
        if (!ring.go || share >= 1.0f) {
            Destroy(ring.go);
            ring.go = {};
            continue;
        }
        // The square root makes it open fast and then slow down. With a radius of 1.4 m, a quarter
        // of the time gives a root of 0.5 and a width of 0.6 + (2.8 - 0.6) * 0.5 = 1.7 m, at three
        // quarters of the colour.
        const float width = std::lerp(kFirstWidth, 2 * ring.maxR, std::sqrt(share));
        ring.go->SetLocalScale({width, width, 1.0f});
        MpKit::VColor(ring.go, ring.c * (1.0f - share));
    }
    std::erase_if(rings_, [](const Opening& ring) { return !ring.go; });
}

// ---- When it shows

void MpSkillEffects::Acted(const MpAct& act) {
    const bool isOwn = act.ent == lab.link.myEnt;
    // The own dash shows in every scene, that of others just outside the town's. The ring and
    // flash of a pressed skill are for the own hero alone; others show theirs when the blow lands.
    if (act.fired == Fired::kDash && (isOwn || !ZARN_MpLab::World)) {
        DashFx(act.from);
    } else if (isOwn && Fired::IsSkill(act.fired)) {
        constexpr float kRadius = 1.4f;
        lab.Find<MpRings>()->Ring(act.from, kRadius, kPressed);
        MpFx::Efk(lab, "TV_TIP_FLASH", act.from + kUp * 1.2f, 0.8f);
    }
}

/// In the town's scene the full figures of the others show it all.
void MpSkillEffects::Struck(const MpAct& act) {
    const Ent* caster = lab.entities.Find(act.ent);
    const bool isOwn = act.ent == lab.link.myEnt;
    // A caster who has left the table has no place or sect to show, so the blow is dropped. The
    // check on the kind of act also keeps plain attacks from reaching the slot tables.
    if (caster == nullptr || !Fired::IsSkill(act.fired) || (!isOwn && ZARN_MpLab::World)) {
        return;
    }
    if (act.IsForItself()) {
        HelpFx(caster->vis);
    } else {
        SkillFx({.slot = Fired::SlotOf(act.fired),
                 .team = caster->team,
                 .sect = caster->sect,
                 .at = caster->vis,
                 .degrees = act.degrees,
                 .target = TargetOf(act, *caster)});
    }
}

// The own target comes from the aim, that of others from the act. Where there is none, or the
// target is no longer in the table, the effect lands 4 m ahead of the caster.
Vec3 MpSkillEffects::TargetOf(const MpAct& act, const Ent& caster) const {
    constexpr float kAhead = 4.0f;
    const Vec3 ahead = caster.vis + WayOf(act.degrees) * kAhead;
    if (act.ent == lab.link.myEnt) {
        const int slot = Fired::SlotOf(act.fired);
        return lab.Find<MpAim>()->SkillTarget(slot, caster.vis).value_or(ahead);
    }
    const Ent* target = lab.entities.Find(act.target);
    return target != nullptr ? target->vis : ahead;
}

void MpSkillEffects::Happened(const RoomEvent& event, int /*serverMs*/) {
    const Ent* victim = lab.entities.Find(event.target);
    // Needs a positive amount and a victim in the table. The attacker may be unknown: the empty
    // sect then leads to the usual hit effect.
    if (event.kind == MpCodes::EV_HIT && event.a > 0 && victim != nullptr) {
        const Ent* attacker = lab.entities.Find(event.source);
        MpFx::Efk(lab, FxOf(attacker != nullptr ? attacker->sect : "").hit,
                  victim->vis + kUp * 1.1f, 1.2f);
    }
}

// ---- What it looks like

void MpSkillEffects::DashFx(Vec3 at) const {
    if (lab.scene.root) {
        MpFx::Dust(lab, at, 1.2f);
        MpFx::Efk(lab, "TV_TIP_FLASH", at + kUp, 1.0f);
    }
}

void MpSkillEffects::HelpFx(Vec3 at) const {
    constexpr float kRadius = 1.8f;
    lab.Find<MpRings>()->Ring(at, kRadius, kHelped);
    MpFx::Efk(lab, "TV_TIP_FLASH", at + kUp, 1.6f);
}

// The slot indexes SK_R and the sect's effects unchecked, so callers must pass one from 0 to
// kSlots - 1. Slot 0 takes the default branch.
void MpSkillEffects::SkillFx(const Cast& cast) {
    ShakeWorld(cast);
    switch (cast.slot) {
        case 1:
            StrikeLine(cast);
            return;
        case 2:
            StrikeTarget(cast);
            return;
        case 3:
            StrikeArea(cast);
            return;
        default:
            StrikeAround(cast);
    }
}

// Starts from a blow around the caster with 80% of the skill's reach. A skill with a target moves
// it there, and a line moves it to 60% of the reach along the way; both narrow it to a fixed
// radius.
void MpSkillEffects::ShakeWorld(const Cast& cast) const {
    MpFx::Blow blow{
        .sect = cast.sect,
        .from = cast.at,
        .at = cast.at,
        .radius = SK_R[cast.slot] * 0.8f,
        .force = cast.slot == 3 ? WorldImpact::Force::HEAVY : WorldImpact::Force::MEDIUM};
    if (ShapeOf(cast.slot) == Shape::Target) {
        blow.at = cast.target;
        blow.radius = 1.2f;
    } else if (ShapeOf(cast.slot) == Shape::Line) {
        blow.at = cast.at + WayOf(cast.degrees) * (SK_R[cast.slot] * 0.6f);
        blow.radius = 1.6f;
    }
    const std::string source = fmt::format("mp_skill{}", cast.slot);
    blow.source = source;
    MpFx::React(lab, blow);
}

// Against monsters the colour tells the sect's element; between teams it tells friend from foe, as
// seen by this player.
Color MpSkillEffects::ColorOf(const Cast& cast) const {
    if (lab.fightsMonsters) {
        return ElColor(ElOf(cast.sect));
    }
    return cast.team == lab.link.myTeam ? kTeamCast : kFoeCast;
}

void MpSkillEffects::StrikeAround(const Cast& cast) {
    MpFx::Efk(lab, FxOf(cast.sect).slots[cast.slot], cast.at + kUp, 1.6f);
    lab.Find<MpRings>()->Ring(cast.at, SK_R[cast.slot], ColorOf(cast));
    MpFx::Dust(lab, cast.at, SK_R[cast.slot] * 1.4f);
}

void MpSkillEffects::StrikeLine(const Cast& cast) const {
    constexpr int kBlows = 3;
    // Dividing by a little more than the number of blows keeps the last one inside the reach. A
    // reach of 8 m would put them at 2.5, 5 and 7.5 m.
    constexpr float kGap = SK_R[1] / 3.2f;
    for (int i = 1; i <= kBlows; ++i) {
        const Vec3 at = cast.at + WayOf(cast.degrees) * (kGap * static_cast<float>(i));
        MpFx::Efk(lab, FxOf(cast.sect).slots[cast.slot], at + kUp * 0.9f, 1.1f);
        MpFx::Dust(lab, at, 1.0f);
    }
}

void MpSkillEffects::StrikeTarget(const Cast& cast) {
    // The ring and dust on the ground belong to fights with monsters; otherwise the particles at
    // the target are all that is added to the shake.
    if (lab.fightsMonsters) {
        constexpr float kRadius = 2.6f;
        lab.Find<MpRings>()->Ring(cast.target, kRadius, ColorOf(cast));
        MpFx::Dust(lab, cast.target, kRadius * 1.3f);
    }
    MpFx::Efk(lab, FxOf(cast.sect).slots[cast.slot], cast.target + kUp * 1.1f, 1.5f);
}

void MpSkillEffects::StrikeArea(const Cast& cast) {
    const float reach = SK_R[cast.slot];
    MpFx::Efk(lab, FxOf(cast.sect).slots[cast.slot], cast.at + kUp * 1.2f, 2.4f);
    lab.Find<MpRings>()->Ring(cast.at, reach, lab.fightsMonsters ? ColorOf(cast) : kAreaCast);
    MpFx::Dust(lab, cast.at, reach * 1.6f);
    // The flash covers the view rather than a place, so it depends on whether the battlefield sees
    // the caster.
    if (lab.Find<MpBattlefield>()->Sees(cast.at)) {
        ZARN_Post::Flash({1.0f, 0.9f, 0.6f, 0.35f}, 0.18f);
    }
}

}  // namespace Orvessa::Keepwright
