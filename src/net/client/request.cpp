#include "net/client/request.h"

#include "net/client/c_network_manager.h"
#include "net/client/numbered_attempt.h"
#include "net/client/traffic.h"
#include "net/protocol/request_number.h"

namespace WLClient {

NetAsyncOperation::NetAsyncOperation(std::shared_ptr<AsyncEventSimple> request, std::shared_ptr<RoutineTask> task)
    : m_Request(std::move(request)), m_ExpiredTime(Time::Real() + CONNECTION_TIMEOUT), m_Task(std::move(task))
{
}

bool NetAsyncOperation::KeepWaiting()
{
    if (!m_Request->isWaiting())
        return false;
    if (m_Request->hasConnectionError() && !CNetworkManager::Instance().isConnected())
        m_Request->Finish(ErrorCode::DISCONNECTED);
    else if (m_Request->hasTimeoutError() && Time::Real() > m_ExpiredTime)
        m_Request->Finish(ErrorCode::TIMEOUT);
    return m_Request->isWaiting();
}

void NetAsyncOperation::Discard()
{
    if (m_Request->Finish(ErrorCode::DISCARD) && m_Task)
        std::exchange(m_Task, nullptr)->Stop();
}

bool SendFrame(std::string frame)
{
    Traffic::Current().OnSending(ByteReader(std::string_view(frame).substr(2)).Int16()); // Behind the length.
    if (const std::int64_t number = NumberedAttempt::Number())
        AppendRequestNumber(frame, number);
    return CNetworkManager::Instance().Send(std::move(frame));
}

} // namespace WLClient
