/*
 * Finds active objects by a path of names that may leave out levels, and explains a failed search.
 * A recursive walk below the world's root collects the matches with the number of levels left out;
 * sorting by that number puts the closest fit first, which is the one a single search returns. The
 * explanation repeats that search on ever shorter paths.
 */
#include "kit/tools/object_query.h"

#include "base/format.h"
#include "base/numbers.h"
#include "base/strings.h"
#include "engine/core/world.h"

#include <algorithm>
#include <span>

namespace ObjectQuery {

namespace {

struct Match
{
    SceneObject* Object;
    int Skipped; // Levels between the names of the path.
};

// `anchored` is false until the first name has matched: levels above that one don't count.
void Collect(const SceneObject& parent, std::span<const std::string_view> names, int skipped, bool anchored,
             std::vector<Match>& matches)
{
    // "#2" means the third active child. If no number follows the sign, the part is compared as a
    // name.
    const auto wanted = names.front().starts_with('#') ? Numbers::ParseInt32(names.front().substr(1)) : std::nullopt;
    int index = 0;
    for (std::size_t i = 0; i < parent.ChildCount(); ++i) {
        SceneObject& child = parent.Child(i);
        // Comes before the counting, so inactive children don't shift the indices, and nothing
        // below them is searched.
        if (!child.Active())
            continue;
        if (wanted ? *wanted == index++ : child.Name() == names.front()) {
            if (names.size() == 1)
                matches.push_back({&child, skipped});
            else
                Collect(child, names.subspan(1), skipped, true, matches);
        }
        // Goes deeper even below a match, to find nested objects of the same name. For "A/B", a B
        // directly in A counts 0 and one in A/X counts 1. An index applies to direct children
        // alone.
        if (!wanted)
            Collect(child, names, skipped + anchored, anchored, matches);
    }
}

} // namespace

std::vector<SceneObject*> FindAll(std::string_view path)
{
    std::vector<Match> matches;
    Collect(World::Current().Root(), Strings::Split(path, '/'), 0, false, matches);
    // Stable, so equally close matches stay in tree order.
    std::ranges::stable_sort(matches, {}, &Match::Skipped);
    std::vector<SceneObject*> objects;
    for (const Match& match : matches)
        if (std::ranges::find(objects, match.Object) == objects.end())
            objects.push_back(match.Object);
    return objects;
}

SceneObject* Find(std::string_view path)
{
    const std::vector<SceneObject*> objects = FindAll(path);
    return objects.empty() ? nullptr : objects.front();
}

std::string WhyNotFound(std::string_view path)
{
    const std::size_t slash = path.rfind('/');
    if (slash == std::string_view::npos)
        return Format("no active object is named '{0}'", path);
    const SceneObject* const parent = Find(path.substr(0, slash));
    // Shortens the path until its parent is found, so the message names the earliest part that
    // fails.
    if (!parent)
        return WhyNotFound(path.substr(0, slash));
    std::string children;
    for (std::size_t i = 0; i < parent->ChildCount(); ++i)
        children += Format(" {0}{1}", parent->Child(i).Name(), parent->Child(i).Active() ? "" : "(inactive)");
    return Format("'{0}' has no active '{1}'; its children:{2}", PathOf(*parent), path.substr(slash + 1), children);
}

std::string PathOf(const SceneObject& object)
{
    // Includes the topmost object's name, whereas searches begin with the root's children.
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.Name() : object.Name();
}

} // namespace ObjectQuery
