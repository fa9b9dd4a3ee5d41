/*
 * Checks the closed test's screens one after another in a single run: the first notice, the shop's
 * wording, a gift code, chopping a tree, the settings row and planting. Each check works the real
 * UI or a test hook, judges the outcome and hands a bool to the shared Tally, whose score closes
 * the run. Checks that ask the server first note how many results have come in, then wait for that
 * number to rise, so an older answer is not taken for the new one. The order matters, as the code
 * is entered while the shop is still open.
 */
#include <regex>

#include "autopilot/scenarios/shops/phases.hpp"
#include "autopilot/steps/tally.hpp"
#include "autopilot/steps/widgets.hpp"
#include "base/home/ui_main.hpp"
#include "base/ui_building_options.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "features/shop/closed_alpha.hpp"
#include "features/shop/premium_shop.hpp"
#include "features/shop/trees.hpp"
#include "launch/option.hpp"
#include "screens/ui_settings.hpp"
#include "session/player.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The notice counts as never seen.
constexpr OnWhenOne ForgetsNotice{"-zarnresetnotice"};
/// The gift code to redeem; without one that check is left out.
constexpr TextOption CodeToRedeem{"-zarnalphacode"};
/// The tree to chop; 0 takes the first.
constexpr IntegerOption TreeToChop{"-zarnalphatree"};

/// In test mode the notice closes itself soon, so it is judged in the frame that opens it.
Steps CheckNotice(Autopilot& run, Tally& tally) {
    // Without this option the first check depends on whether the notice was already seen on this
    // installation.
    if (ForgetsNotice()) {
        ZarnClosedAlpha::ForgetNotice();
    }
    ZarnClosedAlpha::MaybeShowFirstNotice();
    run.L("A1 thong bao ban thu nghiem kin hien lan dau => {}", tally.Count(bool(ZarnNotice::I)));
    co_await run.Shot("ALPHA_01_NOTICE");
    // The notice may have closed itself while the shot was taken, so a missing button is no
    // failure.
    if (const Handle<Button> understood = FindBtn("~ZARN_AlphaNoticeCv", "Ok")) {
        understood->clicked.Raise();
        co_await Seconds(0.6f);
    }
    // The same call as before must now do nothing, which shows that the notice is remembered as
    // seen.
    ZarnClosedAlpha::MaybeShowFirstNotice();
    co_await Seconds(0.5f);
    run.L("A1b bam DA HIEU -> khong hien lai => {}", tally.Count(!ZarnNotice::I));
}

bool SpeaksOfRealMoney(const std::string& text) {
    // The pattern is in lower case, so the text is lowered first, accented letters included. "qr"
    // counts only as a word of its own, while the other terms match anywhere.
    static const std::regex kMoney(R"(vnd|usd|₫|\$|\bqr\b|chuyển khoản|ngân hàng|nạp kim)");
    return std::regex_search(Unicode::ToLower(text), kMoney);
}

Steps CheckShop(Autopilot& run, Tally& tally) {
    ZARN_BaoCac::Open(/*topUp=*/false);
    co_await run.Wait([] { return ZARN_BaoCac::channel.state.has_value(); }, 10, "Bao Cac tai",
                      /*fatal=*/true);
    co_await Seconds(1);
    const std::string text = AllText("~ZARN_BaoCacPanel");
    const bool badge = Strings::Contains(text, "THỬ NGHIỆM");
    const bool notice = Strings::Contains(text, "không có giá trị quy đổi thành tiền") &&
                        Strings::Contains(text, "Không mua bán mã");
    // The notice itself says that nothing can be exchanged for money, but its wording matches none
    // of the pattern's terms, so badge, notice and an absence of payment words can all hold
    // together.
    const bool money = SpeaksOfRealMoney(text);
    run.L("A2 Bao Cac: huy hieu {} | thong bao {} | co chu tien that/nap {} => {}",
          Format::Bool(badge), Format::Bool(notice), Format::Bool(money),
          tally.Count(badge && notice && !money));
    co_await run.Shot("ALPHA_02_BAOCAC");
}

Steps CheckCode(Autopilot& run, Tally& tally) {
    const int results = ZarnClosedAlpha::codes.results;
    const int gems = Player::instanse->data.gems;
    ZARN_BaoCac::TestSetCode(CodeToRedeem());
    co_await NextFrame();
    ZARN_BaoCac::TestRedeem();
    const bool answered = co_await run.Wait(
        [=] { return ZarnClosedAlpha::codes.results > results; }, 10, "ket qua ma", /*fatal=*/true);
    co_await Seconds(1.5f);
    const auto& verdict = ZarnClosedAlpha::codes.state;
    // The gem counts are logged for the reader; the check itself passes on the server's verdict.
    run.L("A3 nhap ma -> {} | Kim {} -> {} => {}", verdict ? verdict->message : "-", gems,
          Player::instanse->data.gems, tally.Count(answered && verdict && verdict->ok));
    co_await run.Shot("ALPHA_03_REDEEMED");
}

// Takes the first obstacle on the grid, or the one whose database id was asked for. An empty
// handle means there is none.
Handle<Building> ChosenTree() {
    const int wanted = TreeToChop();
    for (const Handle<Building>& building : UI_Main::instanse->_grid->buildings) {
        if (building && building->id == Data::BuildingID::obstacle &&
            (wanted == 0 || building->databaseID == wanted)) {
            return building;
        }
    }
    return {};
}

/// True when the server has agreed to what was asked of the trees.
StepsOf<bool> TreesAgree(Autopilot& run, int results, std::string what) {
    // The caller must read the count before asking: with 3 results then, the fourth is the answer.
    // Agreement needs both an answer in time and a state that says ok.
    const bool answered =
        co_await run.Wait([=] { return ZarnClosedAlpha::trees.results > results; }, 10, what,
                          /*fatal=*/true);
    co_await Seconds(2);
    co_return answered&& ZarnClosedAlpha::trees.state&& ZarnClosedAlpha::trees.state->ok;
}

std::string TreeMessage() {
    const auto& state = ZarnClosedAlpha::trees.state;
    return state ? state->message : "-";
}

Steps CheckChopping(Autopilot& run, Tally& tally) {
    const Handle<Building> tree = ChosenTree();
    if (!tree) {
        // A base without a tree counts as a failed check, and the run goes on to the next one.
        run.L("A4 khong co cay trong can cu (bo qua) => {}", tally.Count(false));
        co_return;
    }
    tree->Selected();
    UI_BuildingOptions::instanse->SetStatus(true);
    co_await Seconds(1);
    const bool card = Strings::Contains(AllText("~ZARN_TreeCv"), "CÂY RỪNG");
    co_await run.Shot("ALPHA_04_TREE_CARD");
    const int results = ZarnClosedAlpha::trees.results;
    // If the button is not found, nothing is asked and the wait below has no answer of its own to
    // find.
    if (const Handle<Button> chop = FindBtn("~ZARN_TreeCv", "Chop")) {
        chop->clicked.Raise();
    }
    const bool agreed = co_await TreesAgree(run, results, "ket qua chat");
    const auto& state = ZarnClosedAlpha::trees.state;
    run.L("A4 the CAY RUNG {} -> CHAT: {} | +{} Kim => {}", Format::Bool(card), TreeMessage(),
          state ? state->kim : 0, tally.Count(card && agreed));
    co_await run.Shot("ALPHA_05_AFTER_CHOP");
}

Steps CheckSettings(Autopilot& run, Tally& tally) {
    UI_Settings::instanse->Open();
    co_await Seconds(1.5f);
    const std::string text = AllText("~ZARN_TreeRow");
    // Keeps the part before the first separator, so "A | B" gives "A". Without a separator the
    // search returns npos and the whole text is kept; an empty text fails the check.
    const std::string first = text.substr(0, text.find(" | "));
    run.L("A5 Thiet lap co dong '{}' => {}", first.empty() ? "-" : first,
          tally.Count(first.starts_with("Cây cảnh")));
    co_await run.Shot("ALPHA_06_SETTINGS_ROW");
    UI_Settings::instanse->Close();
    co_await Seconds(0.5f);
}

Steps CheckPlanting(Autopilot& run, Tally& tally) {
    // Asks the grid for a free spot of 2 by 2 before planting, and logs that spot with the answer.
    const Int2 place = UI_Main::instanse->_grid->GetBestBuildingPlace(2, 2);
    const int results = ZarnClosedAlpha::trees.results;
    ZarnTreeUI::TestPlant(place);
    const bool agreed = co_await TreesAgree(run, results, "ket qua trong");
    co_await Seconds(1);
    run.L("A6 trong lai tai o ({},{}): {} => {}", place.x, place.y, TreeMessage(),
          tally.Count(agreed));
    co_await run.Shot("ALPHA_07_REPLANTED");
}

}  // namespace

Steps RunAlphaUi(Autopilot& run) {
    Tally tally(run);
    co_await run.Require(Autopilot::Home, 60, "ve thanh");
    co_await Seconds(2.5f);
    co_await CheckNotice(run, tally);
    co_await CheckShop(run, tally);
    if (!CodeToRedeem().empty()) {
        co_await CheckCode(run, tally);
    }
    // The shop stays open until here because CheckCode works through it.
    ZARN_BaoCac::Close();
    co_await Seconds(0.5f);
    co_await CheckChopping(run, tally);
    co_await CheckSettings(run, tally);
    co_await CheckPlanting(run, tally);
    tally.Score("ALPHA_UI");
}

}  // namespace Orvessa::Keepwright
