// What the server tells of parties and matches.
#include "core/clock.hpp"
#include "engine/text/rich_text.hpp"
#include "realtime/hooks.hpp"
#include "realtime/party/party.hpp"
#include "screens/hero/notices/reward_notice.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Of the 10v10 queues.
enum QueueAnswer : std::int32_t { BATTLEFIELD_STATUS = 30, WAR_STATUS = 31 };

}  // namespace

void ZARN_MpParty::OnPacket(Packet& packet) {
    if (!I) {
        return;
    }
    PartyLobby& lobby = I->lobby;
    switch (packet.ReadInt()) {
        case PartyAnswer::STATUS:
            lobby.status = ReadPartyStatus(packet);
            lobby.waitAt = Clock::Seconds();
            I->Redraw();
            break;
        case PartyAnswer::INVITATION:
            lobby.invitation = ReadLayout<PartyInvitation>(packet);
            Toast(Literal(lobby.invitation.inviteFrom) +
                  " mời bạn vào đội Thủ Ải — mở bảng THỦ ẢI để nhận lời.");
            I->Redraw();
            break;
        case PartyAnswer::MATCH_FOUND:
            I->OnMatchFound(packet.ReadString());
            break;
        case PartyAnswer::REWARD: {
            const auto reward = ReadLayout<MatchReward>(packet);
            lobby.rewardN = reward.rewardN;
            lobby.rewardCap = reward.rewardCap;
            Toast(fmt::format("{}  ({}/{} trận có thưởng hôm nay)", Literal(reward.text),
                              reward.rewardN, reward.rewardCap));
            break;
        }
        case PartyAnswer::NOTICE:
            I->OnNotice(packet.ReadString());
            break;
        case BATTLEFIELD_STATUS:
            RealtimeHooks::battlefieldQueue(packet);
            break;
        case WAR_STATUS:
            RealtimeHooks::warQueue(packet);
            break;
        default:
            break;
    }
}

void ZARN_MpParty::OnNotice(const std::string& text) {
    if (text.find('\n') != std::string::npos) {
        ZARN_RewardNotice::Push(Literal(text));
    } else {
        Toast(Literal(text));
    }
    Redraw();
}

}  // namespace Orvessa::Keepwright
