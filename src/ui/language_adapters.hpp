// Components that adapt their node to the current language, once, when they are added.
#pragma once

#include <string>
#include <vector>

#include "engine/ui/label.hpp"
#include "services/language/language.hpp"

namespace Orvessa::Keepwright {

/// Shows the nodes of the current language, and hides the others.
class LanguageObject : public Component {
public:
    struct Item {
        Language::LanguageID language;
        std::vector<Handle<Node>> objects;
    };

    explicit LanguageObject(std::vector<Item> items) : items_(std::move(items)) {}

private:
    void OnCreated() override;

    std::vector<Item> items_;
};

/// Mirrors its rectangle's anchors for a language that is written from right to left.
class LanguageRect : public Component {
    void OnCreated() override;
};

/// Moves a left-aligned text to the right for a language that is written from there.
void StartAtRightSide(Label& label);

/// Writes the current language's text into its label, and aligns it to that language's direction.
class LanguageText : public Component {
public:
    struct Options {
        std::vector<Language::Translation> translations{};
        std::string localizationKey{};  ///< for `LocalizationVI`, in place of the label's text
        bool changeAlignment = true;    ///< a right-aligned label is realigned in any case
    };

    explicit LanguageText(Options options) : options_(std::move(options)) {}

    /// False once the screen has written a text of its own into the label.
    bool LooksTemplate(const std::string& current) const;

private:
    void OnCreated() override;
    std::string TextFor(Language::LanguageID language, const std::string& current) const;

    Options options_;
};

}  // namespace Orvessa::Keepwright
