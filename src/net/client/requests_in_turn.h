// For requests whose answer doesn't tell which of them it belongs to: one at a time is under way, the others wait for
// their turn. Every request has its own result.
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
        const auto result = std::make_shared<AsyncEvent<Answer>>();
        const NetAsyncOperationOf<Answer> wait(result);
        m_Turns.push_back({PackFrame(request), std::move(about), result, wait});
        if (m_Turns.size() == 1)
            Session::Start(CoSend());
        return wait;
    }

    // Of the request that was sent last: the answer can only be to that one.
    const About& Asked() const { return m_Asked; }

    // Ends it if it is still awaited.
    void Finish(Answer answer, ErrorCode code)
    {
        if (!m_Turns.empty() && m_Turns.front().Result->Finish(code))
            m_Turns.front().Result->data = std::move(answer);
    }

private:
    struct Turn
    {
        std::string Frame;
        About What;
        std::shared_ptr<AsyncEvent<Answer>> Result;
        NetAsyncOperation Wait;
    };

    Routine CoSend()
    {
        for (; !m_Turns.empty(); m_Turns.pop_front()) {
            Turn& turn = m_Turns.front();
            if (!turn.Result->isWaiting())
                continue; // Given up before its turn.
            m_Asked = turn.What;
            SendFrame(std::move(turn.Frame));
            co_await turn.Wait;
        }
    }

    std::deque<Turn> m_Turns;
    About m_Asked{};
};

} // namespace WLClient
