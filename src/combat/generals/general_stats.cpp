/*
 * Draws the block of figures for the unit kind behind a general. AddGeneralStats first looks for a
 * unit of that kind in the player's data and, without one, falls back to the server's definitions.
 * Either source is turned into four StatRow values, which Stat then draws down the stage, each as
 * label, bar and number.
 */
#include "combat/generals/general_stage.hpp"
#include "core/lookup.hpp"
#include "core/unicode.hpp"
#include "services/translation/template_texts.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

struct StatRow {
    std::string_view label;
    // The value that fills the bar; a row without a value shows a dash, whereas 0 is printed as 0
    // over an empty bar.
    float max = 1;
    std::optional<float> value;
};

const Data::Unit* FindUnit(Data::UnitID id) {
    if (!Player::instanse) {
        return nullptr;
    }
    const std::vector<Data::Unit>& units = Player::instanse->data.units;
    // Units at 0 health do not count, so a kind whose units are all down is treated as not owned.
    return FindWhere(units,
                     [id](const Data::Unit& unit) { return unit.id == id && unit.health > 0; });
}

/// The lowest level that the server knows.
const Data::ServerUnit* FindServerUnit(Data::UnitID id) {
    const Data::ServerUnit* lowest = nullptr;
    if (Player::instanse) {
        for (const Data::ServerUnit& unit : Player::instanse->initializationData.serverUnits) {
            // Strictly lower wins, so of two entries of one level the first stays.
            if (unit.id == id && (!lowest || unit.level < lowest->level)) {
                lowest = &unit;
            }
        }
    }
    return lowest;
}

std::string UnitLabel(Data::UnitID id) {
    std::string name(Data::ToString(id));
    // Needs at least one character, since front() of an empty string is undefined.
    name.front() = static_cast<char>(std::toupper(name.front()));
    return Unicode::ToUpper(ZARN_VI::Or(name));
}

std::vector<StatRow> RowsOf(const Data::Unit& unit) {
    // Speed and range are shown tenfold: a moveSpeed of 2.5 becomes 25 of 40.
    return {{"SINH LỰC", 900, unit.health},
            {"SÁT THƯƠNG", 120, unit.damage},
            {"TỐC ĐỘ", 40, unit.moveSpeed * 10},
            {"TẦM ĐÁNH", 60, unit.attackRange * 10}};
}

std::vector<StatRow> RowsOf(const Data::ServerUnit* unit) {
    const auto known = [unit](int Data::ServerUnit::* field) {
        // Without a unit each of the four rows comes out empty, so the block keeps its height.
        return unit ? std::optional<float>(static_cast<float>(unit->*field)) : std::nullopt;
    };
    return {{"SINH LỰC", 900, known(&Data::ServerUnit::health)},
            {"CHỖ CHỨA", 25, known(&Data::ServerUnit::housing)},
            {"HUẤN LUYỆN", 300, known(&Data::ServerUnit::trainTime)},
            {"PHÍ LƯƠNG", 3000, known(&Data::ServerUnit::requiredElixir)}};
}

void Stat(Handle<Node> stage, float x, float y, const StatRow& row, Color accent) {
    constexpr float kFull = 460;
    const std::string name(row.label);
    Kit::Txt(stage, "SL_" + name, row.label, 20, {0.7f, 0.64f, 0.56f}, TextAlign::Left,
             {x, y, x + 190, y + 34}, Kit::kBold);
    Kit::Box(stage, "ST_" + name, "zarn_bartrack", {x + 196, y + 6, x + 660, y + 34});
    // 450 health of 900 gives 0.5, a fill 230 wide; 1200 is capped at 1, so the bar stays inside
    // its track while the number still says 1200.
    const float share = std::min(row.value.value_or(0) / row.max, 1.0f);
    if (share > 0) {
        Kit::Box(stage, "SF_" + name, "zarn_barfill_gold",
                 {x + 198, y + 8, x + 198 + kFull * share, y + 32},
                 {0.72f + 0.4f * accent.r, 0.56f + 0.4f * accent.g, 0.3f + 0.4f * accent.b});
    }
    Kit::Txt(stage, "SV_" + name, row.value ? std::to_string(ToInt(*row.value)) : "—", 20,
             {0.92f, 0.86f, 0.74f}, TextAlign::Left, {x + 676, y, x + 800, y + 34}, Kit::kBold);
}

}  // namespace

void AddGeneralStats(Handle<Node> stage, const ZARN_GeneralDef& general) {
    constexpr float kLeft = 1100;
    constexpr float kTop = 424;
    constexpr float kRow = 56;
    Kit::Txt(stage, "StatHdr", "CHỈ SỐ MÔ PHỎNG  —  " + UnitLabel(general.unit), 19,
             {0.6f, 0.54f, 0.46f}, TextAlign::Left, {kLeft, 392, 1870, 418}, Kit::kBold);

    const Data::Unit* own = FindUnit(general.unit);
    const Data::ServerUnit* known = own ? nullptr : FindServerUnit(general.unit);
    float y = kTop;
    for (const StatRow& row : own ? RowsOf(*own) : RowsOf(known)) {
        Stat(stage, kLeft, y, row, general.color);
        y += kRow;
    }
    if (!own) {
        Kit::Txt(stage, "NoUnit",
                 known ? "Định nghĩa cấp 1 từ máy chủ — số liệu chiến đấu hiện sau khi chiêu mộ."
                       : "Máy chủ chưa gửi định nghĩa cho loại quân này.",
                 18, {0.6f, 0.5f, 0.42f}, TextAlign::Left, {kLeft, 646, 1870, 674});
    }
}

}  // namespace Orvessa::Keepwright
