/*
 * Takes a newcomer through the choice of a sect: previewing, joining, and looking at the result
 * after a restart. The tour clicks through the sects and takes a key of each preview, so the
 * number of different keys shows whether the previews really change. Joining cannot be repeated,
 * so the tour comes before it, and the phase that only takes stills of the previews stops on a
 * device that has already joined. Sect lists are copied before loops that wait, since the game's
 * state may be replaced meanwhile.
 */
#include <set>

#include "autopilot/scenarios/looks/gear_screen.hpp"
#include "autopilot/scenarios/looks/phases.hpp"
#include "autopilot/steps/hero_panels.hpp"
#include "autopilot/steps/login.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/image.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/preview/char_3d_preview.hpp"
#include "launch/option.hpp"
#include "screens/hero/hero_words.hpp"
#include "screens/hero/sect/choose_screen.hpp"
#include "screens/hero/slice_ui.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Tells the pictures of one run from those of another.
constexpr TextOption Tag{"-zarntag", "ro"};
/// Looks at every sect before it joins one.
constexpr OnWhenGiven ToursSects{"-zarnswitch"};
/// The sect to join; without one, none is joined.
constexpr TextOption JoinedSect{"-zarnsect"};

ChooseScreen& Choice() {
    return ZARN_SliceUI::I->Panel<ChooseScreen>();
}

/// Tells the picture of the previewed sect from the others.
std::string PreviewSpriteKey() {
    // The first of these images that has a sprite decides. Id and size of its texture make the
    // key, so two sects that share one picture get the same key.
    for (const Handle<Image> image : FindAll<Image>()) {
        const std::string& name = image->GetNode()->Name();
        if ((name == "PvHero" || name == "PvArt") && image->sprite) {
            const Ref<Texture>& picture = image->sprite->texture;
            return fmt::format("{}/{}x{}", picture->Id(), picture->Width(), picture->Height());
        }
    }
    // The figure in 3D has one picture for all sects, so its model has to tell them apart.
    const PreviewRoom* room = ZARN_Char3DPreview::Current();
    return room != nullptr ? room->source.SRC : "(khong co)";
}

// A sect may have fewer routes than the log has columns: with one route, index 0 gives its name
// and index 1 gives "-".
std::string RouteStr(const ZarnSectDef& sect, int index) {
    if (index >= Count(sect.routes)) {
        return "-";
    }
    return sect.routes[index].name + (sect.routes[index].playable ? " PLAYABLE" : " DATA");
}

/// The choice of a sect, as somebody sees it who looks at one after the other.
class SectTour {
public:
    // Keeps its own copy of the sects, which has to outlast every wait of the tour.
    explicit SectTour(Autopilot& run) : run_(run), sects_(Autopilot::S()->sects) {}

    Steps Play() {
        co_await run_.Shot("choose_00_mo_man");
        for (const ZarnSectDef& sect : sects_) {
            const std::string key = co_await LookAt(sect);
            keys_.push_back(key);
            co_await run_.Shot(fmt::format("choose_{:02}_{}", visits_, sect.id));
        }
        co_await ReturnToFirst();
        // Equal keys fall together in the set: 12 sects of which two share a picture log 11 / 12.
        const std::set<std::string> different(keys_.begin(), keys_.end());
        run_.L("SO HINH XEM TRUOC KHAC NHAU: {} / {}", different.size(), keys_.size());
    }

private:
    /// Gives the picture's key.
    StepsOf<std::string> LookAt(ZarnSectDef sect) {
        // Raised before the log line and the still, so the first sect is number 01 and follows the
        // opening picture 00.
        ++visits_;
        run_.Click(Choice().sectButtons[sect.id], "THE " + sect.id);
        // Gives the preview time to change; a key read at once could still be that of the sect
        // before.
        co_await Seconds(1.4f);
        const std::string key = PreviewSpriteKey();
        const Handle<Button> join = Choice().btnJoin;
        // A missing join button is logged as locked, just like one that cannot be pressed.
        run_.L(
            "XEM TRUOC {:02} {} {} | hinh {} | sprite {} | gioi tinh {} (mau {}) | he {} | R1 {} | "
            "R2 {} | nut {}",
            visits_, sect.id, sect.displayName, sect.previewVisual, key,
            HeroWords::GenderRule(sect), sect.defaultGender, HeroWords::ElemName(sect.element),
            RouteStr(sect, 0), RouteStr(sect, 1), join && join->interactable ? "GIA NHAP" : "khoa");
        co_return key;
    }

    // Shows that the preview also changes on the way back: the new key should equal the first and
    // differ from the last. It is not added to `keys_`, so the count of different pictures still
    // covers one visit to each sect. Needs at least one sect.
    Steps ReturnToFirst() {
        const ZarnSectDef& first = sects_.front();
        const std::string key = co_await LookAt(first);
        run_.L("QUAY LAI {}: sprite {} | lan dau {} | khac tex phai truoc ({}): {}", first.id, key,
               keys_.front(), sects_.back().id, Format::Bool(key != keys_.back()));
        co_await run_.Shot("choose_13_back_" + first.id);
    }

    Autopilot& run_;
    const std::vector<ZarnSectDef> sects_;
    std::vector<std::string> keys_;  ///< of the pictures, in the order of the sects
    int visits_ = 0;
};

}  // namespace

Steps VrNew(Autopilot& run) {
    co_await run.Require([] { return IsPanelOpen("choose"); }, 10, "man chon mon phai hien ra");
    co_await Seconds(1.5f);
    run.L("XEM TRUOC {}", PreviewInfo());
    co_await run.Shot("vr_choose_screen");
    co_await JoinForGood(run, "SECT_01", "server luu sectId");
    // Fetched only after joining, so that the log shows the state with the new sect in it.
    const auto state = Autopilot::S();
    run.L("SAU KHI CHON: phai {} {} | hinh {} | {}", state->sectId, state->sectName,
          state->heroVisual, Look());
}

Steps RoChoose(Autopilot& run) {
    co_await run.Require([] { return IsPanelOpen(ChooseScreen::kName); }, 15, "man chon mon phai");
    co_await Seconds(2);
    run.L("SO PHAI TREN UI: {} | the bam duoc: {}", Autopilot::S()->sects.size(),
          Choice().sectButtons.size());
    // The tour reads the first and last entries, so an empty list has to end the run here.
    if (Autopilot::S()->sects.empty()) {
        run.Abort("KHONG CO phai nao");
    }
    if (ToursSects()) {
        // A named object, because `Play` suspends and uses its members until it is done.
        SectTour tour(run);
        co_await tour.Play();
    }
    if (const std::string sect = JoinedSect(); !sect.empty()) {
        co_await JoinForGood(run, sect, "server luu phai");
        const auto state = Autopilot::S();
        run.L("SAU KHI CHON: phai {} {} | hinh {} | vu khi {} | he {} | {}", state->sectId,
              state->sectName, state->heroVisual, state->weaponType, state->heroElementName,
              Look());
    }
}

// Logs the same fields as `VrNew` does after joining, so that the two lines can be held side by
// side. Nothing is compared here.
Steps RoVerify(Autopilot& run) {
    const auto state = Autopilot::S();
    run.L("SAU KHOI DONG LAI: phai {} {} | hinh {} | {}", state->sectId, state->sectName,
          state->heroVisual, Look());
    co_await OpenGearPanel(run);
    co_await Seconds(1.2f);
    co_await run.Shot("verify_" + Tag());
}

Steps SectSelect3D(Autopilot& run) {
    constexpr int kStills = 3;
    // The state alone is not enough: the loop below needs a filled list, so both are awaited.
    co_await run.Require([] { return Autopilot::S() && !Autopilot::S()->sects.empty(); }, 40,
                         "state + danh sach phai");
    const std::vector<ZarnSectDef> sects = Autopilot::S()->sects;
    if (Autopilot::S()->sectChosen) {
        run.Abort("LOI: thiet bi da gia nhap phai — can thiet bi moi");
    }
    ZARN_SliceUI::I->OpenChoose();
    co_await Seconds(1.5f);
    for (const ZarnSectDef& sect : sects) {
        // Asks the screen directly instead of clicking, so this phase tests the figures and not
        // the buttons.
        ZARN_SliceUI::I->Panel<ChooseScreen>().PreviewSect(sect.id);
        co_await Seconds(1.6f);
        run.L("SEL3D {} sectCode={} preview={}", sect.id, HeroModels::SectCode(), PreviewInfo());
        // Several stills a short while apart show the figure at different moments of its motion.
        for (int still = 0; still < kStills; ++still) {
            co_await run.Shot(fmt::format("sel_{}_{}", sect.id, still));
            co_await Seconds(0.35f);
        }
    }
}

}  // namespace Orvessa::Keepwright
