/*
 * Chooses how a sect is shown on its card and on the larger stage, taking the first source that
 * yields a picture. Both functions try a painted portrait first and end with the sprite that
 * VyPortrait draws, so a missing picture leads on to the next source. The stage can also show a
 * live 3D hero, and it returns a caption that names the source used.
 */
#include "screens/hero/sect/sect_pictures.hpp"

#include "engine/ui/raw_image.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/figure/hero_switches.hpp"
#include "heroes/preview/char_3d_preview.hpp"
#include "launch/option.hpp"
#include "screens/hero/parts/hero_art.hpp"
#include "screens/hero/parts/panel_parts.hpp"

namespace Orvessa::Keepwright::SectPictures {
namespace {

/// A sect shows a face; otherwise its emblem.
constexpr OnUnlessZero ShowsFaces{"-zarnchooseportrait"};

using namespace HeroArt;
using namespace HeroParts;

constexpr Color kClosedTint{0.55f, 0.55f, 0.55f, 1.0f};
/// The head and shoulders in a route's portrait, in texture coordinates.
constexpr Rect kFace{0.09f, 0.547f, 0.82f, 0.393f};
constexpr Edges kStage{1170, 225, 1480, 715};

// Null when there is no route or faces are switched off, which sends the callers on to their next
// source.
Ref<Sprite> PortraitOfRoute(std::string_view routeId) {
    if (routeId.empty() || !ShowsFaces()) {
        return nullptr;
    }
    return Picture("ZARN_CS_RENDER/", fmt::format("CSR_{}_PORTRAIT", routeId));
}

}  // namespace

const std::string& Preview(const ZarnSectDef& sect) {
    return sect.previewVisual.empty() ? sect.visualProfile : sect.previewVisual;
}

// The card stands for the sect's first route: id "X" looks for "CSR_X_R1_PORTRAIT". The window,
// the bust and the sprite share the centre line at `card.l + 130`.
void AddCardPicture(Handle<Node> root, const ZarnSectDef& sect, int index, const Edges& card) {
    const std::string number = std::to_string(index);
    const Color tint = sect.playable ? kWhite : kClosedTint;
    const Edges window = Edges{8, 42, 252, 216}.Moved(card.l, card.t);
    if (const Ref<Sprite> portrait = PortraitOfRoute(sect.id + "_R1")) {
        const auto art = AddWidget<RawImage>(root, "ScArt" + number, window, portrait->texture);
        art->uv = kFace;
        art->color = tint;
        art->catchesPointer = false;
        return;
    }
    AddStage(root, "ScStage" + number, window);
    const Edges bust = Edges{48, 40, 212, 216}.Moved(card.l, card.t);
    if (!AddIcon(root, "ScA" + number, SectPicture(sect.id, "BUST"), bust, tint)) {
        VyPortrait(root, "ScP" + number, Preview(sect),
                   {.centreX = card.l + 130, .feetY = card.t + 210});
    }
}

std::string_view AddStagePicture(Handle<Node> root, const ZarnSectDef& sect,
                                 std::string_view routeId) {
    AddStage(root, "PvStage", kStage);
    if (const Ref<Sprite> portrait = PortraitOfRoute(routeId)) {
        Kit::Raw(AddRect(root, "PvPortrait", kStage), "Fit", portrait, {});
        return "Chân dung nhánh (TEMP_AI_ART)";
    }
    // Set before ShowIn, since Preview(sect) does not depend on the route; without a route the
    // sect's own id is used.
    HeroModels::PreviewSectOverride = routeId.empty() ? sect.id : std::string(routeId);
    if (HeroSwitches::SECTPROD() && ZARN_Char3DPreview::Enabled()) {
        ZARN_Char3DPreview::ShowIn(root, "PvHero3D", Preview(sect), kStage);
        return "Nhân vật 3D trong trận";
    }
    if (const Ref<Sprite> figure = SectPicture(sect.id, "FULL")) {
        // Added before the figure and mostly transparent, as a backdrop to it.
        AddIcon(root, "PvSeal", Seal(sect.id), {1175, 305, 1475, 605}, kWhite.WithAlpha(0.38f));
        AddIcon(root, "PvArt", figure, {1180, 229, 1470, 711});
        return "Hình concept (TEMP_AI_ART) — nhân vật trong trận vẫn là hình tạm";
    }
    VyPortrait(root, "PvHero", Preview(sect), {.centreX = 1325, .feetY = 675, .scale = 2.4f});
    return "Hình tạm (prototype nội bộ)";
}

}  // namespace Orvessa::Keepwright::SectPictures
