/*
 * Trades four stones of one level for one of the next, at a silver price and chance from the
 * rules. One request makes up to 50 attempts inside a single EditHero, each with its own draw. The
 * result is ok once one attempt was made, and a success once one succeeded.
 */
#include "core/numbers.hpp"
#include "server/forge/forge.hpp"
#include "server/forge/rules.hpp"
#include "server/hero/luck.hpp"
#include "server/ledger/purse.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kMostMerges = 50;
/// The other half of the four comes back.
constexpr int kLostInAFailure = 2;

std::string KeyOf(StoneKind kind, int level) {
    return fmt::format("{}{}", kind == StoneKind::Forge ? kForgeStonePrefix : kWashStonePrefix,
                       level);
}

/// The silver goes either way.
bool TryOnce(Realm& realm, AccountId player, StoneKind kind, int level, const MergeStep& step) {
    // The draw is 0 to 99, so a rate of 30 wins on 0 to 29.
    const bool success = LuckOf(realm).Range(0, 100) < step.rate;
    const int used = success ? kStonesPerMerge : kLostInAFailure;
    // Merge has checked silver and stones just before, so a refusal here is a broken assumption,
    // and no stone is given for it.
    if (!Take(realm, player, {Currency::bac, step.silver}, Cause::forge) ||
        !UseUp(realm, player, KeyOf(kind, level), used, Cause::forge)) {
        throw std::logic_error("the forge took what it had not looked for");
    }
    if (success) {
        GiveNew(realm, player, KeyOf(kind, level + 1), Cause::forge);
    }
    return success;
}

}  // namespace

ForgeResult Merge(Realm& realm, AccountId player, StoneKind kind, int level, int times) {
    const ForgeRules& rules = ForgeRulesOf(realm);
    const std::vector<MergeStep>& steps = kind == StoneKind::Forge ? rules.merge : rules.washMerge;
    ForgeResult result;
    // Levels count from 1 and steps from 0: level 3 reads steps[2].
    if (!InRange(level - 1, steps) || times < 1 || times > kMostMerges) {
        result.message = "Không ghép được đá này.";
        return result;
    }
    const MergeStep& step = steps[level - 1];
    int successes = 0;
    int failures = 0;
    EditHero(realm, player, [&](Hero& hero) {
        // Both stocks are read anew before each attempt. With 9 stones, a success leaves 5 and a
        // failure then 3, which ends the loop however many times were asked for.
        while (successes + failures < times && hero.silver >= step.silver &&
               hero.CountOf(KeyOf(kind, level)) >= kStonesPerMerge) {
            ++(TryOnce(realm, player, kind, level, step) ? successes : failures);
        }
    });
    result.ok = successes + failures > 0;
    result.success = successes > 0;
    result.message = result.ok ? fmt::format("Ghép {} lần: {} thành công, {} thất bại.",
                                             successes + failures, successes, failures)
                               : "Cần 4 viên cùng cấp và đủ Bạc.";
    return result;
}

}  // namespace Orvessa::Keepwright::Server
