/*
 * Two phases that check what an account keeps. VerifyDefence logs and pictures the army and
 * buildings after a restart, and RepeatBattle fights stage 1 over and over, logging stars, damage
 * and hits so that the rounds can be compared.
 */
#include "autopilot/scenarios/defence/phases.hpp"
#include "autopilot/steps/battle.hpp"
#include "autopilot/steps/fight.hpp"
#include "autopilot/steps/garrison.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "core/numbers.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {

Steps VerifyDefence(Autopilot& run) {
    const auto state = Autopilot::S();
    run.L("SAU KHOI DONG LAI: {} | {} | Vo Duong {} Tang Kinh {} Don Thu {}", S3(), Army(),
          state->voDuongLevel, state->tangKinhLevel, state->donThuLevel);
    co_await OpenPanel(run, "army");
    co_await run.Shot("15_RESTART_PERSISTENCE");
    co_await CloseToHome(run);
}

Steps RepeatBattle(Autopilot& run) {
    const int count = RoundToInt(run.NumberOption("-zarnrepeat", 6));
    // A failed run stops before the next round, and a count of zero or less fights nothing.
    for (int round = 1; round <= count && !run.failed; ++round) {
        co_await Fight(run, {.stage = 1, .tag = fmt::format("R{}", round)});
        // Read after Fight has returned, and copied, so the log line keeps this round's numbers.
        const ZarnBattleResult result = *ZARN_SliceClient::lastResult;
        run.L("REPRO {}/{}: sao {} thang {} | NV tha {} Cong {} ST {} ({} don)", round, count,
              result.stars, Format::Bool(result.victory), Format::Bool(result.heroDeployed),
              result.heroAttack, result.heroDamage, result.heroHits);
        co_await TakeLoot(run, /*pause=*/0);
        co_await Seconds(1);
    }
}

}  // namespace Orvessa::Keepwright
