#include "ui/unit_model.h"

#include "kit/tools/scene_tools.h"

REGISTER_COMPONENT(UnitModel, "UnitModel");

SceneObject* UnitModel::FindPoint(std::string_view name) const { return KSCoreTools::GetChildByEquals(Object(), name); }

SceneObject& UnitModel::Point(std::string_view name) const
{
    SceneObject* point = FindPoint(name);
    return point ? *point : Object();
}
