#include "net/client.hpp"

#include "core/log.hpp"
#include "data/json.hpp"
#include "engine/assets/resources.hpp"
#include "engine/assets/text_asset.hpp"
#include "engine/scene/registry.hpp"
#include "launch/device.hpp"
#include "net/client_tcp.hpp"
#include "net/client_udp.hpp"
#include "net/threading.hpp"
#include "net/tidewire.hpp"
#include "net/wire/lookup_thread.hpp"

namespace Orvessa::Tidewire::Client {
namespace {

constexpr const char* kNoAddress = "0.0.0.0";

std::optional<Settings> LoadSettings() {
    try {
        if (const auto asset = Resources::Load<TextAsset>("Settings")) {
            return Keepwright::Data::FromJson<Settings>(asset->text);
        }
    } catch (const std::exception& error) {
        Log::Error("{}", error.what());
    }
    return std::nullopt;
}

}  // namespace

Client::Client() = default;
Client::~Client() = default;

Handle<Client> Client::instance() {
    return instance_ ? instance_ : Node::Create("Client")->Add<Client>();
}

std::string Client::ZarnResolve(const std::string& host) {
    try {
        return ResolveHost(host);
    } catch (const std::exception& error) {
        Log::Warning("[NET] khong phan giai duoc {}: {}", host, error.what());
        return kNoAddress;
    }
}

void Client::Initialize() {
    if (!instance_) {
        instance_ = this;
    }
    settings = LoadSettings();
    GetNode()->KeepAcrossScenes();
    for (const Handle<Threading>& pump : FindAll<Threading>()) {
        pump->DestroyNow();
    }
    GetNode()->Add<Threading>();
    loop_.RunInBackground();
}

void Client::OnDestroyed() {
    Disconnect(false);
    tcp_.reset();
    udp_.reset();
    loop_.Stop();
}

void Client::ConnectToServer() {
    if (isConnected_) {
        return;
    }
    isConnected_ = OpenConnection();
    if (!isConnected_) {
        Tidewire::OnConnectingToServerResult.Raise(false);
    }
}

bool Client::OpenConnection() {
    if (!settings) {
        return false;
    }
    const std::string host = Keepwright::ZARN_ServerAddr::Ip(settings->ip);
    const int port = Keepwright::ZARN_ServerAddr::Port(settings->port);
    const auto latest =
        std::chrono::steady_clock::now() + std::chrono::milliseconds(connectTimeout);
    std::future<std::string> address = LookUpInBackground([host] { return ZarnResolve(host); });
    tcp_ = std::make_unique<TCP>(loop_);
    const bool isOpen = tcp_->Connect({host, port});
    const bool isFound = isOpen && address.wait_until(latest) == std::future_status::ready;
    udp_ = std::make_unique<UDP>(loop_, HostAndPort{isFound ? address.get() : kNoAddress, port});
    return isOpen;
}

void Client::Disconnect(bool callEvent) {
    if (!isConnected_) {
        return;
    }
    isConnected_ = false;
    tcp_->Close();
    udp_->Close();
    if (callEvent) {
        Tidewire::OnDisconnectedFromServer.Raise();
    }
}

void Client::ConnectionResponse(int id, std::string sendToken, std::string receiveToken) {
    id_ = id;
    sendToken_ = std::move(sendToken);
    receiveToken_ = std::move(receiveToken);
    Tidewire::OnConnectingToServerResult.Raise(true);
}

}  // namespace Orvessa::Tidewire::Client
