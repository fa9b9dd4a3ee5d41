/*
 * Gathers conditions as lines of text, each with whether it is met, so that one list serves both
 * to show them and to refuse. Pay comes after such a check has passed, and takes the goods.
 */
#include "server/hero/requirements.hpp"

#include <algorithm>
#include <stdexcept>

#include <fmt/format.h>

#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {

void Requirements::AddLevel(std::string_view what, int needed, int held) {
    lines.push_back({.text = fmt::format("{} cấp {}", what, needed), .met = held >= needed});
}

void Requirements::AddPrice(const Town& town, const Goods& price) {
    for (const auto& [currency, name] :
         {std::pair(&Goods::gold, "Vàng"), std::pair(&Goods::elixir, "Lương")}) {
        // A currency that costs nothing gets no line. A price of 500 gold and 0 elixir adds one,
        // met from a stock of 500 upwards.
        if (price.*currency > 0) {
            lines.push_back({.text = fmt::format("{} {}", price.*currency, name),
                             .met = town.stock.*currency >= price.*currency});
        }
    }
}

// With no lines at all this is true.
bool Requirements::AreMet() const {
    return std::ranges::all_of(lines, &ZarnRequirement::met);
}

std::string Requirements::Refusal() const {
    // Names just the first unmet line, so the order of adding decides which one players read.
    const auto unmet = std::ranges::find(lines, false, &ZarnRequirement::met);
    return unmet == lines.end() ? "" : "Chưa đủ điều kiện: " + unmet->text;
}

void Pay(Realm& realm, AccountId account, const Goods& price) {
    // Failing here means that the caller's check did not hold, so it throws instead of giving a
    // refusal.
    if (!SpendGoods(realm, account, price)) {
        throw std::logic_error("a price that was found covered could not be paid");
    }
}

}  // namespace Orvessa::Keepwright::Server
