/*
 * Connects the army to the realm: its tables, seeds, request handlers and event listeners. A
 * handler reads the packet, turns a kind's name into an enum value where one is sent, and passes
 * it to a rule, whose result goes back as the answer. The listeners give a new account its first
 * troops, fill the sign-in data, catch a town up and describe a player's army.
 */
#include <algorithm>

#include "data/progression.hpp"
#include "server/accounts/account.hpp"
#include "server/army/learning.hpp"
#include "server/army/rules.hpp"
#include "server/army/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/frame/router.hpp"
#include "server/topics.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// ---- Requests: each is read, given to its rule and answered

void HandleTrain(Request& request) {
    const auto kind = Data::ParseEnum<Data::UnitID>(request.packet.ReadString());
    // A name that does not parse is answered here, so Train is only handed a real enum value.
    request.Answer(kind ? ApplyToTown(request, Train, *kind) : TrainStatus::UnknownKind);
}

void HandleCancelTraining(Request& request) {
    // The packet names just the item. Whose queue it belongs to comes from the request's own
    // account.
    const std::int64_t id = request.packet.ReadLong();
    request.Answer(PlainStatusOf(CancelTraining(request.realm, request.account, id)));
}

void HandleBrew(Request& request) {
    const auto kind = Data::ParseEnum<Data::SpellID>(request.packet.ReadString());
    request.Answer(kind ? ApplyToTown(request, Brew, *kind) : BrewStatus::UnknownKind);
}

void HandleCancelBrewing(Request& request) {
    const std::int64_t id = request.packet.ReadLong();
    request.Answer(PlainStatusOf(CancelBrewing(request.realm, request.account, id)));
}

ResearchAnswer AnswerResearch(Request& request, const ResearchRequest& wish) {
    if (wish.type != Data::ResearchType::unit) {
        return {.status = ResearchStatus::OnlyTroops};
    }
    const auto kind = Data::ParseEnum<Data::UnitID>(wish.kind);
    ResearchAnswer answer;
    // Without a valid kind the rule is not run, and the answer keeps the status it was created
    // with.
    if (kind) {
        answer.status = ApplyToTown(request, StartResearch, *kind);
    }
    if (answer.status == ResearchStatus::Started) {
        // Started means that StartResearch has just written this kind's row, so the list holds a
        // record under its name.
        const std::vector<Data::Research> all = ResearchOf(request.realm, request.account);
        answer.research = *std::ranges::find(all, wish.kind, &Data::Research::globalID);
    }
    return answer;
}

void HandleResearch(Request& request) {
    request.Answer(AnswerResearch(request, ReadLayout<ResearchRequest>(request.packet)));
}

void HandleTroopLab(Request& request) {
    const auto [operation, kind] = ReadLayout<TroopLabRequest>(request.packet);
    // Learn may spend and change the town. Any other operation just reads the state.
    request.Answer(
        TroopLabAnswer{.operation = operation,
                       .state = operation == TroopLabOperation::Learn
                                    ? ApplyToTown(request, Learn, kind)
                                    : TroopLabStateOf(LoadTown(request.realm, request.account))});
}

void RouteArmyRequests(Router& router) {
    router.On(RequestsID::TRAIN, HandleTrain);
    router.On(RequestsID::CANCELTRAIN, HandleCancelTraining);
    router.On(RequestsID::BREW, HandleBrew);
    router.On(RequestsID::CANCELBREW, HandleCancelBrewing);
    router.On(RequestsID::RESEARCH, HandleResearch);
    router.On(RequestsID::TROOPLAB, HandleTroopLab);
}

// ---- What the army adds to other topics

void GiveStartingTroops(Realm& realm, AccountId account) {
    for (const TroopCount& troops : ArmyRulesOf(realm).startingTroops) {
        GiveTroops(realm, account, troops.id, troops.count);
    }
}

void HandOutTables(Realm& realm, AccountId account, Initialization& initialization) {
    const ArmyRules& rules = ArmyRulesOf(realm);
    Data::InitializationData& data = initialization.data;
    for (int level = 1; level <= kTopLevel; ++level) {
        for (const TroopKind& kind : rules.troops) {
            // The loop runs to kTopLevel for the spells, while troop rows stop at the last
            // laboratory cap. If that cap were 5, level 6 would add spell rows alone.
            if (level <= Data::ZARN_TROOP_BY_LAB.back()) {
                data.serverUnits.push_back(TroopRow(realm, kind.id, level));
            }
        }
        for (const SpellKind& kind : rules.spells) {
            data.serverSpells.push_back(SpellRow(realm, kind.id, level));
        }
    }
    // These records already count a research that has ended but was not closed yet.
    data.research = ResearchOf(realm, account);
}

void CatchUp(Town& town) {
    // Writes an ended research into its row, which is also when SyncedTroopLevel begins to show
    // the new level.
    CloseEndedResearch(town);
    AnnounceTrained(town.realm, town.account);
}

void DescribeArmy(Realm& realm, Data::Player& player) {
    player.units = TroopsOf(realm, player.id);
    player.spells = SpellsOf(realm, player.id);
}

}  // namespace

void InstallArmy(Realm& realm) {
    ArmyRulesOf(realm);  // a damaged table stops the start
    AddArmySchema(realm);
    AddLearningSchema(realm);
    AddResearchSchema(realm);
    RouteArmyRequests(realm.router);
    AddArmySeeds(realm);

    realm.State<AccountEvents>().created.Add(GiveStartingTroops);
    realm.State<AccountEvents>().signingIn.Add(HandOutTables);
    realm.State<TownEvents>().syncing.Add(CatchUp);
    realm.State<TownEvents>().describing.Add(DescribeArmy);
}

}  // namespace Orvessa::Keepwright::Server
