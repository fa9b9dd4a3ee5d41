/*
 * Looks up one named number in a text asset of name=value entries, passing over entries it cannot
 * read.
 */
#include "figures/model_measures.hpp"

#include <cmath>

#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/assets/text_asset.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

std::optional<float> MeasureIn(std::string_view path, std::string_view name) {
    const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>(path);
    std::optional<float> measure;
    for (const std::string& entry : Strings::Split(file ? file->text : "", ';')) {
        const std::vector<std::string> sides = Strings::Split(entry, '=');
        if (sides.size() != 2 || Strings::Trim(sides[0]) != name) {
            continue;
        }
        // Text that is no number counts as 0 and is refused below. The last usable entry wins:
        // "run=1;run=2" gives 2, and "run=1;run=0" gives 1.
        const float value = Parse::Float(sides[1]).value_or(0);
        if (value > 0 && std::isfinite(value)) {
            measure = value;
        }
    }
    return measure;
}

}  // namespace Orvessa::Keepwright
