// The skin's rules for labels.
#include "ui/kit.hpp"
#include "ui/skin/selector.hpp"
#include "ui/skin/ui_skin.hpp"

namespace Orvessa::Keepwright {
namespace {

// Both texts need a parent called "Info", which also guarantees EnsurePlaque the parent it uses
// without a check.
const Skin::Selector kTimerTexts{.name = "Timer|TimerDescription", .parent = "Info"};
const Skin::Selector kDamageTexts{.name = "Text|Damage", .parent = "DamagePanel"};
const Skin::Selector kHomeBarTexts{.name = "Label",
                                   .parent = "BtnSect|BtnPve|BtnGear|BtnArmy|BtnShop",
                                   .under = "~ZARN_SliceHome"};

/// A board behind the battle's timer and the caption above it.
void EnsurePlaque(const LayoutRect& timer) {
    constexpr const char* kName = "~ZARN_UI2_plaque";
    constexpr Vec2 kRise{0, 18};
    constexpr float kNarrowestTimer = 360;
    constexpr Vec2 kGrowth{1.3f, 1.9f};
    constexpr Vec2 kMargin{0, 30};

    // The board becomes a sibling of the timer, so the timer's anchored position can serve for it
    // too. It is measured only when made; later changes to the timer do not reach it.
    const Handle<Node> parent = timer.GetNode()->Parent();
    if (parent->Find(kName)) {
        return;
    }
    const auto plaque =
        AddWidget<Image>(parent, kName, timer.GetPlacement(), ZARN_UiSkin::S("ui2_plaque"));
    plaque->color = kWhite.WithAlpha(0.9f);
    plaque->catchesPointer = false;
    // As first sibling it is drawn before the timer and the caption, and so lies behind them.
    plaque->GetNode()->SetAsFirstSibling();
    const Vec2 size{std::max(timer.SizeOffset().x, kNarrowestTimer), timer.SizeOffset().y};
    plaque->GetRect()->SetSizeOffset(size * kGrowth + kMargin);
    plaque->GetRect()->SetAnchoredPosition(timer.AnchoredPosition() + kRise);
}

void DressTimerText(Label& label) {
    if (label.color != ZARN_UiSkin::CREAM) {
        label.color = ZARN_UiSkin::CREAM;
        label.SetOutline(0.22f, Color32{18, 12, 8, 235}.ToColor());
    }
    // Outside the colour check, so a missing board is made even when the text is already dressed.
    // The caption is left out because the board is sized from the timer.
    if (label.GetNode()->Name() == "Timer") {
        EnsurePlaque(*label.GetRect());
    }
}

}  // namespace

std::vector<Skin::Selector> Skin::LabelSelectors() {
    return {kTimerTexts, kDamageTexts, kHomeBarTexts};
}

// The first selector that matches decides. The two plain colours are simply written again on each
// sweep.
void ZARN_UiSkin::TextRule(Label& label) {
    const Skin::Place place(label.GetNode());
    if (kTimerTexts.Matches(place)) {
        DressTimerText(label);
    } else if (kDamageTexts.Matches(place)) {
        label.color = CREAM;
    } else if (kHomeBarTexts.Matches(place)) {
        label.color = GOLDTXT;
    }
}

}  // namespace Orvessa::Keepwright
