// A test board that shows the numbers of every element side by side.
#pragma once

#include "core/periodic.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class ZARN_ElemBoard : public Component {
public:
    /// Only in test mode, and if it is asked for.
    static void Ensure(Handle<Node> hero);

private:
    static inline Handle<ZARN_ElemBoard> inst;

    void Update() override;
    void ShowRound(Vec3 centre) const;

    Handle<Node> hero_;
    Periodic round_{.seconds = 2.2f, .next = 2.5f};
    int rounds_ = 0;
};

}  // namespace Orvessa::Keepwright
