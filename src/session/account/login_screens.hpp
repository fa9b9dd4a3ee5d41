// The five screens of the account panel.
#pragma once

#include <string>
#include <string_view>

#include "session/account/login.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// Lives for one rebuild; the buttons that it leaves behind refer only to the panel.
class LoginScreens {
public:
    /// How far the card moves right to make room for the logo.
    static constexpr float LOGO_SHIFT = 230;

    LoginScreens(ZARN_Login& panel, Handle<Node> canvas) : panel_(panel), canvas_(canvas) {}

    /// Replaces what the canvas shows with the panel's current screen, and gives that screen's
    /// root.
    Handle<Node> Build();

private:
    using Mode = ZARN_Login::Mode;
    /// What a button does.
    using Press = void (*)(ZARN_Login& panel);

    struct ButtonLook {
        float size = 16;
        bool primary = false;
        bool locks = false;  ///< it cannot be pressed while a request is under way
    };

    void ClearCanvas();
    void BuildFrame();
    void BuildTabs();

    void BuildLogin();
    void BuildRegister();
    void BuildRecover();
    void BuildAccount();
    void BuildLinkedAccount();
    void BuildLinkForm();
    void BuildRoomButtons();
    void BuildDelete();

    Placement Shifted(const Edges& edges) const;
    void Field(std::string_view key, const Edges& edges);
    void Hint(std::string name, std::string_view text, float size, const Edges& edges,
              TextAlign align = TextAlign::Left);
    void Heading(std::string name, std::string_view text, float size, const Edges& edges);
    void AddButton(std::string name, std::string_view label, const ButtonLook& look,
                   const Edges& edges, Press press);

    ZARN_Login& panel_;
    Handle<Node> canvas_;
    Handle<Node> root_;
};

}  // namespace Orvessa::Keepwright
