#include "kit/assetbundles/package_download.h"

#include "base/format.h"
#include "base/log.h"
#include "engine/core/assets/package.h"
#include "engine/core/background_job.h"
#include "engine/services/http.h"

namespace KESTOVA::AssetBundles {

namespace {

void ThrowIfFailed(const HttpExchange& exchange, const std::string& url)
{
    if (exchange.Succeeded())
        return;
    Log::Warning(Format("{0}: {1}", url, exchange.Failed() ? exchange.Error() : exchange.Text()));
    throw std::runtime_error(exchange.Failed() ? "Networking error"
                                               : Format("Http error, responseCode: {0}", exchange.Status()));
}

RoutineOf<CachedAssetBundlesManifest> CoGetServerManifest(std::string url)
{
    HttpExchange exchange = Http::Send({.Url = url});
    co_await exchange;
    ThrowIfFailed(exchange, url);
    const auto package = Package::FromBytes(exchange.Text());
    const auto list = package ? package->Read("AssetBundleManifest.json") : std::nullopt;
    try {
        co_return CachedAssetBundlesManifest::Parse(list.value_or(""), url);
    } catch (const DataError& error) {
        Log::Warning(error.what());
        throw std::runtime_error("invalid manifest bundle");
    }
}

// On a worker thread: hashing a large file takes a while.
RoutineOf<bool> CoIsWhole(Files::Path file, std::string sha256)
{
    std::future<bool> whole = RunInBackground([file, sha256] { return PackageCache::IsWhole(file, sha256); });
    while (!IsReady(whole))
        co_await NextFrame();
    co_return whole.get();
}

std::int64_t SizeOf(const Files::Path& file)
{
    std::error_code notThere;
    const std::uintmax_t size = std::filesystem::file_size(file, notThere);
    return notThere ? 0 : static_cast<std::int64_t>(size);
}

RoutineOf<Threadings::Nothing> CoDownload(std::string url, PullInfo info, Files::Path target, ReportProgress report)
{
    const Files::Path partial = target.string() + ".tmp";
    // A resumed download may be corrupt. Then it starts over.
    for (bool resumed = SizeOf(partial) > 0;; resumed = false) {
        if (!resumed || SizeOf(partial) != info.Size) {
            HttpExchange exchange = Http::Send({.Url = url, .SaveTo = partial});
            while (!exchange.Done()) {
                report(exchange.Progress());
                co_await NextFrame();
            }
            ThrowIfFailed(exchange, url);
        }
        if (co_await CoIsWhole(partial, info.Bundle.Sha256))
            break;
        std::filesystem::remove(partial);
        if (!resumed)
            throw std::runtime_error(Format("{0} arrived damaged", info.Bundle.Name));
    }
    if (!Files::Finish(partial, target))
        throw std::runtime_error(Format("{0} can't be kept", info.Bundle.Name));
    co_return {};
}

} // namespace

RoutineOf<RespositoryPullInfo> CoPullInfo(PackageCache cache, std::string url, std::string manifestFile,
                                          ReportProgress report)
{
    const CachedAssetBundlesManifest server = co_await CoGetServerManifest(url + manifestFile);
    const CachedAssetBundlesManifest known = cache.Load();
    RespositoryPullInfo info;
    info.url = url;
    info.manifest = known;
    std::vector<HttpExchange> probes;
    for (CachedAssetBundle bundle : server.AssetBundles) {
        if (!cache.Locate(bundle)) {
            info.pullList.push_back({.Bundle = bundle});
            probes.push_back(Http::Send({.Url = url + bundle.Name, .Method = "HEAD"}));
        }
        info.manifest.Set(std::move(bundle));
    }
    for (std::size_t i = 0; i < probes.size(); ++i) {
        report(static_cast<float>(i) / static_cast<float>(probes.size()));
        co_await probes[i];
        if (probes[i].Succeeded())
            info.pullList[i].Size =
                std::max<std::int64_t>(0, Numbers::ParseInt64(probes[i].Header("Content-Length")).value_or(0));
        info.pullSize += info.pullList[i].Size;
    }
    // Everything may be here already, when the last pull ended right before its last step.
    if (info.pullList.empty() && info.manifest.ToJson() != known.ToJson())
        cache.Save(info.manifest);
    co_return info;
}

RoutineOf<Threadings::Nothing> CoPull(PackageCache cache, RespositoryPullInfo info, ReportProgress report)
{
    const auto count = static_cast<float>(info.pullList.size());
    for (std::size_t i = 0; i < info.pullList.size(); ++i) {
        const PullInfo& next = info.pullList[i];
        if (cache.IsUsable(next.Bundle)) // An earlier pull downloaded it, and failed later.
            continue;
        // Named, because g++ 12 double-destroys a lambda created inside a co_await.
        const ReportProgress reportPart = [=](float progress) { report((static_cast<float>(i) + progress) / count); };
        co_await CoDownload(info.url + next.Bundle.Name, next, cache.GetAssetBundlePath(next.Bundle), reportPart);
    }
    // One atomic switch, so that versions are never mixed.
    cache.Save(info.manifest);
    report(1);
    co_return {};
}

} // namespace KESTOVA::AssetBundles
