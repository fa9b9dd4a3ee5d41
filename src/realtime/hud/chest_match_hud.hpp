// How a 3v3 match stands: its round, its time and what the own team has to do.
#pragma once

#include <optional>
#include <string>

#include "net/wire/rooms/snapshot.hpp"
#include "realtime/hud/match_end.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpChestMatchHud : public MpLayer {
public:
    using MpLayer::MpLayer;

    std::optional<ChestMatchState> ta;  ///< none in other rooms

private:
    void Start() override;
    bool ReadTail(std::uint8_t tag, Packet& packet, int serverMs) override;
    void RefreshHud() override;

    void TaHud();
    void ShowEnd(const MpHud& hud);

    MpMatchEnd end_;
};

/// The texts of a state, for a player of `team`.
namespace ChestMatchTexts {

std::string Timer(const ChestMatchState& state);
std::string Objective(const ChestMatchState& state, int team, bool carries);

}  // namespace ChestMatchTexts

/// Points to what the own hero should go for, where two teams fight for a chest.
class MpChestArrow : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void RefreshHud() override;

    void ObjArrow() const;
};

}  // namespace Orvessa::Keepwright
