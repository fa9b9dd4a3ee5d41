/*
 * Checks that the buttons and event icons of the home screen do not cover one another. HudOverlap
 * waits for home, takes a picture and has Collect gather named rectangles from two sources: a
 * fixed list of scene buttons, and the canvases that bring an icon of their own. LogOverlaps then
 * compares them in pairs, and the number of pairs it reports decides between pass and fail. The
 * entry names carry meaning, as the part before the slash tells which rectangles belong to one
 * canvas.
 */
#include <algorithm>

#include "autopilot/scenarios/client/phases.hpp"
#include "autopilot/steps/screen_rects.hpp"
#include "core/strings.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "ui/kit.hpp"
#include "ui/layout/safe_area.hpp"

namespace Orvessa::Keepwright {
namespace {

struct Entry {
    std::string name;  ///< a button's, or a canvas's followed by "/icon" or "/chu"
    Rect rect;
};

constexpr const char* kButtons[] = {"Button_Setting", "Button_Ranking", "Button_ResShop",
                                    "Button_Shop",    "Button_Battle",  "Button_Chat",
                                    "Button_Reports", "Button_Friends"};

/// The event queues and the party put an icon of their own on the home screen.
bool HoldsHomeIcon(std::string_view canvas) {
    return canvas == "~ZARN_KVHome" || canvas == "~ZARN_BFHome" ||
           Strings::Contains(canvas, "Party") || Strings::Contains(canvas, "TAHome");
}

// Adds the button's own rectangle and, apart from it, the area of the text directly beneath it.
// The text is measured by its glyphs and not by its layout box, so empty room in the box does not
// count as an overlap. A label for which UsTextRect gives no area adds nothing.
void AddHomeIcon(std::vector<Entry>& entries, const Node& canvas) {
    for (const Handle<LayoutRect>& rect : canvas.GetAllInTree<LayoutRect>()) {
        const Handle<Node> node = rect->GetNode();
        const Handle<Label> label = node->Get<Label>();
        const std::optional<Rect> glyphs = label ? UsTextRect(*label) : std::nullopt;
        if (node->Name() == "Btn") {
            entries.push_back({canvas.Name() + "/icon", rect->WorldRect()});
        } else if (glyphs && node->Name() == "T" && node->Parent()->Name() == "Btn") {
            entries.push_back({canvas.Name() + "/chu", *glyphs});
        }
    }
}

std::vector<Entry> Collect() {
    std::vector<Entry> entries;
    for (const char* name : kButtons) {
        // A button that is not in the scene or not active is passed over, so the number of entries
        // logged can vary with the state of the home screen.
        if (const Handle<LayoutRect> button = Kit::SceneButton(name);
            button && button->IsActive()) {
            entries.push_back({name, button->WorldRect()});
        }
    }
    for (const Handle<Canvas>& canvas : FindAll<Canvas>()) {
        if (canvas->IsActive() && HoldsHomeIcon(canvas->GetNode()->Name())) {
            AddHomeIcon(entries, *canvas->GetNode());
        }
    }
    return entries;
}

// An icon and its own caption are meant to overlap and must not be reported. "~ZARN_KVHome/icon"
// and "~ZARN_KVHome/chu" share the prefix "~ZARN_KVHome/". The slash stays in the prefix so that a
// canvas "Party" does not match "PartyList/icon". A plain button has no slash and so shares a
// canvas with nothing.
bool ShareACanvas(const Entry& first, const Entry& second) {
    const std::size_t slash = first.name.find('/');
    return slash != std::string::npos && second.name.starts_with(first.name.substr(0, slash + 1));
}

// Logs each offending pair and returns how many there were.
int LogOverlaps(Autopilot& run, const std::vector<Entry>& entries) {
    constexpr float kLeastPixels = 4;
    int count = 0;
    ForEachOverlap(entries, [&](const Entry& first, const Entry& second, const Rect& shared) {
        // The narrower side of the shared area decides: 200 by 3 is let pass as a mere touch, 5 by
        // 4 is counted.
        if (!ShareACanvas(first, second) && std::min(shared.width, shared.height) >= kLeastPixels) {
            ++count;
            run.L("  DE {} x {} ({:.0f}x{:.0f} px)", first.name, second.name, shared.width,
                  shared.height);
        }
    });
    return count;
}

}  // namespace

Steps HudOverlap(Autopilot& run) {
    co_await run.Require([] { return Autopilot::Home() && Autopilot::S(); }, 60, "vao thanh");
    co_await Seconds(5);
    // The screen size is part of the picture's name, so runs at different sizes do not share a
    // name.
    const std::string size = fmt::format("{}x{}", Screen::Width(), Screen::Height());
    co_await run.Shot("ho_HOME_" + size);

    const std::vector<Entry> entries = Collect();
    run.L("HUD {} safe {} | {} nut", size, Describe(ZARN_SafeArea::Rect(), "0.00"), entries.size());
    // All rectangles are logged before the verdict, so that a failure can be traced to positions
    // from the log alone.
    for (const Entry& entry : entries) {
        run.L("  {} {}", entry.name, Describe(entry.rect, "0"));
    }
    if (const int overlaps = LogOverlaps(run, entries); overlaps > 0) {
        run.Fail("FAIL {} cap nut de nhau", overlaps);
    } else {
        run.L("PASS khong nut nao de nhau");
    }
}

}  // namespace Orvessa::Keepwright
