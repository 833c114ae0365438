// A row of "#tags" about a card or an item: template lobby/goods/tags.
#pragma once

#include "engine/core/assets/templates.h"

class UITagRow final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Tag", &UITagRow::m_TagPrefab); }

    void Show(const std::vector<int>& textIDs); // Those without a text are left out.

private:
    Asset<Template> m_TagPrefab;
};
