// The page that says what the game keeps about its players.
#pragma once

#include "engine/ui/controls.hpp"

namespace Orvessa::Keepwright {

class UI_PrivacyPolicy : public Component {
public:
    static inline Handle<UI_PrivacyPolicy> instanse;

    static void Build(Handle<Node> canvas);

    bool isActive() const { return _elements->ActiveSelf(); }
    void Open();
    void Close();

private:
    void OnCreated() override { instanse = this; }

    Handle<Node> _elements;
};

}  // namespace Orvessa::Keepwright
