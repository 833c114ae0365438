// Requests to the server, and how to await them:
//
//   const auto time = WLClient::GetServerTimestamp();
//   co_await time;
//   if (time.error() == WLClient::ErrorCode::SUCCEED)
//       Show(time.data().timestamp);
//
// To add a request, declare its messages (net/protocol/messages) and write one line:
//
//   inline auto GetServerTimestamp() { return Ask(NetGetServerTimestamp{}); }
//
// The answer's records go into the store, and its `errorCode`, if it has one, becomes the request's result. An answer
// that does more has a function `void Receive(NetGetServerTimestampAck&& answer)` beside that line, which completes the
// request by `Finish<NetGetServerTimestamp>(std::move(answer))`. It is called only if the header that declares it
// stands in net/client/all_requests.h.
#pragma once

#include "base/plain_text.h"
#include "engine/core/tasks.h"
#include "net/client/session.h"
#include "net/protocol/error_code.h"
#include "net/protocol/message.h"

namespace WLClient {

constexpr double CONNECTION_TIMEOUT = 10; // Real seconds.

// The result of the last request of a kind, shared by all waiters and reset by the next request of that kind.
class AsyncEventSimple
{
public:
    // A wait normally ends with TIMEOUT or DISCONNECTED. These flags switch that off.
    enum Attribute
    {
        DEFAULT = 0,
        NO_TIMEOUT_ERROR = 1,
        NO_CONNECTION_ERROR = 2,
        NO_ERROR = 3
    };

    explicit AsyncEventSimple(Attribute attribute = DEFAULT) : m_Attribute(attribute) {}

    void Reset() { m_ErrorCode = ErrorCode::WAITING; }
    void Reset(Attribute attribute)
    {
        m_Attribute = attribute;
        Reset();
    }

    // The first result stays until the next request; false for a later one.
    bool Finish(ErrorCode code)
    {
        const bool waiting = isWaiting();
        if (waiting)
            m_ErrorCode = code;
        return waiting;
    }

    ErrorCode error() const { return m_ErrorCode; }
    bool isWaiting() const { return m_ErrorCode == ErrorCode::WAITING; }
    bool hasTimeoutError() const { return !(m_Attribute & NO_TIMEOUT_ERROR); }
    bool hasConnectionError() const { return !(m_Attribute & NO_CONNECTION_ERROR); }

private:
    ErrorCode m_ErrorCode = ErrorCode::WAITING;
    Attribute m_Attribute;
};

template <class Data> class AsyncEvent : public AsyncEventSimple
{
public:
    using AsyncEventSimple::AsyncEventSimple;
    Data data{}; // Stays until the next answer.
};

// A handle to one wait for a request. Copies share it.
class NetAsyncOperation : public Waitable
{
public:
    // The task that does the work, if there is one, is stopped when the wait is discarded.
    explicit NetAsyncOperation(std::shared_ptr<AsyncEventSimple> request, std::shared_ptr<RoutineTask> task = nullptr);

    bool KeepWaiting() override;

    ErrorCode error() const { return m_Request->error(); }
    bool isError() const { return error() != ErrorCode::SUCCEED; }
    bool isLostConnection() const { return IsLostConnection(error()); }

    // Cancels the wait: the result is DISCARD, whatever still arrives.
    void Discard();

protected:
    std::shared_ptr<AsyncEventSimple> m_Request;

private:
    double m_ExpiredTime;
    std::shared_ptr<RoutineTask> m_Task;
};

template <class Data> class NetAsyncOperationOf : public NetAsyncOperation
{
public:
    explicit NetAsyncOperationOf(std::shared_ptr<AsyncEvent<Data>> request) : NetAsyncOperation(std::move(request)) {}

    const Data& data() const { return static_cast<const AsyncEvent<Data>&>(*m_Request).data; }
};

// Packs and sends a message; false when there is no connection. Throws std::length_error when it is too long.
bool SendFrame(std::string frame);
template <class Message> std::string PackRequest(const Message& message)
{
    const PlainTextScope plain;
    return PackFrame(message);
}
template <class Message> bool Send(const Message& message) { return SendFrame(PackRequest(message)); }

namespace Detail {

template <class Request> struct RequestSlot : AsyncEvent<typename Request::Answer>
{
    RequestSlot() { this->Finish(ErrorCode::DISCARD); } // No request has been sent yet.
};

} // namespace Detail

// The result of the last request of this kind.
template <class Request> AsyncEvent<typename Request::Answer>& Slot()
{
    return Session::Current().Get<Detail::RequestSlot<Request>>();
}

// Starts to wait for an answer without sending a request.
template <class Request>
NetAsyncOperationOf<typename Request::Answer> Await(AsyncEventSimple::Attribute attribute = AsyncEventSimple::DEFAULT)
{
    const auto slot = Session::Current().Share<Detail::RequestSlot<Request>>();
    slot->Reset(attribute);
    return NetAsyncOperationOf<typename Request::Answer>(slot);
}

// A failure to send shows in the result.
template <class Request>
NetAsyncOperationOf<typename Request::Answer> Ask(const Request& request,
                                                  AsyncEventSimple::Attribute attribute = AsyncEventSimple::DEFAULT)
{
    const auto wait = Await<Request>(attribute);
    Send(request);
    return wait;
}

// For an invalid request: fails it without sending anything.
template <class Request> NetAsyncOperationOf<typename Request::Answer> Refuse()
{
    const auto wait = Await<Request>();
    Slot<Request>().Finish(ErrorCode::FAILED);
    return wait;
}

// Completes the request, if it is pending, with the answer as its data.
template <class Request> bool Finish(typename Request::Answer answer, ErrorCode code)
{
    AsyncEvent<typename Request::Answer>& slot = Slot<Request>();
    if (!slot.Finish(code))
        return false;
    slot.data = std::move(answer);
    return true;
}
template <class Request> bool Finish(typename Request::Answer answer)
{
    ErrorCode code = ErrorCode::SUCCEED;
    if constexpr (requires { answer.errorCode; })
        code = answer.errorCode;
    return Finish<Request>(std::move(answer), code);
}

} // namespace WLClient
