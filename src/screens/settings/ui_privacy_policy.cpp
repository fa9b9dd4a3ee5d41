/*
 * Builds a page of fixed text once, hidden, after which Open and Close just switch its elements on
 * and off.
 */
#include "screens/settings/ui_privacy_policy.hpp"

#include "services/audio/sound_manager.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

// Each paragraph is a single line here and a blank line parts them, so the label must wrap.
constexpr const char* kPolicy =
    "Máy chủ lưu tên đăng nhập, tên hiển thị, mã thiết bị, tiến trình chơi và tin nhắn của bạn.\n\n"
    "Địa chỉ email, nếu bạn liên kết, dùng để khôi phục tài khoản.\n\n"
    "Người chơi khác thấy tên hiển thị, thành, bang hội và tin nhắn của bạn.\n\n"
    "Trò chơi có thể gửi báo lỗi và số liệu sử dụng cho đơn vị vận hành máy chủ.";

}  // namespace

void UI_PrivacyPolicy::Build(Handle<Node> canvas) {
    using namespace Template;
    const auto [root, elements] = AddScreen(canvas, "PrivacyPolicy");
    const Window window = AddWindow(elements, {.title = "Chính sách bảo mật", .size = {1200, 680}});
    AddLabel(window.body, "Policy", Placement::Inset(28, 16), kPolicy,
             {.size = 32, .align = TextAlign::Left, .color = Palette::INK, .wrap = true});
    UI_PrivacyPolicy& panel = *root->Add<UI_PrivacyPolicy>();
    // Open, Close and isActive all go through this handle, so it is set as soon as the component
    // exists.
    panel._elements = elements;
    window.close->clicked.Connect(&panel, &UI_PrivacyPolicy::Close);
    elements->SetActive(false);
}

void UI_PrivacyPolicy::Open() {
    // The settings page stays open on the same canvas, so this page must come last to lie over it.
    GetNode()->SetAsLastSibling();
    _elements->SetActive(true);
}

void UI_PrivacyPolicy::Close() {
    SoundManager::Click();
    _elements->SetActive(false);
}

}  // namespace Orvessa::Keepwright
