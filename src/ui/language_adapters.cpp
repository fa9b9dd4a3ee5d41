/*
 * Adapts nodes to the current language at the moment their component is created: which nodes show,
 * how anchors lie, what a label says and where it starts. Each step reads the shared Language
 * object, so that has to exist and hold its language before these components are added. Nothing
 * here listens for a later change of language.
 */
#include "ui/language_adapters.hpp"

#include <algorithm>

#include "engine/scene/node.hpp"
#include "services/language/localization_vi.hpp"

namespace Orvessa::Keepwright {

void LanguageObject::OnCreated() {
    for (const Item& item : items_) {
        for (const Handle<Node>& object : item.objects) {
            // If a node is listed under several languages, the last item that lists it decides.
            object->SetActive(item.language == Language::instanse()->language);
        }
    }
}

void LanguageRect::OnCreated() {
    const Handle<LayoutRect> rect = GetNode()->Get<LayoutRect>();
    if (rect && Language::instanse()->IsRTL()) {
        const Vec2 min = rect->AnchorMin();
        const Vec2 max = rect->AnchorMax();
        // The two sides swap roles so that the minimum stays below the maximum: 0.1 to 0.4 becomes
        // 0.6 to 0.9. The offset from the anchors is then dropped, not mirrored.
        rect->SetAnchors({1 - max.x, min.y}, {1 - min.x, max.y});
        rect->SetAnchoredPosition(Vec2(0.0f));
    }
}

void StartAtRightSide(Label& label) {
    if (Language::instanse()->IsRTL() &&
        HorizontalOf(label.GetFormat().align) == HorizontalAlign::Left) {
        label.SetHorizontalAlign(HorizontalAlign::Right);
    }
}

// The text counts as replaceable when it is empty, is the entry of the key, is itself a key, or
// equals one of the translations in any language.
bool LanguageText::LooksTemplate(const std::string& current) const {
    return current.empty() || LocalizationVI::Get(options_.localizationKey) == current ||
           LocalizationVI::Get(current) ||
           std::ranges::count(options_.translations, current, &Language::Translation::text) > 0;
}

std::string LanguageText::TextFor(Language::LanguageID language, const std::string& current) const {
    const auto& translations = options_.translations;
    const auto given = std::ranges::find(translations, language, &Language::Translation::language);
    const bool isGiven = given != translations.end() && !given->text.empty();
    const std::string& text = isGiven ? given->text : current;
    if (language != Language::LanguageID::vietnamese) {
        return text;
    }
    // A translation that is given and not empty outranks the key. For Vietnamese, the text chosen
    // so far is also tried as a key itself, and stays as it is when there is no entry.
    const auto byKey = isGiven ? std::nullopt : LocalizationVI::Get(options_.localizationKey);
    return byKey.value_or(LocalizationVI::Get(text).value_or(text));
}

void LanguageText::OnCreated() {
    const Handle<Label> label = GetNode()->Get<Label>();
    if (!label || !LooksTemplate(label->Text())) {
        return;
    }
    const Handle<Language> current = Language::instanse();
    label->SetText(TextFor(current->language, label->Text()));

    using enum HorizontalAlign;
    const HorizontalAlign side = HorizontalOf(label->GetFormat().align);
    // Centred labels keep their side. A right-aligned one goes to the left in a left-to-right
    // language, even without changeAlignment.
    if (side == Right || (side == Left && options_.changeAlignment)) {
        label->SetHorizontalAlign(current->IsRTL() ? Right : Left);
    }
}

}  // namespace Orvessa::Keepwright
