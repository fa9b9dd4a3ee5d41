/*
 * Lists the shown texts that would stay Vietnamese in English. Each label's text is taken back to
 * its original, loses the excepted names, goes through `InEnglish`, and is then searched for
 * Vietnamese. The search knows accented letters in either language, and with English on also plain
 * words, which are learnt from the phrase table. The original is what gets reported, sorted and
 * once, however many labels show it.
 */
#include "tests/support/services/untranslated.hpp"

#include <algorithm>
#include <functional>
#include <set>

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "core/verbatim.hpp"
#include "engine/assets/resources.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/text/text_element.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "services/language/phrase_table.hpp"

namespace Orvessa::Testing {

using Keepwright::PhraseTable;
using Keepwright::ZARN_I18N;
using Keepwright::ZARN_I18NRunner;

namespace {

/// In lower case. Single letters are none: most are of a tag's colour.
std::set<std::string> WordsOf(std::string_view text) {
    // Everything but letters becomes a space, so that "Sao x3" gives "sao" alone.
    std::u32string letters = Unicode::Decode(Unicode::ToLower(text));
    std::ranges::replace_if(letters, std::not_fn(Unicode::IsLetter), U' ');
    std::vector<std::string> words = Strings::Words(Unicode::Encode(letters));
    // The size is in bytes: "x" goes, but a lone "ở" has three and stays.
    std::erase_if(words, [](const std::string& word) { return word.size() == 1; });
    return {words.begin(), words.end()};
}

/// Those of the table's left that never stand on its right: "kho", "sao".
std::set<std::string> LoadVietnameseWords() {
    std::set<std::string> vietnamese;
    std::set<std::string> english;
    for (const std::string& line :
         Strings::Split(Resources::Load<TextAsset>("ZARN_BOOT/i18n_en")->text, '\n')) {
        // In a line without a tab, the whole line is the left side and the right one is empty.
        // `substr` would throw on `npos`.
        const std::size_t tab = std::min(line.find('\t'), line.size());
        vietnamese.merge(WordsOf(PhraseTable::Unesc(line.substr(0, tab))));
        english.merge(WordsOf(PhraseTable::Unesc(line.substr(tab))));
    }
    std::erase_if(vietnamese, [&](const std::string& word) { return english.contains(word); });
    return vietnamese;
}

/// In English, those without accents as well. In Vietnamese a screen may itself have written
/// "Trang" where it would write "Page". Players' names are none.
bool HoldsVietnameseWords(std::string_view text) {
    // The table is read once in a process, at the first call, so the resource folder must be set
    // by then.
    static const std::set<std::string> vietnamese = LoadVietnameseWords();
    const auto isVietnamese = [](const std::string& word) { return vietnamese.contains(word); };
    bool found = false;
    // Run for the callback alone, which sees the parts outside verbatim text; the rewritten string
    // is dropped.
    RewriteAroundVerbatim(text, [&](std::string_view words) {
        found = found || ZARN_I18N::HasVi(words) ||
                (ZARN_I18N::EN() && std::ranges::any_of(WordsOf(words), isVietnamese));
        return std::string();
    });
    return found;
}

}  // namespace

std::vector<std::string> UntranslatedTexts(const std::vector<std::string>& except) {
    std::set<std::string> found;
    for (const Handle<Component>& label : ZARN_I18NRunner::AllTexts(/*withHidden=*/false)) {
        const std::string& shown = dynamic_cast<TextElement&>(*label).Text();
        // A text with no recorded original counts as it is shown.
        const std::string written = ZARN_I18N::Original(label, shown).value_or(shown);
        std::string rest = written;
        for (const std::string& name : except) {
            rest = Strings::Replace(rest, name, "");
        }
        if (!ZARN_I18NRunner::Skip(label) && HoldsVietnameseWords(ZARN_I18N::InEnglish(rest))) {
            found.insert(written);
        }
    }
    return {found.begin(), found.end()};
}

}  // namespace Orvessa::Testing
