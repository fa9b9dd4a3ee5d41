/*
 * About once a second of unscaled time the audit gathers the labels that pass its filters,
 * measures their texts in screen coordinates, and logs texts that run out of their boxes and pairs
 * that cover each other. Update settles the layout first, CollectBoxes filters and measures, and
 * Compare judges each pair. Both hand their findings to Report, which keeps the logged keys in
 * `seen` so that a lasting fault does not fill the log. Boot makes the component only when the
 * launch option or the environment variable asks for it.
 */
#include "devtools/probes/ui_overlap_audit.hpp"

#include <cstdlib>

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/layout.hpp"
#include "launch/option.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Labels that cover each other or leave their boxes are logged.
constexpr OnWhenOne AuditsLabels{"-zarnuioverlap"};

// The variable has to be exactly "1"; other values such as "true" leave the audit off.
bool IsAskedFor() {
    const char* const variable = std::getenv("ZARN_UIOVERLAP");
    return AuditsLabels() || (variable != nullptr && std::string_view(variable) == "1");
}

/// The label's name after those of its three nearest ancestors.
std::string Path(const Label& label) {
    constexpr int kAncestors = 3;
    Handle<Node> node = label.GetNode();
    std::string path = node->Name();
    // Stops early at the root. For a label E at A/B/C/D/E the result is "B/C/D/E".
    for (int i = 0; i < kAncestors && node->Parent(); ++i) {
        node = node->Parent();
        path = node->Name() + "/" + path;
    }
    return path;
}

/// On one line, without tags, and cut.
std::string Short(const Label& label) {
    constexpr int kLongest = 50;
    // Tags go first so that they do not use up the length. A start shorter than the text means
    // that something was cut, and then the ellipsis is added.
    const std::string text = Strings::Replace(Tools::WithoutTags(label.Text()), "\n", " / ");
    const std::string_view start = Unicode::Truncate(text, kLongest);
    return start.size() < text.size() ? std::string(start) + "…" : text;
}

bool IsAudited(const Label& label) {
    constexpr float kFaintest = 0.15f;
    if (!label.IsActive() || label.Text().empty() || label.color.a < kFaintest) {
        return false;
    }
    // ShareCanvas relies on this check, for it uses the canvas of both labels without testing it.
    // World canvases are left out because their units are not pixels.
    const Handle<Canvas> canvas = label.GetNode()->GetInParents<Canvas>();
    if (!canvas || !canvas->IsActive() || canvas->Space() == CanvasSpace::World) {
        return false;
    }
    const Rect text = label.TextBounds();
    return text.width >= 1 && text.height >= 1;
}

/// On an overlay canvas the world's units are the screen's pixels.
Rect OnScreen(const Label& label) {
    const Rect text = label.TextBounds();
    // A mirrored node can swap the two corners, so they are sorted again before the rectangle is
    // made.
    const Vec2 one(label.GetNode()->ToWorld(Vec3(text.Min(), 0)));
    const Vec2 other(label.GetNode()->ToWorld(Vec3(text.Max(), 0)));
    return Rect::Between(glm::min(one, other), glm::max(one, other));
}

bool IsOffScreen(const Rect& area) {
    // A label that is partly on the screen stays in.
    return area.Right() < 0 || area.Top() < 0 || area.x > static_cast<float>(Screen::Width()) ||
           area.y > static_cast<float>(Screen::Height());
}

bool ShareCanvas(const Label& a, const Label& b) {
    // Nested canvases under one root count as the same canvas. Texts under different roots, such
    // as a window above another screen, may cover each other without a finding.
    return a.GetNode()->GetInParents<Canvas>()->Root() ==
           b.GetNode()->GetInParents<Canvas>()->Root();
}

/// How much of the smaller one is covered. Texts that only touch do not count.
float CoveredShare(const Rect& a, const Rect& b) {
    constexpr float kTouching = 2;
    const Rect common = a.Intersection(b);
    if (common.width <= kTouching || common.height <= kTouching) {
        return 0;
    }
    // Boxes of 100x20 and 40x20 with 10x20 in common give 200 / 800 = 0.25. The floor of 1 keeps
    // the division from a zero area.
    const float smaller = std::min(a.width * a.height, b.width * b.height);
    return common.width * common.height / std::max(1.0f, smaller);
}

}  // namespace

void ZARN_UiOverlapAudit::Boot() {
    if (IsAskedFor()) {
        CreatePersistent<ZARN_UiOverlapAudit>("~ZARN_UiOverlapAudit");
    }
}

void ZARN_UiOverlapAudit::Update() {
    if (!nextT.IsDue(Time::Unscaled())) {
        return;
    }
    Layout::RebuildNow();  // what was made in this frame has no place yet
    const std::vector<Box> boxes = CollectBoxes();
    for (std::size_t a = 0; a < boxes.size(); ++a) {
        // Starting at a + 1 compares each pair once and no label with itself.
        for (std::size_t b = a + 1; b < boxes.size(); ++b) {
            Compare(boxes[a], boxes[b]);
        }
    }
}

std::vector<ZARN_UiOverlapAudit::Box> ZARN_UiOverlapAudit::CollectBoxes() {
    std::vector<Box> boxes;
    for (const Handle<Label>& label : FindAll<Label>()) {
        if (!IsAudited(*label)) {
            continue;
        }
        const Rect area = OnScreen(*label);
        if (IsOffScreen(area)) {
            continue;
        }
        const std::string path = Path(*label);
        // Under the other overflow modes no finding is made here. An overflowing label still joins
        // the boxes below, so it can also turn up in a pair.
        if (label->Overflows() && label->GetFormat().overflow == TextOverflow::Overflow) {
            Report("TRAN " + path,
                   fmt::format("[UIOVL] TRAN khung: {} | '{}'", path, Short(*label)));
        }
        boxes.push_back({.t = label, .r = area, .path = path});
    }
    return boxes;
}

void ZARN_UiOverlapAudit::Compare(const Box& a, const Box& b) {
    constexpr float kLeastShare = 0.12f;
    const float ratio = CoveredShare(a.r, b.r);
    // A label inside another's node is taken to belong with it and is not reported.
    if (ratio < kLeastShare || a.t->GetNode()->IsInside(b.t->GetNode()) ||
        b.t->GetNode()->IsInside(a.t->GetNode()) || !ShareCanvas(*a.t, *b.t)) {
        return;
    }
    // The sorted paths make one key for a pair whichever label was found first. Labels with equal
    // paths share their keys, so only the first such finding is logged.
    const auto& [first, second] = std::minmax(a.path, b.path);
    Report(first + "|" + second,
           fmt::format("[UIOVL] DE NHAU {}%: {} '{}'  x  {} '{}'", RoundToInt(ratio * 100), a.path,
                       Short(*a.t), b.path, Short(*b.t)));
}

void ZARN_UiOverlapAudit::Report(const std::string& key, const std::string& message) {
    constexpr int kMostFindings = 400;
    // The limit covers both kinds of finding together. Once it is reached the insertion is skipped
    // too, so the set stops growing.
    if (Count(seen) < kMostFindings && seen.insert(key).second) {
        Log::Info("{}", message);
    }
}

}  // namespace Orvessa::Keepwright
