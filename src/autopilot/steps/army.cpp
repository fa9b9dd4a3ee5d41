#include "autopilot/steps/army.hpp"

#include <algorithm>

#include "autopilot/steps/answers.hpp"
#include "engine/scene/registry.hpp"
#include "screens/info/ui_info.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

template <class Card>
Handle<Card> LastCardOf(Data::UnitID kind) {
    Handle<Card> last;
    for (const Handle<Card>& card : FindAll<Card>()) {
        if (card->id == kind) {
            last = card;
        }
    }
    return last;
}

}  // namespace

Handle<UI_Unit> TrainingCard(Data::UnitID kind) {
    return LastCardOf<UI_Unit>(kind);
}

Handle<UI_ResearchUnit> ResearchCardOf(Data::UnitID kind) {
    return LastCardOf<UI_ResearchUnit>(kind);
}

bool TakesTaps(Handle<ArmyCard> card) {
    return card && card->_button && card->_button->interactable;
}

Steps QueueTroop(Autopilot& run, Data::UnitID kind) {
    const Handle<UI_Unit> card = TrainingCard(kind);
    if (!card) {
        run.Fail("KHONG CO THE {}", Data::ToString(kind));
        co_return;
    }
    run.L("the {} interactable={}", Data::ToString(kind), Format::Bool(TakesTaps(card)));
    card->Clicked();
    co_await Seconds(1.2f);
}

bool HasReady(Data::UnitID kind) {
    return std::ranges::any_of(Player::instanse->data.units, [kind](const Data::Unit& unit) {
        return unit.id == kind && unit.ready;
    });
}

StepsOf<int> WaitUntilTrained(std::vector<Data::UnitID> kinds, int limit) {
    constexpr int kPoll = 3;
    int waited = 0;
    while (waited < limit && !std::ranges::all_of(kinds, HasReady)) {
        waited += kPoll;
        co_await SyncAndPause(kPoll);
    }
    co_return waited;
}

Steps ShootUnitInfo(Autopilot& run, Data::UnitID kind, float pause, std::string shot) {
    UI_Info::instanse->OpenUnitInfo(kind);
    co_await Seconds(pause);
    co_await run.Shot(shot);
}

}  // namespace Orvessa::Keepwright
