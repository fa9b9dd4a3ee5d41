#include "stage/page.hpp"

#include <algorithm>

#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/interface.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/room.hpp"

namespace Orvessa::Keepwright::Stage {

Handle<Page> Page::Top() {
    std::vector<ShownGraphic> shown = OverlayGraphics();
    std::ranges::reverse(shown);
    for (const ShownGraphic& each : shown) {
        if (const Handle<Page> page = each.graphic->GetNode()->GetInParents<Page>()) {
            return page;
        }
    }
    return {};
}

void Page::CloseAll() {
    constexpr int kDeepest = 3;  // a page may lead back to another
    for (int depth = 0; depth < kDeepest; ++depth) {
        for (const Handle<Page>& page : FindAll<Page>()) {
            if (page && page->IsActive() && page->panel_ != Panel::Notice) {
                page->Close();
            }
        }
    }
}

void Page::OnEnabled() {
    SetOpen(panel_, true);
    if (panel_ == Panel::Notice) {
        seenSince_.reset();
        GetNode()->GetOrAdd<Canvas>()->catchesPointer = false;
    }
}

/// A notice that a fight has overtaken comes again after it. It opens by itself, and so perhaps
/// under a tap that was meant for what lies behind it.
void Page::Update() {
    constexpr float kTooEarly = 0.4f;  // seconds
    if (panel_ != Panel::Notice) {
        return;
    }
    const float now = Time::Unscaled();
    const bool isFighting = IsFighting();
    const bool isSeen = !isFighting && !isCurtainDown;
    seenSince_ = isSeen ? std::optional(seenSince_.value_or(now)) : std::nullopt;
    const Handle<Canvas> canvas = GetNode()->GetOrAdd<Canvas>();
    canvas->SetEnabled(!isFighting);
    canvas->catchesPointer = seenSince_ && now - *seenSince_ >= kTooEarly;
}

bool IsFighting() {
    const std::shared_ptr<Battle>& battle = RunningBattle();
    return (room.isOpen && !room.isAutomated) || (battle && !battle->end);
}

}  // namespace Orvessa::Keepwright::Stage
