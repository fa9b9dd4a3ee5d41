// The controls by which a price is set. They hold no value: each press reports the new one, and
// the tab that keeps it is drawn again.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>

#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

using SetPrice = std::function<void(std::int64_t)>;
using SetCurrency = std::function<void(const char* currency)>;

/// Steps of 1 to 1000 either way, doubling and halving; 802 by 46.
void PriceRow(Handle<Node> parent, const std::string& name, Vec2 at, std::int64_t value,
              const SetPrice& set);
/// Only steps of 10 to 1000; 552 by 44.
void PriceRowS(Handle<Node> parent, const std::string& name, Vec2 at, std::int64_t value,
               const SetPrice& set);
/// Premium currency or silver; 360 by 46.
void CurToggle(Handle<Node> parent, const std::string& name, Vec2 at, std::string_view currency,
               const SetCurrency& set);
/// The same in two small buttons, silver first. `names` and `first` are the buttons' names and the
/// place of the first.
void CurToggleS(Handle<Node> parent, const std::array<const char*, 2>& names, const Edges& first,
                std::string_view currency, const SetCurrency& set);

}  // namespace Orvessa::Keepwright
