/*
 * Loads tab-separated phrase lines into a map for whole texts and a list of fragments, then uses
 * both to turn Vietnamese text into English. Loading ends with the upper-case variants and a sort
 * by length, and translating relies on that order. A text first goes through
 * `RewriteAroundVerbatim`, which calls back with the words to translate. A whole-text match
 * settles those words at once; otherwise fragments are replaced, thousands regrouped and the
 * accentless words handled, in that order. After construction neither container changes.
 */
#include "services/language/phrase_table.hpp"

#include <algorithm>
#include <span>

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "core/verbatim.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr char32_t kLastAscii = 127;
// Counted in characters, not bytes. A shorter phrase still matches as a whole text.
constexpr int kShortestFragment = 2;
constexpr int kShortestUpperCased = 3;

/// Vietnamese words without an accent, which no test for Vietnamese letters would find.
constexpr std::pair<std::string_view, std::string_view> ASCII[] = {
    {"Uy Danh", "Renown"}, {"UY DANH", "RENOWN"},  {"thua", "loss"},  {"KN", "EXP"},
    {"Phi Phong", "Cape"}, {"1 KNB", "1 ingot"},   {"KNB", "ingots"}, {"XUNG XA", "BATTERING RAM"},
    {"THUA", "DEFEAT"},    {"· Bang:", "· Clan:"},
};

// `Next` moves `at` past the character, but here that is just the function's own copy.
bool LetterStartsAt(std::string_view text, std::size_t at) {
    return at < text.size() && Unicode::IsLetter(Unicode::Next(text, at));
}

// Walks back over UTF-8 continuation bytes to the one that starts the character, so an accented
// letter of two or three bytes is decoded whole.
bool LetterEndsAt(std::string_view text, std::size_t end) {
    const auto continuesCharacter = [](char byte) { return (byte & 0xC0) == 0x80; };
    while (end > 0) {
        if (!continuesCharacter(text[--end])) {
            return LetterStartsAt(text, end);
        }
    }
    return false;
}

bool IsDigitAt(std::string_view text, std::size_t at) {
    return at < text.size() && text[at] >= '0' && text[at] <= '9';
}

/// Or inside a number: "1 item" is no part of "21 items".
bool IsInsideWord(std::string_view text, std::size_t at) {
    // A letter beside a digit is still a boundary, so "KNB" is found in "5KNB".
    return (LetterEndsAt(text, at) && LetterStartsAt(text, at)) ||
           (at > 0 && IsDigitAt(text, at - 1) && IsDigitAt(text, at));
}

/// Replaces each occurrence that does not begin or end in the middle of a word.
bool ReplaceWhole(std::string& text, std::string_view from, std::string_view to) {
    bool replaced = false;
    for (std::size_t at = text.find(from); at != std::string::npos; at = text.find(from, at)) {
        if (IsInsideWord(text, at) || IsInsideWord(text, at + from.size())) {
            // One byte on, not a whole match, so that an overlapping occurrence is still seen.
            ++at;
            continue;
        }
        text.replace(at, from.size(), to);
        // Resumes behind the inserted text; otherwise a replacement that contains `from` would be
        // replaced again without end.
        at += to.size();
        replaced = true;
    }
    return replaced;
}

/// "12.500", but neither "12.50" nor "0.125".
bool HasThousands(std::string_view number) {
    // "12.500.000" gives "12", "500", "000" and passes; "1234.500" fails by its first group and
    // ".500" by an empty one. A plain "125" passes too, but has no dot to change.
    const std::vector<std::string> groups = Strings::Split(number, '.');
    const std::string& first = groups.front();
    return !first.empty() && first.size() <= 3 && first[0] != '0' &&
           std::all_of(groups.begin() + 1, groups.end(),
                       [](const std::string& group) { return group.size() == 3; });
}

/// As the digits of an address or a name do.
bool TouchesMore(std::string_view text, std::size_t begin, std::size_t end) {
    // So "1.500/2.000" and "12.500k" keep their dots.
    const auto isJoint = [](char sign) { return sign == '/' || sign == ':'; };
    return LetterEndsAt(text, begin) || LetterStartsAt(text, end) ||
           (begin > 0 && isJoint(text[begin - 1])) || (end < text.size() && isJoint(text[end]));
}

/// "12.500" becomes "12,500".
void RegroupThousands(std::string& text) {
    const auto isOfNumber = [&text](std::size_t at) {
        // A dot belongs to the number if a digit follows, which leaves the full stop of "costs
        // 12.500." outside.
        return IsDigitAt(text, at) || (text[at] == '.' && IsDigitAt(text, at + 1));
    };
    std::size_t end = 0;
    for (std::size_t begin = 0; begin < text.size(); begin = end + 1) {
        end = begin;
        while (end < text.size() && isOfNumber(end)) {
            ++end;
        }
        if (end > begin && HasThousands(text.substr(begin, end - begin)) &&
            !TouchesMore(text, begin, end)) {
            // One byte for one byte, so the positions of the scan stay right.
            std::ranges::replace(std::span(text).subspan(begin, end - begin), '.', ',');
        }
    }
}

std::string Ascii(std::string text) {
    // Order matters: "1 KNB" comes before "KNB", or it would end as "1 ingots". In "21 KNB" the
    // first entry is refused inside the number, and the second gives "21 ingots".
    for (const auto& [from, to] : ASCII) {
        ReplaceWhole(text, from, to);
    }
    return text;
}

}  // namespace

PhraseTable::PhraseTable(std::string_view lines) {
    for (std::string_view line : Strings::Split(lines, '\n')) {
        if (line.ends_with('\r')) {
            line.remove_suffix(1);
        }
        const std::size_t tab = line.find('\t');
        // The first tab separates the two sides, and neither may be empty.
        if (tab != std::string_view::npos && tab > 0 && tab + 1 < line.size()) {
            Add({.vietnamese = Unesc(line.substr(0, tab)), .english = Unesc(line.substr(tab + 1))});
        }
    }
    // After all lines are in, so an upper-case phrase with a line of its own keeps that
    // translation.
    AddUpperCaseVariants();
    // Longest first, since a short phrase replaced early would break up a longer one that contains
    // it. Equal lengths keep the order in which they were added.
    std::ranges::stable_sort(frags, std::greater(), [](const Phrase& phrase) {
        return Unicode::Length(phrase.vietnamese);
    });
}

void PhraseTable::Add(const Phrase& phrase) {
    const bool isNew = exact.emplace(phrase.vietnamese, phrase.english).second;
    if (isNew && Unicode::Length(phrase.vietnamese) >= kShortestFragment) {
        frags.push_back(phrase);
    }
}

/// A single word without an accent, such as "Cam", may well be a word of another language.
void PhraseTable::AddUpperCaseVariants() {
    // Iterates over a copy, because `Add` appends to `frags` and could move its elements.
    for (const Phrase& phrase : std::vector(frags)) {
        const bool isVietnamese =
            HasVi(phrase.vietnamese) || Strings::Contains(phrase.vietnamese, " ");
        if (Unicode::Length(phrase.vietnamese) >= kShortestUpperCased && isVietnamese) {
            Add({.vietnamese = Unicode::ToUpper(phrase.vietnamese),
                 .english = Unicode::ToUpper(phrase.english)});
        }
    }
}

std::string PhraseTable::Translate(std::string_view text) const {
    return RewriteAroundVerbatim(text,
                                 [this](std::string_view words) { return TranslateWords(words); });
}

std::string PhraseTable::TranslateWords(std::string_view text) const {
    const auto whole = exact.find(std::string(Strings::Trim(text)));
    if (whole != exact.end()) {
        // Replaces inside the untrimmed text, so the spaces around the phrase survive.
        return Strings::Replace(text, whole->first, whole->second);
    }
    std::string result(text);
    if (HasVi(result)) {
        for (const Phrase& phrase : frags) {
            // Only a replacement can remove the last Vietnamese letter, so the text is scanned
            // again just after one.
            if (ReplaceWhole(result, phrase.vietnamese, phrase.english) && !HasVi(result)) {
                break;
            }
        }
    }
    // After the phrases, whose own numbers are still written with dots and would no longer match.
    RegroupThousands(result);
    return Ascii(std::move(result));
}

bool PhraseTable::HasVi(std::string_view text) {
    for (std::size_t at = 0; at < text.size();) {
        const char32_t character = Unicode::Next(text, at);
        // Signs such as "—" lie beyond ASCII as well, but are no letters and do not count.
        if (character > kLastAscii && Unicode::IsLetter(character)) {
            return true;
        }
    }
    return false;
}

std::string PhraseTable::Unesc(std::string_view cell) {
    const std::string withTabs = Strings::Replace(cell, "\\t", "\t");
    return Strings::Replace(Strings::Replace(withTabs, "\\n", "\n"), "\\\\", "\\");
}

}  // namespace Orvessa::Keepwright
