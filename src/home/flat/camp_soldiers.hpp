// The player's army, drawn up in its camps.
#pragma once

#include "base/building/building.hpp"
#include "base/upgrade/progression.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright {

/// Cells, and the side of its way in.
struct Camp {
    bool operator==(const Camp&) const = default;

    Int2 cell{0};
    Int2 size{1};
    int door = 0;  ///< see `OutDir`
};

class CampSoldiers {
public:
    explicit CampSoldiers(Handle<Node> root) : root_(root) {}

    /// Draws them up afresh when the army or a camp has changed, and then gives true.
    bool Update();
    /// Nobody stands before a new building while its place is being chosen.
    void GiveWay() const;

    int Count() const { return Orvessa::Count(soldiers_); }
    const std::string& Label() const { return campLabel_; }

private:
    struct Muster {
        bool operator==(const Muster&) const = default;

        std::vector<Data::UnitID> army{};  ///< those who are trained
        int housing = 0;                   ///< that they take
        int capacity = 0;
        std::vector<Camp> camps{};
    };
    static Muster Call();

    void DrawUp(const Muster& muster);
    /// `place` counts from 0, by rows from the way in. False for a troop without a figure.
    bool Add(Data::UnitID id, const Camp& camp, int place);
    void AddLabel(const Muster& muster);

    Handle<Node> root_;
    std::optional<Muster> muster_;
    std::vector<Handle<Node>> soldiers_;
    Handle<Node> label_;
    std::string campLabel_;
    Random random_{8181};
};

}  // namespace Orvessa::Keepwright
