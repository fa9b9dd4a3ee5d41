/*
 * Runs a message box with several prepared layouts, one of which shows at a time. Open translates
 * the texts, fills the chosen layout and keeps the caller's callback. A button calls it with the
 * layout and button numbers; a close from elsewhere calls it with -1, -1. Buttons do not close the
 * box themselves: a callback that neither closes it nor opens another is put back, and the box
 * waits for the next press.
 */
#include "ui/dialogs/message_box.hpp"

#include <optional>
#include <utility>

#include "core/log.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/localization_vi.hpp"
#include "stage/canvas_order.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Gives each widget that exists the value of the same index.
template <class Widget, class Value, class Give>
void Deal(const std::vector<Handle<Widget>>& widgets, const std::vector<Value>& values, Give give) {
    // Stops at the shorter list, so two buttons given one text leave the second as it was.
    for (std::size_t i = 0; i < std::min(widgets.size(), values.size()); ++i) {
        if (widgets[i]) {
            give(*widgets[i], values[i]);
        }
    }
}

void WriteFirstLabel(Handle<Node> node, const std::string& text) {
    // A missing node gives an empty handle and nothing is written. Inactive labels count, since
    // the one wanted may be hidden at the moment.
    if (const auto label = node ? node->GetInTree<Label>(Inactive::Include) : Handle<Label>()) {
        label->SetText(text);
    }
}

/// Labels that still show their sample text get the first text or button label.
void ReplaceSamples(Handle<Node> panel, const MessageBox::Texts& texts,
                    const MessageBox::Texts& buttons) {
    for (const Handle<Label>& label : panel->GetAllInTree<Label>(Inactive::Include)) {
        const std::string shown = label->Text();
        // Samples are known by their exact text in either language; BuildLayout creates the
        // English ones.
        if (!texts.empty() && (shown == "Message Text" || shown == "Nội dung tin nhắn")) {
            label->SetText(texts.front());
        } else if (!buttons.empty() && (shown == "Button Text" || shown == "Nút")) {
            label->SetText(buttons.front());
        }
    }
}

// The plan of one layout. A keyboard in `input` also means that the layout has an input field.
struct Design {
    const char* name;
    int buttons = 1;
    std::optional<KeyboardLayout> input{};
};

/// In the order of the layouts' numbers.
constexpr Design kDesigns[] = {{.name = "Retry"},
                               {.name = "Notice"},
                               {.name = "Code", .buttons = 2, .input = KeyboardLayout::Ascii},
                               {.name = "Question", .buttons = 2},
                               {.name = "Name", .buttons = 2, .input = KeyboardLayout::Default}};

constexpr Vec2 kPlainSize{920, 420};
// Extra height for a layout with an input: 420 becomes 530.
constexpr float kInputRoom = 110;
constexpr Vec2 kButtonSize{300, 88};
constexpr float kButtonStep = 340;
constexpr float kButtonRise = 92;

MessageBox::Layout BuildLayout(Handle<Node> elements, const Design& design) {
    const Vec2 size = kPlainSize + Vec2(0, design.input ? kInputRoom : 0);
    const Handle<Node> panel =
        Template::AddPlate(elements, design.name, Centered(size), Template::Plate::Wood);
    MessageBox::Layout layout{.name = design.name, .panel = panel};

    layout.texts = {Template::AddLabel(panel, "Text", Edges{70, 50, 850, 222}, "Message Text",
                                       {.size = 36, .wrap = true})};
    // Moved down by the extra height, so with an input the rule runs from 350 to 378, below the
    // field that ends at 330. Without one it stays at 240.
    Kit::Pic(panel, "Rule", ZARN_Art::S("zarn_divider"),
             Edges{210, 240, 710, 268}.Moved(0, size.y - kPlainSize.y));
    if (design.input) {
        const Handle<InputField> input =
            Template::AddInput(panel, "Input", Edges{140, 250, 780, 330}, "");
        input->keyboard = *design.input;
        input->endsOnEscape = false;  // the key closes the box
        layout.inputs = {input};
    }
    for (int i = 0; i < design.buttons; ++i) {
        // Spreads the buttons evenly about the middle: one button gets 0, two get -170 and 170,
        // which leaves 40 between them. Dividing by 2.0f keeps the half that whole numbers would
        // lose.
        const float x = kButtonStep * (i - (design.buttons - 1) / 2.0f);
        layout.buttons.push_back(
            Template::AddButton(panel, "Button" + std::to_string(i),
                                Placement::At(Anchor::kBottom, {x, kButtonRise}, kButtonSize),
                                "Button Text", {.primary = i == 0}));
    }
    return layout;
}

}  // namespace

void MessageBox::Open(int index, float backgroundAlpha, bool cabBeClosedByBackgroundClick,
                      MessageButtonCallback callback, const Texts& texts, const Texts& buttons,
                      const Pictures& images, const Texts& inputs) {
    // Without a box the request is only logged, and the callback is dropped uncalled.
    if (!instance) {
        Log::Warning("[UI] this scene has no message box for layout {}", index);
        return;
    }
    instance->OpenLayout(index, backgroundAlpha, cabBeClosedByBackgroundClick, std::move(callback),
                         Vi(texts), Vi(buttons), images, Vi(inputs));
}

void MessageBox::Notice(const std::string& text) {
    // The callback has to close the box, as a button press alone does not. When the background
    // closes it, this same callback runs with the box already closed, and its Close does nothing.
    Open(kNotice, kUsualAlpha, true, [](int, int) { Close(); }, {text}, {"OK"});
}

void MessageBox::Refuse(const std::string& reason) {
    // An empty reason means there is nothing to refuse, so neither sound nor box follows.
    if (!reason.empty()) {
        SoundManager::Click();
        Notice(reason);
    }
}

void MessageBox::Close() {
    if (instance) {
        instance->CloseLayout();
    }
}

std::string MessageBox::GetInputValue(int layoutIndex, int inputIndex) {
    return instance ? instance->InputValue(layoutIndex, inputIndex) : std::string();
}

// For callers that want an empty field: opening and closing write nothing to it, so a former entry
// is not cleared there. An unknown layout number is ignored.
void MessageBox::ClearInputs(int layoutIndex) {
    if (instance && InRange(layoutIndex, instance->parts_.layouts)) {
        for (const Handle<InputField>& input : instance->parts_.layouts[layoutIndex].inputs) {
            input->SetText("");
        }
    }
}

// Works on its own copy, so the caller's list keeps its wording.
MessageBox::Texts MessageBox::Vi(Texts texts) {
    std::ranges::transform(texts, texts.begin(), LocalizationVI::Line);
    return texts;
}

void MessageBox::OnCreated() {
    instance = this;
    // Some must be answered.
    const auto close = [this] { BackgroundClicked(); };
    const auto page = parts_.elements->Add<Stage::Page>(close, Stage::Panel::Message);
    // The listeners are connected once for the life of the box and hold their numbers by value, so
    // the layouts must be complete before the component is created.
    for (int layout = 0; layout < Count(parts_.layouts); ++layout) {
        for (int button = 0; button < Count(parts_.layouts[layout].buttons); ++button) {
            AddButtonListener(layout, button);
        }
        for (const Handle<InputField>& input : parts_.layouts[layout].inputs) {
            // Submitting any input of a layout counts as pressing its button 0, the primary one.
            input->submitted.Connect(
                this, [=, this](const std::string&) { ButtonClicked(layout, /*buttonIndex=*/0); });
        }
    }
    if (parts_.backgroundButton) {
        parts_.backgroundButton->repeats = true;  // or the press after one too early would be lost
        parts_.backgroundButton->clicked.Connect(this, [this, page] {
            if (page->TakesPresses()) {
                BackgroundClicked();
            }
        });
    }
}

void MessageBox::AddButtonListener(int layoutIndex, int buttonIndex) {
    // A missing button is skipped, and the others keep their numbers.
    if (const Handle<Button> button = parts_.layouts[layoutIndex].buttons[buttonIndex]) {
        button->clicked.Connect(this, [=, this] { ButtonClicked(layoutIndex, buttonIndex); });
    }
}

void MessageBox::OpenLayout(int index, float backgroundAlpha, bool cabBeClosedByBackgroundClick,
                            MessageButtonCallback callback, const Texts& texts,
                            const Texts& buttons, const Pictures& images, const Texts& inputs) {
    // Lets ButtonClicked notice that its callback opened a box. The layout number could not tell,
    // as the new box may use the same layout.
    ++openGen_;
    if (!parts_.elements || !InRange(index, parts_.layouts)) {
        return;
    }
    if (parts_.backgroundImage) {
        parts_.backgroundImage->color.a = Clamp01(backgroundAlpha);
    }
    // When one box is opened over another, the earlier callback is replaced without being called.
    buttonCallback_ = std::move(callback);
    cabBeClosedByBackgroundClick_ = cabBeClosedByBackgroundClick;
    layout_ = index;
    const Layout& chosen = parts_.layouts[index];
    for (const Layout& layout : parts_.layouts) {
        // Compared by address, as `chosen` refers into this same list; so one panel is left active
        // and the rest are off.
        layout.panel->SetActive(&layout == &chosen);
    }

    Deal(chosen.texts, texts, [](Label& label, const auto& text) { label.SetText(text); });
    // Stands between the two deals on purpose: the texts are in place, and buttons still on their
    // sample all take the first label before each gets its own. A "Question" first opened with
    // just "OK" thus shows "OK" twice and not a sample.
    ReplaceSamples(chosen.panel, texts, buttons);
    Deal(chosen.buttons, buttons,
         [](Button& button, const auto& text) { WriteFirstLabel(button.GetNode(), text); });
    Deal(chosen.images, images, [](Image& image, const auto& sprite) { image.sprite = sprite; });
    Deal(chosen.inputs, inputs, [](InputField& input, const auto& text) {
        // These texts are hints for the placeholder; what the player typed is left alone.
        WriteFirstLabel(input.Parts().placeholder, text);
    });

    GetNode()->SetAsLastSibling();
    parts_.elements->SetActive(true);
    FocusInput();
}

void MessageBox::FocusInput() {
    // Needs an open layout, since -1 is no index. OpenLayout sets the number first, and
    // ButtonClicked tests it.
    if (const Layout& layout = parts_.layouts[layout_]; !layout.inputs.empty()) {
        layout.inputs.front()->Focus();
    }
}

void MessageBox::CloseLayout() {
    if (layout_ < 0) {
        return;
    }
    // The callback is taken out and the box marked closed before the call. A Close inside the
    // callback then stops at the test above, and a box that it opens keeps its own callback and
    // layout.
    const MessageButtonCallback callback = std::exchange(buttonCallback_, nullptr);
    parts_.elements->SetActive(false);
    layout_ = -1;
    if (callback) {
        callback(-1, -1);
    }
}

void MessageBox::ButtonClicked(int layoutIndex, int buttonIndex) {
    // Taken out while it runs, so that it is neither re-entered nor told of its own `Close`.
    MessageButtonCallback callback = std::exchange(buttonCallback_, nullptr);
    // Empty while an earlier press is still being handled, or when the caller gave none; the press
    // is then ignored.
    if (!callback) {
        return;
    }
    const int generation = openGen_;
    callback(layoutIndex, buttonIndex);
    // True only if the callback left the box as it was, for instance to have a name typed again.
    // After Close the layout is -1; after Open the number has moved on, and putting the old
    // callback back would overwrite the new one.
    if (layout_ >= 0 && openGen_ == generation) {
        buttonCallback_ = std::move(callback);
        FocusInput();
    }
}

void MessageBox::BackgroundClicked() {
    // The page's own close comes through here too, so a box that must be answered ignores both.
    // Close does not ask this flag.
    if (cabBeClosedByBackgroundClick_) {
        CloseLayout();
    }
}

// A wrong number or a missing field reads as an empty string, just like a field left blank, so
// callers cannot tell them apart.
std::string MessageBox::InputValue(int layoutIndex, int inputIndex) const {
    if (!InRange(layoutIndex, parts_.layouts)) {
        return {};
    }
    const auto& inputs = parts_.layouts[layoutIndex].inputs;
    return InRange(inputIndex, inputs) && inputs[inputIndex] ? inputs[inputIndex]->Text() : "";
}

Handle<MessageBox> BuildMessageBox() {
    const Handle<Node> canvas = Kit::MakeCanvas("MessageCanvas", CanvasOrder::kMessageBox);
    const auto [root, elements] = Template::AddPage(canvas, "MessageBox");
    const Handle<Image> dim = Template::AddDim(elements);
    // The veil itself is the background button. It gets no action here, because OnCreated connects
    // its click.
    MessageBox::Parts parts{
        .elements = elements, .backgroundImage = dim, .backgroundButton = Kit::Clickable(dim, {})};
    parts.backgroundButton->transition = Transition::None;
    // A layout's place in this list is the number that Open takes, so 3 is "Question"; a new
    // design belongs at the end of the table, or the later numbers shift.
    for (const Design& design : kDesigns) {
        parts.layouts.push_back(BuildLayout(elements, design));
    }
    return root->Add<MessageBox>(std::move(parts));
}

}  // namespace Orvessa::Keepwright
