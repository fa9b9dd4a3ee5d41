// The panel in which the language of the town's own screens is chosen.
#pragma once

#include "engine/ui/controls.hpp"
#include "services/language/language.hpp"

namespace Orvessa::Keepwright {

/// A choice is confirmed in the message box, stored, and takes effect through a restart.
class LanguageSwitch : public Component {
public:
    static inline Handle<LanguageSwitch> instanse;

    LanguageSwitch(Handle<Node> elements, Handle<Button> closeButton)
        : elements_(elements), closeButton_(closeButton) {}

    void Open();
    void Close();
    bool isActive() const { return elements_->ActiveSelf(); }
    /// Asks whether to change to a language.
    void Switch(Language::LanguageID id);
    void MessageResponded(int layoutIndex, int buttonIndex);

private:
    void OnCreated() override;

    Handle<Node> elements_;
    Handle<Button> closeButton_;
    Language::LanguageID language_ = Language::defaultLanguage;  ///< waiting to be confirmed
};

/// On the button of one language.
class LanguageItem : public Component {
public:
    explicit LanguageItem(Language::LanguageID language) : id(language) {}

    void Clicked() { LanguageSwitch::instanse->Switch(id); }
    /// Nobody can pick the language that is on show.
    void Offer();

    const Language::LanguageID id;

private:
    void OnCreated() override;
};

/// The panel, closed, with a button for Vietnamese and one for English.
Handle<LanguageSwitch> BuildLanguageSwitch(Handle<Node> canvas);

}  // namespace Orvessa::Keepwright
