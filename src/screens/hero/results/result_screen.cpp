/*
 * Fills the end panel of a raid with its outcome, the loot, a possible rise in level and a summary
 * line, then logs the main figures. `NoteLevel` has to run before the rewards reach the client's
 * state, because `RiseLine` compares the level noted then with the one held when `Apply` runs.
 * Labels that the panel lacks are skipped, so panels of different make can be filled.
 */
#include "screens/hero/results/result_screen.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "services/translation/i18n.hpp"
#include "session/slice_client.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kWonInk{0.97f, 0.9f, 0.74f, 1.0f};
constexpr Color kLostInk{0.9f, 0.66f, 0.58f, 1.0f};
constexpr Color kLostTitleInk{0.86f, 0.55f, 0.46f, 1.0f};
constexpr Vec2 kSummarySize{840, 56};

// With wrapping off and overflow on, a long text runs past its rectangle instead of breaking or
// being cut.
void Set(Handle<Label> label, std::string_view text) {
    if (label) {
        label->SetText(text);
        label->SetWrap(false);
        label->SetOverflow(TextOverflow::Overflow);
    }
}

void Show(Handle<Node> root, std::initializer_list<const char*> children, bool on) {
    for (const char* name : children) {
        if (const Handle<Node> child = root->Find(name)) {
            child->SetActive(on);
        }
    }
}

void PlaceUnder(LayoutRect& line, const LayoutRect& title) {
    line.SetAnchors(title.AnchorMin(), title.AnchorMax());
    line.SetPivot(title.Pivot());
    line.SetSize({std::max(title.Width(), kSummarySize.x), kSummarySize.y});
    // Moves down by half the title's height and 34 more. Under a title 100 high with its pivot in
    // the middle that is 84, so the line, 56 high, begins 6 below the title.
    line.SetAnchoredPosition(title.AnchoredPosition() - Vec2(0, title.Height() / 2 + 34));
}

}  // namespace

void ZARN_ResultScreen::NoteLevel() {
    const auto& state = ZARN_SliceClient::state;
    // 0 means that no level was known, and `RiseLine` then stays silent. A hero that first appears
    // during the battle is thus not reported as risen.
    levelBefore = state && state->sectChosen ? state->heroLevel : 0;
}

std::string ZARN_ResultScreen::RiseLine() {
    const auto& state = ZARN_SliceClient::state;
    const bool hasRisen = state && levelBefore > 0 && state->heroLevel > levelBefore;
    return hasRisen ? fmt::format("NHÂN VẬT LÊN CẤP {}!", state->heroLevel) : "";
}

std::string ZARN_ResultScreen::Signed(int value) {
    if (value < 0) {
        // Widened before the sign is turned, since the lowest `int` has no positive counterpart in
        // that type. The sign is a true minus, not a hyphen, so −12 does not match a search for
        // "-12".
        return fmt::format("−{}", -std::int64_t{value});
    }
    return value == 0 ? "0" : fmt::format("+{}", value);
}

void ZARN_ResultScreen::Apply(const Stage::RaidResult& result) {
    const Handle<Node> panel = result.endPanel;
    // Without a panel nothing at all happens, and the log line is left out too.
    if (!panel) {
        return;
    }
    if (result.title) {
        result.title->SetText(result.victory ? "THẮNG TRẬN" : "THUA TRẬN");
        result.title->color = result.victory ? kWonInk : kLostTitleInk;
    }
    Set(result.gold, fmt::format("Vàng: {}", result.lootGold));
    Set(result.elixir, fmt::format("Lương: {}", result.lootElixir));
    Set(result.dark, fmt::format("Hắc Lương: {}", result.lootDark));
    Show(panel, {"dark", "DarkIcon"}, result.lootDark > 0);
    Set(result.trophies, "Uy Danh " + Signed(result.trophyDelta));
    // Trophies show only for a battle that is not a quest and brings no guild merit.
    Show(panel, {"Trophies", "Trophiescon"},
         result.type != Data::BattleType::quest && result.guildMerit.empty());
    Set(panel->Find<Label>("YouGit"), "Chiến lợi phẩm:");
    // An empty text is set as well, which clears the line of an earlier battle on a panel that is
    // used again.
    Set(panel->Find<Label>("HeroRise"), RiseLine());
    ShowSummary(result);
    // The usage events are taken from this line.
    Log::Info(
        "[ZARN_RESULT] {} | sao {} | pha huy {}% | Vang {} Luong {} HacLuong {} | cup {} | loai {}",
        result.victory ? "THANG" : "THUA", result.stars, result.percentage, result.lootGold,
        result.lootElixir, result.lootDark, Signed(result.trophyDelta),
        static_cast<int>(result.type));
}

void ZARN_ResultScreen::ShowSummary(const Stage::RaidResult& result) {
    // The line is made once for each panel and then only rewritten; another end panel gets a new
    // one. It is placed under the title just at its making, and without a title it keeps the spot
    // near the middle.
    if (!summary || summary->GetNode()->Parent() != result.endPanel) {
        summary = Kit::Text(result.endPanel, "~ZARN_ResultSummary", "", 34, kWonInk,
                            TextAlign::Center, Centered({kSummarySize.x, 60}, {0, -10}));
        summary->SetOutline(0.25f);  // it may stand on the seal
        if (result.title) {
            PlaceUnder(*summary->GetRect(), *result.title->GetRect());
        }
    }
    summary->SetText(fmt::format("{}/3 {}   ·   Phá huỷ {}%", result.stars, ZARN_I18N::T("sao"),
                                 result.percentage));
    summary->color = result.victory ? kWonInk : kLostInk;
    summary->GetNode()->SetActive(true);
}

}  // namespace Orvessa::Keepwright
