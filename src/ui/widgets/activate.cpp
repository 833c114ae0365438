#include "ui/widgets/activate.h"

REGISTER_COMPONENT(UIActivate, "Activate");

void UIActivate::Execute()
{
    if (!Enabled())
        return;
    for (const auto& object : activate)
        SetActive(object, !invert);
    for (const auto& object : deactivate)
        SetActive(object, invert);
}
