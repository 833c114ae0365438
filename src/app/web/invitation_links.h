// Invitation links. One names the player who invites, the channel and the time, with an integrity tag, and is wrapped
// by a link service that opens the installed game or leads to the store. The settings are in content/links.yaml.
#pragma once

#include "engine/core/assets/described_asset.h"
#include "engine/core/event.h"
#include "engine/core/routine.h"
#include "kit/iks_singleton.h"

#include <map>

class WLLinkSettings final : public DescribedAsset<WLLinkSettings>
{
public:
    static constexpr std::string_view Folder = "";

    static void Describe(auto& type)
    {
        type.Field("LinkAppDomain", &WLLinkSettings::linkAppDomain);
        type.Field("LinkService", &WLLinkSettings::linkService);
        type.Field("LinkApiKey", &WLLinkSettings::linkApiKey);
        type.Field("AndroidPackageName", &WLLinkSettings::androidPackegeName);
        type.Field("IosBundleId", &WLLinkSettings::iosBundleId);
        type.Field("IosAppStoreId", &WLLinkSettings::iosAppStoreId);
        type.Field("SocialMediaTitleStringId", &WLLinkSettings::socialMediaTitleStringId);
        type.Field("SocialMediaImageUrl", &WLLinkSettings::socialMediaImageUrl);
        type.Field("DesktopForwardUrl", &WLLinkSettings::desktopForwardUrl);
        type.Field("HashPrefix", &WLLinkSettings::hashPrefix);
        type.Field("HashSuffix", &WLLinkSettings::hashSuffix);
    }

    std::string linkAppDomain;
    std::string linkService, linkApiKey; // Without a key, links aren't shortened.
    std::string androidPackegeName, iosBundleId, iosAppStoreId;
    int socialMediaTitleStringId = 0;
    std::string socialMediaImageUrl;
    std::string desktopForwardUrl;      // Optional.
    std::string hashPrefix, hashSuffix; // The same in every client, since each checks the others' links.
};

class KSDynamicLinksHandler final : public IKSSingleton<KSDynamicLinksHandler>
{
public:
    enum class InviteMethodType
    {
        Manual,
        Facebook,
        LINE,
        WeChat
    };

    // A link that the game is started with. It is followed once the handler exists.
    static inline std::string LaunchLink;

    // Builds the link into shortLink(), and has it shortened if possible.
    Routine GetShortInvitationUri(std::int64_t account, InviteMethodType method);
    const std::string& shortLink() const { return m_ShortLink; }

    std::string GetInvitationUri(std::int64_t account, InviteMethodType method) const; // Empty without settings.

    // Takes a wrapped link or the one inside it. An invitation is stored for the next login.
    void OnDynamicLink(std::string_view address);
    void FollowShortLink(std::string address);
    Event<> OnInvitationLinkEvent; // A valid one has been stored.

    static std::map<std::string, std::string> ParseUrlQueryParameters(std::string_view address);
    std::string ComputeSaltedSha256Hash(std::string_view text) const;

private:
    void Init() override;
    void HandleInvitation(std::string_view address);
    const WLLinkSettings& Settings() const;

    mutable Asset<WLLinkSettings> m_Settings; // Loaded with the first link.
    std::string m_ShortLink;
};
