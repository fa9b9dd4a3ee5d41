/*
 * Turns a room snapshot into bytes, and reads back its first block, the player's own state. That
 * state passes through a flat struct whose one field list serves both directions, so writer and
 * reader cannot disagree about order. The other blocks follow it in a fixed order with no marks
 * between them, so a reader has to take them in the same sequence.
 */
#include "net/wire/rooms/snapshot.hpp"

namespace Orvessa::Keepwright {
namespace {

/// `RoomOwnState` as it travels.
struct OwnFields {
    std::int32_t tick = 0;
    std::int32_t serverMs = 0;
    std::int32_t ack = 0;
    // `WriteOwnState` never sets this, so 0 is sent. The byte still has to travel: without it, `x`
    // and everything behind it would be read one byte too early.
    std::uint8_t unused = 0;
    float x = 0.0f;
    float z = 0.0f;
    float fx = 0.0f;
    float fz = 0.0f;
    std::uint8_t lck = 0;
    std::int16_t atkCd = 0;
    std::int16_t sk0 = 0;
    std::int16_t sk1 = 0;
    std::int16_t sk2 = 0;
    std::int16_t sk3 = 0;
    std::int16_t dashCd = 0;
    std::uint8_t dashT = 0;
    bool carry = false;
    bool dead = false;

    // The order here is the order on the wire. A field that is added, moved or resized changes the
    // message for both sides.
    static auto Fields(auto& own) {
        return std::tie(own.tick, own.serverMs, own.ack, own.unused, own.x, own.z, own.fx, own.fz,
                        own.lck, own.atkCd, own.sk0, own.sk1, own.sk2, own.sk3, own.dashCd,
                        own.dashT, own.carry, own.dead);
    }
};

void WriteOwnState(Packet& packet, const RoomOwnState& own) {
    const ZarnMpCore::Mover& mover = own.mover;
    WriteLayout(packet, OwnFields{.tick = own.tick,
                                  .serverMs = own.serverMs,
                                  .ack = own.ack,
                                  .x = mover.x,
                                  .z = mover.z,
                                  .fx = mover.fx,
                                  .fz = mover.fz,
                                  .lck = Fit<std::uint8_t>(mover.lck),
                                  .atkCd = Fit<std::int16_t>(mover.atkCd),
                                  .sk0 = Fit<std::int16_t>(mover.sk0),
                                  .sk1 = Fit<std::int16_t>(mover.sk1),
                                  .sk2 = Fit<std::int16_t>(mover.sk2),
                                  .sk3 = Fit<std::int16_t>(mover.sk3),
                                  .dashCd = Fit<std::int16_t>(mover.dashCd),
                                  .dashT = Fit<std::uint8_t>(mover.dashT),
                                  .carry = mover.carry,
                                  .dead = own.dead});
}

}  // namespace

// Takes only the own block and leaves the packet at the entities. Members of the mover that are
// not listed here keep their defaults until the caller fills them in.
RoomOwnState ReadOwnState(Packet& packet) {
    const auto own = ReadLayout<OwnFields>(packet);
    return {.tick = own.tick,
            .serverMs = own.serverMs,
            .ack = own.ack,
            .mover = {.x = own.x,
                      .z = own.z,
                      .fx = own.fx,
                      .fz = own.fz,
                      .lck = own.lck,
                      .atkCd = own.atkCd,
                      .sk0 = own.sk0,
                      .sk1 = own.sk1,
                      .sk2 = own.sk2,
                      .sk3 = own.sk3,
                      .dashCd = own.dashCd,
                      .dashT = own.dashT,
                      .carry = own.carry},
            .dead = own.dead};
}

void WriteSnapshot(Packet& packet, const RoomSnapshot& snapshot) {
    WriteOwnState(packet, snapshot.own);
    WriteRoomList(packet, snapshot.entities);
    WriteLayout(packet, snapshot.objective);
    WriteRoomList(packet, snapshot.events);
    packet.Write(snapshot.names.has_value());
    if (snapshot.names) {
        // No count is written for the names, so a reader can only take it from the entity list.
        // There must be exactly one name for each entity sent, or whatever follows is read from
        // the wrong place.
        for (const RoomName& name : *snapshot.names) {
            WriteLayout(packet, name);
        }
    }
}

}  // namespace Orvessa::Keepwright
