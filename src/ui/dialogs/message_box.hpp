// The scene's one modal message box.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/input_field.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Shows one of a few numbered layouts, and tells its caller which button was pressed. A button
/// does not close the box: the callback does, with `Close`.
///
///     MessageBox::Open(MessageBox::kQuestion, 0.8f, true, answered, {"Leave the clan?"},
///                      {"Yes", "No"});
class MessageBox : public Component {
public:
    // The layouts of `BuildMessageBox`. Each has one text.
    static constexpr int kRetry = 0;      ///< one button
    static constexpr int kNotice = 1;     ///< one button
    static constexpr int kCodeEntry = 2;  ///< an input and two buttons
    static constexpr int kQuestion = 3;   ///< two buttons
    static constexpr int kNameEntry = 4;  ///< an input and two buttons

    static constexpr float kUsualAlpha = 0.8f;

    /// (-1, -1) says that the box was closed without a button.
    using MessageButtonCallback = std::function<void(int layoutIndex, int buttonIndex)>;
    using Texts = std::vector<std::string>;
    using Pictures = std::vector<Ref<Sprite>>;

    /// Elements that are missing are skipped.
    struct Layout {
        std::string name;
        Handle<Node> panel;
        std::vector<Handle<Label>> texts;
        std::vector<Handle<InputField>> inputs;
        std::vector<Handle<Image>> images;
        std::vector<Handle<Button>> buttons;
    };

    struct Parts {
        Handle<Node> elements;  ///< all that the box shows
        Handle<Image> backgroundImage;
        Handle<Button> backgroundButton;
        std::vector<Layout> layouts;
    };

    static inline Handle<MessageBox> instance;

    static bool isActive() { return activeLayout() >= 0; }
    /// -1 when closed.
    static int activeLayout() { return instance ? instance->layout_ : -1; }

    /// Opens a layout of the scene's box, with its texts in Vietnamese. `inputs` are placeholders.
    /// In a scene without a box it only logs a warning.
    static void Open(int index, float backgroundAlpha, bool cabBeClosedByBackgroundClick,
                     MessageButtonCallback callback, const Texts& texts, const Texts& buttons,
                     const Pictures& images = {}, const Texts& inputs = {});
    /// A text with an "OK" button; the button and the background both close it.
    static void Notice(const std::string& text);
    /// What a grey button says when it is pressed. Without a reason, nothing.
    static void Refuse(const std::string& reason);
    static void Close();
    /// Empty when there is no such input.
    static std::string GetInputValue(int layoutIndex, int inputIndex);
    /// Each layout keeps what was typed into it. Whoever wants it empty says so before `Open`.
    static void ClearInputs(int layoutIndex);
    /// Each text through `LocalizationVI::Line`.
    static Texts Vi(Texts texts);

    explicit MessageBox(Parts parts) : parts_(std::move(parts)) {}

    void OpenLayout(int index, float backgroundAlpha, bool cabBeClosedByBackgroundClick,
                    MessageButtonCallback callback, const Texts& texts, const Texts& buttons,
                    const Pictures& images, const Texts& inputs);
    void CloseLayout();
    void ButtonClicked(int layoutIndex, int buttonIndex);
    void BackgroundClicked();
    std::string InputValue(int layoutIndex, int inputIndex) const;
    const std::vector<Layout>& Layouts() const { return parts_.layouts; }

private:
    void OnCreated() override;
    void AddButtonListener(int layoutIndex, int buttonIndex);
    /// The player types at once; Enter presses the first button.
    void FocusInput();

    Parts parts_;
    MessageButtonCallback buttonCallback_;
    bool cabBeClosedByBackgroundClick_ = true;
    int layout_ = -1;
    int openGen_ = 0;  ///< counts the calls of `OpenLayout`
};

/// Gives the current scene its message box, with the five layouts, on a canvas of its own.
Handle<MessageBox> BuildMessageBox();

}  // namespace Orvessa::Keepwright
