#include "base/digest.h"
#include "engine/core/fields.h"
#include "programs/pack/packing.h"

#include <algorithm>
#include <zip.h>

namespace {

// An entry of packages.yaml.
struct PackageRule
{
    static void Describe(auto& type)
    {
        type.Field("Name", &PackageRule::Name);
        type.Field("Holds", &PackageRule::Holds);
        type.Field("Needs", &PackageRule::Needs);
    }

    bool Takes(std::string_view path) const
    {
        return std::ranges::any_of(Holds, [&](const std::string& beginning) { return path.starts_with(beginning); });
    }

    std::string Name;
    std::vector<std::string> Holds; // The beginnings of paths.
    std::vector<std::string> Needs; // What has to be open as well, directly or for one of these.
};

using PackageFiles = std::map<std::string, std::string>;

// The same files give the same bytes: they are in order and carry no date.
std::string MakeZip(const PackageFiles& files, const Files::Path& unfinished)
{
    int code = 0;
    zip_t* zip = zip_open(unfinished.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code);
    if (!zip)
        throw std::runtime_error(unfinished.string() + " can't be written");
    constexpr zip_uint16_t FirstOfJanuary1980 = 1 << 5 | 1;
    for (const auto& [path, bytes] : files) {
        const zip_int64_t index =
            zip_file_add(zip, path.c_str(), zip_source_buffer(zip, bytes.data(), bytes.size(), 0), ZIP_FL_ENC_UTF_8);
        zip_file_set_dostime(zip, static_cast<zip_uint64_t>(index), 0, FirstOfJanuary1980, 0);
    }
    if (zip_close(zip) != 0) {
        const std::string why = zip_strerror(zip);
        zip_discard(zip);
        throw std::runtime_error(unfinished.string() + ": " + why);
    }
    std::string bytes = Files::Read(unfinished).value();
    std::filesystem::remove(unfinished);
    return bytes;
}

std::vector<PackageRule> ReadRules(Packing& packing)
{
    constexpr const char* File = "packages.yaml";
    const auto text = packing.Files.extract(File);
    if (!text)
        throw std::runtime_error((packing.Source / File).string() + " is missing");
    std::vector<PackageRule> rules;
    ReadValue(rules, DataNode::FromYaml(text.mapped(), File));
    return rules;
}

} // namespace

void WritePackages(Packing& packing, const Files::Path& folder)
{
    const std::vector<PackageRule> rules = ReadRules(packing);
    std::vector<PackageFiles> contents(rules.size());
    for (auto& [path, bytes] : packing.Files) {
        const auto rule =
            std::ranges::find_if(rules, [&path = path](const PackageRule& rule) { return rule.Takes(path); });
        if (rule == rules.end())
            throw std::runtime_error("packages.yaml has no package for " + path);
        contents[rule - rules.begin()].emplace(path, std::move(bytes));
    }

    const Files::Path loader = folder / "loader";
    std::filesystem::create_directories(loader);
    std::set<Files::Path> written;
    DataNode list = DataNode::MakeList();
    for (std::size_t i = 0; i < rules.size(); ++i) {
        const std::string bytes = MakeZip(contents[i], loader / "unfinished");
        const std::string sha256 = Digest::Hex(Digest::Sha256(bytes));
        const std::string hash = sha256.substr(0, 32);
        const Files::Path file = loader / (hash + ".ab");
        if (!std::filesystem::exists(file) && !Files::Write(file, bytes))
            throw std::runtime_error(file.string() + " can't be written");
        written.insert(file);

        DataNode entry = DataNode::MakeMap();
        entry.Add("Name", DataNode::MakeText(rules[i].Name));
        entry.Add("Dependencies", WriteValue(rules[i].Needs));
        entry.Add("Hash", DataNode::MakeText(hash));
        entry.Add("Builtin", DataNode::MakePlain("true"));
        entry.Add("Sha256", DataNode::MakeText(sha256));
        list.Add(std::move(entry));
    }

    // The packages stand there when the list names them, and go when it no longer does.
    DataNode manifest = DataNode::MakeMap();
    const std::string version = Digest::Hex(Digest::Sha256(list.ToJson())).substr(0, 32);
    manifest.Add("AssetBundles", std::move(list));
    manifest.Add("Version", DataNode::MakeText(version));
    if (!Files::Write(folder / "BuiltinAssetBundle.json", manifest.ToJson()))
        throw std::runtime_error("the list of packages can't be written");
    for (const auto& entry : std::filesystem::directory_iterator(loader))
        if (!written.contains(entry.path()))
            std::filesystem::remove(entry.path());
}
