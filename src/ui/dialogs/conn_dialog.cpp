/*
 * Shows a card with a single retry button on a canvas of its own, and keeps the action that the
 * button is to run. Show stores the action, removes an open card and builds the new one. The
 * button hides the card first and runs the action afterwards. In test mode a countdown on the same
 * canvas can take the button's path by itself, and it goes when that canvas is destroyed.
 */
#include "ui/dialogs/conn_dialog.hpp"

#include <utility>

#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/widget_effects.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "stage/canvas_order.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

/// In test mode: seconds after which the dialog presses its own button.
constexpr NumberOption RetriesAfter{"-zarnautoretry"};

constexpr Color kVeil{0.03f, 0.02f, 0.015f, 0.82f};
constexpr Color kCard{0.1f, 0.075f, 0.055f, 0.99f};
constexpr Color kBody{0.93f, 0.88f, 0.78f, 1.0f};

// `logged` goes to the log, the other two onto the card.
struct Wording {
    const char* title;
    const char* body;
    const char* logged;
};

constexpr Wording kLost{
    .title = "MẤT KẾT NỐI",
    .body =
        "Đường truyền tới máy chủ bị ngắt.\nKiểm tra mạng rồi bấm THỬ LẠI — nhân vật và tài "
        "nguyên vẫn được giữ trên máy chủ.",
    .logged = "mat ket noi"};
constexpr Wording kNeverMade{
    .title = "CHƯA KẾT NỐI ĐƯỢC MÁY CHỦ",
    .body =
        "Không kết nối được tới máy chủ trò chơi.\nKiểm tra mạng (hoặc máy chủ đã bật chưa) "
        "rồi bấm THỬ LẠI.",
    .logged = "khong ket noi duoc"};

/// Runs an action once, after some real seconds.
class ZarnAutoRetry : public Component {
public:
    // Needed before the countdown means anything: until an action is set, Update runs nothing. The
    // time is unscaled, so a paused game does not hold it up.
    void Begin(float seconds, Action action) {
        left_ = seconds;
        act_ = std::move(action);
    }

private:
    void Update() override {
        // The frame in which it began is not counted: however long that was, the dialog is seen.
        left_ -= std::exchange(counting_, true) ? Time::UnscaledDelta() : 0.0f;
        // After Begin(2) with frames of 0.5 s, the first update takes off nothing and the fifth
        // one reaches 0.
        if (left_ <= 0 && act_) {
            // The action is taken out before it is called, so it runs once, and it lives on in a
            // temporary while it destroys the node that this component sits on.
            std::exchange(act_, nullptr)();
        }
    }

    float left_ = 0;
    bool counting_ = false;
    Action act_;
};

void BuildCard(Handle<Node> canvas, const Wording& wording) {
    Kit::Veil(canvas, "Dim", kVeil);
    const Handle<Node> root = AddRect(canvas, "Root", Centered(kReferenceSize));
    AddEdgedCard(root, {560, 330, 1360, 740}, kCard)->GetNode()->Add<Outline>(Kit::GOLD_D, Vec2(2));
    Kit::Txt(root, "Title", wording.title, 40, Kit::GOLD, TextAlign::Center, {580, 360, 1340, 430},
             Kit::kBold);
    Kit::Txt(root, "Body", wording.body, 26, kBody, TextAlign::Center, {600, 450, 1320, 600});
    // The button spans 800 to 1120 and the card 560 to 1360, so both are centred on 960.
    Kit::Button4(root, "Retry", "THỬ LẠI", 26, {800, 630, 1120, 700}, Kit::kPrimary,
                 ZARN_ConnDialog::TestRetry);
}

}  // namespace

void ZARN_ConnDialog::Show(bool inGame, Action onRetry) {
    // Hide leaves the stored action alone, so it can be set before the old card goes.
    retry_ = std::move(onRetry);
    Hide();
    canvas_ = Kit::MakeCanvas("~ZARN_ConnDialog", CanvasOrder::kConnectionDialog);
    const Handle<Node> node = canvas_;
    node->Add<Stage::Page>([] {});  // it wants an answer
    node->KeepAcrossScenes();
    ZARN_NoTheme::Mark(node);

    const Wording& wording = inGame ? kLost : kNeverMade;
    BuildCard(node, wording);
    Log::Info("[ZARN_CONN] hien hop {}", wording.logged);

    // Outside test mode the wait is 0 and no countdown is added; an option of 0 or less has the
    // same effect.
    const float wait = ZARN_Device::TestMode() ? RetriesAfter() : 0;
    if (wait > 0) {
        node->Add<ZarnAutoRetry>()->Begin(wait, [] {
            Log::Info("[ZARN_CONN] TEST tu bam THU LAI");
            TestRetry();
        });
    }
}

void ZARN_ConnDialog::Hide() {
    // The handle is emptied first, so IsOpen already says no while the node is taken down, and a
    // second Hide does nothing.
    if (const Handle<Node> node = std::exchange(canvas_, {})) {
        node->SetActive(false);
        node->Destroy();
    }
}

void ZARN_ConnDialog::TestRetry() {
    const Action retry = retry_;  // it may show another dialog
    // Before the call, or a dialog shown by the action would be hidden at once.
    Hide();
    if (retry) {
        retry();
    }
}

}  // namespace Orvessa::Keepwright
