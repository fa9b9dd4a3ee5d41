#pragma once

#include "engine/scene/steps.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// The patcher's cover over the start screen: two lines, a bar and a question.
class PatchScreen : public Component {
public:
    /// Also logs both lines.
    void Say(const std::string& heading, const std::string& detail = "");
    /// The bar and the detail line, for so many bytes of a total.
    void Progress(std::int64_t done, std::int64_t total, const std::string& detail);
    /// Waits for a press of one button. Unattended runs press it themselves.
    Steps Ask(std::string caption);
    /// Waits for a press of one of two buttons; true for the first.
    StepsOf<bool> AskEither(std::string yes, std::string no);

private:
    void OnCreated() override;
    Handle<Node> AddButton(const char* name, const std::string& caption, float x, bool main);

    Handle<Label> title;
    Handle<Label> info;
    Handle<Image> bar;
    std::optional<bool> clicked;  ///< which button, since the last question
};

/// "5.0 MB", or "60 MB" from ten on.
std::string Mb(std::int64_t bytes);

}  // namespace Orvessa::Keepwright
