// Small health bars over whatever in a room is no hero: monsters, soldiers, buildings.
#pragma once

#include <vector>

#include "engine/ui/image.hpp"
#include "launch/option.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Its owner asks for a bar anew in each frame. The widgets are lent to whoever asks next.
class MpOverheadBars : public MpLayer {
public:
    using MpLayer::MpLayer;

    static constexpr OnUnlessZero AreOn{"-zarnbarsall"};

    enum class Rank { Common, Elite, Boss };
    struct Bar {
        Vec3 at{0.0f};    ///< the ground under it
        float up = 0.0f;  ///< metres above that
        float health = 1.0f;
        bool ally = false;
        Rank rank = Rank::Common;
    };
    void OBarAt(const Bar& bar);

private:
    struct Widget {
        Handle<LayoutRect> root;
        Handle<Image> edge;
        Handle<Image> fill;
    };

    /// Comes after every layer that asks for bars.
    void Draw(float dt) override;
    Widget& NextWidget();

    std::vector<Widget> obars_;
    int used_ = 0;  ///< in this frame
};

}  // namespace Orvessa::Keepwright
