// Whatever lies over the town or a battle until it is put away: a page, a question, a notice.
#pragma once

#include <functional>
#include <optional>

#include "engine/scene/component.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright::Stage {

/// Goes on the node that holds a page. The page is open while that node is active, so that
/// everybody knows of it, and can close it.
class Page : public Component {
public:
    /// `close` does what the page's own button does, or nothing where the player has to answer.
    explicit Page(std::function<void()> close, Panel panel = Panel::Other)
        : close_(std::move(close)), panel_(panel) {}

    void Close() const { close_(); }

    /// The one that lies over all others; empty when none is open.
    static Handle<Page> Top();
    /// For a match, which cannot wait. A notice stays, since it has to be read.
    static void CloseAll();

private:
    void OnEnabled() override;
    void OnDisabled() override { SetOpen(panel_, false); }
    void Update() override;

    std::function<void()> close_;
    Panel panel_;
    std::optional<float> seenSince_;  ///< unscaled time; of a notice
};

/// The picture of a loading scene lies over all pages. The 3D world says so.
inline bool isCurtainDown = false;

/// A room or a running battle has the player's eyes and hands, so that nothing may lie over it.
bool IsFighting();

}  // namespace Orvessa::Keepwright::Stage
