/*
 * Builds the canvases and widgets that screens are made of, and moves icons to stay beside or
 * above other rectangles. Images leave `Panel` and `Raw` with pointer catching off; `Clickable`
 * switches it on and adds the button, and both `Btn` and `HitArea` go through it. The variants
 * that take `Edges` hand over to those that take a `Placement`, into which `Edges` converts by
 * itself. Two results are kept in function statics and shared by all callers: the text font and
 * the home screen's buttons.
 */
#include "ui/kit.hpp"

#include <algorithm>
#include <unordered_map>

#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "ui/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Wide screens scale by height and narrow ones by width, so the reference layout always fits.
class ZARN_UiAspect : public Component {
public:
    /// 1 to match the height, 0 to match the width.
    static float Match() {
        // A little under 16/9 = 1.7777778, so that a 16:9 screen does not fall on the narrow side
        // through rounding. 1920x1080 gives 1, while 1600x1200, at 1.33, gives 0.
        constexpr float kNearlySixteenToNine = 1.7677778f;
        const Vec2 size = Screen::Size();
        // The height is tested first, so a window without height never reaches the division and
        // counts as narrow.
        return size.y >= 1 && size.x / size.y >= kNearlySixteenToNine ? 1.0f : 0.0f;
    }

private:
    // The scaler is looked up just once, so it must be on the node before this component is added;
    // `MakeCanvas` keeps that order.
    void OnCreated() override { scaler_ = GetNode()->Get<CanvasScaler>(); }

    void Update() override {
        // `seenSize_` starts at zero, so the first update with a real screen size sets the match;
        // after that only a resize does.
        if (scaler_ && Screen::Size() != seenSize_) {
            seenSize_ = Screen::Size();
            scaler_->match = Match();
        }
    }

    Handle<CanvasScaler> scaler_;
    Vec2 seenSize_{0.0f};
};

constexpr Color kPrimaryLabel{1.0f, 0.95f, 0.85f, 1.0f};
constexpr float kSmallestIcon = 16;
constexpr float kIconIndent = 2;

/// Lets a one-line label shrink, so that it stays on one line beside an icon.
void ShrinkToOneLine(Label& label) {
    // The label may shrink to 60% of its size, but the limit is not set below 10: size 36 may go
    // down to 21.6, size 14 only to 10 instead of 8.4.
    constexpr float kSmallestShare = 0.6f;
    constexpr float kSmallestSize = 10;
    if (label.Text().find('\n') == std::string::npos) {
        const float size = label.GetFormat().size;
        label.SetAutoSize(std::max(kSmallestShare * size, kSmallestSize), size);
        label.SetWrap(false);
    }
}

/// A font for another script, or the system's.
bool IsStandIn(const Font& font) {
    return Strings::ContainsAny(font.Name(), {"Arabic", "Hebrew", "Liberation"}) ||
           font.Name().starts_with("~ZARN_SYS");
}

/// Among equals, the one met first.
Ref<Font> MostUsedFont() {
    // Holds one entry per label, not per font, so counting equal entries gives a font's number of
    // uses.
    std::vector<Ref<Font>> used;
    for (const Handle<Label>& label : FindAll<Label>(Inactive::Include)) {
        if (label->GetFont() && !IsStandIn(*label->GetFont())) {
            used.push_back(label->GetFont());
        }
    }
    const auto uses = [&](const Ref<Font>& font) { return std::ranges::count(used, font); };
    return used.empty() ? nullptr : *std::ranges::max_element(used, {}, uses);
}

// Tries the most definite choice first: a font named exactly "SDF", then one whose family contains
// "Alata", then the font most labels use, and at last the engine's default.
Ref<Font> FindTextFont() {
    const std::vector<Ref<Font>> fonts = Font::Loaded();
    if (const auto named = std::ranges::find(fonts, "SDF", &Font::Name); named != fonts.end()) {
        return *named;
    }
    for (const Ref<Font>& font : fonts) {
        if (Strings::Contains(font->FamilyName(), "Alata")) {
            return font;
        }
    }
    const Ref<Font> mostUsed = MostUsedFont();
    return mostUsed ? mostUsed : Font::Default();
}

/// Smaller moves are not made, so that a pinned icon does not tremble. In screen pixels.
constexpr float kDeadBand = 0.5f;

}  // namespace

// The match is passed to the scaler at once, so the canvas has the right scale before
// `ZARN_UiAspect` has its first update.
Handle<Canvas> ZARN_UIKit::MakeCanvas(std::string name, int order) {
    const Handle<Node> node = Node::Create(std::move(name));
    const Handle<Canvas> canvas = node->Add<Canvas>(order);
    node->Add<CanvasScaler>(kReferenceSize, ZARN_UiAspect::Match());
    node->Add<ZARN_UiAspect>();
    return canvas;
}

Handle<Canvas> ZARN_UIKit::MakePage(std::string name, int order, Action close, Stage::Panel panel) {
    const Handle<Canvas> canvas = MakeCanvas(std::move(name), order);
    canvas->GetNode()->Add<Stage::Page>(std::move(close), panel);
    return canvas;
}

Handle<LayoutRect> ZARN_UIKit::SafeLayer(Handle<Node> canvas) {
    return AddRect(canvas, "Elements");
}

Handle<LayoutRect> ZARN_UIKit::Root(Handle<Node> parent) {
    return AddRect(parent, "Root1920");
}

// An empty sprite name gives a plain area of the colour. Slicing is set only when a sprite was
// really found, so a missing picture also falls back to the plain area.
Handle<Image> ZARN_UIKit::Panel(Handle<Node> parent, std::string name, std::string_view sprite,
                                const Placement& placement, Color color) {
    const Handle<Image> image = AddWidget<Image>(parent, std::move(name), placement, color);
    image->catchesPointer = false;
    image->sprite = sprite.empty() ? nullptr : ZARN_Art::S(sprite);
    if (image->sprite) {
        image->type = ImageType::Sliced;
    }
    return image;
}

Handle<Image> ZARN_UIKit::Box(Handle<Node> parent, std::string name, std::string_view sprite,
                              const Edges& edges, Color color) {
    return Panel(parent, std::move(name), sprite, edges, color);
}

Handle<Image> ZARN_UIKit::Veil(Handle<Node> parent, std::string name, Color color) {
    const Handle<Image> veil = Panel(parent, std::move(name), "zarn_white", {}, color);
    // Keeps presses from reaching what lies behind the veil.
    veil->catchesPointer = true;
    constexpr float kShowsWorld = 0.9f;  // up to this alpha
    // A veil at 0.8 still shows the world and stays plain; one at 0.95 is nearly a solid wall and
    // gets a surface.
    if (color.a > kShowsWorld) {
        AddRelief(veil);
    }
    return veil;
}

Handle<Image> ZARN_UIKit::Raw(Handle<Node> parent, std::string name, Ref<Sprite> sprite,
                              const Placement& placement) {
    const auto image = AddWidget<Image>(parent, std::move(name), placement, std::move(sprite));
    image->keepAspect = true;
    image->catchesPointer = false;
    return image;
}

Handle<Image> ZARN_UIKit::Pic(Handle<Node> parent, std::string name, Ref<Sprite> sprite,
                              const Edges& edges) {
    return Raw(parent, std::move(name), std::move(sprite), edges);
}

Handle<Label> ZARN_UIKit::Text(Handle<Node> parent, std::string name, std::string_view value,
                               float size, Color color, TextAlign align, const Placement& placement,
                               bool bold) {
    const TextFormat format{.size = size, .align = align, .bold = bold};
    const auto label = AddWidget<Label>(parent, std::move(name), placement, value, format, color);
    label->catchesPointer = false;
    ZARN_NoTheme::Mark(label);
    // Without a font the label keeps the one it was made with.
    if (Ref<Orvessa::Font> font = Font()) {
        label->SetFont(std::move(font));
    }
    return label;
}

Handle<Label> ZARN_UIKit::Txt(Handle<Node> parent, std::string name, std::string_view value,
                              float size, Color color, TextAlign align, const Edges& edges,
                              bool bold) {
    return Text(parent, std::move(name), value, size, color, align, edges, bold);
}

// The first font found serves for the rest of the run. If the choice falls to the most used font,
// only the labels that exist at that first call are counted. While nothing is found, each call
// searches again.
Ref<Font> ZARN_UIKit::Font() {
    static Ref<Orvessa::Font> font;
    if (!font) {
        font = FindTextFont();
        Log::Info("[ZARN_FONT] font chu ZARN: {}",
                  font ? font->Name() + " (" + font->FamilyName() + ")" : "null");
    }
    return font;
}

Handle<Button> ZARN_UIKit::Btn(Handle<Node> parent, std::string name, std::string_view label,
                               float fontSize, const Placement& placement, bool primary,
                               Action onClick) {
    const char* plate = primary ? "zarn_btn_primary" : "zarn_btn_normal";
    const Handle<Button> button =
        Clickable(Panel(parent, std::move(name), plate, placement), std::move(onClick));
    // If the pressed picture is missing, the button keeps its default transition instead of
    // swapping to nothing.
    if (auto pressed = ZARN_Art::S(primary ? "zarn_btn_primary_pressed" : "zarn_btn_pressed")) {
        button->transition = Transition::SpriteSwap;
        button->sprites = {.pressed = pressed, .disabled = ZARN_Art::S("zarn_btn_disabled")};
    }
    if (!label.empty()) {
        Text(button, "Label", label, fontSize, primary ? kPrimaryLabel : GOLD, TextAlign::Center,
             Placement::Inset(8, 4), kBold);
    }
    return button;
}

Handle<Button> ZARN_UIKit::Button4(Handle<Node> parent, std::string name, std::string_view label,
                                   float fontSize, const Edges& edges, bool primary,
                                   Action onClick) {
    return Btn(parent, std::move(name), label, fontSize, edges, primary, std::move(onClick));
}

// Call it once per button: each call adds another icon and pushes the label further right. Without
// an icon the button comes back unchanged.
Handle<Button> ZARN_UIKit::BtnIcon(Handle<Button> button, Ref<Sprite> icon, float pad) {
    if (!button || !icon) {
        return button;
    }
    const Handle<LayoutRect> rect = button->GetRect();
    // A rectangle that reports no usable height is measured by its size offset, which can be
    // negative, hence the `abs` below. A height of 88 with a pad of 10 gives an icon of 68, whose
    // left edge stands at 12.
    const float height = rect->Height() > 1 ? rect->Height() : rect->SizeOffset().y;
    const float side = std::max(std::abs(height) - 2 * pad, kSmallestIcon);
    Raw(button, "Ic", std::move(icon),
        Placement::At(Anchor::kLeft, {pad + kIconIndent, 0}, Vec2(side), Anchor::kLeft));

    // Only the left edge moves, by the icon's side, so the label is centred in the room that
    // remains. A button made without a label has no such child.
    if (const auto labelRect = button->GetNode()->Find<LayoutRect>("Label")) {
        labelRect->SetOffsetMin(labelRect->OffsetMin() + Vec2(side, 0));
    }
    if (const auto label = button->GetNode()->Find<Label>("Label")) {
        ShrinkToOneLine(*label);
    }
    return button;
}

Handle<Button> ZARN_UIKit::HitArea(Handle<Node> parent, std::string name, const Edges& edges,
                                   Action onClick) {
    // The clear image is there only to be hit; `Clickable` makes it catch the pointer.
    const auto button = Clickable(Box(parent, std::move(name), "", edges, kClear), onClick);
    button->transition = Transition::None;
    ZARN_NoTheme::Mark(button);
    return button;
}

Handle<Button> ZARN_UIKit::Clickable(Handle<Image> image, Action onClick) {
    image->catchesPointer = true;
    const Handle<Button> button = image->GetNode()->Add<Button>();
    button->clicked.Connect(std::move(onClick));
    return button;
}

bool ZARN_UIKit::TemplatePopupOpen() {
    return Stage::AnyOpen(&Stage::PanelRow::hidesNotices);
}

// Finds a node of the home screen by name, active or not, and remembers it. The result is empty
// when there is no home screen, when the name is unknown, or while the wait after a failed search
// lasts.
Handle<LayoutRect> ZARN_UIKit::SceneButton(const std::string& name) {
    constexpr float kRetrySeconds = 1;
    static std::unordered_map<std::string, Handle<LayoutRect>> sceneBtn;
    static float sceneBtnRetry = 0;

    if (sceneBtn[name]) {
        return sceneBtn[name];
    }
    const Handle<Node> home = UiHooks::homeScreen();
    if (!home || Time::Unscaled() < sceneBtnRetry) {
        return {};
    }
    for (const auto& rect : home->GetAllInTree<LayoutRect>(Inactive::Include)) {
        const std::string& found = rect->GetNode()->Name();
        // One walk also remembers every node whose name begins with "Button_", so later requests
        // for those need no walk. Where names repeat, the last one met stays.
        if (found == name || found.starts_with("Button_")) {
            sceneBtn[found] = rect;
        }
    }
    if (!sceneBtn[name]) {
        // The wait is shared by all names: a miss for one also delays the search for others that
        // are not yet remembered. It spares a caller that asks every frame from walking the tree
        // each time.
        sceneBtnRetry = Time::Unscaled() + kRetrySeconds;
    }
    return sceneBtn[name];
}

// True means that there is a target to stand beside, even if the icon did not have to move; false
// leaves it where it was.
bool ZARN_UIKit::PinLeftOf(Handle<LayoutRect> icon, Handle<LayoutRect> target, float gapK) {
    if (!icon || !IfActive(target) || !icon->GetNode()->Parent()) {
        return false;
    }
    const Handle<Node> node = icon->GetNode();
    const Orvessa::Rect beside = target->WorldRect();
    const float halfWidth = icon->Width() * node->Parent()->WorldScale().x / 2;
    // `gapK` is a share of the icon's half width. With a half width of 20 and a `gapK` of 0.5, the
    // position lies 30 left of the target's left edge, which leaves a gap of 10 if the icon's
    // pivot is its middle.
    const Vec3 wanted{beside.x - (1 + gapK) * halfWidth, beside.Center().y, node->Position().z};
    if (glm::distance(wanted, node->Position()) > kDeadBand) {
        node->SetPosition(wanted);
    }
    return true;
}

// Only ever lifts the icon. If `PinLeftOf` moves the same icon, call it first, since it sets the
// height back to the target's middle.
void ZARN_UIKit::KeepAbove(Handle<LayoutRect> icon, Handle<Label> label, Handle<LayoutRect> floor,
                           float gapPx) {
    if (!icon || !label || !IfActive(floor) || label->TextBounds().width <= 0) {
        return;
    }
    const Orvessa::Rect ground = floor->WorldRect();
    // Measures the drawn text and not the label's rectangle, which may be larger than the words.
    const Vec3 low = label->GetNode()->ToWorld(Vec3(label->TextBounds().Min(), 0));
    const Vec3 high = label->GetNode()->ToWorld(Vec3(label->TextBounds().Max(), 0));
    // With the floor's top at 300, a gap of 4 and the text's bottom at 290, the icon rises by 14.
    // Text that is already high enough gives a negative lift, and text beside the floor fails the
    // test of x below.
    const float lift = ground.Top() + gapPx - low.y;
    if (low.x <= ground.Right() && high.x >= ground.x && lift > kDeadBand) {
        icon->GetNode()->SetPosition(icon->GetNode()->Position() + Vec3(0, lift, 0));
    }
}

// `edge` must not be 0, as it is divided by; 0.5 gives a multiplier of 2. The plate's alpha is
// read once, so a later change of it does not reach these layers.
void AddRelief(Handle<Image> plate, float edge) {
    const Color color = kWhite.WithAlpha(plate->color.a);
    const Handle<Image> bevel = Kit::Panel(plate, "Bevel", "zarn_bevel", {}, color);
    bevel->pixelsPerUnitMultiplier = 1 / edge;
    bevel->GetNode()->SetAsFirstSibling();
    const Handle<Image> grain = Kit::Panel(plate, "Grain", "zarn_grain", {}, color);
    grain->type = ImageType::Tiled;
    // Being put first after the bevel was, the grain ends up before it, and both come before the
    // plate's other children, such as a label.
    grain->GetNode()->SetAsFirstSibling();
}

void AddBandEdges(Handle<Image> plate) {
    constexpr float kLine = 2;
    AddRelief(plate, /*edge=*/0.5f);
    for (const float side : {0.0f, 1.0f}) {
        // 1 at the bottom and -1 at the top, so both lines grow into the plate: offsets 0 to 2 at
        // the bottom, -2 to 0 at the top.
        const float inward = 1 - 2 * side;
        Kit::Panel(plate, "Line", "zarn_white",
                   {.anchorMin = {0, side},
                    .anchorMax = {1, side},
                    .offsetMin = {0, std::min(0.0f, inward * kLine)},
                    .offsetMax = {0, std::max(0.0f, inward * kLine)}},
                   Kit::GOLD);
    }
}

Handle<Image> AddEdgedCard(Handle<Node> parent, const Edges& edges, Color color) {
    constexpr float kEdge = 6;
    const Handle<Image> card = Kit::Box(parent, "Card", "zarn_white", edges, color);
    AddRelief(card);
    // The strip is a sibling of the card, made after it so as to lie over its top 6 units. Whoever
    // moves or removes the returned card has to see to the strip as well.
    Kit::Box(parent, "Edge", "zarn_white", {edges.l, edges.t, edges.r, edges.t + kEdge},
             Kit::GOLD_D);
    return card;
}

}  // namespace Orvessa::Keepwright
