/*
 * Posts reports about places as JSON. Impressions, for places presented or interacted with, ignore
 * the outcome, while a bad-point report tells the player about it. Both kinds go through
 * SendReport(), which gives them the same address and time-out.
 */
#include "map/reports/place_reports.h"

#include "app/content_source.h"
#include "engine/services/http.h"
#include "kit/coroutines.h"
#include "kit/localization.h"
#include "ui/windows/message_box.h"

#include <nlohmann/json.hpp>

REGISTER_COMPONENT(KSPlayableLocationsService, "PlaceReports");

namespace {

void SendReport(Component& sender, const nlohmann::json& report, std::function<void(const HttpExchange&)> done)
{
    HttpRequest request = HttpRequest::PostJson(KSAssetBundleSettings::SourceURL() + "place-reports", report.dump());
    request.TimeOut = 10;
    Http::Send(std::move(request), sender, std::move(done));
}

void SendImpression(Component& sender, const char* what, EPlayableLocationsType kind, const std::string& place)
{
    SendReport(sender, {{"Report", what}, {"Place", place}, {"Kind", kind}}, [](const HttpExchange&) {});
}

} // namespace

void KSPlayableLocationsService::ReportPresentedPlace(EPlayableLocationsType kind, const PlaceName& place)
{
    // KSPlayable::ZoomIn() passes a position, so the text is an Open Location Code there, whereas
    // KSUISupply reports its interactions by id.
    SendImpression(*this, "presented", kind, place.Text);
}

void KSPlayableLocationsService::ReportInteractedPlace(EPlayableLocationsType kind, const PlaceName& place)
{
    SendImpression(*this, "interacted", kind, place.Text);
}

void KSPlayableLocationsService::ReportBadPoint(const PlaceName& place, const std::string& details,
                                                BadPointReason reason)
{
    // The reason is sent as the enum's number, such as 3 for PermanentlyClosed, so renumbering the
    // enum changes what the server receives.
    const nlohmann::json report{{"Report", "bad"}, {"Place", place.Text}, {"Reason", reason}, {"Details", details}};
    SendReport(*this, report, [this](const HttpExchange& sent) {
        constexpr int ThanksText = 1001541, FailureText = 1001542;
        // This covers two cases: a request that failed, logged with its error, and one that was
        // answered with an unsuccessful status, logged with that number.
        if (!sent.Succeeded())
            Log::Info(Format("ReportBadPoint request status: IsError={0}, Error={1}", true,
                             sent.Failed() ? sent.Error() : std::to_string(sent.Status())));
        const int text = sent.Succeeded() ? ThanksText : FailureText;
        // The answer can come when there is no message box; then the player sees nothing.
        if (UIMessage::Instance)
            StartTask(UIMessage::Instance->Show(WLLocalization::Get(text), 2, true));
    });
}
