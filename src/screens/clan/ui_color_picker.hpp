// The window in which a banner's colour is chosen.
#pragma once

#include "engine/ui/button.hpp"
#include "screens/clan/color_control.hpp"

namespace Orvessa::Keepwright {

class UI_ColorPicker : public Component {
public:
    /// Called once: with true and the chosen colour, or with false and the one that it opened with.
    using ColorPickCallback = std::function<void(bool result, Color color)>;

    static inline Handle<UI_ColorPicker> instanse;

    static void Build(Handle<Node> canvas);

    bool isActive() const { return _elements->ActiveSelf(); }
    void Open(Color color, ColorPickCallback callback);
    void Confirm() { Finish(true, _colorPicker->GetColor()); }
    void Close() { Finish(false, _color); }

    Handle<Node> _elements;
    Handle<Button> _closeButton, _confirmButton;
    Handle<ColorControl> _colorPicker;

private:
    void OnCreated() override { instanse = this; }
    void Finish(bool result, Color color);

    ColorPickCallback _callback;
    Color _color;
};

}  // namespace Orvessa::Keepwright
