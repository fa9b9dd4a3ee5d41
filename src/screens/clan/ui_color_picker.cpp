/*
 * Lets the player choose a colour and reports it through a callback. Open stores the callback and
 * the starting colour; Confirm and Close both end in Finish, which hides the window and reports
 * once.
 */
#include "screens/clan/ui_color_picker.hpp"

#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

void UI_ColorPicker::Build(Handle<Node> canvas) {
    using namespace Template;
    const auto [root, elements] = AddScreen(canvas, "ColorPicker");
    const Window window = AddWindow(elements, {.title = "Chọn màu", .size = {880, 680}});
    const auto picker = root->Add<UI_ColorPicker>();
    picker->_elements = elements;
    picker->_closeButton = window.close;
    picker->_colorPicker = AddWidget<ColorControl>(
        window.body, "Colors",
        Placement::At(Anchor::kTop, {0, -20}, ColorControl::kSize, Anchor::kTop));
    picker->_confirmButton =
        AddButton(window.body, "ButtonConfirm", Placement::At(Anchor::kBottom, {0, 52}, {360, 88}),
                  "Xác nhận", {.primary = true});
    elements->SetActive(false);
    picker->_confirmButton->clicked.Connect(picker.Get(), &UI_ColorPicker::Confirm);
    picker->_closeButton->clicked.Connect(picker.Get(), &UI_ColorPicker::Close);
}

void UI_ColorPicker::Open(Color color, ColorPickCallback callback) {
    // Moved behind its siblings in order, so that it is drawn over the screen that opened it.
    GetNode()->SetAsLastSibling();
    _color = color;
    _colorPicker->SetColor(color);
    _callback = std::move(callback);
    _elements->SetActive(true);
}

void UI_ColorPicker::Finish(bool result, Color color) {
    _elements->SetActive(false);
    // The stored callback is emptied before the call, so it may open the picker again with a new
    // one, and a second Finish does nothing.
    if (const ColorPickCallback callback = std::exchange(_callback, nullptr)) {
        callback(result, color);
    }
}

}  // namespace Orvessa::Keepwright
