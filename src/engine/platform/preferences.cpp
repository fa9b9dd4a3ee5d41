/*
 * Holds the preferences as one JSON object in memory, read by `Open` and written by `Save`. The
 * getters check the kind of a value before they convert it, and the setters go through `Set`,
 * which marks the store as changed so that `Save` has something to do. With an empty path nothing
 * is written.
 */
#include "engine/platform/preferences.hpp"

#include <nlohmann/json.hpp>

#include "core/files.hpp"
#include "core/log.hpp"

namespace Orvessa::Preferences {
namespace {

namespace fs = std::filesystem;
using Json = nlohmann::json;

struct Store {
    fs::path file;
    Json values = Json::object();
    bool changed = false;
};

Store store;

/// Null when the key is absent.
const Json& Find(const std::string& key) {
    // Static, because the caller gets a reference that must outlive this call.
    static const Json kAbsent;
    const auto found = store.values.find(key);
    return found == store.values.end() ? kAbsent : *found;
}

void Set(const std::string& key, Json value) {
    store.values[key] = std::move(value);
    store.changed = true;
}

/// Keeps a damaged file under a name that no earlier one has.
void SetAside(const fs::path& file) {
    std::error_code error;
    fs::path aside = file.string() + ".damaged";
    for (int number = 2; fs::exists(aside, error); ++number) {
        aside = fmt::format("{}.damaged{}", file.string(), number);
    }
    fs::rename(file, aside, error);
    if (error) {
        Log::Error("[PREFS] {} is damaged and cannot be moved; nothing will be saved",
                   file.string());
        // With no path `Save` leaves the damaged file as it is.
        store.file.clear();
    } else {
        Log::Warning("[PREFS] {} is damaged; it is kept as {}", file.string(), aside.string());
    }
}

}  // namespace

std::string GetString(const std::string& key, std::string_view fallback) {
    const Json& value = Find(key);
    return value.is_string() ? value.get<std::string>() : std::string(fallback);
}

int GetInt(const std::string& key, int fallback) {
    const Json& value = Find(key);
    return value.is_number_integer() ? value.get<int>() : fallback;
}

float GetFloat(const std::string& key, float fallback) {
    const Json& value = Find(key);
    // A float such as 2 is written as 2.0, so it comes back as a float. A NaN is written as null
    // and gives the fallback after the next `Open`.
    return value.is_number_float() ? value.get<float>() : fallback;
}

void SetString(const std::string& key, std::string_view value) {
    Set(key, value);
}

void SetInt(const std::string& key, int value) {
    Set(key, value);
}

void SetFloat(const std::string& key, float value) {
    Set(key, value);
}

bool Has(const std::string& key) {
    return store.values.contains(key);
}

void Delete(const std::string& key) {
    // An earlier change stays marked even when this key is absent.
    store.changed |= store.values.erase(key) > 0;
}

void DeleteAll() {
    store.values.clear();
    store.changed = true;
}

bool Save() {
    if (!store.changed || store.file.empty()) {
        return true;
    }
    // Text that is not valid UTF-8 would make `dump` throw; its bad bytes are replaced instead.
    const std::string text = store.values.dump(1, '\t', false, Json::error_handler_t::replace);
    if (!Files::WriteText(store.file, text + '\n', Files::Access::OwnerOnly)) {
        Log::Error("[PREFS] cannot write {}", store.file.string());
        return false;
    }
    store.changed = false;
    return true;
}

void Open(const fs::path& file) {
    store = {.file = file};
    if (std::error_code error; !fs::exists(file, error)) {
        return;
    }
    // Without exceptions a parse error gives a discarded value, which is no object. An unreadable
    // or empty file ends there too, as does valid JSON of another kind.
    Json values = Json::parse(Files::ReadText(file).value_or(""), nullptr, false);
    if (values.is_object()) {
        store.values = std::move(values);
    } else {
        SetAside(file);
    }
}

}  // namespace Orvessa::Preferences
