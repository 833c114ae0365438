/*
 * Takes link addresses apart and leads a pending link to the opener registered for its page. The
 * pending link and the pages share one state object, fetched from the current session. A caller
 * puts a link into linkBehaviour() and then calls Execute(), which takes it out, checks host, path
 * and command, and passes the page's name to Goto().
 */
#include "app/web/deep_link.h"

#include "base/format.h"
#include "base/log.h"
#include "base/strings.h"
#include "net/client/session.h"

#include <algorithm>
#include <charconv>

namespace {

std::string PercentDecoded(std::string_view text)
{
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char byte = 0;
        const char* const digits = text.data() + i + 1;
        // Both characters after the sign must be hex digits: "%41" gives "A", while "%4" and "%zz"
        // stay as they are.
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            decoded += static_cast<char>(byte);
            i += 2;
        } else {
            decoded += text[i] == '+' ? ' ' : text[i];
        }
    }
    return decoded;
}

// Splits at the first separator; without one, returns the whole text and an empty one.
std::pair<std::string_view, std::string_view> CutAt(std::string_view text, std::string_view separator)
{
    const std::size_t at = text.find(separator);
    return {text.substr(0, at), at == text.npos ? "" : text.substr(at + separator.size())};
}

} // namespace

WLDeepLinkData WLDeepLinkData::Parse(std::string_view address)
{
    // Without "://" the whole address becomes the scheme, and host and path stay empty.
    const auto [scheme, rest] = CutAt(address, "://");
    const auto [place, query] = CutAt(rest, "?");
    const std::string_view host = CutAt(place, "/").first;
    WLDeepLinkData link{Strings::ToLower(scheme), std::string(host), std::string(place.substr(host.size())), {}};
    for (const std::string_view argument : Strings::Split(query, '&')) {
        // Decoding comes after the cuts, so an escaped "&" or "=" stays within its value. A name
        // without "=" gets an empty value, and the last of two equal names wins.
        if (const auto [name, value] = CutAt(argument, "="); !name.empty())
            link.args[PercentDecoded(name)] = PercentDecoded(value);
    }
    return link;
}

namespace WLDeepLink {

namespace {

constexpr std::string_view PageNames[] = {"page-town",        "page-shop", "page-shop-stone", "page-shop-gold",
                                          "page-shop-zodiac", "page-card", "page-guild",      "page-league"};

struct LinkState
{
    struct Page
    {
        Ref<EngineObject> Owner;
        std::function<void()> Open;
    };

    KSSubjectBehaviour<WLDeepLinkData> Pending;
    std::map<std::string, Page> Pages;
};

LinkState& GetLinkState() { return WLClient::Session::Current().Get<LinkState>(); }

bool HasLobby()
{
    return std::ranges::any_of(GetLinkState().Pages,
                               [](const auto& page) { return static_cast<bool>(page.second.Owner); });
}

void Goto(const std::string& name)
{
    // The test comes before the lookup because operator[] adds an entry for a missing name. A
    // known page that nobody registered so gets an entry without an owner, which isn't opened.
    // Copying the page keeps its opener alive should it replace its own entry while it runs.
    if (std::ranges::count(PageNames, name) == 0)
        Log::Error(Format("[WLDeepLink] unknown goto page of link to '{0}'", name));
    else if (const LinkState::Page page = GetLinkState().Pages[name]; page.Owner)
        page.Open();
}

} // namespace

KSSubjectBehaviour<WLDeepLinkData>& linkBehaviour() { return GetLinkState().Pending; }

void Execute()
{
    std::optional<WLDeepLinkData> link = linkBehaviour().Value();
    if (!link)
        return;
    // Cleared before the checks, so a link is used up even when they refuse it.
    linkBehaviour().Reset();
    Log::Warning(Format("[WLDeepLink] got link behaviour: host={0} path={1}", link->host, link->path));
    // starts_with() counts as 0 or 1 here, so at most one leading backslash is dropped.
    const std::string path = Strings::ToLower(link->path.substr(link->path.starts_with('\\')));
    if (Strings::ToLower(link->host) != "deeplink.ingame" || path != "/lobby" || !HasLobby() ||
        !link->args.contains("cmd"))
        return;
    // A missing "val" reads as an empty name, which Goto() logs as unknown.
    if (const std::string command = Strings::ToLower(link->args["cmd"]); command == "goto")
        Goto(Strings::ToLower(link->args["val"]));
    else
        Log::Error(Format("[WLDeepLink] unknown commend of link to '{0}'", command));
}

void AddPage(std::string name, Ref<EngineObject> owner, std::function<void()> open)
{
    GetLinkState().Pages[std::move(name)] = {owner, std::move(open)};
}

} // namespace WLDeepLink
