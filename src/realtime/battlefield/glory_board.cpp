/*
 * Receives the ranking from the packets' tail and shows it in three ways. ReadTail replaces the
 * list in glory_, which Draw reads to set heroes on long streaks alight, and RefreshHud reads to
 * write the rank line and, once the battle is over, the board. Heroes supplies the lookup from
 * entity numbers to heroes that the wording needs. Both widgets are created when first needed.
 */
#include "realtime/battlefield/glory_board.hpp"

#include <fmt/format.h>

#include "combat/view/widgets.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/events.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "services/language/i18n_runner.hpp"
#include "stage/room.hpp"
#include "ui/kit.hpp"
#include "world3d/fire/w3d_fx.hpp"

namespace Orvessa::Keepwright {

// Static, so that a scenario can ask without holding a layer; it goes through the current lab and
// gathers from the match, the events layer and this board.
std::string MpGloryBoard::BfGloryDesc() {
    const Handle<ZARN_MpLab> lab = ZARN_MpLab::I;
    if (!lab) {
        return "-";
    }
    const MpGloryBoard& board = *lab->Find<MpGloryBoard>();
    return fmt::format("mau toi da {} | co {} nguoi | loi goi {} |{}",
                       lab->Find<MpBattlefield>()->match.state.bfMaxHp, board.glory_.bfGlory.size(),
                       lab->Find<MpBattlefieldEvents>()->BfStreakCalls,
                       board.glory_.Describe(lab->link.myEnt, board.Heroes()));
}

BfGlory::Find MpGloryBoard::Heroes() const {
    // The lookup captures this layer, so it is meant for use while the layer lives; here it is
    // passed straight into the wording.
    return [this](int ent) { return lab.entities.Find(ent); };
}

bool MpGloryBoard::ReadTail(std::uint8_t tag, Packet& packet, int /*serverMs*/) {
    // A foreign tag is refused before anything is read, which leaves the packet where it was.
    if (tag != BfCodes::TAIL_GLORY) {
        return false;
    }
    // The list is replaced as a whole, so heroes missing from the new one drop off the board.
    glory_.bfGlory = ReadRoomList<BfGloryRow>(packet);
    return true;
}

/// Whoever is on a long streak burns.
void MpGloryBoard::Draw(float /*dt*/) {
    constexpr float kLife = 1.4f;
    constexpr float kWidth = 0.5f;  // metres
    constexpr int kLongStreak = 5;
    // The timer is asked last, so it is not consulted while there is no world to burn in. It is
    // due every 1.3 seconds and a flame lives 1.4, so each new flame starts just before the old
    // one ends.
    if (!ZARN_MpLab::World || !lab.scene.root || !bfGloryFireT.IsDue(Time::Unscaled())) {
        return;
    }
    for (const BfGloryRow& row : glory_.bfGlory) {
        // Entities are looked up only for streaks of 5 or more; a hero who is not found gets no
        // fire.
        const Ent* hero = row.streak >= kLongStreak ? lab.entities.Find(row.ent) : nullptr;
        if (hero != nullptr) {
            ZARN_W3DFx::Fire(lab.scene.WP(hero->vis + kUp * 0.2f), kWidth * lab.scene.U(), kLife);
        }
    }
}

void MpGloryBoard::RefreshHud() {
    // Until the first ranking arrives, and throughout a war, neither the line nor the board is
    // touched.
    if (glory_.bfGlory.empty() || Stage::room.isWar) {
        return;
    }
    ShowRank();
    ShowEnd(lab.Find<MpBattlefield>()->match.state.bfPhase == BfCodes::OVER || BfGloryForceEnd);
}

void MpGloryBoard::ShowRank() {
    if (!bfGloryHud) {
        bfGloryHud = AddLine(lab.Find<MpHud>()->safe, {.name = "bfGlory",
                                                       .anchor = Anchor::kTopLeft,
                                                       .min = {22, -372},
                                                       .max = {460, -336},
                                                       .size = 24,
                                                       .color = {1, 0.88f, 0.5f},
                                                       .align = TextAlign::Left,
                                                       .outline = 0.25f});
    }
    if (const std::string line = glory_.RankLine(lab.link.myEnt); !line.empty()) {
        Combat::Say(bfGloryHud, line);
    }
}

void MpGloryBoard::ShowEnd(bool isOver) {
    if (!isOver) {
        // Runs on every refresh before the end, mostly with no board there, so an empty handle is
        // passed in that case.
        Destroy(bfGloryEnd ? bfGloryEnd->GetNode() : Handle<Node>());
        return;
    }
    if (!bfGloryEnd) {
        bfGloryEnd = AddWidget<Image>(lab.Find<MpHud>()->safe, "bfGloryEnd",
                                      Placement{.anchorMin = Anchor::kBottom,
                                                .anchorMax = Anchor::kBottom,
                                                .offsetMin = {-320, 20},
                                                .offsetMax = {320, 340}},
                                      Color{0.05f, 0.04f, 0.03f, 0.82f});
        bfGloryEnd->catchesPointer = false;
        AddBandEdges(bfGloryEnd);
        endText_ = Kit::Text(bfGloryEnd, "t", "", 25, kWhite, TextAlign::TopLeft,
                             Placement::Inset(16, 10), Kit::kBold);
        // Without wrapping each hero keeps to one line; long names make the text shrink from 25
        // down to 16 instead.
        endText_->SetWrap(false);
        endText_->SetAutoSize(16, 25);
        endText_->GetNode()->Add<Untranslated>();  // it holds players' names
    }
    // Written anew on each refresh, so a ranking that arrives after the end still shows.
    endText_->SetText(glory_.Board(lab.link.myEnt, Heroes()));
}

}  // namespace Orvessa::Keepwright
