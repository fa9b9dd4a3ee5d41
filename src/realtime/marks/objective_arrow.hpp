// The arrow that leads the player to where he should go.
#pragma once

#include <string_view>

#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Over the place while that is in view, else at the edge of the screen, with a word on what is
/// there. It shows only in a frame in which it is pointed.
class MpObjectiveArrow : public MpLayer {
public:
    using MpLayer::MpLayer;

    void ObjArrowAt(Vec3 target, std::string_view word);

private:
    void Prepare() override;

    void ObjArrowPrep();
    void StandOver(Vec3 screen);
    void StandAtEdge(Vec3 screen, std::string_view word);

    Handle<LayoutRect> objArrow;
    Handle<Image> objArrowImg;
    Handle<Label> objArrowT;
};

}  // namespace Orvessa::Keepwright
