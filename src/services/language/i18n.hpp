#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/signal.hpp"
#include "engine/scene/component.hpp"

namespace Orvessa::Keepwright {

/// The display language. The game's texts are written in Vietnamese; in English they are looked
/// up in content/translations/. Labels need no call: `ZARN_I18NRunner` translates them.
class ZARN_I18N {
public:
    static constexpr const char* PREF = "zarn_lang";

    /// Loads the table and the stored choice, once. Everything else calls it.
    static void Init();

    /// English is the display language.
    static bool EN();
    /// False on a first run, until the player has picked a language.
    static bool Chosen();
    /// "en" is English and anything else Vietnamese. The choice is stored.
    static void Set(std::string_view lang);
    /// Raised by `Set`.
    static inline Signal<> changed;

    /// The text in the display language.
    static std::string T(std::string_view text);
    /// The text in English, whatever the display language.
    static std::string InEnglish(std::string_view text);
    /// The text holds a letter beyond ASCII.
    static bool HasVi(std::string_view text);

    /// Notes that a label had the text `vi` and now shows `en`.
    static void Remember(Handle<Component> label, std::string_view vi, std::string_view en);
    /// What the label had before it was translated, as long as it still shows that translation.
    static std::optional<std::string> Original(Handle<Component> label, std::string_view current);
    /// Something has been translated, and may have to be switched back.
    static bool HasShown();

    /// For tests: back to the state before the first use.
    static void Forget();
};

/// "12,500.5" as the display language writes it: "12.500,5" in Vietnamese. It may stand in a text.
std::string WrittenNumber(std::string number);
/// With the thousands grouped.
std::string WrittenNumber(std::int64_t number);

}  // namespace Orvessa::Keepwright
