// The chat of the player's guild: what members say, ask for, offer and play. It is fetched every few seconds while the
// guild page is shown, and merged into the list, which keeps its place.
#pragma once

#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/list_view.h"
#include "social/guild/chat_cells.h"

class UIGuildChat final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("List", &UIGuildChat::m_Controller);
        type.Field("Input", &UIGuildChat::m_InputField);
        type.Field("Mark", &UIGuildChat::m_Mark);
        type.Field("GuildName", &UIGuildChat::m_NameText);
        type.Field("Trophies", &UIGuildChat::m_TrophiesText);
        type.Field("Online", &UIGuildChat::m_OnLineText);
        type.Field("RequestCooldown", &UIGuildChat::m_DonateRequestTimer);
        type.Field("RequestsAbove", &UIGuildChat::m_TipAbove);
        type.Field("RequestsBelow", &UIGuildChat::m_TipBelow);
        type.Field("ToEnd", &UIGuildChat::m_ToEnd);
        type.Field("Coins", &UIGuildChat::m_5CoinObjects);
        type.Method("Say", &UIGuildChat::OnGUISaySubmit);
        type.Method("AskForCards", &UIGuildChat::OnGUIDonateRequest);
        type.Method("ShowGuild", &UIGuildChat::OnGUIGuildActivityWindow);
        type.Method("ShowFriendly", &UIGuildChat::OnGUIShowFriendly);
        type.Method("GotoRequestAbove", &UIGuildChat::GotoRequestAbove);
        type.Method("GotoRequestBelow", &UIGuildChat::GotoRequestBelow);
        type.Method("GotoEnd", &UIGuildChat::GotoEnd);
    }

    // The entries as the server sends them. The list follows new ones if its end is in view, or if it must.
    void RefreshList(const std::vector<std::string>& msgs, bool isForcedToEnd);
    void ClearAll(); // The player is in another guild, or in none.

    void PopCoins(int count, int bonus); // For each card that the player has given.

    void OnPageEnter();
    void OnPageLeave();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { Leave(); }
    void OnLateUpdate() override;

private:
    using Model = std::shared_ptr<ChatModel>;

    void Enter();
    void Leave();
    Routine CoQuery();
    Routine CoSay();

    void AddMarker(std::vector<KSGuildChatCenter::CGuildChatBase>& entries);
    void UpdateList(const std::vector<KSGuildChatCenter::CGuildChatBase>& entries);
    void RemoveAt(std::size_t index);
    Routine CoExpire(Model request);
    int IndexOf(const Model& model) const; // -1: it is gone.
    void ShowHeader();
    Routine CoPopCoin(std::string text, float delay);

    bool IsOpenRequest(std::size_t index) const;
    bool IsBottomVisible() const;
    void KeepEndInView();
    void ShowTips();
    void ScrollTo(int index, float place, float seconds);

    void OnGUISaySubmit();
    void OnGUIDonateRequest();
    void OnGUIGuildActivityWindow();
    void OnGUIShowFriendly();
    void GotoRequestAbove();
    void GotoRequestBelow();
    void GotoEnd();

    Ref<ListView> m_Controller; // Its cells are in the order of EGuildChatType, and then the player's own lines.
    Ref<InputFieldEx> m_InputField;
    Ref<UIGuildMark> m_Mark;
    Ref<Label> m_NameText, m_TrophiesText, m_OnLineText;
    Ref<UICountdown> m_DonateRequestTimer;        // Until the player may ask for cards again.
    Ref<Label> m_TipAbove, m_TipBelow;            // On buttons: the number of open requests out of view.
    Ref<SceneObject> m_ToEnd;                     // Leads to the end, unless there is a request below.
    std::vector<Ref<SceneObject>> m_5CoinObjects; // Each shows its label and hides itself.

    std::vector<Model> m_ChatBaseCache; // The items of the list.
    std::vector<std::string> m_Unsaid;  // The lines that the player has sent, until the server has them.
    std::int64_t m_LastNewsDate = 0;    // The last entry that the player has read.
    bool m_AddLatestNews = false;
    bool m_IsShown = false;
    bool m_WasAtEnd = true; // In the last frame.
    float m_ViewHeight = 0; // The list's.
    KSObjectCoroutine m_Query{*this}, m_Say{*this};
    Tweening m_Scrolling;
    RecordWatch m_Records;
};
