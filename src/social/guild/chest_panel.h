// The guild's chest on the chat page: the countdown to its next period, the crowns that fill it, and its reward.
#pragma once

#include "engine/animation/tween.h"
#include "kit/coroutines.h"
#include "lobby/goods/countdown.h"
#include "net/client/record_watch.h"
#include "social/guild/chest_progress.h"

class Label;
class RectTransform;

class UIGuildChest final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Panel", &UIGuildChest::m_GuildChestRoot);
        type.Field("ComingSoon", &UIGuildChest::m_ComingSoon);
        type.Field("Running", &UIGuildChest::m_Start);
        type.Field("Reward", &UIGuildChest::m_End);
        type.Field("StartTimer", &UIGuildChest::m_StartUpTimer);
        type.Field("EndTimer", &UIGuildChest::m_EndUpTimer);
        type.Field("Fill", &UIGuildChest::m_CrownAmount);
        type.Field("Crowns", &UIGuildChest::m_CrownNum);
        type.Field("Gained", &UIGuildChest::m_CrownAdd);
        type.Field("Steps", &UIGuildChest::m_ChestStep);
        type.Field("Chest", &UIGuildChest::m_ChestDummy);
        type.Method("Receive", &UIGuildChest::OnGUIChestReceive);
        type.Method("ShowChestInfo", &UIGuildChest::OnGUIPopChestInfo);
    }

    void OnDisable() override { m_AddCrown.Reset(); }
    void OnLateUpdate() override;

private:
    // The progress that the player has seen, which is stored: what came since then is counted up.
    struct PrefsChatSave
    {
        static void Describe(auto& type)
        {
            type.Field("PrevChestLevel", &PrefsChatSave::PrevChestLevel);
            type.Field("PrevChestCount", &PrefsChatSave::PrevChestCount);
            type.Field("PrevChestAmount", &PrefsChatSave::PrevChestAmount);
        }
        int PrevChestLevel = 0, PrevChestCount = 0;
        float PrevChestAmount = 0;
    };

    void Refresh(const CoreObjects::Guild& guild, std::int64_t now);
    void ShowProgress(const GuildChestProgress& progress);
    void ShowCrowns(const GuildChestProgress& progress);
    void ShowStep(const GuildChestProgress& progress);
    Routine CoAddCrown(GuildChestProgress progress, int gained);
    void OnGUIChestReceive();
    void OnGUIPopChestInfo();

    Ref<SceneObject> m_GuildChestRoot;
    Ref<SceneObject> m_ComingSoon, m_Start, m_End; // At most one is shown; without one the panel takes no room.
    Ref<UICountdown> m_StartUpTimer, m_EndUpTimer;
    Ref<RectTransform> m_CrownAmount; // Fills its track from the left.
    Ref<Label> m_CrownNum, m_CrownAdd;
    std::vector<Ref<Label>> m_ChestStep;
    Ref<RectTransform> m_ChestDummy;

    GuildChestProgress m_Filled{nullptr, 0, 0}; // Of the waiting reward, or in the running period.
    std::int64_t m_Refreshed = 0;               // The second in which it last looked at the time.
    RecordWatch m_Records;
    KSObjectCoroutine m_AddCrown{*this};
};
