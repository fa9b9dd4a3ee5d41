/*
 * Shows the match's supply sacks with a pool of nodes: the first nodes are matched to the sacks by
 * index each frame, and the pool grows when there are more sacks than nodes.
 */
#include "realtime/battlefield/scene/supply_sacks.hpp"

#include "realtime/battlefield/battlefield.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
#include "realtime/scene/scene_kit.hpp"

namespace Orvessa::Keepwright {

void MpBfSacks::Draw(float dt) {
    constexpr float kTurn = 50.0f;  // degrees a second
    if (!lab.scene.root) {
        return;
    }
    // They go with the room's scene, when that is built anew.
    std::erase_if(bfSackPool, [](Handle<Node> sack) { return !sack; });
    const std::vector<BfSack>& sacks = lab.Find<MpBattlefield>()->match.bfSacks;
    while (bfSackPool.size() < sacks.size()) {
        bfSackPool.push_back(NewSack());
    }
    // After five sacks have become two, the last three nodes are hidden and wait for reuse. A node
    // belongs to an index and not to a certain sack, so its place is set anew each frame.
    for (std::size_t i = 0; i < bfSackPool.size(); ++i) {
        const Handle<Node> sack = bfSackPool[i];
        sack->SetActive(i < sacks.size());
        if (i < sacks.size()) {
            sack->SetLocalPosition(lab.scene.G(PlaceOf(sacks[i])));
            sack->SetLocalRotation(Euler(0, kTurn * dt, 0) * sack->LocalRotation());
        }
    }
}

Handle<Node> MpBfSacks::NewSack() const {
    const Handle<Node> sack = Node::Create("bfSack", lab.scene.root);
    MpKit::BfLife(sack, {.asset = "W_SACKS", .height = 0.7f});
    MpKit::GlowDisc(sack,
                    {.name = "ring", .width = 1.6f, .color = {1, 0.78f, 0.3f}, .at = kUp * 0.05f});
    return sack;
}

// A sack whose carrier is not among the entities is shown at its own place.
Vec3 MpBfSacks::PlaceOf(const BfSack& sack) const {
    constexpr float kOverHead = 2.1f;
    const Ent* carrier = lab.entities.Find(sack.carrier);
    return carrier != nullptr ? carrier->vis + kUp * kOverHead : InRoom(sack.Place());
}

}  // namespace Orvessa::Keepwright
