#include "social/guild/pickers.h"

#include "app/content/sprite_manager.h"
#include "datacenters/data_center.h"
#include "datacenters/guilds/guild_settings.h"
#include "kit/localization.h"
#include "lobby/lobby.h"

REGISTER_COMPONENT(UIGuildMarkWindow, "GuildMarkWindow");
REGISTER_COMPONENT(UILocationWindow, "LocationWindow");

void ShowGuildMarkWindow(std::string background, std::string front, UIGuildMarkWindow::ValueChanged onValueChanged)
{
    UILobby::Instance->DoWork(ShowWindow<UIGuildMarkWindow>("GUILD_MARK_WINDOW", std::move(background),
                                                            std::move(front), std::move(onValueChanged)));
}

void ShowLocationWindow(std::function<void(std::int64_t location)> onValueChanged)
{
    UILobby::Instance->DoWork(ShowWindow<UILocationWindow>("LOCATION_WINDOW", std::move(onValueChanged)));
}

// Emblems

void UIGuildMarkWindow::OnCreate()
{
    UIAnimatedWindow::OnCreate();
    AddChoices(*m_Backgrounds, "GB_", GuildSettings::BackgroundCount, &UIGuildMarkWindow::m_SelectGB);
    AddChoices(*m_Symbols, "GF_", GuildSettings::FrontCount, &UIGuildMarkWindow::m_SelectGF);
}

void UIGuildMarkWindow::AddChoices(SceneObject& root, std::string_view prefix, int count,
                                   std::string UIGuildMarkWindow::*selected)
{
    for (int i = 1; i <= count; ++i) {
        const std::string name = std::string(prefix) + std::to_string(i);
        SceneObject& choice = Instantiate(*m_Choice, &root);
        choice.Name(name);
        choice.GetInChildren<Image>().back()->Sprite(KSSpriteManager::GetSprite(name));
        choice.Get<Button>()->OnClick.Add(*this, [this, selected, name] {
            this->*selected = name;
            m_Mark->Assign(m_SelectGB, m_SelectGF);
        });
    }
}

void UIGuildMarkWindow::Show(std::string background, std::string front, ValueChanged onValueChanged)
{
    m_OriginalGB = background.empty() ? "GB_1" : background;
    m_OriginalGF = front.empty() ? "GF_1" : front;
    m_OnValueChanged = std::move(onValueChanged);
    OnGUIReset();
    UIAnimatedWindow::Show();
}

void UIGuildMarkWindow::OnGUIReset()
{
    m_SelectGB = m_OriginalGB;
    m_SelectGF = m_OriginalGF;
    m_Mark->Assign(m_SelectGB, m_SelectGF);
}

void UIGuildMarkWindow::OnGUIOk()
{
    m_OnValueChanged(m_SelectGB, m_SelectGF);
    Close();
}

// Locations

void UILocationWindow::Show(std::function<void(std::int64_t location)> onValueChanged)
{
    m_OnValueChanged = std::move(onValueChanged);
    std::vector<const CoreObjects::GuildLocation*> locations;
    for (const auto* const location : SheetRows<CoreObjects::GuildLocation>())
        locations.push_back(location);
    m_List->Fill<Button>(std::move(locations), [this](Button& row, const CoreObjects::GuildLocation* location) {
        row.Object().GetInChildren<Label>().front()->Text(WLLocalization::Get(location->NameID().First().ID));
        row.OnClick.Remove(*this);
        row.OnClick.Add(*this, [this, serial = location->SerialNumber()] {
            m_OnValueChanged(serial);
            Close();
        });
    });
    UIAnimatedWindow::Show();
}
