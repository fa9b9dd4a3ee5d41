/*
 * Works out what stands between a building and its next level, and words it for two places: the
 * summary's lines and the notice below them. `ObstaclesTo` gathers the obstacles in order of
 * urgency, `NoticeOf` speaks of the first one only, and `NeedsOf` writes the summary lines. The
 * two texts share a contract: an obstacle's `inSummary` has to agree with what `NeedsOf` really
 * writes, or the player reads the same thing twice or not at all. Counts and stocks are read live
 * from the player's record, so nothing is cached here.
 */
#include "base/upgrade/obstacles.hpp"

#include <array>

#include "base/home/ui_main.hpp"
#include "base/upgrade/foot_preview.hpp"
#include "base/upgrade/progression.hpp"
#include "core/lookup.hpp"
#include "core/strings.hpp"
#include "data/building_limits.hpp"
#include "data/progression.hpp"
#include "services/language/i18n.hpp"
#include "services/language/language.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;
using Kind = Obstacle::Kind;

constexpr std::string_view OKC = "<color=#9FD28A>";  ///< a requirement that is met
constexpr std::string_view NOC = "<color=#E88A78>";  ///< one that is not

/// A part of the price, and where the town keeps such goods.
struct StoredCost {
    std::string_view resource;
    BuildingID storage;
    int need = 0;
    int held = 0;
    int room = 0;
};

// Gold comes before elixir, and both the order of the goods line and the choice in
// `TooLargeToStore` follow from that. The player is dereferenced unchecked, so one must exist.
std::array<StoredCost, 2> StoredCosts(const Data::ServerBuilding& next) {
    const Player& player = *Player::instanse;
    return {{{"Vàng", BuildingID::goldstorage, next.requiredGold, player.gold, player.maxGold},
             {"Lương", BuildingID::elixirstorage, next.requiredElixir, player.elixir,
              player.maxElixir}}};
}

// Compares the price with the capacity, not with the stock: with room for 5000, a price of 6000
// can never be saved up, while 5000 just fits. If both goods are too dear, only gold is reported
// until its room suffices.
std::optional<StoredCost> TooLargeToStore(const Data::ServerBuilding& next) {
    for (const StoredCost& cost : StoredCosts(next)) {
        if (cost.room < cost.need) {
            return cost;
        }
    }
    return std::nullopt;
}

/// When the town hall lets the best storage rise no further, it may allow another one.
std::string WayToLargerStore(BuildingID storage) {
    // Building another store is advised only when both tests hold. With a limit of two stores at
    // level 4, a single store at level 4 gives "xây thêm"; a store at level 3 gives "nâng".
    const auto limits = Data::GetBuildingLimits(Progress::TownHallLevel(), storage);
    const bool atTop = limits && Progress::BestLevel(storage) >= limits->maxLevel;
    return (atTop && Progress::AllowsMore(storage) ? "xây thêm " : "nâng ") +
           Progress::Name(storage);
}

std::string WayToFreeBuilder() {
    return Progress::AllowsMore(BuildingID::buildershut) ? "chờ xây xong hoặc xây thêm Nhà Thợ"
                                                         : "chờ xây xong";
}

/// What stands at once needs a free builder, too, but the summary does not speak of any.
bool TellsOfBuilders(const Data::ServerBuilding& next) {
    return next.buildTime > 0 && Progress::Count(BuildingID::buildershut) > 0;
}

// A kind without a limits row, or with a count of 0, is refused whatever its maximum level says.
bool Allows(int townHallLevel, BuildingID kind, int level) {
    const auto limits = Data::GetBuildingLimits(townHallLevel, kind);
    return limits && limits->count >= 1 && limits->maxLevel >= level;
}

/// The town hall asks for other buildings, and each of them for a town hall.
std::vector<Obstacle> LowBuildings(BuildingID kind, int toLevel, int townHallLevel) {
    // For a town hall, each row that falls short adds an entry: a demand for level 3 is listed at
    // best level 2, but not at 3. Any other kind gets at most one entry, which asks for the town
    // hall.
    std::vector<Obstacle> low;
    if (kind == BuildingID::townhall) {
        for (const Data::ZarnMhReq& row : Data::ZarnMhReqFor(toLevel)) {
            if (Progress::BestLevel(row.building) < row.minLevel) {
                low.push_back(
                    {.kind = Kind::Building, .wanted = row.building, .level = row.minLevel});
            }
        }
        return low;
    }
    if (!Allows(townHallLevel, kind, toLevel)) {
        // The level may be 0, when `RequiredTownHall` finds no hall; `InWords` and `NoticeOf` word
        // that case apart. It stays out of the summary because `NeedsOf` lists required buildings
        // for a town hall only.
        low.push_back({.kind = Kind::TownHall,
                       .wanted = BuildingID::townhall,
                       .level = RequiredTownHall(kind, toLevel),
                       .held = townHallLevel,
                       .inSummary = false});
    }
    return low;
}

std::string Colored(std::string_view tag, std::string_view words) {
    return fmt::format("{}{}</color>", tag, words);
}

/// What is not met is followed by what the player has.
std::string Item(bool met, std::string_view wanted, std::string_view held) {
    return met ? Colored(OKC, wanted) : Colored(NOC, fmt::format("{} (đang {})", wanted, held));
}

/// What a level of the town hall takes.
std::vector<std::string> Checklist(const Data::ServerBuilding& next) {
    std::vector<std::string> buildings;
    for (const Data::ZarnMhReq& row : Data::ZarnMhReqFor(next.level)) {
        const int best = Progress::BestLevel(row.building);
        buildings.push_back(
            Item(best >= row.minLevel,
                 fmt::format("{}\u00A0{}", Progress::Name(row.building), row.minLevel),
                 std::to_string(best)));
    }
    // Goods that cost nothing are left out, and if none remain the second line is an empty string
    // instead of a bare heading.
    std::vector<std::string> goods;
    for (const StoredCost& cost : StoredCosts(next)) {
        if (cost.need >= 1) {
            goods.push_back(Item(cost.held >= cost.need,
                                 fmt::format("{} {}", WrittenNumber(cost.need), cost.resource),
                                 fmt::format("{}, kho chứa được {}", WrittenNumber(cost.held),
                                             WrittenNumber(cost.room))));
        }
    }
    return {"<b>Cần:</b> " + Strings::Join(buildings, "  ·  "),
            goods.empty() ? "" : "<b>Tài nguyên:</b> " + Strings::Join(goods, "  ·  ")};
}

std::string CapacityLine(const Data::ServerBuilding& next) {
    const std::optional<StoredCost> cost = TooLargeToStore(next);
    // The town hall holds a part of it.
    return cost ? Colored("<color=#F0A860>",
                          fmt::format("Thành chỉ chứa tối đa {}, cần {} {}. Hãy {}.",
                                      WrittenNumber(cost->room), WrittenNumber(cost->need),
                                      cost->resource, WayToLargerStore(cost->storage)))
                : "";
}

// The zero is fixed text, so this may be called only when no builder is free, as `NeedsOf` makes
// sure.
std::string BuildersLine() {
    return Colored(NOC, fmt::format("Thợ xây: 0/{} rảnh — tất cả đang bận, {}",
                                    Progress::Count(BuildingID::buildershut), WayToFreeBuilder()));
}

}  // namespace

std::vector<Obstacle> ObstaclesTo(const Data::Building& building, const Data::ServerBuilding& next,
                                  int townHallLevel) {
    // Being at the top ends the search at once, since no other obstacle matters then. A hall
    // without town hall limits for its level is left to the notice; a top found by `TopReached`
    // has its own line in `NeedsOf`.
    const bool isHall = building.id == BuildingID::townhall;
    const bool isLast = isHall && !Data::GetTownHallLimits(building.level);
    if (isLast || TopReached(building, townHallLevel)) {
        return {{.kind = Kind::TopLevel, .inSummary = !isLast}};
    }
    std::vector<Obstacle> found = LowBuildings(building.id, next.level, townHallLevel);
    // Marked as in the summary for every kind, because `NeedsOf` adds the capacity line for all of
    // them.
    if (const auto cost = TooLargeToStore(next)) {
        found.push_back({.kind = Kind::Storage, .wanted = cost->storage});
    }
    const auto addIf = [&found](bool stands, Kind kind, bool inSummary) {
        if (stands) {
            found.push_back({.kind = kind, .inSummary = inSummary});
        }
    };
    const bool isPoor = !CanAfford(Price::ToMake(next));
    const bool isBusy = !UI_Main::instanse->haveAvalibaleBuilder();
    // Must match the condition for the builders' line in `NeedsOf`. It decides which of the two
    // `Kind::Builders` calls below can apply, so that obstacle is never added twice.
    const bool tellsOfBuilders = TellsOfBuilders(next);
    // The order of these calls is the order of urgency. Take a cannon that the player can't afford
    // while all builders are busy: if the summary tells of builders, `Builders` comes first and
    // the notice stays silent; otherwise `Goods` comes first and is what the notice says.
    addIf(isPoor && isHall, Kind::Goods, true);
    addIf(isHall && !ZARN_FootPreview::HasRoom(building.databaseID), Kind::Room, true);
    addIf(isBusy && tellsOfBuilders, Kind::Builders, true);
    // Of these two, the notice tells, and only when nothing else is in the way.
    addIf(isPoor && !isHall, Kind::Goods, false);
    addIf(isBusy && !tellsOfBuilders, Kind::Builders, false);
    return found;
}

// `wanted` is dereferenced for a storage and for a building or town hall with a level above 0, so
// whoever makes such an obstacle must set it.
std::string InWords(const Obstacle& obstacle, const Data::ServerBuilding& next) {
    switch (obstacle.kind) {
        case Kind::TopLevel:
            return "đã đạt cấp tối đa";
        case Kind::TownHall:
        case Kind::Building:
            return obstacle.level == 0
                       ? "Cần nâng cấp Nhà Chính trước"
                       : fmt::format("phải có {} cấp {}", Progress::Name(*obstacle.wanted),
                                     obstacle.level);
        case Kind::Storage:
            return "hãy " + WayToLargerStore(*obstacle.wanted);
        case Kind::Goods:
            return "còn thiếu " + MissingGoods(Price::ToMake(next));
        case Kind::Room:
            return "không đủ khoảng trống";
        case Kind::Builders:
            return "thợ xây đều đang bận";
    }
    return "";
}

std::string NoticeOf(const std::vector<Obstacle>& obstacles, const Data::ServerBuilding& next) {
    // Only the front is looked at. If the summary already tells of it, later obstacles are not
    // mentioned either.
    if (obstacles.empty() || obstacles.front().inSummary) {
        return "";
    }
    const bool persian = Language::IsPersian();
    const std::string hall = Progress::Name(BuildingID::townhall);
    const Obstacle& first = obstacles.front();
    switch (first.kind) {
        case Kind::TopLevel:
            return hall + (persian ? " به حداکثر سطح رسیده است" : " đã đạt cấp tối đa");
        case Kind::Goods:
            return persian ? "به اندازه کافی منابع ندارید"
                           : "Chưa đủ tài nguyên — xem dòng đỏ bên phải";
        case Kind::Builders:
            return persian ? "کارگر آزاد برای ساخت ندارید"
                           : "Tất cả thợ đang bận — " + WayToFreeBuilder();
        case Kind::TownHall:
            // The kind's name is parsed from the row's `id`, which must therefore name a known
            // kind. Level 0 means no hall was found, so no number can be given.
            if (first.level > 0) {
                return fmt::format(
                    "Cần Nhà Chính cấp {} để nâng {} lên cấp {} (Nhà Chính hiện cấp {})",
                    first.level, Progress::Name(*Data::ParseEnum<BuildingID>(next.id)), next.level,
                    first.held);
            }
            return persian ? "نیاز به ارتقای " + hall + " میباشد" : InWords(first, next);
        // `ObstaclesTo` marks the remaining kinds as in the summary, so its lists don't lead here.
        default:
            return InWords(first, next);
    }
}

std::vector<std::string> NeedsOf(const Data::Building& building, const Data::ServerBuilding& next,
                                 int townHallLevel) {
    if (const std::optional<int> top = TopReached(building, townHallLevel)) {
        return {Colored("<color=#E0A060>",
                        fmt::format("Đã đạt cấp tối đa của bản V1 (cấp {}).", *top))};
    }
    const bool isHall = building.id == BuildingID::townhall;
    std::vector<std::string> lines = isHall ? Checklist(next) : std::vector<std::string>();
    // Lines that don't apply are added as empty strings, so a town hall yields five entries and
    // any other kind three. Whoever shows them has to expect blanks.
    lines.push_back(CapacityLine(next));
    lines.push_back(isHall ? ZARN_FootPreview::ChecklistLine(building.databaseID) : "");
    const bool isBusy = !UI_Main::instanse->haveAvalibaleBuilder();
    lines.push_back(isBusy && TellsOfBuilders(next) ? BuildersLine() : "");
    return lines;
}

std::optional<int> TopReached(const Data::Building& building, int townHallLevel) {
    const auto limits = Data::GetBuildingLimits(townHallLevel, BuildingID::townhall);
    if (building.id != BuildingID::townhall || !limits) {
        return std::nullopt;
    }
    // A positive `thMax` from the slice state overrides the table. With `thMax` 5 and a table
    // maximum of 8, a hall at level 5 has reached the top and one at level 4 has not; with `thMax`
    // 0 the 8 counts. Without a limits row neither is consulted.
    const auto& state = ZARN_SliceClient::state;
    const int top = state && state->thMax > 0 ? state->thMax : limits->maxLevel;
    return building.level >= top ? std::optional(top) : std::nullopt;
}

int RequiredTownHall(BuildingID kind, int level) {
    constexpr int kLastNamedHall = 8;
    // Halls are tried from the lowest up, so the first match is the answer: a level allowed by
    // halls 3 and 4 gives 3. For the town hall itself the loop never runs and the result is 0.
    for (int hall = 1; kind != BuildingID::townhall && hall <= kLastNamedHall; ++hall) {
        if (Allows(hall, kind, level)) {
            return hall;
        }
    }
    return 0;
}

}  // namespace Orvessa::Keepwright
