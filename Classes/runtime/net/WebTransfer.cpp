/*
 * Carries out one blocking GET or POST with libcurl and fills in the transfer's result and codes.
 * run creates the handle, perform sets it up and append collects the body; afterwards run logs
 * what went wrong and raises done.
 */
#include "Classes/runtime/net/WebTransfer.h"

#include "engine/system/files.h"
#include "engine/system/log.h"

#include <curl/curl.h>

#include <algorithm>
#include <filesystem>

namespace {

constexpr int kConnectSeconds = 10;
constexpr long kMostRedirects = 10;
constexpr size_t kLongestReply = 32 << 20;

size_t append(const char* bytes, size_t one, size_t count, void* reply) {
    auto& text = *static_cast<std::string*>(reply);
    // Taking fewer bytes than offered makes curl fail with a write error, so a body over 32 MiB
    // ends as no reply at all.
    if (text.size() + count > kLongestReply) return 0; // ends the transfer
    text.append(bytes, one * count);
    return one * count;
}

// Android keeps those that it trusts where libcurl doesn't look, each in a file of its own.
const std::string& certificates() {
    // Read once, at the first call, and kept for the life of the program; other threads that call
    // meanwhile wait for it.
    static const std::string all = [] {
        std::string texts;
        // Where the directory is missing, the error code keeps the iterator from throwing. The
        // text then stays empty, and perform leaves curl its own certificates.
        std::error_code isNoPhone;
        for (const auto& file :
             std::filesystem::directory_iterator("/system/etc/security/cacerts", isNoPhone))
            texts += engine::readFile(file.path());
        return texts;
    }();
    return all;
}

CURLcode perform(CURL* curl, WebTransfer& transfer) {
    const auto set = [curl](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
    set(CURLOPT_URL, transfer.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT, long(std::min(kConnectSeconds, transfer.seconds)));
    set(CURLOPT_TIMEOUT, long(transfer.seconds));
    set(CURLOPT_WRITEFUNCTION, append);
    set(CURLOPT_WRITEDATA, &transfer.result);
    if (!certificates().empty()) {
        curl_blob blob{const_cast<char*>(certificates().data()), certificates().size(), CURL_BLOB_NOCOPY};
        set(CURLOPT_CAINFO_BLOB, &blob);
    }
    // An empty form is still posted, with length 0; only an absent one means a fetch.
    if (transfer.form) {
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(transfer.form->size()));
        set(CURLOPT_POSTFIELDS, transfer.form->c_str());
    } else {
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, kMostRedirects);
    }
    return curl_easy_perform(curl);
}

} // namespace

void WebTransfer::run() {
    CURL* const curl = curl_easy_init();
    const CURLcode code = curl ? perform(curl, *this) : CURLE_FAILED_INIT;
    long status = 0;
    if (code == CURLE_OK) {
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    } else {
        result.clear(); // half a reply is none
    }
    curl_easy_cleanup(curl);

    // Queries and forms carry account data, so the log has neither.
    const std::string address = url.substr(0, url.find('?'));
    if (code != CURLE_OK)
        engine::log("%s: %s", address, curl_easy_strerror(code));
    else if (status != 200)
        engine::log("%s: status %d", address, status);
    curlCode = code;
    httpCode = int(status);
    // Set last: a thread that sees done as true may then read the result and the codes written
    // before it.
    done = true;
}
