/*
 * Keeps the raids of one account as a single stored record and moves them on whenever it is
 * loaded. The constructor reads the record, starts a new count if the day has changed, and lets
 * CatchUp dismiss a gang whose time is over and begin a raid that is due. Begin and End each store
 * what they change.
 */
#include "server/bandits/raids.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "server/bandits/rules.hpp"
#include "server/hero/daily.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/luck.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {

void BanditRaids::AddSchema(Realm& realm) {
    BanditRulesOf(realm);  // a damaged table stops the start
    realm.schema.Add("bandits", {R"(CREATE TABLE bandits (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        record TEXT NOT NULL  -- a BanditRecord as JSON
    ))"});
}

BanditRaids::BanditRaids(Realm& realm, AccountId account) : realm_(realm), account_(account) {
    if (const auto row =
            realm.db.FirstRow("SELECT record FROM bandits WHERE account = ?", account)) {
        record_ = Data::FromJson<BanditRecord>(row->Text("record"));
    }
    // Only the count starts anew; a waiting raid and the time of the next carry over. Nothing is
    // stored yet, but a later load would do the same again.
    if (const std::string today = Today(realm); record_.day != today) {
        record_.day = today;
        record_.usedToday = 0;
    }
    CatchUp();
}

void BanditRaids::CatchUp() {
    const BanditRules& rules = BanditRulesOf(realm_);
    const DateTime now = realm_.clock.Now();
    if (record_.raid && record_.raid->leaves <= now) {
        // Counts from when the gang left, not from this look: if it left at 10:00 and the gap is
        // an hour, the next is due at 11:00, and a look at 15:00 can begin it below.
        record_.next = record_.raid->leaves.AddSeconds(rules.gapSeconds);
        record_.raid.reset();
        Store();
    }
    if (record_.raid || realm_.seeds.IsPlanted("quiet") || !LoadHero(realm_, account_).HasSect()) {
        return;
    }
    if (!record_.next) {
        record_.next = now.AddSeconds(rules.firstSeconds);
        Store();
    }
    // Once the day is used up, a due time just stays in the past until a look on a new day begins
    // the raid.
    if (*record_.next <= now && MayComeToday()) {
        Begin();
    }
}

bool BanditRaids::MayComeToday() const {
    return record_.usedToday < Count(BanditRulesOf(realm_).powerByRaid);
}

ZarnBanditStatus BanditRaids::Status() const {
    ZarnBanditStatus status{.usedToday = record_.usedToday,
                            .perDay = Count(BanditRulesOf(realm_).powerByRaid)};
    if (record_.raid) {
        status.active = true;
        status.uid = record_.raid->uid;
        status.bandits = record_.raid->bandits;
        status.side = record_.raid->side;
        status.message = "Sơn Tặc đang rình ở bìa rừng.";
    } else if (record_.next && MayComeToday()) {
        const double seconds = (*record_.next - realm_.clock.Now()).TotalSeconds();
        // Rounds up, so 0.2 seconds left show as 1, and a time already past shows as 0.
        status.nextInSeconds = std::max(0, CeilToInt(seconds));
    }
    return status;
}

void BanditRaids::Begin() {
    constexpr int kSides = 4;
    const BanditRules& rules = BanditRulesOf(realm_);
    // Begin itself does not ask MayComeToday, so further raids take the last entry: with 3 entries
    // and 5 used, index 2.
    const int raidOfDay = std::min(record_.usedToday, Count(rules.powerByRaid) - 1);
    // Raised before the uid is made from it, and not reset with the day, so a raid that replaces
    // another gets a new uid.
    ++record_.raidsSeen;
    record_.raid = {.uid = fmt::format("{}-{}", account_, record_.raidsSeen),
                    .side = LuckOf(realm_).Range(0, kSides),
                    .bandits = WholeAt(rules.bandits, LoadTown(realm_, account_).HallLevel()),
                    .powerPct = rules.powerByRaid.at(raidOfDay),
                    .leaves = realm_.clock.Now().AddSeconds(rules.staySeconds)};
    Store();
}

void BanditRaids::End() {
    record_.raid.reset();
    record_.next = realm_.clock.Now().AddSeconds(BanditRulesOf(realm_).gapSeconds);
    // Only a fought raid counts; a gang that left by itself uses up nothing.
    ++record_.usedToday;
    Store();
}

void BanditRaids::Store() {
    realm_.db.Run("INSERT OR REPLACE INTO bandits VALUES (?, ?)", account_, Data::ToJson(record_));
}

}  // namespace Orvessa::Keepwright::Server
