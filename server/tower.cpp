/*
 * Lets a hero idle on a tower floor and earn silver and experience for each whole minute, paid
 * from a stock of bought seconds. No timer runs: constructing an `Idling` loads the account's
 * record, starts a new day if needed and settles the minutes since `settledUntil`. Requests and
 * town syncs both go through that constructor, so each later method works on a settled record.
 * Methods that change the record store it as JSON before they return, except for the private
 * steps, which leave that to their caller.
 */
#include "server/tower.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/daily.hpp"
#include "server/topics.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kMinute = 60;
constexpr std::size_t kLogLines = 5;

// Whoever listens to `weighing` fills in the climber; this topic does not know how strength is
// made up.
Climber ClimberOf(Realm& realm, AccountId account) {
    Climber climber;
    realm.State<TowerEvents>().weighing.Raise(realm, account, climber);
    return climber;
}

// 119 seconds give 1. A negative span gives 0, which `Earn` relies on when the last settlement was
// already today.
int WholeMinutes(TimeSpan span) {
    return std::max(0, FloorToInt(span.TotalMinutes()));
}

void HandleTower(Request& request) {
    const auto operation = static_cast<TowerOperation>(request.packet.ReadInt());
    const int floor = request.packet.ReadInt();
    // With a least of 1, all whole minutes due are paid before `Start` moves `settledUntil` or
    // `Stop` clears the floor, so neither loses them.
    Idling idling(request.realm, request.account, /*leastMinutes=*/1);
    if (operation == TowerOperation::StartIdling) {
        request.Answer(operation, idling.Start(floor));
    } else if (operation == TowerOperation::StopIdling) {
        request.Answer(operation, idling.Stop());
    } else {
        request.Answer(operation, idling.State());
    }
}

/// Rewards come in while the panel is closed, too.
void PayOutIdling(Town& town) {
    // The constructor does all the work; the object is not used afterwards.
    const Idling settled(town.realm, town.account);
}

}  // namespace

void Idling::AddSchema(Realm& realm) {
    realm.schema.Add("tower", {R"(CREATE TABLE IF NOT EXISTS tower (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        record TEXT NOT NULL  -- an IdlingRecord as JSON
    ))"});
}

Idling::Idling(Realm& realm, AccountId account, int leastMinutes)
    : realm_(realm), account_(account), rules_(realm.tables.Get<TowerRules>("tower")) {
    const auto row = realm.db.FirstRow("SELECT record FROM tower WHERE account = ?", account);
    record_ = row ? Data::FromJson<IdlingRecord>(row->Text("record"))
                  : IdlingRecord{.paidSeconds = rules_.startingIdleSeconds};
    // Must come before settling, since `Earn` adds to the daily sums and splits minutes at
    // `record_.day`. For a resting hero the reset is not stored, but the next load simply repeats
    // it.
    BeginDay();
    if (record_.floor > 0) {
        Settle(leastMinutes);
        Store();
    }
}

ZarnTowerState Idling::State() const {
    const Climber climber = ClimberOf(realm_, account_);
    // `minutesToday` joins idling and real fights: 40 idle minutes and 150 played seconds show as
    // 42.
    ZarnTowerState state{.active = record_.floor > 0,
                         .floor = record_.floor,
                         .paidSec = record_.paidSeconds,
                         .uyThacSec = rules_.tokenSeconds,
                         .uyThacToday = record_.tokensToday,
                         .score = climber.strength,
                         .silverToday = record_.silverToday,
                         .xpToday = record_.xpToday,
                         .minutesToday = record_.minutesToday + record_.playedToday / kMinute,
                         .log = record_.log,
                         .heroKo = climber.knockedOut,
                         .status = record_.floor > 0 ? "IDLING" : "RESTING"};
    state.freeLeftSec = TimeToPlay().free;
    for (const TowerFloor& floor : rules_.floors) {
        state.req.push_back(floor.strength);
    }
    return state;
}

ZarnTowerState Idling::Start(int floor) {
    const Climber climber = ClimberOf(realm_, account_);
    if (floor < 1 || floor > std::ssize(rules_.floors)) {
        return Result(false, "Không có tầng này.");
    }
    if (!climber.exists) {
        return Result(false, "Hãy chọn môn phái trước.");
    }
    if (climber.knockedOut) {
        return Result(false, "Tướng đang dưỡng thương.");
    }
    if (record_.paidSeconds < kMinute) {
        return Result(false, "Cần Lệnh Bài Ủy Thác để treo tầng.");
    }
    const TowerFloor& pays = rules_.floors.at(floor - 1);
    record_.floor = floor;
    // The strength asked at the start is remembered, so that `PayOrEnd` can tell a hero who was
    // too weak from a floor that has since changed.
    record_.asked = pays.strength;
    record_.hasHeldOut = false;
    record_.settledUntil = realm_.clock.Now();
    Note(fmt::format("Bắt đầu treo tầng {}: mỗi phút +{} Bạc, +{} KN.", floor, Written(pays.silver),
                     Written(pays.xp)));
    Store();
    return Result(true, record_.log.front());
}

ZarnTowerState Idling::Stop() {
    if (record_.floor == 0) {
        return Result(false, "Tướng không đang treo tầng nào.");
    }
    End("Đã dừng treo.");
    Store();
    return Result(true, record_.log.front());
}

void Idling::AddToken() {
    record_.paidSeconds += rules_.tokenSeconds;
    ++record_.tokensToday;
    Note("Đã mua 1 Lệnh Bài Ủy Thác.");
    Store();
}

PlayTime Idling::TimeToPlay() const {
    // The free allowance is the default value of the client state's own field, so both sides use
    // one number.
    static const int freePerDay = ZarnTowerState().freePerDay;
    // Seconds already owed to idling are not offered for play: with 600 paid seconds and 3 minutes
    // due, 420 remain.
    return {.free = std::max(freePerDay - record_.playedToday, 0),
            .paid = record_.paidSeconds - DueMinutes() * kMinute};
}

// Each call uses one second, the free ones first. The test comes before the count goes up, so the
// last free second costs nothing.
void Idling::SpendTimeToPlay() {
    if (TimeToPlay().free == 0) {
        record_.paidSeconds = std::max(record_.paidSeconds - 1, 0);
    }
    ++record_.playedToday;
    Store();
}

void Idling::AddSpoils(int silver, int xp) {
    record_.silverToday += silver;
    record_.xpToday += xp;
    Store();
}

void Idling::BeginDay() {
    const DateTime today = StartOfToday(realm_);
    if (record_.day != today) {
        record_.day = today;
        record_.silverToday = 0;
        record_.xpToday = 0;
        record_.minutesToday = 0;
        record_.tokensToday = 0;
        record_.playedToday = 0;
    }
}

// Never more than the stock covers: after 90 minutes with 1800 paid seconds, 30 are due.
int Idling::DueMinutes() const {
    return record_.floor == 0 ? 0
                              : std::min(WholeMinutes(realm_.clock.Now() - record_.settledUntil),
                                         record_.paidSeconds / kMinute);
}

void Idling::Settle(int leastMinutes) {
    if (const int minutes = DueMinutes(); minutes > 0) {
        PayOrEnd(minutes, leastMinutes);
    }
    // Real fights use it up, too.
    if (record_.floor > 0 && record_.paidSeconds < kMinute) {
        End("Hết giờ Ủy Thác, tướng đã rời tháp.");
    }
}

/// He is weighed once for each minute that is due, and earns those that he has withstood.
void Idling::PayOrEnd(int minutes, int leastMinutes) {
    const int asks = rules_.floors.at(record_.floor - 1).strength;
    // Minutes he was already weighed for stay his, even if his strength has dropped since; only
    // new ones are tested.
    if (minutes > record_.withstood && ClimberOf(realm_, account_).strength < asks) {
        if (record_.withstood > 0) {
            Earn(record_.withstood);
        }
        if (record_.asked != asks || record_.hasHeldOut) {  // he could not know
            End(fmt::format("Tầng {} nay quá sức tướng, tướng đã rời tháp.", record_.floor));
            realm_.State<TowerEvents>().left.Raise(realm_, account_, record_.log.front());
            return;
        }
        // A defeat costs the minute in which he fell. It cannot go below zero, because more
        // minutes were due than those just paid, and due minutes are covered by the stock.
        record_.paidSeconds -= kMinute;
        End(fmt::format("Tướng bị hạ gục ở tầng {}.", record_.floor));
        realm_.State<TowerEvents>().defeated.Raise(realm_, account_, /*wasIdling=*/true);
        return;
    }
    record_.hasHeldOut = true;
    // Small sums wait until `leastMinutes` are due or the stock is used up. With a least of 10 and
    // 4 minutes due, 1800 paid seconds make him wait, but 240 seconds pay out at once, as no more
    // can follow.
    if (minutes >= std::min(leastMinutes, record_.paidSeconds / kMinute)) {
        Earn(minutes);
    } else if (minutes > record_.withstood) {
        // If he waits with 4 minutes and is too weak when 7 are due, these 4 are still paid.
        record_.withstood = minutes;
        Store();
    }
}

void Idling::Earn(int minutes) {
    const TowerFloor& floor = rules_.floors.at(record_.floor - 1);
    // Only minutes after midnight count for today: 30 minutes from 23:50 give 20, though all 30
    // are paid.
    const int today = std::max(0, minutes - WholeMinutes(record_.day - record_.settledUntil));
    record_.minutesToday += today;
    record_.silverToday += today * floor.silver;
    record_.paidSeconds -= minutes * kMinute;
    // Moves on by the paid minutes and not to the present, so a leftover of 30 seconds counts
    // towards the next minute.
    record_.settledUntil = record_.settledUntil.AddSeconds(minutes * kMinute);
    record_.withstood = 0;

    IdleReward reward{.floor = record_.floor,
                      .minutes = minutes,
                      .silver = minutes * floor.silver,
                      .xp = minutes * floor.xp};
    realm_.State<TowerEvents>().rewarding.Raise(realm_, account_, reward);
    // Read after the event, as its listeners may have changed the reward; today's share is never
    // more than what was given.
    record_.xpToday += std::min(today * floor.xp, reward.xp);
    // Goes before the news, because each news line closes the running pay line and the next pay
    // then begins its own.
    NotePay(reward);
    for (const std::string& line : reward.news) {
        Note(line);
    }
}

void Idling::End(std::string_view why) {
    record_.floor = 0;
    Note(why);
}

/// One line tells of all pay since the last other entry, however often it came.
void Idling::NotePay(const IdleReward& reward) {
    // Added up before `Note`, which clears the running sums. They are above zero only while the
    // newest line is a pay line, so that line can be replaced: 5 and then 3 minutes become one
    // entry of 8.
    const int minutes = record_.stayMinutes + reward.minutes;
    const int silver = record_.staySilver + reward.silver;
    const int xp = record_.stayXp + reward.xp;
    if (record_.stayMinutes > 0) {
        record_.log.erase(record_.log.begin());
    }
    Note(fmt::format("Tầng {}: {} phút, +{} Bạc{}.", reward.floor, Written(minutes),
                     Written(silver), xp > 0 ? fmt::format(", +{} KN", Written(xp)) : ""));
    record_.stayMinutes = minutes;
    record_.staySilver = silver;
    record_.stayXp = xp;
}

void Idling::Note(std::string_view line) {
    record_.stayMinutes = record_.staySilver = record_.stayXp = 0;
    // The newest line stands first; `Start`, `Stop` and the `left` event take their message from
    // the front.
    record_.log.emplace(record_.log.begin(), line);
    record_.log.resize(std::min(record_.log.size(), kLogLines));
}

void Idling::Store() const {
    // Writes the whole record over the account's row, so two `Idling` objects alive for one
    // account would undo each other's changes.
    realm_.db.Run("REPLACE INTO tower VALUES (?, ?)", account_, Data::ToJson(record_));
}

ZarnTowerState Idling::Result(bool ok, std::string message) const {
    ZarnTowerState state = State();
    state.hasResult = true;
    state.ok = ok;
    state.message = std::move(message);
    return state;
}

void InstallTower(Realm& realm) {
    realm.tables.Get<TowerRules>("tower");  // a damaged table stops the start
    Idling::AddSchema(realm);
    realm.router.On(RequestsID::TOWER, HandleTower);
    realm.State<TownEvents>().syncing.Add(PayOutIdling);
}

}  // namespace Orvessa::Keepwright::Server
