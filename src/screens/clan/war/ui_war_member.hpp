// One member's town on the war map.
#pragma once

#include "screens/clan/war/war_standing.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

class UI_WarMember : public Component {
public:
    static constexpr float kSide = 0.2f * kReferenceSize.y;

    void Initialize(const Data::ClanMember& member, const MemberStanding& standing, bool enemy);

    Data::ClanMember _data;
    int remainedAttacks = 0;
    Handle<Button> button;
    Handle<Image> _image;
    Handle<Label> _name;
    Handle<Node> selectedEffects;
    Handle<Node> attack1, attack2;  ///< one mark for each attack that is left
    Handle<Node> bestAttack;        ///< the stars that the town has lost
    std::array<Handle<Node>, 3> bestAttackStars;

private:
    void OnCreated() override;
};

}  // namespace Orvessa::Keepwright
