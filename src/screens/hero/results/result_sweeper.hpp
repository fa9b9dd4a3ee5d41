// Restyles the plates and stars of result panels.
#pragma once

#include <set>
#include <string_view>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Now and then it styles, once each, the images under a name that holds "end" or "result".
class ZARN_Result : public Component {
public:
    static inline Handle<ZARN_Result> _i;

    static void Boot();
    /// Whether one of `depth` names, from the node's own upward, holds the lower-case word.
    static bool Chain(Handle<Node> node, std::string_view word, int depth);

    void Sweep();

private:
    void Update() override;
    /// True the first time that a widget is found on a result panel.
    bool Claim(const Component& widget);

    std::set<InstanceId> done;
    float timer = 0;
};

}  // namespace Orvessa::Keepwright
