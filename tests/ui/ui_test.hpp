// A scene with a canvas, the generated content and the translator.
#pragma once

#include <gmock/gmock.h>

#include "engine/assets/resources.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/platform/screen.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "tests/support/core/folders.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/launch/launch_options.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// It starts in Vietnamese, at 1280 x 720.
class UiTest : public Testing::PixelTest {
protected:
    UiTest() : PixelTest(1280, 720) {
        Resources::SetFolder(Testing::ContentFolder());
        Preferences::DeleteAll();
        Testing::LaunchWith({});
        ZARN_I18N::Set("vi");
        ZARN_I18NRunner::Boot();
        canvas = Kit::MakeCanvas("Canvas", 0);
    }

    /// The node at a path below the canvas; what is missing of it is made.
    Handle<Node> At(const std::string& path) const {
        if (const Handle<Node> found = canvas->Find(path)) {
            return found;
        }
        const std::size_t slash = path.rfind('/');
        return slash == std::string::npos
                   ? AddRect(canvas, path)
                   : AddRect(At(path.substr(0, slash)), path.substr(slash + 1));
    }

    static std::string SpriteOf(Handle<Node> node) {
        const Ref<Sprite>& sprite = node->Get<Image>()->sprite;
        return sprite ? sprite->Name() : "";
    }

    Handle<Node> canvas;
};

}  // namespace Orvessa::Keepwright
