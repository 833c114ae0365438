/*
 * Reads an animator's states from data and finds them by name. The state list's codec fills each
 * state, whose exits and conditions go through the two codecs above it; malformed input ends in a
 * DataError. Exits hold the names of states rather than pointers, so they are checked once the
 * whole list is read.
 */
#include "engine/animation/animator_states.h"

#include "base/strings.h"

#include <algorithm>

const AnimatorState* AnimatorStates::Find(std::string_view name) const
{
    // With duplicate names the first state wins. The result points into List and dangles once List
    // grows.
    const auto found = std::find_if(List.begin(), List.end(), [&](const auto& state) { return state.Name == name; });
    return found == List.end() ? nullptr : &*found;
}

void Codec<AnimatorCondition>::Read(AnimatorCondition& value, const DataNode& node, const ReadContext*)
{
    using Kind = AnimatorCondition::Kind;
    const std::vector<std::string_view> words = Strings::Split(node.Scalar(), ' ');
    value = {words.size() == 1 ? Kind::Trigger : Kind::Never, std::string(words[0]), 0};
    if (node.Scalar() == "end")
        value.What = Kind::End;
    if (words.size() == 3) {
        // If the third word is no number the kind stays Never, so "Speed > fast" is rejected
        // below, just as two words are.
        const std::optional<double> number = Numbers::ParseReal(words[2]);
        value.Value = static_cast<float>(number.value_or(0));
        if (number)
            value.What = words[1] == ">"   ? Kind::Above
                         : words[1] == "<" ? Kind::Below
                         : words[1] == "=" ? Kind::Equal
                                           : Kind::Never;
    }
    if (value.What == Kind::Never)
        throw DataError(node, "'" + node.Scalar() + "' is no condition: end, a trigger or Speed > 0.5 was expected");
}

// One transition at the clip's end, or a list of conditional ones.
void Codec<std::vector<AnimatorExit>>::Read(std::vector<AnimatorExit>& value, const DataNode& node, const ReadContext*)
{
    value.clear();
    if (node.IsScalar())
        value.push_back({node.Scalar(), {AnimatorCondition::Kind::End, "", 0}});
    for (const DataNode& item : node.Items()) {
        value.push_back({item.Key(), {}});
        ReadValue(value.back().When, item);
    }
}

void Codec<AnimatorStates>::Read(AnimatorStates& value, const DataNode& node, const ReadContext* context)
{
    value.List.clear();
    for (const DataNode& item : node.Items()) {
        AnimatorState& state = value.List.emplace_back();
        state.Name = item.Key();
        // The short form gives only the clip; Speed, Weight and the rest keep their defaults.
        if (item.IsScalar())
            ReadValue(state.Source, item, context);
        else
            ReadValue(state, item, context);
    }
    // A separate pass, so that an exit can name a state further down. Item i filled List[i], which
    // lets the error point at the state with the bad exit.
    for (std::size_t i = 0; i < value.List.size(); ++i)
        for (const AnimatorExit& exit : value.List[i].Next)
            if (!value.Find(exit.State))
                throw DataError(node.Items()[i], "there is no state '" + exit.State + "'");
}
