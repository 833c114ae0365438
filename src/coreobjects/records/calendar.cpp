/*
 * Registers the calendar records and reads the drop groups and the login gift out of their
 * numbered or alternative columns.
 */
#include "coreobjects/records/calendar.h"

#include "base/format.h"
#include "base/strings.h"
#include "coreobjects/number_lists.h"

#include <algorithm>

namespace CoreObjects {

REGISTER_RECORDS(Drop, Event, LoginRewardItem, News, Notification, Season, ZodiacActivity);

std::vector<Drop::Group> Drop::Groups() const
{
    std::vector<Group> groups;
    // Stops at the first number without a Drop column, so the numbers must have no gap: with
    // Drop1, Drop2 and Drop4, the last is not read.
    for (int i = 1; const CoreValue* const drop = getOwnAttribute(Format("Drop{0}", i)); ++i) {
        Group group;
        for (const std::string text = drop->ToString(); const std::string_view part : Strings::Split(text, ' ')) {
            const CoreID id = CoreID::FromCombined(part);
            if (id != CoreID::Empty && std::ranges::count(group.Records, id) == 0)
                group.Records.push_back(id);
        }
        // An empty group is skipped without ending the loop, so later groups still count.
        if (group.Records.empty())
            continue;
        group.Probability = getAttribute(Format("Probability{0}", i)).ToInt32();
        group.Numbers = NumberLists::Values(getAttribute(Format("Number{0}", i)).ToString());
        groups.push_back(std::move(group));
    }
    return groups;
}

std::pair<CoreID, int> LoginRewardItem::Gift() const
{
    // The order of these checks is the priority, and only counts decide: ChestCount 1 with
    // CardCount 5 gives the chest.
    if (ChestCount() > 0)
        return {Chest().First(), ChestCount()};
    if (CardCount() > 0)
        return {Card().First(), CardCount()};
    if (ItemCount() > 0)
        return {Item().First(), ItemCount()};
    // A negative count becomes 0, which means no gift.
    return {Resources().First(), std::max(0, ResourcesCount())};
}

} // namespace CoreObjects
