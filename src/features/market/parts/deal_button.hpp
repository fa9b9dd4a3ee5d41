// A button that deals: it can be used only while the last deal is settled.
#pragma once

#include "features/market/models/deal_model.hpp"
#include "screens/hero/panel_parts.hpp"

namespace Orvessa::Keepwright {

/// `look.enabled` says whether there is anything to deal with.
inline Handle<Button> AddDealButton(Handle<Node> parent, std::string name, std::string_view label,
                                    const Edges& edges, HeroParts::ButtonLook look, Action deal) {
    look.enabled = look.enabled && !MarketCounter::lock.IsOn();
    return HeroParts::AddButton(parent, std::move(name), label, edges, look,
                                [deal = std::move(deal)] {
                                    if (MarketCounter::lock.Take()) {
                                        deal();
                                    }
                                });
}

}  // namespace Orvessa::Keepwright
