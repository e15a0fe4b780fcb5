/*
 * Looks up the entry that holds for a number in tables that list only the numbers where something
 * changes. TableOf picks the table by mode, and EntryFor searches it.
 */
#pragma once
#include "core/XPMode.h"
#include "engine/Common.h"

namespace bingo {

// Tables whose entries each hold from their own number up to the next entry's.

template<class Table> void CheckTable(const Table& table, const char* tag)
{
    if(table.empty()) throw std::runtime_error(fmt::format("{} is empty", tag));
}

template<class Table> const Table& TableOf(XPMode mode, const Table& classic, const Table& vip)
{
    if(mode != XPMode::Classic && mode != XPMode::VIP) throw std::out_of_range("mode");
    return mode == XPMode::Classic ? classic : vip;
}

// Needs entries by rising number. With entries 1, 5 and 10, 7 gives entry 5, 99 gives entry 10,
// and 0 gives entry 1.
template<class Entry> const Entry& EntryFor(const std::vector<Entry>& table, int Entry::*number, int wanted)
{
    if(table.empty()) throw std::out_of_range("the table is empty");
    auto above = std::find_if(table.begin(), table.end(), [&](auto& entry) { return entry.*number > wanted; });
    return above == table.begin() ? table.front() : *std::prev(above);
}

}
