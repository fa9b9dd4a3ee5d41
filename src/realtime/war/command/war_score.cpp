/*
 * Sums up the halls of both sides and writes the bar's text from that. `KvScoreOf` adds up damage
 * in fractions, `Destroyed` turns it into a percentage, and `KvTopText` compares the two
 * percentages for the colour.
 */
#include "realtime/war/command/war_score.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "realtime/battlefield/wording.hpp"

namespace Orvessa::Keepwright {
namespace {

// A dead hall counts as fully lost whatever its `hp` says. Otherwise 300 of 400 left gives 0.25.
// The floor of 1 avoids a division by zero where `maxHp` is 0.
float DamageOf(const BfB& hall) {
    const float left = static_cast<float>(hall.hp) / static_cast<float>(std::max(1, hall.maxHp));
    return hall.dead ? 1.0f : 1.0f - Clamp01(left);
}

/// Green while the own side has lost less, red while it has lost more.
std::string_view ColourOf(int own, int enemy) {
    if (own == enemy) {
        return "#FFFFFF";
    }
    return own < enemy ? "#8CFF8C" : "#FF8C8C";
}

std::string PurseText(const WarPurse& purse) {
    return Worded("Vàng {}   Bạc {}   Lương {}", Grouped(purse.gold), Grouped(purse.silver),
                  Grouped(purse.elixir));
}

}  // namespace

// The mean over the side's halls: one fallen and one at half strength among 5 give 1.5 / 5, so 30.
// A side without halls counts as 0 rather than dividing by zero.
int WarScore::Side::Destroyed() const {
    return halls > 0 ? RoundToInt(damage / static_cast<float>(halls) * 100.0f) : 0;
}

WarScore KvScoreOf(const std::map<int, BfB>& structures, int team) {
    WarScore score;
    for (const auto& [id, structure] : structures) {
        if (structure.kind == BfCodes::BB_HALL) {
            // Any team other than `team` is added to the enemy.
            WarScore::Side& side = structure.team == team ? score.own : score.enemy;
            ++side.halls;
            side.standing += structure.dead ? 0 : 1;
            side.damage += DamageOf(structure);
        }
    }
    return score;
}

std::string KvTopText(const WarScore& score, const std::optional<WarPurse>& purse) {
    // The colour is chosen from these rounded numbers, so it is white whenever the two percentages
    // shown are equal.
    const int own = score.own.Destroyed();
    const int enemy = score.enemy.Destroyed();
    return fmt::format(
        "{}<color=#7FD0FF>{}</color>   ·   <color=#FF8A70>{}</color>      <color={}>{}</color>",
        purse ? PurseText(*purse) + "      " : "",
        Worded("Phe ta {}/{} làng", score.own.standing, score.own.halls),
        Worded("Phe địch {}/{} làng", score.enemy.standing, score.enemy.halls),
        ColourOf(own, enemy), Worded("Phá địch {}% · Bị phá {}%", enemy, own));
}

}  // namespace Orvessa::Keepwright
