#pragma once
#include "engine/Files.h"

struct sqlite3;

namespace engine {

// A small database in one file, asked in SQL. Values are bound to the question marks of a statement, never written into
// it. A statement runs at once, to its end; a failure says why. "now" is the engine's device time.
class Sql {
public:
    using Value = std::variant<std::int64_t, std::string>;
    struct Damaged : std::runtime_error { using runtime_error::runtime_error; }; // the file holds no database

    explicit Sql(const Files::Path& file); // opened, or made
    void Run(const std::string& statement, const std::vector<Value>& values = {});
    std::int64_t LastInsertedId() const;

    // The whole number that the first row has in that column; none without a row.
    std::optional<std::int64_t> Ask(const std::string& statement, const std::string& column, const std::vector<Value>& values = {});

    // For queries that come from elsewhere: each is one statement that only reads, and a long one is ended.
    static Sql Guarded(const Files::Path& file);

private:
    Sql(const Files::Path& file, int flags);
    using Connection = std::unique_ptr<sqlite3, int (*)(sqlite3*)>;
    Connection connection;
};

}
