// Links that open the game to bind the player's account on a social network: "…?action=line_bind&psid=123".
// The shipped game doesn't follow them.
#pragma once

#include <map>
#include <string>
#include <string_view>

namespace Kestova::SocialManagement::UrlSchemeManager {

void ParseURL(std::string_view url); // Follows the link.

// The last link.
const std::string& UrlRawData();
const std::map<std::string, std::string>& UrlData(); // Its query parameters.
std::string Action();

} // namespace Kestova::SocialManagement::UrlSchemeManager
