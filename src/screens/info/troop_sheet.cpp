// The text of a troop's sheet.
#include <cmath>

#include "core/format.hpp"
#include "core/lookup.hpp"
#include "data/troop_tables.hpp"
#include "screens/army/army_rows.hpp"
#include "screens/army/troop_lab.hpp"
#include "screens/info/troop_lore.hpp"
#include "screens/info/ui_info.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::UnitID;
using Figures = Data::ZarnSiegeDef;

constexpr float kDamageGrowth = 1.085f;  ///< a level
// Lower bound of the divisor in `AttackLine`: an attack interval of 0 then gives a finite rate, so
// 8 damage would read as 80 a second.
constexpr float kShortestAttack = 0.1f;

/// The two first troops have no definition.
Figures FirstLevelFigures(UnitID id) {
    // The definition is returned as a copy, so `CombatBlock` can raise health and damage for a
    // level without touching the shared table.
    if (const Figures* definition = Data::ZarnTroopDef(id)) {
        return *definition;
    }
    // Only `barbarian` is tested, so any other id without a definition takes the second set of
    // figures. Fields not set below keep the defaults of `ZarnSiegeDef`.
    const bool melee = id == UnitID::barbarian;
    Figures figures;
    figures.id = id;
    figures.damage = melee ? 8.1f : 8.5f;
    figures.health = melee ? 75 : 40;
    // `AttackLine` reads a range of 0 as close combat and prints a word in place of a distance.
    figures.attackRange = melee ? 0 : 3.5f;
    figures.attackSpeed = 1;
    figures.moveSpeed = 2;
    figures.housing = 1;
    figures.priorityMultiplier = 1;
    return figures;
}

std::string Tenths(float value) {
    return Format::Number(value, "0.#");
}

// A priority outside the table, the empty one included, falls through to "every building". The
// words are string literals, so the returned pointer stays valid after the call.
const char* PriorityWord(std::string_view priority) {
    constexpr std::pair<std::string_view, const char*> kWords[] = {
        {"defenses", "công trình phòng thủ"},
        {"resources", "kho tài nguyên"},
        {"walls", "tường / cổng"}};
    for (const auto& [key, word] : kWords) {
        if (key == priority) {
            return word;
        }
    }
    return "mọi công trình";
}

const char* SpeedWord(float speed) {
    constexpr std::pair<float, const char*> kWords[] = {
        {3.0f, "rất nhanh"}, {2.2f, "nhanh"}, {1.7f, "vừa"}};
    // The first threshold that the speed reaches wins, so the rows must run from fastest to
    // slowest. A speed of 2 fails 3.0 and 2.2, then meets 1.7 and reads "vừa"; anything under 1.7
    // leaves the loop.
    for (const auto& [least, word] : kWords) {
        if (speed >= least) {
            return word;
        }
    }
    return "chậm";
}

// `attackSpeed` is the number of seconds between two blows, not a rate, so a larger value means a
// slower troop and damage is divided by it: 9 damage every 1.5 seconds gives 6 a second. For `ysu`
// the same figure is worded as healing.
std::string AttackLine(const Figures& figures) {
    std::string line =
        fmt::format("{} <b>{}</b> mỗi {} giây ({}/giây)  ·  Tầm {}",
                    figures.id == UnitID::ysu ? "Hồi máu" : "Công", Tenths(figures.damage),
                    Tenths(figures.attackSpeed),
                    Tenths(figures.damage / std::max(figures.attackSpeed, kShortestAttack)),
                    figures.attackRange > 0 ? Tenths(figures.attackRange) + " ô" : "cận chiến");
    if (figures.splashRange > 0) {
        line += fmt::format("  ·  Nổ lan {} ô", Tenths(figures.splashRange));
    }
    return line;
}

std::string DefenceLine(const Figures& figures) {
    return fmt::format("Thủ (máu) <b>{}</b>  ·  Tốc độ {}  ·  Sức chứa <b>{}</b> chỗ",
                       figures.health, SpeedWord(figures.moveSpeed), figures.housing);
}

std::string PriorityLine(const Figures& figures) {
    std::string line = fmt::format("Ưu tiên: {}", PriorityWord(figures.targetPriority));
    // A multiplier of exactly 1 is no bonus and prints nothing, which is why `FirstLevelFigures`
    // sets 1 for its troops.
    if (figures.priorityMultiplier > 1) {
        line += fmt::format(" (×{} sát thương)", Tenths(figures.priorityMultiplier));
    }
    // Troops that take their figures from `FirstLevelFigures` itself have no town hall level set
    // there, so the unlock note is printed only when a definition exists.
    if (Data::ZarnTroopDef(figures.id)) {
        line +=
            fmt::format("  ·  <color=#6B5B45>Mở: Nhà Chính {}</color>", figures.townHallRequired);
    }
    return line;
}

std::string CombatBlock(UnitID id) {
    Figures figures = FirstLevelFigures(id);
    std::string levelText;
    const int level = ZARN_TroopLab::Level(id);
    // The first level needs no row, since the figures already describe it. If a higher level has
    // no row, the block also stays at first-level figures and leaves the level mark out, so the
    // mark and the numbers agree.
    if (const Data::ServerUnit* row = level > 1 ? RowAt(id, level) : nullptr) {
        figures.health = row->health;
        // Health comes straight from the level's row, but damage is compounded from the first
        // level. At level 3 the barbarian's 8.1 becomes 8.1 × 1.085² ≈ 9.5; the exponent is one
        // less than the level because level 1 has had no growth.
        figures.damage *= std::pow(kDamageGrowth, static_cast<float>(level - 1));
        levelText = fmt::format("  <color=#B8860B>(Cấp {})</color>", level);
    }
    return fmt::format("<color=#8A2A10><b>CÔNG / THỦ</b></color>{}\n{}\n{}\n{}", levelText,
                       AttackLine(figures), DefenceLine(figures), PriorityLine(figures));
}

}  // namespace

// An empty result tells `OpenUnitInfo` to keep the description that `Describe` has already set.
std::optional<std::string> UI_Info::ZarnUnitInfoVI(UnitID id) {
    const TroopLore* lore = FindById(ZARN_TROOP_LORE, id);
    if (!lore) {
        return std::nullopt;
    }
    // The lore goes in as arguments, never as part of the format string, so a brace in a text
    // would be printed and not read as a placeholder. The arguments must follow the order of the
    // headings.
    return fmt::format(
        "<color=#8A2A10><b>LỊCH SỬ</b></color>\n{}\n\n{}\n\n"
        "<color=#B8860B><b>ĐẶC TÍNH</b></color>  {}\n"
        "<color=#2E6B1F><b>ƯU ĐIỂM</b></color>  {}\n"
        "<color=#A3271B><b>NHƯỢC ĐIỂM</b></color>  {}\n"
        "<color=#1E4F8A><b>PHỐI HỢP</b></color>  {}",
        lore->history, CombatBlock(id), lore->trait, lore->strengths, lore->weaknesses,
        lore->combination);
}

}  // namespace Orvessa::Keepwright
