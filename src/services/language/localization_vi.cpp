#include "services/language/localization_vi.hpp"

#include <unordered_map>

#include "core/strings.hpp"
#include "core/unicode.hpp"

namespace Orvessa::Keepwright {
namespace {

using Index = std::unordered_map<std::string, std::string_view>;

/// Shorter phrases, such as "War", would match the beginnings of unrelated words.
constexpr int kShortestBeginning = 6;

/// All three tables under one form of their keys. The first entry of a key wins.
template <class Form>
Index IndexBy(Form form) {
    Index index;
    for (const auto table : {LocalizationVI::Functional(), LocalizationVI::TempContent(),
                             LocalizationVI::RuntimeText()}) {
        for (const auto& [english, vietnamese] : table) {
            index.emplace(form(english), vietnamese);
        }
    }
    return index;
}

}  // namespace

std::optional<std::string> LocalizationVI::Get(std::string_view key) {
    static const Index exact = IndexBy([](std::string_view text) { return std::string(text); });
    static const Index ci = IndexBy(Unicode::ToUpper);

    const std::string_view trimmed = Strings::Trim(key);
    for (const std::string_view form : {key, trimmed}) {
        if (const auto found = exact.find(std::string(form)); found != exact.end()) {
            return std::string(found->second);
        }
    }
    const auto found = ci.find(Unicode::ToUpper(trimmed));
    return found == ci.end() ? std::nullopt : std::optional(std::string(found->second));
}

std::string LocalizationVI::Line(std::string_view text) {
    if (std::optional<std::string> whole = Get(text)) {
        return *whole;
    }
    Entry longest;
    for (const Entry& entry : RuntimeText()) {
        if (entry.english.size() > longest.english.size() && text.starts_with(entry.english) &&
            Unicode::Length(entry.english) >= kShortestBeginning) {
            longest = entry;
        }
    }
    return std::string(longest.vietnamese).append(text.substr(longest.english.size()));
}

}  // namespace Orvessa::Keepwright
