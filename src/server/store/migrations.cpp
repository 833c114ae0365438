#include "server/store/migrations.h"

#include "base/format.h"
#include "server/store/server_state.h"

#include <SQLiteCpp/SQLiteCpp.h>

namespace {

// A row for each field, so that a change costs the same whatever else the record holds.
constexpr const char* FirstTables = R"(
    CREATE TABLE records (serial INTEGER PRIMARY KEY, category TEXT NOT NULL);
    CREATE TABLE fields (serial INTEGER, name TEXT, value NOT NULL, PRIMARY KEY (serial, name));
    CREATE TABLE state (kind TEXT, key TEXT, value BLOB NOT NULL, PRIMARY KEY (kind, key));
    CREATE TABLE serials (last INTEGER NOT NULL);
    INSERT INTO serials VALUES (0);
    PRAGMA user_version = 1;
)";

// The first version's keys were texts such as "2:-1 4:real ", which don't sort by their numbers.
std::string SortableKey(std::string_view key)
{
    StateKey sortable;
    while (!key.empty()) {
        const std::size_t colon = key.find(':');
        const std::size_t size = std::stoul(std::string(key.substr(0, colon)));
        sortable = StateKey(sortable, key.substr(colon + 1, size));
        key.remove_prefix(std::min(colon + 1 + size + 1, key.size()));
    }
    return sortable.Text();
}

void MakeStateKeysSortable(SQLite::Database& database)
{
    std::vector<std::pair<std::int64_t, std::string>> keys;
    for (SQLite::Statement rows(database, "SELECT rowid, key FROM state"); rows.executeStep();)
        keys.emplace_back(rows.getColumn(0).getInt64(), rows.getColumn(1).getString());
    SQLite::Statement update(database, "UPDATE state SET key = ? WHERE rowid = ?");
    for (const auto& [row, key] : keys) {
        update.bind(1, SortableKey(key));
        update.bind(2, row);
        update.exec();
        update.reset();
    }
}

void AddNames(SQLite::Database& database)
{
    database.exec("CREATE TABLE names (kind TEXT, name TEXT, owner INTEGER NOT NULL, PRIMARY KEY (kind, name))"
                  " WITHOUT ROWID");
}

struct AnswerInList
{
    std::int64_t Number = 0;
    std::vector<std::vector<std::uint8_t>> Frames;
};

struct AnswerInRow
{
    std::vector<std::vector<std::uint8_t>> Frames;
};

template <class T>
void AddState(SQLite::Database& database, std::string_view kind, const std::string& key, const T& value)
{
    MessageWriter bytes;
    bytes.Write(value);
    SQLite::Statement insert(database, "INSERT INTO state VALUES (?, ?, ?)");
    insert.bind(1, std::string(kind));
    insert.bind(2, key);
    insert.bind(3, bytes.Data().data(), static_cast<int>(bytes.Data().size()));
    insert.exec();
}

// A player's answers were one list, which each numbered request wrote again as a whole.
void GiveEachAnswerARow(SQLite::Database& database)
{
    std::vector<std::pair<std::string, std::string>> lists;
    for (SQLite::Statement rows(database, "SELECT key, value FROM state WHERE kind = 'answers to repeat'");
         rows.executeStep();)
        lists.emplace_back(rows.getColumn(0).getString(), rows.getColumn(1).getString());
    for (const auto& [player, list] : lists) {
        std::vector<std::int64_t> numbers;
        for (AnswerInList& answer : MessageReader(list).Read<std::vector<AnswerInList>>()) {
            numbers.push_back(answer.Number);
            AddState(database, "answer to repeat", player + StateKey(answer.Number).Text(),
                     AnswerInRow{std::move(answer.Frames)});
        }
        AddState(database, "numbers of answers", player, numbers);
    }
    database.exec("DELETE FROM state WHERE kind = 'answers to repeat'");
}

// Step n leads from version n + 1 to the next one.
constexpr void (*Steps[])(SQLite::Database&) = {MakeStateKeysSortable, AddNames, GiveEachAnswerARow};
constexpr int LatestVersion = 1 + std::size(Steps);

} // namespace

void CreateTables(SQLite::Database& database) { database.exec(FirstTables); }

int VersionOf(SQLite::Database& database) { return database.execAndGet("PRAGMA user_version").getInt(); }

void Migrate(SQLite::Database& database)
{
    const int version = VersionOf(database);
    if (version > LatestVersion)
        throw std::runtime_error("The database " + database.getFilename() + " is from a newer version of the game.");
    if (version == LatestVersion)
        return;
    SQLite::Transaction transaction(database);
    for (int step = version - 1; step < LatestVersion - 1; ++step)
        Steps[step](database);
    database.exec(Format("PRAGMA user_version = {0}", LatestVersion));
    transaction.commit();
}
