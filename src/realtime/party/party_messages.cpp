// What the server tells of parties and matches.
#include "core/clock.hpp"
#include "engine/text/rich_text.hpp"
#include "realtime/party/party.hpp"
#include "realtime/queue/event_queues.hpp"
#include "screens/hero/battle/room_results.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

// Sorts the server's answers by the operation in front and passes on those for the two other
// queues with the packet standing behind that number. Until the instance exists, all of them are
// dropped.
void ZARN_MpParty::OnPacket(Packet& packet) {
    if (!I) {
        return;
    }
    PartyLobby& lobby = I->lobby;
    switch (packet.ReadInt()) {
        case PartyAnswer::STATUS:
            lobby.status = ReadPartyStatus(packet);
            // Must change along with the status: WaitedAt adds the time since then to the new
            // waitSec, and an older moment would count seconds twice.
            lobby.waitAt = Clock::Seconds();
            I->Redraw();
            break;
        case PartyAnswer::INVITATION:
            lobby.invitation = ReadLayout<PartyInvitation>(packet);
            // The invitation is stored before this test, so a repeated one still reaches the panel
            // without another message.
            if (lobby.ShouldAnnounce(lobby.invitation.inviteFrom, Clock::Seconds())) {
                News(Literal(lobby.invitation.inviteFrom) +
                     " mời bạn vào đội Thủ Ải — mở bảng THỦ ẢI để nhận lời.");
            }
            I->Redraw();
            break;
        case PartyAnswer::MATCH_FOUND:
            I->OnMatchFound(packet.ReadString());
            break;
        case PartyAnswer::REWARD: {
            const auto reward = ReadLayout<MatchReward>(packet);
            // Taken over at once, ahead of the next status.
            lobby.rewardN = reward.rewardN;
            lobby.rewardCap = reward.rewardCap;
            RoomNews(fmt::format("{}  ({}/{} trận có thưởng hôm nay)", Untagged(reward.text),
                                 reward.rewardN, reward.rewardCap));
            break;
        }
        case PartyAnswer::NOTICE:
            I->OnNotice(packet.ReadString());
            break;
        case PartyAnswer::BATTLEFIELD:
            ZARN_BfQueue::OnStatus(packet);
            break;
        case PartyAnswer::WAR:
            ZARN_KvQueue::OnStatus(packet);
            break;
        default:
            break;
    }
}

void ZARN_MpParty::OnNotice(const std::string& text) {
    // A line break marks a longer text, which goes to the reward notice.
    if (text.find('\n') != std::string::npos) {
        ZARN_RewardNotice::Push(Untagged(text));
    } else {
        // With the panel open, the player has pressed something and waits for the answer.
        open ? Toast(Untagged(text)) : News(Untagged(text));
    }
    // In both cases, so that an open panel shows what has changed.
    Redraw();
}

}  // namespace Orvessa::Keepwright
