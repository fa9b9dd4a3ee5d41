/*
 * Runs the money house, where gold, silver and gems are exchanged. The page keeps nothing itself:
 * each Build draws it anew from the last answer in channel.state, the chosen amounts, confirmKnb
 * and the lock. Buttons change that state or send an exchange, and then build again. Gold and
 * silver go out at once, while gems wait in confirmKnb until ConfirmKnb sends them with an id from
 * pending. OnAnswer stores the new state and has the page redrawn.
 */
#include "features/shop/money_house.hpp"

#include <algorithm>

#include "base/hooks.hpp"
#include "core/numbers.hpp"
#include "core/random.hpp"
#include "features/page_parts.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hooks.hpp"
#include "services/language/i18n.hpp"
#include "session/player.hpp"
#include "stage/canvas_order.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

int LeastOf(int card) {
    // The first step serves as the smallest amount and also as the step of the plus and minus
    // buttons, so a card needs at least one step.
    return kExchanges.at(card).steps.front();
}

}  // namespace

int LeftToday(const ZarnExchangeState& state, int card) {
    // Both daily limits count gold, even on the card where the player pays in silver. The
    // subtraction is done in 64 bits so that it cannot overflow.
    const std::int64_t left = card == kGoldToSilver
                                  ? std::int64_t{state.dayVangBuy} - state.boughtToday
                                  : std::int64_t{state.dayVangSell} - state.soldToday;
    return static_cast<int>(Clamp(left, 0, std::numeric_limits<int>::max()));
}

int MostNow(const ZarnExchangeState& state, int card) {
    // Gems have no daily limit here, only the purse and a cap for one exchange.
    if (card == kGemsToGold) {
        return static_cast<int>(Clamp(state.knb, 0, kMostKnbForGold));
    }
    // Counted in gold for both cards: 730 silver at 50 for one gold makes 14, and the rest of 30
    // does not count.
    const std::int64_t possible =
        card == kGoldToSilver ? state.gold : state.silver / std::max(1, state.bacForVang);
    return static_cast<int>(Clamp(possible, 0, LeftToday(state, card)));
}

int PendingExchange::IdFor(int amount) {
    // Asking again for an unanswered amount gives the same id: 50 and again 50 share one, while 60
    // draws a new one.
    if (pendReq == 0 || amount != pendAmt) {
        pendReq = Random::Shared().Range(1, std::numeric_limits<int>::max());
        pendAmt = amount;
    }
    return pendReq;
}

void PendingExchange::Answered(int id) {
    // An answer to an older id must not clear the one that is pending now.
    if (id == pendReq) {
        *this = {};
    }
}

void ExchangeAmounts::Add(int card, int step) {
    // Added in 64 bits, since repeated presses near the largest int would overflow before the
    // clamp.
    const std::int64_t sum = std::int64_t{amt.at(card)} + step;
    amt.at(card) = static_cast<int>(Clamp(sum, 0, std::numeric_limits<int>::max()));
}

void ExchangeAmounts::Subtract(int card) {
    amt.at(card) = std::max(amt.at(card) - LeastOf(card), LeastOf(card));
}

void ExchangeAmounts::SetMost(const ZarnExchangeState& state, int card) {
    // When nothing can be exchanged this still gives the least amount, not 0.
    amt.at(card) = std::max(MostNow(state, card), LeastOf(card));
}

void ExchangeAmounts::Limit(const ZarnExchangeState& state, int card) {
    const int most = MostNow(state, card);
    // With a maximum of 0, as when the day's limit is used up, the chosen amount is left as it is.
    if (most > 0 && amt.at(card) > most) {
        amt.at(card) = std::max(most, LeastOf(card));
    }
}

namespace {

/// What the money house's page shows.
namespace MoneyPage {

using Bank = ZARN_TienTrang;
using FullPage::INK;
using HeroParts::AddBox;
using HeroParts::AddPanel;
using enum TextAlign;

constexpr Color DIM{0.78f, 0.72f, 0.6f, 1};
constexpr Color CARD{0.06f, 0.045f, 0.04f, 0.86f};
constexpr Color kPreview{1, 0.9f, 0.55f, 1};

std::string RateText(const ZarnExchangeState& state, int card) {
    switch (card) {
        case kGoldToSilver:
            return fmt::format("1 Vàng = {} Bạc", state.bacPerVang);
        case kSilverToGold:
            return fmt::format("{} Bạc = 1 Vàng", state.bacForVang);
        default:
            return fmt::format("1 KNB = {} Vàng", WrittenNumber(state.vangPerKnb));
    }
}

/// What the player pays and gets.
std::string PreviewText(const ZarnExchangeState& state, int card) {
    // Held in 64 bits for the products below: 40,000 at a rate of 100,000 is 4,000,000,000, more
    // than a 32-bit int holds.
    const std::int64_t amount = Bank::amounts[card];
    switch (card) {
        case kGoldToSilver:
            return fmt::format("{} Vàng  →  {} Bạc", WrittenNumber(amount),
                               WrittenNumber(amount * state.bacPerVang));
        case kSilverToGold:
            // The amount is the gold to be received, so the price is worked out from it: 5 gold at
            // 120 reads as 600 silver for 5 gold.
            return fmt::format("{} Bạc  →  {} Vàng", WrittenNumber(amount * state.bacForVang),
                               WrittenNumber(amount));
        default:
            return fmt::format("{} KNB  →  {} Vàng", WrittenNumber(amount),
                               WrittenNumber(amount * state.vangPerKnb));
    }
}

std::string NoteText(const ZarnExchangeState& state, int card) {
    return card == kGemsToGold
               ? "Chỉ đổi một chiều (Vàng không đổi ra KNB)"
               : fmt::format("Hôm nay còn đổi được {} Vàng", WrittenNumber(LeftToday(state, card)));
}

void AddAmountButtons(Handle<Node> root, int card) {
    const ExchangeCard& look = kExchanges.at(card);
    const float x = look.left;
    // The card's number keeps node names apart: "CM" on card 1 is "CM1".
    const auto named = [card](const char* part) { return part + std::to_string(card); };
    // Everything is captured by value, because the click comes long after these locals are gone.
    const auto change = [](auto how) -> Action { return [=] { Bank::Change(how); }; };
    const auto add = [=](int step) {
        return change([=](ExchangeAmounts& amounts) { amounts.Add(card, step); });
    };
    Kit::Button4(root, named("CM"), "−", 30, {x + 30, 530, x + 110, 600}, Kit::kNormal,
                 change([card](ExchangeAmounts& amounts) { amounts.Subtract(card); }))
        ->repeats = true;
    Kit::Txt(root, named("CV"), WrittenNumber(Bank::amounts[card]), 30, INK, Center,
             {x + 110, 540, x + 450, 590}, Kit::kBold);
    Kit::Button4(root, named("CA"), "+", 30, {x + 450, 530, x + 530, 600}, Kit::kPrimary,
                 add(look.steps.front()))
        ->repeats = true;
    for (int i = 0; i < Count(look.steps); ++i) {
        // Buttons 118 wide stand 128 apart, which leaves gaps of 10.
        Kit::Button4(root, fmt::format("CS{}{}", card, i), "+" + WrittenNumber(look.steps[i]), 22,
                     Edges::Sized(x + 30 + 128 * static_cast<float>(i), 620, 118, 56), Kit::kNormal,
                     add(look.steps[i]))
            ->repeats = true;
    }
    // The button for the maximum takes what is left of the row. After three steps it runs from x +
    // 414 to x + 530; a fourth step would start it at x + 542, past its right edge.
    const float end = x + 30 + 128 * static_cast<float>(Count(look.steps));
    Kit::Button4(
        root, named("CX"), "TỐI ĐA", 22, {end, 620, x + 530, 676}, Kit::kNormal,
        change([card](ExchangeAmounts& amounts) { amounts.SetMost(*Bank::channel.state, card); }));
}

void AddCard(Handle<Node> root, int card) {
    // There must be a state by now; Build adds cards only after testing for it.
    const ZarnExchangeState& state = *Bank::channel.state;
    const float x = kExchanges.at(card).left;
    const auto named = [card](const char* part) { return part + std::to_string(card); };
    AddPanel(root, named("C"), {x, 230, x + 560, 870}, CARD);
    AddBox(root, named("CE"), {x, 230, x + 560, 236}, Kit::GOLD_D);
    Kit::Txt(root, named("CT"), kExchanges.at(card).title, 30, Kit::GOLD, Center,
             {x, 250, x + 560, 300}, Kit::kBold);
    Kit::Txt(root, named("CR"), RateText(state, card), 26, INK, Center, {x, 310, x + 560, 350},
             Kit::kBold);
    Kit::Txt(root, named("CN"), NoteText(state, card), 19, DIM, Center,
             {x + 10, 354, x + 550, 386});
    AddBox(root, named("CPB"), {x + 30, 410, x + 530, 500}, {0, 0, 0, 0.5f});
    Kit::Txt(root, named("CP"), PreviewText(state, card), 28, kPreview, Center,
             {x + 30, 420, x + 530, 490}, Kit::kBold)
        ->SetAutoSize(16, 28);
    AddAmountButtons(root, card);
    // This is the lock as it was when the page was drawn. Exchange tests it again on the click.
    const bool busy = Bank::lock.IsOn();
    Kit::Button4(root, named("CG"), busy ? "…" : "ĐỔI", 34, {x + 60, 730, x + 500, 830}, !busy,
                 [card] { Bank::Exchange(card); });
}

void AddConfirmation(Handle<Node> root, int gems) {
    const std::int64_t gold = std::int64_t{gems} * Bank::channel.state->vangPerKnb;
    // The shade reaches 2000 beyond the page on each side, so a screen of another shape is covered
    // as well. It catches the pointer to keep the cards below from being pressed, and goes in
    // before the box so that the box lies over it.
    AddBox(root, "KcDim", {-2000, -2000, 3920, 3080}, {0, 0, 0, 0.72f})->catchesPointer = true;
    AddPanel(root, "KcBox", {560, 300, 1360, 800}, {0.08f, 0.06f, 0.05f, 0.97f});
    AddBox(root, "KcEdge", {560, 300, 1360, 306}, Kit::GOLD_D);
    Kit::Txt(root, "KcT", "XÁC NHẬN ĐỔI KIM NGUYÊN BẢO", 32, Kit::GOLD, Center,
             {560, 320, 1360, 380}, Kit::kBold);
    Kit::Txt(root, "KcLose",
             fmt::format("Mất:  <color=#FF8A6A>{} Kim Nguyên Bảo</color>", WrittenNumber(gems)), 30,
             INK, Center, {560, 410, 1360, 470}, Kit::kBold);
    Kit::Txt(root, "KcGain",
             fmt::format("Nhận:  <color=#FFD660>{} Vàng</color>", WrittenNumber(gold)), 30, INK,
             Center, {560, 480, 1360, 540}, Kit::kBold);
    Kit::Txt(root, "KcNote",
             "Không đổi ngược được (Vàng không đổi ra KNB). Kho Vàng đầy thì phần thừa hoàn lại "
             "KNB.",
             20, DIM, Center, {600, 560, 1320, 632});
    Kit::Button4(root, "KcNo", "HUỶ", 30, {620, 670, 940, 770}, Kit::kNormal, Bank::CancelKnb);
    Kit::Button4(root, "KcYes", "XÁC NHẬN", 30, {980, 670, 1300, 770}, Kit::kPrimary,
                 Bank::ConfirmKnb);
}

void AddBalances(Handle<Node> root, const ZarnExchangeState& state) {
    AddPanel(root, "BalBg", {460, 112, 1460, 168}, CARD);
    Kit::Txt(root, "Bal",
             fmt::format("Vàng: <color=#FFD660>{}</color>     Bạc: <color=#E6EAF2>{}</color>     "
                         "Kim Nguyên Bảo: <color=#FFB347>{}</color>",
                         WrittenNumber(state.gold), WrittenNumber(state.silver),
                         WrittenNumber(state.knb)),
             26, INK, Center, {460, 118, 1460, 162}, Kit::kBold)
        ->SetAutoSize(16, 26);
}

void Build(Handle<Node> canvas) {
    const Handle<Node> root =
        FullPage::Build(canvas, {.artName = "TtArt",
                                 .art = HeroArt::Picture("ZARN_BF/", "tientrang_bg"),
                                 .icon = {"Ic", Bank::Icon(), 700},
                                 .title = "TIỀN TRANG",
                                 .titleSize = 42,
                                 .close = Bank::Close});
    // Until the first answer there is nothing to show but the wait. Leaving here also protects the
    // code below, which reads the state without a test.
    if (!Bank::channel.state) {
        Kit::Txt(root, "Wait", "Đang mở Tiền Trang…", 32, INK, Center, {0, 480, 1920, 540});
        return;
    }
    AddBalances(root, *Bank::channel.state);
    for (int card = 0; card < kExchangeCards; ++card) {
        AddCard(root, card);
    }
    // Added after the cards, so that the question lies on top of them.
    if (Bank::AwaitingConfirmation() > 0) {
        AddConfirmation(root, Bank::AwaitingConfirmation());
    }
}

}  // namespace MoneyPage
}  // namespace

void ZARN_TienTrang::Install() {
    channel.Listen(OnAnswer);
    BaseHooks::openMoneyHouse.Fill(Open);
    // What is left for today comes from the server's counts, so an open page asks for them again
    // when the day changes.
    SessionEvents::dayChanged.Connect([] {
        if (IsOpen()) {
            AskState();
        }
    });
    HeroHooks::bank.Fill([] { return HeroHooks::Feature{.icon = Icon(), .open = Open}; });
    // The amounts and the pending id belong to the account that was left. An unanswered
    // confirmation needs no reset here, as Open clears it.
    SessionEvents::accountChanged.Connect([] {
        Close();
        amounts = {};
        pending = {};
    });
}

void ZARN_TienTrang::Open() {
    // A question left over from an earlier visit must not appear again.
    confirmKnb = 0;
    // The request does not take the lock, so the exchange buttons stay usable. The page is built
    // without waiting, from the former state if there is one.
    AskState();
    Build();
}

void ZARN_TienTrang::AskState() {
    channel.Send(ExchangeOperation::State, 0, 0);
}

void ZARN_TienTrang::Close() {
    FullPage::Discard(cv);
}

Ref<Sprite> ZARN_TienTrang::Icon() {
    return HeroArt::Picture("ZARN_BF/", "ev_tientrang");
}

void ZARN_TienTrang::Change(const std::function<void(ExchangeAmounts&)>& change) {
    // The change may overshoot, since Build limits the amounts before it draws: with at most 30
    // possible, 25 plus 10 becomes 35 and is shown as 30.
    change(amounts);
    Build();
}

void ZARN_TienTrang::Exchange(int card) {
    if (lock.IsOn()) {
        return;
    }
    // Nothing is sent for gems yet. The amount is copied, so what the player confirms is the
    // number shown in the question, even if the chosen amount is limited meanwhile.
    if (card == kGemsToGold) {
        confirmKnb = amounts[card];
    } else {
        // Only gems carry an id from pending; these exchanges send 0.
        Send(kExchanges.at(card).operation, amounts[card], 0);
    }
    Build();
}

void ZARN_TienTrang::CancelKnb() {
    confirmKnb = 0;
    Build();
}

void ZARN_TienTrang::ConfirmKnb() {
    // Taken and cleared in one step, so a second press finds 0 and sends nothing, and the page
    // below is drawn without the question.
    const int amount = std::exchange(confirmKnb, 0);
    if (amount > 0 && !lock.IsOn()) {
        Send(ExchangeOperation::GemsToGold, amount, pending.IdFor(amount));
    }
    Build();
}

void ZARN_TienTrang::Send(ExchangeOperation operation, int amount, int requestId) {
    // If the lock is already held, the exchange is dropped without a word.
    if (lock.Take()) {
        channel.Send(operation, amount, requestId);
    }
}

void ZARN_TienTrang::OnAnswer(int operation, ZarnExchangeState answer) {
    // The answer is moved into the channel first; everything after this, the redrawn page
    // included, reads it from there.
    channel.Keep(std::move(answer));
    const ZarnExchangeState& state = *channel.state;
    ShowPremiumBalance(state.knb);
    // Answers to other operations leave the pending id alone, so a mere refresh does not end an
    // open gem exchange.
    if (operation == static_cast<int>(ExchangeOperation::GemsToGold)) {
        pending.Answered(state.reqId);
    }
    // The answer to AskState normally has nothing to announce, so a toast needs both a result and
    // a text.
    if (state.hasResult && !state.message.empty()) {
        Toast(state.message);
        Log::Info("[TIENTRANG] op {} {} | {}", operation, state.ok ? "OK" : "TU CHOI",
                  state.message);
    }
    if (state.hasResult && state.ok) {
        Player::RushSync();
    }
    HeroParts::Redraw(cv, Build);
}

void ZARN_TienTrang::Build() {
    // The old canvas goes first, and Discard stops its steps. A wait started by an earlier Build
    // therefore ends with its page, and the waits do not pile up.
    Close();
    // The limits are applied before drawing, so the page shows amounts that fit the newest state.
    // Without a state the loop does not run.
    for (int card = 0; channel.state && card < kExchangeCards; ++card) {
        amounts.Limit(*channel.state, card);
    }
    // While the question is open, the page's own way out only cancels it; otherwise it closes the
    // money house.
    cv =
        Kit::MakePage("~ZARN_TienTrang", CanvasOrder::kFeature, confirmKnb > 0 ? CancelKnb : Close);
    MoneyPage::Build(cv);
    // A drawn page does not follow the lock by itself. This wait redraws it when the lock is
    // released, which turns "…" back into "ĐỔI".
    if (lock.IsOn()) {
        cv->Run([]() -> Steps {
            co_await Until([] { return !lock.IsOn(); });
            HeroParts::Redraw(cv, Build);
        });
    }
}

}  // namespace Orvessa::Keepwright
