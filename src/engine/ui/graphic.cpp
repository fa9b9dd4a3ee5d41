#include "engine/ui/graphic.hpp"

#include "engine/ui/layout.hpp"

namespace Orvessa {

void Graphic::OnCreated() {
    Widget::OnCreated();
    GetRect()->Parts().graphic = this;
}

void Graphic::PreferredSizeChanged() {
    if (GetRect()) {
        Layout::MarkChanged(*GetRect());
    }
}

}  // namespace Orvessa
