// The game from its first frame on, with small content of its own and the local server in the same process. Its lobby
// is an empty one.
#pragma once

#include "app/content_source.h"
#include "app/module_manager.h"
#include "app/platform.h"
#include "app/program.h"
#include "app/start/games_sign_in.h"
#include "engine/core/world.h"
#include "engine/services/credentials.h"
#include "engine/services/stored_settings.h"
#include "kit/assetbundles/asset_bundle_loader.h"
#include "kit/saved_keys.h"
#include "net/client/all_requests.h"
#include "tests/engine/core/memory_content.h"
#include "tests/kit/assetbundles/packed_content.h"
#include "tests/server/content_server.h"
#include "tests/server/game_server.h"
#include "ui/windows/message_box.h"

#include <gtest/gtest.h>

class EmptyLobby final : public WLModule
{
};

class StartUp : public testing::Test
{
protected:
    StartUp()
    {
        StoredSettings::Open({});
        Credentials::Open({});
        StoredSettings::SetText(KSGlobalDefine::SAVEKEY_POLICIES_ACCEPTED, "True");
        KSAssetBundleSettings::AssetBundleServerURL = m_Web.Url();
        Platform::OpenPage = [this](const std::string&) { ++m_OpenedPages; };
        KESTOVA::AssetBundles::AssetBundleLoader::Open(m_Data.Path(), m_Shipped);
    }
    ~StartUp() override
    {
        KSAssetBundleSettings::AssetBundleServerURL.clear();
        KsSocialAuth::Service = nullptr;
        CoreObjectManager::Instance().unload();
    }

    // The version shows in the lobby's object.
    static std::vector<PackedPackage> Version(int version);

    // The clock runs ahead of the real one.
    template <class Function> bool RunUntil(Function isDone)
    {
        return m_Server.ServeUntil([&] {
            m_Server.Time.Advance(0.01);
            m_World.Frame();
            return isDone();
        });
    }
    void Run(double seconds)
    {
        const double end = m_Server.Time.RealTime() + seconds;
        RunUntil([&] { return m_Server.Time.RealTime() > end; });
    }

    static bool IsInLobby() { return WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY); }

    // The next message, once it can be answered. Empty when the game comes into the lobby without any.
    std::string Message()
    {
        RunUntil([] { return IsInLobby() || ShownButton(0); });
        return UIMessage::Instance->isShown() ? UIMessage::Instance->Content() : "";
    }
    static Button* ShownButton(std::size_t index)
    {
        const Ref<UIMessage>& box = UIMessage::Instance;
        const auto buttons = box && box->isShown() ? box->Object().GetInChildren<Button>() : std::vector<Button*>();
        return index < buttons.size() ? buttons[index] : nullptr;
    }
    void Press(std::size_t button = 0)
    {
        ASSERT_TRUE(ShownButton(button));
        ShownButton(button)->OnClick();
    }

    TemporaryFolder m_Folder, m_Data;
    const Files::Path m_Shipped = m_Folder.Path() / "shipped", m_Offered = m_Folder.Path() / "offered";
    const bool m_Written = (WriteContent(m_Shipped, Version(1)), WriteContent(m_Offered, Version(1)), true);
    const MemoryContent m_Source{MemoryContent::Files{{"content-source.yaml", "{}"}}};
    TestServer m_Server;
    ContentServer m_Web{m_Offered, m_Server->LoginAddress(), m_Server->LobbyAddress()};
    World m_World{m_Server.Time};
    int m_OpenedPages = 0;
};
