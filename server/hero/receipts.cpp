/*
 * Turns receipts into names for messages, with equal plain items merged into one pile first. The
 * two functions that care about waiting split the receipts before they call NamesOf, since the
 * piles no longer tell what waits.
 */
#include "server/hero/receipts.hpp"

#include <algorithm>

#include "core/strings.hpp"

namespace Orvessa::Keepwright::Server {

std::vector<std::string> NamesOf(Realm& realm, const std::vector<Receipt>& receipts) {
    std::vector<OwnedItem> piles;
    for (const Receipt& receipt : receipts) {
        // Only items without a plus merge. Receipts of A ×1, B ×1 and A ×2 give A ×3 and then B
        // ×1, while two of A at plus 1 stay two entries.
        const auto pile = std::ranges::find_if(piles, [&](const OwnedItem& each) {
            return each.key == receipt.key && each.plus == 0 && receipt.plus == 0;
        });
        if (pile != piles.end()) {
            pile->stack += receipt.stack;
        } else {
            piles.push_back(receipt);
        }
    }
    std::vector<std::string> names;
    for (const OwnedItem& pile : piles) {
        names.push_back(ItemName(realm, pile));
    }
    return names;
}

// What lies in the bag comes first. A kind that is partly waiting appears twice, once plain and
// once with the note.
std::vector<std::string> NamesAndPlaces(Realm& realm, const std::vector<Receipt>& receipts) {
    std::vector<Receipt> waiting;
    std::vector<Receipt> inBag;
    std::ranges::partition_copy(receipts, std::back_inserter(waiting), std::back_inserter(inBag),
                                &Receipt::waits);
    std::vector<std::string> names = NamesOf(realm, inBag);
    for (const std::string& name : NamesOf(realm, waiting)) {
        names.push_back(name + " (chờ chỗ trong túi)");
    }
    return names;
}

std::string NoteOnWaiting(Realm& realm, const std::vector<Receipt>& receipts) {
    std::vector<Receipt> waiting;
    std::ranges::copy_if(receipts, std::back_inserter(waiting), &Receipt::waits);
    return waiting.empty() ? ""
                           : fmt::format(" Túi đầy, còn chờ chỗ: {}.",
                                         Strings::Join(NamesOf(realm, waiting), ", "));
}

}  // namespace Orvessa::Keepwright::Server
