// Serializes requests whose answer doesn't say which of them it belongs to: one is in flight, the others are queued,
// each with its own result. After a timeout the connection counts as lost and the queued ones fail unsent, since they
// might take the late answer for their own.
#pragma once

#include "net/client/numbered_attempt.h"
#include "net/client/request.h"

#include <deque>
#include <variant>

namespace WLClient {

// `About` is the request's context for the answer's Receive(), if it needs one.
template <class Answer, class About = std::monostate> class RequestsInTurn
{
public:
    template <class Request> NetAsyncOperationOf<Answer> Ask(const Request& request, About about = {})
    {
        // The timeout starts when it is sent.
        const auto result = std::make_shared<AsyncEvent<Answer>>(AsyncEventSimple::NO_ERROR);
        m_Turns.push_back({PackRequest(request), NumberedAttempt::Number(), std::move(about), result});
        if (m_Turns.size() == 1)
            Session::Start(CoSend());
        return NetAsyncOperationOf<Answer>(result);
    }

    // The context of the last request sent, the only one that an answer can belong to.
    const About& Asked() const { return m_Asked; }

    void Finish(Answer answer, ErrorCode code)
    {
        if (m_Turns.empty() || !m_Answered->Finish(ErrorCode::SUCCEED))
            return; // Unsolicited.
        AsyncEvent<Answer>& result = *m_Turns.front().Result;
        if (result.Finish(code))
            result.data = std::move(answer);
    }

private:
    struct Turn
    {
        std::string Frame;
        std::int64_t Number;
        About What;
        std::shared_ptr<AsyncEvent<Answer>> Result;
    };

    Routine CoSend()
    {
        for (; !m_Turns.empty(); m_Turns.pop_front()) {
            Turn& turn = m_Turns.front();
            if (!turn.Result->isWaiting())
                continue; // Cancelled while queued.
            m_Asked = turn.What;
            m_Answered->Reset();
            {
                const NumberedAttempt attempt(turn.Number);
                SendFrame(std::move(turn.Frame));
            }
            // If the caller cancels now, this request stays in flight: its answer is still to come.
            NetAsyncOperation answer(m_Answered);
            co_await answer;
            if (answer.isError()) {
                for (const Turn& unanswered : m_Turns)
                    unanswered.Result->Finish(answer.error());
                m_Turns.clear();
                break;
            }
        }
    }

    std::deque<Turn> m_Turns; // The first is in flight.
    About m_Asked{};
    const std::shared_ptr<AsyncEventSimple> m_Answered = std::make_shared<AsyncEventSimple>();
};

// In place of Ask(), if the answer needs no Receive() of its own.
template <class Request> NetAsyncOperationOf<typename Request::Answer> AskInTurn(const Request& request)
{
    return Session::Current().Get<RequestsInTurn<typename Request::Answer>>().Ask(request);
}

} // namespace WLClient
