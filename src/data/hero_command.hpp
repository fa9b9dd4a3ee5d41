// What the player tells the hero during a battle.
#pragma once

#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

/// Values of `ZarnCmd::type`; the simulation refuses any other.
namespace ZarnCmdType {
/// Cast skill `slot` at `b`, at (`gx`, `gy`) or along (`dx`, `dy`), as its target mode asks.
inline constexpr int kCast = 1;
/// Walk along (`dx`, `dy`); a zero vector stops.
inline constexpr int kSteer = 2;
/// `slot` 1 is manual control, anything else automatic.
inline constexpr int kControlMode = 3;
/// `b` 1 switches automatic casting of `slot` on, anything else off.
inline constexpr int kAutoCast = 4;
/// Walk to (`gx`, `gy`) under manual control.
inline constexpr int kWalkTo = 5;
/// Attack building `b` `slot` times (at most 3; 0 or less keeps attacking).
inline constexpr int kAttack = 6;
/// `slot` 1 stuns, 2 roots and 3 slows for `b` frames; 4 drains the resource; 5 cuts the health.
inline constexpr int kDeveloperStatus = 9;
}  // namespace ZarnCmdType

/// One hero command; `ZarnCmdType` says what its fields mean.
struct ZarnCmd {
    int type = 0;
    int slot = 0;  ///< skill slot, mode or count
    int b = -1;    ///< building or unit index, or a switch
    int gx = 0;    ///< ground point in battle coordinates, hundredths of a cell
    int gy = 0;
    int dx = 0;  ///< unit direction, in thousandths
    int dy = 0;
    int seq = 0;         ///< counts the commands of a battle from 1
    bool srvOk = false;  ///< the server approved this cast; never travels
};
RECORD(ZarnCmd, type, slot, b, gx, gy, dx, dy, seq);

}  // namespace Orvessa::Keepwright::Data
