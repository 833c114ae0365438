// The server's SQLite database. Only the other files of this folder use it; features use ServerRecords and ServerState.
#pragma once

#include "base/files.h"

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <variant>

// The file exists but is corrupt. The server doesn't start, and the file is left untouched.
struct DamagedDatabase : std::runtime_error
{
    DamagedDatabase(const Files::Path& file, const std::string& reason);
};

class Database
{
public:
    struct Blob
    {
        std::string Bytes;
        bool operator==(const Blob&) const = default;
    };
    using Value = std::variant<std::int64_t, double, std::string, Blob>;
    using Parameters = std::initializer_list<Value>;
    using Row = std::span<const Value>;

    // Creates the file if there is none. Throws DamagedDatabase. Without `syncToDisk` a commit survives a process
    // crash, but not a power cut.
    Database(Files::Path file, bool syncToDisk);
    ~Database();
    void Close(); // Merges the write-ahead log into the file. Nothing else may follow.

    const Files::Path& File() const { return m_File; }

    // The SQL is a literal: it is prepared once and cached by its address. Both throw on failure.
    void Query(const char* sql, Parameters parameters, const std::function<void(Row)>& eachRow);
    void Write(const char* sql, Parameters parameters); // The first one begins a transaction.

    // Both do nothing when nothing was written. After a failed commit, roll back.
    void Commit();
    void Rollback();

private:
    struct Connection;

    Files::Path m_File;
    std::unique_ptr<Connection> m_Connection;
};
