// How the heroes of a battlefield rank: a line all the time, and the board in the end.
#pragma once

#include "core/periodic.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "realtime/battlefield/texts.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpGloryBoard : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// A scenario wants to see the end's board.
    static inline bool BfGloryForceEnd = false;

    /// For the log of a scenario; "-" without a room.
    static std::string BfGloryDesc();

private:
    bool ReadTail(std::uint8_t tag, Packet& packet, int serverMs) override;
    void Draw(float dt) override;
    void RefreshHud() override;

    void ShowRank();
    void ShowEnd(bool isOver);
    BfGlory::Find Heroes() const;

    BfGlory glory_;
    Handle<Label> bfGloryHud;
    Handle<Image> bfGloryEnd;
    Handle<Label> endText_;
    Periodic bfGloryFireT{.seconds = 1.3f};  ///< heroes on a streak burn
};

}  // namespace Orvessa::Keepwright
