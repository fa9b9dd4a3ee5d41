// The home bar and two full screens, on whatever shape of screen the run was given.
#include "autopilot/scenarios/market/phases.hpp"
#include "engine/platform/screen.hpp"
#include "features/market/market.hpp"
#include "features/shop/premium_shop.hpp"
#include "screens/hero/host/slice_ui.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The corners of a home button, in pixels from the bottom left.
std::optional<Rect> HomeButton(const char* name, Inactive hidden) {
    const Handle<Node> button =
        ZARN_SliceUI::I ? ZARN_SliceUI::I->GetNode()->FindDeep(name) : Handle<Node>();
    const bool counts = button && (hidden == Inactive::Include || button->ActiveInHierarchy());
    return counts ? std::optional(button->Get<LayoutRect>()->WorldRect()) : std::nullopt;
}

bool IsOnScreen(const std::optional<Rect>& button) {
    const Vec2 screen = Screen::Size();
    return button && button->x >= 0 && button->y >= 0 && button->Right() <= screen.x &&
           button->Top() <= screen.y;
}

const char* Visibility(const std::optional<Rect>& button) {
    if (!button) {
        return "KHONG THAY";
    }
    return IsOnScreen(button) ? "TRONG MAN" : "RA NGOAI";
}

}  // namespace

Steps RunAspect(Autopilot& run) {
    co_await Seconds(7);
    const std::string tag = fmt::format("{}x{}", Screen::Width(), Screen::Height());
    const auto market = HomeButton("BtnMarket", Inactive::Skip);
    // The bar keeps its place, and hides it.
    const auto sect = HomeButton("BtnSect", Inactive::Include);
    const std::string place = market ? fmt::format("y {:.0f}..{:.0f} x..{:.0f} ", market->y,
                                                   market->Top(), market->Right())
                                     : "";
    run.L("AS {} ti le {:.2f} | nut CHO {}{} | nut MON PHAI {}", tag,
          static_cast<float>(Screen::Width()) / static_cast<float>(Screen::Height()), place,
          Visibility(market), Visibility(sect));
    run.failed = run.failed || !IsOnScreen(market) || !IsOnScreen(sect);
    co_await run.Shot("AS_" + tag + "_01_HOME");

    ZARN_Market::Open(MarketTab::Ads);
    co_await Seconds(2.5f);
    co_await run.Shot("AS_" + tag + "_02_RAO");
    ZARN_Market::Close();
    co_await Seconds(0.6f);

    ZARN_BaoCac::Open(/*topUp=*/false);
    co_await Seconds(2.5f);
    co_await run.Shot("AS_" + tag + "_03_BAOCAC");
    ZARN_BaoCac::Close();
}

}  // namespace Orvessa::Keepwright
