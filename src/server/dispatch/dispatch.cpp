/*
 * Turns a client's frame into a typed request, checks it, runs its handler and answers failures.
 * DispatchFrame gives the catalogue a Dispatcher, which is called with the decoded request and
 * wraps the work in two closures: one that serves, one that sends an error. ServeOrRefuse sees
 * only these closures, so the exception handling isn't a template repeated for each request type.
 * A failure outside it, such as an unreadable frame, closes the connection.
 */
#include "server/dispatch/dispatch.h"

#include "base/format.h"
#include "base/log.h"
#include "net/protocol/catalogue.h"
#include "net/protocol/request_number.h"
#include "server/requests.h"

using WLClient::ErrorCode;

namespace {

// No player types a longer text, and whatever is stored has to fit into a frame again.
constexpr std::size_t MaxTextBytes = 4096;

// Descends through containers, pairs and the fields of classes. Strings have to be tested first,
// as they are ranges too, and a map is a range whose elements are pairs.
template <class T> bool HasLongText(const T& value)
{
    if constexpr (std::is_same_v<T, std::string>) {
        return value.size() > MaxTextBytes;
    } else if constexpr (std::ranges::range<T>) {
        return std::ranges::any_of(value, [](const auto& element) { return HasLongText(element); });
    } else if constexpr (requires { value.second; }) {
        return HasLongText(value.first) || HasLongText(value.second);
    } else if constexpr (std::is_class_v<T>) {
        bool isFound = false;
        // Once a long text is found, the remaining fields are visited but no longer searched.
        ForEachField(value, [&isFound](const auto& field) { isFound = isFound || HasLongText(field); });
        return isFound;
    } else {
        return false;
    }
}

// Sends the request's own answer with the code in it, and with the changes that made the server refuse it. False if the
// answer has no error field.
template <class Request> bool SendError(ServerClient& client, const Request& request, ErrorCode code)
{
    // The fields are probed at compile time, so one template fits answers with and without them.
    if constexpr (requires { typename Request::Answer; }) {
        typename Request::Answer answer{};
        if constexpr (requires { answer.errorCode = code; })
            answer.errorCode = code;
        else
            return false;
        if constexpr (requires { answer.requestID = request.requestID; })
            answer.requestID = request.requestID;
        if constexpr (requires { answer.serviceAvailableTime; })
            answer.serviceAvailableTime = client.Server.MaintenanceEnd;
        client.Send(std::move(answer));
        return true;
    }
    return false;
}

void ServeOrRefuse(ServerClient& client, std::int16_t op, const std::function<void()>& serve,
                   const std::function<bool(ErrorCode)>& sendError)
{
    try {
        // Thrown inside the try block, so that a switched-off request is answered like a handler's
        // own refusal, without its handler having run.
        if (const auto refused = client.Server.Refused.find(op); refused != client.Server.Refused.end())
            throw Refusal{refused->second};
        serve();
    } catch (const Refusal& refusal) {
        const bool sent = sendError(refusal.Code);
        const std::string line =
            Format("request {0} {1} {2}", op, sent ? "is answered by" : "has no answer, but", ToString(refusal.Code));
        refusal.Code == ErrorCode::ERROR_SERVICE_UNAVAILABLE ? Log::Warning(line) : Log::Info(line);
    } catch (const std::exception& error) {
        Log::Error(Format("request {0} has failed and was rolled back: {1}", op, error.what()));
        if (!sendError(ErrorCode::ERROR_INTERNAL_FATAL))
            client.Connection->Close(); // Not answering would look like success.
    }
}

struct Dispatcher
{
    ServerClient& Client;
    MessageReader& Reader;

    template <class Request> void operator()(const Request& request) const
    {
        // Set before anything can be sent, an error included. It is read outside ServeOrRefuse, so
        // an exception here ends in DispatchFrame and closes the connection.
        Client.RequestNumber = ReadRequestNumber(Reader);
        ServeOrRefuse(
            Client, Request::Op,
            [&] {
                // Requests without a handler are those of the server's own tools.
                RefuseUnless(RequestHandler<Request>, ErrorCode::ERROR_SERVICE_UNAVAILABLE);
                // Checked within the closure, so that the client gets the request's own answer
                // with this code.
                RefuseUnless(!HasLongText(request), ErrorCode::ERROR_INVALID_PARAM);
                RequestHandler<Request>(Client, request);
            },
            [&](ErrorCode code) { return SendError(Client, request, code); });
    }
};

} // namespace

void DispatchFrame(ServerClient& client, std::string_view content)
{
    try {
        MessageReader reader(content, client.Server.Records);
        Dispatcher dispatcher{client, reader};
        // An unknown message is only logged and the connection stays open. The number is read
        // again from the frame's start.
        if (!WLClient::ClientMessages::Dispatch(reader, dispatcher))
            Log::Warning(
                Format("a client has sent message {0}, which isn't in the catalogue", ByteReader(content).Int16()));
    } catch (const std::exception& error) {
        Log::Error(Format("a client's message can't be served: {0}", error.what()));
        client.Connection->Close();
    }
}
