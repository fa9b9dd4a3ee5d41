/*
 * Turns a next level's costs and the obstacles to it into what the panel shows. Apply writes each
 * cost through Row, which also sets the caption above it, then shows or hides the notice and
 * enables the button. It keeps no state of its own: the widgets belong to the panel and may be
 * written again at any refill, so colours, captions and visibility are set anew each time. TimeVi
 * and KnbIcons are helpers that can be used alone.
 */
#include "base/upgrade/upgrade_clarity.hpp"

#include "base/upgrade/ui_building_upgrade.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "services/language/i18n.hpp"
#include "session/player.hpp"
#include "ui/kit.hpp"
#include "ui/theme/theme.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color RED{1.0f, 0.45f, 0.38f, 1.0f};
constexpr Color OK{0.97f, 0.95f, 0.90f, 1.0f};
constexpr Color DIM{0.75f, 0.72f, 0.66f, 1.0f};
constexpr Color kCaption{0.98f, 0.86f, 0.55f, 1.0f};

/// Writes a line just above the box of a value.
void Caption(Handle<Label> value, std::string_view text, Color color = kCaption) {
    const Handle<Node> box = value->GetNode()->Parent();
    // Looked up by name, so a refill reuses the caption made the first time instead of stacking
    // another on it.
    Handle<Label> caption = box->Find<Label>("~ZarnLbl");
    if (!caption) {
        caption = Kit::Text(box, "~ZarnLbl", "", 20, color, TextAlign::BottomLeft,
                            Fractions({0, 1}, {1, 1}));
        // A strip 26 high that starts at the box's top edge; it fits into the 32 left between two
        // costs.
        caption->GetRect()->SetOffsets({14, 0}, {-14, 26});
        caption->SetWrap(false);
    }
    caption->SetText(text);
    // Set again even on a new caption, as a reused one may still be red from an earlier shortage.
    caption->color = color;
}

struct Cost {
    std::string name;
    int need = 0;
    int have = 0;
    bool hideIfFree = false;
};

void Row(Handle<Label> text, const Cost& cost) {
    if (cost.hideIfFree) {
        // Set both ways, so a row hidden for one building returns for the next that needs it.
        text->GetNode()->Parent()->SetActive(cost.need > 0);
    }
    // Widened before subtracting, so a large need less a negative holding cannot overflow. A need
    // of 500 with 300 held leaves 200 missing; with 700 held the result is -200, which counts as
    // none.
    const std::int64_t missing = cost.need > 0 ? std::int64_t{cost.need} - cost.have : 0;
    if (cost.need > 0) {
        text->SetText(WrittenNumber(cost.need) + "  <size=75%>(có " + WrittenNumber(cost.have) +
                      ")</size>");
        text->color = missing > 0 ? RED : OK;
    } else {
        text->SetText("Không cần");
        text->color = DIM;
    }
    if (missing > 0) {
        Caption(text, cost.name + " · THIẾU " + WrittenNumber(missing), RED);
    } else {
        Caption(text, cost.name);
    }
}

void ShowCosts(const Data::ServerBuilding& next, const UpgradeWidgets& panel) {
    const Player& player = *Player::instanse;
    // Gold and food stay visible at a cost of 0 and read "Không cần"; the two rows with hideIfFree
    // vanish instead.
    Row(panel.reqGold, {"Vàng", next.requiredGold, player.gold});
    Row(panel.reqElixir, {"Lương thực", next.requiredElixir, player.elixir});
    Row(panel.reqDark, {.name = "Bạc",
                        .need = next.requiredDarkElixir,
                        .have = player.darkElixir,
                        .hideIfFree = true});
    Row(panel.reqGems, {.name = "Kim Nguyên Bảo",
                        .need = next.requiredGems,
                        .have = player.data.gems,
                        .hideIfFree = true});
    panel.reqTime->SetText(ZARN_UpgradeClarity::TimeVi(next.buildTime));
    panel.reqTime->color = OK;
    Caption(panel.reqTime, "Thời gian");
}

std::string TwoUnits(int large, std::string_view largeUnit, int small, std::string_view smallUnit) {
    const std::string first = fmt::format("{} {}", large, largeUnit);
    // Drops a zero remainder: 3 hours and 0 minutes read "3 giờ".
    return small < 1 ? first : fmt::format("{} {} {}", first, small, smallUnit);
}

}  // namespace

void ZARN_UpgradeClarity::Apply(const Data::ServerBuilding& next,
                                const std::vector<Obstacle>& obstacles,
                                const UpgradeWidgets& panel) {
    ShowCosts(next, panel);
    const std::string notice = NoticeOf(obstacles, next);
    panel._townHallRequiredPanel->SetActive(!notice.empty());
    ZARN_Theme::SetLabel(panel._townHallRequiredText, notice);
    // Follows the obstacles themselves, not the notice, so an obstacle without words would still
    // block the button.
    panel._upgradeButton->interactable = obstacles.empty();
}

std::string ZARN_UpgradeClarity::TimeVi(int seconds) {
    constexpr int kMinute = 60;
    constexpr int kHour = 60 * kMinute;
    constexpr int kDay = 24 * kHour;
    if (seconds >= kDay) {
        // Evaluated from left to right: 100000 % 86400 = 13600, and 13600 / 3600 = 3, giving "1
        // ngày 3 giờ".
        return TwoUnits(seconds / kDay, "ngày", seconds % kDay / kHour, "giờ");
    }
    if (seconds >= kHour) {
        return TwoUnits(seconds / kHour, "giờ", seconds % kHour / kMinute, "phút");
    }
    if (seconds >= kMinute) {
        // Seconds are told below five minutes: 299 reads "4 phút 59 giây", but 330 just "5 phút".
        const bool countsSeconds = seconds < 5 * kMinute;
        return TwoUnits(seconds / kMinute, "phút", countsSeconds ? seconds % kMinute : 0, "giây");
    }
    return seconds < 1 ? "Xong ngay" : fmt::format("{} giây", seconds);
}

void ZARN_UpgradeClarity::KnbIcons(Handle<Node> root) {
    const Ref<Sprite> ingot = ZARN_Art::U("ui2_ic_knb");
    if (!root || !ingot) {
        return;
    }
    for (const Handle<Image>& image : root->GetAllInTree<Image>(Inactive::Include)) {
        if (image->sprite && Strings::ContainsAny(Unicode::ToLower(image->sprite->Name()),
                                                  {"gem", "diamond", "crystal"})) {
            // Logged before the swap, while the image still has its old sprite to name.
            Log::Info("[KNB_ICON] doi {} -> knb ({})", image->sprite->Name(),
                      image->GetNode()->Name());
            image->sprite = ingot;
            image->keepAspect = true;
        }
    }
}

}  // namespace Orvessa::Keepwright
