/*
 * Chooses the look of labels, images and buttons from their node names, their sizes and the names
 * of the nodes above them. The three Apply overloads are the way in: AddLabel calls the one for
 * labels at once, and ZARN_Theme's sweep calls all three for new widgets. Chain supplies the
 * lower-case names that the rules search, so renaming a node can change its look. An image whose
 * sprite is already one of the theme's is left alone, which makes a second pass over a dressed
 * button harmless.
 */
#include "ui/theme/theme_style.hpp"

#include <algorithm>

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright::ThemeStyle {
namespace {

constexpr float kTallestBar = 70;
constexpr float kWidestPanelBackground = 900;
constexpr Vec2 kLargestWoodPanel{420, 340};

const char* BarSprite(const Image& image) {
    // Gold and elixir may be named by the parent, but health only by the image itself. "Fill" in
    // "ElixirBar" gets the elixir bar; a Filled "Fill" in "HealthBar" gets the gold one.
    const std::string withParent = Chain(image.GetNode(), 2);
    if (Strings::ContainsAny(withParent, {"gold"})) {
        return "zarn_bar_gold";
    }
    if (Strings::ContainsAny(withParent, {"elixir"})) {
        return "zarn_bar_elixir";
    }
    if (Strings::ContainsAny(Chain(image.GetNode(), 1), {"health", "hp", "damage"})) {
        return "zarn_bar_son";
    }
    return image.type == ImageType::Filled ? "zarn_bar_gold" : "zarn_bar_bg";
}

/// Null for an image that is no plate.
const char* PlateSprite(const Image& image) {
    const std::string name = Chain(image.GetNode(), 1);
    const Vec2 size = image.GetRect()->Size();
    // This must precede the search for "back", which "background" contains. At 1000 wide a
    // background becomes the dim; at exactly 900 it goes on to the rules below.
    if (size.x > kWidestPanelBackground && Strings::ContainsAny(name, {"background"})) {
        return "zarn_dim";
    }
    // Looks at the image and up to three nodes above it, and wins over the panel names that
    // follow.
    if (Strings::ContainsAny(Chain(image.GetNode(), 4), {"resource"})) {
        return "zarn_panel_slot";
    }
    if (Strings::ContainsAny(name, {"panel", "popup", "window", "frame", "box", "bg", "back",
                                    "holder", "content"})) {
        // Both limits are inclusive: 420 x 340 is still wood, 421 x 340 is paper.
        const bool small = size.x <= kLargestWoodPanel.x && size.y <= kLargestWoodPanel.y;
        return small ? "zarn_panel_wood" : "zarn_panel_paper";
    }
    return nullptr;
}

void Show(Image& image, const char* sprite, ImageType type) {
    image.sprite = ZARN_Art::S(sprite);
    image.type = type;
    // White clears an earlier tint, so the sprite shows its own colours.
    image.color = kWhite;
}

/// A button without a label keeps its picture, on top of the plate that it is about to get.
void KeepIcon(Handle<Node> button, const Image& image) {
    constexpr float kMarginAlone = 0.19f;
    constexpr float kMarginBehindOthers = 0.025f;
    if (button->GetInTree<Label>(Inactive::Include) || !image.sprite || button->Find(kIconName)) {
        return;
    }
    // The children are counted before the icon joins them. Alone, it covers 62% of each side;
    // behind others, 95%.
    const float margin = button->ChildCount() == 0 ? kMarginAlone : kMarginBehindOthers;
    const Handle<Node> icon =
        Kit::Raw(button, kIconName, image.sprite, Fractions(Vec2(margin), Vec2(1 - margin)));
    icon->SetAsFirstSibling();
}

/// The lacquer or the wooden plate, in all the button's states.
void Dress(Button& button, bool primary) {
    // The caller has checked that the target is an image.
    Image& image = *button.target.As<Image>();
    Show(image, primary ? "zarn_btn_primary" : "zarn_btn_normal", ImageType::Sliced);
    button.transition = Transition::SpriteSwap;
    // Hovered or selected, it shows the image's own sprite, also after the skin has replaced that.
    button.sprites = {
        .pressed = ZARN_Art::S(primary ? "zarn_btn_primary_pressed" : "zarn_btn_pressed"),
        .disabled = ZARN_Art::S("zarn_btn_disabled")};
}

}  // namespace

std::string Chain(Handle<Node> node, int depth) {
    std::string names;
    // Stops early at the top of the tree, and gives an empty string for a null node. With depth 2,
    // "Fill" in "GoldBar" gives "fill/goldbar/"; the slash keeps a word from matching across two
    // names.
    for (; node && depth > 0; node = node->Parent(), --depth) {
        names += Unicode::ToLower(node->Name()) + "/";
    }
    return names;
}

bool IsOurs(const Image& image) {
    return image.sprite && image.sprite->Name().starts_with("zarn_");
}

bool LooksLikeIcon(const Image& image) {
    constexpr float kLargestSide = 110;
    constexpr float kLargestDifference = 22;
    const Vec2 size = image.GetRect()->Size();
    // A fitting name is enough at any size. Otherwise the image must be small and nearly square:
    // 100 x 80 passes, 100 x 70 does not.
    return Strings::ContainsAny(Chain(image.GetNode(), 1),
                                {"icon", "sprite", "avatar", "flag", "logo", "badge", "pattern",
                                 "banner", "image", "thumb", "picture", "star"}) ||
           (size.x < kLargestSide && size.y < kLargestSide &&
            std::abs(size.x - size.y) < kLargestDifference);
}

void Apply(Label& label) {
    const std::string name = Chain(label.GetNode(), 1);
    const std::string above = Chain(label.GetNode()->Parent(), 2);
    label.color = Strings::ContainsAny(above, {"info", "detail"}) ? TXT_PAPER : TXT;
    // Comes second so that gold wins: a "Cost" below "Info" is gold, not dark.
    if (Strings::ContainsAny(above, {"resource"}) ||
        Strings::ContainsAny(name, {"amount", "count", "cost", "price", "value"})) {
        label.color = GOLD;
    }

    TextFormat format = label.GetFormat();
    format.bold = true;
    format.autoSize = true;
    // Size 30 shrinks to 15 at the least; size 12 is raised to 14 with a minimum of 9, and an
    // unset size counts as 20.
    format.maxSize = std::max(format.size > 0 ? format.size : 20.0f, 14.0f);
    format.minSize = std::max(format.maxSize / 2, 9.0f);
    format.lineSpacing = std::max(format.lineSpacing, 6.0f);
    format.characterSpacing = std::max(format.characterSpacing, 1.5f);
    label.SetFormat(format);
}

void Apply(Image& image) {
    // A button's own image is left to the overload for buttons, which must still find the original
    // picture to keep it.
    if (IsOurs(image) || image.GetNode()->Get<Button>() || LooksLikeIcon(image)) {
        return;
    }
    const std::string name = Chain(image.GetNode(), 1);
    const bool isLow = image.GetRect()->Height() < kTallestBar;
    if (Strings::ContainsAny(name, {"fill"}) || (Strings::ContainsAny(name, {"bar"}) && isLow)) {
        const bool filled = image.type == ImageType::Filled;
        // A Filled image stays Filled, so that its fill amount goes on working.
        Show(image, BarSprite(image), filled ? ImageType::Filled : ImageType::Sliced);
    } else if (const char* plate = PlateSprite(image)) {
        Show(image, plate, ImageType::Sliced);
    }
}

void Apply(Button& button) {
    const Handle<Image> image = button.target.As<Image>();
    if (!image || IsOurs(*image)) {
        return;
    }
    const Handle<Node> node = button.GetNode();
    // Must run before Dress, which overwrites the sprite that is kept here.
    KeepIcon(node, *image);
    Dress(button, Strings::ContainsAny(Chain(node, 1),
                                       {"battle", "confirm", "upgrade", "train", "buy", "ok",
                                        "start", "search", "accept", "find", "attack"}));
    // The sweep styles labels before buttons, so this cream replaces the colour chosen by name.
    for (const Handle<Label>& label : node->GetAllInTree<Label>(Inactive::Include)) {
        label->color = CREAM;
        label->SetBold(true);
    }
}

}  // namespace Orvessa::Keepwright::ThemeStyle
