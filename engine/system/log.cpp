/*
 * Builds text from a printf-like format and typed arguments, and writes lines with the time in
 * front to a replaceable sink. formatList copies plain text and, at each percent sign, lets a
 * Placeholder parse itself off the front of the format; the placeholder then checks the argument's
 * own kind before rendering it, so a wrong pairing yields nothing. The sink is a plain pointer
 * without a lock, so it has to be set before other threads log.
 */
#include "engine/system/log.h"

#include "engine/base/numbers.h"

#include <algorithm>
#include <charconv>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>

namespace engine {

namespace {

void (*writeLine)(const char*) = [](const char* line) {
    const std::string text = std::string(line) + '\n';
    std::fwrite(text.data(), 1, text.size(), stderr); // one call: lines of several threads never mix
};

bool isOneOf(char c, std::string_view letters) {
    return letters.find(c) != std::string_view::npos;
}

// Takes the letters of this kind off the front of the text.
std::string_view take(std::string_view& text, std::string_view letters) {
    const std::string_view taken = text.substr(0, text.find_first_not_of(letters));
    text.remove_prefix(taken.size());
    return taken;
}

// Capped at each digit, so that a long run cannot overflow: "99999" goes 9, 99, 999, 1000, 1000.
// No digits give 0.
int takeNumber(std::string_view& text) {
    int number = 0;
    for (const char digit : take(text, "0123456789")) number = std::min(number * 10 + digit - '0', 1000);
    return number;
}

// What follows a "%".
struct Placeholder {
    std::string_view flags;
    int width = 0, precision = -1;
    char kind = 0; // 0: no placeholder after all

    // Works on a copy and moves the caller's text only once the kind is known. In "5%)" the ")" is
    // no kind, so kind stays 0, the text stays put and formatList prints the percent sign as it
    // is.
    explicit Placeholder(std::string_view& text) { // taken off its front
        std::string_view rest = text;
        flags = take(rest, "-+ 0'");
        width = takeNumber(rest);
        if (!take(rest, ".").empty()) precision = takeNumber(rest);
        take(rest, "hlLqjzt");
        if (rest.empty() || !isOneOf(rest[0], "diuxcfgs%")) return;
        kind = rest[0];
        text = rest.substr(1);
    }

    void write(std::string& out, const FormatArgument& value) const {
        const bool isText = value.kind == FormatArgument::Text;
        if (isText != (kind == 's')) return;
        // Without a precision the -1 turns into the largest size_t, which keeps the whole text.
        if (isText) return pad(out, {}, value.text.substr(0, size_t(precision)), false);
        if (isOneOf(kind, "diux")) return writeInteger(out, value);
        if (kind != 'c') return writeReal(out, value);
        const char letter = char(integer(value));
        pad(out, {}, {&letter, 1}, false);
    }

private:
    bool has(char flag) const { return isOneOf(flag, flags); }

    static long long integer(const FormatArgument& value) {
        if (value.kind != FormatArgument::Real) return value.integer;
        // The limit lies just below 2^63, beyond which the cast is undefined. NaN fails the
        // comparison too and gives 0.
        return std::abs(value.real) < 9e18 ? (long long)value.real : 0;
    }

    void writeInteger(std::string& out, const FormatArgument& value) const {
        const long long number = integer(value);
        const bool isSigned = kind == 'd' || kind == 'i';
        const bool negative = isSigned && number < 0 && value.kind != FormatArgument::Unsigned;
        // Negated as unsigned, since the smallest long long has no positive counterpart.
        unsigned long long size = negative ? 0 - (unsigned long long)number : (unsigned long long)number;
        // An int was widened with its sign: -1 under "%x" would show 16 digits without the mask,
        // and shows ffffffff with it.
        if (!isSigned && value.bytes < 8) size &= 0xffffffff;

        char digits[24];
        char* const end = std::to_chars(digits, std::end(digits), size, kind == 'x' ? 16 : 10).ptr;
        // The precision is the least number of digits: 7 under "%.3d" gets two zeros and becomes
        // 007.
        std::string text(size_t(std::max(0, precision - int(end - digits))), '0');
        text.append(digits, end);
        if (has('\'')) text = groupDigits(std::move(text));
        pad(out, isSigned ? sign(negative) : "", text, has('0') && precision < 0);
    }

    void writeReal(std::string& out, const FormatArgument& value) const {
        double number = value.real;
        if (value.kind == FormatArgument::Signed) number = double(value.integer);
        if (value.kind == FormatArgument::Unsigned) number = double((unsigned long long)value.integer);

        const auto style = kind == 'f' ? std::chars_format::fixed : std::chars_format::general;
        char digits[1500]; // the largest number has 309 digits, the longest precision 1000
        const int places = precision < 0 ? 6 : precision;
        // The sign is left out here and passed to pad as a prefix, so that zeros can go between it
        // and the digits.
        char* const end = std::to_chars(digits, std::end(digits), std::abs(number), style, places).ptr;
        pad(out, sign(std::signbit(number)), {digits, size_t(end - digits)},
            has('0') && std::isfinite(number));
    }

    const char* sign(bool negative) const { return negative ? "-" : has('+') ? "+" : has(' ') ? " " : ""; }

    // Fills up to the width, on one side only; a "-" flag wins over zeros. For -42 under "%05d"
    // the prefix is "-", the text "42" and the gap 2, which gives -0042.
    void pad(std::string& out, std::string_view prefix, std::string_view text, bool zeros) const {
        const size_t size = prefix.size() + text.size();
        const size_t gap = size < size_t(width) ? size_t(width) - size : 0;
        const bool left = has('-');
        if (!left && !zeros) out.append(gap, ' ');
        out += prefix;
        if (!left && zeros) out.append(gap, '0');
        out += text;
        if (left) out.append(gap, ' ');
    }
};

} // namespace

void sendLogTo(void (*write)(const char*)) {
    writeLine = write;
}

std::string formatList(std::string_view format, const FormatArgument* arguments, size_t count) {
    std::string out;
    out.reserve(format.size() + 16 * count);
    for (size_t used = 0;;) {
        const size_t percent = format.find('%');
        out += format.substr(0, percent);
        if (percent == std::string_view::npos) return out;
        format.remove_prefix(percent + 1);
        const Placeholder placeholder(format);
        // An argument is used up even when it does not fit its placeholder, so the later ones keep
        // their places.
        if (!placeholder.kind || placeholder.kind == '%')
            out += '%';
        else if (used < count)
            placeholder.write(out, arguments[used++]);
    }
}

void logLine(std::string_view line) {
    using namespace std::chrono;
    const auto now = system_clock::now();
    const time_t seconds = system_clock::to_time_t(now);
    tm date{};
    localtime_r(&seconds, &date);
    const int milliseconds =
        int(duration_cast<std::chrono::milliseconds>(now.time_since_epoch()).count() % 1000);
    std::string text = format("%02d:%02d:%02d.%03d ", date.tm_hour, date.tm_min, date.tm_sec, milliseconds);
    text += line.substr(0, 32 * 1024);
    writeLine(text.c_str());
}

} // namespace engine
