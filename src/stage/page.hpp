// Whatever lies over the town or a battle until it is put away: a page, a question, a notice.
#pragma once

#include <functional>
#include <optional>

#include "engine/scene/component.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright::Stage {

/// How long the player has had something before his eyes. What opens by itself may come under a
/// press that was meant for what lay there before, and so takes none at first.
class FirstLook {
public:
    /// Every frame.
    void Pass(bool isShown);
    /// Whether the next frame's presses come from somebody who may have seen it.
    bool IsOver() const { return isOver_; }

private:
    bool isShown_ = false;
    bool isOver_ = false;
    std::optional<float> since_;  ///< unscaled time
};

/// Goes on the node that holds a page. The page is open while that node is active, so that
/// everybody knows of it, and can close it.
class Page : public Component {
public:
    /// `close` does what the page's own button does, or nothing where the player has to answer.
    explicit Page(std::function<void()> close, Panel panel = Panel::Other)
        : close_(std::move(close)), panel_(panel) {}

    void Close() const { close_(); }
    /// False at first for what may have opened by itself.
    bool TakesPresses() const;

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
    FirstLook firstLook_;
};

/// The picture of a loading scene lies over all pages. The 3D world says so.
inline bool isCurtainDown = false;

/// A room or a running battle has the player's eyes and hands, so that nothing may lie over it.
bool IsFighting();

}  // namespace Orvessa::Keepwright::Stage
