/*
 * Opens the ranking and then the battle reports, logging the text, colour, size and font of their
 * name labels and photographing each screen. The ranking is closed before the reports open, so the
 * pictures do not overlap.
 */
#include "autopilot/scenarios/audits/phases.hpp"
#include "battle/reports/ui_battle_reports.hpp"
#include "core/contains_any.hpp"
#include "core/unicode.hpp"
#include "screens/ranking/ui_players_ranking.hpp"

namespace Orvessa::Keepwright {
namespace {

std::string ColorText(Color color) {
    return fmt::format("RGBA({:.3f}, {:.3f}, {:.3f}, {:.3f})", color.r, color.g, color.b, color.a);
}

void LogName(Autopilot& run, std::string_view tag, const Label& label) {
    run.L("{} | {} | active {} | chu '{}' | mau {} | co {} | phong {}", tag,
          label.GetNode()->Name(), Format::Bool(label.GetNode()->ActiveInHierarchy()), label.Text(),
          ColorText(label.color), Format::Number(label.FontSize()),
          label.GetFont() ? label.GetFont()->Name() : "null");
}

/// Logs the first labels below the node that hold a name.
void DumpNames(Autopilot& run, Handle<Node> root, std::string_view tag) {
    // Limits the log to 13 labels for each screen. Labels that do not match do not count towards
    // it.
    constexpr int kMost = 13;
    int names = 0;
    for (const Handle<Label>& label : root->GetAllInTree<Label>(Inactive::Include)) {
        // Lowercasing the node name lets "PlayerName" and "name_text" both match. Inactive labels
        // are searched too, which is why LogName prints the active state.
        if (names < kMost &&
            Strings::Contains(Unicode::ToLower(label->GetNode()->Name()), "name")) {
            LogName(run, tag, *label);
            ++names;
        }
    }
    // Makes a screen without name labels visible in the log.
    if (names == 0) {
        run.L("{} | khong co o ten nao", tag);
    }
}

}  // namespace

Steps RunRankShots(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Seconds(3);
    UI_PlayersRanking::instanse->Open();
    co_await Seconds(3);
    DumpNames(run, UI_PlayersRanking::instanse->GetNode(), "XEP HANG");
    co_await run.Shot("RK_01_RANKING");
    UI_PlayersRanking::instanse->Close();
    co_await Seconds(1);

    UI_BattleReports::instanse->Open();
    co_await Seconds(3);
    DumpNames(run, UI_BattleReports::instanse->GetNode(), "CHIEN BAO");
    co_await run.Shot("RK_02_REPORTS");
}

}  // namespace Orvessa::Keepwright
