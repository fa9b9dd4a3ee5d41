// How the kit's widgets keep clear of the town's own screens.
#include <unordered_map>

#include "engine/scene/time.hpp"
#include "stage/stage.hpp"
#include "ui/hooks.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Smaller moves are not made, so that a pinned icon does not tremble. In screen pixels.
constexpr float kDeadBand = 0.5f;

}  // namespace

bool ZARN_UIKit::TemplatePopupOpen() {
    return Stage::AnyOpen(&Stage::PanelRow::hidesNotices);
}

// One walk of the home screen's tree, hidden nodes included, fills the map for later calls. The
// retry time is shared by all names, so after a miss any name that is not in the map yet waits as
// well.
Handle<LayoutRect> ZARN_UIKit::SceneButton(const std::string& name) {
    constexpr float kRetrySeconds = 1;
    static std::unordered_map<std::string, Handle<LayoutRect>> sceneBtn;
    static float sceneBtnRetry = 0;

    if (sceneBtn[name]) {
        return sceneBtn[name];
    }
    const Handle<Node> home = UiHooks::homeScreen();
    if (!home || Time::Unscaled() < sceneBtnRetry) {
        return {};
    }
    for (const auto& rect : home->GetAllInTree<LayoutRect>(Inactive::Include)) {
        const std::string& found = rect->GetNode()->Name();
        // Besides the wanted name, whatever starts with "Button_" is stored, so later calls for
        // those need no walk. Of two nodes with the same name, the later one stays.
        if (found == name || found.starts_with("Button_")) {
            sceneBtn[found] = rect;
        }
    }
    if (!sceneBtn[name]) {
        sceneBtnRetry = Time::Unscaled() + kRetrySeconds;
    }
    return sceneBtn[name];
}

bool ZARN_UIKit::PinLeftOf(Handle<LayoutRect> icon, Handle<LayoutRect> target, float gapK) {
    if (!icon || !IfActive(target) || !icon->GetNode()->Parent()) {
        return false;
    }
    const Handle<Node> node = icon->GetNode();
    const Orvessa::Rect beside = target->WorldRect();
    const float halfWidth = icon->Width() * node->Parent()->WorldScale().x / 2;
    // This suits an icon whose pivot is in its middle. With a width of 100, a parent's scale of 1
    // and a gapK of 0.12, the centre goes 56 left of the target's left edge, which leaves a gap of
    // 6.
    const Vec3 wanted{beside.x - (1 + gapK) * halfWidth, beside.Center().y, node->Position().z};
    if (glm::distance(wanted, node->Position()) > kDeadBand) {
        node->SetPosition(wanted);
    }
    return true;
}

// PinLeftOf sets the icon's height anew, so for an icon that uses both, this has to run after it.
void ZARN_UIKit::KeepAbove(Handle<LayoutRect> icon, Handle<Label> label, Handle<LayoutRect> floor,
                           float gapPx) {
    if (!icon || !label || !IfActive(floor) || label->TextBounds().width <= 0) {
        return;
    }
    const Orvessa::Rect ground = floor->WorldRect();
    const Vec3 low = label->GetNode()->ToWorld(Vec3(label->TextBounds().Min(), 0));
    const Vec3 high = label->GetNode()->ToWorld(Vec3(label->TextBounds().Max(), 0));
    // With the floor's top at 200, a gap of 6 and the text's bottom at 190, the lift is 16. A
    // negative lift means that the text is already clear, and the icon is not lowered.
    const float lift = ground.Top() + gapPx - low.y;
    if (low.x <= ground.Right() && high.x >= ground.x && lift > kDeadBand) {
        icon->GetNode()->SetPosition(icon->GetNode()->Position() + Vec3(0, lift, 0));
    }
}

}  // namespace Orvessa::Keepwright
