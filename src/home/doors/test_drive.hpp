// Sends villagers to and fro through the gate, or from house to house, to watch the doors.
#pragma once

#include "home/doors/action_world.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

class TestDrive {
public:
    /// How many walk through the gate.
    static constexpr IntegerOption TestN{"-zarnawtest"};

    /// How many go from one house with a door to the next.
    static constexpr IntegerOption Visitors{"-zarnawhouse"};

    static bool IsWanted() { return TestN() > 0 || Visitors() > 0; }

    /// True when it decides for the villager, who then does nothing else in this step.
    bool Drive(Crowd& crowd, Civ& civ);
    /// Counts those who pass the gates while these are no doors.
    void MonitorBaseline(const Crowd& crowd);
    /// The counts in one line.
    std::string Stat() const;

    int TestTrips = 0;

private:
    struct Walker {
        int id = 0;
        int legs = 0;
    };

    bool DriveThroughGate(Crowd& crowd, Civ& civ);
    bool DriveToHouse(Crowd& crowd, Civ& civ) const;

    std::vector<Walker> testIds;
    std::map<SitePtr, std::set<int>> baseIn;  ///< who stands in each gate
    Crowding crowding;
    int BaseThroughFrames = 0;
    int BaseThroughPasses = 0;
};

}  // namespace Orvessa::Keepwright
