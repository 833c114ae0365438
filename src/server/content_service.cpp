#include "server/content_service.h"

#include "engine/core/data_node.h"
#include "engine/core/package.h"

#include <httplib.h>

namespace {

std::string ReadList(const Files::Path& folder)
{
    return Files::Read(folder / PackedContent::List).value_or(R"({"AssetBundles":[]})");
}

std::optional<std::string> ReadPackage(const Files::Path& folder, const std::string& name)
{
    const DataNode list = DataNode::FromJson(ReadList(folder), "the list of packages");
    for (const DataNode& package : list.Find("AssetBundles")->Items())
        if (package.Find("Name")->Scalar() == name)
            return Files::Read(folder / PackedContent::Folder /
                               (package.Find("Hash")->Scalar() + PackedContent::Ending));
    return std::nullopt;
}

} // namespace

void ServeContent(httplib::Server& server, const Files::Path& folder)
{
    server.Get("/server.json", [](const httplib::Request&, httplib::Response& response) {
        response.set_content(R"({"DeliveredIP":"127.0.0.1"})", "application/json");
    });
    server.Get("/([^/]+)/(.+)", [folder](const httplib::Request& request, httplib::Response& response) {
        const std::string platform = request.matches[1], name = request.matches[2];
        const auto package = name == platform ? Package::Pack({{"AssetBundleManifest.json", ReadList(folder)}})
                                              : ReadPackage(folder, name);
        if (package)
            response.set_content(*package, "application/octet-stream");
        else
            response.status = 404;
    });
}
