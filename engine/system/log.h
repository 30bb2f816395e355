// Text with values in it, and the log, from any thread. The format is always a text of our own; what comes
// from outside is only an argument.
#pragma once

#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

// A value for one of "%d %i %u %x %c %f %g %s". Numbers fit every number's placeholder, texts only "%s"; a
// placeholder without a fitting argument gives nothing, and never more than that.
struct FormatArgument {
    enum Kind : unsigned char { Signed, Unsigned, Real, Text };

    template <class T, class = std::enable_if_t<std::is_integral_v<decltype(+T())>>>
    FormatArgument(T v)
        : kind(std::is_signed_v<decltype(+v)> ? Signed : Unsigned), bytes(sizeof(+v)), integer(+v) {}
    FormatArgument(double v) : kind(Real), real(v) {}
    FormatArgument(const char* v) : kind(Text), text(v ? v : "") {}
    FormatArgument(std::string_view v) : kind(Text), text(v) {}

    Kind kind;
    unsigned char bytes = 8; // of an integer
    long long integer = 0;
    double real = 0;
    std::string_view text;
};

void sendLogTo(void (*write)(const char* line)); // instead of stderr; once, by the host

std::string formatList(std::string_view format, const FormatArgument* arguments, size_t count);

// format("%s: %d", name, number). An object, so that the standard library's function of that name never
// joins in.
inline constexpr struct {
    template <class... Args>
    std::string operator()(std::string_view text, const Args&... args) const {
        const FormatArgument list[] = {FormatArgument(args)..., FormatArgument(0)};
        return formatList(text, list, sizeof...(Args));
    }
} format;

// To standard error, with the time. Lines up to 32 KB stay whole, longer ones are cut.
void logLine(std::string_view line);

template <class... Args>
void log(std::string_view text, const Args&... args) {
    logLine(format(text, args...));
}

// A mistake of ours: says so and goes on, in every build.
#define ENGINE_EXPECT(condition, message)                                                                    \
    ((condition) ? true                                                                                      \
                 : (engine::log("expected %s: %s (%s:%d)", #condition, message, __FILE__, __LINE__), false))

} // namespace engine
