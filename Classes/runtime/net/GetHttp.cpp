/*
 * Gathers an address and named values into a request and hands it to HttpAsynchronousMgr, as a
 * query behind the address or as a form. All callers share one request, so each must fill and send
 * it before the next getHttpWithUrl, which drops the values.
 */
#include "Classes/runtime/net/GetHttp.h"

#include "Classes/runtime/net/HttpAsynchronousMgr.h"

GetHttp* GetHttp::getHttpWithUrl(const std::string& url) {
    GetHttp* const request = shared();
    request->url_ = url;
    request->params_.clear();
    return request;
}

void GetHttp::addSystemParams() {
    // Replaces the whole list, so values added before this call are lost.
    params_ = {{"from", "01"}, {"serverid", "16"}};
}

void GetHttp::addParams(const std::string& key, const std::string& value) {
    params_.emplace_back(key, value);
}

std::string GetHttp::getQuery() const {
    std::string query;
    for (const auto& [key, value] : params_) {
        if (key.empty()) continue;
        if (!query.empty()) query += '&';
        // Only the value is encoded; the key goes out as it stands.
        query += key + '=' + ctool::urlEncode(value);
    }
    return query;
}

void GetHttp::getWeb(const engine::Callback& callback) const {
    const std::string query = getQuery();
    HttpAsynchronousMgr::shared()->getData(query.empty() ? url_ : url_ + '?' + query, callback);
}

void GetHttp::postWeb(const engine::Callback& callback) const {
    HttpAsynchronousMgr::shared()->postData(url_, getQuery(), callback);
}

std::string ctool::urlEncode(std::string_view text, std::string_view kept) {
    constexpr std::string_view kBlanks = " \t\n\v\f\r", kDigits = "0123456789ABCDEF";
    std::string encoded;
    // Byte by byte: "é" in UTF-8 is C3 A9 and becomes "%C3%A9". The casts keep such bytes,
    // negative where char is signed, from giving a negative index.
    for (const char letter : text) {
        const bool isPlain = (letter >= '0' && letter <= '9') || (letter >= 'A' && letter <= 'Z') ||
                             (letter >= 'a' && letter <= 'z');
        // The kept signs are asked first, so a kept blank stays a blank.
        if (isPlain || kept.find(letter) != kept.npos)
            encoded += letter;
        else if (kBlanks.find(letter) != kBlanks.npos)
            encoded += '+';
        else
            encoded.append({'%', kDigits[uint8_t(letter) / 16], kDigits[uint8_t(letter) % 16]});
    }
    return encoded;
}
