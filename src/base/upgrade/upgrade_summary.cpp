/*
 * Writes the summary of an upgrade as lines of marked-up text. Of builds the title line with the
 * gains that ChangesTo gathers, then adds the build time, a town hall's unlocks and the unmet
 * needs, and drops the lines that came out empty. The helpers follow one convention: an empty
 * string means nothing to say, so callers can join results without checking them. Change and Gain
 * put the separator in front of their text, and the pieces are simply appended to the title.
 */
#include "base/upgrade/upgrade_summary.hpp"

#include <algorithm>

#include "base/hooks.hpp"
#include "base/upgrade/obstacles.hpp"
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

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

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

/// Empty when the two are equal.
std::string Change(std::string_view words, const std::string& now, const std::string& next) {
    // Compares the written forms, so values that differ only beyond the shown precision produce no
    // line.
    return now == next ? "" : fmt::format("   ·   {} {} → {}", words, now, next);
}

std::string Gain(std::string_view words) {
    return fmt::format("   ·   <color=#F2C46C>{}</color>", words);
}

std::string DamagePerSecond(const Data::ServerBuilding& row) {
    // Speed divides the damage, as the time between blows: 30 damage at 1.5 gives 20. At 0 or less
    // the damage is written as it is, which avoids the division.
    return WrittenNumber(
        Format::Number(row.speed > 0 ? row.damage / row.speed : row.damage, "0.#"));
}

/// The kinds for which a barracks of some level is enough, and the one before is not. Most have to
/// be learned before they can be trained.
std::string TroopsOpenedAt(int barracksLevel) {
    std::vector<std::string> ready;
    std::vector<std::string> learnable;
    for (const Data::ZarnTroopUnlock& troop : Data::ZARN_TROOP_UNLOCK) {
        // Equality, not "at most": troops opened by earlier levels would otherwise be announced
        // again.
        if (troop.barracks == barracksLevel) {
            // The troop table has its names in capitals, and the rest should match.
            (Data::IsStarterTroop(troop.id) ? ready : learnable)
                .push_back(Unicode::ToUpper(ZARN_VI::Or(Language::GetUnitName(troop.id))));
        }
    }
    const auto gain = [](std::string_view words, const std::vector<std::string>& names) {
        // Without names the heading is left out too.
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
        // Asked before the kind is compared, so each cap function must cope with the level of any
        // building.
        const int before = cap.capAt(building.level);
        const int after = cap.capAt(next.level);
        // A level that leaves the cap where it was is not worth a line.
        if (cap.kind == building.id && before != after) {
            gains += Gain(fmt::format("{} {} → {}", cap.words, before, after));
        }
    }
    return gains + (building.id == BuildingID::barracks ? TroopsOpenedAt(next.level) : "");
}

/// Empty when the limit allows nothing new.
std::string UnlockOf(const Data::BuildingCount& row, int townHallLevel) {
    // No limits for the present level count as none allowed, so a kind first listed at the next
    // level is reported as new.
    const Data::BuildingCount now = Data::GetBuildingLimits(townHallLevel, row.id)
                                        .value_or(Data::BuildingCount{.count = 0, .maxLevel = 0});
    // An id that is no known kind is shown as it stands.
    const std::optional<BuildingID> kind = Data::ParseEnum<BuildingID>(row.id);
    const std::string name = kind ? Progress::Name(*kind) : row.id;
    if (now.count == 0 && row.count >= 1) {
        return name + " (mở mới)";
    }
    // Only the first difference is told: if both the number and the highest level rise, the line
    // gives the number.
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

/// What the next level betters, each thing after a "   ·   ".
std::string ChangesTo(const Data::Building& building, const Data::ServerBuilding& next) {
    std::string health;
    std::string figures;
    // Without a row for the present level there is nothing to compare, and health and figures stay
    // empty.
    if (const auto* now = Player::instanse->GetServerBuilding(building.id, building.level)) {
        health = Change("Máu", WrittenNumber(now->health), WrittenNumber(next.health));
        figures = BetterFigures(building.id, *now, next);
    }
    const std::string others = OtherGainsOf(building, next);
    // These two are spared the note below that nothing, or only health, is added; a town hall's
    // gains are listed by Of in a line of their own.
    const bool saysAll = building.id == BuildingID::wall || building.id == BuildingID::townhall;
    if (figures.empty() && others.empty() && !saysAll) {
        figures = health.empty() ? "   ·   không thêm gì" : "   ·   chỉ thêm máu";
    }
    // Either level may have no tier; the look is mentioned only when both have one and they
    // differ.
    const std::optional<int> tier = UpgradeHooks::visualTier(building.id, building.level);
    const std::optional<int> nextTier = UpgradeHooks::visualTier(building.id, next.level);
    const std::string look =
        tier && nextTier && tier != nextTier
            ? Gain(fmt::format("đổi ngoại hình (bậc {} → {})", *tier, *nextTier))
            : "";
    return health + figures + look + others;
}

}  // namespace

std::string UpgradeSummary::Of(const Data::Building& building, const Data::ServerBuilding* next,
                               int townHallLevel) {
    // The bold tag is left open on purpose, and each of the two ways on closes it: after "(tối
    // đa)", or after the next level as in "cấp 3 → 4</b>".
    const std::string title =
        fmt::format("<b>{} cấp {}", Progress::Name(building.id), building.level);
    if (next == nullptr) {
        return title + " (tối đa)</b>";
    }
    std::vector<std::string> lines = {
        fmt::format("{} → {}</b>{}", title, next->level, ChangesTo(building, *next))};
    if (next->buildTime > 0) {
        lines.push_back(fmt::format("<color=#9FD7FF>Thời gian xây: {}</color>",
                                    BuildTimeText(next->buildTime)));
    }
    if (building.id == BuildingID::townhall && !TopReached(building, townHallLevel)) {
        // Compares this building's own level with the next, not the townHallLevel passed in.
        lines.push_back(UnlockLine(Unlocks(building.level, next->level)));
    }
    std::ranges::copy(NeedsOf(building, *next, townHallLevel), std::back_inserter(lines));
    // UnlockLine returns an empty text when nothing is unlocked, which would leave a blank line in
    // the box.
    std::erase(lines, "");
    return Strings::Join(lines, "\n");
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
        // 3660 seconds leave 60 after the hour, giving "1 giờ 1 phút".
        return fmt::format("{} giờ {}", seconds / kHour, rest(seconds % kHour / kMinute, "phút"));
    }
    // Seconds are dropped from one minute on: 59 reads "59 giây", 90 reads "1 phút".
    return seconds >= kMinute ? fmt::format("{} phút", seconds / kMinute)
                              : fmt::format("{} giây", seconds);
}

std::vector<std::string> UpgradeSummary::Unlocks(int townHallLevel, int nextTownHallLevel) {
    std::vector<std::string> items;
    const auto next = Data::GetTownHallLimits(nextTownHallLevel);
    const auto limits = next ? next->buildings : std::nullopt;
    // A level without limits gives an empty list, so the gate cells below are still compared.
    for (const Data::BuildingCount& row : limits.value_or(std::vector<Data::BuildingCount>())) {
        if (row.id != "townhall" && row.id != "boomb") {  // no shop sells the bomb
            items.push_back(UnlockOf(row, townHallLevel));
        }
    }
    // UnlockOf gives an empty text for a kind whose limits stay the same; left in, it would be
    // counted as an unlock.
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
    // Counted before the list is cut, so the heading tells the full number: five unlocks read "5
    // mục", with three names and "…".
    const int count = Count(unlocks);
    if (count == 0) {
        return "";
    }
    // The smaller of the two, because resizing two names to three would add an empty one. The list
    // was passed by value, so the caller's is not cut.
    unlocks.resize(std::min(count, kNamed));
    return fmt::format("<b>Mở khoá {} mục:</b> {}{}", count, Strings::Join(unlocks, ", "),
                       count > kNamed ? "…" : "");
}

}  // namespace Orvessa::Keepwright
