// A box in which the player types one line of text.
#pragma once

#include "engine/input/input_event.hpp"
#include "engine/input/text_entry.hpp"
#include "engine/text/text_editor.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa {

struct InputFieldParts {
    Handle<Node> viewport{};  ///< holds the labels, and cuts off what is scrolled out
    Handle<Label> text{};
    Handle<Label> placeholder{};  ///< shown while there is no text; may be left out
};

/// How a field with the focus shows the place in its text.
struct CursorLook {
    std::optional<Color> caret{};  ///< the text's own colour unless given
    float caretWidth = 2;
    float blinksPerSecond = 0.9f;
    Color selection{0.45f, 0.62f, 0.9f, 0.5f};
};

/// What only a field with the focus shows.
struct InputCursor {
    std::string_view composition;  ///< unfinished text of an input method, shown at the caret
    bool caretLit = true;
};

/// Shows a field's state on its labels: writes the text or its mask, scrolls the caret into sight,
/// and marks caret and selection.
struct InputFieldView {
    void Show(const TextEditor& editor, const std::optional<InputCursor>& cursor) const;
    /// The caret position nearest to a point of the screen.
    std::size_t CaretAt(Vec2 screenPoint) const;
    bool ReadsRightToLeft() const;

    InputFieldParts parts;
    CursorLook look;
    bool masked = false;
};

/// Add it to the node of its background image, then `Attach` its labels. It keeps text, caret and
/// focus when it is re-parented, or hidden and shown again within one frame.
class InputField : public Selectable, public DragHandler {
public:
    /// Sets the text label to one plain line, and makes the viewport clip.
    void Attach(const InputFieldParts& parts);
    const InputFieldParts& Parts() const { return view_.parts; }

    void SetCursorLook(const CursorLook& look) { view_.look = look; }

    std::string Text() const { return editor_.Text(); }
    /// Neither the limit nor the filter applies. Raises `changed` if the text is another.
    void SetText(std::string_view text);
    void SetTextSilently(std::string_view text);

    /// In UTF-16 units; 0 is none.
    int CharacterLimit() const { return editor_.limit; }
    void SetCharacterLimit(int limit) { editor_.limit = limit; }
    void SetFilter(CharacterFilter filter) { editor_.filter = std::move(filter); }
    /// A masked field shows "•" for each character, and gives nothing to the clipboard.
    bool IsMasked() const { return view_.masked; }
    void SetMasked(bool masked);

    /// Whether it takes what is typed.
    bool IsFocused() const { return editing_ && IsActive(); }
    /// The field that does, if any.
    static Handle<InputField> Focused();
    /// Gives it the keyboard, if it is interactable, with the caret at the end.
    void Focus();
    void Unfocus();
    /// What Enter does: ends the editing, then raises `submitted`.
    void Submit();

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    bool DragsAtOnce() const override { return true; }
    void OnSelected() override;
    void OnDeselected() override;
    std::unique_ptr<Component> Copy() const override;

    Signal<const std::string&> changed;
    Signal<const std::string&> editEnded;  ///< by Enter, Escape, or losing the focus
    Signal<const std::string&> submitted;
    KeyboardLayout keyboard = KeyboardLayout::Default;
    bool endsOnEscape = true;  ///< false where the key is for the screen, which keeps the text

protected:
    void Update() override;
    void LateUpdate() override;
    void OnDestroyed() override;
    void Relink(const CopyMap& copies) override;

private:
    void HandleEvent(const InputEvent& event);
    void HandleKey(const KeyEvent& key);
    /// Runs an edit of the player's, and raises `changed` if it made a difference.
    void Edit(const std::function<void()>& edit);
    void FocusNeighbour(int step);
    /// Keeps what an input method has not finished, as the player sees it in the field.
    void TakeComposition();
    void TakeKeyboard();
    void ReleaseKeyboard();
    void Show();

    TextEditor editor_;
    InputFieldView view_;
    std::string composition_;
    Rect keyboardArea_;  ///< where the input method was last told that the field is
    bool editing_ = false;
    int deafInFrame_ = -1;  ///< the key that opened the field is not meant for it
    float lastActionTime_ = 0;
    std::optional<float> lastPressTime_;
};

}  // namespace Orvessa
