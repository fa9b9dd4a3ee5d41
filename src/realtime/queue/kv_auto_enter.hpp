// Leads straight into a new war once the town has loaded, for developers.
#pragma once

#include "engine/scene/component.hpp"
#include "engine/scene/steps.hpp"

namespace Orvessa::Keepwright {

class ZARN_KvAutoEnter : public Component {
public:
    /// Only with "-zarnkventer 1".
    static void Boot();

private:
    void Start() override;
    Steps EnterOnceHome();
};

}  // namespace Orvessa::Keepwright
