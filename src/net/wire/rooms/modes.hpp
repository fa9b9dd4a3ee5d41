// What can be played in the rooms.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include <fmt/format.h>

#include "core/random.hpp"

namespace Orvessa::Keepwright {

/// The rooms of a mode have keys that end in "@" and its own: "rounds@bf". A duel's has neither.
struct GameMode {
    std::string_view key;
    std::string_view name;

    std::string RoomKey(std::string_view instance) const {
        return fmt::format("{}@{}", instance, key);
    }
    /// That of a room in which nobody is yet.
    std::string NewRoomKey(std::string_view name) const {
        return RoomKey(fmt::format("{}{}", name, Random::Shared().Range(1000, 9999)));
    }
    bool Has(std::string_view roomKey) const { return KeyIn(roomKey) == key; }

    /// The mode's key in that of a room; empty for a duel.
    static std::string_view KeyIn(std::string_view roomKey) {
        const std::size_t at = roomKey.rfind('@');
        return at == std::string_view::npos ? "" : roomKey.substr(at + 1);
    }
};

namespace GameModes {

inline constexpr GameMode kPassDefence{"thuai", "THỦ ẢI"};
inline constexpr GameMode kTower{"ttt", "THÔNG THIÊN THÁP"};
inline constexpr GameMode kBattlefield{"bf", "TRẬN ĐỊA"};
inline constexpr GameMode kWar{"kv", "KHARU"};

/// Matches that the server has put together are in rooms whose keys begin so: each is for one match
/// alone, and admits only its players.
inline constexpr char kArranged = 'q';
inline bool IsArranged(std::string_view roomKey) {
    return roomKey.starts_with(kArranged);
}

/// The room in which an account fights on a floor of the tower, from 1.
inline std::string FloorKey(int floor, std::int64_t account) {
    return kTower.RoomKey(fmt::format("ttt{}_{}", floor, account));
}

}  // namespace GameModes

}  // namespace Orvessa::Keepwright
