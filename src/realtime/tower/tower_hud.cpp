/*
 * Draws the HUD of a tower floor and handles its four buttons. RefreshHud waits for the floor
 * layer's first state, builds the widgets once and then fills them anew on each call through
 * TttHud. PressButtonAt sends purchases to the server through TttCmd and switches sounds on the
 * spot through TttMute. The bottle counts come from the server's state, so a purchase shows once a
 * tail tells of it. Volumes that were switched here are temporary, and the destructor brings back
 * the stored ones. tttInfoT also serves as the sign that Build has run.
 */
#include "realtime/tower/tower_hud.hpp"

#include <vector>

#include "combat/view/widgets.hpp"
#include "data/economy.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/time.hpp"
#include "net/sender.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "services/audio/audio_bus.hpp"
#include "services/language/i18n.hpp"
#include "session/slice_client.hpp"
#include "session/telemetry/funnel.hpp"
#include "ui/kit.hpp"
#include "ui/toast.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {

/// Offsets are counted from a corner of the screen.
struct MpTowerHud::ButtonLook {
    std::string name;
    // Used as both the lower and the upper anchor, so the button keeps its size on every screen.
    Vec2 anchor{0.0f};
    // With min {-860, 200} and max {-760, 300} at the bottom right, the button is 100 wide and
    // high, and its right edge is 760 from the corner. At the top right, y is negative because it
    // goes down.
    Vec2 min{0.0f};
    Vec2 max{0.0f};
    // The width of the disc, apart from the rectangle that takes presses: the sound buttons have a
    // disc of 92 in a rectangle of 100.
    float size = 0.0f;
    Color disc;
    Color ring;
    float textSize = 0.0f;
};

namespace {

constexpr Color kSoundDisc{0.07f, 0.055f, 0.05f, 0.85f};
constexpr Color kSoundRing{0.93f, 0.74f, 0.32f, 0.95f};

// Every code without a case, NOT_ENDED among them, reads as time that has run out.
std::string_view EndText(int end) {
    switch (end) {
        case TowerCodes::HERO_FELL:
            return "TƯỚNG BỊ HẠ — VỀ LÀNG DƯỠNG THƯƠNG (giờ đánh thật còn nguyên)";
        case TowerCodes::HEALING:
            return "TƯỚNG ĐANG DƯỠNG THƯƠNG";
        case TowerCodes::WEAK:
            return "CHƯA ĐỦ SỨC TẦNG NÀY — VỀ LÀNG";
        default:
            return "HẾT GIỜ — VỀ LÀNG";
    }
}

std::string SoundText(std::string_view name, bool isOn) {
    return fmt::format("{}\n{}", name,
                       isOn ? "<color=#9BE37A>BẬT</color>" : "<color=#FF7A5A>TẮT</color>");
}

std::string BottleText(std::string_view name, int held) {
    return fmt::format("{}\n<size=26>{}</size>\nMUA", name, held);
}

std::string PriceText(int silver) {
    return fmt::format("{} Bạc", silver);
}

// ---- Sounds

constexpr float kInaudible = 0.001f;

// Set once a volume has been overridden. It is shared by the music and the other sounds, as one
// Reload brings back both.
bool TttMuted = false;

struct Bus {
    ZarnBus bus;
    const char* stored;  ///< the preference that has its volume
};

/// The first of them decides.
const std::vector<Bus>& BusesOf(bool music) {
    static const std::vector<Bus> kMusic = {{ZarnBus::Music, "zarn_vol_music"}};
    static const std::vector<Bus> kSounds = {{ZarnBus::Combat, "zarn_vol_combat"},
                                             {ZarnBus::Skills, "zarn_vol_skills"},
                                             {ZarnBus::UI, "zarn_vol_ui"},
                                             {ZarnBus::Voice, "zarn_vol_voice"},
                                             {ZarnBus::Ambience, "zarn_vol_ambience"},
                                             {ZarnBus::Wildlife, "zarn_vol_wildlife"}};
    // The lists are static, so the reference stays valid after the return.
    return music ? kMusic : kSounds;
}

// A volume stored as 0, or never stored, becomes 1, as switching on would otherwise change nothing
// that can be heard. A stored 0.4 stays 0.4.
float StoredVolume(const Bus& bus) {
    const float volume = Preferences::GetFloat(bus.stored, 1.0f);
    return volume > kInaudible ? volume : 1.0f;
}

bool IsOffInSettings(bool music) {
    return music ? ZARN_AudioBus::MusicMuted() : ZARN_AudioBus::SfxMuted();
}

// Needs both the setting and the present volume. For the sounds, the combat bus speaks for the
// whole group.
bool IsSoundOn(bool music) {
    return !IsOffInSettings(music) && ZARN_AudioBus::Raw(BusesOf(music).front().bus) > kInaudible;
}

/// Switches the music, or all other sounds, off and on for this run.
void TttMute(bool music, PressTime& switched) {
    // Each button has its own PressTime, so a press on one doesn't hold up the other.
    if (!switched.Switches()) {
        return;
    }
    // The settings win: the press explains itself and leaves the volumes alone.
    if (IsOffInSettings(music)) {
        return Toast("Đã tắt trong CÀI ĐẶT.");
    }
    // Read before the loop, which changes the very volume that decides. All buses then go the same
    // way, even if they differed before.
    const bool wasOn = IsSoundOn(music);
    for (const Bus& bus : BusesOf(music)) {
        ZARN_AudioBus::SetTemp(bus.bus, wasOn ? 0.0f : StoredVolume(bus));
    }
    // Set after switching on as well, since those volumes are temporary too.
    TttMuted = true;
    Toast(std::string(music ? "Nhạc nền " : "Tiếng hiệu ứng ") + (wasOn ? "ĐÃ TẮT" : "ĐÃ BẬT"));
}

/// Back to the stored volumes, when something was switched.
void RestoreSounds() {
    // The exchange clears the mark, so a second call doesn't reload again.
    if (std::exchange(TttMuted, false)) {
        ZARN_AudioBus::Reload();
    }
}

}  // namespace

MpTowerHud::~MpTowerHud() {
    // The overrides must not outlast the floor.
    RestoreSounds();
}

MpTowerHud::Button MpTowerHud::AddButton(Handle<Node> safe, const ButtonLook& look) {
    using namespace Combat;
    const Handle<LayoutRect> rect = AddRect(safe, look.name,
                                            {.anchorMin = look.anchor,
                                             .anchorMax = look.anchor,
                                             .offsetMin = look.min,
                                             .offsetMax = look.max});
    Img(rect, "bg", {.sprite = Disc(), .size = Vec2(look.size), .color = look.disc});
    Img(rect, "ring", {.sprite = Ring(), .size = Vec2(look.size), .color = look.ring});
    // The price sits just under the disc: for a size of 100 it is at -100 / 2 - 10 = -60. Sound
    // buttons get the label as well, but it is never filled.
    return {.rect = rect,
            .label = Tx(rect, "t", {.box = Vec2(look.size), .size = look.textSize}),
            .price = Tx(rect, "price",
                        {.at = {0, -look.size / 2 - 10}, .box = {look.size, 20}, .size = 17})};
}

// Must run once, as another run would add the buttons a second time. It also changes the text
// sizes of two labels that belong to the room's HUD.
void MpTowerHud::Build() {
    const Handle<LayoutRect> safe = lab.Find<MpHud>()->safe;
    const MpHud& hud = *lab.Find<MpHud>();
    hud.scoreT->SetAutoSize(34, 46);
    hud.objT->SetAutoSize(16, 27);  // some tasks are long
    tttPotBuy = AddButton(safe, {"tttPot",
                                 Anchor::kBottomRight,
                                 {-860, 200},
                                 {-760, 300},
                                 100,
                                 {0.35f, 0.06f, 0.05f, 0.9f},
                                 {1.0f, 0.45f, 0.4f},
                                 17});
    tttManaBuy = AddButton(safe, {"tttMana",
                                  Anchor::kBottomRight,
                                  {-860, 320},
                                  {-760, 420},
                                  100,
                                  {0.06f, 0.12f, 0.38f, 0.9f},
                                  {0.45f, 0.65f, 1.0f},
                                  17});
    tttMusicBtn = AddButton(
        safe,
        {"tttMusic", Anchor::kTopRight, {-140, -240}, {-40, -140}, 92, kSoundDisc, kSoundRing, 16});
    tttSfxBtn = AddButton(
        safe,
        {"tttSfx", Anchor::kTopRight, {-140, -350}, {-40, -250}, 92, kSoundDisc, kSoundRing, 16});
    tttInfoT = Kit::Text(safe, "tttInfo", "", 22, {1.0f, 0.93f, 0.8f}, TextAlign::TopLeft,
                         {.anchorMin = Anchor::kTopLeft,
                          .anchorMax = Anchor::kTopLeft,
                          .offsetMin = {24, -200},
                          .offsetMax = {700, -100}});
    tttInfoT->SetOutline(0.2f, kBlack.WithAlpha(220.0f / 255));
}

MpButton MpTowerHud::PressButtonAt(Vec2 point) {
    using Combat::InRect;
    // Before Build there are no rectangles to test.
    if (!tttInfoT) {
        return {};
    }
    if (InRect(tttPotBuy.rect, point)) {
        TttCmd(TowerCodes::CMD_BUY_POTION);
    } else if (InRect(tttManaBuy.rect, point)) {
        TttCmd(TowerCodes::CMD_BUY_MANA);
    } else if (InRect(tttMusicBtn.rect, point)) {
        TttMute(/*music=*/true, musicSwitched_);
    } else if (InRect(tttSfxBtn.rect, point)) {
        TttMute(/*music=*/false, sfxSwitched_);
    } else {
        return {};
    }
    // The press counts as taken even when nothing was bought or switched, so that it doesn't pass
    // for a press beside the buttons.
    return {.kind = MpButton::Other};
}

// Needs a state in the floor layer. Presses get here only after Build, which itself waits for that
// state.
void MpTowerHud::TttCmd(TowerCodes::Command command) const {
    const MpTowerFloor& floor = *lab.Find<MpTowerFloor>();
    if (floor.ttt->tttPhase == TowerCodes::ENDED) {  // the apothecary sells no more
        return Toast(EndText(floor.tttEnd));
    }
    // Whoever sees nothing happen presses again, and would pay for each bottle later.
    if (!lab.link.TellsOfSilence() &&
        lab.link.Say(RequestsID::ROOM_CMD, static_cast<int>(command), 1)) {
        // Logged only when the link took the command.
        lab.log.L(fmt::format("TTT_CMD,{},{}", F(lab.SrvNow()), static_cast<int>(command)));
    }
}

// Does nothing in rooms without a tower state.
void MpTowerHud::RefreshHud() {
    if (const auto& ttt = lab.Find<MpTowerFloor>()->ttt) {
        if (!tttInfoT) {
            Build();
        }
        TttHud(*ttt);
    }
}

// Writes into the room HUD's own labels for score, task and time, besides the widgets of this
// layer.
void MpTowerHud::TttHud(const TowerState& state) {
    using Combat::Say;
    const MpHud& hud = *lab.Find<MpHud>();
    Say(tttMusicBtn.label, SoundText("NHẠC", IsSoundOn(/*music=*/true)));
    Say(tttSfxBtn.label, SoundText("TIẾNG", IsSoundOn(/*music=*/false)));
    Say(tttPotBuy.label, BottleText("MÁU", state.tttPot));
    Say(tttManaBuy.label, BottleText("NỘI LỰC", state.tttMana));
    Say(tttPotBuy.price, PriceText(Data::GetTowerPotionCost(state.tttFloor)));
    Say(tttManaBuy.price, PriceText(Data::GetTowerManaCost(state.tttFloor)));
    Say(hud.scoreT, fmt::format("THÔNG THIÊN THÁP · TẦNG {}", state.tttFloor));
    if (lab.link.joined) {  // or the line tells of the link
        Say(hud.objT, Objective(state));
    }
    if (state.tttPhase == TowerCodes::ENDED) {
        hud.deadT->SetText("");  // nobody waits to stand up any more
    }
    Say(hud.timerT, TimeText(state));
    Say(tttInfoT, fmt::format("Hạ <color=#FFD660>{}</color> quái · Bạc <color=#E6EAF2>+{}</color>",
                              state.tttKills, WrittenNumber(state.tttSilver)));
}

// With 30 free and 600 paid seconds it shows the 30, and turns to the 600 when the free time
// reaches 0.
std::string MpTowerHud::TimeText(const TowerState& state) {
    return state.tttFree > 0 ? "Miễn phí còn " + Tools::MinutesAndSeconds(state.tttFree)
                             : "Lệnh Bài còn " + Tools::MinutesAndSeconds(state.tttPaid);
}

// The first that applies wins: the wait for revival, the phase, the newcomer's task, and then the
// general advice.
std::string MpTowerHud::Objective(const TowerState& state) {
    const MpTowerFloor& floor = *lab.Find<MpTowerFloor>();
    // A tttReviveUntil of 0 gives a negative wait and is passed over. Rounding up shows 2.3
    // seconds as 3, so the count doesn't read 0 while the hero is still down.
    if (const float waits = floor.tttReviveUntil - Time::Unscaled(); waits > 0.0f) {
        return fmt::format("<color=#FF7A5A>TƯỚNG BỊ HẠ — HỒI SINH SAU {} GIÂY</color>",
                           CeilToInt(waits));
    }
    switch (state.tttPhase) {
        case TowerCodes::PREPARING:
            return "CHUẨN BỊ…";
        case TowerCodes::COUNTDOWN:
            return fmt::format("<color=#FF7A5A>HẾT GIỜ — {} GIÂY</color>", state.tttLeft);
        case TowerCodes::ENDED:
            return std::string(EndText(floor.tttEnd));
        default:
            break;
    }
    const std::string task = NewbieGoal(state);
    return task.empty() ? "HẠ QUÁI · NHẶT BẠC · LẠI GẦN DƯỢC SƯ ĐỂ MUA THUỐC" : task;
}

// Applies to floor 1 until the player's state says that the task is done. Besides making the text,
// it reports the success, so calling it has an effect.
std::string MpTowerHud::NewbieGoal(const TowerState& state) {
    const auto& player = ZARN_SliceClient::state;
    if (!player || state.tttFloor != 1 || player->newbieTttDone) {
        return "";
    }
    // With 3 kills of 10 it reads "3/10". Once the success was reported, a lower count doesn't
    // bring the task back.
    if (state.tttKills < player->newbieTttKills && !newbieEvSent) {
        return fmt::format("THỬ VÕ CÔNG: <color=#FFD660>{}/{}</color> QUÁI TRONG LƯỢT NÀY",
                           state.tttKills, player->newbieTttKills);
    }
    // The exchange lets the report out once for each HUD, though this runs at every refresh.
    if (!std::exchange(newbieEvSent, true)) {
        ZARN_Funnel::Ev("newbie_done");
    }
    return "<color=#9BE37A>THỬ VÕ CÔNG: ĐÃ XONG — VỀ LÀNG MỞ RƯƠNG QUÀ</color>";
}

}  // namespace Orvessa::Keepwright
