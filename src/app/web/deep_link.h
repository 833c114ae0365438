// Links in web pages that lead to a page of the lobby: "brightfall://deeplink.ingame/lobby?cmd=goto&val=page-shop".
#pragma once

#include "kit/observable.h"

#include <map>
#include <string>

struct WLDeepLinkData
{
    std::string scheme; // in lower case
    std::string host;
    std::string path; // empty, or beginning with "/"
    std::map<std::string, std::string> args;

    static WLDeepLinkData Parse(std::string_view address);
};

namespace WLDeepLink {

constexpr std::string_view Scheme = "brightfall";

// The pending link.
KSSubjectBehaviour<WLDeepLinkData>& linkBehaviour();

// Follows the pending link, if there is one, and clears it.
void Execute();

// Each page of the lobby registers its opener, for the owner's lifetime. The names are listed in the .cpp file.
void AddPage(std::string name, Ref<EngineObject> owner, std::function<void()> open);

} // namespace WLDeepLink
