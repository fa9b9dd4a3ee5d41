/*
 * Loads particle assets by name and spawns each play as a node of its own. The named `Play` goes
 * through `Load` and then the asset overload, which makes the node, sets its sorting order and
 * enters its player in `Live`. `StopAll`, `Instances` and `Playing` work from that list, so a
 * player made elsewhere is unknown to them.
 */
#include "skills/particles/efk_lab.hpp"

#include <map>
#include <numeric>

#include "core/log.hpp"
#include "services/resources/res.hpp"
#include "sprites/beauty_raw.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kSkills = "NC/";

// "NC/SL_IMPACT" gives "ZARN_EFK/NC/SL_IMPACT/SL_IMPACT". "GOLD_SEAL" takes its folder from the
// part before the first underscore: "ZARN_EFK/GOLD/ZARN_PYRELIGHT_HALO_TEST_01_GOLD_SEAL".
std::string PathOf(std::string_view name) {
    if (name.starts_with(kSkills)) {
        return fmt::format("ZARN_EFK/{}/{}", name, name.substr(kSkills.size()));
    }
    return fmt::format("ZARN_EFK/{}/ZARN_PYRELIGHT_HALO_TEST_01_{}", name.substr(0, name.find('_')),
                       name);
}

void Complain(std::string_view name) {
    if (name.starts_with(kSkills)) {
        Log::Warning("[ZARN_EFKNC] KHONG TIM THAY {}", name.substr(kSkills.size()));
    } else {
        Log::Warning("[ZARN_EFK] thieu asset {}", name);
    }
}

}  // namespace

Ref<ParticleAsset> ZARN_EfkLab::Load(const std::string& name) {
    static std::map<std::string, Ref<ParticleAsset>> cache;
    // The entry is made before loading, so a failed load stays in the cache as null and is neither
    // tried nor logged again.
    const auto [entry, isNew] = cache.try_emplace(name);
    if (isNew) {
        entry->second = ZARN_Res::Load<ParticleAsset>(PathOf(name));
        if (!entry->second) {
            Complain(name);
        }
    }
    return entry->second;
}

Handle<ParticlePlayer> ZARN_EfkLab::Play(const std::string& name, const Placing& placing) {
    const Handle<ParticlePlayer> playing = Play(Load(name), placing);
    Plays += playing ? 1 : 0;
    return playing;
}

Handle<ParticlePlayer> ZARN_EfkLab::Play(const Ref<ParticleAsset>& effect, const Placing& placing) {
    if (!effect || ZARN_BeautyRaw::On()) {
        return {};
    }
    const Handle<Node> node = Node::Create("~" + effect->Name());
    node->SetLocalPose(placing.at, placing.rotation, placing.scale);
    node->SetLayer(placing.layer);
    const Handle<ParticlePlayer> playing = node->Add<ParticlePlayer>(effect);
    playing->SetSortingOrder(placing.order);
    // Handles turn empty when their players go. Without this sweep the list would grow with each
    // play.
    std::erase_if(Live, [](const Handle<ParticlePlayer>& ended) { return !ended; });
    Live.push_back(playing);
    return playing;
}

void ZARN_EfkLab::StopAll() {
    // The list is taken out of `Live` first, so the loop walks a copy of its own while nodes are
    // destroyed.
    for (const Handle<ParticlePlayer>& playing : std::exchange(Live, {})) {
        if (playing) {
            playing->GetNode()->Destroy();
        }
    }
}

int ZARN_EfkLab::Instances() {
    return std::accumulate(Live.begin(), Live.end(), 0, [](int sum, const auto& playing) {
        return sum + (playing ? playing->ParticleCount() : 0);
    });
}

int ZARN_EfkLab::Playing() {
    return static_cast<int>(std::ranges::count_if(Live, [](const auto& p) { return bool(p); }));
}

}  // namespace Orvessa::Keepwright
