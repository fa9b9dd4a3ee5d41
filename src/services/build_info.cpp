#include "services/build_info.hpp"

#include "core/strings.hpp"
#include "engine/assets/text_asset.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

std::string BuildInfoValue(const std::string& key) {
    const Ref<TextAsset> info = ZARN_Res::Load<TextAsset>("ZARN_BUILD_INFO");
    std::string value;
    for (const std::string& line : Strings::Split(info ? info->text : "", '\n')) {
        if (const std::string_view entry = Strings::Trim(line); entry.starts_with(key + "=")) {
            value = entry.substr(key.size() + 1);
        }
    }
    return value;
}

}  // namespace Orvessa::Keepwright
