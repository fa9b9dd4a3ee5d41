// Tests of the clan screen, the chat, the ranking and the war-layout editor.
#pragma once

#include "engine/input/input.hpp"
#include "engine/text/rich_text.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/install.hpp"
#include "tests/support/engine/seen.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/screens/town_panels_test.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Testing {

class ClanScreensTest : public TownPanelsTest {
protected:
    void BuildPanels(Handle<Node> canvas) override { Keepwright::BuildClanScreens(canvas); }

    /// The toast of joining a sect would lie over the pictures.
    void EnterTown() override {
        TownPanelsTest::EnterTown();
        PlayUntil([] { return !Keepwright::ToastLine::instance->IsShowing(); });
    }

    static Keepwright::UI_Clan& Screen() { return *Keepwright::UI_Clan::instanse; }
    static const Keepwright::Data::Player& Account() { return Keepwright::Player::instanse->data; }

    static void AwaitShowing(std::string_view path) {
        Await([=] { return bool(Showing(path)); });
        RunFrames();
    }

    static void OpenOwnClan() {
        Screen().Open();
        AwaitShowing("Profile");
    }

    /// Presses a button of the open message box.
    static void Answer(int button = 0) {
        using Keepwright::MessageBox;
        Click(MessageBox::instance->Layouts().at(MessageBox::activeLayout()).buttons.at(button));
    }

    static void Type(std::string text) {
        Input::Inject(TextEvent{std::move(text)});
        RunFrames(2);
    }

    /// What a player reads on the label, once its tags have been obeyed.
    static std::string Read(Handle<Label> label) {
        return Seen(Unicode::Encode(ParseRichText(label->Text()).characters));
    }
};

}  // namespace Orvessa::Testing
