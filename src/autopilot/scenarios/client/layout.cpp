/*
 * Holds two checks of the client's screens that share no state. HudOverlap gathers the rectangles
 * of the home screen's buttons and icons and fails if two of them cover each other by more than a
 * touch. LangToggle switches from Vietnamese to English and back, takes a snapshot of the texts in
 * each state, and fails if too few were translated or if some stay English. Both start by waiting
 * for the home screen and pause before they measure, so that what they read has settled.
 */
#include <algorithm>
#include <map>
#include <ranges>

#include "autopilot/scenarios/client/phases.hpp"
#include "autopilot/steps/widgets.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/text/text_element.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "ui/kit.hpp"
#include "ui/layout/safe_area.hpp"

namespace Orvessa::Keepwright {
namespace {

// The name is also a key: ShareACanvas takes what stands before the slash as the canvas, so
// entries made from canvases must keep that form.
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

// One canvas can give two kinds of entry: the button's layout rectangle, and the glyph area of the
// text directly under it. Measuring glyphs leaves out the unused room of the text's box, which
// would otherwise report overlaps that nobody sees.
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

// Scene buttons come first, then canvas icons. Missing or inactive ones are left out, so only what
// is active at the moment of the call is compared.
std::vector<Entry> Collect() {
    std::vector<Entry> entries;
    for (const char* name : kButtons) {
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

// Keeps a caption from being reported against its own icon. For "~ZARN_BFHome/icon" the prefix is
// "~ZARN_BFHome/", which "~ZARN_BFHome/chu" starts with. Keeping the slash prevents a match with a
// canvas whose name is merely longer, and a name without a slash matches nothing.
bool ShareACanvas(const Entry& first, const Entry& second) {
    const std::size_t slash = first.name.find('/');
    return slash != std::string::npos && second.name.starts_with(first.name.substr(0, slash + 1));
}

int LogOverlaps(Autopilot& run, const std::vector<Entry>& entries) {
    constexpr float kLeastPixels = 4;
    int count = 0;
    ForEachOverlap(entries, [&](const Entry& first, const Entry& second, const Rect& shared) {
        // Both sides of the shared area must reach 4: a strip of 100 by 3 is ignored, a patch of 4
        // by 4 counts.
        if (!ShareACanvas(first, second) && std::min(shared.width, shared.height) >= kLeastPixels) {
            ++count;
            run.L("  DE {} x {} ({:.0f}x{:.0f} px)", first.name, second.name, shared.width,
                  shared.height);
        }
    });
    return count;
}

using Snapshot = std::map<Handle<Component>, std::string>;

/// Every text that the translator looks after, shown or not.
Snapshot LtSnap() {
    Snapshot texts;
    for (const Handle<Component>& element : ZARN_I18NRunner::AllTexts(/*withHidden=*/true)) {
        // Only texts that the translator may change are of use here, since each later step asks
        // whether a text followed the switch.
        if (!ZARN_I18NRunner::Skip(element)) {
            texts[element] = dynamic_cast<const TextElement&>(*element).Text();
        }
    }
    return texts;
}

/// The Vietnamese texts of `before` that read differently in `after`.
Snapshot Translated(Snapshot before, const Snapshot& after) {
    std::erase_if(before, [&](const auto& entry) {
        const auto later = after.find(entry.first);
        return !ZARN_I18N::HasVi(entry.second) || later == after.end() ||
               later->second == entry.second;
    });
    return before;
}

// Compares three wordings of the same element: Vietnamese at first, English after the switch, and
// the present one. Elements that no longer exist are skipped and counted nowhere.
void JudgeReturn(Autopilot& run, const Snapshot& translated, const Snapshot& english,
                 const Snapshot& back) {
    constexpr int kSamples = 15;
    int restored = 0;
    int changedByGame = 0;
    std::vector<std::string> stuck;
    for (const auto& [element, original] : translated) {
        const auto now = back.find(element);
        if (now == back.end()) {
            continue;
        }
        if (now->second == original) {
            // Being equal to the English snapshot is not enough to be stuck: InEnglish must also
            // leave the text as it is. A text that InEnglish would still change is not finished
            // English, so it is counted as the game's own change and does not fail the check.
            ++restored;
        } else if (now->second != english.at(element) ||
                   ZARN_I18N::InEnglish(now->second) != now->second) {
            ++changedByGame;  // such as a countdown, which may just have been written anew
        } else {
            stuck.push_back(fmt::format("'{}' -> '{}'", original, now->second));
        }
    }
    run.L("VI LAI: tra ve {} | KET tieng Anh {} | game tu doi {}", restored, stuck.size(),
          changedByGame);
    // Caps the samples, not the count: with 20 stuck texts, 15 are shown and the verdict says 20.
    for (const std::string& sample : std::views::take(stuck, kSamples)) {
        run.L("  KET {}", Strings::Replace(sample, "\n", " "));
    }
    if (stuck.empty()) {
        run.L("PASS doi Viet -> Anh -> Viet khong ket chu");
    } else {
        run.Fail("FAIL con {} o ket tieng Anh", stuck.size());
    }
}

}  // namespace

Steps HudOverlap(Autopilot& run) {
    co_await run.Require([] { return Autopilot::Home() && Autopilot::S(); }, 60, "vao thanh");
    co_await Seconds(5);
    const std::string size = fmt::format("{}x{}", Screen::Width(), Screen::Height());
    // The picture is taken just before the rectangles are collected, so it shows the screen that
    // the logged positions describe.
    co_await run.Shot("ho_HOME_" + size);

    const std::vector<Entry> entries = Collect();
    run.L("HUD {} safe {} | {} nut", size, Describe(ZARN_SafeArea::Rect(), "0.00"), entries.size());
    for (const Entry& entry : entries) {
        run.L("  {} {}", entry.name, Describe(entry.rect, "0"));
    }
    // Zero pairs is the only result that passes; LogOverlaps has already named the others in the
    // log.
    if (const int overlaps = LogOverlaps(run, entries); overlaps > 0) {
        run.Fail("FAIL {} cap nut de nhau", overlaps);
    } else {
        run.L("PASS khong nut nao de nhau");
    }
}

Steps LangToggle(Autopilot& run) {
    constexpr int kLeastTranslated = 10;
    co_await run.Require([] { return Autopilot::Home() && Autopilot::S(); }, 60, "vao thanh");
    // Ensures a Vietnamese start whatever language the client was left in, because Translated
    // keeps only elements whose first text is Vietnamese.
    if (ZARN_I18N::EN()) {
        ZARN_I18N::Set("vi");
    }
    co_await Seconds(4);
    co_await run.Shot("lt_01_VI");
    const Snapshot vietnamese = LtSnap();
    run.L("VI ban dau: {} o chu, {} o co dau tieng Viet", vietnamese.size(),
          std::ranges::count_if(vietnamese, ZARN_I18N::HasVi, &Snapshot::value_type::second));

    ZARN_I18N::Set("en");
    co_await Seconds(3);
    co_await run.Shot("lt_02_EN");
    const Snapshot english = LtSnap();
    const Snapshot translated = Translated(vietnamese, english);
    run.L("EN: {} o chu tieng Viet da doi sang tieng Anh", translated.size());
    // Without enough translated texts the way back has nothing to judge, as an empty set has no
    // stuck texts either. This tells a translator that did not run from one that returned
    // properly.
    if (Count(translated) < kLeastTranslated) {
        run.Fail("FAIL lop dich khong chay (EN doi {} o)", translated.size());
    }

    ZARN_I18N::Set("vi");
    co_await Seconds(3);
    co_await run.Shot("lt_03_VI_LAI");
    // The third snapshot is taken here, after the pause and the picture, and only the elements in
    // `translated` are looked up in it.
    JudgeReturn(run, translated, english, LtSnap());
}

}  // namespace Orvessa::Keepwright
