// The panel of the tower, on whose floors the hero idles or fights.
#pragma once

#include "data/hero_state.hpp"
#include "launch/option.hpp"
#include "net/wire/packet.hpp"
#include "session/events.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Shows the list of floors or one floor, and asks for the state every 20 seconds while open.
/// Floors are indexed from 0 here, and numbered from 1 on the wire and on screen.
class ZARN_Tower {
public:
    static constexpr RequestsID ID = RequestsID::TOWER;
    static constexpr int kFloorList = -1;

    /// The last state received. It outlives the panel.
    static inline OfAccount<ZarnTowerState> st;

    /// The home screen offers it.
    static constexpr OnUnlessZero Visible{"-zarntower"};

    static bool IsOpen() { return bool(cv); }
    static void Open();
    static void Close();
    /// Shows a floor, or `kFloorList`.
    static void Pick(int index);
    /// Shows the floor that is nearest to the index.
    static void DevPick(int index);

    static void Send(TowerOperation operation, int floor);
    static void OnPacket(Packet& packet);
    /// Leaves the panel for a real fight on the floor.
    static void Fight(int index);

    /// The line above the list.
    static std::string Sum();
    /// "2 giờ 30 phút".
    static std::string Hm(int seconds);
    /// The recommended strength; 0 when the server has named none.
    static int Req(int index);
    static bool IsTooWeakFor(int index) { return st && st->score < Req(index); }
    static bool IsIdlingOn(int index) { return st && st->active && st->floor == index + 1; }

    static Ref<Sprite> Icon();
    static Ref<Sprite> FloorPic(int index);

private:
    static void Build();

    static inline Handle<Canvas> cv;
    static inline int pick = kFloorList;
};

void InstallTower();

}  // namespace Orvessa::Keepwright
