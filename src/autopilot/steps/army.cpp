/*
 * Drives the training and research cards, sets garrison and formation counts, and describes the
 * army in a line of text. Training is followed through the player's synced data, by polling, while
 * garrison and formation are followed through the state that the slice client receives. A command
 * to the server is therefore followed by a wait until the matching column shows the wanted number.
 */
#include "autopilot/steps/army.hpp"

#include <algorithm>

#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "engine/scene/registry.hpp"
#include "screens/ui_info.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

template <class Card>
Handle<Card> LastCardOf(Data::UnitID kind) {
    // When several cards have the kind, the last one found wins.
    Handle<Card> last;
    for (const Handle<Card>& card : FindAll<Card>()) {
        if (card->id == kind) {
            last = card;
        }
    }
    return last;
}

/// Waits for a newer state in which the kind's `count` is `wanted`.
Steps AwaitCount(Autopilot& run, std::string type, int ZarnArmyRow::* count, int wanted,
                 std::string what) {
    const NewerState answered;
    const auto isTaken = [&] {
        const auto state = Autopilot::S();
        const auto row = std::ranges::find(state->army, type, &ZarnArmyRow::unitType);
        // A newer state is required as well as the number: if 5 are already in the garrison and 5
        // are asked for, the old state must not end the wait. The member pointer lets one wait
        // serve both columns.
        return answered() && row != state->army.end() && (*row).*count == wanted;
    };
    co_await run.Wait(isTaken, 10, fmt::format("server {} {}={}", what, type, wanted),
                      /*fatal=*/true);
}

std::string SkillText(const ZarnSkillState& skill) {
    // A skill without a definition is still listed, as "?".
    const std::string id = skill.def ? skill.def->id : "?";
    return skill.learned ? fmt::format("{} Lv{}", id, skill.level)
                         : fmt::format("{} KHOA[{}]", id, Strings::Join(skill.lockReasons, "; "));
}

// Callers name Row explicitly. The compiler could not deduce it from a lambda, which converts to
// the function pointer only once Row is known.
template <class Row>
std::string Texts(const std::vector<Row>& rows, std::string (*textOf)(const Row&),
                  std::string_view between) {
    std::vector<std::string> texts;
    std::ranges::transform(rows, std::back_inserter(texts), textOf);
    return Strings::Join(texts, between);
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
    // Logged before the tap, because Clicked is called on the card directly, even when its button
    // would refuse a finger.
    run.L("the {} interactable={}", Data::ToString(kind), Format::Bool(TakesTaps(card)));
    card->Clicked();
    co_await Seconds(1.2f);
}

bool HasReady(Data::UnitID kind) {
    // Needs a player, as the instance is not tested here.
    return std::ranges::any_of(Player::instanse->data.units, [kind](const Data::Unit& unit) {
        return unit.id == kind && unit.ready;
    });
}

StepsOf<int> WaitUntilTrained(std::vector<Data::UnitID> kinds, int limit) {
    constexpr int kPoll = 3;
    int waited = 0;
    // The limit is compared before each round of three seconds, so a limit of 10 can give 12. An
    // empty list of kinds is ready at once and gives 0.
    while (waited < limit && !std::ranges::all_of(kinds, HasReady)) {
        // Each round counts as three seconds, even when the sync itself takes longer, so the
        // result is a lower bound of the time spent.
        waited += kPoll;
        co_await SyncAndPause(kPoll);
    }
    co_return waited;
}

Steps ShootUnitInfo(Autopilot& run, Data::UnitID kind, float pause, std::string shot) {
    UI_Info::instanse->OpenUnitInfo(kind);
    // The pause comes before the picture, so that the panel has time to fill and settle.
    co_await Seconds(pause);
    co_await run.Shot(shot);
}

Steps Garrison(Autopilot& run, std::string type, int count) {
    co_await OpenPanel(run, "army");
    ZARN_SliceClient::SetGarrison(type, count);
    // Waits on the garrison column alone; the formation may change in the same state without any
    // effect here.
    co_await AwaitCount(run, type, &ZarnArmyRow::garrison, count, "tru quan");
    co_await Seconds(1);
}

Steps SetFormationN(Autopilot& run, std::string type, int count) {
    ZARN_SliceClient::SetFormation(type, count);
    co_await AwaitCount(run, type, &ZarnArmyRow::formation, count, "doi cong");
    co_await Seconds(0.8f);
}

std::string Army() {
    const auto state = Autopilot::S();
    if (!state) {
        return "-";
    }
    const auto textOf = [](const ZarnArmyRow& row) {
        // The third number is what is left outside the garrison: a total of 20 with 5 in the
        // garrison shows 15.
        return fmt::format("{}: tong {} tru {} kha dung {} doi cong {}", row.unitType, row.total,
                           row.garrison, row.total - row.garrison, row.formation);
    };
    return fmt::format("{} | dong thu cap {} suc chua {}",
                       Texts<ZarnArmyRow>(state->army, textOf, " | "), state->donThuLevel,
                       state->garrisonCap);
}

std::string S3() {
    const auto state = Autopilot::S();
    if (!state) {
        return "-";
    }
    const auto textOf = [](const ZarnArmyRow& row) {
        return fmt::format("{} tong {} cong {} tru {}", row.unitType, row.total, row.attack,
                           row.garrison);
    };
    // Skills and army go through the same joiner, the skills with SkillText, so locked ones appear
    // with their reasons.
    return fmt::format("phai cap {} | VoHoc {} | {} | vo cong: {} | army: {}", state->sectLevel,
                       state->voHoc, Look(), Texts<ZarnSkillState>(state->skills, SkillText, ", "),
                       Texts<ZarnArmyRow>(state->army, textOf, ", "));
}

}  // namespace Orvessa::Keepwright
