/*
 * Sends market requests and keeps the latest answer, from which the lookups of categories and
 * kinds are served. The catalogue is asked for only while none is held, and `OnPacket` carries the
 * held one over into answers that lack it; the two depend on each other. The lookups read the kept
 * state, so what they give can change with each answer.
 */
#include "features/market/models/market_model.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "features/channel/request_id.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::size_t kRequestIdDigits = 20;

}  // namespace

void MarketModel::Send(MarketOperation operation, std::string_view a, std::string_view b,
                       std::string_view c) const {
    // A new id is made on every call, so the same operation sent twice goes out under two ids.
    FeatureChannel::Send(operation, a, b, c, NewRequestId(kRequestIdDigits));
}

void MarketModel::SendView() const {
    const bool hasCatalogue = state && !state->catalog.empty();
    Send(MarketOperation::View, desk.cat, "", hasCatalogue ? "" : "catalog");
}

void MarketModel::OnPacket(ZarnMarketState answer) {
    // Must come before `Accept`, which replaces the state that the old catalogue is taken from.
    if (answer.catalog.empty() && state) {
        answer.catalog = std::move(state->catalog);
    }
    Accept(std::move(answer));
    ShowPremiumBalance(state->knb);
    MarketCounter::knb = state->knb;
    MarketCounter::silver = state->silver;
    MarketCounter::lock.Answered();
    changed.Raise();
}

// Needs a state. If there are fewer names than categories, the key stands in for the missing name;
// an index past both lists throws.
std::string MarketModel::CatNameAt(std::size_t index) const {
    return InRange(static_cast<std::int64_t>(index), state->categoryNames)
               ? state->categoryNames[index]
               : state->categories.at(index);
}

std::string MarketModel::CatName(std::string_view category) const {
    if (state) {
        const auto found = std::ranges::find(state->categories, category);
        if (found != state->categories.end()) {
            return CatNameAt(static_cast<std::size_t>(found - state->categories.begin()));
        }
    }
    return std::string(category);
}

// The pointer leads into the kept state, so it should not be held across an answer.
const ZarnCatalogEntry* MarketModel::FindKind(std::string_view key) const {
    if (!state) {
        return nullptr;
    }
    return FindIn(state->catalog, key, &ZarnCatalogEntry::key);
}

std::vector<ZarnCatalogEntry> MarketModel::KindsOf(std::string_view category) const {
    if (!state) {
        return {};
    }
    // Works on a copy, since the filter erases from it and the kept catalogue must stay whole.
    std::vector<ZarnCatalogEntry> kinds = state->catalog;
    std::erase_if(kinds, [category](const ZarnCatalogEntry& kind) {
        return !category.empty() && kind.category != category;
    });
    return kinds;
}

}  // namespace Orvessa::Keepwright
