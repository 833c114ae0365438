#include "engine/services/credentials.h"

#include "base/log.h"
#include "engine/services/key_ring.h"
#include "engine/services/lasting_file.h"
#include "engine/services/sealing.h"

#include <map>
#include <nlohmann/json.hpp>

namespace {

using Secrets = std::map<std::string, std::string, std::less<>>;

struct State
{
    LastingFile File;
    Files::Path KeyFile;
    std::string Key; // Empty until something has been stored.
    Secrets Values;
};

State& Stored()
{
    static State state;
    return state;
}

// A key file goes first: the folder was begun without a key ring, and stays readable when one appears.
std::optional<std::string> FindKey(const Files::Path& keyFile)
{
    const auto key = Files::Read(keyFile);
    return key ? key : KeyRing::Find();
}

std::string MakeKey(const Files::Path& keyFile)
{
    const auto found = FindKey(keyFile);
    if (found && !found->empty())
        return *found;
    std::string key = Sealing::NewKey();
    if (!found || !KeyRing::Store(key))
        Files::WritePrivate(keyFile, key);
    return key;
}

bool Unseal(State& state, const std::string& bytes)
{
    const auto text = Sealing::Unseal(state.Key, bytes);
    if (!text)
        return false;
    state.Values = nlohmann::json::from_cbor(*text).get<Secrets>();
    return true;
}

void Write()
{
    State& state = Stored();
    if (state.KeyFile.empty())
        return;
    if (state.Key.empty())
        state.Key = MakeKey(state.KeyFile);
    std::string text; // CBOR takes any bytes, JSON only valid text.
    nlohmann::json::to_cbor(state.Values, text);
    state.File.Write(Sealing::Seal(state.Key, text));
}

} // namespace

namespace Credentials {

void Open(const Files::Path& folder)
{
    State& state = Stored();
    state = {};
    if (folder.empty())
        return;
    const LastingFile file(folder / "credentials");
    const Files::Path keyFile = folder / "credentials.key";
    if (file.Exists()) {
        const auto key = FindKey(keyFile);
        if (!key) {
            // Nothing may be written over them: the next run may find the key ring again.
            Log::Warning(
                "The key ring doesn't answer: stored credentials stay closed, new ones last for this run only");
            return;
        }
        state.Key = *key;
    }
    state.KeyFile = keyFile;
    state.File = file;
    state.File.Load([&state](const std::string& bytes) { return Unseal(state, bytes); });
}

std::string Get(std::string_view name)
{
    const Secrets& values = Stored().Values;
    const auto found = values.find(name);
    return found == values.end() ? "" : found->second;
}

void Set(std::string_view name, std::string_view secret)
{
    Stored().Values.insert_or_assign(std::string(name), std::string(secret));
    Write();
}

void Delete(std::string_view name)
{
    if (Stored().Values.erase(std::string(name)) > 0)
        Write();
}

} // namespace Credentials
