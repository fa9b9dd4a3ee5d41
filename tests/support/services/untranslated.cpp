#include "tests/support/services/untranslated.hpp"

#include <set>

#include "core/strings.hpp"
#include "core/verbatim.hpp"
#include "engine/text/text_element.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"

namespace Orvessa::Testing {

using Keepwright::ZARN_I18N;
using Keepwright::ZARN_I18NRunner;

namespace {

/// Players' names are none.
bool HoldsVietnameseWords(std::string_view text) {
    bool found = false;
    RewriteAroundVerbatim(text, [&](std::string_view words) {
        found = found || ZARN_I18N::HasVi(words);
        return std::string();
    });
    return found;
}

}  // namespace

std::vector<std::string> UntranslatedTexts(const std::vector<std::string>& except) {
    std::set<std::string> found;
    for (const Handle<Component>& label : ZARN_I18NRunner::AllTexts(/*withHidden=*/false)) {
        const std::string& shown = dynamic_cast<TextElement&>(*label).Text();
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
