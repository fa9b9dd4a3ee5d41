// How smoothly a war runs, told once a minute to the web host that the game is configured with.
#pragma once

#include "figures/troops/troop_reports.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpPerformanceReport : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void RefreshHud() override;

    void KvPerfPing();
    std::string Report() const;
    void BeginAnew();

    int perfN = 0;            ///< reports so far
    float perfNextT = 45.0f;  ///< unscaled time before which there is none
    float perfMinFps = 999.0f;
    // What troop figures had cost at the last report.
    TroopStats::Duration perfTkAll0{};
    TroopStats::Duration perfTkEval0{};
};

}  // namespace Orvessa::Keepwright
