#include "autopilot/scenarios/audits/phases.hpp"
#include "autopilot/scenarios/audits/tour_steps.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "features/shop/premium_shop.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {
namespace {

struct HeroScreen {
    std::string_view number;  ///< of its picture
    std::string_view name;
    void (*open)();
    float pause = 1.6f;  ///< until it shows what the server has answered
};

constexpr HeroScreen kHeroScreens[] = {
    {"01", "MON_PHAI", [] { ZARN_SliceUI::I->OpenSect(); }},
    {"02", "CU_DIEM", [] { ZARN_SliceUI::I->OpenPve(); }},
    {"03", "TRANG_BI", [] { ZARN_SliceUI::I->OpenGear(); }},
    {"04", "QUAN_DOI", [] { ZARN_SliceUI::I->OpenArmy(); }},
    {"05", "TANG_KINH", [] { ZARN_SliceUI::I->OpenTangKinh(); }},
    {"06", "O_VO_CONG", [] { LoadoutScreen::OpenLoadout("sect"); }},
    {"07", "THUONG_NHAN", ZARN_SliceClient::ShopOpen, 2.5f},
};

constexpr HudScreen kHudScreens[] = {
    {&HomeWidgets::_shopButton, "_shopButton", "09", "CUA_HANG", "SHOP"},
    {&HomeWidgets::_rankingButton, "_rankingButton", "10", "XEP_HANG", "RANKING"},
    {&HomeWidgets::_settingsButton, "_settingsButton", "11", "CAI_DAT"},
};

Steps VisitHeroScreen(Autopilot& run, HeroScreen screen) {
    screen.open();
    co_await Seconds(screen.pause);
    co_await run.Shot(fmt::format("ns_{}_{}", screen.number, screen.name));
    run.L("BANG {} mo={}", screen.name, ZARN_SliceUI::I->OpenPanelName());
    co_await CloseToHome(run);
}

Steps VisitPremiumShop(Autopilot& run) {
    ZARN_BaoCac::Open(/*topUp=*/false);
    co_await Seconds(1.6f);
    co_await run.Shot("ns_08_BAO_CAC");
    ZARN_BaoCac::Close();
    co_await Seconds(0.8f);
}

}  // namespace

Steps NsScreens(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 30, "vao thanh");
    co_await Seconds(2);
    co_await run.Shot("ns_00_HOME");
    for (const HeroScreen& screen : kHeroScreens) {
        co_await VisitHeroScreen(run, screen);
    }
    co_await VisitPremiumShop(run);
    for (const HudScreen& screen : kHudScreens) {
        co_await VisitHudScreen(run, "ns", screen);
    }
    co_await run.Shot("ns_99_HOME_END");
}

}  // namespace Orvessa::Keepwright
