#include "game/core/Format.h"

#include <langinfo.h>
#include <locale.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>
#include <vector>

namespace game {
namespace {

// A decimal number. For 123.4, `digits` is "1234", and `point`, the number of digits before the decimal
// point, is 3.
struct Decimal {
    bool isNegative = false;
    std::string digits;
    int point = 0;

    // Returns the digit at a decimal place: 0 for ones, 1 for tens, -1 for tenths.
    int DigitAt(int place) const {
        int index = point - 1 - place;
        return index >= 0 && index < static_cast<int>(digits.size()) ? digits[index] - '0' : 0;
    }

    // Rounds to the given number of decimals. Halves are rounded away from zero, as players expect.
    void Round(int decimals) {
        int keep = point + decimals;
        if (keep >= static_cast<int>(digits.size())) return;
        bool roundUp = keep >= 0 && digits[keep] >= '5';
        digits.resize(std::max(keep, 0));
        int i = keep - 1;
        for (; roundUp && i >= 0; --i) {
            roundUp = digits[i] == '9';
            digits[i] = roundUp ? '0' : digits[i] + 1;
        }
        if (roundUp) {
            digits.insert(digits.begin(), '1');
            ++point;
        }
        if (digits.find_first_not_of('0') == std::string::npos) isNegative = false;
    }
};

std::string FormatInteger(const FormatArgument& argument) {
    return argument.isUnsigned ? std::to_string(static_cast<std::uint64_t>(argument.integer))
                               : std::to_string(argument.integer);
}

std::string FormatReal(const FormatArgument& argument) {
    if (std::isnan(argument.real)) return "NaN";
    if (std::isinf(argument.real)) return argument.real < 0 ? "-Infinity" : "Infinity";
    char buffer[48];
    auto end = std::to_chars(buffer, buffer + sizeof buffer, argument.real, std::chars_format::general,
                             argument.precision);
    std::string text(buffer, end.ptr);
    std::replace(text.begin(), text.end(), 'e', 'E');
    return text == "-0" ? "0" : text;
}

std::optional<Decimal> ToDecimal(const FormatArgument& argument) {
    Decimal number;
    if (argument.kind == FormatArgument::Kind::Integer) {
        number.digits = FormatInteger(argument);
        number.isNegative = number.digits[0] == '-';
        if (number.isNegative) number.digits.erase(0, 1);
        number.point = static_cast<int>(number.digits.size());
        if (number.digits == "0") {
            number.digits.clear();
            number.point = 0;
        }
        return number;
    }
    if (argument.kind != FormatArgument::Kind::Real || !std::isfinite(argument.real)) return std::nullopt;
    if (argument.real == 0) return number;
    char buffer[48];
    auto end = std::to_chars(buffer, buffer + sizeof buffer, std::fabs(argument.real),
                             std::chars_format::scientific, argument.precision - 1);
    std::string_view text(buffer, end.ptr - buffer);
    auto exponentIndex = text.find('e');
    for (char c : text.substr(0, exponentIndex))
        if (c != '.') number.digits += c;
    number.isNegative = argument.real < 0;
    bool isExponentNegative = text[exponentIndex + 1] == '-';
    int exponent = 0;
    std::from_chars(text.data() + exponentIndex + 2, text.data() + text.size(), exponent);
    number.point = (isExponentNegative ? -exponent : exponent) + 1;
    return number;
}

struct NumberLayout {
    int minIntegerDigits = 1;  // digits before the decimal separator, filled with leading zeros
    int minDecimals = 0;       // decimals that are always written, even if they are zero
    int maxDecimals = 0;
    bool isGrouped = false;
};

std::string Write(Decimal number, const NumberLayout& layout) {
    const NumberSeparators& separators = NumberSeparators::OfDevice();
    number.Round(layout.maxDecimals);
    std::string text = number.isNegative ? "-" : "";
    for (int place = std::max(number.point, layout.minIntegerDigits) - 1; place >= 0; --place) {
        text += static_cast<char>('0' + number.DigitAt(place));
        if (layout.isGrouped && place > 0 && place % 3 == 0) text += separators.thousands;
    }
    int decimals = layout.maxDecimals;
    while (decimals > layout.minDecimals && number.DigitAt(-decimals) == 0) --decimals;
    if (decimals > 0) text += separators.fraction;
    for (int place = 1; place <= decimals; ++place) text += static_cast<char>('0' + number.DigitAt(-place));
    return text;
}

std::string FormatHexadecimal(const FormatArgument& argument, bool isUpperCase, int width) {
    char buffer[24];
    auto value = static_cast<std::uint64_t>(argument.integer);
    if (!argument.isUnsigned && argument.integer < 0 && argument.integer >= INT32_MIN) value &= 0xFFFFFFFFu;
    std::string text(buffer, std::to_chars(buffer, buffer + sizeof buffer, value, 16).ptr);
    if (isUpperCase) std::transform(text.begin(), text.end(), text.begin(), ::toupper);
    if (static_cast<int>(text.size()) < width) text.insert(0, width - text.size(), '0');
    return text;
}

// Formats a number with a standard format such as D4, N0, f1 or X8: a letter and an optional number of
// digits. Returns std::nullopt if the format is invalid.
std::optional<std::string> ApplyStandardFormat(const FormatArgument& argument, std::string_view spec) {
    int digits = -1;
    if (spec.size() > 1) {
        auto end = std::from_chars(spec.data() + 1, spec.data() + spec.size(), digits);
        if (end.ec != std::errc() || end.ptr != spec.data() + spec.size() || digits < 0 || digits > 99)
            return std::nullopt;
    }
    bool isInteger = argument.kind == FormatArgument::Kind::Integer;
    auto number = ToDecimal(argument);
    if (!number) return std::nullopt;
    int decimals = digits < 0 ? 2 : digits;
    switch (spec[0]) {
        case 'D':
        case 'd':
            if (!isInteger) return std::nullopt;
            return Write(*number, {.minIntegerDigits = std::max(digits, 1)});
        case 'X':
        case 'x':
            if (!isInteger) return std::nullopt;
            return FormatHexadecimal(argument, spec[0] == 'X', digits);
        case 'F':
        case 'f':
            return Write(*number, {.minDecimals = decimals, .maxDecimals = decimals});
        case 'N':
        case 'n':
            return Write(*number, {.minDecimals = decimals, .maxDecimals = decimals, .isGrouped = true});
    }
    return std::nullopt;
}

// Formats a number with a pattern such as "#,0" or "00.0%". 0 stands for a digit that is always written, #
// for a digit that is omitted if it isn't needed. A comma adds thousands separators. Text before and after
// the digits is copied. Returns std::nullopt if the pattern is invalid.
std::optional<std::string> ApplyPattern(const FormatArgument& argument, std::string_view pattern) {
    auto first = pattern.find_first_of("0#");
    if (first == std::string_view::npos) return std::nullopt;
    auto last = pattern.find_last_of("0#");
    std::string_view digits = pattern.substr(first, last - first + 1);
    if (digits.find_first_not_of("0#,.") != std::string_view::npos) return std::nullopt;
    auto point = std::min(digits.find('.'), digits.size());
    std::string_view integerPart = digits.substr(0, point);
    std::string_view fraction = digits.substr(std::min(point + 1, digits.size()));
    if (fraction.find_first_not_of("0#") != std::string_view::npos) return std::nullopt;

    auto number = ToDecimal(argument);
    if (!number) return std::nullopt;
    auto firstZero = integerPart.find('0');
    NumberLayout layout;
    layout.minIntegerDigits =
        firstZero == std::string_view::npos
            ? 0
            : static_cast<int>(std::count_if(integerPart.begin() + firstZero, integerPart.end(),
                                             [](char c) { return c != ','; }));
    layout.isGrouped = integerPart.find(',') != std::string_view::npos;
    layout.maxDecimals = static_cast<int>(fraction.size());
    layout.minDecimals = static_cast<int>(fraction.find_last_of('0') + 1);
    std::string formatted = Write(*number, layout);
    std::string sign = formatted.starts_with('-') ? "-" : "";
    return sign + std::string(pattern.substr(0, first)) + formatted.substr(sign.size()) +
           std::string(pattern.substr(last + 1));
}

std::string ToPlainText(const FormatArgument& argument) {
    switch (argument.kind) {
        case FormatArgument::Kind::Integer:
            return FormatInteger(argument);
        case FormatArgument::Kind::Real:
            return FormatReal(argument);
        case FormatArgument::Kind::Text:
            return std::string(argument.text);
        case FormatArgument::Kind::Boolean:
            return argument.integer ? "True" : "False";
        case FormatArgument::Kind::Null:
            break;
    }
    return "";
}

std::optional<std::string> ArgumentToText(const FormatArgument& argument, std::string_view spec) {
    bool isNumber =
        argument.kind == FormatArgument::Kind::Integer || argument.kind == FormatArgument::Kind::Real;
    if (spec.empty() || !isNumber) {
        std::string text = ToPlainText(argument);
        auto point = argument.kind == FormatArgument::Kind::Real ? text.find('.') : std::string::npos;
        if (point != std::string::npos) text.replace(point, 1, NumberSeparators::OfDevice().fraction);
        return text;
    }
    auto isLetter = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); };
    auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    if (isLetter(spec[0]) && std::all_of(spec.begin() + 1, spec.end(), isDigit))
        return ApplyStandardFormat(argument, spec);
    return ApplyPattern(argument, spec);
}

std::size_t CountCharacters(std::string_view text) {
    return std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; });
}

// Returns the replacement for a placeholder with the content INDEX[,WIDTH][:FORMAT], or std::nullopt if the
// content is invalid.
std::optional<std::string> FormatPlaceholder(std::string_view placeholder,
                                             std::span<const FormatArgument> arguments) {
    std::size_t index = 0;
    const char* end = placeholder.data() + placeholder.size();
    auto read = std::from_chars(placeholder.data(), end, index);
    if (read.ec != std::errc() || index >= arguments.size()) return std::nullopt;
    int width = 0;
    if (read.ptr != end && *read.ptr == ',') {
        const char* from = std::find_if(read.ptr + 1, end, [](char c) { return c != ' '; });
        read = std::from_chars(from, end, width);
        if (read.ec != std::errc() || std::abs(width) > 1000) return std::nullopt;
    }
    std::string_view spec;
    if (read.ptr != end) {
        if (*read.ptr != ':') return std::nullopt;
        spec = std::string_view(read.ptr + 1, end - read.ptr - 1);
    }
    auto text = ArgumentToText(arguments[index], spec);
    if (!text) return std::nullopt;
    std::size_t length = CountCharacters(*text), minLength = std::abs(width);
    if (length < minLength) text->insert(width > 0 ? 0 : text->size(), minLength - length, ' ');
    return text;
}

NumberSeparators ReadDeviceSeparators() {
    NumberSeparators separators;
    locale_t device = newlocale(LC_NUMERIC_MASK | LC_CTYPE_MASK, "", nullptr);
    if (!device) return separators;
    std::string fraction = nl_langinfo_l(RADIXCHAR, device), thousands = nl_langinfo_l(THOUSEP, device);
    freelocale(device);
    if (!fraction.empty()) separators.fraction = fraction;
    separators.thousands = !thousands.empty() ? thousands : separators.fraction == "," ? "." : ",";
    return separators;
}

}  // namespace

std::string FormatText(std::string_view format, std::span<const FormatArgument> arguments) {
    std::string text;
    text.reserve(format.size() + 16);
    for (std::size_t i = 0; i < format.size(); ++i) {
        char c = format[i];
        if (c != '{' && c != '}') {
            text += c;
            continue;
        }
        if (i + 1 < format.size() && format[i + 1] == c) {
            text += c;
            ++i;
            continue;
        }
        auto close = c == '{' ? format.find('}', i) : std::string_view::npos;
        auto replacement = close == std::string_view::npos
                               ? std::nullopt
                               : FormatPlaceholder(format.substr(i + 1, close - i - 1), arguments);
        if (replacement) {
            text += *replacement;
            i = close;
        } else {
            text += c;
        }
    }
    return text;
}

std::string JoinText(std::span<const FormatArgument> parts) {
    std::string text;
    for (const auto& part : parts) text += ToPlainText(part);
    return text;
}

NumberSeparators& NumberSeparators::OfDevice() {
    static NumberSeparators separators = ReadDeviceSeparators();
    return separators;
}

}  // namespace game
