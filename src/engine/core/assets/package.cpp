#include "engine/core/assets/package.h"

#include "base/format.h"
#include "base/log.h"
#include "engine/core/assets/asset.h"
#include "engine/core/assets/content_list.h"
#include "engine/core/reflection/data_node.h"

#include <algorithm>
#include <cstring>
#include <set>
#include <zip.h>

namespace {

class Folder final : public Package
{
public:
    explicit Folder(Files::Path path) : m_Path(std::move(path)) {}

    std::optional<std::string> Read(std::string_view path) const override { return Files::Read(m_Path / path); }

    std::vector<std::string> List() const override
    {
        std::vector<std::string> files;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(m_Path))
            if (entry.is_regular_file())
                files.push_back(entry.path().lexically_relative(m_Path).generic_string());
        std::sort(files.begin(), files.end());
        return files;
    }

private:
    Files::Path m_Path;
};

class Archive final : public Package
{
public:
    explicit Archive(zip_t* zip) : m_Zip(zip) {}
    ~Archive() override { zip_discard(m_Zip); }

    std::optional<std::string> Read(std::string_view path) const override
    {
        const std::string name(path);
        zip_stat_t stat;
        if (zip_stat(m_Zip, name.c_str(), 0, &stat) != 0 || !(stat.valid & ZIP_STAT_SIZE))
            return std::nullopt;
        const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen(m_Zip, name.c_str(), 0), zip_fclose);
        if (!file)
            return std::nullopt;
        // Read in chunks: the archive's claimed size is untrusted, so nothing is reserved.
        std::string bytes;
        char piece[1 << 16];
        zip_int64_t count;
        while ((count = zip_fread(file.get(), piece, sizeof piece)) > 0)
            bytes.append(piece, static_cast<std::size_t>(count));
        return count == 0 && bytes.size() == stat.size ? std::optional(std::move(bytes)) : std::nullopt;
    }

    std::vector<std::string> List() const override
    {
        std::vector<std::string> files;
        for (zip_int64_t i = 0; i < zip_get_num_entries(m_Zip, 0); ++i)
            if (const char* name = zip_get_name(m_Zip, static_cast<zip_uint64_t>(i), 0))
                files.emplace_back(name);
        std::sort(files.begin(), files.end());
        return files;
    }

private:
    zip_t* m_Zip;
};

std::vector<std::shared_ptr<Package>>& Mounted()
{
    static std::vector<std::shared_ptr<Package>> packages;
    return packages;
}

} // namespace

std::shared_ptr<Package> Package::Open(const Files::Path& fileOrFolder)
{
    std::error_code error;
    if (std::filesystem::is_directory(fileOrFolder, error))
        return std::make_shared<Folder>(fileOrFolder);
    int code = 0;
    if (zip_t* zip = zip_open(fileOrFolder.c_str(), ZIP_RDONLY, &code))
        return std::make_shared<Archive>(zip);
    Log::Warning(Format("The package {0} can't be opened (code {1})", fileOrFolder.filename().string(), code));
    return nullptr;
}

std::shared_ptr<Package> Package::FromBytes(std::string_view bytes)
{
    void* copy = std::malloc(bytes.size()); // libzip frees it.
    std::memcpy(copy, bytes.data(), bytes.size());
    zip_source_t* source = zip_source_buffer_create(copy, bytes.size(), 1, nullptr);
    if (zip_t* zip = zip_open_from_source(source, ZIP_RDONLY, nullptr))
        return std::make_shared<Archive>(zip);
    zip_source_free(source);
    return nullptr;
}

std::string Package::Pack(const std::map<std::string, std::string>& files)
{
    constexpr zip_uint16_t FirstOfJanuary1980 = 1 << 5 | 1; // A fixed date keeps the output reproducible.
    zip_source_t* packed = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    zip_source_keep(packed); // Keeps the buffer alive after the archive is closed.
    zip_t* zip = zip_open_from_source(packed, ZIP_TRUNCATE, nullptr);
    for (const auto& [path, bytes] : files) {
        const zip_int64_t index =
            zip_file_add(zip, path.c_str(), zip_source_buffer(zip, bytes.data(), bytes.size(), 0), ZIP_FL_ENC_UTF_8);
        zip_file_set_dostime(zip, static_cast<zip_uint64_t>(index), 0, FirstOfJanuary1980, 0);
    }
    if (zip_close(zip) != 0) {
        const std::string why = zip_strerror(zip);
        zip_discard(zip);
        zip_source_free(packed);
        throw std::runtime_error("a package can't be made: " + why);
    }
    zip_stat_t stat;
    zip_source_stat(packed, &stat);
    std::string bytes(stat.size, '\0');
    zip_source_open(packed);
    zip_source_read(packed, bytes.data(), bytes.size());
    zip_source_close(packed);
    zip_source_free(packed);
    return bytes;
}

namespace Content {

static std::uint64_t s_Revision = 0;

static void Changed()
{
    ++s_Revision;
    AssetCache::Forget();
}

void Mount(std::shared_ptr<Package> package)
{
    if (!package)
        return;
    Mounted().push_back(std::move(package));
    Changed();
}

void Unmount(const std::shared_ptr<Package>& package)
{
    if (std::erase(Mounted(), package) > 0)
        Changed();
}

void UnmountAll()
{
    Mounted().clear();
    Changed();
}

std::uint64_t Revision() { return s_Revision; }

std::optional<std::string> Read(std::string_view path)
{
    for (auto package = Mounted().rbegin(); package != Mounted().rend(); ++package)
        if (auto bytes = (*package)->Read(path))
            return bytes;
    return std::nullopt;
}

std::vector<std::string> List(std::string_view beginning)
{
    std::set<std::string> paths;
    for (const auto& package : Mounted())
        for (std::string& path : package->List())
            if (path.starts_with(beginning))
                paths.insert(std::move(path));
    return {paths.begin(), paths.end()};
}

Files::Path ShippedFolder()
{
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "content";
}

void MountShipped()
{
    const Files::Path folder = ShippedFolder();
    const Files::Path list = folder / PackedContent::List;
    const auto text = Files::Read(list);
    const DataNode content = text ? DataNode::FromJson(*text, list) : DataNode();
    const DataNode* packages = content.Find("AssetBundles");
    if (!packages)
        throw std::runtime_error(Format("The content is missing: there is no list of packages at {0}", list.string()));
    for (const DataNode& package : packages->Items())
        if (const DataNode* hash = package.Find("Hash"))
            Mount(Package::Open(folder / PackedContent::Folder / (hash->Scalar() + PackedContent::Ending)));
}

} // namespace Content
