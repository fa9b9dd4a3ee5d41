/*
 * Finds layout faults on the screen in two stages. MeasureScreen collects the visible buttons and
 * texts with their rectangles, and whether each is in reach; UiAudit then judges that record
 * alone, without asking the scene again. Elements scrolled out of a list or behind a full-screen
 * popup stay in the record but are not judged. Census is separate and counts the live components
 * and assets by type.
 */
#include "autopilot/steps/ui_audit.hpp"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <span>
#include <typeinfo>

#include <cxxabi.h>
#include <fmt/format.h>

#include "autopilot/steps/widgets.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/assets/asset.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/scroll_view.hpp"
#include "ui/layout/safe_area.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kVisibleOverlap = 3;  ///< pixels

std::string Short(const std::string& text) {
    // Line breaks become spaces first, so that a message stays on one line.
    constexpr int kMostCharacters = 24;
    return std::string(Unicode::Truncate(Strings::Replace(text, "\n", " "), kMostCharacters));
}

float AreaOf(const Rect& rect) {
    return rect.width * rect.height;
}

bool IsOnScreen(const Rect& rect, Vec2 screen) {
    // Shrinking by one pixel forgives rounding: a button that begins at -0.5 still counts as on
    // the screen.
    const Rect inner = rect.Expanded(-1);
    const Rect whole{0, 0, screen.x, screen.y};
    return whole.Contains(inner.Min()) && whole.Contains(inner.Max());
}

bool IsSafe(const Rect& rect, const Rect& safe) {
    constexpr float kTolerance = 2;
    // With a safe area from x 40, an element at 38 passes and one at 37 does not.
    const Rect limit = safe.Expanded(kTolerance);
    return rect.x >= limit.x && rect.y >= limit.y && rect.Right() <= limit.Right() &&
           rect.Top() <= limit.Top();
}

bool AreNested(const ShownElement& first, const ShownElement& second) {
    // A button within another overlaps it by design, so such pairs are left out.
    return first.node->IsInside(second.node) || second.node->IsInside(first.node);
}

bool ButtonsCollide(const Rect& first, const Rect& second, const Rect& shared) {
    constexpr float kShareOfSmaller = 0.04f;
    // Both tests must hold. For buttons of 100x50 and 200x80 the limit is 4% of 5000, which is
    // 200: a shared 10x30 collides, a shared 5x20 does not. The first test drops long, thin
    // slivers that nobody would see.
    return std::min(shared.width, shared.height) > kVisibleOverlap &&
           AreaOf(shared) > kShareOfSmaller * std::min(AreaOf(first), AreaOf(second));
}

/// Lines of text may touch by their edges, where no glyph is drawn.
bool TextsCollide(const Rect& first, const Rect& second, const Rect& shared) {
    constexpr float kShareOfSmaller = 0.3f;
    constexpr float kShareOfLowerLine = 0.4f;
    // Either test is enough. Two lines of 100x20 that share 10x9 have only 90 in common, under the
    // limit of 600, but 9 is more than 40% of the height of 20, so they collide. The second test
    // thus catches lines that run into each other at their ends.
    return AreaOf(shared) > kShareOfSmaller * std::min(AreaOf(first), AreaOf(second)) ||
           (shared.width > kVisibleOverlap &&
            shared.height > kShareOfLowerLine * std::min(first.height, second.height));
}

// Gathers the findings for one screen. It keeps only a reference to that screen, which must
// therefore outlive it, and expects lists already cut down to what is in reach.
class Audit {
public:
    explicit Audit(const ShownScreen& screen) : screen_(screen) {}

    void JudgeButton(const ShownElement& button) {
        const std::string place = button.path + " " + Describe(button.rect, "0");
        if (!IsOnScreen(button.rect, screen_.size)) {
            Add(&UiFindings::usLost, "MAT NUT " + place);
            // A lost button is reported once; testing its safe area or cover as well would only
            // repeat the same fault.
            return;
        }
        if (!IsSafe(button.rect, screen_.safe)) {
            Add(&UiFindings::usUnsafe, fmt::format("NGOAI VUNG AN TOAN {} (an toan {})", place,
                                                   Describe(screen_.safe, "0")));
        }
        if (!button.coveredBy.empty()) {
            Add(&UiFindings::usCovered,
                fmt::format("BI CHE {} -> {}", button.path, button.coveredBy));
        }
    }

    void JudgeText(const ShownElement& text) {
        // Names over buildings move with the town, so leaving the safe area is normal for them.
        if (!text.movesWithTown && !IsSafe(text.rect, screen_.safe)) {
            Add(&UiFindings::usUnsafe,
                fmt::format("CHU NGOAI VUNG AN TOAN '{}' {} {}", Short(text.text), text.path,
                            Describe(text.rect, "0")));
        }
    }

    void JudgePairs(const std::vector<ShownElement>& buttons) {
        ForEachOverlap(buttons, [&](const auto& first, const auto& second, const Rect& shared) {
            if (!AreNested(first, second) && ButtonsCollide(first.rect, second.rect, shared)) {
                Add(&UiFindings::usOverlap,
                    fmt::format("CHONG NUT {} x {} ({:.0f}x{:.0f} px)", first.path, second.path,
                                shared.width, shared.height));
            }
        });
    }

    void JudgeTextPairs(const std::vector<ShownElement>& texts) {
        ForEachOverlap(texts, [&](const auto& first, const auto& second, const Rect& shared) {
            if (!AreNested(first, second) && TextsCollide(first.rect, second.rect, shared)) {
                Add(&UiFindings::usOverlap,
                    fmt::format("CHONG CHU '{}' x '{}' ({} | {})", Short(first.text),
                                Short(second.text), first.path, second.path));
            }
        });
    }

    UiFindings findings;

private:
    void Add(int UiFindings::* counter, std::string message) {
        // The counter is chosen by a pointer to member, so each finding raises one count and adds
        // one message together.
        ++(findings.*counter);
        findings.messages.push_back(std::move(message));
    }

    const ShownScreen& screen_;
};

// Takes its own copy, so the caller's record keeps the elements that are out of reach.
std::vector<ShownElement> InReach(std::vector<ShownElement> elements) {
    std::erase_if(elements, [](const ShownElement& element) { return !element.inReach; });
    return elements;
}

std::string Readable(const char* mangled) {
    // The demangler allocates its result with malloc, so it has to be released with free. It gives
    // null for a name it cannot read, and the raw name is then used.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(mangled, nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : mangled;
}

/// Shown to testers only.
constexpr std::string_view kIgnored[] = {"~ZARN_TouchDbg", "~ZARN_ProfileOverlay", "~ZARN_SafeSim",
                                         "~ZARN_TestBadge"};

/// The names over buildings.
constexpr std::string_view kOfTown[] = {"~ZARN_ZoomRead"};

bool IsInOneOf(std::span<const std::string_view> names, Handle<Node> node) {
    // Climbs from the node to the root, so everything below a named node counts as part of it.
    // Only the beginning of a name is compared, which lets numbered copies match too. Past the
    // root the handle is empty, and the answer is false.
    while (node && std::ranges::none_of(names, [&](std::string_view name) {
               return node->Name().starts_with(name);
           })) {
        node = node->Parent();
    }
    return bool(node);
}

bool UsIgnore(Handle<Node> node) {
    return IsInOneOf(kIgnored, node);
}

/// A list shows only a part of it, or nothing.
bool UsScrolledOut(const Node& node, const Rect& rect) {
    const Handle<ScrollView> list = node.GetInParents<ScrollView>();
    const std::optional<Rect> window = list ? UsScreenRect(*list->Viewport()) : std::nullopt;
    // Both corners must lie in the window, so an element cut by its edge is out of reach too: in a
    // window from y 0 to 400, one from 380 to 420 is left out. Without a list, or when its window
    // has no rectangle, nothing is scrolled out.
    return window && !(window->Contains(rect.Min()) && window->Contains(rect.Max()));
}

bool FillsScreen(Handle<Node> node) {
    constexpr float kMostOfIt = 0.85f;
    const std::optional<Rect> rect = UsScreenRect(*node->Get<LayoutRect>());
    const Vec2 screen = Screen::Size();
    // On 1920x1080 the limit is 1,762,560 square pixels, so a panel of 1800x1000 fills the screen.
    return rect && rect->width * rect->height >= kMostOfIt * screen.x * screen.y;
}

/// A popup over the whole screen takes its pointers.
bool UsBehindModal(Handle<Node> node, const Rect& rect) {
    for (const Handle<Node>& hit : EventSystem::Raycast(rect.Center())) {
        // Meeting the element itself, its children or a container around it first means that no
        // popup lies over it. Smaller strangers are passed over; for buttons, MeasureButtons
        // records those as a cover.
        if (hit->IsInside(node) || node->IsInside(hit)) {
            return false;
        }
        if (FillsScreen(hit)) {
            return true;
        }
    }
    return false;
}

ShownElement Measured(Handle<Node> node, const Rect& rect) {
    return {.node = node,
            .path = UsPath(node),
            .rect = rect,
            .inReach = !UsScrolledOut(*node, rect) && !UsBehindModal(node, rect)};
}

std::vector<ShownElement> MeasureButtons() {
    std::vector<ShownElement> shown;
    for (const Handle<Button>& button : FindAll<Button>()) {
        const Handle<Node> node = button->GetNode();
        // A button is seen through its target graphic, or else through the one on its own node.
        // With neither it is not measured.
        const Handle<Graphic> graphic = button->target ? button->target : node->Get<Graphic>();
        const std::optional<Rect> rect = UsScreenRect(*button->GetRect());
        if (button->IsActive() && !UsIgnore(node) && graphic && UsVisible(*graphic) && rect) {
            shown.push_back(Measured(node, *rect));
            const Hit hit = TopHit(*button->GetRect());
            // A button that cannot be pressed may be covered, so only interactable ones get a
            // cover noted.
            if (!hit.ok && button->interactable) {
                shown.back().coveredBy = hit.text;
            }
        }
    }
    return shown;
}

std::vector<ShownElement> MeasureTexts() {
    std::vector<ShownElement> shown;
    for (const Handle<Label>& label : FindAll<Label>()) {
        const Handle<Node> node = label->GetNode();
        // Empty labels draw nothing and would only produce false overlaps.
        if (label->Text().empty() || UsIgnore(node) || !UsVisible(*label)) {
            continue;
        }
        if (const std::optional<Rect> rect = UsTextRect(*label)) {
            shown.push_back(Measured(node, *rect));
            shown.back().text = label->Text();
            shown.back().movesWithTown = IsInOneOf(kOfTown, node);
        }
    }
    return shown;
}

}  // namespace

UiFindings& UiFindings::operator+=(const UiFindings& other) {
    usLost += other.usLost;
    usUnsafe += other.usUnsafe;
    usCovered += other.usCovered;
    usOverlap += other.usOverlap;
    messages.insert(messages.end(), other.messages.begin(), other.messages.end());
    return *this;
}

int CountInReach(const std::vector<ShownElement>& elements) {
    return static_cast<int>(std::ranges::count(elements, true, &ShownElement::inReach));
}

UiFindings UiAudit(const ShownScreen& screen) {
    const std::vector<ShownElement> buttons = InReach(screen.buttons);
    const std::vector<ShownElement> texts = InReach(screen.texts);
    Audit audit(screen);
    // The order of these passes is the order of the messages: buttons, button pairs, texts, text
    // pairs.
    std::ranges::for_each(buttons, [&](const auto& button) { audit.JudgeButton(button); });
    audit.JudgePairs(buttons);
    std::ranges::for_each(texts, [&](const auto& text) { audit.JudgeText(text); });
    audit.JudgeTextPairs(texts);
    return std::move(audit.findings);
}

std::map<std::string, int> Census() {
    // Keyed by the address of the type's name, which is cheap for many objects. Names are made
    // readable only once for each key.
    std::map<const char*, int> counts;
    // Takes the object and not its handle, because typeid then gives the actual class instead of
    // Component or Asset.
    const auto count = [&](const auto& object) { ++counts[typeid(object).name()]; };
    for (const Handle<Component>& component : FindAll<Component>(Inactive::Include)) {
        count(*component);
    }
    for (const Ref<Asset>& asset : Asset::All<Asset>()) {
        count(*asset);
    }
    std::map<std::string, int> named;
    for (const auto& [type, number] : counts) {
        // Adds instead of assigning, since one type's name may exist at several addresses.
        named[Readable(type)] += number;
    }
    return named;
}

ShownScreen MeasureScreen() {
    // Everything is read in one call without a suspension, so sizes, rectangles and covers belong
    // to the same moment.
    return {.size = Screen::Size(),
            .safe = ZARN_SafeArea::Rect(),
            .buttons = MeasureButtons(),
            .texts = MeasureTexts()};
}

}  // namespace Orvessa::Keepwright
