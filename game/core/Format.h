#pragma once
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace game {

// A value on its way into a text: a number, a truth value or a text that lives as long as the call.
class FormatArgument {
public:
    enum class Kind { Absent, Integer, Real, Text, Truth };

    FormatArgument(std::nullptr_t) {}
    FormatArgument(bool value) : kind(Kind::Truth), integer(value) {}
    template <std::signed_integral T>
    FormatArgument(T value) : kind(Kind::Integer), integer(value) {}
    template <std::unsigned_integral T>
    FormatArgument(T value)
        : kind(Kind::Integer), isUnsigned(true), integer(static_cast<std::int64_t>(value)) {}
    FormatArgument(float value) : kind(Kind::Real), precision(7), real(value) {}
    FormatArgument(double value) : kind(Kind::Real), real(value) {}
    FormatArgument(std::string_view value) : kind(Kind::Text), text(value) {}
    FormatArgument(const std::string& value) : kind(Kind::Text), text(value) {}
    FormatArgument(const char* value) : kind(value ? Kind::Text : Kind::Absent), text(value ? value : "") {}

    Kind kind = Kind::Absent;
    bool isUnsigned = false;
    int precision = 15;  // significant digits of a real number
    std::int64_t integer = 0;
    double real = 0;
    std::string_view text;
};

// Fills the placeholders of a text that may come from a table: {0}, {1,8}, {0:#,0}, {0:D4}, {0:00}, {0:f1};
// {{ and }} are single braces. Numbers take the device's separators. It never fails: a placeholder that is
// malformed, or that no argument fits, stays as it stands.
std::string FormatText(std::string_view format, std::span<const FormatArgument> arguments);

template <class... Arguments>
std::string Format(std::string_view format, const Arguments&... arguments) {
    const FormatArgument list[] = {FormatArgument(arguments)..., nullptr};
    return FormatText(format, {list, sizeof...(Arguments)});
}

// The text forms of the values one after the other, with '.' in fractions whatever the device's language.
std::string JoinText(std::span<const FormatArgument> parts);

template <class... Parts>
std::string Join(const Parts&... parts) {
    const FormatArgument list[] = {FormatArgument(parts)..., nullptr};
    return JoinText({list, sizeof...(Parts)});
}

// How the device writes numbers; read once from its settings.
struct NumberSeparators {
    std::string thousands = ",";
    std::string fraction = ".";

    static NumberSeparators& OfDevice();
};

}  // namespace game
