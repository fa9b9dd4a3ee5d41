#pragma once

#include <string>

#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// Finds what a battle leaves behind at home: it lists and photographs all that stands outside the
/// town when a battle has ended, and again once the town has been back for a while.
class ZARN_CarryDiag : public Component {
public:
    /// Makes the one probe, if it is asked for.
    static void Boot();

private:
    void Update() override;
    Steps Snap(int battle, std::string phase);

    bool wasBattle = false;
    bool homePending = false;
    float homeAt = -1;  ///< in unscaled time; below 0 the town is not back yet
    int n = 0;          ///< battles that have ended
};

}  // namespace Orvessa::Keepwright
