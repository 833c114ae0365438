// Emotes: the picker, and each player's speech bubble. An emote travels as an action word, so everybody sees it in the
// same turn.
#pragma once

#include "battle/hud/hud_part.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

// A face or a phrase.
struct WLEmojiAsset
{
    static void Describe(auto& type)
    {
        type.Field("Picture", &WLEmojiAsset::Picture);
        type.Field("StringID", &WLEmojiAsset::StringID);
        type.Field("Sound", &WLEmojiAsset::Audio);
    }

    Asset<Texture> Picture;
    int StringID = 0;
    Asset<Sound> Audio;
};
using WLEmojiCollection = std::vector<WLEmojiAsset>; // by emote index

// Shows one emote, on a button of the picker or in a bubble.
class WLEmoji final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Picture", &WLEmoji::m_Picture);
        type.Field("Text", &WLEmoji::m_Text);
    }

    void Show(const WLEmojiAsset& emote);

private:
    Ref<Image> m_Picture;
    Ref<Label> m_Text;
};

class WLEmojiSystem final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Faces", &WLEmojiSystem::m_EmojiAssets);
        type.Field("Phrases", &WLEmojiSystem::m_TextCollections);
        type.Field("Button", &WLEmojiSystem::m_Button);
        type.Field("Picker", &WLEmojiSystem::m_Picker);
        type.Field("Option", &WLEmojiSystem::m_OptionPrefab);
        type.Field("FaceList", &WLEmojiSystem::m_EmojiList);
        type.Field("PhraseList", &WLEmojiSystem::m_EmojiTextList);
        type.Field("Dialogs", &WLEmojiSystem::m_EmojiDialogs);
        type.Field("OpponentSwitch", &WLEmojiSystem::m_OpponentDialogSwitch);
        type.Method("TogglePicker", &WLEmojiSystem::TogglePicker);
    }

    // Shows nothing for an unknown emote, or for a muted opponent.
    void ShowDialog(int caster, WLBattlePlayerID player);

    void OnEvent(const BattleEvent& event) override;
    bool CloseOpened() override;

private:
    void Begin() override;
    void TogglePicker() { SetActive(m_Picker, !m_Picker->Active()); }
    void AddOptions(SceneObject& list, KSLSAction::EmoteClass emoteClass);
    std::span<const WLEmojiAsset> Collection(WLBattlePlayerID player, KSLSAction::EmoteClass emoteClass) const;

    std::vector<WLEmojiCollection> m_EmojiAssets; // by RACE_TYPE
    WLEmojiCollection m_TextCollections;
    Ref<SceneObject> m_Button, m_Picker;
    Asset<Template> m_OptionPrefab;
    Ref<SceneObject> m_EmojiList, m_EmojiTextList;
    std::vector<Ref<WLEmoji>> m_EmojiDialogs; // by HUD slot; each hides itself by its animation
    Ref<Toggle> m_OpponentDialogSwitch;
};
