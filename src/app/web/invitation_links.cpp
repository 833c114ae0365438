/*
 * Makes invitation links and takes them in again. On the way out, GetInvitationUri() wraps a
 * tagged invitation in an address of the link service, and GetShortInvitationUri() tries to have
 * that shortened. On the way in, OnDynamicLink() unwraps a link, by calling itself or through
 * FollowShortLink(), until it meets the invitation's host; HandleInvitation() then checks the tag,
 * stores the inviter and raises the event. Both ways hash account, method and time in the same
 * order, so a change to one must be made to the other.
 */
#include "app/web/invitation_links.h"

#include "app/global_scope.h"
#include "app/web/deep_link.h"
#include "base/digest.h"
#include "base/numbers.h"
#include "base/strings.h"
#include "engine/core/clock.h"
#include "engine/services/http.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"

#include <nlohmann/json.hpp>

REGISTER_COMPONENT(KSDynamicLinksHandler, "InvitationLinks");
// LaunchLink is static and outlives the handler, so a global reset has to clear it separately.
REGISTER_GLOBAL_RESET([] { KSDynamicLinksHandler::LaunchLink.clear(); });

namespace {

constexpr std::string_view InvitationHost = "invitation.ingame";

std::string NameOf(KSDynamicLinksHandler::InviteMethodType method)
{
    // Indexed by the enum's value, so the order must follow InviteMethodType. The names become
    // part of the link and its hash; one with "_" would be split apart by
    // ParseUrlQueryParameters().
    constexpr std::string_view names[] = {"manual", "facebook", "line", "wechat"};
    return std::string(names[static_cast<std::size_t>(method)]);
}

// Empty when the answer has no short link.
std::string ReadShortLink(const std::string& text)
{
    // With false as the third argument, malformed text gives a discarded value instead of an
    // exception, and is_object() then refuses it.
    const nlohmann::json answer = nlohmann::json::parse(text, nullptr, false);
    return answer.is_object() && answer.contains("shortLink") && answer["shortLink"].is_string()
               ? answer["shortLink"].get<std::string>()
               : "";
}

} // namespace

void KSDynamicLinksHandler::Init()
{
    // The exchange empties LaunchLink before the link is followed, so a later Init() doesn't
    // follow it again.
    if (!LaunchLink.empty())
        OnDynamicLink(std::exchange(LaunchLink, {}));
}

const WLLinkSettings& KSDynamicLinksHandler::Settings() const
{
    if (!m_Settings)
        m_Settings = NeedAsset<WLLinkSettings>("links");
    return *m_Settings;
}

std::string KSDynamicLinksHandler::ComputeSaltedSha256Hash(std::string_view text) const
{
    return Digest::Hex(Digest::Sha256(Settings().hashPrefix + std::string(text) + Settings().hashSuffix));
}

std::string KSDynamicLinksHandler::GetInvitationUri(std::int64_t account, InviteMethodType method) const
{
    const WLLinkSettings& settings = Settings();
    // If one of these is empty there is no link at all; GetShortInvitationUri() then stops with an
    // empty shortLink().
    for (const std::string* const needed :
         {&settings.linkAppDomain, &settings.androidPackegeName, &settings.iosBundleId, &settings.iosAppStoreId,
          &settings.socialMediaImageUrl})
        if (needed->empty())
            return {};
    const std::string iv = std::to_string(account), sp = NameOf(method), ts = std::to_string(Time::UtcSeconds());
    // Account 42 inviting by LINE at second 1700000000 gives the query
    // "iv_42_sp_line_ts_1700000000_v_" and then the hash of "42line1700000000", taken between
    // prefix and suffix.
    const std::string invitation = Format("https://{0}?iv_{1}_sp_{2}_ts_{3}_v_{4}", InvitationHost, iv, sp, ts,
                                          ComputeSaltedSha256Hash(iv + sp + ts));
    const std::pair<const char*, std::string> arguments[] = {
        {"link", invitation},
        {"apn", settings.androidPackegeName},
        {"ibi", settings.iosBundleId},
        {"isi", settings.iosAppStoreId},
        {"st", WLLocalization::Get(settings.socialMediaTitleStringId)},
        {"si", settings.socialMediaImageUrl},
        {"dfl", settings.desktopForwardUrl},
    };
    std::string link = "https://" + settings.linkAppDomain + "/";
    for (const auto& [name, value] : arguments)
        if (!value.empty())
            link += Format("{0}{1}={2}", link.ends_with('/') ? "?" : "&", name, Http::Escape(value));
    Log::Info("Generated Raw Dynamic Link: " + link);
    return link;
}

Routine KSDynamicLinksHandler::GetShortInvitationUri(std::int64_t account, InviteMethodType method)
{
    // The long link is put in place first, so shortLink() has something usable during the request
    // and after each failure below.
    m_ShortLink = GetInvitationUri(account, method);
    if (Settings().linkApiKey.empty() || m_ShortLink.empty())
        co_return;
    const nlohmann::json question{{"longDynamicLink", m_ShortLink}, {"suffix", {{"option", "UNGUESSABLE"}}}};
    const std::string address =
        Format("{0}/v1/shortLinks?key={1}", Settings().linkService, Http::Escape(Settings().linkApiKey));
    HttpExchange answer = Http::Send(HttpRequest::PostJson(address, question.dump()));
    co_await answer;
    if (answer.Failed() || answer.Status() != 200) {
        Log::Warning(Format("Unable to generate short dynamic links. isError={0}, responseCode={1}",
                            answer.Failed() ? "True" : "False", answer.Status()));
        co_return;
    }
    if (std::string shortened = ReadShortLink(answer.Text()); !shortened.empty())
        m_ShortLink = std::move(shortened);
    else
        Log::Warning("No \"shortLink\" content in short dynamic links http response.");
}

void KSDynamicLinksHandler::OnDynamicLink(std::string_view address)
{
    Log::Info(Format("====> Received Dynamic Link: {0}", address));
    const WLDeepLinkData link = WLDeepLinkData::Parse(address);
    // The order matters: the invitation itself is the end of the chain, a "link" argument holds a
    // further address to unwrap, and only an address without one is taken for a short link. A path
    // of just "/" is too short to be one. Links to other hosts are passed over silently.
    if (link.scheme != "https")
        Log::Warning(Format("Ignore unrecognized scheme of received dynamic link: {0}", link.scheme));
    else if (link.host == InvitationHost)
        HandleInvitation(address);
    else if (link.host == Settings().linkAppDomain && link.args.contains("link"))
        OnDynamicLink(link.args.at("link"));
    else if (link.host == Settings().linkAppDomain && link.path.size() > 1)
        FollowShortLink(std::string(address));
}

// The link service redirects a short link to the whole one.
void KSDynamicLinksHandler::FollowShortLink(std::string address)
{
    // Redirects stay unfollowed because the Location header of this first answer is itself the
    // whole link.
    Http::Send({.Url = std::move(address), .FollowRedirects = false, .TimeOut = 10}, *this,
               [this](const HttpExchange& answer) {
                   const std::string whole(answer.Header("Location"));
                   // Requires the argument "link", so a redirect straight to another short link is
                   // dropped.
                   if (WLDeepLinkData::Parse(whole).args.contains("link"))
                       OnDynamicLink(whole);
                   else
                       Log::Warning("The short link leads nowhere");
               });
}

std::map<std::string, std::string> KSDynamicLinksHandler::ParseUrlQueryParameters(std::string_view address)
{
    const std::size_t query = address.find('?');
    // Turning "?" into "_" leaves one separator to split at: "?iv_42_sp_line" becomes
    // "_iv_42_sp_line", which pairs iv with 42 and sp with line.
    const std::string parts = Strings::Replace(query == address.npos ? "" : address.substr(query), "?", "_");
    std::map<std::string, std::string> parameters;
    const std::vector<std::string_view> words = Strings::Split(parts, '_');
    // After a pair is stored, the extra step skips its value. Of two equal names the first is
    // kept, and a last word without a partner is ignored.
    for (std::size_t i = 0; i + 1 < words.size(); ++i)
        if (!words[i].empty() && parameters.emplace(words[i], words[i + 1]).second)
            ++i;
    return parameters;
}

void KSDynamicLinksHandler::HandleInvitation(std::string_view address)
{
    std::map<std::string, std::string> parameters = ParseUrlQueryParameters(address);
    for (const char* const name : {"iv", "sp", "ts", "v"})
        if (!parameters.contains(name)) {
            Log::Error("Missing mandatory parameter(s) in invitation dynamic links.");
            return;
        }
    const std::string &iv = parameters["iv"], &sp = parameters["sp"];
    // The tag proves the three parts belong together; the account must also be a 64-bit number,
    // since it is stored as one in text form.
    if (parameters["v"] != ComputeSaltedSha256Hash(iv + sp + parameters["ts"]) || !Numbers::ParseInt64(iv)) {
        Log::Error("Checksum mismatch in invitation dynamic links.");
        return;
    }
    // Stored and saved before the event is raised, so its listeners can already read both values.
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_DL_INVITATION_SRC_ACCOUNT, iv);
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_DL_INVITATION_METHOD, sp);
    StoredSettings::Save();
    OnInvitationLinkEvent();
}
