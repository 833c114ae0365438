#include "server/store/database.h"

#include "base/format.h"
#include "base/log.h"
#include "server/store/migrations.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <sqlite3.h>
#include <unordered_map>
#include <vector>

namespace {

// Created under a temporary name, so that a file without the schema can only be a corrupt one.
void CreateDatabase(const Files::Path& file)
{
    const Files::Path draft = file.string() + ".new";
    if (!Files::WritePrivate(draft, ""))
        throw std::runtime_error("The database " + file.string() + " can't be created.");
    {
        SQLite::Database database(draft.string(), SQLite::OPEN_READWRITE);
        database.exec("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF");
        CreateTables(database);
    }
    if (!Files::Finish(draft, file))
        throw std::runtime_error("The database " + file.string() + " can't be created.");
}

void CheckDatabase(SQLite::Database& database, const Files::Path& file)
{
    try {
        if (VersionOf(database) < 1)
            throw DamagedDatabase(file, "it has no schema");
        if (const std::string verdict = database.execAndGet("PRAGMA integrity_check(1)").getString(); verdict != "ok")
            throw DamagedDatabase(file, verdict);
    } catch (const SQLite::Exception& error) {
        if (error.getErrorCode() == SQLITE_CORRUPT || error.getErrorCode() == SQLITE_NOTADB)
            throw DamagedDatabase(file, error.what());
        throw;
    }
}

Database::Value ValueOf(const SQLite::Column& column)
{
    if (column.isInteger())
        return column.getInt64();
    if (column.isFloat())
        return column.getDouble();
    if (column.isBlob())
        return Database::Blob{column.getString()};
    return column.getString();
}

} // namespace

DamagedDatabase::DamagedDatabase(const Files::Path& file, const std::string& reason)
    : std::runtime_error(Format("The database {0} is damaged ({1}). It was left untouched: restore its whole folder "
                                "from a backup, or move that away to start without any accounts.",
                                file.string(), reason))
{
}

struct Database::Connection
{
    explicit Connection(const Files::Path& file) : Handle(file.string(), SQLite::OPEN_READWRITE) {}

    SQLite::Statement& Prepare(const char* sql, Parameters parameters)
    {
        SQLite::Statement& statement = Statements.try_emplace(sql, Handle, sql).first->second;
        statement.tryReset();
        int index = 0;
        for (const Value& parameter : parameters) {
            std::visit(
                [&](const auto& value) {
                    if constexpr (requires { value.Bytes; })
                        statement.bind(++index, value.Bytes.data(), static_cast<int>(value.Bytes.size()));
                    else
                        statement.bind(++index, value);
                },
                parameter);
        }
        return statement;
    }

    bool InTransaction() const { return !sqlite3_get_autocommit(Handle.getHandle()); }

    // Closing checkpoints the write-ahead log, which must not happen to a corrupt file.
    void CheckpointOnClose(bool on)
    {
        sqlite3_db_config(Handle.getHandle(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, on ? 0 : 1, nullptr);
    }

    SQLite::Database Handle;
    std::unordered_map<const char*, SQLite::Statement> Statements;
};

Database::Database(Files::Path file, bool syncToDisk) : m_File(std::move(file))
{
    if (!std::filesystem::exists(m_File)) {
        if (std::filesystem::exists(m_File.string() + "-wal"))
            throw DamagedDatabase(m_File, "only its write-ahead log is left");
        CreateDatabase(m_File);
    }
    if (std::filesystem::file_size(m_File) == 0) // SQLite would treat it as a new database and delete the log.
        throw DamagedDatabase(m_File, "it is empty");
    m_Connection = std::make_unique<Connection>(m_File);
    m_Connection->CheckpointOnClose(false);
    CheckDatabase(m_Connection->Handle, m_File);
    m_Connection->Handle.exec("PRAGMA journal_mode = WAL");
    m_Connection->Handle.exec(syncToDisk ? "PRAGMA synchronous = FULL" : "PRAGMA synchronous = OFF");
    Migrate(m_Connection->Handle);
}

Database::~Database() = default;
void Database::Close() { m_Connection.reset(); }

void Database::Query(const char* sql, Parameters parameters, const std::function<void(Row)>& eachRow)
{
    SQLite::Statement& statement = m_Connection->Prepare(sql, parameters);
    std::vector<Value> row(static_cast<std::size_t>(statement.getColumnCount()));
    while (statement.executeStep()) {
        for (std::size_t i = 0; i < row.size(); ++i)
            row[i] = ValueOf(statement.getColumn(static_cast<int>(i)));
        eachRow(row);
    }
}

void Database::Write(const char* sql, Parameters parameters)
{
    if (!m_Connection->InTransaction())
        m_Connection->Prepare("BEGIN IMMEDIATE", {}).exec();
    m_Connection->Prepare(sql, parameters).exec();
}

void Database::Commit()
{
    if (!m_Connection->InTransaction())
        return;
    m_Connection->Prepare("COMMIT", {}).exec();
    m_Connection->CheckpointOnClose(true);
}

void Database::Rollback()
{
    for (auto& [sql, statement] : m_Connection->Statements) // A failed statement may still be active.
        statement.tryReset();
    if (m_Connection->InTransaction() && m_Connection->Handle.tryExec("ROLLBACK") != SQLITE_OK)
        Log::Error(Format("The database can't roll back: {0}", m_Connection->Handle.getErrorMsg()));
}
