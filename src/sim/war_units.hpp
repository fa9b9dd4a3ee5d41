// The kinds of troops that fight in the war, as both ends number them.
#pragma once

#include <array>
#include <span>
#include <string_view>

#include "data/kinds.hpp"

namespace Orvessa::Keepwright {

/// What an army is for, and named after. A kind of troops has one of the first three.
enum class WarRole { Foot, Horse, Siege, Reserve, Mixed };

/// The rows of a marching army, from its front to its back; `Flank` is beside them.
enum class WarRank { Front, Shooters, Healers, Siege, Flank };

struct WarUnit {
    std::string_view name;
    std::string_view model;  ///< of its 3D figure
    Data::UnitID uid = Data::UnitID::barbarian;
    int cost = 0;  ///< war gold, for one squad
    bool ranged = false;
    WarRank rank = WarRank::Front;
};

inline constexpr std::array<WarUnit, 15> KV_UNITS = {{
    {"Đao binh", "SOLDIER", Data::UnitID::barbarian, 200},
    {"Cung thủ", "ARCHER", Data::UnitID::archer, 220, true, WarRank::Shooters},
    {"Khiên binh", "KHIENBINH", Data::UnitID::khienbinh, 240},
    {"Thương binh", "THUONG", Data::UnitID::thuongbinh, 220},
    {"Kỵ binh", "KYBINH", Data::UnitID::kybinh, 400, false, WarRank::Flank},
    {"Nỏ thủ", "NOTHU", Data::UnitID::nothu, 240, true, WarRank::Shooters},
    {"Thích khách", "THICHKHACH", Data::UnitID::thichkhach, 260},
    {"Thuật sĩ", "THUATSI", Data::UnitID::thuatsi, 500, true, WarRank::Shooters},
    {"Y sư", "YSU", Data::UnitID::ysu, 500, true, WarRank::Healers},
    {"Phá thành", "PHATHANH", Data::UnitID::phathanh, 600, false, WarRank::Siege},
    {"Xe bắn đá", "XEBANDA", Data::UnitID::siegecatapult, 600, true, WarRank::Siege},
    {"Xe nỏ", "XENO", Data::UnitID::siegeballista, 600, true, WarRank::Siege},
    {"Xung xa", "XUNGXA", Data::UnitID::xungxa, 600, false, WarRank::Siege},
    {"Đại tướng", "DAITUONG", Data::UnitID::daituong, 800, false, WarRank::Flank},
    {"Sơn tặc", "BANDIT", Data::UnitID::santac, 200},
}};

/// Kinds that the rules treat apart, as indices of `KV_UNITS`.
namespace WarKind {
inline constexpr int kHealer = 8;
inline constexpr int kCatapult = 10;
/// A supply cart: no troop, but numbered like one. It has the highest number whose soldiers'
/// codes are still those of soldiers (`BfCodes::IsNpc`), and so leaves room for new troops.
inline constexpr int kCart = 27;
static_assert(KV_UNITS.size() <= kCart);
}  // namespace WarKind

/// The kind of a troop of the town; -1 for one that does not march to war.
int KvKindOf(Data::UnitID id);

WarRank KvRankOf(int kind);
WarRole KvRoleOf(int kind);

/// What a building of the village trains; empty for one that trains nobody.
std::span<const int> KvUnitsOf(Data::BuildingID building);

/// The troops of one purchase.
int KvPer(int kind);

/// A soldier's number carries its kind, from which the client chooses its figure.
struct WarSoldierId {
    static constexpr int kOfAKind = 1024;

    static constexpr int Of(int kind, int number) { return kind * kOfAKind + number; }
    static constexpr int KindOf(int id) { return id / kOfAKind; }
};

}  // namespace Orvessa::Keepwright
