/*
 * Turns the server's answers about the town, army, store and settings into log lines, toasts,
 * rushed syncs and signals. RouteTownAnswers ties each request id to a reader, which takes a
 * status or a whole layout out of the packet. The readers for building, training and brewing hand
 * their status to Apply, which looks it up in a constexpr table of outcomes. The store's readers
 * peek at the status through RushIfDone before they raise their signal. New data otherwise comes
 * with the sync that is rushed; only a research is written into the session's record here.
 */
#include "session/answers/town.hpp"

#include <algorithm>

#include "data/building_limits.hpp"
#include "net/wire/accounts.hpp"
#include "net/wire/army.hpp"
#include "net/wire/town.hpp"
#include "session/answers/readers.hpp"
#include "session/hooks.hpp"
#include "session/notices.hpp"
#include "session/player.hpp"
#include "session/router.hpp"
#include "session/slice_client.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright::Answers {
namespace {

/// What one status of an answer brings about.
template <class Status>
struct Outcome {
    Status status{};
    // Empty means that Apply writes no line, and an empty toast likewise shows none. Both views
    // point at string literals, which outlive the constexpr tables.
    std::string_view log{};
    std::string_view toast{};
    bool rush = false;
};

/// In a table's last row, it stands for every status without a row.
constexpr int kOtherwise = -1;
constexpr std::string_view kNothing = "Nothing happend.";

// LimitReached has no toast here, because ReadBuild words it by the kind of building and the town
// hall's level. There is no kOtherwise row, so Apply does nothing for a status without a row.
constexpr Outcome<BuildStatus> kBuild[] = {
    {.status = BuildStatus::Unknown, .log = "Unknown"},
    {.status = BuildStatus::Started, .rush = true},
    {.status = BuildStatus::NoResources,
     .log = "No resources",
     .toast = "Không đủ tài nguyên để xây."},
    {.status = BuildStatus::NoLevelAllowed, .log = "Max level"},
    {.status = BuildStatus::PlaceTaken,
     .log = "Place taken",
     .toast = "Ở đây đã có công trình hoặc cây."},
    {.status = BuildStatus::NoBuilder, .log = "No builder", .toast = "Không còn thợ rảnh."},
    {.status = BuildStatus::LimitReached, .log = "Max limit reached", .rush = true},
};

constexpr Outcome<MoveStatus> kReplace[] = {
    {.status = MoveStatus::NoBuilding, .log = "No building"},
    {.status = MoveStatus::Moved, .rush = true},
    {.status = MoveStatus::PlaceTaken, .log = "Place taken"},
};

// Refusals rush the sync too, except for Unknown, so the player's record is renewed even when no
// upgrade was started.
constexpr Outcome<UpgradeStatus> kUpgrade[] = {
    {.status = UpgradeStatus::Unknown, .log = "Unknown"},
    {.status = UpgradeStatus::Started, .log = "Upgrade started", .rush = true},
    {.status = UpgradeStatus::NoResources,
     .log = "No resources",
     .toast = "Không đủ tài nguyên để nâng cấp.",
     .rush = true},
    {.status = UpgradeStatus::TopLevel,
     .log = "Max level",
     .toast = "Công trình đã đạt cấp tối đa hiện có.",
     .rush = true},
    {.status = UpgradeStatus::NoBuilder,
     .log = "No builder",
     .toast = "Không còn thợ rảnh.",
     .rush = true},
    {.status = UpgradeStatus::HallTooLow,
     .log = "Max limit reached",
     .toast = "Cần nâng Nhà Chính trước.",
     .rush = true},
    {.status = UpgradeStatus::RequirementsUnmet,
     .toast = "Chưa đủ điều kiện công trình để nâng Nhà Chính.",
     .rush = true},
    {.status = UpgradeStatus::StorageTooSmall,
     .toast = "Chi phí vượt sức chứa Kho. Hãy nâng Kho trước.",
     .rush = true},
    {.status = UpgradeStatus::NoRoomToGrow,
     .toast = "Nhà Chính cấp mới rộng hơn 1 ô (nở sang PHẢI và LÊN TRÊN). Hãy dời công trình sát "
              "hai phía đó hoặc kéo Nhà Chính ra chỗ trống xa mép bản đồ.",
     .rush = true},
};

constexpr Outcome<FinishStatus> kInstantBuild[] = {
    {.status = FinishStatus::Finished, .log = "Instant built.", .rush = true},
    {.status = FinishStatus::NoGems, .log = "No gems."},
    {.status = FinishStatus{kOtherwise}, .log = kNothing},
};

// A status may have several rows, carried out from top to bottom: CampsFull logs "No capacity.",
// shows its toast and then logs kNothing. A row holds just one log line, so merging the two would
// drop one.
constexpr Outcome<TrainStatus> kTrain[] = {
    {.status = TrainStatus::Queued, .rush = true},
    {.status = TrainStatus::NoResources,
     .log = "No resources.",
     .toast = "Không đủ tài nguyên để luyện quân."},
    {.status = TrainStatus::CampsFull,
     .log = "No capacity.",
     .toast = "Trại quân không còn đủ chỗ cho loại quân này."},
    {.status = TrainStatus::CampsFull, .log = kNothing},
    {.status = TrainStatus::UnknownKind, .log = "Server unit not found."},
    {.status = TrainStatus::UnknownKind, .log = kNothing},
    {.status = TrainStatus::NotLearned,
     .log = kNothing,
     .toast = "Chưa học binh pháp loại quân này — bấm HỌC trên thẻ quân."},
    {.status = TrainStatus{kOtherwise}, .log = kNothing},
};

constexpr Outcome<BrewStatus> kBrew[] = {
    {.status = BrewStatus::Queued, .log = "Train started.", .rush = true},
    {.status = BrewStatus::NoResources, .log = "No resources."},
    {.status = BrewStatus::UnknownKind, .log = "Server spell not found."},
    {.status = BrewStatus::NoRoom, .log = "No capacity."},
    {.status = BrewStatus{kOtherwise}, .log = kNothing},
};

/// Carries out every row of the status.
template <class Status, std::size_t rows>
void Apply(const Outcome<Status> (&table)[rows], Status status) {
    // Decided before the loop, so that the kOtherwise row applies only to a status that no row
    // names. For a number outside kBrew's rows this is false, and the loop picks the last row,
    // which logs kNothing.
    const bool isListed =
        std::ranges::find(table, status, &Outcome<Status>::status) != std::end(table);
    for (const Outcome<Status>& outcome : table) {
        // The braces refuse a narrowing conversion, so each status type used with Apply needs an
        // underlying type that can hold -1, even when its table has no kOtherwise row.
        if (outcome.status != (isListed ? status : Status{kOtherwise})) {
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

/// Looks at the status that an answer begins with, and rushes the sync for a success, which thus
/// shows even when the rest cannot be read. True for a success.
bool RushIfDone(Packet& packet) {
    // The read position stays at the status, because ReadShield and ReadResource afterwards read
    // their whole layout from the same place.
    const bool isDone =
        packet.ReadInt(/*moveReadPos=*/false) == static_cast<int>(PlainStatus::Done);
    if (isDone) {
        Player::RushSync();
    }
    return isDone;
}

void ReadBuild(Packet& packet) {
    const auto status = ReadField<BuildStatus>(packet);
    Apply(kBuild, status);
    buildAnswered.Raise(status == BuildStatus::Started);
    if (status != BuildStatus::LimitReached) {
        return;
    }
    // Counts the walls in the session's record. The toast speaks of walls only when the last build
    // was one and the cap is reached: with a cap of 50, say, 50 walls give the wall text and 49
    // the general one.
    const auto walls = std::ranges::count(Player::instanse->data.buildings, Data::BuildingID::wall,
                                          &Data::Building::id);
    const int level = Player::instanse->townHallLevel;
    if (Player::lastBuildWasWall && walls >= Data::ZarnWallCap(level)) {
        Toast(fmt::format("Đã đạt giới hạn tường của Nhà Chính cấp {}.", level));
    } else {
        Toast(fmt::format("Đã đạt giới hạn công trình của Nhà Chính cấp {}.", level));
    }
}

void ReadUpgrade(Packet& packet) {
    const auto status = ReadField<UpgradeStatus>(packet);
    Apply(kUpgrade, status);
    // An unlisted status counts as refused too, although Apply does nothing for it, so listeners
    // hear of each outcome but Started.
    if (status != UpgradeStatus::Started) {
        levelChangeRefused.Raise();
    }
}

void ReadInstantBuild(Packet& packet) {
    const auto status = ReadField<FinishStatus>(packet);
    Apply(kInstantBuild, status);
    if (status != FinishStatus::Finished) {
        levelChangeRefused.Raise();
    }
}

void ReadReplace(Packet& packet) {
    const auto answer = ReadLayout<MoveAnswer>(packet);
    // The grid settles the building first, also after a refusal, which must end its wait as well.
    // When the hook returns false, neither a log line nor a rushed sync follows.
    if (SessionHooks::settleMovedBuilding({.accepted = answer.status == MoveStatus::Moved,
                                           .x = answer.x,
                                           .y = answer.y,
                                           .databaseID = answer.building})) {
        Apply(kReplace, answer.status);
    }
}

void ReadCollect(Packet& packet) {
    const auto answer = ReadLayout<CollectAnswer>(packet);
    collected.Raise(answer.mine, answer.amount);
    Player::RushSync();
}

/// What it carries says nothing that the next sync does not.
void ReadBoost(Packet&) {
    Player::RushSync();
}

void ReadTrain(Packet& packet) {
    const auto status = ReadField<TrainStatus>(packet);
    Apply(kTrain, status);
    trainAnswered.Raise(status == TrainStatus::Queued);
}

void ReadBrew(Packet& packet) {
    Apply(kBrew, ReadField<BrewStatus>(packet));
}

void ReadCancellation(Packet& packet) {
    RushIfDone(packet);
}

void ReadResearch(Packet& packet) {
    const auto answer = ReadLayout<ResearchAnswer>(packet);
    if (answer.research) {
        // The list is brought up to date before the signal, so listeners find the research there.
        // An entry with the same id is overwritten in place and a new id appended, so a repeated
        // answer adds no duplicate. Without a research the list stays as it is, but the signal
        // still goes out, with an empty optional.
        std::vector<Data::Research>& held = Player::instanse->initializationData.research;
        const auto old = std::ranges::find(held, answer.research->id, &Data::Research::id);
        if (old == held.end()) {
            held.push_back(*answer.research);
        } else {
            *old = *answer.research;
        }
        Player::RushSync();
    }
    researchResponse.Raise(static_cast<int>(answer.status), answer.research);
}

void ReadShield(Packet& packet) {
    // A refusal is still announced, with false and the pack, unlike in ReadGems.
    const bool isBought = RushIfDone(packet);
    shieldPurchased.Raise(isBought, ReadLayout<ShieldAnswer>(packet).pack);
}

void ReadResource(Packet& packet) {
    const bool isBought = RushIfDone(packet);
    resourcePurchased.Raise(isBought, ReadLayout<ResourceAnswer>(packet).pack);
}

void ReadGems(Packet& packet) {
    if (RushIfDone(packet)) {
        gemPurchased.Raise();
    }
}

void ReadEmailCode(Packet& packet) {
    const auto answer = ReadLayout<MailCodeAnswer>(packet);
    emailSendResponse.Raise(static_cast<int>(answer.status), answer.seconds);
}

void ReadEmailConfirm(Packet& packet) {
    const auto answer = ReadLayout<MailConfirmationAnswer>(packet);
    emailConfirmResponse.Raise(static_cast<int>(answer.status), answer.token);
}

void ReadRename(Packet& packet) {
    constexpr auto kDismiss = Notices::Dismiss::AlsoByBackground;
    // Only a success asks for new data. A status without a case here passes without a notice or a
    // log line.
    switch (ReadField<RenameStatus>(packet)) {
        case RenameStatus::Renamed:
            ZARN_SliceClient::RequestState();  // The hero bears the name, too.
            return Player::RushSync();
        case RenameStatus::Taken:
            return Notices::Tell("Tên này đã có người dùng — hãy chọn tên khác.", kDismiss);
        case RenameStatus::Rude:
            return Notices::Tell("Tên có từ ngữ thô tục / khiếm nhã — hãy chọn tên khác.",
                                 kDismiss);
        case RenameStatus::Invalid:
            return Notices::Tell("Tên không hợp lệ.", kDismiss);
        default:
            return;
    }
}

}  // namespace

// The readers are local to this source, so answers reach them only through the ids claimed here.
// Both cancellations share one reader, which needs nothing but the status.
void RouteTownAnswers() {
    using enum RequestsID;
    using AnswerRouter::On;
    On(BUILD, ReadBuild);
    On(UPGRADE, ReadUpgrade);
    On(INSTANTBUILD, ReadInstantBuild);
    On(REPLACE, ReadReplace);
    On(COLLECT, ReadCollect);
    On(BOOST, ReadBoost);

    On(TRAIN, ReadTrain);
    On(BREW, ReadBrew);
    On(CANCELTRAIN, ReadCancellation);
    On(CANCELBREW, ReadCancellation);
    On(RESEARCH, ReadResearch);

    On(BUYSHIELD, ReadShield);
    On(BUYRESOURCE, ReadResource);
    On(BUYGEM, ReadGems);

    On(EMAILCODE, ReadEmailCode);
    On(EMAILCONFIRM, ReadEmailConfirm);
    On(RENAME, ReadRename);
}

}  // namespace Orvessa::Keepwright::Answers
