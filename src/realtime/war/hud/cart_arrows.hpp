// An arrow for each side's supply cart, with its distance and health.
#pragma once

#include "net/wire/rooms/war.hpp"
#include "realtime/effects/arrows.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Whether a name at that point of the screen would lie across what an arrow or the toast says.
bool HidesText(const ZARN_MpLab& lab, Vec3 screen);

class MpCartArrows : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// `place` is counted from the middle of the HUD.
    bool HasTextAt(Vec2 place) const;

private:
    void Prepare() override;
    void RefreshHud() override;

    void KvCartArrow(const WarCartsTail::Cart& cart, const Ent& own);

    static MpPointerArrow::Style StyleOf(int team);
    std::array<MpPointerArrow, 2> kvCartArr{MpPointerArrow(StyleOf(0)),
                                            MpPointerArrow(StyleOf(1))};  ///< by team
};

}  // namespace Orvessa::Keepwright
