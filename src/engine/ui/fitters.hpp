// Components that set the size of their own rectangle.
#pragma once

#include "engine/ui/layout.hpp"

namespace Orvessa {

/// One to a node.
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
