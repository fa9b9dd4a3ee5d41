/*
 * Turns packets about clans, wars, chat and ranking into signals. Answers with one field go
 * through Pass, which needs only a signal and a field type. The others have readers of their own,
 * because they carry several values or because the same packet serves two people: the officer who
 * gave the order and the member it happened to. For the member, the player data is also synced.
 */
#include "session/answers/clan.hpp"

#include "engine/text/rich_text.hpp"
#include "services/language/localization_vi.hpp"
#include "session/answers/readers.hpp"
#include "session/notices.hpp"
#include "session/player.hpp"
#include "session/router.hpp"
#include "stage/room.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright::Answers {
namespace {

/// For an answer with a single field: raises the signal with it.
template <auto& signal, class Field = std::int32_t>
void Pass(Packet& packet) {
    // The signal is a template argument, so each use is a plain function that the router can take.
    // The default reads 32 bits; for warStarted they are widened to the 64-bit id of the signal.
    signal.Raise(ReadField<Field>(packet));
}

/// To whom it happened. In a match or a raid no box may cover the screen: the server writes him a
/// letter, too, and he hears of that afterwards.
void TellMember(const MemberAnswer& answer, std::string_view deed) {
    // The sync comes before the test for a battle, so the new rank is fetched even when no box may
    // show.
    Player::RushSync();
    if (!Stage::room.isOpen && !Stage::IsShowing(Stage::View::Battle)) {
        // The message box translates only the beginning of a text.
        Notices::Tell(Literal(answer.officer) + " " + LocalizationVI::Line(deed),
                      Notices::Dismiss::ByButton);
    }
}

void ReadKick(Packet& packet) {
    const auto answer = ReadLayout<MemberAnswer>(packet);
    // Any other response is the result of this player's own order, and goes to the screen that
    // gave it.
    if (answer.response != MemberAnswer::kHappenedToYou) {
        kickResponse.Raise(answer.member, answer.response);
        return;
    }
    kickedFromClan.Raise();
    Player::RushSync();
}

// The caller supplies the signal for the officer's side and the words for the member's side; one
// answer uses only one of them.
void ReadRankChange(Packet& packet, const Signal<std::int64_t, int>& signal, const char* deed) {
    const auto answer = ReadLayout<MemberAnswer>(packet);
    if (answer.response == MemberAnswer::kHappenedToYou) {
        TellMember(answer, deed);
    } else {
        signal.Raise(answer.member, answer.response);
    }
}

void ReadPromotion(Packet& packet) {
    ReadRankChange(packet, promoteResponse, " promoted your clan rank.");
}

void ReadDemotion(Packet& packet) {
    ReadRankChange(packet, demoteResponse, " demoted your clan rank.");
}

void ReadWar(Packet& packet) {
    warOpened.Raise(ReadRecord<Data::ClanWarData>(packet), false);
}

void ReadWarReport(Packet& packet) {
    // Shares warOpened with ReadWar; the flag tells the listener which of the two it got.
    warOpened.Raise(ReadLayout<WarReportAnswer>(packet).war, true);
}

void ReadWarHistory(Packet& packet) {
    warHistoryListed.Raise(ReadPlainRecord<std::vector<Data::ClanWarData>>(packet));
}

void ReadChats(Packet& packet) {
    // The messages precede the chat type on the wire. They are read in a statement of their own
    // because the order in which function arguments are evaluated is not fixed.
    const auto messages = ReadRecord<std::vector<Data::CharMessage>>(packet);
    chatSynced.Raise(messages, ReadField<Data::ChatType>(packet));
}

}  // namespace

void RouteClanAnswers() {
    using enum RequestsID;
    using AnswerRouter::On;
    On(OPENCLAN, Pass<clanOpened, OpenClanAnswer>);
    On(GETCLANS, Pass<clansListed, Data::ClansList>);
    On(JOINCLAN, Pass<clanJoinResponse, JoinStatus>);
    On(LEAVECLAN, Pass<clanLeaveResponse, LeaveStatus>);
    On(EDITCLAN, Pass<clanEditResponse, CharterStatus>);
    On(CREATECLAN, Pass<clanCreateResponse, CharterStatus>);
    On(JOINREQUESTS, Pass<joinRequestsListed, std::vector<Data::JoinRequest>>);
    On(JOINRESPONSE, Pass<joinRequestResponse, PlainStatus>);
    On(KICKMEMBER, ReadKick);
    On(PROMOTEMEMBER, ReadPromotion);
    On(DEMOTEMEMBER, ReadDemotion);

    On(OPENWAR, ReadWar);
    // With no field type named, these three read one integer: a response code for the first two,
    // the war's id for the third.
    On(STARTWAR, Pass<warStartResponse>);
    On(CANCELWAR, Pass<warSearchCancelResponse>);
    On(WARSTARTED, Pass<warStarted>);
    On(WARREPORTLIST, ReadWarHistory);
    On(WARREPORT, ReadWarReport);

    On(GETCHATS, ReadChats);
    On(SENDCHAT, Pass<chatSendResponse>);
    On(REPORTCHAT, Pass<chatReportResult>);
    On(PLAYERSRANK, Pass<rankingOpened, Data::PlayersRanking>);
}

}  // namespace Orvessa::Keepwright::Answers
