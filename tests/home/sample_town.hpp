// A town of a few buildings within walls, without a scene.
#pragma once

#include "home/villagers/alarm.hpp"
#include "home/villagers/jobs.hpp"
#include "home/villagers/routine.hpp"

namespace Orvessa::Testing {

struct SampleTown {
    /// A wall round the town from 8 to 36, with a gate in the middle of its lower side.
    SampleTown() {
        for (int i = kFirst; i <= kLast; ++i) {
            for (const Int2 cell : {Int2(i, kFirst), {i, kLast}, {kFirst, i}, {kLast, i}}) {
                AddWall(cell, /*gate=*/cell == Int2(22, kFirst));
            }
        }
        city.Home = true;
    }

    void AddWall(Int2 cell, bool gate = false) {
        city.wallCells.push_back({.cell = cell, .gate = gate});
        if (!gate) {
            city.grid.MarkBlocked({cell.x, cell.y, 1, 1});
        }
    }

    /// Three cells square, with the door toward -y.
    SampleTown& Add(const std::string& type, Int2 cell, const std::string& asset = "") {
        Keepwright::Site site{
            .type = type, .asset = asset, .foot = {cell.x, cell.y, 3, 3}, .tier = 1};
        if (type == "GATE") {
            site.door = site.doorOut = Vec2(cell) + 0.5f;
        } else {
            city.grid.MarkBlocked(site.foot);
            Keepwright::CityGrid::Door(site, 0);
        }
        city.Sites.push_back(site);
        return *this;
    }

    /// One of everything that someone works in.
    static SampleTown Complete() {
        SampleTown town;
        town.Add("HALL", {21, 21}).Add("HOUSE", {14, 14}).Add("HOUSE", {28, 14});
        town.Add("GOLD_MINE", {11, 28}).Add("WAREHOUSE", {20, 30}).Add("FARM", {30, 28});
        town.Add("GRANARY", {26, 21}).Add("BLACKSMITH", {14, 21});
        town.Add("HOUSE", {30, 20}, "W_TRAIQUAN").Add("WATCHTOWER", {18, 12}).Add("GATE", {22, 8});
        return town;
    }

    Keepwright::Crowd Crowd(const Keepwright::CrowdSize& size = {}) {
        std::vector<Int2> walls;
        for (const Keepwright::WallCell& wall : city.wallCells) {
            walls.push_back(wall.cell);
        }
        city.grid.ComputeInside(walls);
        return Keepwright::Populate(Keepwright::TownMap(city), size, /*now=*/0);
    }

    static constexpr int kFirst = 8;
    static constexpr int kLast = 36;

    Keepwright::City city;
};

}  // namespace Orvessa::Testing
