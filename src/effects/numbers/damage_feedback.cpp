/*
 * Turns hits, heals and damage over time into floating numbers. They all go through Show, which
 * counts the kind before it hands the number on. Classify keeps a running average of plain hits,
 * while OnDotTick gathers a sum for each building that Tick later shows. The average and the sums
 * live at file level and outlast a battle, so ResetBattle has to run between two fights, or old
 * hits and building indices would carry over.
 */
#include "effects/numbers/damage_feedback.hpp"

#include <map>

#include <fmt/format.h>

#include "effects/numbers/held_numbers.hpp"
#include "engine/scene/time.hpp"
#include "sim/battle.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kSamplesToCompare = 3;
constexpr float kHeavyOverBaseline = 1.6f;
constexpr float kSmallOfBaseline = 0.5f;
constexpr float kHeavyOfHealth = 0.25f;
constexpr float kBaselineWeight = 0.125f;
constexpr float kLeastDot = 0.5f;
constexpr float kDotWindow = 0.95f;

/// The damage over time that one building has taken since `t0`.
struct DotAcc {
    float sum = 0;
    float t0 = 0;
    int kind = 0;
    Vec3 at{0};
};

float baseline = -1;  ///< the running average of the hero's hits
int samples = 0;
std::map<int, DotAcc> dotAcc;

Handle<ZARN_FloatText> Show(const FloatNumber& number) {
    ZARN_DamageFeedback::Count(number.kind);
    return ZARN_FloatText::Num(number);
}

}  // namespace

ZARN_DamageFeedback::Kind ZARN_DamageFeedback::Classify(float damage, bool skill, float maxHealth,
                                                        bool crit) {
    // Returns before the average is touched, so crits and skills do not raise the bar for plain
    // hits. A crit that is also a skill counts as a crit.
    if (crit || skill) {
        return crit ? Kind::Crit : Kind::Skill;
    }
    const bool comparable = samples >= kSamplesToCompare;
    // With an average of 100 after three hits, 160 is heavy and 49 is small. The health test needs
    // no earlier hits, and a maxHealth of 0 turns it off.
    const bool heavy = (comparable && damage >= kHeavyOverBaseline * baseline) ||
                       (maxHealth > 0 && damage >= kHeavyOfHealth * maxHealth);
    const bool small = comparable && damage < kSmallOfBaseline * baseline;
    if (damage > 0) {
        // Runs after the comparisons, so a hit is never weighed against itself. The first one sets
        // the average, and later ones move it by an eighth: from 100, a hit of 180 gives 110.
        baseline = baseline < 0 ? damage : Lerp(baseline, damage, kBaselineWeight);
        ++samples;
    }
    // Tested before small, because a hit can be both: 40 against an average of 100 is small, yet
    // heavy for a target with 100 health.
    if (heavy) {
        return Kind::Skill;
    }
    return small ? Kind::Small : Kind::Normal;
}

void ZARN_DamageFeedback::ResetBattle() {
    baseline = -1;
    samples = 0;
    dotAcc.clear();
}

Handle<ZARN_FloatText> ZARN_DamageFeedback::Hit(Kind kind, Vec3 at, float damage,
                                                std::string_view suffix, Handle<Node> follow) {
    return Show({.kind = kind,
                 .at = at + kUp * 1.6f,
                 .text = fmt::format("-{}{}", RoundToInt(damage), suffix),
                 .follow = follow});
}

Handle<ZARN_FloatText> ZARN_DamageFeedback::Heal(Vec3 at, float amount, float rel,
                                                 Handle<Node> follow) {
    return Show({.kind = Kind::Heal,
                 .at = at + kUp * 1.4f,
                 .text = fmt::format("+{}", RoundToInt(amount)),
                 .rel = rel,
                 .follow = follow});
}

Handle<ZARN_FloatText> ZARN_DamageFeedback::Reflect(Vec3 at, float amount) {
    return Show({.kind = Kind::Reflect,
                 .at = at + kUp * 1.2f,
                 .text = fmt::format("phản {}", RoundToInt(amount))});
}

void ZARN_DamageFeedback::OnDotTick(int building, float damage, int kind) {
    // Counts every call, also those that the checks below drop.
    ++DotTicks;
    const std::shared_ptr<Battle> battle = Stage::LiveBattle();
    if (damage < kLeastDot || !battle || !InRange(building, battle->_buildings)) {
        return;
    }
    // try_emplace leaves an existing entry alone, so t0 stays at the first tick and steady damage
    // cannot put off its number.
    DotAcc& window = dotAcc.try_emplace(building, DotAcc{.t0 = Time::Now()}).first->second;
    window.sum += damage;
    window.kind = kind;
    window.at = Stage::SimToWorld(battle->_buildings[building].worldCenterPosition);
}

void ZARN_DamageFeedback::Tick() {
    NumberHolders::Tick();
    // The header has no increment: erase returns the next entry, and the kept ones step on by
    // themselves. The number is shown before the erase, which ends the life of window.
    for (auto entry = dotAcc.begin(); entry != dotAcc.end();) {
        const DotAcc& window = entry->second;
        if (Time::Now() - window.t0 < kDotWindow) {
            ++entry;
            continue;
        }
        Show({.kind = Kind::Dot,
              .at = window.at + Vec3(-0.35f, 1, 0),
              .text = fmt::format("-{}", RoundToInt(window.sum)),
              .dotKind = window.kind});
        entry = dotAcc.erase(entry);
    }
}

void ZARN_DamageFeedback::Count(Kind kind) {
    // Indexed by the value of Kind, so the order here must follow the enum. Kind 0 has no counter,
    // and at throws for a value beyond the table.
    static constexpr std::array<int*, ZARN_FloatText::kKindCount> kByKind{
        nullptr,  &CntNormal, &CntHeavy,   &CntHeal, &CntElement,
        &CntCrit, &CntDot,    &CntReflect, &CntSmall};
    if (int* counter = kByKind.at(static_cast<std::size_t>(kind))) {
        ++*counter;
    }
}

std::string ZARN_DamageFeedback::Report() {
    using Texts = ZARN_FloatText;
    // The element count is read from ZARN_FloatText, since those numbers go to Num directly and
    // pass Count by.
    return fmt::format(
        "so: nho {} thuong {} manh {} chi man {} he {} DOT {} (tick {}) hoi {} phan {} | o {} "
        "quay vong {} | pool tao {} dung lai {} dinh song {}",
        CntSmall, CntNormal, CntHeavy, CntCrit, Texts::KindCount[static_cast<int>(Kind::Element)],
        CntDot, DotTicks, CntHeal, CntReflect, Texts::SlotUses, Texts::SlotRecycles, Texts::Created,
        Texts::Reused, Texts::PeakLive);
}

}  // namespace Orvessa::Keepwright
