/*
 * Takes the player from the patched content to the game scene. Start wires the signals and begins
 * patching, which leads to Connect; the connection's result then chooses between loading at once,
 * the test-mode form and the login. A name entered in the form leads to the terms, and accepting
 * them hands control back to the form. ZarnAuthenticate is where the paths meet: it shows the bar
 * and runs LoadGame once. Build must have set recovery_ and the panels before Start runs, because
 * Start connects to the form's signals.
 */
#include "session/start/start_loading.hpp"

#include "core/clock.hpp"
#include "core/numbers.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "launch/device.hpp"
#include "net/client.hpp"
#include "net/tidewire.hpp"
#include "services/patch/patch.hpp"
#include "session/account/login.hpp"
#include "session/install.hpp"
#include "session/notices.hpp"
#include "session/start/recovery_form.hpp"
#include "session/version.hpp"
#include "stage/canvas_order.hpp"
#include "ui/kit.hpp"
#include "ui/no_theme.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The progress of a scene that is ready and held back.
constexpr float kReadyProgress = 0.9f;

/// Keeps its rectangle in the reference proportions, and just large enough to cover its parent.
class CoverParent : public Component {
    void LateUpdate() override {
        const Handle<LayoutRect> rect = GetNode()->Get<LayoutRect>();
        const Vec2 scale = rect->ParentRect()->Size() / kReferenceSize;
        rect->SetSize(kReferenceSize * std::max(scale.x, scale.y));
    }
};

// Where the button that accepts the terms stands; it alone closes them when they are only read.
constexpr Edges kAcceptButton{622, 430, 982, 510};
// Centred under the text like the pair it replaces: the pair spans 222 to 982 with its middle at
// 602, and 422 to 782 has the same middle.
constexpr Edges kOnlyButton{422, 430, 782, 510};

constexpr const char* kTerms =
    "1. Bạn tự giữ bí mật mật khẩu và chịu trách nhiệm về tài khoản của mình.\n"
    "2. Không gian lận, không lợi dụng lỗi, không mua bán tài khoản.\n"
    "3. Tôn trọng người chơi khác trong tên gọi và khi trò chuyện.\n"
    "4. Vật phẩm và tiền trong game không quy đổi ra tiền thật.\n"
    "5. Máy chủ lưu tên đăng nhập, email và mã máy để giữ nhân vật của bạn.\n"
    "6. Bạn có thể xoá tài khoản bất cứ lúc nào trong mục TÀI KHOẢN.";

/// "Backdrop": the landscape, cropped to cover `parent` on a screen of any shape.
void AddLandscape(Handle<Node> parent) {
    const Handle<Image> picture = AddWidget<Image>(parent, "Backdrop", Centered(kReferenceSize),
                                                   Template::Art("Start/backdrop"));
    picture->color = picture->sprite ? kWhite : Kit::WOOD;
    picture->catchesPointer = false;
    picture->GetNode()->Add<CoverParent>();
}

}  // namespace

void StartLoading::Start() {
    Tidewire::OnPacketReceived.Connect(this, &StartLoading::ReceivedPaket);
    Tidewire::OnConnectingToServerResult.Connect(this, &StartLoading::ConnectionResponse);
    recovery_->nameChosen.Connect(this, [this] { ShowTerms(/*forReading=*/false); });
    recovery_->finished.Connect(this, &StartLoading::ZarnAuthenticate);
    // Patching can outlast this scene, so the callback holds a handle and tests it instead of
    // using a bare pointer.
    ZARN_Patch::Begin([self = Handle<StartLoading>(this)] {
        if (self) {
            self->Connect();
        }
    });
}

void StartLoading::Connect() {
    Tidewire::Connect();
    // The deadline exists only while a connection is up. Connected at 50 s with a limit of 10,
    // Update gives up once the clock passes 60.
    if (Client::instance()->isConnected()) {
        greetingDue_ = Clock::MachineSeconds() + greetingLimit;
    }
}

void StartLoading::Update() {
    // A server that takes the connection but never greets raises no result.
    if (greetingDue_ &&
        (!Client::instance()->isConnected() || Clock::MachineSeconds() > *greetingDue_)) {
        // Reached when the connection is lost before the greeting as well as when the time runs
        // out. ConnectionResponse clears greetingDue_, so one attempt fails here only once.
        Client::instance()->Disconnect(false);
        ConnectionResponse(false);
    }
}

void StartLoading::ConnectionResponse(bool successful) {
    // The first result is final for this component: without this, a later signal would send the
    // version and choose a sign-in path again. Clearing the deadline keeps Update from reporting a
    // failure after a success.
    Tidewire::OnConnectingToServerResult.Disconnect(this);
    greetingDue_.reset();
    if (!successful) {
        // Trying again reloads the whole scene, since this component has stopped listening for
        // results.
        Notices::NoConnection(false, [] { Scenes::Load(kStartScene); });
        return;
    }
    ZarnVersion::Send();
    // A stored token skips both forms, in test mode too.
    if (!ZARN_Login::Token().empty()) {
        ZarnAuthenticate();
    } else if (ZARN_Device::TestMode()) {
        recovery_->RecoveryPanel();
    } else {
        ZARN_Login::ShowLogin();
    }
}

// The leading integer chooses the handler, which gets the same packet to read the rest. The
// handlers are called inside the try block, so a standard exception thrown while they read ends
// here as well. Unknown numbers are ignored.
void StartLoading::ReceivedPaket(Packet& packet) {
    try {
        switch (static_cast<RequestsID>(packet.ReadInt())) {
            case RequestsID::SENDCODE:
                return recovery_->RecoverSendResponse(packet);
            case RequestsID::CONFIRMCODE:
                return recovery_->RecoverConfirmResponse(packet);
            case ZARN_Login::ID:
                return ZARN_Login::OnPacket(packet);
            case ZarnVersion::ID:
                return ZarnVersion::OnPacket(packet);
            default:
                return;
        }
    } catch (const std::exception&) {
        // An answer that cannot be read counts as none.
    }
}

bool StartLoading::ZarnNeedsInput() const {
    return recovery_->GetNode()->ActiveSelf() || termsPanel_->ActiveSelf();
}

StartLoading::NewAccountControls StartLoading::Controls() const {
    return {._buttonCreate = recovery_->buttonCreate_,
            ._inputName = recovery_->inputName_,
            ._buttonConfirm = recovery_->buttonConfirm_,
            ._buttonAccept = buttonAccept_};
}

void StartLoading::ZarnShowTerms() {
    ShowTerms(/*forReading=*/true);
}

// One panel serves both uses. Everything that differs is set at each opening, so nothing is left
// over from the opening before.
void StartLoading::ShowTerms(bool forReading) {
    zarnTermsOnly_ = forReading;
    buttonReject_->GetNode()->SetActive(!forReading);
    buttonAccept_->GetRect()->Place(forReading ? kOnlyButton : kAcceptButton);
    buttonAccept_->GetNode()->Find<Label>("Text")->SetText(forReading ? "ĐÓNG" : "ĐỒNG Ý");
    termsPanel_->SetActive(true);
}

void StartLoading::AcceptTerms() {
    // The flag must be read before RejectTerms clears it. In reading mode the button only closes
    // the panel.
    if (!zarnTermsOnly_) {
        recovery_->CreateAccount();
    }
    RejectTerms();
}

// The common way to close the panel: reject, the window's close button and accept all end here.
void StartLoading::RejectTerms() {
    zarnTermsOnly_ = false;
    termsPanel_->SetActive(false);
}

void StartLoading::ZarnAuthenticate() {
    loadingPanel_->SetActive(true);
    recovery_->GetNode()->SetActive(false);
    // Several paths can call this, so a load that is already running is left alone and no second
    // one starts.
    if (!loading_.IsRunning()) {
        loading_ = Run(LoadGame());
    }
}

Steps StartLoading::LoadGame() {
    // Taken before the first wait, so the whole of the loading counts towards minLoadTime.
    const float started = Time::Real();
    // Lets the frame that shows the loading panel finish before the load begins.
    co_await EndOfFrame();

    SceneLoad load = Scenes::LoadHeld(kGameScene);
    barStarted.Raise();
    for (bool ready = false; !ready && !load.IsDone();) {
        // The real load fills only its portion of the bar: a progress of 0.45 is half of 0.9 and
        // gives 0.4, and 0.9 gives 0.8. A held scene stops there, so waiting for IsDone alone
        // would not end the loop.
        progressBar->fillAmount = Clamp01(load.Progress() / kReadyProgress) * realLoadPortion;
        ready = load.Progress() >= kReadyProgress;
        co_await NextFrame();
    }
    // A bar that only flashes by reads as a glitch.
    for (float left = minLoadTime - (Time::Real() - started); left > 0; left -= Time::Delta()) {
        // Runs from the real portion to full as the time runs out: with 2 s as the minimum, 1 s
        // left gives 0.9. A load that took longer skips this loop, and the line after it fills the
        // bar.
        progressBar->fillAmount = Lerp(1.0f, realLoadPortion, left / minLoadTime);
        co_await NextFrame();
    }
    progressBar->fillAmount = 1.0f;
    load.Activate();
}

void AddLogo(Handle<Node> parent, const Placement& placement) {
    if (Ref<Sprite> logoSprite = Template::Art("ZARN_BRAND/zarn_logo")) {
        Kit::Raw(parent, "Logo", std::move(logoSprite), placement);
    }
}

void StartLoading::Build() {
    const Handle<Node> canvas = Kit::MakeCanvas("StartCanvas", CanvasOrder::kScreens);
    ZARN_NoTheme::Mark(canvas);
    AddLandscape(canvas);
    AddLogo(Template::AddScreen(canvas, "Title").elements, Edges{540, 70, 1380, 523});

    // The controller comes first, as the builders below store their nodes in its members.
    instanse = canvas->Add<StartLoading>();
    instanse->BuildLoadingPanel(canvas);
    instanse->recovery_ = RecoveryForm::Build(canvas);
    instanse->BuildTermsPanel(canvas);
}

void StartLoading::BuildLoadingPanel(Handle<Node> canvas) {
    const Template::ScreenRoot screen = Template::AddScreen(canvas, "LoadingPanel");
    loadingPanel_ = screen.root;
    Template::AddPlate(screen.elements, "Plate", Edges{470, 858, 1450, 1020},
                       Template::Plate::Wood);
    Template::AddLabel(screen.elements, "Status", Edges{560, 878, 1360, 932}, "Đang tải…",
                       {.size = 32, .color = Palette::INK});
    progressBar = Template::AddBar(screen.elements, "ProgressBar", Edges{510, 940, 1410, 984});
    progressBar->fillAmount = 0.0f;
    loadingPanel_->SetActive(false);
}

void StartLoading::BuildTermsPanel(Handle<Node> canvas) {
    const Template::ScreenRoot screen = Template::AddScreen(canvas, "TermsPanel");
    termsPanel_ = screen.root;
    // Its own sorting order lifts the panel above the account panel, from which the terms can be
    // opened for reading.
    termsPanel_->Add<Canvas>(CanvasOrder::kTerms)->overrideSorting = true;

    const Template::Window window =
        Template::AddWindow(screen.elements, {.title = "ĐIỀU KHOẢN SỬ DỤNG", .size = {1300, 640}});
    window.close->clicked.Connect(this, &StartLoading::RejectTerms);
    Kit::Txt(window.body, "Terms", kTerms, 30, Palette::INK, TextAlign::Left, {30, 0, 1174, 410})
        ->SetLineSpacing(45);
    buttonReject_ = Template::AddButton(window.body, "ButtonReject", Edges{222, 430, 582, 510},
                                        "TỪ CHỐI", {.onClick = [this] { RejectTerms(); }});
    buttonAccept_ = Template::AddButton(window.body, "ButtonAccept", kAcceptButton, "ĐỒNG Ý",
                                        {.primary = true, .onClick = [this] { AcceptTerms(); }});
    termsPanel_->SetActive(false);
}

}  // namespace Orvessa::Keepwright
