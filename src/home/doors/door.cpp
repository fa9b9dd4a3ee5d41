/*
 * Turns tab-separated text about doors and materials into shared, unchangeable records, and runs
 * the state of a single door together with the people who use it. A door takes its opening and
 * holding times from its own record. Move leads it through opening, open, closing and closed, and
 * treats anyone queued or inside as a reason to stay open. It leaves a closed door closed, though:
 * Push has to start it. Walkers go from Join to StepIn to StepOut, and Forget takes them out at
 * any point.
 */
#include "home/doors/door.hpp"

#include <algorithm>

#include "core/log.hpp"
#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "core/ordered_map.hpp"
#include "core/parse.hpp"
#include "core/strings.hpp"
#include "engine/assets/text_asset.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

struct Column {
    enum : int { Kind, Key, Type, Material, Affordances, Passability, FirstParameter };
};
constexpr int kNeeded = Column::Affordances;

void ReadParameter(Def& def, const std::string& column) {
    const std::size_t split = column.find('=');
    // Splits at the first equals sign, so "a=b=c" gives a the value "b=c". A column without a name
    // or without the sign is ignored, and a repeated name keeps its last value.
    if (split != std::string::npos && split > 0) {
        def.p[column.substr(0, split)] = column.substr(split + 1);
    }
}

DefPtr ReadLine(std::string_view line) {
    const std::vector<std::string> columns = Strings::Split(line, '\t');
    if (line.starts_with('#') || Count(columns) < kNeeded) {
        return nullptr;
    }
    Def def{.kind = columns[Column::Kind],
            .key = columns[Column::Key],
            .type = columns[Column::Type],
            .material = columns[Column::Material]};
    if (Count(columns) > Column::Affordances) {
        for (const std::string& item : Strings::Split(columns[Column::Affordances], ',')) {
            def.afford.insert(std::string(Strings::Trim(item)));
        }
    }
    // A line that ends before this column keeps the "FREE" that Def starts with.
    if (Count(columns) > Column::Passability) {
        def.nav = columns[Column::Passability];
    }
    for (int column = Column::FirstParameter; column < Count(columns); ++column) {
        ReadParameter(def, columns[column]);
    }
    return std::make_shared<const Def>(std::move(def));
}

}  // namespace

float Def::F(const std::string& name, float fallback) const {
    const auto found = p.find(name);
    return found == p.end() ? fallback : Parse::Float(found->second).value_or(fallback);
}

std::string Def::S(const std::string& name, const std::string& fallback) const {
    return ValueOr(p, name, fallback);
}

const Definitions& Definitions::World() {
    // Built on the first call and kept for the whole run. If the resource is missing then, the
    // empty set stays and loading is not tried again.
    static const Definitions world = [] {
        const Ref<TextAsset> file = ZARN_Res::Load<TextAsset>("ZARN_WORLD_SEMANTICS");
        Definitions definitions(file ? file->text : "");
        if (file) {
            definitions.LogKinds();
        }
        return definitions;
    }();
    return world;
}

Definitions::Definitions(std::string_view text) {
    for (const std::string& line : Strings::Split(text, '\n')) {
        // Takes the carriage return off lines with Windows endings, which would otherwise stick to
        // the last column.
        const DefPtr def = ReadLine(Strings::Trim(line, "\r"));
        if (!def) {
            continue;
        }
        // A later line replaces the whole record, parameters included; nothing is merged. The kept
        // place matters to MaterialOf, where order decides.
        const auto known =
            std::ranges::find(defs, def->key, [](const DefPtr& d) { return d->key; });
        if (known == defs.end()) {
            defs.push_back(def);
        } else {
            *known = def;
        }
    }
}

DefPtr Definitions::Get(std::string_view key) const {
    const auto found =
        std::ranges::find_if(defs, [key](const DefPtr& def) { return def->key == key; });
    return found == defs.end() ? nullptr : *found;
}

std::string Definitions::MaterialOf(std::string_view asset) const {
    // The first match wins, not the longest: with "wall" listed before "wall_stone", the asset
    // "wall_stone_2" gets the material of "wall".
    const auto found = std::ranges::find_if(defs, [asset](const DefPtr& def) {
        return def->kind == "MATERIAL" && asset.starts_with(def->key);
    });
    return found == defs.end() ? "" : (*found)->material;
}

void Definitions::LogKinds() const {
    OrderedMap<std::string, int> kinds;
    for (const DefPtr& def : defs) {
        ++kinds[def->kind];
    }
    std::vector<std::string> texts;
    for (const auto& [kind, count] : kinds) {
        texts.push_back(fmt::format("{} {}", kind, count));
    }
    Log::Info("[AW] ngu nghia: {} dong ({})", defs.size(), Strings::Join(texts, ","));
}

// Measures the point along the door and through it, which takes tan and nIn to be unit vectors.
// The edges count as inside.
bool Door::InRect(Vec2 point) const {
    return std::abs(Dot(point - center, tan)) <= halfW &&
           std::abs(Dot(point - center, nIn)) <= halfD;
}

void Door::Move(float seconds, float now) {
    constexpr float kClosingPace = 0.8f;
    constexpr float kAlmost = 0.01f;  // degrees
    // Degrees per second: a swing of 90 in 0.9 seconds gives 100, and closing runs at 80. The
    // floor of 0.1 seconds prevents a division by zero.
    const float speed = Swing() / std::max(def->F("open", 0.9f), 0.1f);
    const bool isWanted = !queue.empty() || !inside.empty();
    if (st == DS::OPENING) {
        ang = MoveTowards(ang, Swing(), speed * seconds);
        if (ang >= Swing() - kAlmost) {
            st = DS::OPEN;
            // The holding time starts when the leaf is fully open, not when it was pushed.
            lastUse = now;
        }
    } else if (st == DS::OPEN && !isWanted && now - lastUse > def->F("hold", 1.4f)) {
        st = DS::CLOSING;
    } else if (st == DS::CLOSING && isWanted) {
        // The angle is kept, so the leaf turns back from where it is.
        st = DS::OPENING;
        ++counts.reopens;
    } else if (st == DS::CLOSING) {
        ang = MoveTowards(ang, 0, kClosingPace * speed * seconds);
        if (ang <= kAlmost) {
            st = DS::CLOSED;
            // Removes the rest of up to 0.01 degrees that the tolerance lets through.
            ang = 0;
        }
    }
}

// The caller keeps `waited`, and it grows only while the door is closed or closing. True comes
// just in the step that starts the opening: with patience 0.5 and steps of 0.25, on the second
// call.
bool Door::Push(float& waited, float patience, float seconds) {
    if (st != DS::CLOSED && st != DS::CLOSING) {
        return false;
    }
    waited += seconds;
    if (waited < patience) {
        return false;
    }
    // Pushing a door that is still closing does not count as another opening.
    counts.opens += st == DS::CLOSED;
    st = DS::OPENING;
    return true;
}

// The hand takes hold over 0.3 seconds of waiting, then lets go as the door opens: with lettingGo
// at 0.5 and a quarter open, the weight is 0.5. lettingGo must be above zero, as it is a divisor.
float Door::HandWeight(float waited, float lettingGo) const {
    constexpr float kTakingHold = 0.3f;
    if (st == DS::OPENING) {
        return 1 - Clamp01(OpenShare() / lettingGo);
    }
    return st == DS::OPEN ? 0 : SmoothStep(0, 1, waited / kTakingHold);
}

// The front of the queue is 0; -1 means not queued.
int Door::PlaceOf(int walker) const {
    const auto found = std::ranges::find(queue, walker);
    return found == queue.end() ? -1 : static_cast<int>(found - queue.begin());
}

// Joining again keeps the old place, so it can be called in each step. An uncounted walker still
// queues but does not raise maxQueue.
int Door::Join(int walker, bool isCounted) {
    if (PlaceOf(walker) < 0) {
        queue.push_back(walker);
        counts.maxQueue = std::max(counts.maxQueue, isCounted ? Count(queue) : 0);
    }
    return PlaceOf(walker);
}

// Moves the walker from the queue to the inside set, so the door stays wanted throughout.
void Door::StepIn(int walker, float now) {
    std::erase(queue, walker);
    inside.insert(walker);
    lastEnter = now;
}

void Door::StepOut(int walker, float now) {
    inside.erase(walker);
    ++counts.passes;
    // Starts the holding time again, so the door does not close right behind the walker.
    lastUse = now;
}

// Unlike StepOut, this counts no pass and leaves lastUse alone, so an open door may begin to close
// in the next Move.
void Door::Forget(int walker) {
    std::erase(queue, walker);
    inside.erase(walker);
}

}  // namespace Orvessa::Keepwright
