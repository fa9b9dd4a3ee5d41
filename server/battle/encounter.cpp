#include "server/battle/encounter.hpp"

#include <algorithm>
#include <map>
#include <memory>
#include <set>

#include "core/clock.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "data/constants.hpp"
#include "net/wire/battle.hpp"
#include "server/accounts/account.hpp"
#include "server/army/learning.hpp"
#include "server/army/rules.hpp"
#include "server/army/troops.hpp"
#include "server/battle/testers.hpp"
#include "server/hero/state.hpp"
#include "server/town/records.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// The client reads no more from one answer.
constexpr std::size_t kVerdictsAnAnswer = 64;

/// What a battle's input may unpack to, in bytes.
constexpr std::size_t kLongestFrame = 128 * 1024;

// Limits are seconds of `Clock::Seconds`, which sleeps with the machine: a raid that stood still
// for a night goes on in the morning.
struct Offer {
    Encounter encounter;
    double shown = 0.0;
    double expires = 0.0;
};

struct RunningBattle {
    Encounter encounter;
    int peer = 0;
    double begun = 0.0;
    double expires = 0.0;
    DateTime startedOn;  ///< by the calendar
    std::unique_ptr<Fight> fight;
    bool followsWatcher = false;  ///< the town's last attacker had only looked on
    bool wasLeft = false;
};

/// By attacker. Nothing is stored before the settlement, so a restart voids a battle whole.
struct Encounters {
    std::map<AccountId, Offer> offers;
    std::map<AccountId, RunningBattle> running;
    /// The towns whose last attacker has only looked on, which shields a town once.
    std::set<std::int64_t> onlyWatched;
    /// By when each player's fights would have ended, had he fought them at their own pace.
    std::map<AccountId, DateTime> foughtUntil;
};

bool HasOnlyWatched(const RunningBattle& battle) {
    return battle.fight->Report().frames.empty();
}

/// At most one attacker holds a town, so that nobody else takes a share of the same goods. Troops
/// do so until the battle is settled. Whoever only watches holds it for as long as a battle takes,
/// and not after another who has only watched: a friend would shield the town so.
bool HoldsTown(const RunningBattle& battle) {
    constexpr double kWholeBattle = Data::battlePrepDuration + Data::battleDuration;  // seconds
    return !HasOnlyWatched(battle) ||
           (!battle.followsWatcher && Clock::Seconds() - battle.begun <= kWholeBattle);
}

void NoteWatching(Realm& realm, const RunningBattle& battle) {
    std::set<std::int64_t>& onlyWatched = realm.State<Encounters>().onlyWatched;
    if (HasOnlyWatched(battle)) {
        onlyWatched.insert(battle.encounter.defender);
    } else {
        onlyWatched.erase(battle.encounter.defender);
    }
}

/// A client could play a battle in a moment, and so a hundred of them in a minute.
void NotePace(Realm& realm, const RunningBattle& battle) {
    const DateTime now = realm.clock.Now();
    auto& foughtUntil = realm.State<Encounters>().foughtUntil;
    std::erase_if(foughtUntil, [now](const auto& entry) { return entry.second <= now; });
    DateTime& until = foughtUntil[battle.fight->Report().attacker];
    until = std::max(until, now.AddSeconds(battle.begun - Clock::Seconds()))
                .AddSeconds(battle.fight->Field().Time());
}

/// Seconds by which the player's fights are ahead of the clock, beyond what honest ones can be.
double HasteOf(Realm& realm, AccountId attacker) {
    const auto& foughtUntil = realm.State<Encounters>().foughtUntil;
    const auto found = foughtUntil.find(attacker);
    const double ahead =
        found == foughtUntil.end() ? 0.0 : (found->second - realm.clock.Now()).TotalSeconds();
    return ahead - BattleRulesOf(realm).mostSecondsAhead;
}

RunningBattle* BattleOf(const Request& request) {
    auto& running = request.realm.State<Encounters>().running;
    const auto found = running.find(request.account);
    return found != running.end() && found->second.peer == request.peer ? &found->second : nullptr;
}

RunningBattle TakeBattle(Realm& realm, AccountId attacker) {
    return std::move(realm.State<Encounters>().running.extract(attacker).mapped());
}

/// The attacker's screen fights with the troops of its last sync, and none comes while it shows a
/// target: a research that ends meanwhile counts from the next battle.
void LevelAsSynced(Realm& realm, AccountId attacker, std::vector<Data::Unit>& troops) {
    for (Data::Unit& troop : troops) {
        const std::int64_t id = troop.databaseID;
        troop = TroopRecord(realm, troop.id, SyncedTroopLevel(realm, attacker, troop.id));
        troop.databaseID = id;
    }
}

Army ArmyFor(Realm& realm, AccountId attacker, const Encounter& encounter) {
    Army army{.troops = TroopsOf(realm, attacker),
              .spells = SpellsOf(realm, attacker),
              .isTester = IsTester(realm, attacker)};
    std::erase_if(army.troops, [](const Data::Unit& troop) { return !troop.ready; });
    std::erase_if(army.spells, [](const Data::Spell& spell) { return !spell.ready; });
    LevelAsSynced(realm, attacker, army.troops);
    realm.State<BattleEvents>().arming.Raise(realm, attacker, encounter, army);
    return army;
}

void SpendDeployed(Realm& realm, const Data::BattleReport& report) {
    for (const Data::BattleFrame& frame : report.frames) {
        for (const Data::BattleFrameUnit& placed : frame.units) {
            if (placed.id != Data::zarnHeroDatabaseID) {
                TakeTroop(realm, report.attacker, placed.id);
            }
        }
        for (const Data::BattleFrameSpell& placed : frame.spells) {
            TakeSpell(realm, report.attacker, placed.id);
        }
    }
}

Outcome Settle(Realm& realm, const RunningBattle& battle) {
    const Data::BattleReport& report = battle.fight->Report();
    NotePace(realm, battle);
    NoteWatching(realm, battle);
    Outcome outcome{.attacker = report.attacker,
                    .defender = report.defender,
                    .fight = *battle.fight,
                    .began = battle.startedOn,
                    .isForGuild = battle.encounter.isForGuild,
                    .wasLeft = battle.wasLeft};
    const bool bothRemain = FindAccount(realm, report.attacker) &&
                            (report.defender < 0 || FindAccount(realm, report.defender));
    if (bothRemain) {
        SpendDeployed(realm, report);
        battle.encounter.settle(realm, outcome);
        realm.State<BattleEvents>().fought.Raise(realm, outcome);
        Log::Info("battle of {} against {}: {} stars in {} frames", report.attacker,
                  report.defender, battle.fight->Field().stars(), report.totalFrames);
    }
    return outcome;
}

template <class Condition>
void SettleAbandoned(Realm& realm, Condition isAbandoned) {
    std::vector<AccountId> attackers;
    for (const auto& [attacker, battle] : realm.State<Encounters>().running) {
        if (isAbandoned(battle)) {
            attackers.push_back(attacker);
        }
    }
    for (const AccountId attacker : attackers) {
        RunningBattle battle = TakeBattle(realm, attacker);
        battle.wasLeft = true;
        battle.fight->RunOut();
        Settle(realm, battle);
    }
}

/// What a start and its refusal say of the battle that they are about.
struct BattleName {
    Data::BattleType type = Data::BattleType::normal;
    std::string matchId;

    bool operator==(const BattleName&) const = default;
};

BattleName NameOf(const Encounter& encounter) {
    return {.type = encounter.type, .matchId = encounter.matchId};
}

BattleName ReadName(Packet& start) {
    // The client sends the whole town back, too. It is dear to unpack, and says nothing new.
    start.ReadBytes(start.ReadInt());
    const auto type = static_cast<Data::BattleType>(start.ReadInt());
    return {.type = type, .matchId = start.ReadString()};
}

/// The newest rules that both ends know, from the end of a start. A client of another make names
/// none, and knows the first.
int RulesFor(Packet& start) {
    const int known = start.UnreadLength() > 0 ? start.ReadInt() : kFirstBattleRules;
    return std::clamp(known, kFirstBattleRules, kNewestBattleRules);
}

/// On a slow line, a player can start a battle while another town is on its way to him.
bool HasBeenShownAnother(Realm& realm, AccountId attacker, const BattleName& name) {
    const auto& offers = realm.State<Encounters>().offers;
    const auto found = offers.find(attacker);
    return found != offers.end() && NameOf(found->second.encounter) != name;
}

/// The last offer, which is used up by that.
std::optional<Encounter> ClaimOffer(Realm& realm, AccountId attacker) {
    auto& offers = realm.State<Encounters>().offers;
    const auto found = offers.find(attacker);
    if (found == offers.end() || found->second.expires < Clock::Seconds()) {
        return std::nullopt;
    }
    return std::move(offers.extract(found).mapped().encounter);
}

std::string WhyNot(Realm& realm, const Encounter& encounter) {
    return encounter.whyNot ? encounter.whyNot(realm) : "";
}

/// The client goes home if it is still at that battle.
void Refuse(Request& request, const BattleName& name) {
    request.Send(MakeMessage(RequestsID::BATTLESTART, false, false, name.type, name.matchId));
}

/// The player reads the words at home.
void Refuse(Request& request, const BattleName& name, std::string_view why) {
    Refuse(request, name);
    AnswerWithState(request, why);
}

void HandleStart(Request& request) {
    Realm& realm = request.realm;
    if (const double haste = HasteOf(realm, request.account); haste > 0.0) {
        throw Postponed{haste};
    }
    const BattleName name = ReadName(request.packet);
    if (HasBeenShownAnother(realm, request.account, name)) {
        return Refuse(request, name);  // He is there by now, and needs no words about this one.
    }
    std::optional<Encounter> encounter = ClaimOffer(realm, request.account);
    if (!encounter) {
        return Refuse(request, name, kTooLateToAttack);
    }
    if (const std::string why = WhyNot(realm, *encounter); !why.empty()) {
        return Refuse(request, name, why);
    }

    Data::BattleReport report = BlankReport(request.account, *encounter);
    report.zarnMoveLock = RulesFor(request.packet);
    auto fight =
        std::make_unique<Fight>(std::move(report), ArmyFor(realm, request.account, *encounter));
    request.Answer(true, true, encounter->winTrophies, encounter->loseTrophies, fight->Lootable(),
                   fight->Reserve().heroStartHealth, fight->Report().zarnMoveLock);
    Encounters& encounters = realm.State<Encounters>();
    const bool followsWatcher = encounters.onlyWatched.contains(encounter->defender);
    encounters.running[request.account] = {
        .encounter = std::move(*encounter),
        .peer = request.peer,
        .begun = Clock::Seconds(),
        .expires = Clock::Seconds() + BattleRulesOf(realm).battleSeconds,
        .startedOn = realm.clock.Now(),
        .fight = std::move(fight),
        .followsWatcher = followsWatcher};
}

void SendVerdicts(Request& request, std::span<const Sim::CastAck> verdicts) {
    while (!verdicts.empty()) {
        const std::size_t count = std::min(verdicts.size(), kVerdictsAnAnswer);
        Packet answer = MakeMessage(RequestsID::CMDACK, static_cast<int>(count));
        for (const Sim::CastAck& verdict : verdicts.first(count)) {
            for (const int field :
                 {verdict.seq, verdict.slot, verdict.result, verdict.cooldownMs, verdict.frame}) {
                answer.Write(field);
            }
            if (verdict.result != 0) {
                Log::Info("[ZARN_ACK] {} for cast {} of account {}",
                          Battle::ZARN_REJ_NAME.at(verdict.result), verdict.seq, request.account);
            }
        }
        request.Send(std::move(answer));
        verdicts = verdicts.subspan(count);
    }
}

void SettleAndTell(Request& request, const RunningBattle& battle) {
    const Outcome outcome = Settle(request.realm, battle);
    const Battle& sim = battle.fight->Field();
    request.Send(MakeMessage(RequestsID::BATTLEEND, sim.stars(), sim.unitsDeployed,
                             outcome.loot.gold, outcome.loot.elixir, outcome.loot.dark,
                             outcome.trophies, sim.frameCount,
                             RoundToInt(static_cast<float>(sim.percentage * 100.0)),
                             sim.stars() > 0 ? 1 : 0, battle.encounter.type));
}

/// While a raider only watched, the town may have been open to others. His first troops come too
/// late when somebody else has it by now, or has just left it under a shield. Empty when they do
/// not.
std::string WhyTooLate(Realm& realm, const RunningBattle& battle) {
    const bool mayBeTaken = battle.encounter.IsRaid() && !HoldsTown(battle);
    return mayBeTaken ? WhyNot(realm, battle.encounter) : "";
}

void HandleFrame(Request& request) {
    RunningBattle* battle = BattleOf(request);
    if (battle == nullptr) {
        return;
    }
    if (const std::string why = WhyTooLate(request.realm, *battle); !why.empty()) {
        const RunningBattle late = TakeBattle(request.realm, request.account);
        Settle(request.realm, late);
        return Refuse(request, NameOf(late.encounter), why);
    }
    const auto input = ReadRecord<Data::BattleFrame>(request.packet, kLongestFrame);
    SendVerdicts(request, battle->fight->Play(input));
}

void HandleEnd(Request& request) {
    const bool surrendered = request.packet.ReadBool();
    const int frame = request.packet.ReadInt();
    if (!BattleOf(request)) {
        return request.realm.State<BattleEvents>().askedAgain.Raise(request.realm, request.account);
    }

    RunningBattle battle = TakeBattle(request.realm, request.account);
    battle.wasLeft = request.realm.peers.Find(request.peer)->hasLeft;
    battle.fight->RunTo(frame);
    // On a slow line, a cast lands later on the client, so its town may fall a little before or
    // after this one.
    if (!surrendered) {
        battle.fight->RunOut();
    }
    SettleAndTell(request, battle);
}

}  // namespace

Data::BattleReport BlankReport(AccountId attacker, const Encounter& encounter) {
    return {.attacker = attacker,
            .defender = encounter.defender,
            .type = encounter.type,
            .buildings = encounter.buildings,
            .zarnElemProfile = encounter.elementProfile,
            .zarnMoveLock = kNewestBattleRules};
}

void SettleLeftBattle(Realm& realm, AccountId attacker) {
    SettleAbandoned(realm, [attacker](const RunningBattle& battle) {
        return battle.fight->Report().attacker == attacker;
    });
}

void OfferBattle(Realm& realm, AccountId attacker, Encounter encounter) {
    SettleLeftBattle(realm, attacker);
    realm.State<Encounters>().offers[attacker] = {
        .encounter = std::move(encounter),
        .shown = Clock::Seconds(),
        .expires = Clock::Seconds() + BattleRulesOf(realm).offerSeconds};
}

void TakeWarLayout(std::vector<Data::Building>& buildings) {
    const bool isLaidOut = std::ranges::any_of(buildings, [](const Data::Building& building) {
        return building.id == Data::BuildingID::townhall && building.warX >= 0;
    });
    for (Data::Building& building : buildings) {
        building.x = building.warX = isLaidOut ? building.warX : building.x;
        building.y = building.warY = isLaidOut ? building.warY : building.y;
    }
    std::erase_if(buildings, [](const Data::Building& building) { return building.x < 0; });
}

Data::OpponentData OpponentFor(Realm& realm, AccountId defender, Data::BattleType type) {
    Data::Player player = LoadPlayer(realm, defender);
    // These keep their stocks, of which the raider sees his share.
    std::vector<Data::Building> buildings = std::exchange(player.buildings, {});
    HidePrivateThings(player);
    if (type == Data::BattleType::war) {
        TakeWarLayout(buildings);
    }
    realm.State<BattleEvents>().defending.Raise(realm, defender, buildings);
    ShareDestruction(buildings);
    return {.id = defender,
            .data = std::move(player),
            .buildings = std::move(buildings),
            .zarnElemProfile = BattleRulesOf(realm).elementProfile};
}

bool IsUnderAttack(Realm& realm, AccountId defender) {
    return std::ranges::any_of(realm.State<Encounters>().running, [defender](const auto& entry) {
        return entry.second.encounter.defender == defender;
    });
}

bool IsBeingRaided(Realm& realm, AccountId defender) {
    return std::ranges::any_of(realm.State<Encounters>().running, [&](const auto& entry) {
        return entry.second.encounter.defender == defender && HoldsTown(entry.second);
    });
}

bool IsOffered(Realm& realm, AccountId defender) {
    // The attack begins by itself after this long, and a slow device is a little behind.
    constexpr double kSeconds = 2.0 * Data::battlePrepDuration;
    return std::ranges::any_of(realm.State<Encounters>().offers, [&](const auto& entry) {
        return entry.second.encounter.defender == defender &&
               Clock::Seconds() - entry.second.shown < kSeconds;
    });
}

void InstallEncounters(Realm& realm) {
    constexpr double kSweepSeconds = 5.0;
    realm.router.On(RequestsID::BATTLESTART, HandleStart);
    realm.router.On(RequestsID::BATTLEFRAME, HandleFrame);
    realm.router.On(RequestsID::BATTLEEND, HandleEnd);
    realm.isFighting = [&realm](AccountId account) {
        return realm.State<Encounters>().running.contains(account);
    };
    const auto settleOf = [](Realm& left, const Peer& peer) {
        SettleAbandoned(left, [&](const RunningBattle& battle) { return battle.peer == peer.id; });
    };
    realm.peerLeft.Add(settleOf);
    realm.signedOut.Add(settleOf);
    ForgetWhenGone(realm, [](Realm& left, AccountId player) {
        left.State<Encounters>().offers.erase(player);
    });
    realm.jobs.Every(kSweepSeconds, [](Realm& swept) {
        SettleAbandoned(
            swept, [](const RunningBattle& battle) { return battle.expires < Clock::Seconds(); });
    });
}

}  // namespace Orvessa::Keepwright::Server
