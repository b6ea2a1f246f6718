#include "game/core/Format.h"

#include <langinfo.h>
#include <locale.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>
#include <vector>

#include "game/core/ParseNumber.h"

namespace game {
namespace {

// A decimal number. For 123.4, `digits` is "1234", and `pointPosition`, the number of digits before the
// decimal point, is 3. For 0.001, it is -2.
struct Decimal {
    bool isNegative = false;
    std::string digits;
    int pointPosition = 0;

    // Returns the digit at a decimal place: 0 for ones, 1 for tens, -1 for tenths.
    char DigitAt(int place) const {
        const int index = pointPosition - 1 - place;
        return index >= 0 && index < static_cast<int>(digits.size()) ? digits[index] : '0';
    }

    // Rounds to the given number of decimals. Halves are rounded away from zero, as players expect.
    void Round(int decimals) {
        const int keptDigits = pointPosition + decimals;
        if (keptDigits >= static_cast<int>(digits.size())) return;

        const bool roundsUp = keptDigits >= 0 && digits[keptDigits] >= '5';
        digits.resize(std::max(keptDigits, 0));
        if (roundsUp) IncrementLastDigit();
        const bool isZero = digits.find_first_not_of('0') == std::string::npos;
        if (isZero) isNegative = false;
    }

    void IncrementLastDigit() {
        for (auto digit = digits.rbegin(); digit != digits.rend(); ++digit) {
            if (*digit != '9') {
                ++*digit;
                return;
            }
            *digit = '0';
        }
        digits.insert(digits.begin(), '1');
        ++pointPosition;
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

Decimal IntegerToDecimal(const FormatArgument& argument) {
    std::string digits = FormatInteger(argument);
    if (digits == "0") return {};
    const bool isNegative = digits.starts_with('-');
    if (isNegative) digits.erase(0, 1);
    const int pointPosition = static_cast<int>(digits.size());
    return {.isNegative = isNegative, .digits = std::move(digits), .pointPosition = pointPosition};
}

Decimal RealToDecimal(const FormatArgument& argument) {
    if (argument.real == 0) return {};

    // Convert the number to the form "1.234e+02".
    char buffer[48];
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, std::fabs(argument.real),
                                   std::chars_format::scientific, argument.precision - 1);
    const std::string_view text(buffer, end.ptr - buffer);
    const std::size_t exponentStart = text.find('e') + 1;
    const bool isExponentNegative = text[exponentStart] == '-';
    int exponent = 0;
    std::from_chars(text.data() + exponentStart + 1, text.data() + text.size(), exponent);

    Decimal number{.isNegative = argument.real < 0};
    for (char c : text.substr(0, exponentStart - 1))
        if (c != '.') number.digits += c;
    number.pointPosition = (isExponentNegative ? -exponent : exponent) + 1;
    return number;
}

// Returns std::nullopt if the argument isn't a finite number.
std::optional<Decimal> ToDecimal(const FormatArgument& argument) {
    if (argument.kind == FormatArgument::Kind::Integer) return IntegerToDecimal(argument);
    if (argument.kind == FormatArgument::Kind::Real && std::isfinite(argument.real))
        return RealToDecimal(argument);
    return std::nullopt;
}

struct NumberLayout {
    int minIntegerDigits = 1;  // digits before the decimal separator, filled with leading zeros
    int minDecimals = 0;       // decimals that are always written, even if they are zero
    int maxDecimals = 0;
    bool isGrouped = false;
};

std::string FormatDecimal(Decimal number, const NumberLayout& layout) {
    const NumberSeparators& separators = NumberSeparators::OfDevice();
    number.Round(layout.maxDecimals);

    std::string text = number.isNegative ? "-" : "";
    const int integerDigits = std::max(number.pointPosition, layout.minIntegerDigits);
    for (int place = integerDigits - 1; place >= 0; --place) {
        text += number.DigitAt(place);
        const bool endsGroup = place > 0 && place % 3 == 0;
        if (layout.isGrouped && endsGroup) text += separators.thousands;
    }

    int decimals = layout.maxDecimals;
    while (decimals > layout.minDecimals && number.DigitAt(-decimals) == '0') --decimals;
    if (decimals > 0) text += separators.fraction;
    for (int place = 1; place <= decimals; ++place) text += number.DigitAt(-place);
    return text;
}

std::string FormatHexadecimal(const FormatArgument& argument, bool isUpperCase, int width) {
    // Negative numbers are written in two's complement, with eight digits if they fit into 32 bits.
    auto bits = static_cast<std::uint64_t>(argument.integer);
    const bool isNegative = !argument.isUnsigned && argument.integer < 0;
    if (isNegative && argument.integer >= INT32_MIN) bits &= 0xFFFFFFFFu;

    char buffer[24];
    std::string text(buffer, std::to_chars(buffer, buffer + sizeof buffer, bits, 16).ptr);
    if (isUpperCase) std::transform(text.begin(), text.end(), text.begin(), ::toupper);
    if (static_cast<int>(text.size()) < width) text.insert(0, width - text.size(), '0');
    return text;
}

// Formats a number with a standard format such as D4, N0, f1 or X8: a letter and an optional number of
// digits. Returns std::nullopt if the format is invalid.
std::optional<std::string> ApplyStandardFormat(const FormatArgument& argument, std::string_view format) {
    std::optional<int> digits;
    if (format.size() > 1) {
        constexpr int maxDigits = 99;
        digits = ParseNumber<int>(format.substr(1));
        if (!digits || *digits < 0 || *digits > maxDigits) return std::nullopt;
    }

    const std::optional<Decimal> number = ToDecimal(argument);
    if (!number) return std::nullopt;
    const bool isInteger = argument.kind == FormatArgument::Kind::Integer;
    constexpr int defaultDecimals = 2;
    const int decimals = digits.value_or(defaultDecimals);
    switch (format[0]) {
        case 'D':
        case 'd':
            if (!isInteger) return std::nullopt;
            return FormatDecimal(*number, {.minIntegerDigits = std::max(digits.value_or(1), 1)});
        case 'X':
        case 'x':
            if (!isInteger) return std::nullopt;
            return FormatHexadecimal(argument, format[0] == 'X', digits.value_or(1));
        case 'F':
        case 'f':
            return FormatDecimal(*number, {.minDecimals = decimals, .maxDecimals = decimals});
        case 'N':
        case 'n':
            return FormatDecimal(*number,
                                 {.minDecimals = decimals, .maxDecimals = decimals, .isGrouped = true});
    }
    return std::nullopt;
}

// Parses the digits of a pattern, such as "#,0" or "00.0". Returns std::nullopt if they are invalid.
std::optional<NumberLayout> ParseDigits(std::string_view digits) {
    const std::size_t point = std::min(digits.find('.'), digits.size());
    const std::string_view integerPart = digits.substr(0, point);
    const std::string_view fraction = digits.substr(std::min(point + 1, digits.size()));
    const bool isValid = integerPart.find_first_not_of("0#,") == integerPart.npos &&
                         fraction.find_first_not_of("0#") == fraction.npos;
    if (!isValid) return std::nullopt;

    // In the integer part, all digits from the first 0 on are written.
    const std::size_t firstZero = std::min(integerPart.find('0'), integerPart.size());
    const auto minIntegerDigits =
        std::count_if(integerPart.begin() + firstZero, integerPart.end(), [](char c) { return c != ','; });
    return NumberLayout{
        .minIntegerDigits = static_cast<int>(minIntegerDigits),
        .minDecimals = static_cast<int>(fraction.rfind('0') + 1),
        .maxDecimals = static_cast<int>(fraction.size()),
        .isGrouped = integerPart.find(',') != integerPart.npos,
    };
}

// Formats a number with a pattern such as "#,0" or "00.0%". 0 stands for a digit that is always written, #
// for a digit that is omitted if it isn't needed. A comma adds thousands separators. Text before and after
// the digits is copied. Returns std::nullopt if the pattern is invalid.
std::optional<std::string> ApplyPattern(const FormatArgument& argument, std::string_view pattern) {
    const std::size_t firstDigit = pattern.find_first_of("0#");
    if (firstDigit == pattern.npos) return std::nullopt;
    const std::size_t digitsEnd = pattern.find_last_of("0#") + 1;
    const auto layout = ParseDigits(pattern.substr(firstDigit, digitsEnd - firstDigit));
    const std::optional<Decimal> number = ToDecimal(argument);
    if (!layout || !number) return std::nullopt;

    // The sign is placed before the copied text.
    const std::string formatted = FormatDecimal(*number, *layout);
    const std::string sign = formatted.starts_with('-') ? "-" : "";
    const std::string prefix(pattern.substr(0, firstDigit));
    const std::string suffix(pattern.substr(digitsEnd));
    return sign + prefix + formatted.substr(sign.size()) + suffix;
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

// Formats an argument without a format, but with the device's decimal separator.
std::string ToLocalText(const FormatArgument& argument) {
    std::string text = ToPlainText(argument);
    if (argument.kind != FormatArgument::Kind::Real) return text;
    const std::size_t point = text.find('.');
    if (point != text.npos) text.replace(point, 1, NumberSeparators::OfDevice().fraction);
    return text;
}

// Formats an argument with the format of a placeholder, which can be empty. Returns std::nullopt if the
// format is invalid.
std::optional<std::string> ArgumentToText(const FormatArgument& argument, std::string_view format) {
    const bool isNumber =
        argument.kind == FormatArgument::Kind::Integer || argument.kind == FormatArgument::Kind::Real;
    if (format.empty() || !isNumber) return ToLocalText(argument);

    auto isLetter = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); };
    auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    const bool isStandardFormat =
        isLetter(format[0]) && std::all_of(format.begin() + 1, format.end(), isDigit);
    return isStandardFormat ? ApplyStandardFormat(argument, format) : ApplyPattern(argument, format);
}

// Adds spaces until the text has as many characters as the absolute value of `width`. A positive width aligns
// the text to the right, a negative one to the left.
void Pad(std::string& text, int width) {
    auto isContinuationByte = [](char c) { return (c & 0xC0) == 0x80; };  // in UTF-8
    const std::size_t length = text.size() - std::count_if(text.begin(), text.end(), isContinuationByte);
    const std::size_t minLength = std::abs(width);
    const std::size_t paddingStart = width > 0 ? 0 : text.size();
    if (length < minLength) text.insert(paddingStart, minLength - length, ' ');
}

// Returns the replacement for a placeholder with the content INDEX[,WIDTH][:FORMAT], or std::nullopt if the
// content is invalid.
std::optional<std::string> FormatPlaceholder(std::string_view placeholder,
                                             std::span<const FormatArgument> arguments) {
    const char* const end = placeholder.data() + placeholder.size();
    std::size_t index = 0;
    auto read = std::from_chars(placeholder.data(), end, index);
    if (read.ec != std::errc() || index >= arguments.size()) return std::nullopt;

    int width = 0;
    if (read.ptr != end && *read.ptr == ',') {
        constexpr int maxWidth = 1000;
        const char* widthStart = std::find_if(read.ptr + 1, end, [](char c) { return c != ' '; });
        read = std::from_chars(widthStart, end, width);
        if (read.ec != std::errc() || std::abs(width) > maxWidth) return std::nullopt;
    }

    std::string_view format;
    if (read.ptr != end) {
        if (*read.ptr != ':') return std::nullopt;
        format = std::string_view(read.ptr + 1, end);
    }
    std::optional<std::string> text = ArgumentToText(arguments[index], format);
    if (text) Pad(*text, width);
    return text;
}

NumberSeparators ReadDeviceSeparators() {
    NumberSeparators separators;
    locale_t device = newlocale(LC_NUMERIC_MASK | LC_CTYPE_MASK, "", nullptr);
    if (!device) return separators;
    const std::string fraction = nl_langinfo_l(RADIXCHAR, device);
    const std::string thousands = nl_langinfo_l(THOUSEP, device);
    freelocale(device);

    if (!fraction.empty()) separators.fraction = fraction;
    if (!thousands.empty())
        separators.thousands = thousands;
    else if (separators.fraction == ",")
        separators.thousands = ".";
    return separators;
}

}  // namespace

std::string FormatText(std::string_view format, std::span<const FormatArgument> arguments) {
    std::string text;
    text.reserve(format.size() + 16);
    std::size_t i = 0;
    while (i < format.size()) {
        const char c = format[i];
        const bool isBrace = c == '{' || c == '}';
        const bool isEscapedBrace = isBrace && i + 1 < format.size() && format[i + 1] == c;
        if (isEscapedBrace) {
            text += c;
            i += 2;
            continue;
        }

        std::optional<std::string> replacement;
        const std::size_t closingBrace = c == '{' ? format.find('}', i) : format.npos;
        if (closingBrace != format.npos)
            replacement = FormatPlaceholder(format.substr(i + 1, closingBrace - i - 1), arguments);
        if (replacement) {
            text += *replacement;
            i = closingBrace + 1;
        } else {
            text += c;
            ++i;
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
