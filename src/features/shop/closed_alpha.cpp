/*
 * Sends gift codes and acts on their verdicts, and shows each player the notice of the closed
 * test. Redeem takes redeemBusy and sends; OnVerdict, which InstallGiftCodes connects, stores the
 * verdict in codes and reads it back from there. The notice is guarded twice: shownThisLaunch
 * limits it to once a launch, and a preference for each player ends it for good. Acknowledge
 * writes that preference and MayShow reads it.
 */
#include "features/shop/closed_alpha.hpp"

#include <utility>

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/platform/preferences.hpp"
#include "features/shop/premium_shop.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "session/player.hpp"
#include "stage/canvas_order.hpp"
#include "stage/stage.hpp"
#include "ui/kit.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {

// ---- Gift codes

namespace ZarnClosedAlpha {
namespace {

constexpr int kRedeem = 1;  ///< the only operation

std::string sentCode;  ///< as it was typed

void OnVerdict(int /*operation*/, ZarnRedeemState verdict) {
    verdict.message = WithoutTick(verdict.message);
    Log::Info("[ZARN_REDEEM] ket qua {} [{}] {}", verdict.ok ? "OK" : "TU CHOI", verdict.code,
              verdict.message);
    // The verdict is moved away here, so the lines below read codes.state instead.
    codes.Keep(std::move(verdict));
    if (codes.state->ok) {
        // The exchange empties sentCode, so an accepted code is handed to the shop once. A refused
        // one stays until the next Redeem replaces it.
        ZARN_BaoCac::ForgetCode(std::exchange(sentCode, ""));
        Player::RushSync();
    }
    if (ZARN_BaoCac::IsOpen()) {
        ZARN_BaoCac::AskState();
    } else {
        Toast(codes.state->message);
    }
}

}  // namespace

void InstallGiftCodes() {
    codes.Listen(OnVerdict);
}

void Redeem(std::string_view code) {
    const std::string_view trimmed = Strings::Trim(code);
    if (trimmed.empty()) {
        return Toast("Hãy nhập mã trước.");
    }
    // The lock is taken only after the test for empty input, since a blank entry sends nothing
    // that could bring a verdict.
    if (!redeemBusy.Take()) {
        return;
    }
    // Kept with its outer spaces, unlike the trimmed text that goes to the server.
    sentCode = code;
    codes.Send(kRedeem, trimmed, NewRequestId(ZARN_BaoCac::kRequestIdDigits));
    // The code itself is as good as money, and so is not logged.
    Log::Info("[ZARN_REDEEM] gui ma ({} ky tu)", Unicode::Length(trimmed));
}

std::string WithoutTick(std::string_view message) {
    // The tick goes together with its space first, then any tick without one. In the other order
    // "✔ OK" would become " OK", with the space left over.
    return Strings::Replace(Strings::Replace(message, "✔ ", ""), "✔", "");
}

}  // namespace ZarnClosedAlpha

// ---- The notice

namespace {

/// Players are told that this is a closed test.
constexpr OnWhenOne IsClosedTest{"-zarnalphanotice"};

constexpr Color kCard{0.1f, 0.075f, 0.055f, 0.98f};
constexpr Color kText{0.93f, 0.88f, 0.78f, 1};
constexpr float kTestSeconds = 1.5f;

std::string PreferenceKey() {
    // Reads the player without a test, so callers must know that there is one.
    return fmt::format("zarn_alpha_notice_{}", Player::instanse->data.id);
}

bool MayShow() {
    // The order matters: the player is tested before its id is read, and the preference key, which
    // needs the id, is built last. A player whose id is still 0 sees no notice.
    return IsClosedTest() && !ZarnClosedAlpha::shownThisLaunch && !ZarnNotice::I &&
           Player::instanse && Player::instanse->data.id != 0 &&
           Stage::IsShowing(Stage::View::Home) && !Stage::IsShowing(Stage::View::Battle) &&
           Preferences::GetInt(PreferenceKey()) != 1;
}

}  // namespace

void ZarnClosedAlpha::MaybeShowFirstNotice() {
    if (MayShow()) {
        // Set on opening, not on acknowledgement, so a notice that a battle closed does not come
        // back in the same launch.
        shownThisLaunch = true;
        Kit::MakeCanvas("~ZARN_AlphaNoticeCv", CanvasOrder::kClosedTestNotice)
            ->GetNode()
            ->Add<ZarnNotice>(PreferenceKey());
    }
}

void ZarnClosedAlpha::ForgetNotice() {
    shownThisLaunch = false;
    if (Player::instanse) {
        Preferences::Delete(PreferenceKey());
    }
}

void ZarnNotice::OnCreated() {
    I = this;
    const Handle<Node> canvas = GetNode();
    canvas->Add<Stage::Page>([this] { Acknowledge(); }, Stage::Panel::Notice);
    ZARN_NoTheme::Mark(canvas);
    Kit::Veil(canvas, "Dim", {0, 0, 0, 0.6f});
    const Handle<LayoutRect> root = AddRect(canvas, "Root");
    const Handle<Node> page = AddRect(root->GetNode(), "Page", Centered(kReferenceSize))->GetNode();
    AddEdgedCard(page, {560, 340, 1360, 740}, kCard);
    Kit::Txt(page, "T", "BẢN THỬ NGHIỆM KÍN", 34, Kit::GOLD, TextAlign::Center,
             {580, 366, 1340, 420}, Kit::kBold);
    Kit::Txt(page, "B", ZarnClosedAlpha::NOTICE_FIRST, 22, kText, TextAlign::Center,
             {600, 432, 1320, 640});
    Kit::Button4(page, "Ok", "ĐÃ HIỂU", 26, {840, 660, 1080, 716}, Kit::kPrimary,
                 [this] { Acknowledge(); });
    Log::Info("[ZARN_ALPHA] hien thong bao ban thu nghiem kin (lan dau)");

    Stage::viewChanged.Connect(this, [this](Stage::View view, bool shown) {
        if (view == Stage::View::Battle && shown) {
            // This skips Acknowledge, so no preference is written and the notice can return in a
            // later launch.
            GetNode()->Destroy();
        }
    });
    if (ZARN_Device::TestMode()) {
        Run([this]() -> Steps {
            // Real seconds do not depend on the speed of the game's clock. This way out leaves the
            // preference unwritten too.
            co_await RealSeconds(kTestSeconds);
            GetNode()->Destroy();
            Log::Info("[ZARN_ALPHA] tu dong dong sau 1,5 s (tai khoan test)");
        });
    }
}

void ZarnNotice::Acknowledge() {
    Preferences::SetInt(key, 1);
    Preferences::Save();
    GetNode()->Destroy();
}

}  // namespace Orvessa::Keepwright
