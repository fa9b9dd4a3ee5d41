/*
 * Builds a chat box from an image, an inner area with text and hint, and an input field that calls
 * submit.
 */
#include "realtime/chat/chat_field.hpp"

namespace Orvessa::Keepwright {

Handle<InputField> AddChatField(Handle<Node> parent, const ChatFieldLook& look, Action submit) {
    constexpr int kLongestText = 60;
    const auto box =
        AddWidget<Image>(parent, look.name, look.placement, Color{0.05f, 0.04f, 0.03f, 0.92f});
    const Handle<LayoutRect> area = AddRect(box, "Area", Placement::Inset(10, 4));
    const TextFormat format{.size = look.size, .align = TextAlign::Left};
    const auto hint =
        AddWidget<Label>(area, "ph", {}, look.hint, format, Color{0.7f, 0.65f, 0.55f});
    const auto field = box->GetNode()->Add<InputField>();
    field->Attach({.viewport = area,
                   .text = AddWidget<Label>(area, "tx", {}, "", format),
                   .placeholder = hint});
    field->SetCharacterLimit(kLongestText);
    // The entered text is dropped here, since submit takes no argument; whoever passes it must
    // read the text from the returned field.
    field->submitted.Connect(field.Get(),
                             [submit = std::move(submit)](const std::string&) { submit(); });
    return field;
}

}  // namespace Orvessa::Keepwright
