/*
 * Tests the message box, the confirmation, the connection dialog and the toast line by real clicks
 * and by letting time run. The fixture lays scenery on the canvas, builds one message box and
 * writes down each press its callback hears, so the tests can compare the whole list at the end.
 * The dialogs and the toast are reached through static functions, so a second call replaces what
 * the first one showed.
 */
#include "engine/scene/time.hpp"
#include "stage/canvas_order.hpp"
#include "stage/fight_end.hpp"
#include "stage/room.hpp"
#include "tests/support/services/untranslated.hpp"
#include "tests/ui/ui_test.hpp"
#include "ui/dialogs/confirm_box.hpp"
#include "ui/dialogs/conn_dialog.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/layout/on_screen.hpp"
#include "ui/template_parts.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::Click;
using Presses = std::vector<std::pair<int, int>>;

class Dialogs : public UiTest {
protected:
    Dialogs() { AddWidget<Image>(canvas, "Scenery", {}, Template::Art("Start/backdrop")); }

    // The press is recorded before onPress runs, so it is in the list even if onPress closes or
    // reopens the box.
    void Ask(bool closable, Action onPress = [] {}) {
        const auto heard = [this, onPress](int layout, int button) {
            presses.emplace_back(layout, button);
            onPress();
        };
        MessageBox::Open(MessageBox::kQuestion, 0.8f, closable, heard, {"Leave the clan?"},
                         {"Yes", "No"});
    }

    void Press(int button) const { Click(box->Layouts()[MessageBox::kQuestion].buttons[button]); }

    // Keeps a picture of the screen and fails if any text on it is untranslated.
    static void Look(const std::string& name) {
        Testing::KeepPicture(Draw(), "ui_" + name);
        EXPECT_THAT(Testing::UntranslatedTexts(), testing::IsEmpty());
    }

    Handle<MessageBox> box = BuildMessageBox();
    Presses presses;
};

TEST_F(Dialogs, AButtonLeavesTheBoxOpenAndTheBackgroundMayCloseIt) {
    Ask(/*closable=*/false);
    Press(0);
    Press(1);
    Testing::ClickAt({5, 5});
    EXPECT_EQ(MessageBox::activeLayout(), 3);

    Ask(/*closable=*/true);
    // A click on the text is a click inside the box and must not close it, even when the
    // background may.
    Click(box->Layouts()[3].texts[0]);
    EXPECT_TRUE(MessageBox::isActive());
    RunFor(0.5f);  // a press beside it does not count at once
    Testing::ClickAt({5, 5});
    EXPECT_FALSE(MessageBox::isActive());
    // The background reports itself as (-1, -1), and only when it closes the box: the click during
    // the first question left no entry.
    EXPECT_EQ(presses, (Presses{{3, 0}, {3, 1}, {-1, -1}}));
}

TEST_F(Dialogs, ACallbackThatClosesOrReopensTheBoxIsNotCalledAgain) {
    Ask(true, MessageBox::Close);
    Press(0);
    EXPECT_FALSE(MessageBox::isActive());

    // The callback puts a notice in place of the question that is calling it. The notice's own
    // button then must not reach the old callback, so it adds nothing to the list.
    Ask(true, [] { MessageBox::Notice("Time expired."); });
    Press(1);
    Click(box->Layouts()[MessageBox::kNotice].buttons[0]);
    EXPECT_FALSE(MessageBox::isActive());

    // Opened with layout 99 and no callback, the box has nobody to tell, and the second press goes
    // unheard.
    Ask(true, [] { MessageBox::Open(99, 0, true, {}, {}, {}); });
    Press(0);
    Press(0);
    EXPECT_EQ(presses, (Presses{{3, 0}, {3, 1}, {3, 0}}));
}

TEST_F(Dialogs, EveryLayoutShowsItsTextsInTheDisplayLanguage) {
    // The position of a text is the number of the layout it is shown in.
    const std::string texts[] = {
        "Failed to connect to server. Please check you internet connection and try again.",
        "Report submited successfully. This case will be checked by us and if any violation is "
        "observed, the intended user will be dealt with.",
        "Please enter the code that has been sent to your email:", "Leave the clan?",
        "Enter a name for your new account:"};
    for (int i = 0; i < Count(texts); ++i) {
        MessageBox::Open(i, 0.8f, true, {}, {texts[i]}, {i == 0 ? "Try Again" : "OK", "Cancel"}, {},
                         {"Name ..."});
        Look("message_" + std::to_string(i));
        EXPECT_FALSE(box->Layouts()[i].texts[0]->Overflows());
    }
    // The loop ended on this layout, so it is still open when the language changes.
    const MessageBox::Layout& naming = box->Layouts()[MessageBox::kNameEntry];
    EXPECT_EQ(naming.inputs[0]->Parts().placeholder->Text(), "Tên ...");
    ZARN_I18N::Set("en");
    RunFrames();
    EXPECT_EQ(naming.texts[0]->Text(), texts[4]);

    naming.inputs[0]->SetText("Lan");
    // Opening the box again keeps what was typed. An input or a layout that does not exist reads
    // as empty, and the joined strings check both at once.
    MessageBox::Open(MessageBox::kNameEntry, 0.8f, true, {}, {texts[4]}, {"OK"}, {}, {"Name ..."});
    EXPECT_EQ(MessageBox::GetInputValue(4, 0), "Lan");
    EXPECT_EQ(MessageBox::GetInputValue(4, 1) + MessageBox::GetInputValue(5, 0), "");
}

TEST_F(Dialogs, OnlyTheLatestConfirmationRunsAndOnlyOnYes) {
    std::string done;
    ConfirmBox::Confirm("A", "", "A", [&] { done += "a"; });
    Click(ConfirmBox::btnConfirmNo);
    EXPECT_FALSE(ConfirmBox::IsOpen());

    ConfirmBox::Confirm("B", "", "B", [&] { done += "b"; });
    // Replaces B before it is answered. Its action gives "c" only if the box is already closed
    // when it runs, so the final "c" also shows that it ran once and that A and B never did.
    ConfirmBox::Confirm("Dọn bỏ", "Rời bang hội?", "ĐỒNG Ý",
                        [&] { done += ConfirmBox::IsOpen() ? "open" : "c"; });
    Look("confirm");
    Click(ConfirmBox::btnConfirmYes);
    EXPECT_EQ(done, "c");
}

TEST_F(Dialogs, ARetryMayOpenTheConnectionDialogAgain) {
    int retries = 0;
    ZARN_ConnDialog::Show(false, [&] { retries += 100; });
    Look("never_connected");
    // The callback replaces itself by calling Show and counts afterwards, so it has to stay alive
    // until it returns. The first retry thus leaves a dialog open, the second closes it, and the
    // count is 1; the replaced callback would have added 100.
    ZARN_ConnDialog::Show(true, [&] {
        ZARN_ConnDialog::Show(false, {});
        ++retries;
    });
    Look("disconnected");
    for (const bool staysOpen : {true, false}) {
        Click(Node::FindActive("~ZARN_ConnDialog/Root/Retry"));
        EXPECT_EQ(ZARN_ConnDialog::IsOpen(), staysOpen);
    }
    EXPECT_EQ(retries, 1);
}

TEST_F(Dialogs, TheConnectionDialogRetriesByItselfOnlyInTestMode) {
    for (const bool testMode : {false, true}) {
        // The delay is given in both rounds, and only the switch for test mode differs. The dialog
        // is checked at 2.9 and 3.1 seconds, on either side of the 3.
        Testing::LaunchWith({"-zarnautoretry", "3", testMode ? "-zarnslice" : "-other"});
        ZARN_ConnDialog::Show(true, {});
        RunFor(2.9f);
        EXPECT_TRUE(ZARN_ConnDialog::IsOpen());
        RunFor(0.2f);
        EXPECT_EQ(ZARN_ConnDialog::IsOpen(), !testMode);
    }
}

TEST_F(Dialogs, AToastFadesOnGameTimeAndRestartsWithEachMessage) {
    Toast("dropped: there is no line yet");
    ToastLine::BuildToast();
    const auto alpha = [] { return ToastLine::instance->toastGroup->alpha; };
    Toast("Đã hết thời gian.");
    // One line is half faded out at 1.92 seconds. A new one is at about 0.45 after 0.1 seconds,
    // still fading in.
    RunFor(1.92f);
    EXPECT_NEAR(alpha(), 0.5f, 0.05f);
    Toast("Đã hết thời gian.");
    RunFor(0.1f);
    EXPECT_NEAR(alpha(), 0.45f, 0.05f) << "the same once more appears anew";
    RunFor(1.6f);

    Announce("Bang chiến đã bắt đầu.\nBạn chưa có quân để xuất chiến.", Palette::SEL);
    RunFor(0.1f);
    EXPECT_NEAR(alpha(), 0.45f, 0.05f);
    RunFor(1);
    // With the scale at 0 these three seconds do not count. The two lines have had 1.1 seconds
    // before and get 1.2 after, 2.3 in all, and are still at full alpha where one line would be
    // fading.
    Time::SetScale(0);
    RunFor(3);
    EXPECT_EQ(alpha(), 1);
    Look("toast");
    Time::SetScale(1);
    RunFor(1.2f);
    EXPECT_EQ(alpha(), 1) << "two lines take longer to read";
    // At 4.1 seconds two lines are gone, while three are still at full alpha at 4.5.
    RunFor(1.8f);
    EXPECT_EQ(alpha(), 0);
    Toast("Nhặt được: Tinh Thiết 1.\nTúi đầy, còn chờ chỗ:\nTinh Thiết 1.");
    RunFor(4.5f);
    EXPECT_EQ(alpha(), 1) << "and three still longer";

    Toast("HÔM NAY: Trận Địa kế tiếp 14:58 · Kharu 12:00, 20:00 — báo danh trước 10 phút.");
    RunFor(1);
    Look("toast_long");
    const Rect plate = ToastLine::instance->GetNode()->Find<Image>("Bg")->GetRect()->WorldRect();
    EXPECT_NEAR(plate.width, 1040 / 1.5f, 1) << "between the home screen's columns of buttons";
    const Rect text = *UsTextRect(*ToastLine::instance->toastText);
    EXPECT_FALSE(ToastLine::instance->toastText->Overflows());
    // Two opposite corners inside the plate mean that the whole text is inside.
    EXPECT_TRUE(plate.Contains(text.Min()) && plate.Contains(text.Max()));
}

TEST_F(Dialogs, AToastIsAtTheFootWhileAPageIsOpen) {
    ToastLine::BuildToast();
    const auto top = [] {
        // The line needs a frame to follow a page that opened or closed before it is measured.
        RunFrames(1);
        return ToastLine::instance->GetNode()->Find<Image>("Bg")->GetRect()->WorldRect().Top();
    };
    Toast("Đã báo danh Trận Địa.");
    const float atHome = top();
    const Handle<Canvas> page = Kit::MakePage("~Page", CanvasOrder::kFeature, [] {});
    EXPECT_LT(top(), atHome / 2) << "clear of the page's buttons";
    page->GetNode()->SetActive(false);
    EXPECT_EQ(top(), atHome);
}

TEST_F(Dialogs, AToastWaitsUntilTheArenaIsInView) {
    ToastLine::BuildToast();
    Stage::room.arenaPending = true;
    Toast("Lại gần DƯỢC SƯ để mua thuốc.");
    // Longer than one line stays at full alpha, so the toast seen afterwards has not spent its
    // time while waiting.
    RunFor(3);
    EXPECT_EQ(ToastLine::instance->toastGroup->alpha, 0);
    Stage::room.arenaPending = false;
    RunFor(1);
    EXPECT_EQ(ToastLine::instance->toastGroup->alpha, 1);
}

TEST_F(Dialogs, AToastOfAFightEndsWithIt) {
    ToastLine::BuildToast();
    for (const bool isOfFight : {true, false}) {
        isOfFight ? ToastOfFight("Ô trống.") : Toast("Trận đấu đã kết thúc.");
        RunFor(1);
        EXPECT_EQ(ToastLine::instance->toastGroup->alpha, 1);
        Stage::EndFight();
        // A single frame is enough: the toast of the fight goes at once, without fading.
        RunFrames(1);
        EXPECT_EQ(ToastLine::instance->toastGroup->alpha, isOfFight ? 0 : 1);
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
