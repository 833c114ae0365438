/*
 * Keeps two lists, the aliens shown and those waiting. AddVisible puts each alien in the waiting
 * list first, and Refresh alone moves them over while there is room. RemoveVisible frees a place
 * and lets Refresh fill it.
 */
#include "map/aliens/alien_visibility.h"

#include "base/numbers.h"
#include "base/strings.h"
#include "datacenters/game_config.h"
#include "map/aliens/playable_alien.h"
#include "map/map_world.h"

REGISTER_COMPONENT(KSPlayableVisibilityController, "VisibilityController");

KSPlayableVisibilityController::Rules KSPlayableVisibilityController::Rules::Parse(std::string_view text)
{
    auto parts = Strings::Split(text, ',');
    // Pads missing parts with empty ones, which count as on: "5,false" gives 5, false, true. Only
    // "false", in any case, switches a rule off.
    parts.resize(3);
    const auto isOn = [](std::string_view part) { return Strings::ToLower(Strings::Trim(part)) != "false"; };
    return {Numbers::ParseInt32(parts[0]).value_or(Rules().MaxVisibleAliens), isOn(parts[1]), isOn(parts[2])};
}

void KSPlayableVisibilityController::Init()
{
    m_Rules = Rules::Parse(KSGameConfigDataCenter::GConfig().PlayableVisibility());
}

void KSPlayableVisibilityController::AddVisible(KSPlayableAlien& alien)
{
    m_ReadyToVisibleAliens.emplace_back(alien);
    Refresh();
}

void KSPlayableVisibilityController::RemoveVisible(KSPlayableAlien& alien)
{
    std::erase(m_ReadyToVisibleAliens, &alien);
    // An alien that was merely waiting frees no place, so nothing needs refreshing.
    if (std::erase(m_VisibleAliens, &alien) > 0) {
        alien.Visible(false);
        Refresh();
    }
}

void KSPlayableVisibilityController::Refresh()
{
    // The smallest rank wins, hence the negated rarity; distance decides between equals. With both
    // rules off all ranks are equal, and the one that has waited longest is taken.
    const auto rank = [this](const Ref<KSPlayableAlien>& waiting) {
        return std::pair(m_Rules.UseClassPriority && waiting->Alien() ? -waiting->Alien()->CardData()->Rarity() : 0,
                         m_Rules.UseDistPriority ? KSGameWorld::Instance->Avatar().DistanceTo(waiting->Position()) : 0);
    };
    while (KSGameWorld::Instance && !m_ReadyToVisibleAliens.empty() &&
           std::ssize(m_VisibleAliens) < m_Rules.MaxVisibleAliens)
    {
        const auto next = std::ranges::min_element(m_ReadyToVisibleAliens, {}, rank);
        m_VisibleAliens.push_back(*next);
        m_ReadyToVisibleAliens.erase(next);
        m_VisibleAliens.back()->Visible(true);
    }
}
