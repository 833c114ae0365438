#include "net/client/receive.h"

#include "base/format.h"
#include "base/log.h"
#include "base/plain_text.h"
#include "net/client/all_requests.h"
#include "net/client/record_watch.h"
#include "net/client/requests_in_turn.h"
#include "net/client/traffic.h"
#include "net/protocol/catalogue.h"

namespace WLClient {

namespace {

// Maps an answer to its one request: overload resolution among these bases deduces it.
template <class Answer, class Request> struct AnswerLink
{
};
template <class Request> struct LinkOf : AnswerLink<void, Request>
{
};
template <class Request>
requires requires { typename Request::Answer; }
struct LinkOf<Request> : AnswerLink<typename Request::Answer, Request>
{
};
template <class List> struct Links;
template <class... Request> struct Links<MessageList<Request...>> : LinkOf<Request>...
{
};
template <class Answer, class Request> std::type_identity<Request> FindRequest(const AnswerLink<Answer, Request>&);

struct Receiver
{
    template <class Message> void operator()(Message message) const
    {
        ForEachField(message, [](auto& field) {
            if constexpr (std::is_same_v<std::remove_reference_t<decltype(field)>, MultiCoreObjectSync>) {
                field.ApplySync();
                if (!field.UpdateList.empty() || !field.SyncList.empty())
                    RecordWatch::NoteChange();
            }
        });
        ErrorCode code = ErrorCode::SUCCEED;
        if constexpr (requires { code = message.errorCode; })
            code = message.errorCode;
        Traffic::Current().OnReceived(Message::Op, code);
        if constexpr (requires { Receive(std::move(message)); }) {
            Receive(std::move(message));
        } else if (auto* const turns = Session::Current().Find<RequestsInTurn<Message>>()) {
            turns->Finish(std::move(message), code);
        } else {
            static_assert(
                requires(Links<ClientMessages> links) { FindRequest<Message>(links); },
                "what doesn't answer one single request needs a Receive() of its own");
            using Request = typename decltype(FindRequest<Message>(Links<ClientMessages>()))::type;
            Finish<Request>(std::move(message));
        }
    }
};

bool IsLockstepMessage(std::int16_t op)
{
    using namespace WLNetEventID;
    return op == EVTID_WAIT_READY || op == EVTID_MATCH_START || op == EVTID_LSACTION || op == EVTID_MULTI_LSACTION;
}

} // namespace

bool ReceiveFrame(std::string_view content)
{
    try {
        const PlainTextScope plain; // Other players' texts are among them.
        MessageReader reader(content);
        Receiver receiver;
        ServerMessages::Dispatch(reader, receiver);
        return true;
    } catch (const std::exception& error) {
        const std::int16_t op = content.size() < 2 ? 0 : ByteReader(content).Int16();
        Log::Error(Format("socket receive content fail, exception {0} in message {1}", error.what(), op));
        return !IsLockstepMessage(op);
    }
}

} // namespace WLClient
