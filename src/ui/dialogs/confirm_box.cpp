/*
 * Shows one question card at a time, on a canvas that is kept across scenes and shared by
 * successive cards. Both buttons and the page's own close go through CloseConfirm, which takes the
 * card down and empties the public handles. Only the yes button goes on to run the caller's
 * action.
 */
#include "ui/dialogs/confirm_box.hpp"

#include "engine/ui/widget_effects.hpp"
#include "stage/canvas_order.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

Handle<Canvas> ConfirmCanvas() {
    static Handle<Canvas> confirmCanvas;
    // Made at the first question, and again should the handle have become empty.
    if (!confirmCanvas) {
        confirmCanvas = Kit::MakeCanvas("~ZARN_SliceConfirm", CanvasOrder::kConfirmBox);
        confirmCanvas->GetNode()->KeepAcrossScenes();
        ZARN_NoTheme::Mark(confirmCanvas);
    }
    return confirmCanvas;
}

}  // namespace

void ConfirmBox::Confirm(std::string_view title, std::string_view body, std::string_view yes,
                         Action onYes, std::string_view no) {
    CloseConfirm();
    // Written after CloseConfirm, which clears the title of the box being replaced.
    confirmTitle = title;
    confirmGo = AddRect(ConfirmCanvas(), "~ZARN_Confirm");
    confirmGo->Add<Stage::Page>(CloseConfirm);
    Kit::Veil(confirmGo, "Dim", kBlack.WithAlpha(0.62f));

    // A layer of the reference size keeps the card in the middle of wider and taller screens.
    const Handle<Node> root = Kit::Root(confirmGo);
    const Handle<Node> layer = AddRect(root, "Middle", Centered(kReferenceSize));
    AddEdgedCard(layer, {560, 350, 1360, 730}, Palette::CARD2)
        ->GetNode()
        ->Add<Outline>(Kit::GOLD_D, Vec2(2));
    Kit::Txt(layer, "T", title, 32, Kit::GOLD, TextAlign::Center, {580, 378, 1340, 446},
             Kit::kBold);
    Kit::Txt(layer, "B", body, 24, Palette::INK, TextAlign::Center, {580, 452, 1340, 600});

    // The box closes before the action runs, so an action that asks a further question does not
    // have its new box closed here.
    const auto agree = [onYes = std::move(onYes)] {
        CloseConfirm();
        if (onYes) {
            onYes();
        }
    };
    // The buttons are 300 wide with a gap of 40, which centres the pair on 960, the middle of the
    // card.
    btnConfirmYes = Kit::Button4(layer, "Yes", yes, 28, {640, 624, 940, 704}, Kit::kPrimary, agree);
    btnConfirmNo =
        Kit::Button4(layer, "No", no, 28, {980, 624, 1280, 704}, Kit::kNormal, CloseConfirm);
}

void ConfirmBox::CloseConfirm() {
    if (confirmGo) {
        confirmGo->SetActive(false);
        confirmGo->Destroy();
    }
    // Emptied even when no card was open, so IsOpen and the button handles agree after each call.
    confirmGo = {};
    btnConfirmYes = {};
    btnConfirmNo = {};
    confirmTitle.clear();
}

}  // namespace Orvessa::Keepwright
