/*
 * Copies a file's bytes into a text asset, skipping one leading UTF-8 mark of three bytes unless
 * the extension is ".bytes".
 */
#include "engine/assets/text_asset.hpp"

namespace Orvessa {

Ref<TextAsset> TextAsset::FromFile(const ResourceFile& file) {
    constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";
    const bool marked = file.extension != ".bytes" && file.bytes.starts_with(kByteOrderMark);
    const auto asset = std::make_shared<TextAsset>();
    asset->text = file.bytes.substr(marked ? kByteOrderMark.size() : 0);
    return asset;
}

}  // namespace Orvessa
