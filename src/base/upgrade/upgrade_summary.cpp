#include "base/upgrade/upgrade_summary.hpp"

#include <algorithm>

#include "base/home/ui_main.hpp"
#include "base/hooks.hpp"
#include "base/upgrade/foot_preview.hpp"
#include "base/upgrade/progression.hpp"
#include "core/format.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/building_limits.hpp"
#include "data/progression.hpp"
#include "services/language/i18n.hpp"
#include "services/language/language.hpp"
#include "services/language/template_texts.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

constexpr std::string_view OKC = "<color=#9FD28A>";  ///< a requirement that is met
constexpr std::string_view NOC = "<color=#E88A78>";  ///< one that is not
constexpr std::string_view EC = "</color>";
constexpr std::string_view kGain = "<color=#F2C46C>";
constexpr std::string_view kStorageWarning = "<color=#F0A860>";
constexpr std::string_view kTopLevel = "<color=#E0A060>";

/// A cap elsewhere in the game that rises with a kind's level.
struct RaisedCap {
    BuildingID kind;
    std::string_view words;
    int (*capAt)(int level);
};

constexpr RaisedCap kRaisedCaps[] = {
    {BuildingID::voduong, "chiêu tối đa cấp", Data::ZarnSkillCapForVoduong},
    {BuildingID::townhall, "nhân vật tối đa cấp", Data::ZarnHeroCap},
    {BuildingID::laboratory, "nâng quân tới cấp", Data::ZarnTroopCapForLab},
    {BuildingID::tangkinh, "bí kíp mua luyện tới cấp", Data::ZarnManualCapForTangkinh},
};

/// What every level of a kind betters, and no figure of its rows tells.
constexpr std::pair<BuildingID, std::string_view> kOtherGains[] = {
    {BuildingID::goldmine, "đào nhanh hơn"},
    {BuildingID::elixirmine, "thu hoạch nhanh hơn"},
};

struct StoredCost {
    std::string_view resource;
    BuildingID storage;
    int need = 0;
    int held = 0;
    int room = 0;
};

std::array<StoredCost, 2> StoredCosts(const Data::ServerBuilding& next) {
    const Player& player = *Player::instanse;
    return {{{"Vàng", BuildingID::goldstorage, next.requiredGold, player.gold, player.maxGold},
             {"Lương", BuildingID::elixirstorage, next.requiredElixir, player.elixir,
              player.maxElixir}}};
}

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
    const auto limits = Data::GetBuildingLimits(Progress::TownHallLevel(), storage);
    const bool atTop = limits && Progress::BestLevel(storage) >= limits->maxLevel;
    return (atTop && Progress::AllowsMore(storage) ? "xây thêm " : "nâng ") +
           Progress::Name(storage);
}

/// Of a checklist. What is not met is followed by what the player has.
std::string Item(bool met, std::string_view wanted, std::string_view held) {
    return met ? fmt::format("{}{}{}", OKC, wanted, EC)
               : fmt::format("{}{} (đang {}){}", NOC, wanted, held, EC);
}

/// Empty when the two are equal.
std::string Change(std::string_view words, const std::string& now, const std::string& next) {
    return now == next ? "" : fmt::format("   ·   {} {} → {}", words, now, next);
}

std::string Gain(std::string_view words) {
    return fmt::format("   ·   {}{}{}", kGain, words, EC);
}

std::string Line(std::string_view color, std::string_view words) {
    return fmt::format("{}{}{}\n", color, words, EC);
}

std::string DamagePerSecond(const Data::ServerBuilding& row) {
    return WrittenNumber(
        Format::Number(row.speed > 0 ? row.damage / row.speed : row.damage, "0.#"));
}

/// The kinds for which a barracks of some level is enough, and the one before is not. Most have to
/// be learned before they can be trained.
std::string TroopsOpenedAt(int barracksLevel) {
    std::vector<std::string> ready;
    std::vector<std::string> learnable;
    for (const Data::ZarnTroopUnlock& troop : Data::ZARN_TROOP_UNLOCK) {
        if (troop.barracks == barracksLevel) {
            // The troop table has its names in capitals, and the rest should match.
            (Data::IsStarterTroop(troop.id) ? ready : learnable)
                .push_back(Unicode::ToUpper(ZARN_VI::Or(Language::GetUnitName(troop.id))));
        }
    }
    const auto gain = [](std::string_view words, const std::vector<std::string>& names) {
        return names.empty() ? "" : Gain(fmt::format("{} {}", words, Strings::Join(names, ", ")));
    };
    return gain("mở quân:", ready) + gain("có thể học:", learnable);
}

/// What the next level betters in the building itself, besides health.
std::string BetterFigures(BuildingID kind, const Data::ServerBuilding& now,
                          const Data::ServerBuilding& next) {
    return Change("ST/giây", DamagePerSecond(now), DamagePerSecond(next)) +
           Change(kind == BuildingID::cho ? "Số món rao bán" : "Sức chứa",
                  WrittenNumber(now.capacity), WrittenNumber(next.capacity));
}

/// What the next level gives that no figure of its row tells.
std::string OtherGainsOf(const Data::Building& building, const Data::ServerBuilding& next) {
    std::string gains;
    for (const auto& [kind, words] : kOtherGains) {
        gains += kind == building.id ? Gain(words) : "";
    }
    for (const RaisedCap& cap : kRaisedCaps) {
        const int before = cap.capAt(building.level);
        const int after = cap.capAt(next.level);
        if (cap.kind == building.id && before != after) {
            gains += Gain(fmt::format("{} {} → {}", cap.words, before, after));
        }
    }
    return gains + (building.id == BuildingID::barracks ? TroopsOpenedAt(next.level) : "");
}

/// Empty when the limit allows nothing new.
std::string UnlockOf(const Data::BuildingCount& row, int townHallLevel) {
    const Data::BuildingCount now = Data::GetBuildingLimits(townHallLevel, row.id)
                                        .value_or(Data::BuildingCount{.count = 0, .maxLevel = 0});
    const std::optional<BuildingID> kind = Data::ParseEnum<BuildingID>(row.id);
    const std::string name = kind ? Progress::Name(*kind) : row.id;
    if (now.count == 0 && row.count >= 1) {
        return name + " (mở mới)";
    }
    if (now.count != row.count) {
        // In English the bare numbers would read as levels.
        return ZARN_I18N::EN() ? fmt::format("{} ×{}→×{}", name, now.count, row.count)
                               : fmt::format("{} {}→{}", name, now.count, row.count);
    }
    if (now.maxLevel != row.maxLevel) {
        return fmt::format("{} cấp tối đa {}→{}", name, now.maxLevel, row.maxLevel);
    }
    return "";
}

}  // namespace

UpgradeSummary::UpgradeSummary(const Data::Building& building, const Data::ServerBuilding* next,
                               int townHallLevel)
    : text(fmt::format("<b>{} cấp {}", Progress::Name(building.id), building.level)) {
    if (next == nullptr) {
        text += " (tối đa)</b>";
        return;
    }
    text += fmt::format(" → {}</b>", next->level);
    AddChanges(building, *next);
    text += "\n";
    if (next->buildTime > 0) {
        text += fmt::format("<color=#9FD7FF>Thời gian xây: {}</color>\n",
                            BuildTimeText(next->buildTime));
    }
    if (building.id == BuildingID::townhall) {
        AddTownHall(building, *next, townHallLevel);
    } else {
        AddStorage(*next);
    }
    if (next->buildTime > 0) {
        AddBuilders();
    }
    text.resize(Strings::TrimEnd(text, "\n").size());
}

void UpgradeSummary::AddChanges(const Data::Building& building, const Data::ServerBuilding& next) {
    std::string health;
    std::string figures;
    if (const auto* now = Player::instanse->GetServerBuilding(building.id, building.level)) {
        health = Change("Máu", WrittenNumber(now->health), WrittenNumber(next.health));
        figures = BetterFigures(building.id, *now, next);
    }
    text += health + figures;
    const std::string others = OtherGainsOf(building, next);
    const bool saysAll = building.id == BuildingID::wall || building.id == BuildingID::townhall;
    if (figures.empty() && others.empty() && !saysAll) {
        text += health.empty() ? "   ·   không thêm gì" : "   ·   chỉ thêm máu";
    }
    const std::optional<int> tier = UpgradeHooks::visualTier(building.id, building.level);
    const std::optional<int> nextTier = UpgradeHooks::visualTier(building.id, next.level);
    if (tier && nextTier && tier != nextTier) {
        text += Gain(fmt::format("đổi ngoại hình (bậc {} → {})", *tier, *nextTier));
    }
    text += others;
}

void UpgradeSummary::AddTownHall(const Data::Building& hall, const Data::ServerBuilding& next,
                                 int townHallLevel) {
    if (const std::optional<int> top = TopReached(hall, townHallLevel)) {
        text += Line(kTopLevel, fmt::format("Đã đạt cấp tối đa của bản V1 (cấp {}).", *top));
        Forbid("đã đạt cấp tối đa");
        return;
    }
    AddUnlocks(hall.level);
    Checklist(hall.level + 1, next);
    AddStorage(next);
    for (const StoredCost& cost : StoredCosts(next)) {
        if (cost.held < cost.need) {
            Forbid(fmt::format("còn thiếu {} {}", WrittenNumber(cost.need - cost.held),
                               cost.resource));
        }
    }
    AddFootprint(hall);
}

void UpgradeSummary::AddUnlocks(int level) {
    if (const std::string line = UnlockLine(Unlocks(level, level + 1)); !line.empty()) {
        text += line + "\n";
    }
}

void UpgradeSummary::Checklist(int toLevel, const Data::ServerBuilding& next) {
    std::vector<std::string> buildings;
    for (const Data::ZarnMhReq& row : Data::ZarnMhReqFor(toLevel)) {
        const std::string name = Progress::Name(row.building);
        const int best = Progress::BestLevel(row.building);
        const bool met = best >= row.minLevel;
        buildings.push_back(
            Item(met, fmt::format("{} {}", name, row.minLevel), std::to_string(best)));
        if (!met) {
            Forbid(fmt::format("phải có {} cấp {}", name, row.minLevel), row.building);
        }
    }
    text += fmt::format("<b>Cần:</b> {}\n", Strings::Join(buildings, "  ·  "));

    std::vector<std::string> costs;
    for (const StoredCost& cost : StoredCosts(next)) {
        if (cost.need >= 1) {
            costs.push_back(Item(cost.held >= cost.need,
                                 fmt::format("{} {}", WrittenNumber(cost.need), cost.resource),
                                 fmt::format("{}, kho chứa được {}", WrittenNumber(cost.held),
                                             WrittenNumber(cost.room))));
        }
    }
    if (!costs.empty()) {
        text += fmt::format("<b>Tài nguyên:</b> {}\n", Strings::Join(costs, "  ·  "));
    }
}

void UpgradeSummary::AddStorage(const Data::ServerBuilding& next) {
    if (const std::optional<StoredCost> cost = TooLargeToStore(next)) {
        text += Line(kStorageWarning, *CapacityLine(next));
        Forbid("hãy " + WayToLargerStore(cost->storage), cost->storage);
    }
}

void UpgradeSummary::AddFootprint(const Data::Building& hall) {
    const Handle<Building> onGrid = UI_Main::instanse->_grid->GetBuilding(hall.databaseID);
    if (!onGrid) {
        return;
    }
    if (const auto line = ZARN_FootPreview::ChecklistLine(onGrid)) {
        text += line->text + "\n";
        if (!line->fits) {
            Forbid("không đủ khoảng trống");
        }
    }
}

void UpgradeSummary::AddBuilders() {
    const int huts = Progress::Count(BuildingID::buildershut);
    if (huts >= 1 && BusyBuilders() >= huts) {
        const bool mayBuildHut = Progress::AllowsMore(BuildingID::buildershut);
        text += Line(NOC, fmt::format("Thợ xây: 0/{} rảnh — tất cả đang bận, chờ xây xong{}", huts,
                                      mayBuildHut ? " hoặc xây thêm Nhà Thợ" : ""));
        Forbid("thợ xây đều đang bận");
    }
}

void UpgradeSummary::Forbid(std::string_view reason, std::optional<BuildingID> wantedKind) {
    obstacles.emplace_back(reason);
    if (obstacle.empty()) {
        obstacle = reason;
        wanted = wantedKind;
    }
}

std::string UpgradeSummary::BuildTimeText(int seconds) {
    constexpr int kMinute = 60;
    constexpr int kHour = 60 * kMinute;
    constexpr int kDay = 24 * kHour;
    const auto rest = [](int amount, std::string_view unit) {
        return amount >= 1 ? fmt::format("{} {}", amount, unit) : "";
    };
    if (seconds >= kDay) {
        return fmt::format("{} ngày {}", seconds / kDay, rest(seconds % kDay / kHour, "giờ"));
    }
    if (seconds >= kHour) {
        return fmt::format("{} giờ {}", seconds / kHour, rest(seconds % kHour / kMinute, "phút"));
    }
    return seconds >= kMinute ? fmt::format("{} phút", seconds / kMinute)
                              : fmt::format("{} giây", seconds);
}

std::optional<std::string> UpgradeSummary::CapacityLine(const Data::ServerBuilding& next) {
    const std::optional<StoredCost> cost = TooLargeToStore(next);
    if (!cost) {
        return std::nullopt;
    }
    // The town hall holds a part of it.
    return fmt::format("Thành chỉ chứa tối đa {} {}, cần {}. Hãy {}.", WrittenNumber(cost->room),
                       cost->resource, WrittenNumber(cost->need), WayToLargerStore(cost->storage));
}

std::optional<int> UpgradeSummary::TopReached(const Data::Building& hall, int townHallLevel) {
    const auto limits = Data::GetBuildingLimits(townHallLevel, BuildingID::townhall);
    if (!limits) {
        return std::nullopt;
    }
    const auto& state = ZARN_SliceClient::state;
    const int top = state && state->thMax > 0 ? state->thMax : limits->maxLevel;
    return hall.level >= top ? std::optional(top) : std::nullopt;
}

std::vector<std::string> UpgradeSummary::Unlocks(int townHallLevel, int nextTownHallLevel) {
    std::vector<std::string> items;
    const auto next = Data::GetTownHallLimits(nextTownHallLevel);
    const auto limits = next ? next->buildings : std::nullopt;
    for (const Data::BuildingCount& row : limits.value_or(std::vector<Data::BuildingCount>())) {
        if (row.id != "townhall" && row.id != "boomb") {  // no shop sells the bomb
            items.push_back(UnlockOf(row, townHallLevel));
        }
    }
    std::erase(items, "");
    const int gates = Data::ZarnGateCells(townHallLevel);
    const int nextGates = Data::ZarnGateCells(nextTownHallLevel);
    if (gates != nextGates) {
        items.push_back(fmt::format("Ô cổng {}→{}", gates, nextGates));
    }
    return items;
}

std::string UpgradeSummary::UnlockLine(std::vector<std::string> unlocks) {
    constexpr int kNamed = 3;
    const int count = Count(unlocks);
    if (count == 0) {
        return "";
    }
    unlocks.resize(std::min(count, kNamed));
    return fmt::format("<b>Mở khoá {} mục:</b> {}{}", count, Strings::Join(unlocks, ", "),
                       count > kNamed ? "…" : "");
}

}  // namespace Orvessa::Keepwright
