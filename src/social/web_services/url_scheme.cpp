#include "social/web_services/url_scheme.h"

#include "base/format.h"
#include "base/strings.h"
#include "net/client/session.h"
#include "social/web_services/social_manager.h"

namespace Kestova::SocialManagement::UrlSchemeManager {

namespace {

struct LastLink
{
    std::string Text;
    std::map<std::string, std::string> Parameters;
};

LastLink& Last() { return WLClient::Session::Current().Get<LastLink>(); }

void BindFacebook(const std::string& psid)
{
    SocialManager::Instance().GetCurrentAccessToken(SocialType::Facebook, [psid](const SocialResult& token) {
        if (!token.Success)
            return;
        nlohmann::ordered_json response = token.Response;
        response["psid"] = psid;
        SocialManager::Instance().Bind(SocialType::Facebook, SocialResult::Of(std::move(response)), nullptr);
    });
}

// Put together like the answer to a login, which the player may have made long ago.
void BindLine(const std::string& psid)
{
    SocialManager::Instance().GetProfile(SocialType::Line, [psid](const SocialResult& profile) {
        if (!profile.Success)
            return;
        const auto bind = [psid, profile = profile.Response](const SocialResult& token) {
            if (token.Success)
                SocialManager::Instance().Bind(
                    SocialType::Line,
                    SocialResult::Of(
                        {{"profile", profile}, {"credential", {{"accessToken", token.Response}}}, {"psid", psid}}),
                    nullptr);
        };
        SocialManager::Instance().GetCurrentAccessToken(SocialType::Line, bind);
    });
}

void BindIfLoggedIn(SocialType type, void (*bind)(const std::string& psid))
{
    if (!SocialManager::Instance().IsInitialized() || !UrlData().contains("psid"))
        return;
    SocialManager::Instance().IsLoggedIn(type, [bind, psid = UrlData().at("psid")](bool isLoggedIn) {
        if (isLoggedIn)
            bind(psid);
    });
}

} // namespace

const std::string& UrlRawData() { return Last().Text; }
const std::map<std::string, std::string>& UrlData() { return Last().Parameters; }

std::string Action()
{
    const auto found = UrlData().find("action");
    return found == UrlData().end() ? "" : found->second;
}

void ParseURL(std::string_view url)
{
    Last() = {std::string(url), {}};
    const std::size_t query = url.find('?');
    Log::Info(Format("URL command get: {0}", url.substr(0, query))); // The rest may hold ids.
    const std::string items = query == url.npos ? "" : Strings::Replace(url.substr(query + 1), "?", "&");
    for (const std::string_view item : Strings::Split(items, '&')) {
        const std::vector<std::string_view> parts = Strings::Split(item, '=');
        if (parts.size() == 2)
            Last().Parameters[std::string(Strings::Trim(parts[0]))] = Strings::Trim(parts[1]);
        else
            Log::Warning(Format("Error Param {0} count: {1}", parts[0], parts.size()));
    }
    if (Action() == "line_bind")
        BindIfLoggedIn(SocialType::Line, BindLine);
    else if (Action() == "facebook_bind")
        BindIfLoggedIn(SocialType::Facebook, BindFacebook);
}

} // namespace Kestova::SocialManagement::UrlSchemeManager
