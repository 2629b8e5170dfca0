#pragma once

#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <memory>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

struct sqlite3;

namespace server {

// Its text is a sentence for whoever started the server.
class StorageError : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

class DiskFull : public StorageError {
public:
    using StorageError::StorageError;
};

// The SQLite file with all that is kept. What is committed is on the disk.
class Database {
public:
    // Texts are kept as the bytes that they are.
    using Cell = std::variant<std::int64_t, std::string>;

    struct Row {
        std::vector<Cell> cells;

        int number(int column) const { return static_cast<int>(std::get<std::int64_t>(cells.at(column))); }
        const std::string& text(int column) const { return std::get<std::string>(cells.at(column)); }
    };

    // Makes the file when there is none. One that is damaged, or not ours, is left as it is.
    explicit Database(const std::filesystem::path& file);

    // Values go to the statement's question marks; the statement itself is never put together.
    std::vector<Row> run(const char* statement, std::initializer_list<Cell> values = {});
    void rollBack() noexcept;

    [[noreturn]] void failAsDamaged() const;

private:
    void check(int result) const;

    std::string file_;
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> connection_;
};

}
