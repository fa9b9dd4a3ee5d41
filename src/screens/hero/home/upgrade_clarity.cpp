/*
 * Rewrites the building upgrade panel after it has been filled: costs with what the player has and
 * lacks, the reason an upgrade is refused, and the place of the preview text. Apply leads the way
 * through ShowCosts and ShowObstacle, both skipped without a next level, and then
 * PlacePreviewUnderTitle. TimeVi and RequiredTownHall are plain calculations that those steps use.
 * KnbIcons stands apart and swaps pictures in whatever tree it is given.
 */
#include "screens/hero/home/upgrade_clarity.hpp"

#include <algorithm>

#include "base/upgrade/progression.hpp"
#include "base/upgrade/ui_building_upgrade.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/building_limits.hpp"
#include "services/language/i18n.hpp"
#include "session/player.hpp"
#include "ui/kit.hpp"
#include "ui/theme/theme.hpp"

namespace Orvessa::Keepwright {
namespace {

using Clarity = ZARN_UpgradeClarity;

constexpr Color RED{1.0f, 0.45f, 0.38f, 1.0f};
constexpr Color OK{0.97f, 0.95f, 0.90f, 1.0f};
constexpr Color DIM{0.75f, 0.72f, 0.66f, 1.0f};
constexpr Color kCaption{0.98f, 0.86f, 0.55f, 1.0f};
// RequiredTownHall tries no hall above this one, so a building that needs a higher hall would come
// out as 0, the same as no requirement.
constexpr int kHighestTownHall = 8;

/// The panel's own refusals, by words in them, and what is said instead.
const struct {
    // The entries are tried in order and the first with a matching word wins, so a text that
    // mentions both the town hall and a worker gets the town hall's answer.
    std::vector<std::string_view> words;
    std::string_view plain;
} kRefusals[] = {
    {{"Town Hall", "Required", "Toà thị chính"}, "Cần nâng cấp Nhà Chính trước"},
    {{"enough resources", "không đủ tài nguyên", "Không đủ tài nguyên"},
     "Chưa đủ tài nguyên — xem dòng đỏ bên phải"},
    {{"worker", "thợ"}, "Tất cả thợ đang bận — chờ xây xong hoặc xây thêm Nhà Thợ"},
};

// Must match the end of the worker refusal above letter for letter, since ShowObstacle cuts it out
// by a text replacement.
constexpr std::string_view kOrBuildHut = " hoặc xây thêm Nhà Thợ";

/// Writes a line just above the box of a value.
void Caption(Handle<Label> value, std::string_view text, Color color = kCaption) {
    const Handle<Node> box = value->GetNode()->Parent();
    // The caption is looked up by name first, so filling the panel again reuses it and doesn't
    // stack a second one on top.
    Handle<Label> caption = box->Find<Label>("~ZarnLbl");
    if (!caption) {
        caption = Kit::Text(box, "~ZarnLbl", "", 20, color, TextAlign::BottomLeft,
                            Fractions({0, 1}, {1, 1}));
        // The anchors span the top edge of the box, so these offsets make a strip 26 high that
        // starts at that edge and is inset by 14 on both sides.
        caption->GetRect()->SetOffsets({14, 0}, {-14, 26});
        caption->SetWrap(false);
    }
    caption->SetText(text);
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
        // Sets the box both ways: the panel may be filled for another building later, and a box
        // hidden for a free cost has to come back.
        text->GetNode()->Parent()->SetActive(cost.need > 0);
    }
    // The subtraction is done in 64 bits so it can't overflow an int. A need of 1200 with 900 at
    // hand gives 300 missing; with 1500 at hand it gives -300, which counts as nothing missing.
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
    panel.reqTime->SetText(Clarity::TimeVi(next.buildTime));
    panel.reqTime->color = OK;
    Caption(panel.reqTime, "Thời gian");
}

void ShowObstacle(const Data::Building& building, int townHallLevel, const UpgradeWidgets& panel) {
    const Handle<Label> text = panel._townHallRequiredText;
    // For the town hall itself, and where no hall qualifies, this is 0. The comparison then fails
    // for a normal hall level, and the panel's own refusal is handled below.
    const int need = Clarity::RequiredTownHall(building.id, building.level + 1);
    if (townHallLevel < need) {
        panel._townHallRequiredPanel->SetActive(true);
        panel._upgradeButton->interactable = false;
        ZARN_Theme::SetLabel(
            text,
            fmt::format("Cần Nhà Chính cấp {} để nâng {} lên cấp {} (Nhà Chính hiện cấp {})", need,
                        Progress::Name(building.id), building.level + 1, townHallLevel));
        return;
    }
    // A hidden refusal panel means there is no text to reword.
    if (!panel._townHallRequiredPanel->ActiveSelf()) {
        return;
    }
    // In English the label may already show its translation.
    const std::string shown = ZARN_I18N::Original(text, text->Text()).value_or(text->Text());
    for (const auto& refusal : kRefusals) {
        if (Strings::ContainsAny(shown, refusal.words)) {
            // The advice to build another hut is dropped when no more huts are allowed. The
            // replacement runs for whichever refusal matched, but changes just the one that
            // contains the phrase.
            const bool mayBuildHut = Progress::AllowsMore(Data::BuildingID::buildershut);
            ZARN_Theme::SetLabel(text, mayBuildHut
                                           ? std::string(refusal.plain)
                                           : Strings::Replace(refusal.plain, kOrBuildHut, ""));
            return;
        }
    }
}

void PlacePreviewUnderTitle(Handle<Label> title) {
    constexpr float kGap = 14;
    const Handle<Label> preview = UpgradePreview::previewText;
    if (!preview) {
        return;
    }
    const std::string written =
        ZARN_I18N::Original(preview, preview->Text()).value_or(preview->Text());
    // Puts each part after the first on a line of its own: "A   ·   B" becomes "A", then "• B".
    // The first part gets no bullet.
    preview->SetText(Strings::Replace(written, "   ·   ", "\n• "));
    const Handle<LayoutRect> box = preview->GetRect()->ParentRect();
    if (const Handle<LayoutRect> area = box->ParentRect()) {
        // Measures from the top of the surrounding area down to the title's lower edge, then
        // leaves the gap: with the area's top at 300 and the title's bottom at 240, y is 240 - 300
        // - 14 = -74. The x position stays as it was.
        const float titleBottom = title->GetRect()->RectIn(area).y;
        box->SetAnchoredPosition(
            {box->AnchoredPosition().x, titleBottom - area->LocalRect().Top() - kGap});
    }
}

std::string TwoUnits(int large, std::string_view largeUnit, int small, std::string_view smallUnit) {
    const std::string first = fmt::format("{} {}", large, largeUnit);
    return small < 1 ? first : fmt::format("{} {} {}", first, small, smallUnit);
}

}  // namespace

void ZARN_UpgradeClarity::Apply(const Data::Building& building, const Data::ServerBuilding* next,
                                int townHallLevel, const UpgradeWidgets& panel) {
    // At the top level there is nothing to pay or refuse, so those parts of the panel are left
    // untouched.
    if (next) {
        ShowCosts(*next, panel);
        ShowObstacle(building, townHallLevel, panel);
    }
    PlacePreviewUnderTitle(panel._titleLevel);
}

// Whatever is smaller than the second unit is cut off, not rounded: 7325 seconds give "2 giờ 2
// phút" and the last 5 are dropped. A second unit of 0 is left out by TwoUnits, so exactly one day
// reads "1 ngày".
std::string ZARN_UpgradeClarity::TimeVi(int seconds) {
    constexpr int kMinute = 60;
    constexpr int kHour = 60 * kMinute;
    constexpr int kDay = 24 * kHour;
    if (seconds >= kDay) {
        return TwoUnits(seconds / kDay, "ngày", seconds % kDay / kHour, "giờ");
    }
    if (seconds >= kHour) {
        return TwoUnits(seconds / kHour, "giờ", seconds % kHour / kMinute, "phút");
    }
    if (seconds >= kMinute) {
        // Seconds matter just for short waits: 200 gives "3 phút 20 giây", while 400 gives "6
        // phút".
        const bool countsSeconds = seconds < 5 * kMinute;
        return TwoUnits(seconds / kMinute, "phút", countsSeconds ? seconds % kMinute : 0, "giây");
    }
    return seconds < 1 ? "Xong ngay" : fmt::format("{} giây", seconds);
}

int ZARN_UpgradeClarity::RequiredTownHall(Data::BuildingID kind, int level) {
    // Halls are tried from 1 upwards, so the first that allows at least one such building at that
    // level is the lowest. The town hall never enters the loop and gets 0.
    for (int hall = 1; kind != Data::BuildingID::townhall && hall <= kHighestTownHall; ++hall) {
        const auto limits = Data::GetBuildingLimits(hall, kind);
        if (limits && limits->count >= 1 && limits->maxLevel >= level) {
            return hall;
        }
    }
    return 0;
}

void ZARN_UpgradeClarity::KnbIcons(Handle<Node> root) {
    const Ref<Sprite> ingot = ZARN_Art::U("ui2_ic_knb");
    if (!root || !ingot) {
        return;
    }
    // Inactive nodes are included, so parts of the panel that are shown later have the right
    // picture already.
    for (const Handle<Image>& image : root->GetAllInTree<Image>(Inactive::Include)) {
        if (image->sprite && Strings::ContainsAny(Unicode::ToLower(image->sprite->Name()),
                                                  {"gem", "diamond", "crystal"})) {
            Log::Info("[KNB_ICON] doi {} -> knb ({})", image->sprite->Name(),
                      image->GetNode()->Name());
            image->sprite = ingot;
            image->keepAspect = true;
        }
    }
}

}  // namespace Orvessa::Keepwright
