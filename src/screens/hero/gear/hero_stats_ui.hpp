// The hero's attributes, as the server words them.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// A popup over the gear screen. It shows the state of the moment in which it was opened.
class ZARN_HeroStatsUI {
public:
    static void Open();
    static void Close();
    static bool IsOpen() { return bool(cv); }

private:
    static inline Handle<Node> cv;  ///< its canvas
};

}  // namespace Orvessa::Keepwright
