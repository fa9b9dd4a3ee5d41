// What the money house's page shows.
#pragma once

#include "ui/kit.hpp"

namespace Orvessa::Keepwright::MoneyPage {

void Build(Handle<Node> canvas);

}  // namespace Orvessa::Keepwright::MoneyPage
