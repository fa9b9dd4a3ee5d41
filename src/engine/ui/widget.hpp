// The base of every interface component.
#pragma once

#include "engine/ui/layout_rect.hpp"

namespace Orvessa {

/// A component that lives in a rectangle; its node gets a `LayoutRect` if it has none.
/// A subclass that overrides a callback calls its base class's first.
class Widget : public Component {
public:
    Handle<LayoutRect> GetRect() const { return rect_; }

protected:
    void OnCreated() override { rect_ = GetNode()->GetOrAdd<LayoutRect>(); }

private:
    Handle<LayoutRect> rect_;
};

/// The component if it exists and is active, else null.
template <class T>
T* IfActive(const Handle<T>& component) {
    T* const found = component.Get();
    return found != nullptr && found->IsActive() ? found : nullptr;
}

}  // namespace Orvessa
