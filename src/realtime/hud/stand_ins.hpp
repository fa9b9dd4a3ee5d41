#pragma once

#include <map>
#include <string>

#include "realtime/entities/entity.hpp"
#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

/// Tells the player who has dropped out of a duel, a 3v3 match or a battlefield, where a bot fights
/// on in his name. A team hears of its own players. In a duel that is the rival.
class MpStandIns : public MpLayer {
public:
    using MpLayer::MpLayer;

private:
    void Prepare() override;

    struct Person {
        std::string name;  ///< in rich text
        bool isAway = false;
    };

    bool IsMatchOver() const;
    bool Concerns(const Ent& entity) const;
    void Follow(const Ent& entity);
    void ForgetWhoeverLeft();

    std::map<int, Person> people_;  ///< by entity
};

}  // namespace Orvessa::Keepwright
