// A floor of the tower: its monsters, and what the server tells of the fight.
#pragma once

#include <optional>

#include "realtime/layer.hpp"
#include "realtime/tower/monster.hpp"

namespace Orvessa::Keepwright {

/// The layer begins with the first tail of a floor, and does nothing in other rooms.
class MpTowerFloor : public MpLayer {
public:
    using MpLayer::MpLayer;
    ~MpTowerFloor() override;

    static bool IsTttKey(std::string_view key);
    /// Whether the room that is entered is a floor, before the server says so.
    static bool IsEntered();

    std::optional<TowerState> ttt;  ///< none in other rooms
    std::map<int, TMon> tmon;       ///< by id
    int tttEnd = TowerCodes::NOT_ENDED;
    float tttReviveUntil = 0.0f;  ///< unscaled time; 0 while the own hero lives

private:
    bool ReadTail(std::uint8_t tag, Packet& packet, int serverMs) override;
    void AddTargets(std::vector<MpTarget>& targets) override;
    void Draw(float dt) override;

    void TttReadTail(const TowerTail& tail, int serverMs);
    void TakeMonster(const TowerMonster& told, int serverMs);
    void ForgetUnlisted(const std::vector<TowerMonster>& listed);
    void TttDrop(TMon& monster, bool died) const;
    void LeaveWhenOver();

    // ---- What the player sees and hears of it

    void Happen(const TowerEvent& event);
    void MonsterHit(const TowerEvent& event);
    void MonsterDied(const TowerEvent& event);
    void MonsterSuffers(const TowerEvent& event);
    void HeroDown(const TowerEvent& event);
    void Find(const TowerLoot& loot) const;
    const Ent* Own() const;

    std::optional<float> tttEndSeen;  ///< unscaled time
};

}  // namespace Orvessa::Keepwright
