#pragma once

#include "engine/ui/input_field.hpp"
#include "engine/ui/scroll_view.hpp"
#include "features/social/friends.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// The screen of `ZARN_Friends`, on a canvas of its own.
class FriendsPanel : public Component {
public:
    static Handle<FriendsPanel> Make();

    /// Shows the list as it is now. A name that is being typed stays, with the focus.
    void Build();
    /// Befriends whom the player has typed, and is ready for the next name.
    void Submit();

    ZARN_Friends::InviteAction onInvite;  ///< may be empty

private:
    using Friend = ZARN_Friends::Friend;

    void OnCreated() override;
    void Update() override;
    void BuildHeader();
    void BuildList();
    void Row(Handle<Node> content, int index, const Friend& shown);
    void Invite(const Friend& chosen) const;

    Handle<Node> root_;
    Handle<Image> nameBorder;
    Handle<InputField> nameField;
    Handle<ScrollView> list_;
};

}  // namespace Orvessa::Keepwright
