#include "ui/ui_activate.h"

static const RegisterComponent<UIActivate> registered("Activate");

void UIActivate::Execute()
{
    if (!Enabled())
        return;
    for (const auto& object : activate)
        SetActive(object, !invert);
    for (const auto& object : deactivate)
        SetActive(object, invert);
}
