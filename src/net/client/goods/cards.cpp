#include "net/client/goods/cards.h"

#include "base/strings.h"

namespace WLClient {

namespace {

struct Names
{
    int LengthLimit = 16;
    std::string Recommended;
};

Names& GetNamesState() { return Session::Current().Get<Names>(); }

// Joins a name and the number after its last hyphen, truncating the name if the result is too long.
std::string JoinName(std::string_view proposed, std::size_t maxCharacters)
{
    std::u32string name = Strings::ToCodePoints(proposed);
    std::u32string number;
    if (const std::size_t hyphen = name.rfind(U'-'); hyphen != name.npos) {
        number = name.substr(hyphen + 1, maxCharacters);
        name.resize(hyphen);
    }
    std::erase(name, U'-');
    return Strings::FromCodePoints(name.substr(0, maxCharacters - number.size()) + number);
}

} // namespace

int& NAME_LengthLimit() { return GetNamesState().LengthLimit; }

const std::string& RecommendNewName() { return GetNamesState().Recommended; }

void Receive(NetChangePlayerNameAck&& answer)
{
    std::string name = JoinName(answer.recommendNewName, static_cast<std::size_t>(NAME_LengthLimit()));
    if (Finish<NetChangePlayerName>(std::move(answer)))
        GetNamesState().Recommended = std::move(name);
}

} // namespace WLClient
