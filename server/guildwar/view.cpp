/*
 * Puts together what one player sees of the guild war. `GuildWarView` starts with the rules, which
 * everyone gets, then adds the viewer's clan, its waiting team, its members and its milestones,
 * and lets a war in progress overwrite what the waiting team has set. The helpers fill one shared
 * `ZarnGwarState`, so their order counts: the log, for one, takes names and numbers from the two
 * sides of the map that were put there before it.
 */
#include "server/guildwar/view.hpp"

#include <algorithm>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "data/constants.hpp"
#include "server/accounts/account.hpp"
#include "server/guildwar/activity.hpp"
#include "server/guildwar/boss.hpp"
#include "server/guildwar/rules.hpp"
#include "server/guildwar/wars.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

struct StageNames {
    WarStage stage;
    const char* key;
    const char* title;
};

// Needs an entry for every stage that a war can be in: `DescribeWar` looks its stage up here and
// uses the result without a check.
constexpr StageNames kStages[] = {{WarStage::Gathering, "tapket", "Tập Kết"},
                                  {WarStage::Scouting, "dotham", "Do Thám"},
                                  {WarStage::Combat, "giaochien", "Giao Chiến"},
                                  {WarStage::Over, "tongket", "Tổng Kết"}};

// The numbers come from the rules in force, so the text follows when they change. Only the minutes
// need rounding to be shown whole.
std::string RuleText(const GuildWarRules& rules) {
    return fmt::format(
        "Ở bang đủ {} phút mới được ra trận. Mỗi người có {} Quân Lệnh, được đánh cùng một nhà. "
        "Chiến Công: hạ Nhà Chính {}, % phá {}, tốc độ {}; mỗi nhà chỉ tính lượt cao nhất. "
        "Lính thả ra trận không trở về.",
        RoundToInt(rules.memberMinutes), rules.orders, rules.hallMerit, rules.destructionMerit,
        rules.speedMerit);
}

// Expects the account to have a row in `towns`; there is no fallback level.
int HallLevelOf(Realm& realm, AccountId account) {
    return realm.db.FirstRow("SELECT hall_level FROM towns WHERE account = ?", account)
        .value()
        .Int("hall_level");
}

ZarnGwarMember Describe(Realm& realm, AccountId account) {
    return {.id = account, .name = NameOf(realm, account), .th = HallLevelOf(realm, account)};
}

// Lists the whole clan, not just the team, so that an officer can choose from it, and counts in
// `eligibleCount` those who may be chosen.
void DescribeMembers(Realm& realm, ClanId clan, const std::optional<GuildTeam>& team,
                     ZarnGwarState& state) {
    const std::vector<AccountId> eligible = EligibleMembers(realm, clan);
    for (const AccountId account : MembersOf(realm, clan)) {
        ZarnGwarMember& member = state.members.emplace_back(Describe(realm, account));
        member.hours = TimeInClan(realm, account).TotalHours();
        member.rank = static_cast<int>(MembershipOf(realm, account).value().rank);
        member.picked = team && team->PostOf(account) != nullptr;
        // `EligibleMembers` leaves out whoever is in a team already, so those picked are added
        // back here. Without this, the members of a registered team would show as unfit for it.
        member.eligible = member.picked || std::ranges::count(eligible, account) > 0;
        state.eligibleCount += member.eligible ? 1 : 0;
    }
}

/// One side of the map, with what `hits` did to it.
std::vector<ZarnGwarMember> BasesOf(Realm& realm, const GuildTeam& team,
                                    const std::vector<GuildHit>& hits) {
    std::vector<ZarnGwarMember> bases;
    for (const GuildPost& post : team.posts) {
        ZarnGwarMember& base = bases.emplace_back(Describe(realm, post.account));
        // Counted after the base was added, so the numbers start at 1 and follow the order of the
        // posts, strongest town first.
        base.num = Count(bases);
        base.ordersUsed = post.ordersUsed;
        for (const GuildHit& hit : hits) {
            // `hits` holds the attacks of both clans; the defender alone decides which belong to
            // this base. Hits of 40 and 70 give a best of 70 and a count of 2. The hall stays down
            // once any hit took it, even if that was not the best one.
            if (hit.defender == post.account) {
                base.best = std::max(base.best, hit.merit);
                base.mainDown = base.mainDown || hit.tookHall;
                ++base.hits;
            }
        }
    }
    return bases;
}

/// A base that has left the map has no number.
ZarnGwarMember BaseIn(const ZarnGwarState& state, AccountId account) {
    // Looks on both sides, because an attacker or a defender in the log can belong to either.
    for (const auto* side : {&state.allies, &state.enemies}) {
        const auto found = std::ranges::find(*side, account, &ZarnGwarMember::id);
        if (found != side->end()) {
            return *found;
        }
    }
    return {.id = account, .name = "?"};
}

// Keeps the order of `hits`, which `HitsOf` gives newest first. Needs `allies` and `enemies`
// filled already, or each name would come out as "?".
void DescribeLog(Realm& realm, const GuildWar& war, const std::vector<GuildHit>& hits,
                 ZarnGwarState& state) {
    for (const GuildHit& hit : hits) {
        const ZarnGwarMember attacker = BaseIn(state, hit.attacker);
        const ZarnGwarMember defender = BaseIn(state, hit.defender);
        state.log.push_back({.atk = hit.attacker,
                             .def = hit.defender,
                             .atkName = attacker.name,
                             .defName = defender.name,
                             .atkNum = attacker.num,
                             .defNum = defender.num,
                             .merit = hit.merit,
                             .pct = hit.percentage,
                             .agoMin = FloorToInt((realm.clock.Now() - hit.time).TotalMinutes()),
                             .mainDown = hit.tookHall,
                             .us = hit.clan == war.us.clan});
    }
}

// Overwrites `stage` and `inRoster`, which `GuildWarView` may have set for a waiting team, so it
// has to run after that. `war` must be the one seen from the viewer's clan, since `war.us` becomes
// the allies.
void DescribeWar(Realm& realm, const GuildWar& war, AccountId viewer, ZarnGwarState& state) {
    const StageNames& names = *std::ranges::find(kStages, war.stage, &StageNames::stage);
    const std::vector<GuildHit> hits = HitsOf(realm, war.id);
    const GuildPost* own = war.us.PostOf(viewer);

    state.matchId = war.id;
    state.warStage = names.key;
    state.secondsLeft = ToInt64(war.left.TotalSeconds());
    // The screen is told once, when it opens: a time stays true for as long as it is open.
    const DateTime end = (realm.clock.Now() + war.left).ToLocal();
    // A war that is over has no time left, so its title stands without an end time.
    state.stage = war.stage == WarStage::Over
                      ? names.title
                      : fmt::format("{} · đến {}", names.title, end.Format("HH:mm"));
    state.meritUs = MeritOfSide(hits, war.us.clan);
    state.meritThem = MeritOfSide(hits, war.them.clan);
    state.inRoster = own != nullptr;
    // A viewer outside the team has no orders. The lower bound of 0 covers a post that has used
    // more than the rules now grant.
    state.ordersLeft = own == nullptr ? 0 : std::max(0, state.orders - own->ordersUsed);
    state.allies = BasesOf(realm, war.us, hits);
    state.enemies = BasesOf(realm, war.them, hits);
    for (ZarnGwarMember& enemy : state.enemies) {
        // The same answer for each enemy: it depends on the stage and on the viewer's orders, not
        // on the base. An earlier hit on the base does not rule it out.
        enemy.canHit = war.stage == WarStage::Combat && state.ordersLeft > 0;
    }
    DescribeLog(realm, war, hits, state);
}

void DescribeWeek(Realm& realm, ClanId clan, ZarnGwarState& state) {
    state.participation = CountParticipants(realm, clan);
    for (const Milestone& milestone : GuildWarRulesOf(realm).milestones) {
        state.milestones.push_back(milestone.members);
        state.milestoneSilver.push_back(milestone.silver);
        // Reaching the number exactly is enough. With milestones at 5 and 10 members, 7
        // participants have done the first only.
        if (state.participation >= milestone.members) {
            state.milestonesDone.push_back(milestone.members);
        }
    }
}

}  // namespace

ZarnGwarState GuildWarView(Realm& realm, AccountId viewer) {
    const GuildWarRules& rules = GuildWarRulesOf(realm);
    // These fields do not depend on the viewer. `needHours` is divided as a floating-point number,
    // so 90 minutes become 1.5 hours.
    ZarnGwarState state{
        .rule = RuleText(rules),
        .needHours = rules.memberMinutes / 60.0,
        .orders = rules.orders,
        .sizes = {Data::clanWarAvailableCounts.begin(), Data::clanWarAvailableCounts.end()}};
    const std::optional<Membership> membership = MembershipOf(realm, viewer);
    // Without a clan there is nothing more to tell, and `inClan` keeps its default.
    if (!membership) {
        return state;
    }
    const ClanId clan = membership->clan;
    const std::optional<GuildTeam> team = GuildTeamOf(realm, clan);
    state.inClan = true;
    state.canManage = membership->IsAmong(Data::clanRanksWithWarPermission);
    state.clanName = NameOfClan(realm, clan);
    state.lastWar = LastWarOf(realm, clan);
    state.activity = RecentActivity(realm, clan);
    // A team stays registered during its war too, so this text about the search for a rival is set
    // even then, and `DescribeWar` replaces it below.
    if (team) {
        state.registered = true;
        state.size = team->size;
        state.stage = "Tìm đối thủ từ " + team->registered.ToLocal().Format("HH:mm");
        state.inRoster = team->PostOf(viewer) != nullptr;
    }
    DescribeMembers(realm, clan, team, state);
    DescribeWeek(realm, clan, state);
    if (const std::optional<GuildWar> war = GuildWarOf(realm, clan)) {
        DescribeWar(realm, *war, viewer, state);
    }
    DescribeBoss(realm, clan, viewer, state);
    return state;
}

}  // namespace Orvessa::Keepwright::Server
