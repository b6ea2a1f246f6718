#pragma once
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace game {

// An argument of Format or Join: a number, a Boolean, a string or null. Strings aren't copied, so an argument
// is only valid during the call.
class FormatArgument {
public:
    enum class Kind { Null, Integer, Real, Text, Boolean };

    FormatArgument(std::nullptr_t) {}
    FormatArgument(bool value) : kind(Kind::Boolean), integer(value) {}
    template <std::signed_integral T>
    FormatArgument(T value) : kind(Kind::Integer), integer(value) {}
    template <std::unsigned_integral T>
    FormatArgument(T value)
        : kind(Kind::Integer), isUnsigned(true), integer(static_cast<std::int64_t>(value)) {}
    FormatArgument(float value) : kind(Kind::Real), precision(7), real(value) {}
    FormatArgument(double value) : kind(Kind::Real), real(value) {}
    FormatArgument(std::string_view value) : kind(Kind::Text), text(value) {}
    FormatArgument(const std::string& value) : kind(Kind::Text), text(value) {}
    FormatArgument(const char* value) : kind(value ? Kind::Text : Kind::Null), text(value ? value : "") {}

    Kind kind = Kind::Null;
    bool isUnsigned = false;
    int precision = 15;  // number of significant digits of a floating-point number
    std::int64_t integer = 0;
    double real = 0;
    std::string_view text;
};

// Replaces placeholders such as {0}, {1,8}, {0:#,0}, {0:D4}, {0:00} and {0:f1} with the arguments. Uses the
// device's number format. {{ and }} produce literal braces. Invalid placeholders are copied unchanged,
// because the format can come from a downloaded string.
std::string FormatText(std::string_view format, std::span<const FormatArgument> arguments);

template <class... Arguments>
std::string Format(std::string_view format, const Arguments&... arguments) {
    const FormatArgument list[] = {FormatArgument(arguments)..., nullptr};
    return FormatText(format, {list, sizeof...(Arguments)});
}

// Converts all values to strings and concatenates them. The decimal separator is always a period.
std::string JoinText(std::span<const FormatArgument> parts);

template <class... Parts>
std::string Join(const Parts&... parts) {
    const FormatArgument list[] = {FormatArgument(parts)..., nullptr};
    return JoinText({list, sizeof...(Parts)});
}

// The thousands separator and the decimal separator for numbers. OfDevice reads them from the device's locale
// when it is first called.
struct NumberSeparators {
    std::string thousands = ",";
    std::string fraction = ".";

    static NumberSeparators& OfDevice();
};

}  // namespace game
