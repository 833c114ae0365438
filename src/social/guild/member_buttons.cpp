#include "social/guild/member_buttons.h"

#include "app/tools/card_labels.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "datacenters/guilds/guild_ranks.h"
#include "kit/localization.h"
#include "social/guild/guild.h"
#include "social/guild/guild_requests.h"
#include "ui/windows/generic_window.h"
#include "ui/windows/message_box.h"

using CoreObjects::EGuildIdentity;

REGISTER_COMPONENT(UIGuildMemberButtons, "GuildMemberButtons");

// Asks first, and closes the profile, which shows the old rank.
static Routine ConfirmMemberChange(int question, Ref<SceneObject> buttons, std::function<void()> change)
{
    const std::string text = WLLocalization::Get(question), yes = WLLocalization::Get(KSGlobalString::CONFIRM),
                      no = WLLocalization::Get(KSGlobalString::CANCEL);
    if (co_await UIMessage::Instance->WaitClick2(text, yes, no, false) != UIMessage::BUTTON_1)
        co_return;
    change();
    if (auto* const profile = buttons ? buttons->GetInParents<UIGenericWindow>() : nullptr)
        profile->Close();
}

void UIGuildMemberButtons::Assign(const CoreObjects::PlayerView& view)
{
    const EGuildIdentity own = DataCenter::Account().GuildIdentity(), member = view.GuildIdentity();
    const std::int64_t player = view.PlayerID();
    const bool isMember =
        UIGuild::HasGuild() && !view.GuildName().empty() && view.BelongGuild().First() == UIGuild::GuildID();
    const auto show = [&](const Ref<Button>& button, bool isAllowed, int question, std::function<void()> change) {
        SetActive(button, isMember && isAllowed);
        button->OnClick.Remove(*this);
        button->OnClick.Add(*this,
                            [this, question, change] { StartTask(ConfirmMemberChange(question, Object(), change)); });
        return isMember && isAllowed;
    };
    const auto changeRank = [&](const Ref<Button>& button, std::optional<EGuildIdentity> rank) {
        return show(button, rank.has_value(), KSGlobalString::GUILD_CHANGE_ROLL_CONFIRM,
                    [player, rank] { Guilds::GuildChangeRole(player, *rank); });
    };
    const bool canPromote = changeRank(m_Promote, GuildRanks::Promoted(own, member));
    const bool canDemote = changeRank(m_Demote, GuildRanks::Demoted(own, member));
    const bool canKick = show(m_Kick, GuildRanks::CanKick(own, member), KSGlobalString::GUILD_DETAIL_KICK_CONFIRM,
                              [player] { Guilds::DropGuild(player); });
    Object().Active(canPromote || canDemote || canKick);
}
