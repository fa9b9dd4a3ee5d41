// The town's messages. The requests with a building's id alone (`COLLECT`, `UPGRADE`,
// `INSTANTBUILD`, `BOOST`, `GATE`) carry it as a long. `GATE`, `REMOVEWALL`, `ROTATE` and
// `CANCELBUILD` are answered by a `STATE`, whose message tells how it went.
#pragma once

#include "data/player.hpp"
#include "net/wire/message.hpp"

namespace Orvessa::Keepwright {

/// The answer to `SYNC`: the whole town.
struct SyncAnswer {
    PlainStatus status = PlainStatus::Refused;
    std::optional<Data::Player> player;

    static void Fields(auto& answer, const auto& pass) {
        pass(answer.status);
        if (answer.status == PlainStatus::Done) {
            pass(answer.player);
        }
    }
};

// ---- Building

enum class LayoutKind { Home = 1, War = 2 };

struct BuildRequest {
    std::string device;
    std::string kind;  ///< a `Data::BuildingID`
    std::int32_t x = 0;
    std::int32_t y = 0;
    LayoutKind layout = LayoutKind::Home;
    std::int64_t warPlacement = 0;  ///< the building that the war layout gets

    static auto Fields(auto& build) {
        return std::tie(build.device, build.kind, build.x, build.y, build.layout,
                        build.warPlacement);
    }
};

/// The answer to `BUILD`.
enum class BuildStatus {
    Unknown = 0,
    Started = 1,
    NoResources = 2,
    NoLevelAllowed = 3,  ///< this town hall does not offer the kind
    PlaceTaken = 4,
    NoBuilder = 5,
    LimitReached = 6,
};

/// The answer to `UPGRADE`.
enum class UpgradeStatus {
    Unknown = 0,
    Started = 1,
    NoResources = 2,
    TopLevel = 3,
    Busy = 4,
    NoBuilder = 5,
    HallTooLow = 6,
    RequirementsUnmet = 7,
    StorageTooSmall = 8,
    NoRoomToGrow = 9,
};

/// The answer to `INSTANTBUILD`.
enum class FinishStatus { NothingToFinish = 0, Finished = 1, NoGems = 2 };

// ---- What stands

/// `REPLACE`.
struct MoveRequest {
    std::int64_t building = 0;
    std::int32_t x = 0;
    std::int32_t y = 0;
    LayoutKind layout = LayoutKind::Home;

    static auto Fields(auto& move) { return std::tie(move.building, move.x, move.y, move.layout); }
};

enum class MoveStatus { NoBuilding = 0, Moved = 1, PlaceTaken = 2 };

struct MoveAnswer {
    MoveStatus status = MoveStatus::NoBuilding;
    std::int32_t x = 0;
    std::int32_t y = 0;
    std::int64_t building = 0;

    static auto Fields(auto& answer) {
        return std::tie(answer.status, answer.x, answer.y, answer.building);
    }
};

/// `ROTATE`.
struct TurnRequest {
    std::int64_t building = 0;
    std::int32_t doorSide = 0;  ///< 1 to 4

    static auto Fields(auto& turn) { return std::tie(turn.building, turn.doorSide); }
};

/// `REMOVEWALL` and `CANCELBUILD`.
struct RemovalRequest {
    std::int64_t building = 0;
    bool confirmed = false;

    static auto Fields(auto& removal) { return std::tie(removal.building, removal.confirmed); }
};

/// The answer to `COLLECT`.
struct CollectAnswer {
    std::int64_t mine = 0;
    std::int32_t amount = 0;

    static auto Fields(auto& answer) { return std::tie(answer.mine, answer.amount); }
};

// ---- The store. Its requests carry the pack's number.

/// The answer to `BUYSHIELD`.
struct ShieldAnswer {
    PlainStatus status = PlainStatus::Refused;
    std::int32_t pack = 0;  ///< only when it was bought

    static void Fields(auto& answer, const auto& pass) {
        pass(answer.status);
        if (answer.status == PlainStatus::Done) {
            pass(answer.pack);
        }
    }
};

/// The answer to `BUYRESOURCE`.
struct ResourceAnswer {
    PlainStatus status = PlainStatus::Refused;
    std::int32_t pack = 0;

    static auto Fields(auto& answer) { return std::tie(answer.status, answer.pack); }
};

}  // namespace Orvessa::Keepwright
