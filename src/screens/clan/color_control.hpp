// A control in which a colour is chosen by hand.
#pragma once

#include "engine/ui/image.hpp"
#include "engine/ui/raw_image.hpp"

namespace Orvessa::Keepwright {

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

}  // namespace Orvessa::Keepwright
