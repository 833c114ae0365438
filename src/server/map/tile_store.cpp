#include "server/map/tile_store.h"

#include "base/download_rules.h"
#include "base/log.h"
#include "base/strings.h"
#include "datacenters/json_text.h"
#include "engine/core/assets/package.h"
#include "geo/generated_town.h"
#include "geo/vector_tile.h"
#include "server/content_service.h"

#include <algorithm>

namespace {

std::optional<std::string> ReadTileFile(const Files::Path& folder, Geo::TileID id)
{
    return folder.empty() ? std::nullopt : Files::Read(folder / id.Path());
}

bool IsValidTile(const std::optional<std::string>& bytes)
{
    const bool isSound = bytes && Geo::VectorTile::Decode(*bytes);
    if (bytes && !isSound)
        Log::Warning("A damaged map tile is skipped");
    return isSound;
}

std::size_t TakeBody(const char* bytes, std::size_t, std::size_t count, std::string* body)
{
    constexpr std::size_t MaxSize = 16 << 20;
    return body->append(bytes, count).size() <= MaxSize ? count : 0;
}

} // namespace

TileStore::Tile TileStore::Get(Geo::TileID id)
{
    if (const auto bytes = ReadTileFile(m_Sources.Folder, id); IsValidTile(bytes))
        return {*bytes};
    if (const auto bytes = GetDownloaded(id))
        return {*bytes};
    if (const auto bytes = ReadShipped(id))
        return {Geo::GenerateTile(id, Geo::VectorTile::Decode(*bytes).value()), Origin::PartlyGenerated};
    return {Geo::GenerateTile(id), Origin::Generated};
}

std::optional<std::string> TileStore::GetDownloaded(Geo::TileID id)
{
    const std::lock_guard lock(m_Downloading);
    if (m_Missing.contains(id))
        return std::nullopt;
    const Files::Path file = m_Cache / id.Path();
    if (auto bytes = Files::Read(file); IsValidTile(bytes)) {
        std::error_code ignored;
        std::filesystem::last_write_time(file, std::filesystem::file_time_type::clock::now(), ignored);
        return bytes;
    }
    const auto asked = std::chrono::steady_clock::now();
    if (auto bytes = Download(id); IsValidTile(bytes)) {
        if (Files::Write(file, *bytes))
            LimitDownloads();
        return bytes;
    }
    if (asked >= m_RetryAt && !m_TileURL.empty()) // Otherwise it may not have been asked for, or had no answer.
        m_Missing.insert(id);
    return std::nullopt;
}

void TileStore::LimitDownloads() const
{
    std::vector<std::pair<std::filesystem::file_time_type, Files::Path>> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(m_Cache))
        if (entry.is_regular_file())
            files.emplace_back(entry.last_write_time(), entry.path());
    std::ranges::sort(files, std::greater());
    std::uintmax_t size = 0;
    for (const auto& [used, file] : files)
        if ((size += std::filesystem::file_size(file)) > m_Sources.MaxDownloads)
            std::filesystem::remove(file);
}

bool TileStore::WasDownloaded(Geo::TileID id) const { return std::filesystem::exists(m_Cache / id.Path()); }

std::optional<std::string> TileStore::ReadShipped(Geo::TileID id)
{
    std::call_once(m_ShippedIsRead, [this] {
        if (const auto package = m_Sources.Content.empty() ? nullptr : OpenPackage(m_Sources.Content, "tiles"))
            for (const std::string& path : package->List())
                m_Shipped[path] = package->Read(path).value_or("");
    });
    const auto found = m_Shipped.find("tiles/" + id.Path());
    return found == m_Shipped.end() ? std::nullopt : std::optional(found->second);
}

std::optional<std::string> TileStore::Download(Geo::TileID id)
{
    if (m_Sources.URL.empty())
        return std::nullopt;
    if (m_TileURL.empty())
        m_TileURL = JsonText(Fetch(m_Sources.URL).value_or(""))["tiles"][std::size_t{0}].Text();
    std::string url = m_TileURL;
    for (const auto& [name, value] : {std::pair("{z}", id.Zoom), {"{x}", id.X}, {"{y}", id.Y}})
        url = Strings::Replace(url, name, std::to_string(value));
    return Fetch(url);
}

// Logs no URL: a tile's URL reveals the player's location.
std::optional<std::string> TileStore::Fetch(const std::string& url)
{
    const bool isWeb = url.starts_with("https://") || url.starts_with("http://");
    if (!isWeb || std::chrono::steady_clock::now() < m_RetryAt)
        return std::nullopt;
    std::string body;
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> request(curl_easy_init(), curl_easy_cleanup);
    const auto set = [&request](CURLoption option, auto value) { curl_easy_setopt(request.get(), option, value); };
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_USERAGENT, "Starwatch"); // Some sources refuse whoever gives no name.
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_ACCEPT_ENCODING, "gzip");
    set(CURLOPT_WRITEFUNCTION, &TakeBody);
    set(CURLOPT_WRITEDATA, &body);
    SetDownloadRules(request.get(), url, m_Sources.Patience.count());

    long status = 0;
    if (curl_easy_perform(request.get()) == CURLE_OK)
        curl_easy_getinfo(request.get(), CURLINFO_RESPONSE_CODE, &status);
    if (status == 200 || status == 204) // The second one means an empty tile.
        return body;
    if (status != 404) {
        Log::Warning("The tile source doesn't answer: streets are generated meanwhile");
        m_RetryAt = std::chrono::steady_clock::now() +
                    m_Sources.RetryDelay; // Backs off, or every tile would wait for its own timeout.
    }
    return std::nullopt;
}
