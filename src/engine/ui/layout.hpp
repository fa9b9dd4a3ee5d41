// Runs layout groups and fitters, when something that they depend on has changed.
#pragma once

#include <cstdint>

#include "engine/ui/widget.hpp"

namespace Orvessa {

/// The length that a widget asks for along one axis.
struct SizeWish {
    float min = 0.0f;
    float preferred = 0.0f;
    float flexible = 0.0f;  ///< its weight when spare room is shared out
};

class Layout {
public:
    /// Lays out, now, every active widget that waits for it.
    static void RebuildNow();

    /// Has the groups and fitters that depend on this rectangle run again. The engine's own
    /// components call it for themselves.
    static void MarkChanged(LayoutRect& rect);

    /// What the node's graphic and group ask for, unless its `LayoutElement` says otherwise.
    static SizeWish WishOf(const LayoutRect& rect, Axis axis);

    /// How many trees have been laid out since the program started.
    static std::int64_t RebuildCount();
};

/// The base of what sets sizes or positions; it asks for a layout when switched on or off.
class LayoutWidget : public Widget {
protected:
    void OnEnabled() override { MarkChanged(); }
    void OnDisabled() override { MarkChanged(); }
    void MarkChanged();
};

/// A layout component whose options are one struct, given to `Node::Add` or changed by `Edit`.
template <class Base, class OptionsType>
class WithOptions : public Base {
public:
    using Options = OptionsType;

    explicit WithOptions(const Options& options = {}) : options_(options) {}

    const Options& GetOptions() const { return options_; }
    /// The options, to change now. Ask again for each later change.
    Options& Edit() {
        this->MarkChanged();
        return options_;
    }

private:
    Options options_;
};

}  // namespace Orvessa
