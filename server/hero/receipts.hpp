// What players read of the items that they were given.
#pragma once

#include "server/hero/hero.hpp"

namespace Orvessa::Keepwright::Server {

/// Each kind once: "Đao Lam Ngọc", "Tinh Thiết 1 ×3".
std::vector<std::string> NamesOf(Realm& realm, const std::vector<Receipt>& receipts);

/// The same, each with a note if it waits: "Đao Lam Ngọc (chờ chỗ trong túi)".
std::vector<std::string> NamesAndPlaces(Realm& realm, const std::vector<Receipt>& receipts);

/// " Túi đầy, còn chờ chỗ: Đao Lam Ngọc.", to end a message with; empty when all lies in the bag.
std::string NoteOnWaiting(Realm& realm, const std::vector<Receipt>& receipts);

}  // namespace Orvessa::Keepwright::Server
