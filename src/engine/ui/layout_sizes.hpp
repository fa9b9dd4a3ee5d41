// Components about the size of their own rectangle.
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

/// Says what size the widget wants in a layout.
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

/// The base of those that set the size themselves, one to a node.
class Fitter : public LayoutWidget {
public:
    virtual void Fit(Axis axis) = 0;

protected:
    void OnCreated() override;
};

struct FitOptions {
    bool width = false;
    bool height = false;
};

/// Gives the rectangle its preferred size: `node->Add<SizeFitter>(FitOptions{.height = true})`.
class SizeFitter : public WithOptions<Fitter, FitOptions> {
public:
    using WithOptions::WithOptions;

    void Fit(Axis axis) override;
    std::unique_ptr<Component> Copy() const override { return std::make_unique<SizeFitter>(*this); }
};

/// Makes the rectangle as large as fits inside its parent at a ratio of width to height.
class AspectFitter : public Fitter {
public:
    explicit AspectFitter(float ratio = 1.0f) : ratio_(ratio) {}

    void Fit(Axis axis) override;
    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<AspectFitter>(*this);
    }

private:
    float ratio_;
};

}  // namespace Orvessa
