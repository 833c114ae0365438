#include "battle/hud/emotes/emotes.h"

#include "engine/ui/controls/button.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"

REGISTER_COMPONENT(WLEmoji, "Emoji");
REGISTER_COMPONENT(WLEmojiSystem, "EmojiSystem");

void WLEmoji::Show(const WLEmojiAsset& emote)
{
    SetActive(m_Picture, emote.Picture != nullptr);
    SetActive(m_Text, emote.StringID != 0);
    SetSprite(m_Picture, emote.Picture);
    SetText(m_Text, WLLocalization::Get(emote.StringID));
}

void WLEmojiSystem::Begin()
{
    SetActive(m_Button, Module().Rules().IsPlayed);
    AddOptions(*m_EmojiList, KSLSAction::EmoteClass::Emoji);
    AddOptions(*m_EmojiTextList, KSLSAction::EmoteClass::Text);
}

void WLEmojiSystem::AddOptions(SceneObject& list, KSLSAction::EmoteClass emoteClass)
{
    int index = 0;
    for (const WLEmojiAsset& emote : Collection(MainID(), emoteClass)) {
        const SceneObject& option = Instantiate(*m_OptionPrefab, &list);
        option.Get<WLEmoji>()->Show(emote);
        option.Get<Button>()->OnClick.Add(*this, [this, index, emoteClass] {
            if (Module().TakesInput())
                Module().Controller().Emote(index, emoteClass);
            SetActive(m_Picker, false);
        });
        ++index;
    }
}

std::span<const WLEmojiAsset> WLEmojiSystem::Collection(WLBattlePlayerID player,
                                                        KSLSAction::EmoteClass emoteClass) const
{
    const auto race = static_cast<std::size_t>(Battle().Player(player).Race);
    if (emoteClass == KSLSAction::EmoteClass::Emoji && race < m_EmojiAssets.size())
        return m_EmojiAssets[race];
    if (emoteClass == KSLSAction::EmoteClass::Text)
        return m_TextCollections;
    return {};
}

void WLEmojiSystem::OnEvent(const BattleEvent& event)
{
    if (event.Type == BattleEvent::Kind::Emote)
        ShowDialog(event.Value, event.Player);
}

bool WLEmojiSystem::CloseOpened()
{
    const bool isOpen = m_Picker->Active();
    SetActive(m_Picker, false);
    return isOpen;
}

void WLEmojiSystem::ShowDialog(int caster, WLBattlePlayerID player)
{
    const auto emotes = Collection(player, KSLSAction::KlassOfEmote(caster));
    const auto index = static_cast<std::size_t>(KSLSAction::IndexOfEmote(caster));
    if (index >= emotes.size() || (!IsOurs(player) && !m_OpponentDialogSwitch->On()))
        return;
    WLEmoji& dialog = *m_EmojiDialogs[HudSlot(player)];
    dialog.Object().Active(true);
    dialog.Show(emotes[index]);
    dialog.Object().Get<Animator>()->Play("Show");
    AudioManager::PlaySound(emotes[index].Audio);
}
