/*
 * Makes the shared pieces of the war's HUD: tinted plates, buttons, strips behind text, and the
 * icons of troops. A button is a plate with a label and a click action laid on it, so a change to
 * the plate shows in both. A strip is an image beside its line, and a component on it refits it as
 * the text changes.
 */
#include "realtime/war/hud/war_widgets.hpp"

#include "engine/ui/widget_effects.hpp"
#include "sim/war_units.hpp"
#include "ui/assets_bank.hpp"

namespace Orvessa::Keepwright {
namespace {

/// As wide as its line, and seen only with it.
class TextStrip : public Component {
public:
    explicit TextStrip(Handle<Label> line) : line_(line) {}

private:
    void OnCreated() override { strip_ = GetNode()->Get<Image>(); }
    void LateUpdate() override;

    Handle<Label> line_;
    Handle<Image> strip_;
    std::string shown_;
};

void TextStrip::LateUpdate() {
    constexpr Vec2 kMargin{90, 14};
    const bool isSeen = line_->GetNode()->ActiveInHierarchy() && !line_->Text().empty();
    strip_->SetEnabled(isSeen);
    // Fits the strip only when the text has changed, not when the line is moved. Words of 200 by
    // 30 get a strip of 380 by 58.
    if (isSeen && line_->Text() != shown_) {
        shown_ = line_->Text();
        const Rect words = line_->TextBounds();
        strip_->GetRect()->SetSize(words.Size() + 2.0f * kMargin);
        strip_->GetRect()->SetAnchoredPosition(line_->GetRect()->AnchoredPosition() +
                                               words.Center());
    }
}

}  // namespace

void AddTextStrip(Handle<Label> line) {
    const Placement placement = line->GetRect()->GetPlacement();
    const Handle<Image> strip = Kit::Panel(
        line->GetNode()->Parent(), line->GetNode()->Name() + "Bg", "zarn_text_strip", placement);
    // The strip is made after the line and under the same parent, so it has to go first among the
    // children to lie behind the words.
    strip->GetNode()->SetAsFirstSibling();
    strip->GetNode()->Add<TextStrip>(line);
}

Handle<Image> AddWarPlate(Handle<Node> parent, std::string name, const Placement& placement,
                          Color color) {
    const auto plate = AddWidget<Image>(parent, std::move(name), placement,
                                        ZARN_Art::S("zarn_plate_tint"), ImageType::Sliced);
    plate->color = color;
    plate->GetNode()->Add<Outline>(Kit::GOLD_D, Vec2(2, -2));
    return plate;
}

Handle<Image> AddWarButton(Handle<Node> parent, const WarButtonLook& look, Action onClick) {
    const auto plate = AddWarPlate(parent, look.name, look.placement, look.color);
    // A long label shrinks to 60% at the least, such as 14.4 for a size of 24.
    Kit::Text(plate, "t", look.label, look.size, kWhite, TextAlign::Center, Placement::Inset(4, 2),
              Kit::kBold)
        ->SetAutoSize(0.6f * look.size, look.size);
    Kit::Clickable(plate, std::move(onClick));
    return plate;
}

void ClosePanel(Handle<Image>& panel) {
    if (panel) {
        panel->GetNode()->SetActive(false);  // it only goes at the end of the frame
        Destroy(panel->GetNode());
        // With the handle empty, a second call does nothing.
        panel = {};
    }
}

Ref<Sprite> KvIcon(int kind) {
    return InRange(kind, KV_UNITS) ? AssetsBank::GetUnitIcon(KV_UNITS[kind].uid) : nullptr;
}

}  // namespace Orvessa::Keepwright
