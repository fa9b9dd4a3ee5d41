/*
 * Buys from the premium shop as a player would and logs how balance, messages and buttons change.
 * RunBaoCac goes from a purchase the wallet cannot cover, through a test grant, to a successful
 * one, and then closes and reopens the shop; RunGoldThuoc buys a single potion for gold. Orders go
 * through the panel's buttons and share one pattern: wait until the shop is unlocked, note the
 * number of results, click, and wait for the number to grow. Balances and outcomes are read anew
 * from the shop's channel after each answer.
 */
#include "autopilot/scenarios/shops/phases.hpp"
#include "autopilot/steps/answers.hpp"
#include "autopilot/steps/verdict.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/home/ui_main.hpp"
#include "features/shop/home_counters.hpp"
#include "features/shop/premium_shop.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kPanel = "~ZARN_BaoCacPanel";
constexpr const char* kGoldPotion = "GOLD_THUOC";

Handle<Button> KcFind(std::string_view name) {
    return FindBtn(kPanel, name);
}

// Gives callers a state in every case: before the first answer it is an empty one whose balance of
// -1 cannot be mistaken for an empty wallet. The reference leads into the channel, so call this
// again after an answer instead of keeping it.
const ZarnPremiumState& Shop() {
    static const ZarnPremiumState kNone{.balance = -1};
    const auto& state = ZARN_BaoCac::channel.state;
    return state ? *state : kNone;
}

ZARN_BaoCac::Outcome LastOutcome() {
    return ZARN_BaoCac::outcome.value_or(ZARN_BaoCac::Outcome());
}

/// A button sleeps for a moment after each answer.
Steps AwaitUnlocked() {
    co_await AwaitAnswer([] { return !ZARN_BaoCac::I->Locked(); }, 10);
    co_await NextFrame();
}

void LogHome(Autopilot& run) {
    const UI_Main& home = *UI_Main::instanse;
    const auto state = Autopilot::S();
    run.L("THANH TIEN: Vang={} | Luong={} | o3(Bac)={} | KNB={} | Bac(server)={}",
          home._goldText->Text(), home._elixirText->Text(), home._darkText->Text(),
          home._gemsText->Text(), state ? state->silver : -1);
    for (const Handle<Button>& button : home.GetNode()->GetAllInTree<Button>()) {
        const Int2 at = ClientPx(*button->GetRect());
        // Images that are inactive are searched too, so a hidden icon is still named; a button
        // without an image or sprite shows "-".
        const Handle<Image> image = button->GetNode()->GetInTree<Image>(Inactive::Include);
        run.L("  NUT MAN NHA {} @({},{}) cao {} | icon {}", button->GetNode()->Name(), at.x, at.y,
              RoundToInt(button->GetRect()->Height()),
              image && image->sprite ? image->sprite->Name() : "-");
    }
}

/// Gives an order with one of the panel's buttons, and waits for what the server says to it.
Steps Order(Autopilot& run, std::string button, std::string name, std::string what) {
    co_await AwaitUnlocked();
    // The count is taken after the unlock and before the click, so the answer to an earlier order
    // does not pass for this one.
    const int before = ZARN_BaoCac::channel.results;
    co_await KcClick(run, KcFind(button), name);
    co_await run.Wait([=] { return ZARN_BaoCac::channel.results > before; }, 8, what,
                      /*fatal=*/true);
    co_await Seconds(0.6f);
}

void LogOutcome(Autopilot& run, std::string_view what) {
    run.L("{}: ok={} | {} | vi {}", what, Format::Bool(LastOutcome().lastOk),
          LastOutcome().lastMessage, Shop().balance);
}

/// Three taps within a second buy once.
Steps TapThreeTimes(Autopilot& run) {
    co_await AwaitUnlocked();
    const int results = ZARN_BaoCac::channel.results;
    // The balance is copied now, because Shop() will show the new one once the answer is in.
    const std::int64_t balance = Shop().balance;
    co_await KcClick(run, KcFind("CB0"), "MUA_Thuc_Cong");
    // The second tap follows with no pause of its own and the third 0.6 s later, so both fall
    // close behind the first.
    PointerClick(KcFind("CB0"));
    co_await Autopilot::Settle(0.6f);
    co_await KcClick(run, KcFind("CB0"), "MUA_Thuc_Cong_lan_3_sau_0.6s");
    co_await run.Wait([=] { return ZARN_BaoCac::channel.results > results; }, 8,
                      "server tra loi (mua)", /*fatal=*/true);
    // The wait above ends with the first answer. This pause lets any further ones arrive, so the
    // logged count of results would be above 1 if an extra tap had got through.
    co_await Seconds(1.2f);
    run.L("MUA: ok={} | {} | vi {} -> {} | so ket qua nhan {}", Format::Bool(LastOutcome().lastOk),
          LastOutcome().lastMessage, balance, Shop().balance,
          ZARN_BaoCac::channel.results - results);
    co_await run.Shot("KNB_PURCHASE_SUCCESS");
}

Steps CloseAndTopUp(Autopilot& run) {
    co_await KcClick(run, KcFind("Close"), "X");
    co_await Seconds(0.5f);
    // With the panel closed, the home screen's shop button should be on offer again; the plus
    // button beside the gems must then open the same shop.
    run.L("DONG: panel mo={} | nut Bao Cac hien={}", Format::Bool(ZARN_BaoCac::IsOpen()),
          Format::Bool(IsOnOffer(HomeCounters::I->hudButton)));
    co_await KcClick(run, UI_Main::instanse->_addGemsButton, "dau_+_Kim_Nguyen_Bao");
    co_await Seconds(1);
    run.L("DAU +: mo Bao Cac={}", Format::Bool(ZARN_BaoCac::IsOpen()));
    co_await run.Shot("BAO_CAC_TOPUP");
    ZARN_BaoCac::Close();
}

int IndexOfPotion() {
    const std::vector<ZarnPremiumItem>& goods = Shop().items;
    // Searches from the back, so the last match counts. In five goods with the potion at index 3,
    // the distance to rend is 4 and the result 3; with no match the distance is 0 and the result
    // -1.
    const auto last = std::find_if(goods.rbegin(), goods.rend(), [](const ZarnPremiumItem& good) {
        return good.id == kGoldPotion;
    });
    return static_cast<int>(goods.rend() - last) - 1;
}

}  // namespace

Steps RunBaoCac(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 15, "ve thanh");
    co_await Seconds(3.5f);
    LogHome(run);
    co_await run.Shot("CURRENCY_BAR_FULL");
    co_await run.Shot("BAO_CAC_HOME");

    co_await KcClick(run, HomeCounters::I->hudButton, "nut_BAO_CAC");
    co_await run.Wait([] { return ZARN_BaoCac::IsOpen() && ZARN_BaoCac::channel.state; }, 8,
                      "Bao Cac mo + trang thai server", /*fatal=*/true);
    co_await Seconds(0.8f);
    run.L("BAO CAC: vi {} | mon {} | DEV {} | goi {}", Shop().balance, Shop().items.size(),
          Format::Bool(Shop().devGrant), Shop().packs.size());
    co_await run.Shot("BAO_CAC_PANEL");

    // This order is meant to fail for lack of balance, so it has to come before the grant that
    // makes TapThreeTimes succeed.
    co_await Order(run, "CB0", "MUA_Thuc_Cong_(vi_5)", "server tra loi (thieu)");
    LogOutcome(run, "THIEU");
    co_await run.Shot("KNB_INSUFFICIENT");
    co_await Order(run, "P1", "CAP_THU_300_DEV", "server tra loi (cap thu)");
    LogOutcome(run, "CAP THU");
    co_await TapThreeTimes(run);

    const Handle<Button> cart = KcFind("CB2");
    // The handle is tested first, so a missing button is logged as not interactable.
    run.L("SAP CO: nut tuong tac={} | chu '{}'", Format::Bool(cart && cart->IsInteractable()),
          LblOf(cart));
    co_await CloseAndTopUp(run);
    // The bar is read after a sync, so that it is not a figure from before the purchases.
    co_await SyncAndPause(2);
    run.L("CUOI: KNB tren thanh={}", UI_Main::instanse->_gemsText->Text());
}

Steps RunGoldThuoc(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 20, "ve thanh");
    co_await Seconds(2);
    const UI_Main& home = *UI_Main::instanse;
    const auto state = Autopilot::S();
    run.L("CAP TUONG HUD: {} | {} | state lv {} xp {}/{}", home._levelText->Text(),
          home._xpText->Text(), state->heroLevel, state->heroXp, state->heroXpNeed);
    co_await run.Shot("GOLD_00_HOME");

    ZARN_BaoCac::Open(/*topUp=*/false);
    co_await run.Require([] { return ZARN_BaoCac::channel.state.has_value(); }, 10, "Bao Cac");
    co_await Seconds(1.2f);
    const int index = IndexOfPotion();
    run.L("BAO CAC: mon {} o vi tri {}{}", kGoldPotion, index,
          index < 0 ? "" : fmt::format(" gia {} Vang", Shop().items[index].gold));
    co_await run.Shot("GOLD_01_BAOCAC");
    // The panel is closed before the run is aborted, so it does not stay open over the home
    // screen.
    if (index < 0) {
        ZARN_BaoCac::Close();
        run.Abort("FAIL khong ban {}", kGoldPotion);
    }
    // An item's position in the list is also its button's number: index 3 is bought with "CB3".
    co_await Order(run, fmt::format("CB{}", index), "MUA_THUOC", "server tra loi (mua)");
    run.L("KET QUA: ok={} | {}", Format::Bool(LastOutcome().lastOk), LastOutcome().lastMessage);
    co_await run.Shot("GOLD_02_BOUGHT");
    ZARN_BaoCac::Close();
    LogVerdict(run);
}

}  // namespace Orvessa::Keepwright
