/*
 * Hands the simulation's attack requests to one of three players: the phrases of the combo, the mx
 * layer or the plain chain. The constructor picks the path once, so the rig's graph must be in
 * place before it. Tick first takes a new request and then runs the player of that path, which
 * lets a request act within the same frame.
 */
#include "heroes/attack/attack_requests.hpp"

#include "heroes/attack/combo/combo_lead.hpp"
#include "heroes/attack/combo/combo_phrases.hpp"
#include "heroes/attack/modular/mx_attack.hpp"
#include "heroes/attack/sect/attack_chain.hpp"
#include "heroes/attack/sect/sect_stop_first.hpp"
#include "heroes/attack/skill/skill_release.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "heroes/figure/hero_switches.hpp"

namespace Orvessa::Keepwright {

AttackRequests::AttackRequests(HeroRig& rig) : rig_(rig), path_(PathOf(rig)) {}

// The mx switch outranks the combo. The combo needs two segments, as its phrases B and N1 are the
// segments 0 and 1; a core of one segment falls back to the chain.
AttackRequests::Path AttackRequests::PathOf(const HeroRig& rig) {
    if (!rig.graph.core) {
        return Path::Chain;
    }
    if (HeroSwitches::MX_DOWN()) {
        return Path::Mx;
    }
    return ComboOptions::CHAIN() && rig.graph.core->coreSegs.size() >= 2 ? Path::Combo
                                                                         : Path::Chain;
}

void AttackRequests::Tick(float dt) {
    // The count is compared and not the name, so that two equal requests in a row are both seen.
    if (rig_.driver && rig_.driver->RequestCount != lastOnce_) {
        lastOnce_ = rig_.driver->RequestCount;
        Take(rig_.driver->LastRequest);
    }
    HeroLayers& layers = rig_.layers;
    if (path_ == Path::Combo) {
        layers.comboLead->Tick(dt);
    } else if (path_ == Path::Mx) {
        layers.mx->MxTick(dt);
    } else if (rig_.IsSect()) {
        layers.stopFirst->Tick(dt);
        layers.skills->SectReleaseTick();
    }
}

void AttackRequests::Take(std::string_view request) {
    const bool isBlow = request == "at01" || request == "at02";
    // The core sequence is a blow of the sabre, and shows no spell.
    const bool isAttack = isBlow || (request == "mg01" && path_ == Path::Chain);
    // A request refused here is not kept, as its count is already noted.
    if (!isAttack || rig_.action.PlaysFixedSkill() || rig_.action.Sk24Active()) {
        return;
    }
    HeroLayers& layers = rig_.layers;
    if (path_ == Path::Combo) {
        layers.comboLead->Request();
    } else if (path_ == Path::Mx) {
        layers.mx->MxRequest();
    } else if (rig_.IsSect()) {
        layers.stopFirst->Request();
    } else {
        layers.chain->StartNext();
    }
}

// Goes past the lead, so it neither waits for a stop nor uses up a prediction.
void AttackRequests::LabRequest() {
    if (path_ == Path::Combo) {
        rig_.layers.combo->ComboRequest();
    } else {
        rig_.action.Start();
    }
}

bool AttackRequests::LabBusy() const {
    return rig_.layers.combo->ComboActive() || rig_.action.Plays();
}

}  // namespace Orvessa::Keepwright
