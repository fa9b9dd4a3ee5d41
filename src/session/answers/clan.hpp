// The answers about clans, wars, chat and the ranking. A screen claims one by connecting to it.
// A lone int is the server's response code.
#pragma once

#include "core/signal.hpp"
#include "data/clan.hpp"
#include "data/player.hpp"
#include "net/wire/clan.hpp"

namespace Orvessa::Keepwright::Answers {

inline Signal<const OpenClanAnswer&> clanOpened;
inline Signal<const Data::ClansList&> clansListed;
inline Signal<JoinStatus> clanJoinResponse;
inline Signal<LeaveStatus> clanLeaveResponse;
inline Signal<CharterStatus> clanEditResponse;
inline Signal<CharterStatus> clanCreateResponse;

inline Signal<const std::vector<Data::JoinRequest>&> joinRequestsListed;
/// `JOINRESPONSE`: for the row that was accepted or rejected.
inline Signal<PlainStatus> joinRequestResponse;

/// The member's id, and a response of `MemberAnswer`.
inline Signal<std::int64_t, int> kickResponse;
inline Signal<std::int64_t, int> promoteResponse;
inline Signal<std::int64_t, int> demoteResponse;
/// This player was put out of the clan while the clan screen is open: it should close.
inline Signal<> kickedFromClan;

/// `OPENWAR` and `WARREPORT`: the war, and whether it is a report.
inline Signal<const std::optional<Data::ClanWarData>&, bool> warOpened;
inline Signal<int> warStartResponse;
inline Signal<int> warSearchCancelResponse;
/// The war's id. It comes unasked.
inline Signal<std::int64_t> warStarted;
inline Signal<const std::vector<Data::ClanWarData>&> warHistoryListed;

inline Signal<const std::vector<Data::CharMessage>&, Data::ChatType> chatSynced;
inline Signal<int> chatSendResponse;
inline Signal<int> chatReportResult;

inline Signal<const Data::PlayersRanking&> rankingOpened;

}  // namespace Orvessa::Keepwright::Answers
