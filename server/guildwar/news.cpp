#include "server/guildwar/news.hpp"

#include <map>
#include <set>
#include <utility>

#include <fmt/format.h>

#include "server/accounts/account.hpp"
#include "server/battle/bots.hpp"
#include "server/guildwar/rules.hpp"
#include "server/guildwar/view.hpp"
#include "server/hero/state.hpp"
#include "server/party/messages.hpp"
#include "server/rooms/rooms.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// He can leave the tower without loss, and may stay there for longer than a war's combat.
bool IsInTower(Realm& realm, AccountId player) {
    const auto place = realm.State<Rooms>().PlaceOf(player);
    return place && place->seat->IsPlayed() && place->room->Key().mode == GameModes::kTower.key;
}

/// Empty for whoever has nothing to do in the war.
std::string CallFor(Realm& realm, const GuildWar& war, AccountId player) {
    const GuildWarRules& rules = GuildWarRulesOf(realm);
    const GuildPost* post = war.us.PostOf(player);
    const int orders = post == nullptr ? 0 : rules.orders - post->ordersUsed;
    if (orders <= 0 || war.stage == WarStage::Over) {
        return "";
    }
    const auto hour = [](DateTime time) { return time.ToLocal().Format("HH:mm"); };
    const DateTime end = realm.clock.Now() + war.left;
    if (war.stage == WarStage::Combat) {
        return fmt::format(
            "BANG CHIẾN: Giao Chiến đến {}! Quân Lệnh còn {} — vào Bang Hội để đánh.", hour(end),
            orders);
    }
    const double scouting = war.stage == WarStage::Gathering ? rules.scoutMinutes : 0.0;
    return fmt::format("BANG CHIẾN: bạn có trong đội ra trận. Giao Chiến từ {}.",
                       hour(end + TimeSpan::FromSeconds(scouting * 60.0)));
}

std::string CallFor(Realm& realm, AccountId player) {
    const std::optional<Membership> membership = MembershipOf(realm, player);
    const std::optional<GuildWar> war =
        membership ? GuildWarOf(realm, membership->clan) : std::nullopt;
    return war ? CallFor(realm, *war, player) : "";
}

/// How far a clan's war has come.
struct WarProgress {
    std::int64_t war = 0;
    WarStage stage = WarStage::Gathering;
    int hits = 0;

    bool operator==(const WarProgress&) const = default;
};

/// What the members of each clan at war have been shown.
struct ShownWars {
    std::map<ClanId, WarProgress> progress;
};

/// To all members who are online: one of them may have the page open.
void ShowWar(Realm& realm, ClanId clan) {
    for (const AccountId member : MembersOf(realm, clan)) {
        if (realm.peers.IsOnline(member)) {
            ZarnGwarState state = GuildWarView(realm, member);
            state.ok = true;
            realm.peers.Push(member,
                             MakeMessage(RequestsID::GUILDWAR, GuildWarOperation::Progress, state));
        }
    }
}

/// Whoever was called before the server's last start is not online yet when it first looks.
void FollowWars(Realm& realm) {
    std::map<ClanId, WarProgress> running;
    for (const Row& row : realm.db.Rows(R"(
             SELECT clan, (SELECT count(*) FROM guild_hits WHERE war = guild_teams.war) AS hits
             FROM guild_teams WHERE war > 0)")) {
        const GuildWar war = GuildWarOf(realm, row.Long("clan")).value();
        running[war.us.clan] = {.war = war.id, .stage = war.stage, .hits = row.Int("hits")};
    }
    const auto shown = std::exchange(realm.State<ShownWars>().progress, running);
    for (const auto& [clan, war] : shown) {
        if (!running.contains(clan)) {
            ShowWar(realm, clan);  // it is over
        }
    }
    for (const auto& [clan, war] : running) {
        const WarProgress before = shown.contains(clan) ? shown.at(clan) : WarProgress();
        if (war != before) {
            ShowWar(realm, clan);
        }
        const bool wasCalled = war.war == before.war && before.stage == WarStage::Combat;
        if (war.stage == WarStage::Combat && !wasCalled) {
            CallToWar(realm, GuildWarOf(realm, clan).value());
        }
    }
}

/// Those who were busy when the war called them, or came back into a match.
struct CalledAtHome {
    std::set<AccountId> players;
};

void CallWhoeverSignsIn(Realm& realm, AccountId player, Initialization& /*initialization*/) {
    if (realm.State<Rooms>().PlaceOf(player)) {
        realm.State<CalledAtHome>().players.insert(player);
    } else if (const std::string call = CallFor(realm, player); !call.empty()) {
        SetNews(realm, player, call);
    }
}

/// Whoever has just left a match first reads for how long it keeps his place.
bool ReadsOfHisPlace(Realm& realm, AccountId player) {
    constexpr double kSeconds = 10.0;
    const auto place = realm.State<Rooms>().PlaceOf(player);
    return place && place->seat->hasLeft && place->seat->awayTicks < ToTicks(kSeconds);
}

void CallWhoeverIsHome(const Request& request) {
    Realm& realm = request.realm;
    const AccountId player = request.account;
    if (!ReadsOfHisPlace(realm, player) && realm.State<CalledAtHome>().players.erase(player) > 0) {
        TellIfOnline(realm, player, CallFor(realm, player));
    }
}

}  // namespace

void TellIfOnline(Realm& realm, AccountId member, const std::string& words) {
    if (!words.empty() && realm.peers.IsOnline(member)) {
        TellWithState(realm, member, words);
    }
}

void TellMember(Realm& realm, AccountId member, const std::string& words) {
    // Over a fight, a line of news would pass unread.
    if (realm.peers.IsOnline(member) && !IsBusy(realm, member)) {
        TellWithState(realm, member, words);
    } else if (!IsBot(realm, member)) {
        KeepForReturn(realm, member, words);
    }
}

void CallToWar(Realm& realm, const GuildWar& war) {
    for (const GuildPost& post : war.us.posts) {
        const bool isBusy = IsBusy(realm, post.account);
        if (isBusy) {
            realm.State<CalledAtHome>().players.insert(post.account);
        }
        if (!isBusy || IsInTower(realm, post.account)) {
            TellIfOnline(realm, post.account, CallFor(realm, war, post.account));
        }
    }
}

void InstallGuildNews(Realm& realm) {
    constexpr double kSecondsBetweenLooks = 1.0;
    realm.jobs.Every(kSecondsBetweenLooks, FollowWars);
    realm.State<AccountEvents>().signingIn.Add(CallWhoeverSignsIn);
    realm.State<HomeEvents>().atHome.Add(CallWhoeverIsHome);
    ForgetWhenGone(realm, [](Realm& left, AccountId player) {
        left.State<CalledAtHome>().players.erase(player);
    });
}

}  // namespace Orvessa::Keepwright::Server
