// Where troops can walk: the land in cells of a metre, and what is built on it.
#pragma once

#include <cstdint>
#include <vector>

#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// A rectangle of the map, along its axes.
struct Footprint {
    MpPoint low;
    MpPoint high;

    MpPoint Middle() const { return (low + high) / 2; }
    /// The point itself when it lies inside.
    MpPoint NearestTo(MpPoint point) const;
};

class Ground {
public:
    static constexpr float kCell = 1.0f;  ///< metres
    static constexpr int kEven = 10;      ///< the effort of a step on level ground
    static constexpr int kNobody = -1;    ///< in place of a house

    explicit Ground(const WarMap& map);

    int Columns() const { return columns_; }
    int Rows() const { return rows_; }
    int CellCount() const { return columns_ * rows_; }
    /// A place beyond the map belongs to the cell at its edge.
    int CellOf(MpPoint place) const;
    MpPoint CentreOf(int cell) const;

    /// `kEven` and more, or 0 in deep water. Steep ground and shallows are slow, and not barred.
    int Effort(int cell) const { return efforts_[cell]; }

    enum class Barrier : std::uint8_t { House, Wall, Gate };
    /// A cell that is taken stays with the house that has it.
    void Build(int house, const Footprint& footprint, Barrier barrier, int team);
    void Clear(int house, const Footprint& footprint);

    /// `kNobody` where nothing stands.
    int HouseAt(int cell) const { return houses_[cell]; }
    /// Whether a man of that team can stand there.
    bool IsOpen(int cell, int team) const {
        return efforts_[cell] != 0 && (barriers_[cell] & Shut(team)) == 0;
    }
    /// A wall or a gate that this team has to break.
    bool IsBreachable(int cell, int team) const { return (barriers_[cell] & Breach(team)) != 0; }
    /// Whether a man can walk straight from one place to the other, over ground no worse than
    /// `effort`.
    bool IsClear(MpPoint from, MpPoint to, int team, int effort = 255) const;
    /// The cells that a man of that team can walk to, without going far from where he is.
    std::vector<int> ReachedFrom(MpPoint place, int team, float far) const;
    /// The nearest cell where a man of that team can stand and get away from; the place's own when
    /// there is none.
    int NearestOpen(MpPoint place, int team) const;

private:
    static constexpr std::uint8_t Shut(int team) { return static_cast<std::uint8_t>(1 << team); }
    static constexpr std::uint8_t Breach(int team) { return static_cast<std::uint8_t>(4 << team); }

    void FindMainland();

    template <class Visit>
    void ForEachCell(const Footprint& footprint, const Visit& visit);

    int columns_ = 0;
    int rows_ = 0;
    std::vector<std::uint8_t> efforts_;
    std::vector<std::uint8_t> barriers_;  ///< bits of `Shut` and `Breach`
    std::vector<int> houses_;
    std::vector<bool> mainland_;  ///< what can be reached on foot, whatever is built
};

}  // namespace Orvessa::Keepwright::Server::Kharu
