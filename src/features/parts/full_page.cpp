#include "features/parts/full_page.hpp"

#include "screens/hero/parts/panel_parts.hpp"
#include "services/translation/i18n.hpp"

namespace Orvessa::Keepwright::FullPage {
namespace {

constexpr Color kBehind{0.03f, 0.02f, 0.02f, 1};
constexpr Color kTitleBar{0.086f, 0.07f, 0.086f, 0.92f};
constexpr Color kTitle{0.96f, 0.88f, 0.7f, 1};
constexpr float kIconSide = 84;

}  // namespace

void Discard(Handle<Canvas>& canvas) {
    if (canvas) {
        canvas->StopAllSteps();  // else they would still run in this frame
        canvas->GetNode()->SetActive(false);
        canvas->GetNode()->Destroy();
    }
    canvas = nullptr;
}

Handle<Node> Build(Handle<Node> canvas, const Look& look) {
    Kit::Veil(canvas, "Dim", kBehind);
    const Handle<Node> root = AddRect(canvas, "R", Centered(kReferenceSize))->GetNode();
    if (look.art) {
        Kit::Pic(root, look.artName, look.art, {0, 0, 1920, 1080})->keepAspect = false;
    }
    HeroParts::AddBox(root, "TitleBar", {0, 0, 1920, 96}, kTitleBar);
    // Translated at once, because the icon's place depends on its width.
    const Handle<Label> title = Kit::Txt(root, "Title", ZARN_I18N::T(look.title), look.titleSize,
                                         kTitle, TextAlign::Center, {0, 20, 1920, 80}, Kit::kBold);
    if (look.icon) {
        const float left = (kReferenceSize.x - title->PreferredSize().x) / 2 - kIconSide - 16;
        Kit::Pic(root, look.iconName, look.icon, Edges::Sized(left, 6, kIconSide, kIconSide));
    }
    Kit::Button4(root, "Close", "ĐÓNG", 24, {1700, 18, 1890, 80}, Kit::kNormal, look.close);
    return root;
}

}  // namespace Orvessa::Keepwright::FullPage
