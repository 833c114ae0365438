#include "app/start/loading_tip.h"

#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "kit/assetbundles/resource_bundle.h"
#include "kit/chance.h"
#include "kit/localization.h"

using CoreObjects::ETipType;
using CoreObjects::GameTip;
using KESTOVA::AssetBundles::ResourceBundle;

REGISTER_COMPONENT(UIGameTip, "GameTip");

std::vector<const GameTip*> UIGameTip::Candidates() const
{
    const CoreObjects::Account* account = DataCenter::Outside.Account();
    const int arena = account ? KSArenaConfigDataCenter::GetArena(account->Trophy()) : 0;
    std::vector<const GameTip*> candidates;
    for (const GameTip* tip : SheetRows<GameTip>())
        if ((tip->Type() == ETipType::None || tip->Type() == m_Type) && tip->Arena() <= arena)
            candidates.push_back(tip);
    return candidates;
}

void UIGameTip::Refresh()
{
    const auto candidates = Candidates();
    if (candidates.empty())
        return;
    const GameTip& tip = *candidates[Chance::Below(static_cast<int>(candidates.size()))];
    SetText(m_Text, WLLocalization::Get(tip.StringID()));
    SetActive(m_Frame, true);
    ShowPicture(tip.Prefab());
}

void UIGameTip::ShowPicture(const std::string& prefab)
{
    Destroy(m_Picture.Get());
    m_Picture = nullptr;
    if (prefab.empty() || !m_PictureRoot)
        return;
    if (const auto original = ResourceBundle::Load<Template>("resource/loading/" + prefab))
        m_Picture = Instantiate(*original, m_PictureRoot.Get());
}
