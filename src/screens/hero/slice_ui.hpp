// The host of the hero screens. See docs/heroes/screens.md.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "screens/hero/announcer.hpp"
#include "session/slice_client.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// One full-screen panel of the hero screens. The host makes one of each registered class, and
/// keeps it until another account signs in. A panel changes nothing by itself: its buttons send
/// requests, and the next state has it built again.
///
///     class GearScreen : public HeroPanel {
///     public:
///         static constexpr const char* kName = "gear";
///         void Build() override;  // begins with ZARN_SliceUI::I->NewPanel("TRANG BỊ")
///     };
///     ZARN_SliceUI::Register<GearScreen>();  // in install.cpp
class HeroPanel {
public:
    virtual ~HeroPanel() = default;

    /// Draws the panel from scratch, from the state at hand. There may be none yet.
    virtual void Build() = 0;

    /// Just before the first build of each opening: asks for what the panel shows.
    virtual void OnOpening() { ZARN_SliceClient::RequestState(); }
    /// The player leaves it, for the town or for another panel.
    virtual void OnClosing() {}
    /// Whether every state answer builds it again.
    virtual bool FollowsState() const { return true; }
};

/// Shows one `HeroPanel` at a time, builds it again after each state, and asks for the first
/// state. It outlives scenes.
class ZARN_SliceUI : public Component {
public:
    static inline Handle<ZARN_SliceUI> I;

    static void Boot();

    // ---- The panels

    /// For an `Install`. `T` is a `HeroPanel` with a `kName`.
    template <class T>
    static void Register() {
        makers_[T::kName] = [] { return std::unique_ptr<HeroPanel>(std::make_unique<T>()); };
    }
    /// The one object of a registered class, open or not.
    template <class T>
    T& Panel() const {
        return dynamic_cast<T&>(*panels_.at(T::kName));
    }

    /// Replaces the open panel. Nothing happens for a name that is not registered, nor in a fight:
    /// an answer may open one long after the player asked.
    void Open(std::string_view name);
    void OpenChoose() { Open("choose"); }
    void OpenSect() { Open("sect"); }
    void OpenGear() { Open("gear"); }
    void OpenTangKinh() { Open("tangkinh"); }
    void OpenArmy() { Open("army"); }
    void OpenPve() { Open("pve"); }
    void OpenDaily() { Open("daily"); }

    /// Empty when none is open.
    const std::string& OpenPanelName() const { return openPanel; }
    /// Builds that panel again, if it is the open one: at once, or after the present press.
    void Rebuild(std::string_view name);

    /// Throws the last build away, and gives the root of a new one under a title bar.
    Handle<Node> NewPanel(std::string_view title, float titleL = 0,
                          float titleR = kReferenceSize.x);
    void ClosePanel(bool restoreHome);

    /// A canvas that lives as long as the host.
    Handle<Node> AddCanvas(std::string name, int order);

    // ---- What is on show

    /// The home screen shows a town that has been synced.
    static bool AtHome();
    /// One of the town's own modal screens is open.
    static bool TemplateModal();
    /// "-zarndebug": the screens print ids beside names.
    static bool DebugIds();

    Handle<Node> panelCanvas;
    Handle<Button> btnClose;
    /// The open panel has shown the army pick above itself; closing hides it.
    bool pveArmyPick = false;

private:
    using Maker = std::unique_ptr<HeroPanel> (*)();

    void OnCreated() override;
    void Update() override;

    void Show(std::string_view name);
    void LeavePanel();
    void OnState();
    void FollowState();
    bool FollowSectChoice(const ZarnState& state);
    void MakePanels();

    static inline std::map<std::string, Maker, std::less<>> makers_;

    std::map<std::string, std::unique_ptr<HeroPanel>, std::less<>> panels_;
    std::string openPanel;
    bool isStale_ = false;   ///< the open panel is to be built again after the present press
    bool requested = false;  ///< this session's first state has been asked for
    bool isLocked_ = false;  ///< the open panel shows orders that wait
    Announcer announcer_;
};

}  // namespace Orvessa::Keepwright
