#pragma once

#include <array>
#include <string>

#include "engine/assets/resource_kind.hpp"

namespace Orvessa {

/// A file as it stands: a table, a JSON text or raw bytes.
class TextAsset : public Asset {
public:
    static constexpr std::array kExtensions{".txt", ".json", ".csv", ".tsv", ".xml", ".bytes"};

    /// A text file loses its byte-order mark; a ".bytes" file is left alone.
    static Ref<TextAsset> FromFile(const ResourceFile& file);

    std::string text;
};

}  // namespace Orvessa
