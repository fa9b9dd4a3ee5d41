/*
 * Connects parties, invitations and the search for a match to the realm. `InstallParty` sets up
 * the request handlers, a search that runs every second, and the reactions to matches and deleted
 * accounts. A request starts with an operation number, by which `Dispatch` picks the handler; that
 * handler reads the rest of the packet itself. The handlers change the shared `Parties` first and
 * send the new status afterwards, so that clients see the result.
 */
#include <fmt/format.h>

#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "core/verbatim.hpp"
#include "server/accounts/account.hpp"
#include "server/frame/realm.hpp"
#include "server/hero/state.hpp"
#include "server/party/matches.hpp"
#include "server/party/messages.hpp"
#include "server/party/parties.hpp"
#include "server/rooms/arranged.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

Parties& PartiesOf(const Request& request) {
    return request.realm.State<Parties>();
}

/// The sender's party, which it is told of from now on.
Party& Form(const Request& request) {
    // `Search` also calls `Join` but leaves `isFormed` as it is, so a player who merely looks for
    // a match has not thereby formed a party.
    Party& party = PartiesOf(request).Join(request.account);
    party.isFormed = true;
    return party;
}

// ---- The party

void AnswerStatus(Request& request) {
    SendPartyStatus(request.realm, request.account);
    request.realm.State<HomeEvents>().atHome.Raise(request);
    // Whatever was kept for him while he was away goes out as one notice, after his status.
    const std::vector<std::string> missed = TakeMissed(request.realm, request.account);
    if (!missed.empty()) {
        SendNotice(request.realm, request.account,
                   "Khi bạn vắng mặt:\n" + Strings::Join(missed, "\n"));
    }
}

void CreateParty(Request& request) {
    SendPartyStatus(request.realm, Form(request));
}

void LeaveParty(Request& request) {
    LeaveAndTell(request.realm, request.account);
    SendPartyStatus(request.realm, request.account);
}

// ---- Invitations

void Invite(Request& request, AccountId guest) {
    Realm& realm = request.realm;
    // Comes before the checks, so the sender has a formed party even if this invitation fails.
    Party& party = Form(request);
    const bool isMember = Includes(party.members, guest);
    if (isMember || party.IsFull()) {
        SendNotice(realm, request.account,
                   isMember ? "Người này đã ở trong đội." : "Đội đã đủ ba người.");
        return;
    }
    // This decides whether the guest is called right now, not whether he is invited. If he may not
    // be called, a first invitation is still entered and shows on his panel, while a repeated one
    // keeps its old host and time.
    const bool mayCall = PartiesOf(request).MayCall(request.account, guest, realm.clock.Now());
    // Must be read before the entry is written below, or every invitation would look like a
    // repeated one.
    const bool isRepeated = party.invited.contains(guest);
    if (mayCall || !isRepeated) {
        party.invited[guest] = {.host = request.account, .sent = realm.clock.Now()};
    }
    if (mayCall) {
        const std::string host = NameOf(realm, request.account);
        realm.peers.Push(guest,
                         PartyMessage(PartyAnswer::INVITATION,
                                      PartyInvitation{.invitePid = party.id, .inviteFrom = host}));
    } else if (!isRepeated) {
        SendPartyStatus(realm, guest);  // He may have left by mistake: his panel shows it.
    }
    // The host reads the same words whether or not the guest was called.
    SendNotice(realm, request.account, fmt::format("Đã mời {}.", Verbatim(NameOf(realm, guest))));
    SendPartyStatus(realm, party);
}

/// Older accounts may share a name: whoever is online is meant.
void InviteByName(Request& request) {
    const std::string name = request.packet.ReadString();
    // The first match who is online gets the invitation and ends the loop. An unknown name and an
    // offline player lead to the same answer.
    for (const AccountId guest : FindAccountsByTypedName(request.realm, name)) {
        if (request.realm.peers.IsOnline(guest)) {
            Invite(request, guest);
            return;
        }
    }
    SendNotice(request.realm, request.account,
               fmt::format("Lúc này không mời được ai tên {}", Verbatim(name)));
}

void InviteByAccount(Request& request) {
    const AccountId guest = request.packet.ReadLong();
    if (request.realm.peers.IsOnline(guest)) {
        Invite(request, guest);
    } else {
        SendNotice(request.realm, request.account, "Người này không vào đội được lúc này.");
    }
}

void AcceptInvitation(Request& request) {
    Realm& realm = request.realm;
    Party* party = PartiesOf(request).Find(request.packet.ReadInt());
    // The party is looked at again because things may have changed since the invitation: it may be
    // gone, have filled up, or no longer list this guest.
    if (party == nullptr || !party->invited.contains(request.account) || party->IsFull()) {
        SendNotice(realm, request.account, "Lời mời không còn hiệu lực.");
        return;
    }
    // He leaves his old party before he joins the new one, so he is never a member of both.
    LeaveAndTell(realm, request.account);
    PartiesOf(request).Join(request.account, *party);
    SendPartyStatus(realm, *party);
    SendPartyStatus(realm, party->invited);  // it may be full now
}

// ---- The search

void Search(Request& request) {
    Realm& realm = request.realm;
    // Only `CLOSED` is turned away. During `REGISTERING` the search may already begin, and then
    // serves as the party's registration.
    if (PartyRulesOf(realm).WindowAt(realm.clock.Now()) == PartyStatus::CLOSED) {
        SendNotice(realm, request.account, "Chưa tới giờ Thủ Ải.");
        return;
    }
    // The search is kept on a party, so a player on his own needs one as well.
    Party& party = PartiesOf(request).Join(request.account);
    if (party.Leader() != request.account) {
        SendNotice(realm, request.account, "Chờ đội trưởng bấm tìm trận.");
        return;
    }
    // Pressing again while a search runs keeps the first start time and sends the members no
    // second notice.
    if (!party.searchesSince) {
        party.searchesSince = realm.clock.Now();
        for (const AccountId member : party.members) {
            SendNotice(realm, member, "Có trận Thủ Ải là bạn tự vào, cả khi không mở bảng THỦ ẢI.");
        }
    }
    SendPartyStatus(realm, party);
}

void CancelSearch(Request& request) {
    Realm& realm = request.realm;
    Party* party = PartiesOf(request).Of(request.account);
    // Unlike the start of a search, which is left to the leader, any member may stop it.
    if (party == nullptr || !party->searchesSince) {
        return;
    }
    party->searchesSince.reset();
    SendPartyStatus(realm, *party);
    const bool isEarly =
        PartyRulesOf(realm).WindowAt(realm.clock.Now()) == PartyStatus::REGISTERING;
    TellParty(realm, *party, request.account,
              isEarly ? "đã huỷ báo danh của đội." : "đã dừng tìm trận.");
}

/// Such as a practice. The party's search waits until he is back.
void TellOfStraying(Realm& realm, AccountId account, const RoomKey& key) {
    const Party* party = realm.State<Parties>().Of(account);
    // Entering an arranged match is no straying, so the party hears nothing of it.
    if (party != nullptr && !GameModes::IsArranged(key.instance)) {
        TellParty(realm, *party, account, "đã vào một trận khác. Đội chờ họ về rồi mới ghép trận.");
    }
}

void TellOfHisPlace(Realm& realm, AccountId account, const RoomKey& key,
                    std::optional<double> seconds) {
    // Any mode other than the pass defence is named as the battlefield.
    const GameMode& mode =
        key.mode == GameModes::kPassDefence.key ? GameModes::kPassDefence : GameModes::kBattlefield;
    // With a number of seconds his place is held for that long; without one, a bot plays for him
    // and holds it until the match ends.
    const std::string place =
        seconds ? fmt::format(
                      "Trận đấu giữ chỗ của bạn trong {:.0f} giây, hoặc tới khi bạn vào trận khác.",
                      *seconds)
                : "Máy đánh thay và giữ chỗ của bạn tới hết trận. Trận có thể kết thúc "
                  "sớm; vắng mặt lúc đó có thể mất thưởng.";
    SendNotice(realm, account, fmt::format("{}: {}", mode.name, place));
}

/// Runs the operation that the packet names next.
void Dispatch(Request& request, const PartyOperations& operations) {
    // Reading the number moves the packet on, so each handler starts at its own first field. An
    // unknown number throws and runs nothing.
    const std::int32_t number = request.packet.ReadInt();
    const auto found = operations.byNumber.find(number);
    if (found == operations.byNumber.end()) {
        throw std::runtime_error(fmt::format("no operation {}", number));
    }
    found->second(request);
}

/// Answers `PARTY` for every queue, and `QUEUE`.
void RoutePartyRequests(Realm& realm) {
    PartyOperations& operations = realm.State<PartyOperations>();
    operations.byNumber[PartyRequest::STATUS] = AnswerStatus;
    operations.byNumber[PartyRequest::CREATE] = CreateParty;
    operations.byNumber[PartyRequest::INVITE_NAME] = InviteByName;
    operations.byNumber[PartyRequest::ACCEPT] = AcceptInvitation;
    operations.byNumber[PartyRequest::LEAVE] = LeaveParty;
    operations.byNumber[PartyRequest::INVITE_ACCOUNT] = InviteByAccount;
    // The table is looked up anew for each request, so operations that a queue adds after this
    // call are found too.
    realm.router.On(RequestsID::PARTY, [](Request& request) {
        Dispatch(request, request.realm.State<PartyOperations>());
    });

    const PartyOperations search{
        .byNumber = {{QueueRequest::SEARCH, Search}, {QueueRequest::CANCEL, CancelSearch}}};
    // Captured by value, since the local table is gone when this function returns.
    realm.router.On(RequestsID::QUEUE, [search](Request& request) { Dispatch(request, search); });
}

}  // namespace

void InstallParty(Realm& realm) {
    constexpr double kSearchGap = 1.0;  // seconds
    PartyRulesOf(realm);                // a damaged table stops the start
    AddMatchRewardSchema(realm);
    InstallOutcomes(realm);
    RoutePartyRequests(realm);
    realm.jobs.Every(kSearchGap, SearchMatches);
    realm.State<MatchEvents>().ended.Add([](Realm& realm, const MatchResult& result) {
        // The match is ended before its rewards are given, so it no longer counts as arranged by
        // then.
        realm.State<ArrangedMatches>().End(result.key);
        RewardMatch(realm, result);
    });
    realm.State<MatchEvents>().entering.Add(TellOfStraying);
    realm.State<MatchEvents>().left.Add(TellOfHisPlace);
    // `SendPartyStatus` has several overloads, and the lambda picks the one for a single account.
    realm.State<MatchEvents>().missed.Add(
        [](Realm& realm, AccountId account) { SendPartyStatus(realm, account); });
    realm.State<AccountEvents>().deleting.Add(ForgetPlayer);
}

}  // namespace Orvessa::Keepwright::Server
