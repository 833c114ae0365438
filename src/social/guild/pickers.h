// The windows in which a guild's emblem and location are chosen. They report the choice to whoever opened them last;
// closing one chooses nothing.
#pragma once

#include "engine/core/assets/templates.h"
#include "engine/ui/controls/list_view.h"
#include "lobby/goods/guild_mark.h"
#include "ui/windows/animated_window.h"

#include <functional>

// GUILD_MARK_WINDOW: sprite names of backgrounds and symbols.
class UIGuildMarkWindow final : public UIAnimatedWindow
{
public:
    using ValueChanged = std::function<void(const std::string& background, const std::string& front)>;

    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Mark", &UIGuildMarkWindow::m_Mark);
        type.Field("Backgrounds", &UIGuildMarkWindow::m_Backgrounds);
        type.Field("Symbols", &UIGuildMarkWindow::m_Symbols);
        type.Field("Choice", &UIGuildMarkWindow::m_Choice);
        type.Method("Reset", &UIGuildMarkWindow::OnGUIReset);
        type.Method("Confirm", &UIGuildMarkWindow::OnGUIOk);
    }

    void Show(std::string background, std::string front, ValueChanged onValueChanged);

    void OnCreate() override;

private:
    void AddChoices(SceneObject& root, std::string_view prefix, int count, std::string UIGuildMarkWindow::*selected);
    void OnGUIReset();
    void OnGUIOk();

    Ref<UIGuildMark> m_Mark;
    Ref<SceneObject> m_Backgrounds, m_Symbols;
    Asset<Template> m_Choice; // A Button with an Image.
    std::string m_OriginalGB, m_OriginalGF;
    std::string m_SelectGB, m_SelectGF;
    ValueChanged m_OnValueChanged;
};

// LOCATION_WINDOW: a list of all GuildLocations.
class UILocationWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("List", &UILocationWindow::m_List);
    }

    void Show(std::function<void(std::int64_t location)> onValueChanged);

private:
    Ref<ListView> m_List; // Its cell is a Button named after its label's object.
    std::function<void(std::int64_t location)> m_OnValueChanged;
};

void ShowGuildMarkWindow(std::string background, std::string front, UIGuildMarkWindow::ValueChanged onValueChanged);
void ShowLocationWindow(std::function<void(std::int64_t location)> onValueChanged);
