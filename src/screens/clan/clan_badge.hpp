// A clan's banner, a pattern in one colour on a cloth of another, and the window in which a colour
// is chosen.
#pragma once

#include "data/clan.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

struct ClanBadge {
    /// The pictures "Clan/pattern_0" and onward.
    static constexpr int kPatterns = 12;

    /// "Badge". It is square.
    static ClanBadge Add(Handle<Node> parent, const Placement& placement);

    /// An unknown pattern shows as the first, and an unreadable colour as a new clan's.
    void Show(const Data::Clan& clan) const;

    Handle<Image> _background;
    Handle<Image> _icon;
};

/// The square "Shades", of saturation and value; the strip "Hues"; and a sample of the colour.
class ColorControl : public Component {
public:
    static constexpr Vec2 kSize{720, 400};

    Color GetColor() const { return Color::FromHsv(hue_, shade_.x, shade_.y); }
    void SetColor(Color color);

private:
    void OnCreated() override;
    void Show();

    float hue_ = 0;
    Vec2 shade_{0.0f};  ///< saturation and value
    Handle<RawImage> shades_;
    Handle<LayoutRect> shadeMark_, hueMark_;
    Handle<Image> sample_;
};

/// The window with a `ColorControl`.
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
