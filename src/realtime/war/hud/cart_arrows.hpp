// An arrow for each side's supply cart, with its distance and health.
#pragma once

#include "net/wire/rooms/war.hpp"
#include "realtime/effects/arrows.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpCartArrows : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Prepare() override;
    void RefreshHud() override;

    void KvCartArrow(const WarCartsTail::Cart& cart);

    static MpPointerArrow::Style StyleOf(int team);
    std::array<MpPointerArrow, 2> kvCartArr{MpPointerArrow(StyleOf(0)),
                                            MpPointerArrow(StyleOf(1))};  ///< by team
};

}  // namespace Orvessa::Keepwright
