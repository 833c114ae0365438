/*
 * Keeps named secrets in a map in memory and writes the whole map, encrypted, to two identical
 * files whenever it changes. Open clears the one static State and loads the folder; the other
 * calls work on that State. Load finds the key that decrypts a copy and sets the status, and Write
 * obeys that status: while existing files can't be decrypted, it leaves them as they are. The key
 * itself is in the key ring or in a second pair of files, which MakeKey decides when the first
 * secret is written.
 */
#include "engine/services/credentials.h"

#include "base/format.h"
#include "base/log.h"
#include "engine/services/key_ring.h"
#include "engine/services/sealing.h"

#include <algorithm>
#include <array>
#include <map>
#include <nlohmann/json.hpp>

namespace Credentials {

namespace {

using Secrets = std::map<std::string, std::string, std::less<>>;
using Copies = std::array<const char*, 2>; // A file and its backup, with the same content.

constexpr Copies SecretFiles{"credentials", "credentials.previous"};
constexpr Copies KeyFiles{"credentials.key", "credentials.key.previous"};

struct State
{
    Files::Path Folder;
    std::string Server;
    Status Current = Status::Readable;
    std::string Key; // Empty until something has been stored.
    bool IsKeyInFiles = false;
    bool IsSaved = true;
    Secrets Values;
};

State& Stored()
{
    static State state;
    return state;
}

std::string FullName(std::string_view name)
{
    // The server becomes part of the name, so one map serves them all: "login" for the server "eu"
    // is stored as "login eu", and without a server as "login".
    return Stored().Server.empty() ? std::string(name) : Format("{0} {1}", name, Stored().Server);
}

// A file that exists but can't be read counts as damaged, not as missing.
std::vector<std::string> ReadCopies(const Copies& names)
{
    std::vector<std::string> contents;
    for (const char* const name : names)
        if (std::error_code error; std::filesystem::exists(Stored().Folder / name, error) || error)
            contents.push_back(Files::Read(Stored().Folder / name).value_or(""));
    return contents;
}

// Returns whether any copy differed.
bool WriteCopies(const Copies& names, const std::string& bytes)
{
    bool differed = false;
    for (const char* const name : names) {
        // Copies that already match aren't touched. The others are written one after the other, so
        // while the first is being replaced the second is still whole.
        if (Files::Read(Stored().Folder / name) == bytes)
            continue;
        Files::WritePrivate(Stored().Folder / name, bytes);
        differed = true;
    }
    return differed;
}

// The key ring's key serves all data folders, so it is never replaced.
std::string MakeKey()
{
    std::string key = Sealing::NewKey();
    const auto inRing = KeyRing::Find();
    // A key of the expected size in the ring is adopted, as other folders may depend on it.
    if (inRing && inRing->size() == key.size())
        return *inRing;
    // The key goes into files if there is no ring, if the ring holds something of another size, or
    // if storing fails. The order matters: Store is reached only when the ring answered and was
    // empty, so it can't overwrite anything.
    Stored().IsKeyInFiles = !inRing || !inRing->empty() || !KeyRing::Store(key);
    return key;
}

bool Unseal(const std::vector<std::string>& sealedCopies, const std::string& key)
{
    for (const std::string& sealed : sealedCopies) {
        // The first copy that the key opens wins, and its bytes then repair the other one.
        if (const auto text = Sealing::Unseal(key, sealed)) {
            Stored().Key = key;
            Stored().Values = nlohmann::json::from_cbor(*text).get<Secrets>();
            if (WriteCopies(SecretFiles, sealed))
                Log::Warning("A copy of the stored credentials was missing or damaged, and has been repaired");
            return true;
        }
    }
    return false;
}

// Key files take precedence: the folder was created without a key ring, and stays readable when one appears.
Status Load()
{
    const std::vector<std::string> sealed = ReadCopies(SecretFiles);
    if (sealed.empty())
        return Status::NoFile;
    const std::vector<std::string> keys = ReadCopies(KeyFiles);
    for (const std::string& key : keys) {
        if (!Unseal(sealed, key))
            continue;
        // Remembered so that later writes keep the key files up to date as well.
        Stored().IsKeyInFiles = true;
        if (WriteCopies(KeyFiles, key))
            Log::Warning("A copy of the credentials' key was missing or damaged, and has been repaired");
        return Status::Readable;
    }
    const std::string inRing = KeyRing::Find().value_or("");
    if (Unseal(sealed, inRing))
        return Status::Readable;
    // NoKey means that no key was found anywhere. If there was one in a file or in the ring but it
    // opened neither copy, the status is Damaged.
    return keys.empty() && inRing.empty() ? Status::NoKey : Status::Damaged;
}

bool Holds(const Copies& names, const std::string& bytes)
{
    return std::ranges::any_of(names, [&](const char* name) { return Files::Read(Stored().Folder / name) == bytes; });
}

void Write()
{
    State& state = Stored();
    // Without a folder the secrets stay in memory. In the two other states the files can't be read
    // now, and writing would destroy what they hold.
    if (state.Folder.empty() || state.Current == Status::NoKey || state.Current == Status::Damaged)
        return;
    if (state.Key.empty())
        state.Key = MakeKey();
    std::string text; // CBOR takes any bytes, JSON only valid text.
    nlohmann::json::to_cbor(state.Values, text);
    const std::string sealed = Sealing::Seal(state.Key, text);
    // The key comes first, so an interruption between the two steps can't leave new secrets on
    // disk without the key that opens them.
    if (state.IsKeyInFiles)
        WriteCopies(KeyFiles, state.Key);
    WriteCopies(SecretFiles, sealed);
    // Success is judged by reading the files back. One good copy of each kind is enough, since
    // Load repairs the other.
    state.IsSaved = Holds(SecretFiles, sealed) && (!state.IsKeyInFiles || Holds(KeyFiles, state.Key));
    state.Current = Status::Readable;
}

} // namespace

void Open(const Files::Path& folder)
{
    Stored() = {};
    Stored().Folder = folder;
    Retry();
}

Status CurrentStatus() { return Stored().Current; }
const Files::Path& Folder() { return Stored().Folder; }

void Retry()
{
    if (!Stored().Folder.empty())
        Stored().Current = Load();
}

void Reset()
{
    State& state = Stored();
    std::error_code ignored; // A file that can't be moved is found again by Retry().
    Files::Path aside;
    // Finds the first unused number: with old-credentials-1 and old-credentials-2 present it stops
    // at 3, so an earlier rescue folder isn't mixed with this one. The empty path makes the first
    // round run.
    for (int number = 1; aside.empty() || std::filesystem::exists(aside, ignored); ++number)
        aside = state.Folder / Format("old-credentials-{0}", number);
    std::filesystem::create_directory(aside, ignored);
    for (const Copies& names : {SecretFiles, KeyFiles})
        for (const char* const name : names)
            std::filesystem::rename(state.Folder / name, aside / name, ignored);
    // Cleared before Retry, because Load leaves both alone when it finds no file. The empty key
    // makes the next Write obtain one through MakeKey.
    state.Key.clear();
    state.Values.clear();
    Retry();
}

void UseServer(std::string server) { Stored().Server = std::move(server); }

std::string Get(std::string_view name)
{
    const Secrets& values = Stored().Values;
    const auto found = values.find(FullName(name));
    return found == values.end() ? "" : found->second;
}

void Set(std::string_view name, std::string_view secret)
{
    Stored().Values.insert_or_assign(FullName(name), std::string(secret));
    Write();
}

void Delete(std::string_view name)
{
    if (Stored().Values.erase(FullName(name)) > 0)
        Write();
}

bool IsSaved()
{
    if (!Stored().IsSaved)
        Write();
    return Stored().IsSaved;
}

} // namespace Credentials
