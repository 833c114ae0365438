// The tickets that invitations earn: the three base rewards, and those for each arena that a friend reaches.
#include "app/tools/number_text.h"
#include "coreobjects/global_string.h"
#include "datacenters/arenas.h"
#include "kit/localization.h"
#include "ui/widgets/child_list.h"
#include "ui/windows/animated_window.h"

class UIRecommendRewardDetail final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("BaseRewards", &UIRecommendRewardDetail::m_BaseRewardTexts);
        type.Field("Arenas", &UIRecommendRewardDetail::m_ArenaRoot);
        type.Field("Line", &UIRecommendRewardDetail::m_Line);
    }

    void OnEnable() override
    {
        constexpr int LastArena = 9;
        std::vector<const CoreObjects::ArenaConfig*> arenas;
        for (const CoreObjects::ArenaConfig* const arena : KSArenaConfigDataCenter::Arenas())
            if (arena->Arena() >= 1 && arena->Arena() <= LastArena)
                arenas.push_back(arena);
        if (arenas.empty())
            return;
        const int base[] = {arenas[0]->Recommender(), arenas[0]->Recommended(), arenas[0]->Friend()};
        for (std::size_t i = 0; i < std::size(base); ++i)
            SetText(m_BaseRewardTexts.at(i), KSGameTools::AmountText(base[i]));

        using namespace KSGlobalString;
        const auto lines = ShowChildren<RectTransform>(*m_ArenaRoot, *m_Line, arenas.size());
        for (std::size_t i = 0; i < lines.size(); ++i) {
            const std::vector<Label*> texts = lines[i]->Object().GetInChildren<Label>();
            texts.at(0)->Text(Format(WLLocalization::Get(RECOMMEND_TEXT_1), arenas[i]->Arena()));
            texts.at(1)->Text(Format(WLLocalization::Get(RECOMMEND_TEXT_2), arenas[i]->Friend()));
        }
    }

private:
    std::vector<Ref<Label>> m_BaseRewardTexts;
    Ref<SceneObject> m_ArenaRoot;
    Asset<Template> m_Line; // With two labels.
};
REGISTER_COMPONENT(UIRecommendRewardDetail, "InviteRewardsWindow");
