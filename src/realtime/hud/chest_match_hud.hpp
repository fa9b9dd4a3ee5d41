// How a 3v3 match stands: its round, its time, what the own team has to do, and who has left.
#pragma once

#include <map>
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

/// Tells the player who has dropped out of a duel, a 3v3 match or a battlefield, where a bot fights
/// on in his name. A team hears of its own players. In a duel that is the rival.
class MpStandIns : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Prepare() override;

    struct Person {
        std::string name;  ///< in rich text
        bool isAway = false;
    };

    bool IsMatchOver() const;
    bool Concerns(const Ent& entity) const;
    void Follow(const Ent& entity);
    void ForgetWhoeverLeft();

    std::map<int, Person> people_;  ///< by entity
};

}  // namespace Orvessa::Keepwright
