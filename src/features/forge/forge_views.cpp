#include "features/forge/forge_views.hpp"

#include "core/format.hpp"
#include "features/forge/forge.hpp"
#include "features/forge/forge_icons.hpp"
#include "features/parts/full_page.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/panel_parts.hpp"

namespace Orvessa::Keepwright::ForgeViews {
namespace {

using FullPage::INK;
using enum TextAlign;

constexpr Color kWin{1, 0.84f, 0.3f, 1};
constexpr Color kLoss{1, 0.42f, 0.35f, 1};

const char* Title(const ForgeStaging& forge) {
    if (forge.tayMode) {
        return "TẨY LUYỆN TRANG BỊ";
    }
    return forge.mergeMode ? "TINH LUYỆN · GHÉP" : "TINH LUYỆN TRANG BỊ";
}

void AddModeButtons(Handle<Node> root, const ForgeStaging& forge) {
    constexpr const char* kBack = "CƯỜNG HOÁ";
    Kit::Button4(root, "Mode", forge.mergeMode ? kBack : "GHÉP / ÉP ĐÁ", 20, {24, 18, 216, 80},
                 Kit::kNormal, ZARN_Forge::ToggleMerge);
    Kit::Button4(root, "ModeTay", forge.tayMode ? kBack : "TẨY LUYỆN", 20, {226, 18, 418, 80},
                 Kit::kNormal, ZARN_Forge::ToggleTay);
}

void AddFlash(Handle<Node> root, const ZARN_Forge::Flash& flash, bool washing) {
    const char* loss = washing ? "TẨY XỊT" : "THẤT BẠI";
    HeroParts::AddBox(root, "FlashBg", {620, 420, 1300, 560}, {0, 0, 0, 0.82f});
    Kit::Txt(root, "FlashBig", flash.win ? "THÀNH CÔNG!" : loss, 64, flash.win ? kWin : kLoss,
             Center, {620, 424, 1300, 500}, Kit::kBold);
    Kit::Txt(root, "FlashMsg", flash.message, 20, INK, Center, {630, 500, 1290, 556});
}

}  // namespace

void BuildScreen(Handle<Node> canvas) {
    const ForgeStaging& forge = ZARN_Forge::staging;
    const Handle<Node> root =
        FullPage::Build(canvas, {.artName = "ForgeArt",
                                 .art = HeroArt::Picture("ZARN_BF/", "forge_bg"),
                                 .iconName = "LoIc",
                                 .icon = ForgeIcons::LoIcon(),
                                 .title = Title(forge),
                                 .close = ZARN_Forge::Close});
    AddModeButtons(root, forge);
    Kit::Txt(root, "Silver", "Bạc: " + (forge.st ? Grouped(forge.st->silver) : std::string("…")),
             22, INK, Left, {432, 34, 680, 70});
    if (!forge.st) {
        Kit::Txt(root, "Wait", "Đang mở lò…", 32, INK, Center, {0, 480, 1920, 540});
        return;
    }
    BuildBag(root);
    if (forge.tayMode) {
        BuildTay(root);
    } else if (forge.mergeMode) {
        BuildMerge(root);
    } else {
        BuildEnhance(root);
    }
    if (ZARN_Forge::flash) {
        AddFlash(root, *ZARN_Forge::flash, forge.tayMode);
    }
}

}  // namespace Orvessa::Keepwright::ForgeViews
