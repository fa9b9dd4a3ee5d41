/*
 * Shows the elemental part of a blow as its own number, with a sound and a flash. Consume takes
 * the hits that the battle has queued, drops the weak and the too frequent ones, finds the place
 * of the rest and passes them to Present, which sets off everything visible and audible. The times
 * in last are shared by all calls and keep one defender from being covered in numbers.
 */
#include "effects/numbers/elem_feedback.hpp"

#include <map>

#include "core/format.hpp"
#include "core/log.hpp"
#include "data/elements.hpp"
#include "effects/hooks.hpp"
#include "effects/numbers/float_text.hpp"
#include "effects/numbers/held_numbers.hpp"
#include "effects/vfx_host.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/audio/skill_audio.hpp"
#include "sprites/beauty_raw.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Shows the elements' advantages in a fight.
constexpr OnUnlessZero ShowsElements{"-zarnelemfx"};

using ElemHit = Battle::ZarnElemHit;

constexpr float kLeastDelta = 0.5f;
constexpr float kGapOnOneDefender = 0.4f;
constexpr int kHitsLogged = 20;

/// When each defender (on a unit or not, and its index) last showed a number.
std::map<std::pair<bool, int>, float> last;

// Only a hit that passes renews the time, so a steady stream still shows a number every 0.4 s or
// so: after one at 10.0, a hit at 10.3 is refused and one at 10.5 passes. A new defender passes at
// once, without a comparison with the 0 that its entry starts with.
bool PassesThrottle(const ElemHit& hit) {
    const auto [entry, isFirst] = last.try_emplace({hit.onUnit, hit.index});
    if (!isFirst && Time::Now() - entry->second < kGapOnOneDefender) {
        return false;
    }
    entry->second = Time::Now();
    return true;
}

// Gives nothing when the index is outside its list, and Consume then skips the hit.
std::optional<Vec3> PlaceOf(const Battle& battle, const ElemHit& hit) {
    if (hit.onUnit && InRange(hit.index, battle._units)) {
        return Stage::SimToWorld(battle._units[hit.index].position);
    }
    if (!hit.onUnit && InRange(hit.index, battle._buildings)) {
        return Stage::SimToWorld(battle._buildings[hit.index].worldCenterPosition);
    }
    return std::nullopt;
}

void ShowNumber(const ElemHit& hit, Vec3 at) {
    const std::string text =
        fmt::format("{}{}", hit.delta < 0 ? "−" : "+", RoundToInt(std::abs(hit.delta)));
    // Captures copies, the hit included, because NumberHolders may call this after the caller's
    // hit is gone.
    const std::function<void()> show = [=] {
        ZARN_FloatText::Num({.kind = ZARN_FloatText::Kind::Element,
                             .at = at + Vec3(0.55f, 1.2f, 0),
                             .text = text,
                             .rel = ZARN_FloatText::MainE(hit.kind != 0),
                             .element = hit.atkElem,
                             .advantage = hit.rel > 0});
    };
    // The main number of a plain blow on a building may be waiting for the weapon to land.
    if (hit.kind != 0 || hit.onUnit || !NumberHolders::OfferExtra(show)) {
        // Reached at once for units and for kinds other than 0, and also when OfferExtra declines;
        // if it accepts, showing the number is left to it.
        show();
    }
    // Present raises Shown after this call, so exactly the values 0 to 19 are logged.
    if (ZARN_ElemFeedback::Shown < kHitsLogged) {
        Log::Info("[ZARN_ELEMFX] {} rel={} atk={} def={} kind={} unit={} profile={}", text, hit.rel,
                  hit.atkElem, hit.defElem, hit.kind, Format::Bool(hit.onUnit),
                  Data::ActiveElements().tuning.zarnElemProfile);
    }
}

void Present(const Battle& battle, const ElemHit& hit, Vec3 at) {
    const bool advantage = hit.rel > 0;
    ShowNumber(hit, at);
    ++(advantage ? ZARN_ElemFeedback::Adv : ZARN_ElemFeedback::Dis);
    ZARN_SkillAudio::Elemental(hit.atkElem, hit.rel, at, /*heroAttack=*/!hit.onUnit);
    EffectHooks::captureShots({.name = advantage ? "ELEM_HIT_ADV" : "ELEM_HIT_DIS",
                               .at = at,
                               .count = 10,
                               .every = 2,
                               .maxPer = 4});
    ZARN_ElemFeedback::ElemFlash(battle, hit, ZARN_FloatText::ElemColor(hit.atkElem, advantage),
                                 advantage);
    ++ZARN_ElemFeedback::Shown;
}

}  // namespace

bool ZARN_ElemFeedback::On() {
    return ShowsElements() && !ZARN_BeautyRaw::On();
}

void ZARN_ElemFeedback::Consume(Battle& battle) {
    // Empties the queue even when the display is off; otherwise it would keep growing and old hits
    // would appear once it is on.
    const std::vector<ElemHit> hits = std::exchange(battle.zarnElemHits, {});
    if (hits.empty() || !On()) {
        return;
    }
    for (const ElemHit& hit : hits) {
        // The throttle is asked last because it records the time: a hit with no advantage or a
        // tiny change must not use up the defender's turn.
        if (hit.rel == 0 || std::abs(hit.delta) < kLeastDelta || !PassesThrottle(hit)) {
            continue;
        }
        if (const std::optional<Vec3> at = PlaceOf(battle, hit)) {
            Present(battle, hit, *at);
        }
    }
}

// Buildings are found by index, but units by their database ID, which needs the range check first.
// If nothing is found, struck stays empty and no host reacts. An advantage flashes stronger and
// longer, 0.55 for 0.12 against 0.22 for 0.08.
void ZARN_ElemFeedback::ElemFlash(const Battle& battle, const ElemHit& hit, Color color,
                                  bool advantage) {
    Handle<Node> struck;
    if (!hit.onUnit) {
        struck = Stage::BuildingNodeAt(hit.index);
    } else if (InRange(hit.index, battle._units)) {
        struck = Stage::UnitNode(battle._units[hit.index].unit.databaseID);
    }
    if (const Handle<ZARN_VfxHost> host = ZARN_VfxHost::Of(struck)) {
        host->HitReact({.color = color.WithAlpha(advantage ? 0.55f : 0.22f),
                        .flash = advantage ? 0.12f : 0.08f});
    }
}

}  // namespace Orvessa::Keepwright
