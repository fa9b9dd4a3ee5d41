// The look of the message box's five layouts.
#include "stage/canvas_order.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// One row of `kDesigns`: a row that sets only the name gets one button and no input.
struct Design {
    const char* name;
    int buttons = 1;
    bool hasInput = false;
};

/// In the order of the layouts' numbers.
constexpr Design kDesigns[] = {{.name = "Retry"},
                               {.name = "Notice"},
                               {.name = "Code", .buttons = 2, .hasInput = true},
                               {.name = "Question", .buttons = 2},
                               {.name = "Name", .buttons = 2, .hasInput = true}};

constexpr Vec2 kPlainSize{920, 420};
constexpr float kInputRoom = 110;
constexpr Vec2 kButtonSize{300, 88};
constexpr float kButtonStep = 340;
constexpr float kButtonRise = 92;

MessageBox::Layout BuildLayout(Handle<Node> elements, const Design& design) {
    const Vec2 size = kPlainSize + Vec2(0, design.hasInput ? kInputRoom : 0);
    const Handle<Node> panel =
        Template::AddPlate(elements, design.name, Centered(size), Template::Plate::Wood);
    MessageBox::Layout layout{.name = design.name, .panel = panel};

    layout.texts = {Template::AddLabel(panel, "Text", Edges{70, 50, 850, 240}, "Message Text",
                                       {.size = 36, .wrap = true})};
    // The divider stays between the content and the buttons. An input at 250 to 330 makes the
    // panel 110 taller, so the divider moves by the same 110, from 240-268 to 350-378, and lies
    // below the input.
    Kit::Pic(panel, "Rule", ZARN_Art::S("zarn_divider"),
             Edges{210, 240, 710, 268}.Moved(0, size.y - kPlainSize.y));
    if (design.hasInput) {
        layout.inputs = {Template::AddInput(panel, "Input", Edges{140, 250, 780, 330}, "")};
    }
    for (int i = 0; i < design.buttons; ++i) {
        // Spreads the buttons evenly about the middle: one stands at x = 0, two stand at -170 and
        // 170, which leaves 40 between them at a width of 300.
        const float x = kButtonStep * (i - (design.buttons - 1) / 2.0f);
        layout.buttons.push_back(
            Template::AddButton(panel, "Button" + std::to_string(i),
                                Placement::At(Anchor::kBottom, {x, kButtonRise}, kButtonSize),
                                "Button Text", {.primary = i == 0}));
    }
    return layout;
}

}  // namespace

Handle<MessageBox> BuildMessageBox() {
    const Handle<Node> canvas = Kit::MakeCanvas("MessageCanvas", CanvasOrder::kMessageBox);
    const auto [root, elements] = Template::AddScreen(canvas, "MessageBox");
    const Handle<Image> dim = Template::AddDim(elements);
    MessageBox::Parts parts{
        .elements = elements, .backgroundImage = dim, .backgroundButton = Kit::Clickable(dim, {})};
    // This button sits on the dim itself, so without this a press on the background could change
    // the look of the whole dim.
    parts.backgroundButton->transition = Transition::None;
    // The place in `layouts` is the layout's number, so `kDesigns` must keep the order of `kRetry`
    // = 0 to `kNameEntry` = 4.
    for (const Design& design : kDesigns) {
        parts.layouts.push_back(BuildLayout(elements, design));
    }
    return root->Add<MessageBox>(std::move(parts));
}

}  // namespace Orvessa::Keepwright
