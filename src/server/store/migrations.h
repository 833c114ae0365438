// The database's tables, and the steps that bring a database of an earlier version up to date. A change of the tables
// is one more step; a step that has shipped never changes.
#pragma once

namespace SQLite {
class Database;
}

// Creates the tables of the first version, whose number is stored in the file.
void CreateTables(SQLite::Database& database);

// In one transaction. Throws std::runtime_error when the database is from a newer version of the game.
void Migrate(SQLite::Database& database);

// 0: it has no tables.
int VersionOf(SQLite::Database& database);
