// The one comparison of all triggers that measure something.
#pragma once

#include "engine/core/reflection/codec.h"

namespace Guides {

enum class CmpType
{
    Equals,
    NotEquals,
    GreatEquals,
    Great,
    LessEquals,
    Less
};
inline EnumNames Names(CmpType) { return {"Equals", "NotEquals", "GreatEquals", "Great", "LessEquals", "Less"}; }

template <class T> bool Compare(CmpType how, T measured, T threshold)
{
    switch (how) {
    case CmpType::Equals:
        return measured == threshold;
    case CmpType::NotEquals:
        return measured != threshold;
    case CmpType::GreatEquals:
        return measured >= threshold;
    case CmpType::Great:
        return measured > threshold;
    case CmpType::LessEquals:
        return measured <= threshold;
    case CmpType::Less:
        return measured < threshold;
    }
    return false;
}

} // namespace Guides
