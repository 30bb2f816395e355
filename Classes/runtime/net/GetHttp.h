// A web request made of named values, each encoded for its way:
//
//     GetHttp* request = GetHttp::getHttpWithUrl(url);
//     request->addSystemParams();
//     request->addParams("userid", player);
//     request->postWeb({this, &VipShopView::receive});
#pragma once

#include "Classes/runtime/Singleton.h"
#include "engine/base/callback.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

class GetHttp : public Singleton<GetHttp> {
public:
    static GetHttp* getHttpWithUrl(const std::string& url); // without values yet
    void addSystemParams();                                 // what every request of the shop begins with
    void addParams(const std::string& key, const std::string& value);
    std::string getQuery() const; // "from=01&userid=7"

    // The function finds the reply in HttpAsynchronousMgr.
    void getWeb(const engine::Callback& callback) const;
    void postWeb(const engine::Callback& callback) const;

private:
    std::string url_;
    std::vector<std::pair<std::string, std::string>> params_;
};

namespace ctool {

// For a value in a query or a form: blanks as "+", all but letters and digits as "%2C". The kept signs stay.
std::string urlEncode(std::string_view text, std::string_view kept = {});

} // namespace ctool
