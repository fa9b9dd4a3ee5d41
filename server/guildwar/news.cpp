#include "server/guildwar/news.hpp"

#include <map>

#include <fmt/format.h>

#include "server/accounts/account.hpp"
#include "server/battle/bots.hpp"
#include "server/guildwar/rules.hpp"
#include "server/hero/state.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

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

/// The last war to whose combat each clan has been called.
struct CalledTo {
    std::map<ClanId, std::int64_t> war;
};

/// Whoever was called before the server's last start is not online yet when it first looks.
void CallToCombat(Realm& realm) {
    for (const Row& row : realm.db.Rows("SELECT clan FROM guild_teams WHERE war > 0")) {
        const GuildWar war = GuildWarOf(realm, row.Long("clan")).value();
        if (war.stage == WarStage::Combat &&
            std::exchange(realm.State<CalledTo>().war[war.us.clan], war.id) != war.id) {
            CallToWar(realm, war);
        }
    }
}

}  // namespace

void TellIfOnline(Realm& realm, AccountId member, const std::string& words) {
    if (!words.empty() && realm.peers.IsOnline(member)) {
        TellWithState(realm, member, words);
    }
}

void TellMember(Realm& realm, AccountId member, const std::string& words) {
    if (realm.peers.IsOnline(member)) {
        TellWithState(realm, member, words);
    } else if (!IsBot(realm, member)) {
        KeepForReturn(realm, member, words);
    }
}

void CallToWar(Realm& realm, const GuildWar& war) {
    for (const GuildPost& post : war.us.posts) {
        TellIfOnline(realm, post.account, CallFor(realm, war, post.account));
    }
}

void InstallGuildNews(Realm& realm) {
    constexpr double kSecondsBetweenLooks = 1.0;
    realm.jobs.Every(kSecondsBetweenLooks, CallToCombat);
    realm.State<AccountEvents>().signingIn.Add([](Realm& now, AccountId player, Initialization&) {
        const std::optional<Membership> membership = MembershipOf(now, player);
        const std::optional<GuildWar> war =
            membership ? GuildWarOf(now, membership->clan) : std::nullopt;
        if (const std::string call = war ? CallFor(now, *war, player) : ""; !call.empty()) {
            SetNews(now, player, call);
        }
    });
}

}  // namespace Orvessa::Keepwright::Server
