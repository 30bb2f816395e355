#include "Classes/login/Account.h"

#include "engine/system/settings.h"

using namespace engine;

namespace {
constexpr char kName[] = "tarroquin_user_name", kPassword[] = "tarroquin_user_pwd",
               kType[] = "tarroquin_user_type";
} // namespace

Account Account::stored() {
    // Older versions kept the password among the settings.
    if (const std::string open = settings().getString(kPassword); !open.empty()) {
        secrets().write(kPassword, open);
        settings().remove(kPassword);
        settings().flush();
    }
    return {settings().getString(kName), secrets().read(kPassword), settings().getString(kType)};
}

void Account::store() const {
    settings().setString(kName, name);
    settings().setString(kType, type);
    settings().flush();
    secrets().write(kPassword, password);
}
