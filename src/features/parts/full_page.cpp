/*
 * Draws the common frame of a page that fills the screen, and takes such a canvas down again.
 * Build adds the backdrop, the art if there is any, the title bar and the close button to a canvas
 * that the caller made. It gives back the root, to which the caller adds its own contents.
 */
#include "features/parts/full_page.hpp"

#include "screens/hero/panel_parts.hpp"

namespace Orvessa::Keepwright::FullPage {
namespace {

constexpr Color kBehind{0.03f, 0.02f, 0.02f, 1};
constexpr Color kTitleBar{0.086f, 0.07f, 0.086f, 0.92f};

}  // namespace

void Discard(Handle<Canvas>& canvas) {
    if (canvas) {
        canvas->StopAllSteps();  // else they would still run in this frame
        canvas->GetNode()->SetActive(false);
        canvas->GetNode()->Destroy();
    }
    // An emptied handle makes a second Discard of the same page do nothing.
    canvas = nullptr;
}

Handle<Node> Build(Handle<Node> canvas, const Look& look) {
    Kit::Veil(canvas, "Dim", kBehind);
    const Handle<Node> root = AddRect(canvas, "R", Centered(kReferenceSize))->GetNode();
    if (look.art) {
        Kit::Pic(root, look.artName, look.art, {0, 0, 1920, 1080})->keepAspect = false;
    }
    HeroParts::AddBox(root, "TitleBar", {0, 0, 1920, 96}, kTitleBar);
    HeroParts::AddPageTitle(root, look.title, look.titleSize, look.iconName, look.icon);
    Kit::Button4(root, "Close", "ĐÓNG", 24, {1700, 18, 1890, 80}, Kit::kNormal, look.close);
    return root;
}

}  // namespace Orvessa::Keepwright::FullPage
