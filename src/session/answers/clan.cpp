#include "session/answers/clan.hpp"

#include "engine/text/rich_text.hpp"
#include "net/wire/payload.hpp"
#include "services/language/localization_vi.hpp"
#include "session/answers/readers.hpp"
#include "session/notices.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright::Answers {
namespace {

/// In place of a response: the answer tells the member concerned, and names who acted.
constexpr int kHappenedToYou = -1;

void ReadClan(Packet& packet) {
    OpenedClan opened;
    if (packet.ReadBool()) {
        opened.clan = ReadRecord<Data::Clan>(packet);
        if (opened.clan->war.id >= 1) {
            opened.warMembers = ReadRecord<std::vector<Data::ClanMember>>(packet);
        }
    }
    clanOpened.Raise(opened);
}

void ReadWarReport(Packet& packet) {
    std::optional<Data::ClanWarData> war;
    if (packet.ReadBool()) {
        war = ReadRecord<Data::ClanWarData>(packet);
    }
    warOpened.Raise(war, true);
}

void ReadKick(Packet& packet) {
    const std::int64_t member = packet.ReadLong();
    const int response = packet.ReadInt();
    if (response != kHappenedToYou) {
        kickResponse.Raise(member, response);
    } else if (Stage::IsOpen(Stage::Panel::Clan)) {
        kickedFromClan.Raise();
    }
}

void ReadRankChange(Packet& packet, const Signal<std::int64_t, int>& answer, const char* deed) {
    const std::int64_t member = packet.ReadLong();
    const int response = packet.ReadInt();
    if (response == kHappenedToYou) {
        // The message box translates only the beginning of a text.
        Notices::Tell(Literal(packet.ReadString()) + " " + LocalizationVI::Line(deed),
                      Notices::Dismiss::ByButton);
    } else {
        answer.Raise(member, response);
    }
}

void ReadChats(Packet& packet) {
    const auto messages = ReadRecord<std::vector<Data::CharMessage>>(packet);
    chatSynced.Raise(messages, static_cast<Data::ChatType>(packet.ReadInt()));
}

}  // namespace

void ReadClanAnswer(RequestsID id, Packet& packet) {
    using enum RequestsID;
    switch (id) {
        case OPENCLAN:
            return ReadClan(packet);
        case GETCLANS:
            return clansListed.Raise(ReadRecord<Data::ClansList>(packet));
        case JOINCLAN:
            return clanJoinResponse.Raise(packet.ReadInt());
        case LEAVECLAN:
            return clanLeaveResponse.Raise(packet.ReadInt());
        case EDITCLAN:
            return clanEditResponse.Raise(packet.ReadInt());
        case CREATECLAN:
            return clanCreateResponse.Raise(packet.ReadInt());
        case JOINREQUESTS:
            return joinRequestsListed.Raise(ReadRecord<std::vector<Data::JoinRequest>>(packet));
        case JOINRESPONSE:
            return joinRequestResponse.Raise(packet.ReadInt());
        case KICKMEMBER:
            return ReadKick(packet);
        case PROMOTEMEMBER:
            return ReadRankChange(packet, promoteResponse, " promoted your clan rank.");
        case DEMOTEMEMBER:
            return ReadRankChange(packet, demoteResponse, " demoted your clan rank.");

        case OPENWAR:
            return warOpened.Raise(ReadRecord<Data::ClanWarData>(packet), false);
        case STARTWAR:
            return warStartResponse.Raise(packet.ReadInt());
        case CANCELWAR:
            return warSearchCancelResponse.Raise(packet.ReadInt());
        case WARSTARTED:
            return warStarted.Raise(packet.ReadInt());
        case WARREPORTLIST:
            return warHistoryListed.Raise(ReadPlainRecord<std::vector<Data::ClanWarData>>(packet));
        case WARREPORT:
            return ReadWarReport(packet);

        case GETCHATS:
            return ReadChats(packet);
        case SENDCHAT:
            return chatSendResponse.Raise(packet.ReadInt());
        case REPORTCHAT:
            return chatReportResult.Raise(packet.ReadInt());
        case PLAYERSRANK:
            return rankingOpened.Raise(ReadRecord<Data::PlayersRanking>(packet));
        default:
            return;
    }
}

}  // namespace Orvessa::Keepwright::Answers
