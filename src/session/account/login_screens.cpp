#include "session/account/login_screens.hpp"

#include "services/language/i18n.hpp"
#include "services/language/language.hpp"
#include "session/start/start_art.hpp"
#include "ui/kit.hpp"
#include "ui/no_theme.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kCard{0.1f, 0.075f, 0.055f, 0.99f};
constexpr Color kDuskTint{0.55f, 0.5f, 0.5f, 1.0f};

const char* TitleOf(ZARN_Login::Mode mode) {
    switch (mode) {
        case ZARN_Login::Mode::Delete:
            return "XOÁ TÀI KHOẢN";
        case ZARN_Login::Mode::Account:
            return "TÀI KHOẢN";
        default:
            return "CHÀO MỪNG HIỆP KHÁCH";
    }
}

void SwitchLanguage(ZARN_Login& /*panel*/) {
    ZARN_Login::lastMessage.clear();
    Language::SwitchDisplayLanguage();
}

}  // namespace

Handle<Node> LoginScreens::Build() {
    ClearCanvas();
    BuildFrame();
    switch (panel_.GetMode()) {
        case Mode::Login:
            BuildLogin();
            break;
        case Mode::Register:
            BuildRegister();
            break;
        case Mode::Recover:
            BuildRecover();
            break;
        case Mode::Account:
            BuildAccount();
            break;
        case Mode::Delete:
            BuildDelete();
            break;
    }
    Kit::Txt(root_, "Msg", ZARN_Login::lastMessage, 22,
             ZARN_Login::lastOk ? LoginColors::OK : LoginColors::NO, TextAlign::Center,
             {580, 880, 1340, 950});
    return root_;
}

void LoginScreens::ClearCanvas() {
    for (const Handle<Node>& child : canvas_->Children()) {
        child->SetActive(false);
        if (!child->Name().starts_with(LoginInputs::kKept)) {
            child->Destroy();
        }
    }
}

void LoginScreens::BuildFrame() {
    const bool signingIn = panel_.IsSigningIn();
    const Handle<Node> dim =
        Kit::Veil(canvas_, "Dim", {0.04f, 0.03f, 0.02f, signingIn ? 1.0f : 0.75f});
    ZARN_NoTheme::Mark(dim);
    if (signingIn) {
        AddLandscape(dim, kDuskTint);
    }
    root_ =
        AddRect(canvas_, "Root", Shifted(Edges::Sized(0, 0, kReferenceSize.x, kReferenceSize.y)));
    ZARN_NoTheme::Mark(root_);

    AddEdgedCard(root_, {560, 130, 1360, 960}, kCard);
    Kit::Txt(root_, "Title", TitleOf(panel_.GetMode()), 40, Kit::GOLD, TextAlign::Center,
             {560, 150, 1360, 210}, Kit::kBold);
    if (panel_.GetMode() != Mode::Account) {
        AddLogo(root_, Edges{-165, 360, 495, 716});
    }
    if (signingIn) {
        AddButton("Lang", ZARN_I18N::EN() ? "Tiếng Việt" : "English", {}, {1200, 78, 1360, 120},
                  SwitchLanguage);
        BuildTabs();
    }
}

void LoginScreens::BuildTabs() {
    constexpr struct {
        const char* name;
        const char* label;
        Mode mode;
    } kTabs[] = {{"Tablogin", "ĐĂNG NHẬP", Mode::Login},
                 {"Tabregister", "ĐĂNG KÝ", Mode::Register},
                 {"Tabrecover", "QUÊN MẬT KHẨU", Mode::Recover}};
    constexpr float kStep = 245;

    Edges edges{600, 226, 835, 276};
    for (const auto& tab : kTabs) {
        Kit::Button4(root_, tab.name, tab.label, 20, edges, tab.mode == panel_.GetMode(),
                     [&panel = panel_, mode = tab.mode] { panel.SwitchTo(mode); });
        edges = edges.Moved(kStep, 0);
    }
}

Placement LoginScreens::Shifted(const Edges& edges) const {
    // From the canvas's middle, so that the card keeps its place on a screen that is not 16:9.
    const float shift = panel_.GetMode() == Mode::Account ? 0 : LOGO_SHIFT;
    Placement placement = edges.Moved(shift - kReferenceSize.x / 2, -kReferenceSize.y / 2);
    placement.anchorMin = Anchor::kCenter;
    placement.anchorMax = Anchor::kCenter;
    return placement;
}

void LoginScreens::Field(std::string_view key, const Edges& edges) {
    panel_.inputs.Field(canvas_, key, Shifted(edges));
}

void LoginScreens::Hint(std::string name, std::string_view text, float size, const Edges& edges,
                        TextAlign align) {
    Kit::Txt(root_, std::move(name), text, size, LoginColors::DIM, align, edges);
}

void LoginScreens::Heading(std::string name, std::string_view text, float size,
                           const Edges& edges) {
    Kit::Txt(root_, std::move(name), text, size, Kit::GOLD, TextAlign::Left, edges, Kit::kBold);
}

void LoginScreens::AddButton(std::string name, std::string_view label, const ButtonLook& look,
                             const Edges& edges, Press press) {
    const Handle<Button> button =
        Kit::Button4(root_, std::move(name), label, look.size, edges, look.primary,
                     [&panel = panel_, press] { press(panel); });
    button->interactable = !(look.locks && panel_.Locked());
}

void GoSend(ZARN_Login& panel, AccountOperation operation, std::string_view a, std::string_view b,
            std::string_view c) {
    panel.Go([&] { ZARN_Login::Send(operation, a, b, c); });
}

bool TypedTwice(ZARN_Login& panel, std::string_view first, std::string_view second,
                const char* complaint) {
    const bool same = panel.inputs.V(first) == panel.inputs.V(second);
    if (!same) {
        panel.Tell(complaint, false);
    }
    return same;
}

}  // namespace Orvessa::Keepwright
