#pragma once
#include "engine/DateTime.h"

namespace engine {

using FormatValue = std::variant<std::int64_t, double, std::string, DateTime>;

// Fills the places of a text that comes from outside: "{0}", "{1:00}", "{0:F1}", "{0:N0}", "{0:0.##}", "{0:dd.MM.yyyy}".
// It never fails: a place that makes no sense stays as it is. Digits are the same in all languages.
std::string Format(std::string_view text, const std::vector<FormatValue>& values);

// ---- UTF-8 texts of any script
std::size_t Utf16Length(std::string_view text);                        // as most other systems count
std::string_view Utf16Start(std::string_view text, std::size_t units); // its first units; never half a character
std::string_view Trimmed(std::string_view text);                       // without white space at its ends
std::string LowerCase(std::string_view text);
std::string UpperCase(std::string_view text);

std::vector<std::string> Split(const std::string& text, const std::string& separator); // keeps empty parts

}
