// A client with the test as its fake server: the test reads what the client sends, and answers.
#pragma once

#include "engine/services/credentials.h"
#include "engine/services/stored_settings.h"
#include "net/client/all_requests.h"
#include "net/client/c_network_manager.h"
#include "net/client/receive.h"
#include "tests/coreobjects/tables.h"

// Records what is sent.
class RecordingConnection final : public FrameConnection
{
public:
    State Current() const override { return m_State; }
    void Send(std::string frame) override { Sent.push_back(std::move(frame)); }
    std::optional<std::string> Take() override { return std::nullopt; }
    bool HasFrames() const override { return false; }
    void Close() override { m_State = State::Closed; }
    IPEndPoint Local() const override { return {"10.0.0.7", 1}; }

    std::vector<std::string> Sent;

private:
    State m_State = State::Open;
};

class Client : public Tables
{
protected:
    Client() : Tables(CoreObjectManager::Instance())
    {
        StoredSettings::Open({});
        Credentials::Open({});
        CNetworkManager::Instance().Use(m_Connection);
    }
    ~Client() override { m_Store.unload(); }

    // The oldest unread message, which must be of this type.
    template <class Message> Message Sent()
    {
        if (m_Connection->Sent.empty())
            throw std::logic_error("nothing was sent");
        const std::string frame = m_Connection->Sent.front();
        m_Connection->Sent.erase(m_Connection->Sent.begin());
        MessageReader reader(std::string_view(frame).substr(2));
        EXPECT_EQ(reader.Int16(), Message::Op);
        return reader.Read<Message>();
    }
    bool SentNothing() const { return m_Connection->Sent.empty(); }

    template <class Message> void Answer(const Message& message)
    {
        EXPECT_TRUE(WLClient::ReceiveFrame(PackFrame(message).substr(2)));
    }

    ManualClock m_Clock;
    World m_World{m_Clock};

private:
    std::shared_ptr<RecordingConnection> m_Connection = std::make_shared<RecordingConnection>();
};
