#pragma once

#include <set>
#include <vector>

#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// Keeps the texts on and below its node as they were written: chat lines, players' names.
class Untranslated : public Component {
public:
    std::unique_ptr<Component> Copy() const override {
        return std::make_unique<Untranslated>(*this);
    }

    bool coversChildren = true;
};

/// Shows every label and world text in the display language, before the frame in which it changed
/// is drawn. Screens therefore write Vietnamese only.
class ZARN_I18NRunner : public Component {
public:
    /// Creates the runner and, on a first run, the language chooser.
    static void Boot();

    /// True under an `Untranslated` node, and for what a player types into a field.
    static bool Skip(Handle<Component> label);
    /// Every label and world text.
    static std::vector<Handle<Component>> AllTexts(bool withHidden);

private:
    void OnCreated() override;
    void LateUpdate() override;
    int ExecutionOrder() const override;

    void OnTmp(Handle<Component> changedText);
    void SwitchEveryText();

    std::set<Handle<Component>> pending;  ///< changed since the last pass
};

/// Covers the screen on a first run, until the player has picked a language.
class LanguageChooser : public Component {
public:
    static inline Handle<LanguageChooser> instance;

private:
    void OnCreated() override;
    void Build();
};

}  // namespace Orvessa::Keepwright
