#include "net/client/goods/outfits.h"

#include "net/client/account_cache.h"

namespace WLClient {

namespace {

struct OutfitState
{
    SOutfitList All;
};

OutfitState& GetOutfitState() { return Session::Current().Get<OutfitState>(); }

} // namespace

const SOutfitList& AllOutfitList() { return GetOutfitState().All; }

NetAsyncOperation PutOnOutfit(CoreID outfitCID, std::int64_t suitEntityID)
{
    KSGameTools::AccountCache(false);
    return Ask(NetPutOnOutfit{std::move(outfitCID), suitEntityID});
}

NetAsyncOperationOf<NetGetAllOutfitsAck> GetAllOutfits(CoreObjects::EOutfitType type)
{
    KSGameTools::AccountCache(false);
    return Ask(NetGetAllOutfits{type});
}

NetAsyncOperation ChangeBodyInfo(CoreObjects::EGender gender, CoreObjects::EBodyType bodyType,
                                 CoreObjects::EColor skinColor)
{
    KSGameTools::AccountCache(false);
    return Ask(NetChangeBodyInfo{gender, bodyType, skinColor});
}

NetAsyncOperation ExchangeCurrentSuit(std::int64_t newSuitEntityID)
{
    KSGameTools::AccountCache(false);
    return Ask(NetExchangeCurrentSuit{newSuitEntityID});
}

void Receive(NetGetAllOutfitsAck&& answer)
{
    if (answer.errorCode == ErrorCode::SUCCEED)
        GetOutfitState().All = answer.outfitList;
    Finish<NetGetAllOutfits>(std::move(answer));
}

} // namespace WLClient
