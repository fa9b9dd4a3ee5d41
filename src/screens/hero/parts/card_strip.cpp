/*
 * Builds a clipped row that scrolls sideways and gives back its content node for the caller to put
 * cards on. Only cards wider than the view bring a scroll bar and two step buttons, which move the
 * same horizontal position between 0 and 1. The starting place comes from the measures alone, so a
 * rebuilt strip starts at its focus again.
 */
#include "screens/hero/parts/card_strip.hpp"

#include "core/numbers.hpp"
#include "screens/hero/parts/panel_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;

Handle<ScrollBar> AddScrollBar(Handle<Node> parent, std::string name, const Edges& edges) {
    constexpr Color kTrack{0.12f, 0.10f, 0.09f, 0.95f};
    const Handle<Image> track = AddBox(parent, std::move(name), edges, kTrack);
    track->catchesPointer = true;
    ZARN_NoTheme::Mark(track);
    const Handle<Node> area = AddRect(track, "Area", Placement::Inset(4, 4));
    const Handle<Image> handle = Kit::Panel(area, "Handle", "zarn_white", {}, Kit::GOLD);
    const Handle<ScrollBar> bar = track->GetNode()->Add<ScrollBar>();
    bar->handle = handle->GetRect();
    bar->target = handle;
    return bar;
}

void ScrollTo(ScrollView& strip, float position) {
    // A step of 0.15 from 0.9 ends at 1, not at 1.05.
    strip.SetPosition(kHorizontal, Clamp(position, 0.0f, 1.0f));
}

}  // namespace

Handle<Node> ZARN_CardStrip::Make(Handle<Node> parent, const std::string& name, const Edges& view,
                                  const Measures& measures) {
    const Handle<ScrollView> strip = AddScrollView(parent, name + "View", view, kHorizontal);
    strip->movement = ScrollMovement::Elastic;
    strip->elasticity = 0.08f;
    strip->decelerationRate = 0.12f;
    strip->wheelStep = 60;
    strip->content->GetNode()->SetName(name + "Content");
    // Never narrower than the view, even with few cards or none.
    strip->content->SetWidth(std::max(view.Width(), measures.contentW));

    const float span = measures.contentW - view.Width();
    if (span > 1) {
        const auto [l, t, r, b] = view;
        const auto scrollBy = [strip](float share) {
            return [=] { ScrollTo(*strip, strip->Position(kHorizontal) + share); };
        };
        const ButtonLook look{.size = 34, .primary = false};
        strip->SetBar(AddScrollBar(parent, name + "Bar", {l + 90, b + 14, r - 90, b + 40}));
        AddButton(parent, name + "Prev", "<", {l, b + 2, l + 80, b + 52}, look,
                  scrollBy(-measures.step / span));
        AddButton(parent, name + "Next", ">", {r - 80, b + 2, r, b + 52}, look,
                  scrollBy(measures.step / span));
        // Puts the focus in the middle of the view. With cards 3000 wide, a view of 1000 and a
        // focus at 1500 this is (1500 − 500) / 2000 = 0.5; a focus at 200 gives −0.15, which is
        // held at 0.
        ScrollTo(*strip, (measures.focusX - view.Width() / 2) / span);
    }
    return strip->content;
}

}  // namespace Orvessa::Keepwright
