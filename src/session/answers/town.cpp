#include "session/answers/town.hpp"

#include <algorithm>
#include <span>

#include "data/building_limits.hpp"
#include "net/wire/payload.hpp"
#include "session/answers/readers.hpp"
#include "session/hooks.hpp"
#include "session/notices.hpp"
#include "session/player.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::Answers {
namespace {

/// What one status of an answer brings about.
struct Outcome {
    int status = 0;
    std::string_view log{};
    std::string_view toast{};
    bool rush = false;
};

/// In a table's last row, it stands for every status without a row.
constexpr int kOtherwise = -1;
constexpr int kLimitReached = 6;
constexpr std::string_view kNothing = "Nothing happend.";

constexpr Outcome kOnlyRush[] = {{.status = kSuccess, .rush = true}};

constexpr Outcome kBuild[] = {
    {.status = 0, .log = "Unknown"},
    {.status = 1, .rush = true},
    {.status = 2, .log = "No resources"},
    {.status = 3, .log = "Max level"},
    {.status = 4, .log = "Place taken"},
    {.status = 5, .log = "No builder"},
    {.status = kLimitReached, .log = "Max limit reached", .rush = true},
};

constexpr Outcome kReplace[] = {
    {.status = 0, .log = "No building"},
    {.status = 1, .rush = true},
    {.status = 2, .log = "Place taken"},
};

constexpr Outcome kUpgrade[] = {
    {.status = 0, .log = "Unknown"},
    {.status = 1, .log = "Upgrade started", .rush = true},
    {.status = 2, .log = "No resources", .toast = "Không đủ tài nguyên để nâng cấp.", .rush = true},
    {.status = 3,
     .log = "Max level",
     .toast = "Công trình đã đạt cấp tối đa hiện có.",
     .rush = true},
    {.status = 5, .log = "No builder", .toast = "Không còn thợ rảnh.", .rush = true},
    {.status = 6, .log = "Max limit reached", .toast = "Cần nâng Nhà Chính trước.", .rush = true},
    {.status = 7, .toast = "Chưa đủ điều kiện công trình để nâng Nhà Chính.", .rush = true},
    {.status = 8, .toast = "Chi phí vượt sức chứa Kho. Hãy nâng Kho trước.", .rush = true},
    {.status = 9,
     .toast = "Nhà Chính cấp mới rộng hơn 1 ô (nở sang PHẢI và LÊN TRÊN). Hãy dời công trình sát "
              "hai phía đó hoặc kéo Nhà Chính ra chỗ trống xa mép bản đồ.",
     .rush = true},
};

constexpr Outcome kInstantBuild[] = {
    {.status = 1, .log = "Instant built.", .rush = true},
    {.status = 2, .log = "No gems."},
    {.status = kOtherwise, .log = kNothing},
};

constexpr Outcome kTrain[] = {
    {.status = 1, .rush = true},
    {.status = 2, .log = "No resources.", .toast = "Không đủ tài nguyên để luyện quân."},
    {.status = 3, .log = "No capacity.", .toast = "Trại quân đã đầy."},
    {.status = 3, .log = kNothing},
    {.status = 4, .log = "Server unit not found."},
    {.status = 4, .log = kNothing},
    {.status = 6,
     .log = kNothing,
     .toast = "Chưa học binh pháp loại quân này — bấm HỌC trên thẻ quân."},
    {.status = kOtherwise, .log = kNothing},
};

constexpr Outcome kBrew[] = {
    {.status = 1, .log = "Train started.", .rush = true},
    {.status = 2, .log = "No resources."},
    {.status = 3, .log = "Server spell not found."},
    {.status = 4, .log = "No capacity."},
    {.status = kOtherwise, .log = kNothing},
};

/// Carries out every row of the status.
void Apply(std::span<const Outcome> table, int status) {
    const bool listed = std::ranges::find(table, status, &Outcome::status) != table.end();
    for (const Outcome& outcome : table) {
        if (outcome.status != (listed ? status : kOtherwise)) {
            continue;
        }
        if (!outcome.log.empty()) {
            Log::Info("{}", outcome.log);
        }
        if (!outcome.toast.empty()) {
            Toast(outcome.toast);
        }
        if (outcome.rush) {
            Player::RushSync();
        }
    }
}

/// True for a success, which also rushes the sync.
bool ReadSuccess(Packet& packet) {
    const int status = packet.ReadInt();
    Apply(kOnlyRush, status);
    return status == kSuccess;
}

void ReadBuild(Packet& packet, const Player& session) {
    const int status = packet.ReadInt();
    Apply(kBuild, status);
    buildAnswered.Raise(status == kSuccess);
    if (status != kLimitReached) {
        return;
    }
    const auto walls =
        std::ranges::count(session.data.buildings, Data::BuildingID::wall, &Data::Building::id);
    const int level = session.townHallLevel;
    if (Player::lastBuildWasWall && walls >= Data::ZarnWallCap(level)) {
        Toast(fmt::format("Đã đạt giới hạn tường của Nhà Chính cấp {}.", level));
    } else {
        Toast(fmt::format("Đã đạt giới hạn công trình của Nhà Chính cấp {}.", level));
    }
}

void ReadTrain(Packet& packet) {
    const int status = packet.ReadInt();
    Apply(kTrain, status);
    trainAnswered.Raise(status == kSuccess);
}

void ReadLevelChange(Packet& packet, std::span<const Outcome> table) {
    const int status = packet.ReadInt();
    Apply(table, status);
    if (status != kSuccess) {
        levelChangeRefused.Raise();
    }
}

void ReadReplace(Packet& packet) {
    const int status = packet.ReadInt();
    const SessionHooks::MoveAnswer move{.accepted = status == kSuccess,
                                        .x = packet.ReadInt(),
                                        .y = packet.ReadInt(),
                                        .databaseID = packet.ReadLong()};
    if (SessionHooks::settleMovedBuilding(move)) {
        Apply(kReplace, status);
    }
}

void ReadCollect(Packet& packet) {
    const std::int64_t buildingID = packet.ReadLong();
    collected.Raise(buildingID, packet.ReadInt());
    Player::RushSync();
}

void ReadResearch(Packet& packet, std::vector<Data::Research>& held) {
    const int status = packet.ReadInt();
    std::optional<Data::Research> research;
    if (status == kSuccess) {
        research = ReadRecord<Data::Research>(packet);
        const auto old = std::ranges::find(held, research->id, &Data::Research::id);
        if (old == held.end()) {
            held.push_back(*research);
        } else {
            *old = *research;
        }
    }
    researchResponse.Raise(status, research);
}

void ReadShield(Packet& packet) {
    const bool bought = ReadSuccess(packet);
    shieldPurchased.Raise(bought, bought ? packet.ReadInt() : 0);
}

void ReadResource(Packet& packet) {
    const bool bought = ReadSuccess(packet);
    resourcePurchased.Raise(bought, packet.ReadInt());
}

void ReadGems(Packet& packet) {
    if (ReadSuccess(packet)) {
        gemPurchased.Raise();
    }
}

void ReadEmailCode(Packet& packet) {
    const int response = packet.ReadInt();
    emailSendResponse.Raise(response, packet.ReadInt());
}

void ReadEmailConfirm(Packet& packet) {
    const int response = packet.ReadInt();
    emailConfirmResponse.Raise(response, packet.ReadString());
}

void ReadRename(Packet& packet) {
    constexpr int kNameTaken = 2;
    constexpr int kNameRude = 3;
    constexpr auto kDismiss = Notices::Dismiss::AlsoByBackground;
    const int status = packet.ReadInt();
    Apply(kOnlyRush, status);
    if (status == kNameTaken) {
        Notices::Tell("Tên này đã có người dùng — hãy chọn tên khác.", kDismiss);
    } else if (status == kNameRude) {
        Notices::Tell("Tên có từ ngữ thô tục / khiếm nhã — hãy chọn tên khác.", kDismiss);
    }
}

}  // namespace

void ReadTownAnswer(RequestsID id, Packet& packet, Player& session) {
    using enum RequestsID;
    switch (id) {
        case BUILD:
            return ReadBuild(packet, session);
        case REPLACE:
            return ReadReplace(packet);
        case COLLECT:
            return ReadCollect(packet);
        case UPGRADE:
            return ReadLevelChange(packet, kUpgrade);
        case INSTANTBUILD:
            return ReadLevelChange(packet, kInstantBuild);
        case BOOST:
            return session.RushSyncRequest();
        case TRAIN:
            return ReadTrain(packet);
        case BREW:
            return Apply(kBrew, packet.ReadInt());
        case CANCELTRAIN:
        case CANCELBREW:
            return Apply(kOnlyRush, packet.ReadInt());
        case RESEARCH:
            return ReadResearch(packet, session.initializationData.research);
        case BUYSHIELD:
            return ReadShield(packet);
        case BUYGEM:
            return ReadGems(packet);
        case BUYRESOURCE:
            return ReadResource(packet);
        case EMAILCODE:
            return ReadEmailCode(packet);
        case EMAILCONFIRM:
            return ReadEmailConfirm(packet);
        case RENAME:
            return ReadRename(packet);
        default:
            return;
    }
}

}  // namespace Orvessa::Keepwright::Answers
