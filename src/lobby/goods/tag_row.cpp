#include "lobby/goods/tag_row.h"

#include "kit/localization.h"
#include "ui/widgets/child_list.h"
#include "ui/widgets/tag.h"

REGISTER_COMPONENT(UITagRow, "TagRow");

void UITagRow::Show(const std::vector<int>& textIDs)
{
    std::vector<std::string> texts;
    for (const int id : textIDs) {
        const std::string text = WLLocalization::Get(id);
        if (text.find('#') != text.npos)
            texts.push_back(text);
        else if (!text.empty())
            texts.push_back(WLLocalization::IsRTL() ? text + "#" : "#" + text);
    }
    const auto tags = ShowChildren<UITag>(Object(), *m_TagPrefab, texts.size());
    for (std::size_t i = 0; i < tags.size(); ++i)
        tags[i]->text(texts[i]);
}
