/*
 * Answers the HTTP requests for the start-up settings, text pages and content packages, and opens
 * packages for the server's own use. A JSON list maps package names to files named by hash, and
 * downloads and the server's reads both find their files through it. Downloads may follow a fixed
 * list instead of the folder's own, but OpenPackage, and with it the pages and the data sheet,
 * goes by the folder's list. Handlers keep copies of what they need, since they run long after the
 * functions that register them have returned.
 */
#include "server/content_service.h"

#include "base/digest.h"
#include "engine/core/assets/package.h"
#include "engine/core/reflection/data_node.h"
#include "net/protocol/shared_version.h"

#include <algorithm>
#include <fstream>
#include <httplib.h>
#include <map>

namespace {

std::map<std::string, Files::Path> PackagesByName(const Files::Path& folder, const std::string& list)
{
    std::map<std::string, Files::Path> files;
    const DataNode packages = DataNode::FromJson(list, "the list of packages");
    // Each entry must have a name and a hash, which are dereferenced without a test. If a name
    // occurs twice, the later entry wins.
    for (const DataNode& package : packages.Find("AssetBundles")->Items())
        files[package.Find("Name")->Scalar()] =
            folder / PackedContent::Folder / (package.Find("Hash")->Scalar() + PackedContent::Ending);
    return files;
}

bool HasPackages(const Files::Path& folder, const std::string& list)
{
    // A list that names no packages counts as complete.
    return std::ranges::all_of(PackagesByName(folder, list),
                               [](const auto& package) { return std::filesystem::exists(package.second); });
}

// Reads the file piece by piece, so that slow downloads don't each hold a copy of it.
void SendFile(httplib::Response& response, const Files::Path& file)
{
    // With an error code, a missing file leads to the 404 below instead of an exception.
    std::error_code missing;
    const std::uintmax_t size = std::filesystem::file_size(file, missing);
    // The provider runs after this function has returned, so it shares ownership of the stream.
    const auto stream = std::make_shared<std::ifstream>(file, std::ios::binary);
    if (missing || !*stream) {
        response.status = 404;
        return;
    }
    response.set_content_provider(
        size, "application/octet-stream", [stream](std::size_t offset, std::size_t length, httplib::DataSink& sink) {
            // A file of 100,000 bytes goes out as 65,536 and then 34,464. Seeking to the offset
            // each time makes every call independent of the one before, and a short read returns
            // false, which ends the transfer.
            std::array<char, 64 * 1024> piece;
            stream->seekg(static_cast<std::streamoff>(offset));
            stream->read(piece.data(), static_cast<std::streamsize>(std::min(length, piece.size())));
            return stream->good() && sink.write(piece.data(), static_cast<std::size_t>(stream->gcount()));
        });
}

// Falls back to English if the page isn't translated.
std::optional<std::string> ReadPage(const Files::Path& folder, const std::string& page, const std::string& locale)
{
    const auto package = OpenPackage(folder, "pages");
    if (!package)
        return std::nullopt;
    // The page already ends in a slash, so "pages/news/" and "fr_fr" give "pages/news/fr_fr.txt".
    const auto text = package->Read(page + locale + ".txt");
    return text ? text : package->Read(page + "en_us.txt");
}

} // namespace

void ServeStartUp(httplib::Server& server, const IPEndPoint& login, const IPEndPoint& lobby, const std::string& id)
{
    // The JSON text is made once, at registration; later changes to the object don't reach the
    // answers.
    const auto serve = [&server](const char* path, const DataNode& object) {
        server.Get(path, [json = object.ToJson()](const httplib::Request&, httplib::Response& response) {
            response.set_content(json, "application/json");
        });
    };
    DataNode configuration = DataNode::MakeMap();
    if (!id.empty())
        configuration.Add("ServerID", DataNode::MakeText(id));
    configuration.Add("SharedVersion", DataNode::MakeText(std::string(SharedVersion)));
    // Only one address is sent, so the lobby must be reachable at the login server's address; of
    // the lobby's own endpoint just the port is used.
    configuration.Add("DeliveredIP", DataNode::MakeText(login.Address));
    configuration.Add("LoginPort", DataNode::MakePlain(std::to_string(login.Port)));
    configuration.Add("LobbyPort", DataNode::MakePlain(std::to_string(lobby.Port)));
    configuration.Add("ForceMaintenance", DataNode::MakePlain("false"));
    serve("/server.json", configuration);

    // The answer is fixed and doesn't depend on who asks.
    DataNode caller = DataNode::MakeMap();
    caller.Add("ip", DataNode::MakeText("127.0.0.1"));
    caller.Add("country", DataNode::MakeText("DE"));
    serve("/ip", caller);
}

std::string ReadPackageList(const Files::Path& folder)
{
    // Without a list file the folder counts as having no packages, so lookups find nothing but
    // still parse.
    return Files::Read(folder / PackedContent::List).value_or(R"({"AssetBundles":[]})");
}

void ServeContent(httplib::Server& server, const Files::Path& folder, const std::string& fixedList)
{
    // Runs again for each request, so a changed folder takes effect without a restart. The fixed
    // list is used only while every package it names exists.
    const auto packageList = [=] {
        return !fixedList.empty() && HasPackages(folder, fixedList) ? fixedList : ReadPackageList(folder);
    };
    // Has to be registered before the general route below, which would match these paths too, and
    // the first match wins.
    server.Get("/(pages/[^/]+/)([^/]+)", [folder](const httplib::Request& request, httplib::Response& response) {
        const auto page = ReadPage(folder, request.matches[1], request.matches[2]);
        if (!page) {
            response.status = 404;
            return;
        }
        // The tag is a digest of the text, so it changes when the page does. The quotes belong to
        // the header's syntax.
        response.set_header("ETag", '"' + Digest::Hex(Digest::Sha256(*page)) + '"');
        response.set_content(*page, "text/plain; charset=utf-8");
    });
    server.Get("/([^/]+)/(.+)", [folder, packageList](const httplib::Request& request, httplib::Response& response) {
        const std::string platform = request.matches[1], name = request.matches[2];
        // A name equal to the platform, as in "/android/android", asks for the list itself, packed
        // on the spot. Any other name is only a key into the list: an unknown one yields an empty
        // path, which SendFile answers with 404.
        if (name == platform)
            response.set_content(Package::Pack({{"AssetBundleManifest.json", packageList()}}),
                                 "application/octet-stream");
        else
            SendFile(response, PackagesByName(folder, packageList())[name]);
    });
}

std::shared_ptr<Package> OpenPackage(const Files::Path& folder, const std::string& name)
{
    // An unknown name gives an empty path, which can't be read, so the caller gets null.
    const auto bytes = Files::Read(PackagesByName(folder, ReadPackageList(folder))[name]);
    return bytes ? Package::FromBytes(*bytes) : nullptr;
}

std::string ReadDataSheet(const Files::Path& folder)
{
    const auto package = OpenPackage(folder, "module/alldatasheet");
    auto sheet = package ? package->Read("data/module/alldatasheet/alldatasheet.bytes") : std::nullopt;
    // A missing package and a missing sheet inside it end the same way: the tables are required,
    // so this throws instead of returning nothing.
    if (!sheet)
        throw std::runtime_error("the game's tables aren't in " + folder.string());
    return std::move(*sheet);
}
