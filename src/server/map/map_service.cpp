#include "server/map/map_service.h"

#include "base/json.h"

#include <httplib.h>
#include <nlohmann/json.hpp>

#include <fstream>

void ServeTiles(httplib::Server& server, std::shared_ptr<TileStore> tiles)
{
    server.Get(R"(/tiles/(\d{1,2})/(\d{1,8})/(\d{1,8})\.pbf)",
               [tiles](const httplib::Request& request, httplib::Response& response) {
                   const auto number = [&](int group) { return std::stoi(request.matches[group]); };
                   const Geo::TileID id{number(1), number(2), number(3)};
                   if (id.Zoom != Geo::TileZoom || !id.IsValid()) {
                       response.status = 404;
                       return;
                   }
                   const TileStore::Tile tile = tiles->Get(id);
                   response.set_content(tile.Bytes, "application/octet-stream");
                   if (tile.From != TileStore::Origin::Real)
                       response.set_header("Generated", tile.From == TileStore::Origin::Generated ? "all" : "partly");
               });
}

void ServePlaceReports(httplib::Server& server, const Files::Path& file)
{
    server.Post("/place-reports", [file, writing = std::make_shared<std::mutex>()](const httplib::Request& request,
                                                                                   httplib::Response& response) {
        constexpr std::size_t MaxSize = 4096, MaxFile = 8 << 20;
        const auto report = ParseJson(request.body.size() <= MaxSize ? request.body : "");
        if (!report.is_object() || !report.contains("Report") || !report.contains("Place")) {
            response.status = 400;
            return;
        }
        response.status = 200;
        if (report["Report"] != "bad")
            return;
        const std::lock_guard lock(*writing);
        if (std::error_code missing; std::filesystem::file_size(file, missing) > MaxFile && !missing)
            std::filesystem::rename(file, Files::Path(file) += ".old", missing);
        std::ofstream lines(file, std::ios::app);
        lines << report.dump() << std::endl;
        response.status = lines ? 200 : 500;
    });
}
