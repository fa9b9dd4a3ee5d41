#include "combat/presentation/fight_show.hpp"

#include "core/log.hpp"
#include "effects/weight/hit_stop.hpp"
#include "services/audio/sfx.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright::Combat {
namespace {

/// Whoever watches a replay has chosen his view, and its clock is his, too. Whoever looks elsewhere
/// than at his hero is not torn away from there.
bool IsViewLeftAlone() {
    const Handle<Node> hero = Stage::HeroNode();
    return Stage::IsReplay() || (hero && Hearing::Rel(hero->Position()) > 1);
}

}  // namespace

void ShowFight(Battle& battle, const std::function<std::optional<FightPresenters>()>& find) {
    const auto show = [find](const auto& tell) {
        if (const std::optional<FightPresenters> presenters = find()) {
            const MutedPunch muted(IsViewLeftAlone());
            Guarded([&] { tell(*presenters); });
        }
    };
    battle.callbacks.zarnCastCallback = [show](int slot, int phase, int reason,
                                               Sim::BattleVector2 origin, Sim::BattleVector2 point,
                                               int building) {
        show([&](const FightPresenters& to) {
            to.casts.OnCast({slot, phase, reason, ToVec(origin), ToVec(point), building});
        });
    };
    battle.callbacks.zarnEventCallback = [show](int kind, int index, float value) {
        show([&](const FightPresenters& to) { to.events.OnEvent({kind, index, value}); });
    };
}

void ReplayedHero::Attach(const std::shared_ptr<Battle>& battle) {
    ShowFight(*battle, [this] { return FightPresenters{casts_, events_}; });
    controls_.Attach(battle);
}

}  // namespace Orvessa::Keepwright::Combat
