/*
 * Takes players into clans, lets them go and moves them between ranks, and writes the letters that
 * tell people about it. A wish to join either adds the player at once or stores a row in
 * join_requests, which DecideOnApplicant removes once an officer has decided. Kick, Promote and
 * Demote share the check in RankUnder and run inside the handler made by ActingBy. Letters about
 * an application or an admission carry a subject made from the clan id, and the same subject later
 * marks them as settled.
 */
#include "server/clan/members.hpp"

#include "core/verbatim.hpp"
#include "data/constants.hpp"
#include "data/player_text.hpp"
#include "server/accounts/account.hpp"
#include "server/battle/bots.hpp"
#include "server/clan/charter.hpp"
#include "server/clan/wars.hpp"
#include "server/hero/hero.hpp"
#include "server/mail/messages.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::ClanRank;

// ---- Joining and leaving

bool IsFull(Realm& realm, ClanId clan) {
    // A clan at the limit or already over it counts as full.
    return std::ssize(MembersOf(realm, clan)) >= Data::clanMaxMembers;
}

// The subjects of letters.
std::string ApplicationTo(ClanId clan) {
    // Clan 12 gives "application/12". TellOfficers and SettleRequest must build the subject in the
    // same way, or the letters would not be found again.
    return fmt::format("application/{}", clan);
}

// Differs from the subject of an application, so that settling the officers' letters leaves the
// player's own letter open until SeeOwnClan.
std::string AdmissionTo(ClanId clan) {
    return fmt::format("admission/{}", clan);
}

/// Tells those who may decide on the applicant. Computer players apply by the dozen, and write no
/// letters.
void TellOfficers(Realm& realm, ClanId clan, AccountId applicant) {
    if (IsBot(realm, applicant)) {
        return;
    }
    const std::string text = fmt::format("Xin vào bang {}. Duyệt ở Bang Hội · Đơn xin gia nhập.",
                                         Verbatim(NameOfClan(realm, clan)));
    // One application can send several letters, one to each member whose rank may accept it. An
    // officer with a full mailbox is passed over, but the request is already stored and he can
    // still find it in the list.
    for (const AccountId member : MembersOf(realm, clan)) {
        if (ClanLedBy(realm, member, Data::clanRanksWithAcceptJoinRequstsPermission) &&
            !HasFullMailbox(realm, member, applicant)) {
            SendMessage(realm, {.sender = applicant,
                                .receiver = member,
                                .kind = MessageKind::system,
                                .text = text,
                                .subject = ApplicationTo(clan)});
        }
    }
}

/// The officers need not read of him any more.
void SettleRequest(Realm& realm, ClanId clan, AccountId applicant) {
    // The letters went to several officers, so no receiver is named, and sender and subject pick
    // them out. Applications to other clans have other subjects and are not touched.
    MarkSettled(realm, applicant, /*receiver=*/0, ApplicationTo(clan));
}

// Throws if the officer is in no clan, so it is called only after a deed that has proved his
// membership.
std::string NameOfOfficersClan(Realm& realm, AccountId officer) {
    return Verbatim(NameOfClan(realm, MembershipOf(realm, officer).value().clan));
}

// Leaves out computer players, so callers need not ask. The subject stays empty for letters that
// are not settled from here later.
void WriteTo(Realm& realm, AccountId sender, AccountId player, std::string text,
             std::string subject = "") {
    if (!IsBot(realm, player)) {
        SendMessage(realm, {.sender = sender,
                            .receiver = player,
                            .kind = MessageKind::system,
                            .text = std::move(text),
                            .subject = std::move(subject)});
    }
}

/// Whoever leads the clan now hears of it.
LeaveStatus Leave(Realm& realm, AccountId account) {
    // Read before the removal, because the old clan and rank are needed for the letter and cannot
    // be asked for afterwards.
    const std::optional<Membership> membership = MembershipOf(realm, account);
    if (!membership) {
        return LeaveStatus::InNoClan;
    }
    // A player with a post in a war has to stay, and Kick holds to the same rule.
    if (WarPostOf(realm, account)) {
        return LeaveStatus::AtWar;
    }
    RemoveMember(realm, account);
    // MembersOf puts the highest rank first, so after the removal its front is the leader. If the
    // leader himself has left, that is his successor, and the letter adds that he leads now. With
    // nobody left the clan is gone too, and no letter is written.
    if (const std::vector<AccountId> others = MembersOf(realm, membership->clan); !others.empty()) {
        const bool led = membership->rank == ClanRank::leader;
        WriteTo(realm, account, others.front(),
                fmt::format("Đã rời bang {}.{}", Verbatim(NameOfClan(realm, membership->clan)),
                            led ? " Nay bạn là Bang Chủ." : ""));
    }
    return LeaveStatus::Left;
}

/// People come before computer players, who apply by the dozen.
std::vector<Data::JoinRequest> ApplicantsTo(Realm& realm, ClanId clan) {
    std::vector<Data::JoinRequest> requests;
    // The IN test yields 0 for people and 1 for bots, which sorts people first. Within each group
    // the lower request id comes first.
    for (const Row& row : realm.db.Rows(R"(
             SELECT join_requests.id, account, name, trophies, time
             FROM join_requests JOIN towns USING (account) JOIN accounts ON accounts.id = account
             WHERE clan = ? ORDER BY account IN (SELECT account FROM bots), join_requests.id)",
                                        clan)) {
        requests.push_back({.id = row.Long("id"),
                            .accountID = row.Long("account"),
                            .name = Data::EncodeString(row.Text("name")),
                            .level = HeroLevelOf(realm, row.Long("account")),
                            .trophies = row.Int("trophies"),
                            .time = row.Time("time")});
    }
    return requests;
}

/// Every member may look at them.
void HandleRequestList(Request& request) {
    // Without a clan the default Membership is used, and the list is asked for clan 0.
    const Membership membership =
        MembershipOf(request.realm, request.account).value_or(Membership());
    request.Answer(ApplicantsTo(request.realm, membership.clan));
}

// Tests no rights itself; DecideOnApplicant does that and reports a refusal as false.
void HandleDecision(Request& request) {
    const auto [joinRequest, accept] = ReadLayout<JoinDecision>(request.packet);
    request.Answer(
        PlainStatusOf(DecideOnApplicant(request.realm, request.account, joinRequest, accept)));
}

// ---- Ranks

constexpr ClanRank kLadder[] = {ClanRank::member, ClanRank::elder, ClanRank::coleader,
                                ClanRank::leader};

// Ranks are compared by their place in kLadder, from 0 for a member to 3 for the leader, so
// nothing depends on the numbers of the enum.
std::ptrdiff_t RungOf(ClanRank rank) {
    return std::ranges::find(kLadder, rank) - kLadder;
}

/// The member's rank, if the officer has the right and stands above that member in the same clan.
std::optional<ClanRank> RankUnder(Realm& realm, AccountId officer, AccountId member,
                                  std::span<const int> ranksWithTheRight) {
    const std::optional<Membership> above = MembershipOf(realm, officer);
    const std::optional<Membership> below = MembershipOf(realm, member);
    // The officer must stand strictly higher: a co-leader on rung 2 commands an elder on rung 1,
    // but no other co-leader. For the same reason nobody can act on himself.
    const bool commands = above && below && above->clan == below->clan &&
                          above->IsAmong(ranksWithTheRight) &&
                          RungOf(above->rank) > RungOf(below->rank);
    return commands ? std::optional(below->rank) : std::nullopt;
}

// The rank from RankUnder is not needed here, only whether there is one. A member with a war post
// cannot be kicked.
bool Kick(Realm& realm, AccountId officer, AccountId member) {
    if (!RankUnder(realm, officer, member, Data::clanRanksWithKickMembersPermission) ||
        WarPostOf(realm, member)) {
        return false;
    }
    RemoveMember(realm, member);
    return true;
}

bool Promote(Realm& realm, AccountId officer, AccountId member) {
    const auto rank =
        RankUnder(realm, officer, member, Data::clanRanksWithPromoteMembersPermission);
    if (!rank) {
        return false;
    }
    // Stays inside the ladder, because RankUnder has shown that the officer stands above: the
    // member is on rung 2 at most, and 2 + 1 is the leader's rung.
    const ClanRank higher = kLadder[RungOf(*rank) + 1];
    SetRank(realm, member, higher);
    // Only a leader can raise someone to leader, since the officer stands above a co-leader. He
    // steps down to co-leader at once, so the clan does not keep two leaders.
    if (higher == ClanRank::leader) {
        SetRank(realm, officer, ClanRank::coleader);
    }
    return true;
}

// Uses the same list of ranks as Promote. A plain member is refused, as there is no rung below 0.
bool Demote(Realm& realm, AccountId officer, AccountId member) {
    const auto rank =
        RankUnder(realm, officer, member, Data::clanRanksWithPromoteMembersPermission);
    if (!rank || rank == ClanRank::member) {
        return false;
    }
    SetRank(realm, member, kLadder[RungOf(*rank) - 1]);
    return true;
}

/// Whether the member has the rank that the officer saw, if the request names one.
bool HasRankAsSeen(Request& request, AccountId member) {
    // The rank is optional in the packet; without it the deed goes ahead on the present rank.
    if (request.packet.UnreadLength() == 0) {
        return true;
    }
    // Guards against acting on an outdated view. If two officers both see an elder and promote
    // him, the first makes him co-leader, and the second request no longer matches and is refused.
    const std::int32_t seen = request.packet.ReadInt();
    const std::optional<Membership> membership = MembershipOf(request.realm, member);
    return membership && static_cast<int>(membership->rank) == seen;
}

/// What the deed has made of the member.
void TellMember(Realm& realm, AccountId officer, AccountId member) {
    // In the order of kLadder, since RungOf is the index.
    constexpr std::string_view kRankNames[] = {"Thành Viên", "Trưởng Lão", "Phó Bang Chủ",
                                               "Bang Chủ"};
    const std::string clan = NameOfOfficersClan(realm, officer);
    // Read after the deed: a kicked member has no membership any more, and otherwise this is the
    // new rank.
    const std::optional<Membership> membership = MembershipOf(realm, member);
    WriteTo(realm, officer, member,
            membership ? fmt::format("Chức của bạn trong bang {} nay là: {}.", clan,
                                     kRankNames[RungOf(membership->rank)])
                       : fmt::format("Bạn không còn ở trong bang {}.", clan));
}

// Wraps one of the rank rules into a request handler. The packet holds the member's id first and
// then, if sent, the rank that the officer saw.
Router::Handler ActingBy(bool (*rule)(Realm&, AccountId officer, AccountId member)) {
    return [rule](Request& request) {
        const AccountId member = request.packet.ReadLong();
        // The seen rank must be compared before the rule runs, because the rule changes it. If it
        // does not match, the rule is not called at all.
        const bool done =
            HasRankAsSeen(request, member) && rule(request.realm, request.account, member);
        request.Answer(MemberAnswer{
            .member = member, .response = done ? MemberAnswer::kDone : MemberAnswer::kRefused});
        if (done) {
            // The member gets the same kind of message as the officer, under the same request id,
            // but marked as something that happened to him.
            const MemberAnswer notice{.member = member,
                                      .response = MemberAnswer::kHappenedToYou,
                                      .officer = NameOf(request.realm, request.account)};
            request.realm.peers.Push(member, MakeMessage(request.id, notice));
            TellMember(request.realm, request.account, member);
        }
    };
}

}  // namespace

// The player's own state is checked first, then the clan, then its demands on the player. Nothing
// is written until every check has passed.
JoinStatus JoinClan(Realm& realm, AccountId account, ClanId id) {
    if (MembershipOf(realm, account)) {
        return JoinStatus::InAClan;
    }
    // The wait is over at the very moment of NextJoinTime, as only a later time refuses.
    if (NextJoinTime(realm, account) > realm.clock.Now()) {
        return JoinStatus::TooSoon;
    }
    const std::optional<Data::Clan> clan = ClanRecord(realm, id);
    if (!clan) {
        return JoinStatus::NoSuchClan;
    }
    if (clan->joinType == Data::ClanJoinType::NotAcceptingNewMembers) {
        return JoinStatus::Closed;
    }
    const Town town = LoadTown(realm, account);
    // The limits are inclusive: where 1000 trophies are asked, 999 are too few and 1000 are
    // enough.
    if (town.trophies < clan->minTrophies || town.HallLevel() < clan->minTownhallLevel) {
        return JoinStatus::BelowRequirements;
    }
    // Comes before the split by join type, so a full clan takes no requests either.
    if (IsFull(realm, id)) {
        return JoinStatus::Full;
    }
    if (clan->joinType == Data::ClanJoinType::TakingJoinRequests) {
        // A repeated request is ignored by the database and adds no row. The count of added rows
        // thus tells a new request from an old one, and the officers are written to only once.
        const int added = realm.db.Run(
            "INSERT OR IGNORE INTO join_requests (clan, account, time) VALUES (?, ?, ?)", id,
            account, realm.clock.Now());
        if (added > 0) {
            TellOfficers(realm, id, account);
        }
        return added > 0 ? JoinStatus::Requested : JoinStatus::RequestedBefore;
    }
    AddMember(realm, id, account, Data::ClanRank::member);
    return JoinStatus::Joined;
}

bool DecideOnApplicant(Realm& realm, AccountId officer, std::int64_t joinRequest, bool accept) {
    // The request is looked up together with the officer's own clan, so he cannot decide on a
    // request to another one.
    const std::optional<ClanId> clan =
        ClanLedBy(realm, officer, Data::clanRanksWithAcceptJoinRequstsPermission);
    const std::optional<Row> row = realm.db.FirstRow(
        "SELECT account FROM join_requests WHERE id = ? AND clan = ?", joinRequest, clan);
    // Room matters only for accepting; a full clan can still refuse. When there is no room the
    // request stays in place and can be accepted later.
    if (!row || (accept && IsFull(realm, *clan))) {
        return false;
    }
    const AccountId applicant = row->Long("account");
    realm.db.Run("DELETE FROM join_requests WHERE id = ?", joinRequest);
    if (accept) {
        AddMember(realm, *clan, applicant, Data::ClanRank::member);
    } else {
        // REPLACE puts the new time over an earlier refusal with the same key.
        realm.db.Run("REPLACE INTO clan_refusals VALUES (?, ?, ?)", *clan, applicant,
                     realm.clock.Now());
    }
    // A refusal does not go through AddMember, so the officers' letters are settled here for both
    // outcomes.
    SettleRequest(realm, *clan, applicant);
    const std::string name = NameOfOfficersClan(realm, officer);
    if (accept) {
        WriteTo(realm, officer, applicant, fmt::format("Đã nhận vào bang {}.", name),
                AdmissionTo(*clan));
    } else {
        WriteTo(realm, officer, applicant, fmt::format("Đã từ chối đơn xin vào bang {}.", name));
    }
    return true;
}

// Any officer may have sent the admission letter, so no sender is named.
void SeeOwnClan(Realm& realm, AccountId member, ClanId clan) {
    MarkSettled(realm, /*sender=*/0, member, AdmissionTo(clan));
}

void InstallClanMembers(Realm& realm) {
    // AddMember withdraws a player's open requests; through this listener the officers of those
    // clans are also spared letters about him.
    realm.State<ClanEvents>().withdrawn.Add(SettleRequest);
    Router& router = realm.router;
    router.On(RequestsID::JOINCLAN, [](Request& request) {
        request.Answer(JoinClan(request.realm, request.account, request.packet.ReadLong()));
    });
    router.On(RequestsID::LEAVECLAN,
              [](Request& request) { request.Answer(Leave(request.realm, request.account)); });
    router.On(RequestsID::JOINREQUESTS, HandleRequestList);
    router.On(RequestsID::JOINRESPONSE, HandleDecision);
    router.On(RequestsID::KICKMEMBER, ActingBy(Kick));
    router.On(RequestsID::PROMOTEMEMBER, ActingBy(Promote));
    router.On(RequestsID::DEMOTEMEMBER, ActingBy(Demote));
}

}  // namespace Orvessa::Keepwright::Server
