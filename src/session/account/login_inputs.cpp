/*
 * Creates the account panel's text inputs on demand and hands out what was typed in the form the
 * requests use. A fixed table gives each key its placeholder, kind and limit. Field looks a key up
 * there the first time, stores the new input in the map, and afterwards only moves and shows it.
 * Since the inputs outlive the screens, the texts must be cleared explicitly.
 */
#include "session/account/login_inputs.hpp"

#include <algorithm>
#include <stdexcept>

#include "core/unicode.hpp"
#include "ui/kit.hpp"
#include "ui/no_theme.hpp"

namespace Orvessa::Keepwright {
namespace {

// Decides three things in MakeInput: Password masks the text, AnyText alone gets the default
// keyboard, and LoginName is normalised when editing ends.
enum class Kind { LoginName, Password, Ascii, AnyText };

struct InputRow {
    std::string_view key;
    std::string_view placeholder;
    Kind kind;
    int limit;
};

constexpr int kNameLimit = 20;
constexpr int kPasswordLimit = 64;
constexpr int kEmailLimit = 80;
constexpr int kCodeLimit = 6;
constexpr int kWordLimit = 10;
constexpr std::string_view kDots = "••••••••";

// Keys must be unique, since RowOf takes the first match.
constexpr InputRow kInputs[] = {
    {"login", "hero_99", Kind::LoginName, kNameLimit},
    {"pass", "Mật khẩu", Kind::Password, kPasswordLimit},  // dots would look like one filled in
    {"rlogin", "hero_99", Kind::LoginName, kNameLimit},
    {"rpass", kDots, Kind::Password, kPasswordLimit},
    {"rpass2", kDots, Kind::Password, kPasswordLimit},
    {"rname", "Thanh Phong", Kind::AnyText, kNameLimit},
    {"remail", "hero_99@example.com", Kind::Ascii, kEmailLimit},
    {"clogin", "hero_99", Kind::LoginName, kNameLimit},
    {"ccode", "123456", Kind::Ascii, kCodeLimit},
    {"cpass", kDots, Kind::Password, kPasswordLimit},
    {"pold", "Mật khẩu cũ", Kind::Password, kPasswordLimit},
    {"pnew", "Mật khẩu mới", Kind::Password, kPasswordLimit},
    {"pnew2", "Nhập lại mật khẩu mới", Kind::Password, kPasswordLimit},
    {"eaddr", "Email", Kind::Ascii, kEmailLimit},
    {"ecode", "Mã 6 số", Kind::Ascii, kCodeLimit},
    {"klogin", "Tên đăng nhập (4–20: chữ thường, số, _ .)", Kind::LoginName, kNameLimit},
    {"kpass", "Mật khẩu (≥ 8, có chữ và số)", Kind::Password, kPasswordLimit},
    {"kpass2", "Nhập lại mật khẩu", Kind::Password, kPasswordLimit},
    {"kemail", "Email (tuỳ chọn)", Kind::Ascii, kEmailLimit},
    {"dword", "XOA", Kind::Ascii, kWordLimit},
    {"dpass", "Mật khẩu", Kind::Password, kPasswordLimit},
};

// Throws for a key that is not in the table, so a misspelt key fails as soon as a screen asks for
// it. Find, in contrast, just gives null.
const InputRow& RowOf(std::string_view key) {
    const InputRow* row = std::ranges::find(kInputs, key, &InputRow::key);
    if (row == std::end(kInputs)) {
        throw std::logic_error(fmt::format("the account panel has no input {}", key));
    }
    return *row;
}

Handle<ZARN_AuthInput> MakeInput(Handle<Node> canvas, const InputRow& row) {
    constexpr Color kWell{0.05f, 0.04f, 0.03f, 1.0f};
    // The name starts with kKept, as in "~KeepIn_login". LoginScreens::ClearCanvas goes by that
    // prefix when it decides what not to destroy.
    const Handle<Node> node =
        AddWidget<Image>(canvas, fmt::format("{}In_{}", LoginInputs::kKept, row.key), {}, kWell);
    ZARN_NoTheme::Mark(node);
    const Handle<Node> area = AddRect(node, "Area", Placement::Inset(14, 4));
    const Handle<Label> placeholder =
        Kit::Text(area, "Ph", row.placeholder, 22, LoginColors::DIM, TextAlign::Left, {});
    const Handle<Label> text = Kit::Text(area, "Tx", "", 24, LoginColors::INK, TextAlign::Left, {});

    const Handle<ZARN_AuthInput> input = node->Add<ZARN_AuthInput>();
    input->Attach({.viewport = area, .text = text, .placeholder = placeholder});
    input->SetCharacterLimit(row.limit);
    input->SetMasked(row.kind == Kind::Password);
    input->keyboard = row.kind == Kind::AnyText ? KeyboardLayout::Default : KeyboardLayout::Ascii;
    if (row.kind == Kind::LoginName) {
        input->editEnded.Connect([input](const std::string& typed) {
            // Shows the player the name as it will be sent, and writes only if normalising changed
            // something.
            if (const std::string name = LoginInputs::NormLogin(typed); name != typed) {
                input->SetTextSilently(name);
            }
        });
    }
    return input;
}

// The result is a view into `text`, whose characters must outlive it.
std::u32string_view Trimmed(std::u32string_view text) {
    while (!text.empty() && Unicode::IsSpace(text.front())) {
        text.remove_prefix(1);
    }
    while (!text.empty() && Unicode::IsSpace(text.back())) {
        text.remove_suffix(1);
    }
    return text;
}

}  // namespace

// "  Thanh - Phong " becomes "thanh_phong": the ends are trimmed, and the space, hyphen and space
// between the words form one gap, which adds one "_". Only spaces are trimmed, so "-an" gives
// "_an".
std::string LoginInputs::NormLogin(std::string_view text) {
    const std::u32string letters = Unicode::Decode(WithoutAccents(Unicode::ToLower(text)));
    std::string name;
    bool inGap = false;
    for (const char32_t letter : Trimmed(letters)) {
        const bool isGap = letter == U'-' || Unicode::IsSpace(letter);
        if (!isGap) {
            Unicode::Append(name, letter);
        } else if (!inGap) {
            name += '_';
        }
        inGap = isGap;
    }
    return name;
}

bool LoginInputs::IsLoginKey(std::string_view key) {
    return RowOf(key).kind == Kind::LoginName;
}

Handle<ZARN_AuthInput> LoginInputs::Field(Handle<Node> canvas, std::string_view key,
                                          const Placement& placement) {
    // A new key gets an empty handle here, which the next lines fill. The reference stays valid
    // because a map does not move its entries.
    Handle<ZARN_AuthInput>& input = inputs_[std::string(key)];
    if (!input) {
        input = MakeInput(canvas, RowOf(key));
        // Connected once, at creation. The key is copied because the caller's view may be gone
        // when Enter is pressed.
        input->submitted.Connect(
            [this, key = std::string(key)](const std::string&) { submitted.Raise(key); });
    }
    const Handle<Node> node = input;
    node->Get<LayoutRect>()->Place(placement);
    node->SetActive(true);
    // The inputs are children of the canvas, not of the screen's root, which has been added anew
    // behind them on each rebuild and would otherwise cover them.
    node->SetAsLastSibling();
    return input;
}

Handle<ZARN_AuthInput> LoginInputs::Find(std::string_view key) const {
    const auto found = inputs_.find(key);
    return found == inputs_.end() ? nullptr : found->second;
}

std::string LoginInputs::V(std::string_view key) const {
    const Handle<ZARN_AuthInput> input = Find(key);
    if (!input) {
        return "";
    }
    // Normalised here as well, because Enter or a button may read the text before editing has
    // ended.
    return IsLoginKey(key) ? NormLogin(input->Text()) : input->Text();
}

void LoginInputs::Clear(std::initializer_list<std::string_view> keys) {
    for (const std::string_view key : keys) {
        // Keys whose input was never shown are skipped.
        if (const Handle<ZARN_AuthInput> input = Find(key)) {
            input->SetText("");
        }
    }
}

void LoginInputs::ClearAll() {
    for (const auto& [key, input] : inputs_) {
        // Only texts change; the map keeps its entries while it is walked.
        Clear({key});
    }
}

}  // namespace Orvessa::Keepwright
