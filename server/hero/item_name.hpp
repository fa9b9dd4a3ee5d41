// What an item is called wherever players read of it.
#pragma once

#include <fmt/format.h>

#include "server/hero/hero.hpp"

namespace Orvessa::Keepwright::Server {

/// Of a pile, with its size: "Tinh Thiết 1 ×3".
inline std::string ItemName(Realm& realm, const OwnedItem& item) {
    const std::string& name = ItemKindOf(realm, item.key).name;
    return item.stack > 1 ? fmt::format("{} ×{}", name, item.stack) : name;
}

}  // namespace Orvessa::Keepwright::Server
