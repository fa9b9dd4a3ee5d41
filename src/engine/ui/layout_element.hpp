// Says what size a widget wants in a layout.
#pragma once

#include <optional>

#include "engine/ui/layout.hpp"

namespace Orvessa {

/// A length that is absent is left to the node's graphic or group.
struct ElementOptions {
    std::optional<float> minWidth{};
    std::optional<float> minHeight{};
    std::optional<float> preferredWidth{};
    std::optional<float> preferredHeight{};
    std::optional<float> flexibleWidth{};
    std::optional<float> flexibleHeight{};
    bool ignoreLayout = false;  ///< the parent's group neither counts nor moves it
};

class LayoutElement : public WithOptions<LayoutWidget, ElementOptions> {
public:
    using WithOptions::WithOptions;

    /// `wish` with the lengths that this element gives in place of its own.
    SizeWish Override(SizeWish wish, Axis axis) const;

    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<LayoutElement>(*this);
    }

private:
    void OnCreated() override;
};

}  // namespace Orvessa
