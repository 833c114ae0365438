// The server's map: tiles for the client's scene, the places made from them, and the requests about both. This file has
// the tile sources.
#pragma once

#include "base/files.h"
#include "geo/tile_id.h"

#include <chrono>
#include <map>
#include <mutex>
#include <set>

// Thread-safe.
class TileStore
{
public:
    // Needs no key. Its operator can infer the player's rough location from the requested tiles.
    static constexpr const char* DefaultSource = "https://tiles.openfreemap.org/planet";

    // In the order in which they are tried. Empty ones are skipped.
    struct Sources
    {
        Files::Path Folder = {};  // Holds Z/X/Y.pbf.
        std::string URL = {};     // The URL of a TileJSON document.
        Files::Path Content = {}; // The packed content, with the town that ships with the game.

        std::chrono::seconds Patience{5};        // With a URL that is silent. A slow download may take longer.
        std::chrono::seconds RetryDelay{60};     // After the URL didn't answer. Streets are generated meanwhile.
        std::uintmax_t MaxDownloads = 256 << 20; // Bytes. Beyond, those go that were used longest ago.
    };

    // Made-up streets stand in where no source has a tile, or none answers.
    enum class Origin
    {
        Real,
        PartlyGenerated, // Around the town that ships with the game.
        Generated
    };

    struct Tile
    {
        std::string Bytes;
        Origin From = Origin::Real;
    };

    // The cache keeps what was downloaded, and is tried before the URL.
    TileStore(Sources sources, Files::Path cache) : m_Sources(std::move(sources)), m_Cache(std::move(cache)) {}

    Tile Get(Geo::TileID id); // Blocks while it downloads.
    bool WasDownloaded(Geo::TileID id) const;

private:
    std::optional<std::string> ReadShipped(Geo::TileID id);
    std::optional<std::string> GetDownloaded(Geo::TileID id);
    void LimitDownloads() const;
    std::optional<std::string> Download(Geo::TileID id);
    std::optional<std::string> Fetch(const std::string& url);

    const Sources m_Sources;
    const Files::Path m_Cache;

    std::once_flag m_ShippedIsRead;
    std::map<std::string, std::string> m_Shipped; // By path.

    std::mutex m_Downloading;        // Guards the rest; a tile that two threads want is downloaded once.
    std::set<Geo::TileID> m_Missing; // The source doesn't have them.
    std::string m_TileURL;           // With {z}, {x} and {y}.
    std::chrono::steady_clock::time_point m_RetryAt;
};
