// For requests whose answer doesn't tell which of them it belongs to: one at a time is under way, the others wait for
// their turn. Every request has its own result. When one isn't answered, the connection counts as lost, and those that
// wait fail with it, unsent: sent now, they might take its late answer for their own.
#pragma once

#include "net/client/request.h"

#include <deque>

namespace WLClient {

// `About` is what the answer's Receive() has to know of the request.
template <class Answer, class About> class RequestsInTurn
{
public:
    template <class Request> NetAsyncOperationOf<Answer> Ask(const Request& request, About about)
    {
        // The time for the answer runs from its turn on.
        const auto result = std::make_shared<AsyncEvent<Answer>>(AsyncEventSimple::NO_ERROR);
        m_Turns.push_back({PackFrame(request), std::move(about), result});
        if (m_Turns.size() == 1)
            Session::Start(CoSend());
        return NetAsyncOperationOf<Answer>(result);
    }

    // Of the request that was sent last, the only one that an answer can belong to.
    const About& Asked() const { return m_Asked; }

    void Finish(Answer answer, ErrorCode code)
    {
        if (m_Turns.empty() || !m_Answered->Finish(ErrorCode::SUCCEED))
            return; // Nobody has asked.
        AsyncEvent<Answer>& result = *m_Turns.front().Result;
        if (result.Finish(code))
            result.data = std::move(answer);
    }

private:
    struct Turn
    {
        std::string Frame;
        About What;
        std::shared_ptr<AsyncEvent<Answer>> Result;
    };

    Routine CoSend()
    {
        for (; !m_Turns.empty(); m_Turns.pop_front()) {
            Turn& turn = m_Turns.front();
            if (!turn.Result->isWaiting())
                continue; // Given up before its turn.
            m_Asked = turn.What;
            m_Answered->Reset();
            SendFrame(std::move(turn.Frame));
            // Whoever gives up now leaves the turn to this request: its answer is still to come.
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

    std::deque<Turn> m_Turns; // The first is under way.
    About m_Asked{};
    const std::shared_ptr<AsyncEventSimple> m_Answered = std::make_shared<AsyncEventSimple>();
};

} // namespace WLClient
