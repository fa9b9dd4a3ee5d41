// What the start scene shows.
#include "session/start/recovery_form.hpp"
#include "session/start/start_art.hpp"
#include "session/start/start_loading.hpp"
#include "stage/canvas_order.hpp"
#include "ui/kit.hpp"
#include "ui/no_theme.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// One string with a line break after each rule, shown by a single label.
constexpr const char* kTerms =
    "1. Bạn tự giữ bí mật mật khẩu và chịu trách nhiệm về tài khoản của mình.\n"
    "2. Không gian lận, không lợi dụng lỗi, không mua bán tài khoản.\n"
    "3. Tôn trọng người chơi khác trong tên gọi và khi trò chuyện.\n"
    "4. Vật phẩm và tiền trong game không quy đổi ra tiền thật.\n"
    "5. Máy chủ lưu tên đăng nhập, email và mã máy để giữ nhân vật của bạn.\n"
    "6. Bạn có thể xoá tài khoản bất cứ lúc nào trong mục TÀI KHOẢN.";

}  // namespace

// Adds the controller to the canvas before the panels, because the builders keep their nodes in
// its members and bind their clicks to it. The form and the terms must both be in place before
// Start and ZarnNeedsInput use them.
void StartLoading::Build() {
    const Handle<Node> canvas = Kit::MakeCanvas("StartCanvas", CanvasOrder::kScreens);
    ZARN_NoTheme::Mark(canvas);
    AddLandscape(canvas);
    AddLogo(Template::AddScreen(canvas, "Title").elements, Edges{540, 70, 1380, 523});

    instanse = canvas->Add<StartLoading>();
    instanse->BuildLoadingPanel(canvas);
    instanse->recovery_ = RecoveryForm::Build(canvas);
    instanse->BuildTermsPanel(canvas);
}

// Plate, text and bar share one middle: 470 to 1450, 560 to 1360 and 510 to 1410 are all centred
// on 960.
void StartLoading::BuildLoadingPanel(Handle<Node> canvas) {
    const Template::ScreenRoot screen = Template::AddScreen(canvas, "LoadingPanel");
    loadingPanel_ = screen.root;
    Template::AddPlate(screen.elements, "Plate", Edges{470, 858, 1450, 1020},
                       Template::Plate::Wood);
    Template::AddLabel(screen.elements, "Status", Edges{560, 878, 1360, 932}, "Đang tải…",
                       {.size = 32, .color = Palette::INK});
    progressBar = Template::AddBar(screen.elements, "ProgressBar", Edges{510, 940, 1410, 984});
    progressBar->fillAmount = 0.0f;
    // Stays hidden until ZarnAuthenticate shows it; LoadGame then moves the bar on from zero.
    loadingPanel_->SetActive(false);
}

void StartLoading::BuildTermsPanel(Handle<Node> canvas) {
    const Template::ScreenRoot screen = Template::AddScreen(canvas, "TermsPanel");
    termsPanel_ = screen.root;
    // Without the override the panel would sort with the canvas it stands in instead of by kTerms.
    termsPanel_->Add<Canvas>(CanvasOrder::kTerms)->overrideSorting = true;

    const Template::Window window =
        Template::AddWindow(screen.elements, {.title = "ĐIỀU KHOẢN SỬ DỤNG", .size = {1300, 640}});
    // Closing the window counts as rejecting: the panel goes away and no account is made.
    window.close->clicked.Connect(this, &StartLoading::RejectTerms);
    // The text area ends at 410, which leaves 20 units above the buttons at 430.
    Kit::Txt(window.body, "Terms", kTerms, 30, Palette::INK, TextAlign::Left, {30, 0, 1174, 410})
        ->SetLineSpacing(45);
    Template::AddButton(window.body, "ButtonReject", Edges{222, 430, 582, 510}, "TỪ CHỐI",
                        {.onClick = [this] { RejectTerms(); }});
    // The handle is kept because ShowTerms changes this button's place and caption at each
    // opening, and Controls hands it out.
    buttonAccept_ =
        Template::AddButton(window.body, "ButtonAccept", Edges{622, 430, 982, 510}, "ĐỒNG Ý",
                            {.primary = true, .onClick = [this] { AcceptTerms(); }});
    termsPanel_->SetActive(false);
}

}  // namespace Orvessa::Keepwright
