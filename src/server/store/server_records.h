// The server's record store: the tables, and the records of all players and those that they share. Changing a field is
// all it takes: the change is journaled, committed with the transaction, and sent to the clients that know the record.
//
// Unlike on the client, looking up an unknown negative serial gives null. Records are found through the lists that
// refer to them, which is also the ownership check:
//
//   CardEntity* const card = records.FindIn<CardEntity>(account.CardBackpack(), request.cardID);
#pragma once

#include "coreobjects/core_object_manager.h"
#include "server/store/record_ranking.h"

#include <map>

class Database;

// A copy of an id list with one id appended, or removed.
CoreIDs WithID(const CoreIDs& list, const CoreID& id);
CoreIDs WithoutID(const CoreIDs& list, const CoreID& id);

class ServerRecords : public CoreObjectManager, private KESTOVA::CoreObjects::RecordObserver
{
public:
    // Loads the tables and every stored record. Throws DamagedDatabase.
    ServerRecords(std::string_view dataSheet, Database& database);

    // A new record with the defaults and a negative serial that no other record has.
    template <class Record> Record& Make() { return static_cast<Record&>(Make(Record::Category)); }

    // Deletes the record when the transaction commits. Remove it from the lists that refer to it.
    void Remove(const CoreObject& record);

    // The records that a list names; empty slots are skipped.
    template <class Record> std::vector<Record*> AllIn(const CoreIDs& list)
    {
        std::vector<Record*> records;
        for (const CoreID& id : list)
            if (Record* const record = getCoreObject<Record>(id))
                records.push_back(record);
        return records;
    }
    // Null unless the list names a record with that serial, or one created from that row of the tables.
    template <class Record> Record* FindIn(const CoreIDs& list, std::int64_t serial)
    {
        const auto found = std::ranges::find(list, serial, &CoreID::ID);
        return found == list.end() ? nullptr : getCoreObject<Record>(*found);
    }
    template <class Record> Record* FindByTemplate(const CoreIDs& list, std::int64_t row)
    {
        for (const CoreID& id : list)
            if (Record* const record = getCoreObject<Record>(id); record && record->Template() == row)
                return record;
        return nullptr;
    }

    // The records of a category by one of their number fields: the highest first and, on a tie, the oldest first. The
    // first call for a field builds an index, which then follows every change.
    template <class Record> std::vector<Record*> Best(std::string_view field, std::size_t count, std::size_t offset = 0)
    {
        std::vector<Record*> records;
        for (const auto& [number, serial] : Ranking(Record::Category, field).Page(offset, count))
            records.push_back(getCoreObject<Record>(Record::Category, serial));
        return records;
    }
    template <class Record> std::size_t CountAbove(std::string_view field, std::int64_t number)
    {
        return Ranking(Record::Category, field).CountAbove(number);
    }
    // Where Best() lists the record, from 0.
    std::size_t PlaceOf(const CoreObject& record, std::string_view field)
    {
        return Ranking(record.ID().Category, field).IndexOf(record.SerialNumber()).value();
    }

    // The serials of all stored records of a category, the oldest first. Reads the database: too slow to call per
    // request.
    std::vector<std::int64_t> StoredSerials(std::string_view category) const;

    // For Transactions: writes the journal into the database's open transaction, then keeps or undoes it in memory.
    struct Change
    {
        CoreID Record;
        std::size_t Element; // In the record's schema.
    };
    std::vector<Change> WriteJournal();
    void KeepJournal();
    void UndoJournal();

private:
    struct JournalEntry
    {
        CoreObject* Record = nullptr;
        bool IsNew = false;
        bool IsRemoved = false;
        std::map<std::size_t, CoreValue> OldValues; // By slot.
    };

    const RecordRanking& Ranking(std::string_view category, std::string_view field);
    void UpdateRankings(const CoreID& id, const CoreObject* record); // Null: it is removed.
    CoreObject& Make(std::string_view category);
    void Load();
    void LeaveOutBroken(); // Those that were made from a row that the tables don't have.
    JournalEntry& EntryOf(CoreObject& record);
    void BeforeWrite(CoreObject& record, std::size_t slot) override;

    Database& m_Database;
    std::map<std::int64_t, JournalEntry> m_Journal;                          // By serial.
    std::map<std::pair<std::string, std::string>, RecordRanking> m_Rankings; // By category and field.
    std::int64_t m_LastSerial = 0;                                           // Serials count downwards.
};
