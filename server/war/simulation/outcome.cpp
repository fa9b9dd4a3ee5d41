/*
 * Judges whether a war is over and who has won it. JudgeTheWar looks at the halls first and at the
 * clock second, and End stores the result and puts it in the news. When time runs out, the side
 * with the smaller DestroyedPercent wins. No earlier result is looked for, so judging again after
 * the end would announce it anew.
 */
#include "server/war/simulation/outcome.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

bool HasAHall(const War& war, int team) {
    return std::ranges::any_of(war.villages.all, [team](const Village& village) {
        return village.team == team && !village.fallen;
    });
}

void End(War& war, int winner, int reason) {
    war.result = {.winner = winner, .reason = reason};
    war.news.push_back({.type = BfCodes::BE_WIN, .a = winner, .b = reason});
}

}  // namespace

int DestroyedPercent(const War& war, int team) {
    constexpr float kAll = 100.0f;
    float destroyed = 0.0f;
    int villages = 0;
    for (const Village& village : war.villages.all) {
        if (village.team == team) {
            ++villages;
            const int most = std::max(war.villages.MaxHealthOf(village), 1);
            const int left = village.fallen ? 0 : war.villages.HealthOf(village);
            destroyed += 1 - static_cast<float>(left) / static_cast<float>(most);
        }
    }
    // A side with one fallen village and one at half health gives (1 + 0.5) / 2 * 100 = 75; a side
    // without villages gives 0.
    return RoundToInt(destroyed / static_cast<float>(std::max(villages, 1)) * kAll);
}

double SecondsLeft(const War& war) {
    const Rules& rules = war.rules;
    // During the preparation this counts down to the battle, not to the end of the war.
    const double end = war.IsPreparing() ? rules.preparationSeconds
                                         : rules.preparationSeconds + rules.battleSeconds;
    return war.result ? 0.0 : std::max(end - war.seconds, 0.0);
}

void JudgeTheWar(War& war) {
    const bool has0 = HasAHall(war, 0);
    const bool has1 = HasAHall(war, 1);
    if (!has0 || !has1) {
        const int survivor = has0 ? 0 : 1;
        // With both sides out of halls, survivor would wrongly read 1, so equality is tested
        // first.
        End(war, has0 == has1 ? BfCodes::DRAW : survivor, BfCodes::BY_HALL);
        return;
    }
    if (!war.IsPreparing() && SecondsLeft(war) <= 0) {
        const int lost0 = DestroyedPercent(war, 0);
        const int lost1 = DestroyedPercent(war, 1);
        // Whole percents are compared: 40.1 and 40.4 both read 40 and make a draw.
        if (lost0 == lost1) {
            End(war, BfCodes::DRAW, BfCodes::BY_NOTHING);
        } else {
            End(war, lost0 < lost1 ? 0 : 1, BfCodes::BY_POINTS);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server::Kharu
