// The text inputs of the account panel.
#pragma once

#include <initializer_list>
#include <map>
#include <string>
#include <string_view>

#include "engine/ui/input_field.hpp"
#include "ui/edges.hpp"
#include "ui/palette.hpp"

namespace Orvessa::Keepwright {

namespace LoginColors {
inline constexpr Color INK = kPageInk;                  ///< typed text and body text
inline constexpr Color DIM{0.72f, 0.66f, 0.57f, 1.0f};  ///< labels and placeholders
inline constexpr Color OK{0.55f, 0.92f, 0.5f, 1.0f};
inline constexpr Color NO{1.0f, 0.5f, 0.45f, 1.0f};
}  // namespace LoginColors

/// What the panel's texts are typed into.
using ZARN_AuthInput = InputField;

/// Each input is made when a screen first asks for its key, and outlives the screens, so that what
/// was typed stays.
class LoginInputs {
public:
    /// The start of the names of the inputs' nodes.
    static constexpr std::string_view kKept = "~Keep";

    /// Lower case, without accents, and with one "_" for each run of spaces and hyphens.
    static std::string NormLogin(std::string_view text);
    static bool IsLoginKey(std::string_view key);

    /// Shows the input there, in front of the canvas's other children.
    Handle<ZARN_AuthInput> Field(Handle<Node> canvas, std::string_view key,
                                 const Placement& placement);
    /// Empty when no screen has shown it yet.
    Handle<ZARN_AuthInput> Find(std::string_view key) const;
    /// The text of that input, as it is sent.
    std::string V(std::string_view key) const;

    /// Enter was pressed in the input of that key.
    Signal<const std::string&> submitted;

    void Clear(std::initializer_list<std::string_view> keys);
    void ClearAll();

private:
    std::map<std::string, Handle<ZARN_AuthInput>, std::less<>> inputs_;
};

}  // namespace Orvessa::Keepwright
