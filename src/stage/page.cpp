#include "stage/page.hpp"

#include <algorithm>

#include "engine/scene/registry.hpp"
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

/// A notice that a fight has overtaken comes again after it.
void Page::Update() {
    if (panel_ == Panel::Notice) {
        GetNode()->GetOrAdd<Canvas>()->SetEnabled(!IsFighting());
    }
}

bool IsFighting() {
    const std::shared_ptr<Battle>& battle = RunningBattle();
    return (room.isOpen && !room.isAutomated) || (battle && !battle->end);
}

}  // namespace Orvessa::Keepwright::Stage
