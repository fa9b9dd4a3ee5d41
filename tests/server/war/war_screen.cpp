/*
 * Takes a snapshot apart in wire order: a fixed head, then tagged tails until the packet is empty.
 * Most tails replace what the screen knew, while events and fallen walls pile up, so a screen must
 * see its peer's snapshots in order.
 */
#include "tests/server/war/war_screen.hpp"

#include <fmt/format.h>

namespace Orvessa::Keepwright::Server {

void WarScreen::Read(Packet packet) {
    own = ReadOwnState(packet);
    entities = ReadRoomList<RoomEntity>(packet);
    // Not kept, but read to reach what follows.
    ReadLayout<RoomObjective>(packet);
    ReadRoomList<RoomEvent>(packet);
    if (packet.ReadBool()) {
        // The names carry no count of their own here, so `entities` must be read first.
        ReadLayouts<RoomName>(packet, static_cast<int>(entities.size()));
    }
    while (packet.UnreadLength() > 0) {
        switch (const std::uint8_t tag = packet.ReadByte(); tag) {
            case MpCodes::TAIL_OWN_STATUS:
                ReadLayout<RoomOwnStatus>(packet);
                break;
            case BfCodes::TAIL_STATE:
                field = ReadBfTail(packet);
                // `field` holds just the latest tail, so its events are saved here.
                events.insert(events.end(), field.events.begin(), field.events.end());
                break;
            case WarOverviewTail::kTag:
                squads = WarOverviewTail::Read(packet);
                break;
            case WarOwnersTail::kTag:
                owners = WarOwnersTail::Read(packet);
                break;
            case WarCartsTail::kTag:
                carts = WarCartsTail::Read(packet);
                break;
            case WarArmyTail::kTag:
                army = WarArmyTail::Read(packet);
                break;
            case WarPlotTail::kTag: {
                const WarPlotTail village = WarPlotTail::Read(packet);
                villages[village.plot] = village;
                break;
            }
            case WarWallsTail::kTag: {
                const WarWallsTail walls = WarWallsTail::Read(packet);
                // Added to the earlier ones, as a message need not repeat them.
                fallenWalls[walls.plot].insert(walls.fallen.begin(), walls.fallen.end());
                break;
            }
            case WarBuildingsTail::kTag: {
                const WarBuildingsTail buildings = WarBuildingsTail::Read(packet);
                health[buildings.plot] = buildings.buildings;
                break;
            }
            default:
                // A tail has no length to skip by, so an unknown one makes the rest unreadable.
                throw PacketError(fmt::format("no client reads the tail {}", tag));
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
