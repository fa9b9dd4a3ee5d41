/*
 * Shows the hero's attributes in a popup of two columns. Open takes the lines from the held state,
 * deals their groups out to the two sides, and lays out each column with rows just low enough to
 * fit. The canvas handle is the only thing kept between calls, and nothing here redraws an open
 * popup, so newer values need another Open.
 */
#include "screens/hero/gear/hero_stats_ui.hpp"

#include <algorithm>
#include <array>
#include <map>

#include "screens/hero/panel_parts.hpp"
#include "services/language/i18n.hpp"
#include "session/slice_client.hpp"
#include "stage/canvas_order.hpp"
#include "ui/palette.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;
using enum TextAlign;
using Palette::DIM;

constexpr Color VAL{1.0f, 0.85f, 0.45f, 1.0f};
constexpr Color CARD{0.07f, 0.055f, 0.05f, 0.96f};
constexpr Edges kColumns{120, 130, 1800, 1020};
constexpr float kHeadingHeight = 48;
// Short columns keep this height instead of stretching to the bottom.
constexpr float kTallestRow = 64;
constexpr float kShareAboveNote = 0.58f;

struct Column {
    std::vector<ZarnStatLine> lines;
    int groups = 0;
};

/// Groups go left and right in turn.
std::array<Column, 2> Deal(const std::vector<ZarnStatLine>& lines) {
    std::array<Column, 2> columns;
    std::map<std::string, int> sides;
    for (const ZarnStatLine& line : lines) {
        // The count is taken before the insertion, so the first group goes left (0), the second
        // right (1), the third left again. A known group keeps its side, and its lines keep their
        // order.
        const auto [side, isNew] = sides.try_emplace(line.group, Count(sides) % 2);
        columns[side->second].groups += isNew ? 1 : 0;
        columns[side->second].lines.push_back(line);
    }
    return columns;
}

// A note takes the lower part of the row: at a height of 64, name and value get the upper 37 and
// the note the rest. Without one they use the whole height.
void AddStat(Handle<Node> root, const std::string& id, const ZarnStatLine& line, const Edges& row) {
    const float bottom = line.note.empty() ? row.b : row.t + kShareAboveNote * row.Height();
    AddLine(root, "N" + id, line.name, {row.l + 6, row.t, row.l + 470, bottom},
            {.color = kPageInk});
    AddLine(root, "V" + id, WrittenNumber(line.value), {row.l + 470, row.t, row.r - 6, bottom},
            {.size = 24, .color = VAL, .align = Right, .bold = true});
    if (!line.note.empty()) {
        AddText(root, "T" + id, line.note, {row.l + 18, bottom - 2, row.r - 6, row.b},
                {.size = 16, .color = DIM, .align = TopLeft});
    }
}

void AddColumn(Handle<Node> root, const Column& column, int side) {
    const Edges area = kColumns.Column(side, 2, 60);
    // The headings are paid for first and the rows share what is left. Of 890, two groups leave
    // 794: 20 lines get 39.7 each, while 8 would get 99 and are held to 64.
    const float room = area.Height() - kHeadingHeight * static_cast<float>(column.groups);
    const float height =
        std::min(kTallestRow, room / static_cast<float>(std::max(1, Count(column.lines))));
    float y = area.t;
    for (int i = 0; i < Count(column.lines); ++i) {
        const ZarnStatLine& line = column.lines[i];
        const std::string id = fmt::format("{}_{}", side, i);
        // Deal counts a group once, so its lines must stand together in the column. Each return to
        // an earlier group would draw another heading, for which no room was set aside.
        if (i == 0 || line.group != column.lines[i - 1].group) {
            AddHeading(root, "G" + id, line.group, {area.l, y, area.r, y + 38}, 26);
            AddBox(root, "GL" + id, {area.l, y + 40, area.r, y + 42}, Kit::GOLD_D);
            y += kHeadingHeight;
        }
        AddStat(root, id, line, {area.l, y, area.r, y + height});
        y += height;
    }
}

}  // namespace

void ZARN_HeroStatsUI::Open() {
    // The handle holds one canvas, so an open popup has to go before it is overwritten.
    Close();
    cv = Kit::MakePage("~ZARN_HeroStats", CanvasOrder::kHeroStats, Close);
    Kit::Veil(cv, "Dim", kBlack.WithAlpha(0.78f));
    const Handle<Node> root = AddRect(cv, "R", Centered(kReferenceSize));
    AddCard(root, "Card", {80, 40, 1840, 1040}, CARD);
    AddBox(root, "Edge", {80, 40, 1840, 46}, Kit::GOLD_D);
    AddHeading(root, "Title", "THUỘC TÍNH NHÂN VẬT", {80, 55, 1840, 110}, 38, Center);
    AddButton(root, "Close", "ĐÓNG", {1650, 58, 1820, 108}, {.primary = false}, Close);

    const auto state = ZARN_SliceClient::state;
    // The popup opens even with nothing to show; its close button is already in place by now.
    if (!state || state->heroStats.empty()) {
        AddText(root, "Empty", "Chưa có dữ liệu — chọn môn phái hoặc mở lại bảng.",
                {80, 480, 1840, 540}, {.size = 26, .color = DIM, .align = Center});
        return;
    }
    int side = 0;
    for (const Column& column : Deal(state->heroStats)) {
        AddColumn(root, column, side++);
    }
}

void ZARN_HeroStatsUI::Close() {
    Dismiss(cv);
}

}  // namespace Orvessa::Keepwright
