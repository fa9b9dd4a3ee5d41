/*
 * Opens the choice of a sect, previews each of the sects in turn and takes three stills of it,
 * 0.35 seconds apart. The choice is shown only on a device that has not joined a sect, so the run
 * aborts on one that has.
 */
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/scenarios/looks/preview_film.hpp"
#include "heroes/figure/hero_models.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/sect/choose_screen.hpp"

namespace Orvessa::Keepwright {

Steps SectSelect3D(Autopilot& run) {
    constexpr int kStills = 3;
    co_await run.Require([] { return Autopilot::S() && !Autopilot::S()->sects.empty(); }, 40,
                         "state + danh sach phai");
    // A copy, so that the loop does not depend on the state staying the same across its waits.
    const std::vector<ZarnSectDef> sects = Autopilot::S()->sects;
    if (Autopilot::S()->sectChosen) {
        run.Abort("LOI: thiet bi da gia nhap phai — can thiet bi moi");
    }
    ZARN_SliceUI::I->OpenChoose();
    co_await Seconds(1.5f);
    for (const ZarnSectDef& sect : sects) {
        ZARN_SliceUI::I->Panel<ChooseScreen>().PreviewSect(sect.id);
        co_await Seconds(1.6f);
        run.L("SEL3D {} sectCode={} preview={}", sect.id, HeroModels::SectCode(), PreviewInfo());
        for (int still = 0; still < kStills; ++still) {
            co_await run.Shot(fmt::format("sel_{}_{}", sect.id, still));
            co_await Seconds(0.35f);
        }
    }
}

}  // namespace Orvessa::Keepwright
