/*
 * Turns Vietnamese texts into English through a phrase table and keeps the language choice in the
 * preferences. The functions share one `State`, built on first use from the launch option, the
 * preference and the table. A change of language is stored first and raises `changed` last, so
 * listeners already see the new language. Pairs of Vietnamese and English, noted per label, let a
 * label be switched back later.
 */
#include "services/language/i18n.hpp"

#include "core/format.hpp"
#include "engine/assets/resources.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/platform/preferences.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "services/language/phrase_table.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::size_t kMostMemoised = 6000;
constexpr std::size_t kMostRemembered = 20000;

/// "en" or "vi", whatever the player has chosen.
constexpr TextOption ForcedLanguage{"-zarnlang"};

struct Translation {
    std::string vietnamese;
    std::string english;
};

struct State {
    bool en = true;
    bool forced = false;  ///< by a launch option
    PhraseTable table;
    std::unordered_map<std::string, std::string> memo;
    std::unordered_map<Handle<Component>, Translation> shown;
};

State LoadState() {
    State loaded;
    const std::string option = ForcedLanguage();
    loaded.forced = !option.empty();
    // The launch option wins: when it is given, the preference is not read.
    loaded.en = loaded.forced ? option == "en" : Preferences::GetString(ZARN_I18N::PREF) != "vi";

    // Built-in content only: the table is needed before the patcher has run.
    const Ref<TextAsset> lines = Resources::Load<TextAsset>("ZARN_BOOT/i18n_en");
    if (!lines) {
        Log::Warning("[I18N] thieu bang i18n_en");
        return loaded;
    }
    loaded.table = PhraseTable(lines->text);
    Log::Info("[I18N] bang tieng Anh {} cau | ngon ngu {}", loaded.table.Size(),
              loaded.en ? "EN" : "VI");
    return loaded;
}

std::optional<State> inited;

State& TheState() {
    // `LoadState` runs while `inited` is still empty, so calling anything in it that needs
    // `TheState` would recurse without end.
    return inited ? *inited : inited.emplace(LoadState());
}

}  // namespace

void ZARN_I18N::Init() {
    TheState();
}

bool ZARN_I18N::EN() {
    return TheState().en;
}

bool ZARN_I18N::Chosen() {
    return TheState().forced || ZARN_Device::TestMode() || Preferences::Has(PREF);
}

void ZARN_I18N::Set(std::string_view lang) {
    State& state = TheState();
    state.en = lang == "en";
    state.memo.clear();
    Preferences::SetString(PREF, lang);
    Preferences::Save();
    Log::Info("[I18N] chon ngon ngu {} | nho {} o chu da dich", lang, state.shown.size());
    changed.Raise();
}

std::string ZARN_I18N::T(std::string_view text) {
    return EN() ? InEnglish(text) : std::string(text);
}

std::string ZARN_I18N::InEnglish(std::string_view text) {
    State& state = TheState();
    if (!HasVi(text)) {
        return state.table.Translate(text);
    }
    std::string key(text);
    if (const auto known = state.memo.find(key); known != state.memo.end()) {
        return known->second;
    }
    if (state.memo.size() > kMostMemoised) {
        state.memo.clear();
    }
    // The right side is evaluated first and reads `text`, so it does not depend on the moved key.
    return state.memo[std::move(key)] = state.table.Translate(text);
}

bool ZARN_I18N::HasVi(std::string_view text) {
    return PhraseTable::HasVi(text);
}

void ZARN_I18N::Remember(Handle<Component> label, std::string_view vi, std::string_view en) {
    if (!label || vi.empty() || vi == en) {
        return;
    }
    auto& shown = TheState().shown;
    if (shown.size() > kMostRemembered) {
        // Only the dead go: a label that was forgotten could never be switched back.
        std::erase_if(shown, [](const auto& entry) { return !entry.first; });
    }
    shown[label] = {.vietnamese = std::string(vi), .english = std::string(en)};
}

std::optional<std::string> ZARN_I18N::Original(Handle<Component> label, std::string_view current) {
    const auto& shown = TheState().shown;
    const auto entry = shown.find(label);
    // A label showing "Gold" for "Vàng" that a screen then sets to "Gỗ" no longer matches, so the
    // outdated pair is not used.
    if (entry == shown.end() || entry->second.english != current) {
        return std::nullopt;
    }
    return entry->second.vietnamese;
}

bool ZARN_I18N::HasShown() {
    return !TheState().shown.empty();
}

void ZARN_I18N::Forget() {
    // Listeners of `changed` stay connected, since the signal lives outside `State`.
    inited.reset();
}

std::string WrittenNumber(std::string number) {
    const auto isDigit = [&](std::size_t at) { return number[at] >= '0' && number[at] <= '9'; };
    // Starts at 1 and stops before the last character, so both neighbours exist; texts shorter
    // than three characters pass unchanged. In "12,500.5" the comma at 2 and the point at 6 stand
    // between digits and are swapped, giving "12.500,5", while the comma in "5, 6" has a space
    // after it and stays.
    for (std::size_t i = 1; !ZARN_I18N::EN() && i + 1 < number.size(); ++i) {
        const char sign = number[i];
        if ((sign == ',' || sign == '.') && isDigit(i - 1) && isDigit(i + 1)) {
            number[i] = sign == ',' ? '.' : ',';
        }
    }
    return number;
}

std::string WrittenNumber(std::int64_t number) {
    return WrittenNumber(Grouped(number));
}

}  // namespace Orvessa::Keepwright
