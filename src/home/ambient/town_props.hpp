// What stands before the town's workplaces, and in the yard where soldiers train.
#pragma once

#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

class TownProps {
public:
    /// In the town that is built, with which they go.
    void BuildProps();
    void Clear();
    /// Once a frame: clears the yard away while the town is in danger.
    void TickYard();

private:
    void Add(const Site& site);
    void AddYard(const Site& camp);

    std::vector<Handle<Node>> props;
    std::vector<Handle<Node>> yardProps;  ///< those of them that are in the yard
    float yardHideT = 0;                  ///< game time until which the yard stays hidden
};

}  // namespace Orvessa::Keepwright
