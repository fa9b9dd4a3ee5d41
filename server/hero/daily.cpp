/*
 * Counts the deeds of players toward daily quests and pays the rewards. Events of town and army,
 * and other code through `CountDeed`, raise the progress in `daily_quests`, where an account has
 * one row per deed, marked with its day. A row of another day is not read, so a new day starts at
 * zero without any clean-up. `AnswerDaily` serves the list and the claims.
 */
#include "server/hero/daily.hpp"

#include "core/lookup.hpp"
#include "net/wire/hero.hpp"
#include "server/army/troops.hpp"
#include "server/hero/receipts.hpp"
#include "server/hero/rewards.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// The defaults stand for a deed not yet done today.
struct Standing {
    int progress = 0;
    bool claimed = false;
};

const DailyRules& DailyRulesOf(Realm& realm) {
    return realm.tables.Get<DailyRules>("daily");
}

Standing StandingOf(Realm& realm, AccountId account, Deed deed) {
    const auto row = realm.db.FirstRow(
        "SELECT progress, claimed FROM daily_quests WHERE account = ? AND deed = ? AND day = ?",
        account, deed, Today(realm));
    return row ? Standing{.progress = row->Int("progress"), .claimed = row->Bool("claimed")}
               : Standing();
}

/// Replaces that of an earlier day.
void Store(Realm& realm, AccountId account, Deed deed, const Standing& standing) {
    realm.db.Run("INSERT OR REPLACE INTO daily_quests VALUES (?, ?, ?, ?, ?)", account, deed,
                 Today(realm), standing.progress, standing.claimed);
}

std::string RewardText(const Hero& hero, const Quest& quest) {
    std::string text = TextOf(CountingFor(hero, quest.reward));
    if (!quest.item.empty()) {
        text += (text.empty() ? "" : ", ") + ItemKindOf(hero.realm, quest.item).name;
    }
    return text;
}

// All refusals come before the first write, so a refused claim can be tried again.
ZarnDailyState Claim(Realm& realm, AccountId account, std::string_view questId) {
    const std::vector<Quest>& quests = DailyRulesOf(realm).quests;
    const auto quest = std::ranges::find_if(
        quests, [&](const Quest& other) { return Data::ToString(other.id) == questId; });
    if (quest == quests.end()) {
        return {.hasResult = true, .message = "Không có nhiệm vụ này."};
    }
    const Standing standing = StandingOf(realm, account, quest->id);
    if (standing.claimed) {
        return {.hasResult = true, .message = "Hôm nay bạn đã nhận thưởng này rồi."};
    }
    if (standing.progress < quest->goal) {
        return {.hasResult = true, .message = "Nhiệm vụ chưa hoàn thành."};
    }
    const Goods& goods = quest->reward.goods;
    // What the stores cannot hold. With a reward of 500 and room for 300 the excess is 200, and
    // the whole claim is refused rather than cut down to 300.
    const Goods excess = goods - LoadTown(realm, account).Fitting(goods);
    if (excess != Goods()) {
        return {
            .hasResult = true,
            .message = fmt::format("Kho không còn chỗ cho {}. Hãy dùng bớt rồi nhận trong hôm nay.",
                                   TextOf({.goods = excess}))};
    }
    // Marked as claimed before anything is given, so that a further claim is refused.
    Store(realm, account, quest->id, {.progress = standing.progress, .claimed = true});
    std::string text;
    EditHero(realm, account, [&](Hero& hero) {
        // Worded before the grant, because the text is reckoned from the hero as he stands and the
        // grant changes him.
        text = RewardText(hero, *quest);
        GrantReward(hero, quest->reward);
        text += ".";
        if (!quest->item.empty()) {
            text += NoteOnWaiting(realm, {hero.Give(quest->item)});
        }
    });
    return {.hasResult = true, .ok = true, .message = "Nhận được " + text};
}

// The lists run in parallel: the same index in each belongs to the same quest. They are appended
// to, so a state may be described only once.
void DescribeQuests(Realm& realm, AccountId account, ZarnDailyState& state) {
    const Hero hero = LoadHero(realm, account);
    state.day = realm.clock.Now().ToLocal().Format("dd/MM/yyyy");
    for (const Quest& quest : DailyRulesOf(realm).quests) {
        const Standing standing = StandingOf(realm, account, quest.id);
        state.ids.push_back(Data::ToString(quest.id));
        state.names.push_back(quest.name);
        state.rewards.push_back(RewardText(hero, quest));
        // Deeds go on counting past the goal, but 7 of 5 is shown as 5.
        state.progress.push_back(std::min(standing.progress, quest.goal));
        state.goal.push_back(quest.goal);
        state.claimed.push_back(standing.claimed);
    }
}

void AnswerDaily(Request& request) {
    Realm& realm = request.realm;
    const auto [operation, quest] = ReadLayout<DailyRequest>(request.packet);
    // What the builders have finished meanwhile is counted when the town is stored.
    EditTown(realm, request.account, [](Town&) {});

    DailyAnswer answer{.operation = operation};
    if (operation == DailyOperation::Claim) {
        answer.state = Claim(realm, request.account, quest);
    }
    // Comes after the claim, so that the list already shows the quest as claimed.
    DescribeQuests(realm, request.account, answer.state);
    request.Answer(answer);
}

/// A listener that counts the deed, whatever else its event tells.
auto Counting(Deed deed) {
    // The trailing pack takes whatever else an event passes, so one listener suits events with
    // different arguments.
    return [deed](Realm& realm, AccountId account, const auto&...) {
        CountDeed(realm, account, deed);
    };
}

}  // namespace

std::string Today(Realm& realm) {
    return DayOf(realm.clock.Now());
}

std::string DayOf(DateTime time) {
    return time.ToLocal().Format("yyyy-MM-dd");
}

DateTime StartOfToday(Realm& realm) {
    return StartOfDay(realm.clock.Now());
}

DateTime StartOfDay(DateTime time) {
    const DateTime local = time.ToLocal();
    // Cuts the time since local midnight off, then turns back to UTC. On a machine 7 hours ahead,
    // 18:00 UTC is 01:00 local; less that one hour it is local midnight, which is 17:00 UTC.
    return (local - TimeSpan{local.ticks % TimeSpan::kTicksPerDay}).ToUtc();
}

// Progress is stored even for a deed that no quest asks for, and a claim already made today is
// kept.
void CountDeed(Realm& realm, AccountId account, Deed deed) {
    Standing standing = StandingOf(realm, account, deed);
    ++standing.progress;
    Store(realm, account, deed, standing);
    const Quest* quest = FindById(DailyRulesOf(realm).quests, deed);
    // Equality, not "at least", sends the list just once a day: with a goal of 3 the third deed
    // sends it and the fourth does not. As progress grows by one at a time, the goal cannot be
    // jumped over.
    if (quest != nullptr && standing.progress == quest->goal) {
        DailyAnswer answer;
        DescribeQuests(realm, account, answer.state);
        realm.peers.Push(account, MakeMessage(RequestsID::DAILY, answer));
    }
}

void InstallDailyQuests(Realm& realm) {
    DailyRulesOf(realm);  // a damaged table stops the start
    // The key leaves out the day, so `Store` overwrites yesterday's row and the table does not
    // grow with the days.
    realm.schema.Add("daily_quests", {R"(CREATE TABLE IF NOT EXISTS daily_quests (
        account INTEGER REFERENCES accounts ON DELETE CASCADE, deed INTEGER, day TEXT,
        progress INTEGER, claimed INTEGER, PRIMARY KEY (account, deed)))"});
    realm.router.On(RequestsID::DAILY, AnswerDaily);

    TownEvents& town = realm.State<TownEvents>();
    town.collected.Add(Counting(Deed::COLLECT));
    town.built.Add(Counting(Deed::BUILD));
    // A new building and an upgrade count toward the same quest.
    town.upgraded.Add(Counting(Deed::BUILD));
    realm.State<ArmyEvents>().trained.Add(Counting(Deed::TRAIN));
}

}  // namespace Orvessa::Keepwright::Server
