// A row of "#tags" about a card or an item: template lobby/goods/tags.
#pragma once

#include "engine/core/assets/templates.h"

class UITagRow final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Tag", &UITagRow::m_TagPrefab); }

    void Show(const std::vector<int>& textIDs); // Tags without a text are skipped.

private:
    Asset<Template> m_TagPrefab;
};
