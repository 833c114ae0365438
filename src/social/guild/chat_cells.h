// The cells of the guild's chat, one class for each kind of entry: templates social/guild/chat/…
#pragma once

#include "datacenters/guilds/guild_chat.h"
#include "engine/animation/tween.h"
#include "engine/ui/text/label.h"
#include "lobby/goods/card_view.h"
#include "lobby/goods/countdown.h"
#include "lobby/goods/guild_mark.h"
#include "ui/widgets/chroma.h"

// An entry as the chat shows it.
struct ChatModel
{
    KSGuildChatCenter::CGuildChatBase Value = {};
    bool IsNew = false;       // It has come while the chat was shown.
    bool HasEntered = false;  // Its cell has played its entrance.
    bool IsExpired = false;   // For a request for cards: it is complete, and goes.
    int LastNumber = 0;       // The count that its cell has reached.
    int DonateClickCount = 0; // Cards that the player gives, but that aren't sent yet.
};

enum class UIGuildChatItemAlignment
{
    Center,
    Left,
    Right
};
inline EnumNames Names(UIGuildChatItemAlignment) { return {"Center", "Left", "Right"}; }

class UIGuildChatBase : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Alignment", &UIGuildChatBase::m_Alignment);
        type.Field("Body", &UIGuildChatBase::m_Body);
        type.Field("Name", &UIGuildChatBase::m_Name);
        type.Field("Ago", &UIGuildChatBase::m_Ago);
        type.Method("ShowPlayer", &UIGuildChatBase::OnGUIShowUserInfo);
    }

    void Assign(const std::shared_ptr<ChatModel>& model); // Again after each change of the entry.

    static std::string Ago2String(std::int64_t seconds);

protected:
    virtual void Refresh() = 0;
    template <class Kind> const Kind& Entry() const { return *m_Model->Value.As<Kind>(); }
    void ShowSender(std::int64_t accID, std::string_view name);

    std::shared_ptr<ChatModel> m_Model;
    std::int64_t m_AccID = 0; // The player that the entry is about.
    Ref<Label> m_Name;

private:
    void PlayEntrance();
    void OnGUIShowUserInfo();

    UIGuildChatItemAlignment m_Alignment{}; // The side on which it appears.
    Ref<RectTransform> m_Body;              // The cell's content.
    Ref<Label> m_Ago;
    Tweening m_Entrance;
    std::optional<Vec2> m_Home; // Where the body belongs, once it has slid in.
};

class UIGuildChatTalk final : public UIGuildChatBase
{
public:
    static void Describe(auto& type)
    {
        UIGuildChatBase::Describe(type);
        type.Field("Text", &UIGuildChatTalk::m_Text);
        type.Field("Rank", &UIGuildChatTalk::m_Identity);
    }

private:
    void Refresh() override;

    Ref<Label> m_Text, m_Identity;
};

class UIGuildChatSystem final : public UIGuildChatBase
{
public:
    static void Describe(auto& type)
    {
        UIGuildChatBase::Describe(type);
        type.Field("Text", &UIGuildChatSystem::m_Text);
        type.Field("TextTints", &UIGuildChatSystem::m_TextColor);
        type.Field("Back", &UIGuildChatSystem::m_BK);
        type.Field("BackTints", &UIGuildChatSystem::m_ImgColor);
    }

private:
    void Refresh() override;

    Ref<Label> m_Text;
    Ref<Image> m_BK;
    std::vector<Color> m_TextColor, m_ImgColor; // By EGuildSystemType.
};

// The marker between what the player has read and what is new.
class UIGuildChatNews final : public UIGuildChatBase
{
public:
    static void Describe(auto& type) { UIGuildChatBase::Describe(type); }

private:
    void Refresh() override {}
};

class UIGuildChatJoin final : public UIGuildChatBase
{
public:
    static void Describe(auto& type)
    {
        UIGuildChatBase::Describe(type);
        type.Field("Buttons", &UIGuildChatJoin::m_Buttons);
        type.Method("Accept", &UIGuildChatJoin::OnGUIAccept);
        type.Method("Decline", &UIGuildChatJoin::OnGUIDecline);
    }

private:
    void Refresh() override;
    void OnGUIAccept() { Answer(true); }
    void OnGUIDecline() { Answer(false); }
    void Answer(bool isAccept);

    std::vector<Ref<UIChroma>> m_Buttons; // Grey for those who may not answer.
};

class UIGuildChatDonate final : public UIGuildChatBase
{
public:
    static void Describe(auto& type)
    {
        UIGuildChatBase::Describe(type);
        type.Field("What", &UIGuildChatDonate::m_What);
        type.Field("Card", &UIGuildChatDonate::m_Card);
        type.Field("Received", &UIGuildChatDonate::m_RatioValue);
        type.Field("Fill", &UIGuildChatDonate::m_ImgRatio);
        type.Field("Given", &UIGuildChatDonate::m_DonateNumber);
        type.Field("Cooldown", &UIGuildChatDonate::m_Cooldown);
        type.Field("GiveButton", &UIGuildChatDonate::m_Chroma);
        type.Method("Give", &UIGuildChatDonate::OnGUIDonate);
        type.Method("ShowLimits", &UIGuildChatDonate::OnGUIShowDonateRefresh);
    }

    void OnCreate() override;

private:
    void Refresh() override;
    void ShowNumber();
    void OnGUIDonate();
    void OnGUIShowDonateRefresh();

    Ref<UICardInfoVisual> m_Card;
    Ref<Label> m_What, m_RatioValue, m_DonateNumber;
    Ref<RectTransform> m_ImgRatio; // Fills its track from the left.
    Ref<UICountdown> m_Cooldown;   // While the player has given all that a day allows.
    Ref<UIChroma> m_Chroma;        // Grey while the player can't give one more.
    Tweening m_Counting;
};

class UIGuildChatMatch final : public UIGuildChatBase
{
public:
    static void Describe(auto& type)
    {
        UIGuildChatBase::Describe(type);
        type.Field("GameType", &UIGuildChatMatch::m_GameType);
        type.Field("JoinCaption", &UIGuildChatMatch::m_ButtonLabel);
        type.Field("Deck", &UIGuildChatMatch::m_CardDeckRoot);
        type.Field("Race", &UIGuildChatMatch::m_Race);
        type.Field("RaceSprites", &UIGuildChatMatch::m_RaceSprites);
        type.Field("Cards", &UIGuildChatMatch::m_Cards);
        type.Method("JoinMatch", &UIGuildChatMatch::OnGUIJoin);
    }

private:
    void Refresh() override;
    void OnGUIJoin();

    Ref<Label> m_GameType, m_ButtonLabel;
    Ref<SceneObject> m_CardDeckRoot; // A partner's race and cards.
    Ref<Image> m_Race;
    std::vector<Asset<Texture>> m_RaceSprites;
    std::vector<Ref<UICardInfoVisual>> m_Cards;
};

// A member's match, while it runs and afterwards.
class UIGuildChatShare final : public UIGuildChatBase
{
public:
    struct Player
    {
        static void Describe(auto& type)
        {
            type.Field("Row", &Player::Row);
            type.Field("Mark", &Player::Mark);
            type.Field("Guild", &Player::Guild);
            type.Field("Name", &Player::Name);
        }
        void Assign(const KSGuildChatCenter::CGuildLiveAndShareInfo* player) const; // Null: there is none.

        Ref<SceneObject> Row;
        Ref<UIGuildMark> Mark;
        Ref<Label> Guild, Name;
    };

    static void Describe(auto& type)
    {
        UIGuildChatBase::Describe(type);
        type.Field("Title", &UIGuildChatShare::m_Title);
        type.Field("GameType", &UIGuildChatShare::m_GameType);
        type.Field("GameTypeSprites", &UIGuildChatShare::m_2V2Sprites);
        type.Field("Left", &UIGuildChatShare::m_Left);
        type.Field("Right", &UIGuildChatShare::m_Right);
        type.Field("ReplayButton", &UIGuildChatShare::m_ReplayBtn);
        type.Field("ReplayCaption", &UIGuildChatShare::m_ReplayCaption);
        type.Field("InfoButton", &UIGuildChatShare::m_MemberInfo);
        type.Method("Replay", &UIGuildChatShare::OnGUIReplay);
        type.Method("ShowRecord", &UIGuildChatShare::OnGUIRecordInfo);
    }

private:
    void Refresh() override;
    const KSGuildChatCenter::CGuildLive& Match() const;
    void OnGUIReplay();
    void OnGUIRecordInfo();

    Ref<Label> m_Title, m_ReplayCaption;
    Ref<Image> m_GameType;
    std::vector<Asset<Texture>> m_2V2Sprites; // For two players, and for four.
    std::vector<Player> m_Left, m_Right;
    Ref<Button> m_ReplayBtn;
    Ref<SceneObject> m_MemberInfo; // Only for a match that is over.
};
