/*
 * Keeps track of open pages and of when they may take presses. A page reports its panel through
 * SetOpen while enabled, and its Update feeds FirstLook, whose answer TakesPresses and a notice's
 * canvas use.
 */
#include "stage/page.hpp"

#include <algorithm>
#include <utility>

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
    // A fixed number of rounds, since a page whose close does nothing would keep an open-ended
    // loop running.
    for (int depth = 0; depth < kDeepest; ++depth) {
        for (const Handle<Page>& page : FindAll<Page>()) {
            // The handle is tested because closing one page may have destroyed another in this
            // list.
            if (page && page->IsActive() && page->panel_ != Panel::Notice) {
                page->Close();
            }
        }
    }
}

void Page::OnEnabled() {
    SetOpen(panel_, true);
    firstLook_ = {};
    if (panel_ == Panel::Notice) {
        GetNode()->GetOrAdd<Canvas>()->catchesPointer = false;
    }
}

/// A notice that a fight has overtaken comes again after it.
void Page::Update() {
    const bool isPutOff = panel_ == Panel::Notice && IsFighting();
    firstLook_.Pass(!isPutOff && !isCurtainDown);
    if (panel_ == Panel::Notice) {
        const Handle<Canvas> canvas = GetNode()->GetOrAdd<Canvas>();
        // Only the canvas is switched off: the node stays active, so Update goes on and can bring
        // the notice back.
        canvas->SetEnabled(!isPutOff);
        canvas->catchesPointer = firstLook_.IsOver();
    }
}

bool Page::TakesPresses() const {
    const bool mayOpenByItself = panel_ == Panel::Notice || panel_ == Panel::Message;
    return !mayOpenByItself || firstLook_.IsOver();
}

void FirstLook::Pass(bool isShown) {
    constexpr float kTooEarly = 0.4f;  // seconds
    const float now = Time::Unscaled();
    // What a frame opens is seen only when it ends, however long it takes.
    const bool isSeen = std::exchange(isShown_, isShown) && isShown;
    // Opened at 10.0 and seen from 10.1, it is over at about 10.5. One hidden frame starts the
    // wait afresh.
    since_ = isSeen ? std::optional(since_.value_or(now)) : std::nullopt;
    isOver_ = since_ && now - *since_ >= kTooEarly;
}

bool IsFighting() {
    const std::shared_ptr<Battle>& battle = RunningBattle();
    return (room.isOpen && !room.isAutomated) || (battle && !battle->end);
}

}  // namespace Orvessa::Keepwright::Stage
