/*
 * Assembles a one-line name field from a dark box, an inset area and two texts, one for the input
 * and one for the hint, and returns the field for the caller to read.
 */
#include "features/social/name_input.hpp"

#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kWell{0.05f, 0.04f, 0.03f, 1.0f};
constexpr Color CARET{1.0f, 0.86f, 0.45f, 1.0f};
constexpr int kLongestName = 16;

}  // namespace

Handle<InputField> AddNameInput(Handle<Node> parent, std::string_view hint) {
    const auto box = AddWidget<Image>(parent, "~KeepName", {}, kWell);
    ZARN_NoTheme::Mark(box);
    // Serves as the viewport and holds both texts, which keeps them 12 and 6 away from the edges
    // of the box.
    const Handle<Node> area = AddRect(box, "Area", Placement::Inset(12, 6));
    const auto field = box->GetNode()->Add<InputField>();
    field->Attach(
        {.viewport = area,
         .text = Kit::Text(area, "Tx", "", 24, Palette::INK, TextAlign::Left, {}),
         .placeholder = Kit::Text(area, "Ph", hint, 22, Palette::DIM, TextAlign::Left, {})});
    field->SetCharacterLimit(kLongestName);
    field->SetCursorLook({.caret = CARET,
                          .caretWidth = 3,
                          .blinksPerSecond = 0.85f,
                          .selection = CARET.WithAlpha(0.35f)});
    return field;
}

}  // namespace Orvessa::Keepwright
