// The big picture of a win, a draw or a loss at the end of a room's match.
#pragma once

#include <optional>

#include "engine/ui/image.hpp"

namespace Orvessa::Keepwright {

/// It pops in and breathes until it is hidden, or the room client is gone.
class ZARN_ResultBanner : public Component {
public:
    static inline Handle<ZARN_ResultBanner> I;

    /// Above 0 a win, 0 a draw, below 0 a loss. It may be called in every frame.
    static void Show(int result);
    static void Hide();

private:
    void OnCreated() override;
    void Update() override;
    void Pose();

    Handle<RawImage> img;
    std::optional<int> shown;  ///< the result on show
    float t0 = 0;              ///< unscaled time at which it appeared
};

}  // namespace Orvessa::Keepwright
