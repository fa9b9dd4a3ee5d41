// The look of the home screen. The skin's rules find its parts by their names.
#pragma once

#include "base/home/ui_main.hpp"

namespace Orvessa::Keepwright {

HomeWidgets BuildHomeWidgets(Handle<Node> elements);

}  // namespace Orvessa::Keepwright
