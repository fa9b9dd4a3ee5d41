#pragma once

#include <filesystem>
#include <string>
#include <string_view>

/// Small values that are kept from one run to the next. A key holds a text, an int or a float;
/// asked for as another kind, it gives the fallback. Main thread only.
namespace Orvessa::Preferences {

std::string GetString(const std::string& key, std::string_view fallback = "");
int GetInt(const std::string& key, int fallback = 0);
float GetFloat(const std::string& key, float fallback = 0);

void SetString(const std::string& key, std::string_view value);
void SetInt(const std::string& key, int value);
void SetFloat(const std::string& key, float value);

bool Has(const std::string& key);
void Delete(const std::string& key);
void DeleteAll();

/// Writes the changes to a file that only its owner can read. The application also does this when
/// it loses focus and when it ends. A failure is logged and gives false.
bool Save();

/// Replaces all values with those of `file`, which is where they are saved from now on. A damaged
/// file is logged and set aside. With no file, as in most tests, values stay in memory.
void Open(const std::filesystem::path& file);

}  // namespace Orvessa::Preferences
