// Parts of a training's story about the lobby, and those that go on when a beat is over.
// The shipped game doesn't use them.
#include "app/module_manager.h"
#include "cards/page/card_page.h"
#include "guide/training/training_behaviour.h"
#include "guide/training/unit_marks.h"
#include "shop/chests/chest_slots.h"
#include "ui/windows/window_manager.h"

namespace Guides {

namespace {

// A card on the page of cards.
class TrainingLobbyCardLocator final : public TrainingObjectLocator
{
public:
    static void Describe(auto& type) { type.Field("TargetID", &TrainingLobbyCardLocator::m_TargetID); }
    SceneObject* GetSingleObject() const override
    {
        const UICard* const card = UICardPage::Instance ? UICardPage::Instance->FindCard(m_TargetID) : nullptr;
        return card ? &card->Object() : nullptr;
    }

private:
    std::int64_t m_TargetID = 0;
};
REGISTER_COMPONENT(TrainingLobbyCardLocator, "TrainingLobbyCardLocator");

// Opens the window that the locator finds, and lets the player use it until it is closed.
class TrainingLobbyWaitWindow final : public TrainingModule
{
    Routine Run() override
    {
        co_await Seconds(m_Delay);
        std::vector<Ref<SceneObject>> found; // A single one would have to be open already.
        m_Locator->GetMultipleObjects(found);
        const Ref<UIGenericWindow> window = found.empty() ? nullptr : found.front()->Get<UIGenericWindow>();
        if (m_StoryBoard)
            co_await m_StoryBoard->Show(*this, false, false);
        if (window)
            window->Show();
        TrainingBehaviour::Instance->BlockRaycast(false);
        while (window && window->isShown())
            co_await NextFrame();
        TrainingBehaviour::Instance->BlockRaycast(true);
        if (m_StoryBoard)
            co_await m_StoryBoard->Hide(*this);
    }
};
REGISTER_COMPONENT(TrainingLobbyWaitWindow, "TrainingLobbyWaitWindow");

// Something behind each slot with this chest. It stays until the slots change.
class TSMChestMarker final : public TrainingSubModule
{
public:
    static void Describe(auto& type)
    {
        type.Field("Mark", &TSMChestMarker::m_Mark);
        type.Field("ChestID", &TSMChestMarker::m_ChestID);
        type.Field("MarkOnLeave", &TSMChestMarker::m_MarkOnLeave);
    }

private:
    void OnEnter() override { AssignIf(!m_MarkOnLeave); }
    void OnLeave() override { AssignIf(m_MarkOnLeave); }
    void AssignIf(bool isDue) const
    {
        if (isDue && UIChestV2::Instance)
            UIChestV2::Instance->AddBackground(m_ChestID, *m_Mark);
    }

    Asset<Template> m_Mark;
    std::int64_t m_ChestID = 0; // A ChestConfig.
    bool m_MarkOnLeave = false;
};
REGISTER_COMPONENT(TSMChestMarker, "TSMChestMarker");

// Frames around units, which stay.
class TSMUnitMarker final : public TrainingSubModule
{
public:
    static void Describe(auto& type)
    {
        type.Field("Mark", &TSMUnitMarker::m_3DMarkPrefab);
        type.Field("MarkRoot", &TSMUnitMarker::m_MarkRoot);
        type.Field("Locator", &TSMUnitMarker::m_Locator);
        type.Field("MarkOnLeave", &TSMUnitMarker::m_MarkOnLeave);
    }

private:
    void OnEnter() override { AssignIf(!m_MarkOnLeave); }
    void OnLeave() override { AssignIf(m_MarkOnLeave); }
    void AssignIf(bool isDue) const
    {
        if (!isDue)
            return;
        std::vector<Ref<SceneObject>> units;
        m_Locator->GetMultipleObjects(units);
        for (const Ref<SceneObject>& unit : units)
            TrainingUnitMarker::CreateMark(*m_MarkRoot, *m_3DMarkPrefab, *unit);
    }

    Asset<Template> m_3DMarkPrefab;
    Ref<SceneObject> m_MarkRoot;
    Ref<TrainingObjectLocator> m_Locator;
    bool m_MarkOnLeave = false;
};
REGISTER_COMPONENT(TSMUnitMarker, "TSMUnitMarker");

// Objects that are there during one beat.
class TSMObjectActivity final : public TrainingSubModule
{
public:
    static void Describe(auto& type) { type.Field("ActiveObjects", &TSMObjectActivity::m_ActiveObjects); }

private:
    void OnEnter() override { Switch(true); }
    void OnLeave() override { Switch(false); }
    void Switch(bool on) const
    {
        for (const Ref<SceneObject>& object : m_ActiveObjects)
            SetActive(object, on);
    }

    std::vector<Ref<SceneObject>> m_ActiveObjects;
};
REGISTER_COMPONENT(TSMObjectActivity, "TSMObjectActivity");

// The beat was the last: the next step begins. After an exercise that is the lobby.
class TSMNextStepActivity final : public TrainingSubModule
{
    void OnLeave() override
    {
        TrainingBehaviour::Instance->SendOverEvent();
        WLModuleManager& modules = *WLModuleManager::Instance;
        if (const TrainingStep* const step = TrainingStep::Current())
            modules.SavedTraining(step->NextStep);
        modules.LoadModuleOrTraining(WLModuleManager::LOBBY);
    }
};
REGISTER_COMPONENT(TSMNextStepActivity, "TSMNextStepActivity");

} // namespace

} // namespace Guides
