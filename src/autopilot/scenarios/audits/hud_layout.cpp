/*
 * Writes the layout of selected HUD blocks to a text file and takes a matching picture. RunHudDump
 * picks blocks by name under one fixed path, and HdDump walks each block depth first, adding the
 * rectangle, image and label details a node has. The text is gathered in full before it is saved.
 */
#include <array>

#include "autopilot/scenarios/audits/phases.hpp"
#include "core/contains_any.hpp"
#include "core/unicode.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {
namespace {

// Counted from 0 at the block itself, so the deepest line written sits five levels below it.
constexpr int kDeepest = 5;

bool IsDumped(std::string_view name) {
    constexpr std::array kStarts{"UI_Resource", "UI_Shield", "UI_Builders"};
    constexpr std::array kParts{"Trophi", "Name", "Level", "Xp"};
    return Strings::StartsWithAny(name, kStarts) || Strings::ContainsAny(name, kParts);
}

std::string PartLine(const LayoutRect& rect) {
    const Rect screen = Rect::Between(rect.WorldCorners()[0], rect.WorldCorners()[2]);
    const auto pair = [](Vec2 value, int decimals) {
        return fmt::format("({:.{}f}, {:.{}f})", value.x, decimals, value.y, decimals);
    };
    return fmt::format(" a({}-{}) pos{} size{} scr[{:.0f},{:.0f} {:.0f}x{:.0f}]",
                       pair(rect.AnchorMin(), 2), pair(rect.AnchorMax(), 2),
                       pair(rect.AnchoredPosition(), 0), pair(rect.SizeOffset(), 0), screen.x,
                       screen.y, screen.width, screen.height);
}

// The name table must keep the order of ImageType, as the value is used as an index and at()
// throws beyond the end. Clamping keeps alpha within 00 to FF.
std::string PartLine(const Image& image) {
    constexpr std::array kTypeNames{"Simple", "Sliced", "Tiled", "Filled"};
    const bool filled = image.type == ImageType::Filled;
    return fmt::format(" IMG({} {}{} col{}{:02X})", image.sprite ? image.sprite->Name() : "-",
                       kTypeNames.at(static_cast<std::size_t>(image.type)),
                       filled ? fmt::format(" fill{:.2f}", image.fillAmount) : "",
                       image.color.ToHex(), RoundToInt(Clamp01(image.color.a) * 255));
}

std::string PartLine(const Label& label) {
    constexpr std::array kAlignNames{"TopLeft", "Top",        "TopRight", "Left",       "Center",
                                     "Right",   "BottomLeft", "Bottom",   "BottomRight"};
    return fmt::format(" TXT('{}' {:.0f} {})", label.Text(), label.FontSize(),
                       kAlignNames.at(static_cast<std::size_t>(label.GetFormat().align)));
}

// Lets HdDump chain the three kinds of part without testing for each: a missing one yields an
// empty string.
template <class T>
std::string PartLineIfAny(const Node& node) {
    const Handle<T> part = node.Get<T>();
    return part ? PartLine(*part) : "";
}

/// A line for the node, and one for each below it.
std::string HdDump(const Node& node, int depth) {
    // A node that is switched off is still written, marked " [off]", and its children are visited
    // like any others.
    std::string lines = std::string(2 * depth, ' ') + node.Name() +
                        (node.ActiveSelf() ? "" : " [off]") + PartLineIfAny<LayoutRect>(node) +
                        PartLineIfAny<Image>(node) + PartLineIfAny<Label>(node) + "\n";
    if (depth < kDeepest) {
        for (const Handle<Node>& child : node.Children()) {
            lines += HdDump(*child, depth + 1);
        }
    }
    return lines;
}

}  // namespace

Steps RunHudDump(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 40, "ve thanh");
    co_await Seconds(4);
    std::string text;
    const Handle<Node> hud = Node::FindActive("Canvas/Main/Elements");
    // A missing HUD is treated as one without blocks, so the file is still written, but empty.
    for (const Handle<Node>& block : hud ? hud->Children() : std::vector<Handle<Node>>()) {
        if (IsDumped(block->Name())) {
            text += HdDump(*block, 0);
        }
    }
    run.Save(run.PathFor("hud_dump.txt"), text);
    run.L("HUD_DUMP {} ky tu", Unicode::Length(text));
    co_await run.Shot("HUD_DUMP");
}

}  // namespace Orvessa::Keepwright
