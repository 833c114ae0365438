#include "battle/result/victory_window.h"

#include "app/content/sprite_manager.h"
#include "battle/result/result_report.h"
#include "coreobjects/records/missions.h"
#include "datacenters/chests/chest_config.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"
#include "lobby/goods/goods_look.h"

REGISTER_COMPONENT(KSUIBattleResultWin, "VictoryWindow");

void KSUIBattleResultWin::Show(const ResultReport& report, const CoreObjects::Mission* mission)
{
    constexpr int ExperienceText = 1600013004;
    Object().Active(true);
    AudioManager::PlayBGM(m_BGM);
    if (report.FirstClearChest() != CoreID::Empty)
        AddFirstClearReward(report.FirstClearChest());
    if (report.BattleChest() != CoreID::Empty)
        m_Reward->Add(report.BattleChest());
    if (mission && mission->Exp() > 0) {
        m_Reward->Add(KSSpriteManager::GetSprite("experience"), "×{0}", mission->Exp(), 0,
                      WLLocalization::Get(ExperienceText));
    }
}

// Picks the icon by its best item.
void KSUIBattleResultWin::AddFirstClearReward(const CoreID& chest)
{
    constexpr int FirstClearText = 1600013003;
    const auto contents = KSChestConfigDataCenter::GetChestConfig(chest);
    const std::string name = WLLocalization::Get(FirstClearText);
    const std::array amounts{contents.StoneMin, contents.Legendary_NumMax, contents.Epic_NumMax, contents.Rare_NumMax};
    for (std::size_t i = 0; i < amounts.size(); ++i) {
        if (amounts[i] > 0)
            return m_Reward->Add(m_FirstWinSprites.at(i), "×{0}", amounts[i], 0, name);
    }
    m_Reward->AddItem().Show(GoodsLook::Of(chest).Picture, {}, 0, name);
}

Routine KSUIBattleResultWin::ShowStars(int stars)
{
    SetActive(m_Stars, true);
    for (int i = 0; i < std::min<int>(stars, std::ssize(m_StartAnimations)); ++i) {
        SetActive(m_StartAnimations[i], true);
        AudioManager::PlaySound(m_StarSound);
        co_await Seconds(0.3);
    }
}
