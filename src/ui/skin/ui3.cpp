/*
 * Supplies the sprites of the third art set and fits the home screen's counters to them. The
 * command-line options choose between tubes, a plate and a bar. On each sweep ZARN_HudTubes::Apply
 * picks a layout function for every counter it finds; that function sets the parts as fractions of
 * the counter, and for resources and trophies ends by placing the captions around the number.
 * Loaded sprites and the caption decisions are remembered between sweeps.
 */
#include "ui/skin/ui3.hpp"

#include <unordered_map>

#include <fmt/format.h>

#include "core/unicode.hpp"
#include "engine/platform/screen.hpp"
#include "engine/ui/label.hpp"
#include "ui/art.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The form of a resource counter without a tube: "a", a plate, or "b", a bar.
constexpr TextOption CounterForm{"-zarnui3bar", "b"};

/// The variant of the tubes; any word but "a", "b" and "c" takes them away.
constexpr TextOption Variant{"-zarnui3tube", ZARN_HudTubes::DEFAULT};

constexpr float kLargestValueSize = 22;
constexpr float kSmallestCaption = 9;
constexpr float kLargestCaption = 15;
constexpr float kNumberGap = 10;
// Stands in for the number's width plus gap while the label has drawn nothing yet.
constexpr float kEmptyNumberRoom = 40;

/// Makes a part fill a box of fractions of its parent.
void Span(Handle<LayoutRect> part, Vec2 min, Vec2 max) {
    // With zero offsets the part fills its anchor box exactly and follows the parent's size. A
    // counter that lacks the part is skipped.
    if (part) {
        part->SetAnchors(min, max);
        part->SetOffsets(Vec2(0.0f), Vec2(0.0f));
    }
}

void Span(Handle<Node> bar, std::string_view path, Vec2 min, Vec2 max) {
    Span(bar->Find<LayoutRect>(path), min, max);
}

void CapFontSize(Handle<Label> value) {
    if (value && value->FontSize() > kLargestValueSize) {
        value->SetFontSize(kLargestValueSize);
    }
}

void LayOutResource(Handle<Node> bar) {
    const Vec2 strip = ZARN_HudTubes::FillY();
    Span(bar, "Background", {0.13f, 0}, {0.9f, 1});
    // These fractions are of the background, not of the counter: 0.06 to 0.94 of a background from
    // 0.13 to 0.9 comes to about 0.18 to 0.85 of the counter.
    Span(bar, "Background/Image", {0.06f, strip[0]}, {0.94f, strip[1]});
    Span(bar, "Icon", {0.83f, 0.06f}, {1, 0.94f});
    Span(bar, "Text", {0.15f, 0.16f}, {0.81f, 0.84f});
    Span(bar, "ButtonAdd", {0, 0.16f}, {0.13f, 0.84f});
    if (const Handle<Label> value = bar->Find<Label>("Text")) {
        value->SetAlign(TextAlign::Right);
        // A label that sizes itself is left to do so.
        if (!value->GetFormat().autoSize) {
            CapFontSize(value);
        }
    }
    // Comes last because the captions take their box and their free room from the number's final
    // place.
    ZARN_HudTubes::Cap(bar, "Text", /*leftPad=*/16, /*allowBelow=*/true);
}

void LayOutExperience(Handle<Node> bar) {
    const Vec2 strip = ZARN_HudTubes::FillY();
    CapFontSize(bar->Find<Label>("Text"));
    Span(bar, "Background", {0.09f, 0}, {0.98f, 1});
    Span(bar, "Background/Image", {0.08f, strip[0]}, {0.95f, strip[1]});
    Span(bar, "Text", {0.21f, 0.16f}, {0.93f, 0.84f});
}

void LayOutTrophies(Handle<Node> bar) {
    Span(bar, "Background", {0.09f, 0}, {0.74f, 1});
    Span(bar, "Text", {0.21f, 0.16f}, {0.69f, 0.84f});
    if (const Handle<Label> value = bar->Find<Label>("Text")) {
        CapFontSize(value);
        value->SetAlign(TextAlign::Right);
    }
    ZARN_HudTubes::Cap(bar, "Text", /*leftPad=*/6, /*allowBelow=*/false);
}

/// Whether the caption, at its smallest, fits in `room` less a number of six digits.
bool FitsBeside(Label& caption, const Label& value, float room, float numberRoom) {
    // Measures at the smallest size by switching auto-sizing off for a moment, then restores the
    // format. The caller must have set the auto-size range first, since minSize is read from it.
    const TextFormat format = caption.GetFormat();
    caption.SetAutoSize(false);
    caption.SetFontSize(format.minSize);
    const float width = caption.PreferredSizeOf(caption.Text()).x;
    caption.SetFormat(format);
    // Reserving six digits keeps the answer valid while a short number grows. With a room of 114
    // and "000000" 66 wide, the number takes 76, and the caption fits if it is at most 38 wide.
    return width <= room - std::max(numberRoom, value.PreferredSizeOf("000000").x + kNumberGap);
}

void LayOutCaption(Label& caption, const Label& value, float leftPad, bool allowBelow) {
    static std::unordered_map<std::string, bool> capBelow;
    caption.SetAlign(TextAlign::Left);
    caption.SetAutoSize(kSmallestCaption, kLargestCaption);

    const Handle<LayoutRect> box = value.GetRect();
    const float drawn = value.TextBounds().width;
    const float numberRoom = drawn > 0 ? drawn + kNumberGap : kEmptyNumberRoom;
    // A new screen size or text makes a new key, and so a new measurement. A changing number does
    // not, which keeps the caption from jumping between the two places.
    const std::string key =
        fmt::format("{}:{}x{}:{}", caption.Id(), Screen::Width(), Screen::Height(), caption.Text());
    if (!capBelow.contains(key)) {
        caption.SetMargins({});
        capBelow[key] =
            allowBelow && !FitsBeside(caption, value, box->Width() - leftPad, numberRoom);
    }

    if (capBelow[key]) {
        // On a counter 50 high this box runs from 15 below the bottom edge to 6 above it.
        Span(caption.GetRect(), {box->AnchorMin().x, -0.3f}, {box->AnchorMax().x, 0.12f});
    } else {
        Span(caption.GetRect(), box->AnchorMin(), box->AnchorMax());
    }
    // Beside the number, both share one box and only the margins part them. So the right margin
    // follows the drawn width on every call: a number 48 wide reserves 58.
    caption.SetMargins({.left = leftPad, .right = capBelow[key] ? 0 : numberRoom});
}

}  // namespace

Ref<Sprite> ZARN_Ui3::S(const std::string& name, SpriteBorder border) {
    static std::map<std::string, Ref<Sprite>> sprites;
    // A sprite that failed to load is stored as null as well, so it is not tried again.
    if (!sprites.contains(name)) {
        sprites[name] = LoadWholeSprite("ZARN_UI3/" + name, name, border);
    }
    return sprites[name];
}

Ref<Sprite> ZARN_Ui3::Bamboo() {
    // If the tube's art is missing, this falls through to the plate or bar.
    if (Ref<Sprite> tube = ZARN_HudTubes::On() ? ZARN_HudTubes::Tube() : nullptr) {
        return tube;
    }
    return CounterForm() == "a" ? S("ui3_bamboo_plate", {80, 12, 80, 12})
                                : S("ui3_bamboo_bar", {86, 12, 86, 12});
}

Handle<Button> ZARN_Ui3::Proxy(const std::string& key) {
    // Uses find, so that asking for an unknown key does not add an empty entry.
    const auto found = proxies.find(key);
    return found == proxies.end() ? Handle<Button>() : found->second;
}

std::string ZARN_HudTubes::Opt() {
    // Case does not matter: "B" selects "b".
    const std::string variant = Unicode::ToLower(Variant());
    return variant == "a" || variant == "b" || variant == "c" ? variant : "";
}

bool ZARN_HudTubes::On() {
    return ZARN_Ui3::On() && !Opt().empty();
}

Ref<Sprite> ZARN_HudTubes::Tube() {
    // With an empty variant the name would lack its letter, so On() is to be checked first, as
    // Bamboo does.
    return ZARN_Ui3::S("ui3_tube_" + Opt(), {.left = 26, .right = 26});
}

Ref<Sprite> ZARN_HudTubes::Fill() {
    return ZARN_Ui3::S("ui3_tubefill", {.left = 30, .right = 30});
}

Vec2 ZARN_HudTubes::FillY() {
    return Opt() == "c" ? Vec2(0.32f, 0.38f) : Vec2(0.27f, 0.35f);
}

void ZARN_HudTubes::Apply() {
    constexpr std::pair<const char*, void (*)(Handle<Node>)> kBars[] = {
        {"UI_Resource_Gold", LayOutResource}, {"UI_Resource_Elixir", LayOutResource},
        {"UI_Resource_Dark", LayOutResource}, {"UI_Resource_Gem", LayOutResource},
        {"UI_Resource_Xp", LayOutExperience}, {"UI_Resource_Trophie", LayOutTrophies}};

    // With the tubes off or the home screen not active there is nothing to lay out.
    const Handle<Node> home = On() ? Node::FindActive("Canvas/Main/Elements") : Handle<Node>();
    if (!home) {
        return;
    }
    for (const auto& [name, layOut] : kBars) {
        if (const Handle<Node> bar = home->Find(name)) {
            layOut(bar);
        }
    }
}

void ZARN_HudTubes::Cap(Handle<Node> bar, const std::string& valueName, float leftPad,
                        bool allowBelow) {
    const Handle<Label> value = bar->Find<Label>(valueName);
    for (const Handle<Node>& child : bar->Children()) {
        const Handle<Label> caption = child->Get<Label>();
        if (value && caption && child->Name().starts_with("~ZARN_Cap_")) {
            LayOutCaption(*caption, *value, leftPad, allowBelow);
        }
    }
}

}  // namespace Orvessa::Keepwright
