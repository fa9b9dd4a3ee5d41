/*
 * Words the glory list as a one-line rank, a rich-text board and a log line. All three rely on
 * bfGlory being sorted best first, since a hero's rank is simply his position in it.
 */
#include "realtime/battlefield/glory.hpp"

#include <algorithm>
#include <ranges>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "realtime/battlefield/names.hpp"
#include "services/translation/i18n.hpp"

namespace Orvessa::Keepwright {

std::string BfGlory::RankLine(int ownEnt) const {
    const auto own = std::ranges::find(bfGlory, ownEnt, &BfGloryRow::ent);
    if (own == bfGlory.end()) {
        return "";
    }
    // A streak is mentioned from 2 on; below that the part is empty and the line ends after the
    // rank.
    const std::string streak = own->streak >= 2 ? fmt::format(" · chuỗi {}", own->streak) : "";
    return fmt::format("{} · {} điểm · hạng {}/{}{}", BfTitle(own->title), own->points,
                       own - bfGlory.begin() + 1, bfGlory.size(), streak);
}

std::string BfGlory::Board(int ownEnt, const Find& find) const {
    constexpr int kBest = 5;
    std::string board = fmt::format("<color=#FFD980>{}</color>\n", ZARN_I18N::T("BẢNG CHIẾN CÔNG"));
    for (int rank = 0; rank < Count(bfGlory); ++rank) {
        const BfGloryRow& row = bfGlory[rank];
        const bool isOwn = row.ent == ownEnt;
        // The loop goes on past the fifth row instead of stopping, to find the own one. An own
        // rank of 8 gives six rows, the last numbered 8.
        if (rank >= kBest && !isOwn) {
            continue;
        }
        const std::string line =
            fmt::format("{}. {}  {}  {} {}  {}/{}/{}", rank + 1, ZARN_I18N::T(BfTitle(row.title)),
                        BfGloryName(find(row.ent)), row.points, ZARN_I18N::T("điểm"), row.kills,
                        row.deaths, row.assists);
        board += isOwn ? fmt::format("<color=#FFE680>{}</color>\n", line) : line + "\n";
    }
    return board;
}

std::string BfGlory::Describe(int ownEnt, const Find& find) const {
    std::string rows;
    // A shorter list is fine, as take stops at its end.
    for (const BfGloryRow& row : bfGlory | std::views::take(4)) {
        rows += fmt::format(" {} {}d {}/{}/{} chuoi {}{}", BfGloryName(find(row.ent)), row.points,
                            row.kills, row.deaths, row.assists, row.streak,
                            row.ent == ownEnt ? " (TOI)" : "");
    }
    return rows;
}

}  // namespace Orvessa::Keepwright
