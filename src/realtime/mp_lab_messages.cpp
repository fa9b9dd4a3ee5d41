// What the server says to the room client.
#include "core/log.hpp"
#include "launch/option.hpp"
#include "net/wire/rooms/requests.hpp"
#include "realtime/chat/team_chat.hpp"
#include "realtime/log/trials.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/party/party.hpp"
#include "session/router.hpp"
#include "session/send.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The first player to join starts the room anew.
constexpr OnWhenOne ResetsRoom{"-zarnmpreset"};

std::string NameOf(RequestsID id) {
    return id == RequestsID::TCHAT ? "chat" : fmt::format("goi {}", static_cast<int>(id));
}

/// A bad message costs a line in the log. Without a room it is dropped, and whoever left before
/// they were let in says so again.
void Listen(RequestsID id, void (ZARN_MpLab::*read)(Packet&)) {
    AnswerRouter::Claim(id, [id, read](Packet& packet) {
        if (!ZARN_MpLab::I) {
            if (id == RequestsID::ROOM_JOINED) {
                Sender::TCP_Send(Packet(RequestsID::ROOM_LEAVE));
            }
            return;
        }
        try {
            (ZARN_MpLab::I.Get()->*read)(packet);
        } catch (const std::exception& error) {
            Log::Warning("[MP] loi {}: {}", NameOf(id), error.what());
        }
    });
}

}  // namespace

void ZARN_MpLab::ListenToServer() {
    Listen(RequestsID::ROOM_JOINED, &ZARN_MpLab::OnJoined);
    Listen(RequestsID::ROOM_SNAP, &ZARN_MpLab::OnSnap);
    Listen(RequestsID::ROOM_PING, &ZARN_MpLab::OnPong);
    Listen(RequestsID::TCHAT, &ZARN_MpLab::OnChat);
    AnswerRouter::Claim(RequestsID::PARTY, [](Packet& packet) {
        try {
            ZARN_MpParty::OnPacket(packet);
        } catch (const std::exception& error) {
            Log::Warning("[MP] loi goi doi: {}", error.what());
        }
    });
}

bool ZARN_MpLab::HandleDisconnect() {
    if (I && I->link.OnLost()) {
        I->hero.pending.clear();
    }
    return Active();
}

void ZARN_MpLab::OnJoined(Packet& packet) {
    const auto place = ReadLayout<RoomJoined>(packet);
    if (place.team > 1) {
        throw PacketError("no such team");
    }
    const bool wasCut = link.IsReturning();
    if (wasCut && place.room > 0 && !place.resumed) {
        // A new room has new heroes under the old numbers. Layers that read its map see by this
        // that it is another.
        entities.Clear();
    }
    if (const std::optional<RoomArena> told = ReadRoomArena(packet)) {
        grid = told->grid;
        if (packet.UnreadLength() > 0) {
            const std::uint8_t tag = packet.ReadByte();
            AnyLayer([&](MpLayer& layer) { return layer.ReadMap(tag, packet); });
        }
        arena.Take(*this, *told);
    }
    if (!link.TakePlace(place)) {
        if (wasCut) {  // an arranged match never opens again
            Toast("Trận đã kết thúc.");
            Exit();
        }
        return;
    }
    hero.Resync();
    if (wasCut && !place.resumed) {
        // The server may have started again, and its clock with it.
        clock.Forget();
        remoteActs.Clear();
        // So has its scene: the player may now be on the other side, whose flags look different.
        if (World) {
            Orvessa::Destroy(scene.root);
        }
    }
    if (ResetsRoom() && !place.resumed && place.team == 1) {
        SendRequest(RequestsID::ROOM_CMD, CMD_RESET);
    }
}

void ZARN_MpLab::OnSnap(Packet& packet) {
    const double arrival = Now();
    const RoomOwnState own = ReadOwnState(packet);
    clock.TakeSnapshot(own.serverMs, arrival);
    gaps.Take(own.tick, arrival, /*keepAll=*/MpTrials::TestSec > 0.0f);
    const float error = hero.Acknowledge(own.ack, own.mover.Place());
    entities.ParseRest(packet, own.serverMs);

    MpVerdict verdict{.ack = own.ack, .mover = own.mover, .dead = own.dead};
    verdict.mover.team = link.myTeam;
    EachLayer([&](MpLayer& layer) { layer.CompleteMover(verdict.mover); });
    if (hero.OwnApply(verdict, error, Grid())) {
        log.L(fmt::format("CORR,{},{},{}", F(SrvNow()), own.ack, F2(error)));
    }
}

void ZARN_MpLab::OnPong(Packet& packet) {
    const auto pong = ReadLayout<RoomPong>(packet);
    if (clock.TakeAnswer(pong.clientMs, pong.serverMs, Now())) {
        log.L(fmt::format("RTT,{},{:.1f}", F(SrvNow()), clock.rttLast));
    }
}

void ZARN_MpLab::OnChat(Packet& packet) {
    Find<MpTeamChat>()->OnTeamChat(ReadLayout<RoomHeard>(packet));
}

}  // namespace Orvessa::Keepwright
