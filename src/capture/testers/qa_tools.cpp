// The testers' window "QA_TOOLS_WINDOW": puts any alien on the map, for a capture that isn't reported to the server,
// and offers presets of the tuning record. The map's debug window leads to it.
#include "app/content/content_collection.h"
#include "capture/testers/my_debugger.h"
#include "datacenters/data_center.h"
#include "engine/ui/controls/list_view.h"
#include "kit/content_names.h"
#include "map/aliens/map_alien.h"
#include "map/location/gps_interface.h"
#include "map/map_access.h"
#include "map/map_world.h"
#include "ui/windows/animated_window.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

#include <glm/gtc/quaternion.hpp>

namespace {

class KSQATools final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Cards", &KSQATools::m_Cards);
        type.Field("Distance", &KSQATools::m_Distance);
        type.Field("StaySeconds", &KSQATools::m_DestroySecs);
        type.Method("UsePreset", &KSQATools::UsePreset);
    }

    void OnFirstFrame() override
    {
        std::vector<const CoreObjects::Card*> cards;
        for (const CoreObjects::Card* card : SheetRows<CoreObjects::Card>())
            if (card->ShowInBackpack() && !card->Name().empty() && card->Type() == KSGlobalEnum::CARD_TYPE::ARMY)
                cards.push_back(card);
        m_Cards->Fill<Button>(std::move(cards), [this](Button& button, const CoreObjects::Card* card) {
            button.Object().GetInChildren<Label>(true).at(0)->Text(WLAssets::GetCard(card->SerialNumber()).name());
            button.OnClick.Remove(*this);
            button.OnClick.Add(*this, [this, card] { Create(*card); });
        });
    }

private:
    void Create(const CoreObjects::Card& card)
    {
        KESTOVA::Coroutines::CoroutineManager::Start(*KSGameWorld::Instance,
                                                     CoCreate(&card, m_Distance, m_DestroySecs));
        UIWindowManager::PopAllWindows();
    }

    static Routine CoCreate(const CoreObjects::Card* card, float distance, float seconds)
    {
        co_await Until([] { return KSMapsExt::GpsInterface().FirstMove(); });
        const SceneObject& avatar = KSGameWorld::Instance->Avatar().Object();
        const Ref<MapAlien> alien = MapAlien::Spawn(
            {.Card = card, .PlaceID = std::string(KSGlobalDefine::QA_TOOLS_KEYWORD)},
            KSGameWorld::Instance->AlienRoot(), avatar.WorldPosition() + avatar.WorldRotation() * Vec3(0, 0, distance));
        co_await Seconds(seconds);
        if (alien)
            Destroy(&alien->Object());
    }

    // "Default", "Easy", "Normal", "Hard", "Boss", or "MySave" for what is stored.
    void UsePreset(std::string name)
    {
        if (name != "Default")
            UIMessage::Instance->PopHint(name + "Mode", 2);
        if (name == "MySave")
            return MYDebugger::Reload();
        const bool isBoss = name == "Boss", isEasy = name == "Easy" || name == "Default";
        MYDebugger& tuning = MYDebugger::Save() = {};
        tuning.AlienHPMax = isBoss ? 900 : isEasy ? 350 : name == "Hard" ? 800 : 600;
        tuning.ActionPoint = isBoss ? 6 : isEasy ? 10 : 7.1f;
        tuning.AlienDamage = isBoss ? 120 : 100;
        tuning.CrosshairMove = isBoss ? 2 : 1;
        tuning.AgentHPMax = 850;
        tuning.Ammo = 20;
    }

    Ref<ListView> m_Cards;
    float m_Distance = 30, m_DestroySecs = 120;
};

REGISTER_COMPONENT(KSQATools, "QATools");

} // namespace
