// Tests of the hero screens.
#pragma once

#include "screens/hero/slice_ui.hpp"
#include "server/hero/hero.hpp"
#include "tests/support/screens/town_panels_test.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Testing {

/// A town with the hero screens over it.
class HeroScreensTest : public TownPanelsTest {
protected:
    using Held = Keepwright::ZARN_SliceClient;

    void BuildPanels(Handle<Node>) override {}
    /// These tests meet the sect choice as a player does.
    void EnterTown() override {}

    static Keepwright::ZARN_SliceUI& Host() { return *Keepwright::ZARN_SliceUI::I; }
    static const Keepwright::ZarnState& State() { return *Held::state; }
    static std::string Announced() { return Keepwright::ToastLine::instance->toastText->Text(); }

    /// Signs in, to the seeded account when there are seeds, and waits for the first state.
    void Enter(std::vector<std::string> seeds = {}, std::vector<std::string> options = {}) {
        SignIn({.seeds = seeds,
                .options = std::move(options),
                .login = seeds.empty() ? "" : "hero_99"});
        Await([] { return Held::state != nullptr; });
        RunFrames();
    }

    /// Does something that the server answers with a state, and waits for that.
    static void Ask(const std::function<void()>& action) {
        const int version = Held::stateVersion;
        action();
        Await([=] { return Held::stateVersion > version; });
        RunFrames();
    }
    static void PressAndAwait(std::string_view path) {
        Ask([=] { Press(path); });
    }
    static void OpenPanel(std::string_view name) {
        Ask([=] { Host().Open(name); });
    }
    static bool CanPress(std::string_view path) {
        return Showing(path)->Get<Button>()->interactable;
    }

    /// Hands the client a changed copy of its state, as if the server had sent it.
    static void Pretend(const std::function<void(Keepwright::ZarnState&)>& change) {
        Keepwright::ZarnState state = State();
        state.message.clear();
        change(state);
        Receive(Keepwright::RequestsID::STATE, state);
        RunFrames();
    }

    /// Changes the hero on the server, and fetches the state.
    void EditHero(const std::function<void(Keepwright::Server::Hero&)>& change) {
        const std::int64_t account = Keepwright::Player::instanse->data.id;
        server->Do([&](auto& realm) { Keepwright::Server::EditHero(realm, account, change); });
        Ask(Held::RequestState);
    }
};

}  // namespace Orvessa::Testing
