/*
 * Puts captions beside the town's counters, dresses the shop button, and keeps both in step with
 * the home screen. Dress runs when a home screen exists but hudButton is empty, so that handle
 * also marks the screen as dressed. After that, each LateUpdate writes the silver and then fits
 * the captions to the width of their numbers.
 */
#include "features/shop/home_counters.hpp"

#include "base/home/ui_main.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/registry.hpp"
#include "services/language/i18n.hpp"
#include "session/slice_client.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kGapBeforeNumber = 10;

struct CaptionLook {
    // A pointer to a member lets the constant table name a label before any home screen exists;
    // Dress applies it to the current one.
    Handle<Label> HomeWidgets::* counter;
    const char* text;
    float pad = 6;
    bool below = false;  ///< under the number, not on its line
};

constexpr CaptionLook kCaptions[] = {
    {&HomeWidgets::_goldText, "Vàng"},
    {&HomeWidgets::_elixirText, "Lương thực"},
    {&HomeWidgets::_darkText, "Bạc"},
    {&HomeWidgets::_gemsText, "Kim Nguyên Bảo", 60, true},
    {&HomeWidgets::_trophiesText, "Uy Danh", 6, true},
};

Handle<Label> AddCaption(Handle<Label> counter, const CaptionLook& look) {
    constexpr Color kColor{1, 0.93f, 0.78f, 0.85f};
    const Handle<LayoutRect> number = counter->GetRect();
    const Handle<Label> name =
        Kit::Text(number->ParentRect(), fmt::format("~ZARN_Cap_{}", look.text), look.text, 17,
                  kColor, TextAlign::Left, number->GetPlacement(), Kit::kBold);
    if (look.below) {
        const float height = number->Height();
        // The caption starts from the number's own placement and moves down by 0.78 of its height.
        // For a number 50 high that is 39 down, with a caption 25 high.
        name->GetRect()->SetAnchoredPosition(number->AnchoredPosition() - Vec2(0, 0.78f * height));
        name->GetRect()->SetHeight(height / 2);
    }
    // Without wrapping, a caption that gets too little room shrinks from 17 down to 8 instead of
    // breaking into two lines.
    name->SetAutoSize(8, 17);
    name->SetWrap(false);
    name->SetMargins({.left = look.pad});
    return name;
}

void DressShopButton(Handle<Button> button) {
    const Handle<Image> icon = Kit::Raw(button, "~ZARN_BaoCacIcon", ZARN_Art::U("ui2_baocac_art"),
                                        Fractions(Vec2(0.08f), Vec2(0.92f)));
    ZARN_NoTheme::Mark(icon);
    const Handle<Label> label = Kit::Text(
        button, "~ZARN_BaoCacLabel", "BẢO CÁC", 17, Kit::GOLD, TextAlign::Center,
        {.anchorMax = Anchor::kBottomRight, .offsetMin = {-15, -20}, .offsetMax = {15, 4}},
        Kit::kBold);
    label->SetAutoSize(11, 17);
    label->SetWrap(false);
    label->SetOutline(0.25f, Color::Hex(0x140c06));
}

}  // namespace

void HomeCounters::Install() {
    // The component is made when the application has started, not while the features are being
    // installed.
    Application::started.Connect([] { I = CreatePersistent<HomeCounters>("~ZARN_HomeCounters"); });
}

void HomeCounters::Dress() {
    const HomeWidgets& home = *UI_Main::instanse;
    hudButton = home._buyResourceButton;
    DressShopButton(hudButton);
    // The old entries point to labels of the former home screen.
    captions.clear();
    for (const CaptionLook& look : kCaptions) {
        const Handle<Label> counter = home.*look.counter;
        const Handle<Label> name = AddCaption(counter, look);
        // Only a caption on the number's line has to make room for it, so the others need no
        // update in each frame.
        if (!look.below) {
            captions.push_back({counter, name});
        }
    }
}

void HomeCounters::LateUpdate() {
    if (!UI_Main::instanse) {
        return;
    }
    // Empty at first, and again once the button has gone with its home screen.
    if (!hudButton) {
        Dress();
    }
    // This comes before the loop below, which measures the texts as they are now.
    if (ZARN_SliceClient::state) {
        // The third counter wears the silver icon, and silver comes with the hero's state.
        UI_Main::instanse->_darkText->SetText(WrittenNumber(ZARN_SliceClient::state->silver));
    }
    for (const auto& [counter, name] : captions) {
        TextMargins margins = name->GetFormat().margins;
        // The margin follows the number's written width: 80 wide gives 90. The left margin from
        // AddCaption is kept, since the margins are read, changed in one place and written back.
        margins.right = counter->TextBounds().width + kGapBeforeNumber;
        name->SetMargins(margins);
    }
}

}  // namespace Orvessa::Keepwright
