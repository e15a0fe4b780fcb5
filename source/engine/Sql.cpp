#include "engine/Sql.h"
#include "engine/Clocks.h"
#include "engine/DateTime.h"
#include <cstring>
#include <sqlite3.h>

namespace engine {

namespace {

constexpr int GuardedSteps = 2'000'000; // some tenths of a second

// SQLite's usual access to files, with the engine's clock.
const char* Way()
{
    static sqlite3_vfs way = [] {
        auto made = *sqlite3_vfs_find(nullptr);
        made.zName = "engine-clock";
        made.xCurrentTimeInt64 = [](sqlite3_vfs*, sqlite3_int64* milliseconds) {
            constexpr sqlite3_int64 YearOne = 148'731'163'200'000; // since noon on the first Julian day
            *milliseconds = YearOne + clocks.UtcTicks() / 10'000;
            return SQLITE_OK;
        };
        return made;
    }();
    static int registered = sqlite3_vfs_register(&way, false);
    return registered == SQLITE_OK ? way.zName : nullptr;
}

void Check(sqlite3* connection, int result)
{
    if(result == SQLITE_OK || result == SQLITE_DONE || result == SQLITE_ROW) return;
    std::string why = connection ? sqlite3_errmsg(connection) : sqlite3_errstr(result);
    if(result == SQLITE_NOTADB || result == SQLITE_CORRUPT) throw Sql::Damaged(why);
    throw std::runtime_error(why);
}

using Statement = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;
Statement Prepare(sqlite3* connection, const std::string& text, const std::vector<Sql::Value>& values)
{
    sqlite3_stmt* made = nullptr;
    const char* rest = nullptr;
    int result = sqlite3_prepare_v2(connection, text.c_str(), int(text.size()) + 1, &made, &rest);
    Statement statement(made, sqlite3_finalize);
    Check(connection, result);
    if(!made) throw std::runtime_error("an empty statement");
    if(rest[std::strspn(rest, " \t\r\n;")]) throw std::runtime_error("more than one statement");
    for(int i = 0; i < int(values.size()); ++i) {
        auto number = std::get_if<std::int64_t>(&values[std::size_t(i)]);
        Check(connection, number ? sqlite3_bind_int64(made, i + 1, *number)
                                 : sqlite3_bind_text(made, i + 1, std::get<std::string>(values[std::size_t(i)]).c_str(), -1, SQLITE_TRANSIENT));
    }
    return statement;
}

int AllowReading(void*, int action, const char*, const char* function, const char*, const char*)
{
    bool isReading = action == SQLITE_SELECT || action == SQLITE_READ || action == SQLITE_RECURSIVE
        || (action == SQLITE_FUNCTION && sqlite3_stricmp(function, "load_extension"));
    return isReading ? SQLITE_OK : SQLITE_DENY;
}

}

Sql::Sql(const Files::Path& file, int flags) : connection(nullptr, sqlite3_close)
{
    sqlite3* made = nullptr;
    int result = sqlite3_open_v2(file.c_str(), &made, flags, Way());
    connection.reset(made);
    Check(made, result);
}

Sql::Sql(const Files::Path& file)
    : Sql((std::filesystem::create_directories(file.parent_path()), file), SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE) {}

Sql Sql::Guarded(const Files::Path& file)
{
    Sql guarded(file, SQLITE_OPEN_READONLY);
    sqlite3_set_authorizer(guarded.connection.get(), AllowReading, nullptr);
    // A query that takes so many steps is ended.
    sqlite3_progress_handler(guarded.connection.get(), GuardedSteps, [](void*) { return 1; }, nullptr);
    return guarded;
}

void Sql::Run(const std::string& statement, const std::vector<Value>& values)
{
    auto prepared = Prepare(connection.get(), statement, values);
    int result = SQLITE_ROW;
    while(result == SQLITE_ROW) result = sqlite3_step(prepared.get());
    Check(connection.get(), result);
}

std::int64_t Sql::LastInsertedId() const { return sqlite3_last_insert_rowid(connection.get()); }

std::optional<std::int64_t> Sql::Ask(const std::string& statement, const std::string& column, const std::vector<Value>& values)
{
    auto prepared = Prepare(connection.get(), statement, values);
    int result = sqlite3_step(prepared.get());
    Check(connection.get(), result);
    for(int i = 0; i < sqlite3_column_count(prepared.get()); ++i)
        if(column == sqlite3_column_name(prepared.get(), i))
            return result == SQLITE_ROW ? std::optional<std::int64_t>(sqlite3_column_int64(prepared.get(), i)) : std::nullopt;
    throw std::runtime_error("the statement has no column " + column);
}

}
