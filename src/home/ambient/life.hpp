// The life of the 3D town besides its people. See docs/home.md.
#pragma once

#include "home/ambient/flags.hpp"
#include "home/ambient/flocks.hpp"
#include "home/ambient/town_props.hpp"
#include "home/ambient/work_smoke.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// Blows the wind, and gives each town that is built its flags, smoke, props and birds.
class ZARN_Life : public Component {
public:
    /// Makes the only one, unless ambient life is switched off.
    static void Boot();

    /// The town must have been built.
    int ExecutionOrder() const override;

private:
    void OnCreated() override;
    void Update() override;
    void Build();
    void Clear();

    Flags flags_;
    Flocks flocks_;
    WorkSmoke smoke_;
    TownProps props_;
};

}  // namespace Orvessa::Keepwright
