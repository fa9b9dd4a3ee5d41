/*
 * Reads key=value lines from a text resource into a map. A line is trimmed only as a whole, so
 * spaces beside the "=" stay in the key and the value.
 */
#include "services/build_info.hpp"

#include "core/strings.hpp"
#include "engine/assets/text_asset.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

BuildValues ParseBuildInfo(std::string_view text) {
    BuildValues values;
    for (const std::string& line : Strings::Split(text, '\n')) {
        const std::vector<std::string> sides = Strings::Split(Strings::Trim(line), '=');
        // A line such as "a=b=c" splits into three sides and is dropped.
        if (sides.size() == 2) {
            values[sides[0]] = sides[1];
        }
    }
    return values;
}

BuildValues LoadBuildInfo() {
    const Ref<TextAsset> info = ZARN_Res::Load<TextAsset>("ZARN_BUILD_INFO");
    return ParseBuildInfo(info ? info->text : "");
}

}  // namespace Orvessa::Keepwright
