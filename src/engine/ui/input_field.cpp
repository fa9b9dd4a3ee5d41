/*
 * Runs a line of editable text: the editor holds the text, caret and selection, and the view draws
 * them into a label. Update passes the frame's input events to the focused field, and LateUpdate
 * redraws and claims the system's text input. Text that an input method has not finished stays in
 * composition_, outside the editor, until a text event replaces it or TakeComposition inserts it.
 * All fields share keyboardOwner, so that only the field that turned text input on turns it off.
 */
#include "engine/ui/input_field.hpp"

#include <algorithm>
#include <cmath>

#include "core/unicode.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/application.hpp"
#include "engine/scene/copy_map.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/widget_effects.hpp"

namespace Orvessa {
namespace {

using Direction = TextEditor::Direction;
using Step = TextEditor::Step;

constexpr float kDoubleClickSeconds = 0.35f;
constexpr char32_t kMask = U'•';
constexpr float kUnderline = 2;  // the height of the line under unfinished text

/// Marks the characters from `first` to `end`, which need not be neighbours on the screen.
void MarkCharacters(Label& label, std::size_t first, std::size_t end, float height, Color color) {
    const TextLayout& layout = label.Layout();
    for (const PlacedCluster& cluster : layout.clusters) {
        if (cluster.firstCharacter >= first && cluster.firstCharacter < end) {
            // In right-to-left text the trailing edge lies left of the leading one.
            const auto [left, right] = std::minmax(cluster.leading, cluster.trailing);
            label.marks.push_back(
                {.area = {left, layout.bottom, right - left, height}, .color = color});
        }
    }
}

/// Scrolls as little as brings the caret in, and never further than the text reaches.
void ScrollTo(Label& label, float caretX, float caretWidth) {
    const TextLayout& layout = label.Layout();
    // Keeps room for a caret that stands after the last character.
    const float width = label.GetRect()->Width() - caretWidth;
    float left = 0;
    float right = width;
    for (const PlacedCluster& cluster : layout.clusters) {
        left = std::min({left, cluster.leading, cluster.trailing});
        right = std::max({right, cluster.leading, cluster.trailing});
    }
    // With a width of 100 and no scroll, a caret at 130 asks for 30, which puts it at the right
    // edge; a caret already in view changes nothing.
    const float wanted = std::min(std::max(label.scroll, caretX - width), caretX);
    // Since right starts at width, a text that fits ends up at scroll 0. After a deletion, this
    // also pulls the rest of a long text back into view.
    label.scroll = std::max(left, std::min(wanted, right - width));
}

/// The field for which the system's text input is on.
InstanceId keyboardOwner = 0;

}  // namespace

void InputFieldView::Show(const TextEditor& editor,
                          const std::optional<InputCursor>& cursor) const {
    const std::u32string composition = Unicode::Decode(cursor ? cursor->composition : "");
    std::u32string shown = editor.Characters();
    // Goes into a copy, so the editor never sees unfinished text. It comes before the masking,
    // which must hide it too.
    shown.insert(editor.Caret(), composition);
    if (masked) {
        std::ranges::fill(shown, kMask);
    }
    if (parts.placeholder) {
        parts.placeholder->SetEnabled(shown.empty());
    }
    if (!parts.text) {
        return;
    }
    Label& label = *parts.text;
    label.SetText(Unicode::Encode(shown));
    label.marks.clear();

    const TextLayout& layout = label.Layout();
    // The caret stands after the unfinished text: at 3, with two characters composed, it is drawn
    // at 5. Without a cursor it is 0, which scrolls an idle field back to the start of its text.
    const std::size_t caret = cursor ? editor.Caret() + composition.size() : 0;
    const float caretX = layout.CaretX(caret);
    ScrollTo(label, caretX, look.caretWidth);
    if (!cursor) {
        return;
    }
    const float height = layout.top - layout.bottom;
    MarkCharacters(label, editor.SelectionStart(), editor.SelectionEnd(), height, look.selection);
    MarkCharacters(label, editor.Caret(), caret, kUnderline, label.color);
    if (cursor->caretLit && !editor.HasSelection()) {
        label.marks.push_back({.area = {caretX, layout.bottom, look.caretWidth, height},
                               .color = look.caret.value_or(label.color)});
    }
}

std::size_t InputFieldView::CaretAt(Vec2 screenPoint) const {
    if (!parts.text) {
        return 0;
    }
    const Handle<LayoutRect> rect = parts.text->GetRect();
    // Adding the scroll turns a place in the visible window into one in the whole line.
    const float x = rect->ToLocal(screenPoint).x - rect->LocalRect().x + parts.text->scroll;
    return parts.text->Layout().CaretAt(x);
}

bool InputFieldView::ReadsRightToLeft() const {
    // The first cluster decides for the whole line; an empty text counts as left to right.
    const ShapedText* shaped = parts.text ? parts.text->Layout().shaped.get() : nullptr;
    return shaped != nullptr && !shaped->clusters.empty() &&
           shaped->clusters.front().paragraphLevel != 0;
}

// The text label is required, while the viewport and the placeholder may be missing. Without
// wrapping, the text stays on one line that runs past the edge, where ScrollTo moves it and the
// viewport's clip cuts it off.
void InputField::Attach(const InputFieldParts& parts) {
    view_.parts = parts;
    if (parts.viewport) {
        parts.viewport->GetOrAdd<RectClip>();
    }
    parts.text->SetRichText(false);
    parts.text->SetWrap(false);
    parts.text->SetOverflow(TextOverflow::Overflow);
    Show();
}

void InputField::SetText(std::string_view text) {
    const std::string before = Text();
    SetTextSilently(text);
    // Compares what the editor holds before and after, so setting an equal text raises nothing.
    if (const std::string after = Text(); after != before) {
        changed.Raise(after);
    }
}

void InputField::SetTextSilently(std::string_view text) {
    if (text != Text()) {
        editor_.SetText(text);
        Show();
    }
}

void InputField::SetMasked(bool masked) {
    view_.masked = masked;
    editor_.composesMarks = !masked;  // a password goes out exactly as it was typed
    Show();
}

Handle<InputField> InputField::Focused() {
    const Handle<Node> selected = EventSystem::Selected();
    const Handle<InputField> field = selected ? selected->Get<InputField>() : nullptr;
    return field && field->IsFocused() ? field : nullptr;
}

void InputField::Focus() {
    if (IsInteractable() && !editing_) {
        editor_.Move(Direction::Forward, Step::Line);
        // Keeps this field's own Update from reading events of the frame in which it got the
        // focus, such as the key that led here.
        deafInFrame_ = Time::FrameCount();
        Select();
        editing_ = IsSelected();
    }
}

void InputField::Submit() {
    // Comes first, so that an unfinished composition is part of the submitted text and editEnded
    // is raised before submitted.
    Unfocus();
    submitted.Raise(Text());
}

void InputField::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    editing_ = IsInteractable() && IsSelected();
    if (!editing_) {
        return;
    }
    const float now = Time::Unscaled();
    // This index counts the shown text, composition included. TakeComposition puts the composition
    // into the editor at the same spot, so the index fits once that is done.
    const std::size_t place = view_.CaretAt(event.position);
    TakeComposition();
    const bool again = lastPressTime_ && now - *lastPressTime_ < kDoubleClickSeconds;
    // A second press counts as a double click only at the caret's place: presses at 1.0 s and 1.3
    // s on the same spot select a word, but on different ones just move the caret.
    if (!again || place != editor_.Caret()) {
        editor_.MoveTo(place, Input::ShiftHeld());
    } else if (IsMasked()) {
        // Selecting a word would show where the words of a masked text begin and end.
        editor_.SelectAll();
    } else {
        editor_.SelectWordAt(place);
    }
    lastPressTime_ = now;
    lastActionTime_ = now;
}

void InputField::OnDrag(const PointerEvent& event) {
    // A hand that trembles after a double click must not undo it.
    const std::size_t place = view_.CaretAt(event.position);
    if (IsFocused() && (!lastPressTime_ || place != view_.CaretAt(event.pressPosition))) {
        editor_.MoveTo(place, true);
        // From here on the drag follows the pointer even back to where it began, and the next
        // press counts as a first one.
        lastPressTime_.reset();
    }
}

void InputField::OnSelected() {
    editing_ = IsInteractable();
    lastActionTime_ = Time::Unscaled();
}

void InputField::OnDeselected() {
    Unfocus();
}

std::unique_ptr<Component> InputField::Copy() const {
    auto copy = std::make_unique<InputField>(*this);
    // The original keeps the focus and its unfinished text; the copy takes over only what the
    // editor holds.
    copy->editing_ = false;
    copy->composition_.clear();
    return copy;
}

void InputField::Update() {
    if (editing_ && !IsInteractable()) {
        Unfocus();
    }
    const auto isText = [](const InputEvent& event) {
        return std::holds_alternative<TextEvent>(event);
    };
    // A text event of this frame clears the composition when it is handled, so inserting the
    // composition here as well could enter the text twice.
    if (!Application::HasFocus() && std::ranges::none_of(Input::Events(), isText)) {
        TakeComposition();  // or IBus, too, would forget it
    }
    if (!IsFocused() || deafInFrame_ == Time::FrameCount()) {
        return;
    }
    // Tab passes the keyboard on, and with it the rest of what this frame brings.
    Handle<InputField> field(this);
    for (const InputEvent& event : Input::Events()) {
        field->HandleEvent(event);
        // Looked up anew after each event, because handling one can end the editing or move the
        // focus to another field.
        field = Focused();
        if (!field) {
            break;
        }
    }
}

void InputField::LateUpdate() {
    if (!Application::HasFocus()) {
        TakeComposition();  // which GNOME has handed over by now, and fcitx would forget
    }
    Show();
    if (editing_) {
        TakeKeyboard();
    }
}

void InputField::OnDestroyed() {
    Selectable::OnDestroyed();
    ReleaseKeyboard();
}

void InputField::Relink(const CopyMap& copies) {
    Selectable::Relink(copies);
    copies.Relink(view_.parts.viewport);
    copies.Relink(view_.parts.text);
    copies.Relink(view_.parts.placeholder);
}

void InputField::HandleEvent(const InputEvent& event) {
    if (const auto* typed = std::get_if<TextEvent>(&event)) {
        // Finished text takes the place of the composition instead of following it.
        composition_.clear();
        Edit([&] { editor_.Insert(typed->text); });
    } else if (const auto* composed = std::get_if<CompositionEvent>(&event)) {
        composition_ = composed->text;
        if (!composition_.empty()) {
            // Composing replaces the selection, as typing does. An empty composition leaves it
            // alone.
            Edit([&] { editor_.EraseSelection(); });
        }
    } else if (const auto* key = std::get_if<KeyEvent>(&event)) {
        // While an input method composes, the keys are its own.
        if (key->down && composition_.empty()) {
            HandleKey(*key);
        }
    }
}

void InputField::HandleKey(const KeyEvent& key) {
    // A held Enter submits once; its repeats fall through to the editing keys.
    if (key.key == Key::Enter && !key.repeat) {
        Submit();
    } else if (key.key == Key::Escape && endsOnEscape) {
        Unfocus();
    } else if (key.key == Key::Tab) {
        FocusNeighbour(key.shift ? -1 : 1);
    } else {
        const EditContext context{.secret = IsMasked(), .rightToLeft = view_.ReadsRightToLeft()};
        Edit([&] { ApplyEditKey(editor_, key, context); });
    }
}

void InputField::Edit(const std::function<void()>& edit) {
    const std::u32string before = editor_.Characters();
    edit();
    lastActionTime_ = Time::Unscaled();
    // Moving the caret or selecting restarts the blinking but does not raise changed.
    if (editor_.Characters() != before) {
        changed.Raise(Text());
    }
}

/// Tab goes round the fields that share this one's parent.
void InputField::FocusNeighbour(int step) {
    const Handle<Node> parent = GetNode()->Parent();
    const int count = parent ? parent->ChildCount() : 0;
    for (int distance = 1; distance < count; ++distance) {
        // Adding count keeps the sum positive: from index 0 of 4, a step of -1 gives 3. The
        // distance stays below count, so the search never comes back to this field.
        const int index = (GetNode()->SiblingIndex() + count + step * distance) % count;
        const Handle<InputField> field = parent->Child(index)->Get<InputField>();
        if (field && field->IsInteractable()) {
            field->Focus();
            return;
        }
    }
}

void InputField::Unfocus() {
    // Cleared first, because deselecting below can call OnDeselected and so come back here; the
    // second call then returns at once and editEnded is raised only once.
    if (!std::exchange(editing_, false)) {
        return;
    }
    TakeComposition();
    editor_.MoveTo(editor_.Caret());
    ReleaseKeyboard();
    // If the selection has already gone elsewhere, it must not be cleared there.
    if (IsSelected()) {
        EventSystem::Select({});
    }
    editEnded.Raise(Text());
}

void InputField::TakeComposition() {
    if (!composition_.empty()) {
        // Emptied before the insertion and before changed is raised, so a listener that ends the
        // editing cannot insert it again.
        Edit([&] { editor_.Insert(std::exchange(composition_, {})); });
        ReleaseKeyboard();  // the input method begins anew
    }
}

void InputField::TakeKeyboard() {
    if (keyboardOwner != Id()) {
        TakeComposition();  // begun in the frame of the Tab that led here, and ended with it
    }
    const Rect area = GetRect()->WorldRect();
    // Begins again only for a new owner or a moved rectangle, not in every frame.
    if (keyboardOwner != Id() || area != keyboardArea_) {
        keyboardOwner = Id();
        keyboardArea_ = area;
        TextEntry::Begin(area, keyboard);
    }
}

void InputField::ReleaseKeyboard() {
    // Another field may have taken over already, and its text input must stay on.
    if (keyboardOwner == Id()) {
        keyboardOwner = 0;
        TextEntry::End();
    }
}

void InputField::Show() {
    const float blinks = (Time::Unscaled() - lastActionTime_) * view_.look.blinksPerSecond;
    // Lit for the first half of each blink, counted from the last action: at one blink per second,
    // lit after 1.3 s and dark after 1.7 s.
    const InputCursor cursor{.composition = composition_,
                             .caretLit = std::fmod(blinks, 1.0f) < 0.5f};
    view_.Show(editor_, editing_ ? std::optional(cursor) : std::nullopt);
}

}  // namespace Orvessa
