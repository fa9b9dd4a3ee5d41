#include "tests/support/services/untranslated.hpp"

#include <set>

#include "core/strings.hpp"
#include "engine/text/text_element.hpp"
#include "services/translation/i18n.hpp"
#include "services/translation/i18n_runner.hpp"

namespace Orvessa::Testing {

using Keepwright::ZARN_I18N;
using Keepwright::ZARN_I18NRunner;

std::vector<std::string> UntranslatedTexts(const std::vector<std::string>& except) {
    std::set<std::string> found;
    for (const Handle<Component>& label : ZARN_I18NRunner::AllTexts(/*withHidden=*/false)) {
        const std::string& shown = dynamic_cast<TextElement&>(*label).Text();
        const std::string written = ZARN_I18N::Original(label, shown).value_or(shown);
        std::string rest = written;
        for (const std::string& name : except) {
            rest = Strings::Replace(rest, name, "");
        }
        if (!ZARN_I18NRunner::Skip(label) && ZARN_I18N::HasVi(ZARN_I18N::InEnglish(rest))) {
            found.insert(written);
        }
    }
    return {found.begin(), found.end()};
}

}  // namespace Orvessa::Testing
