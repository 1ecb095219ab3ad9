#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>

struct sqlite3;
struct sqlite3_stmt;

namespace plorx {

// The device's small settings by key. A value is safe on the disk when its setter returns, which
// takes some milliseconds when the value is a new one. What a full disk has refused is written with
// the next value that finds room. Reading takes no time: all values are in memory.
class Storage {
 public:
  // A damaged file is set aside as `path`.damaged and the storage starts empty. Without a usable
  // file the values last as long as the process; that is reported once.
  explicit Storage(const std::string& path);
  ~Storage();
  Storage(const Storage&) = delete;
  Storage& operator=(const Storage&) = delete;

  // Called when the disk is too full for a value, and not again until one has found room. Else that
  // is an error like any other.
  std::function<void()> whenFull;

  // The file whose values could not be read, "" when all is well.
  const std::string& lostFile() const { return m_lostFile; }

  // Absent keys read false, 0, 0.0 and "". A number can be read as any kind of number.
  bool getBool(std::string_view key) const;
  int64_t getInteger(std::string_view key) const;
  double getDouble(std::string_view key) const;
  std::string getString(std::string_view key) const;
  bool has(std::string_view key) const;

  void setBool(std::string_view key, bool value);
  void setInteger(std::string_view key, int64_t value);
  void setDouble(std::string_view key, double value);
  void setString(std::string_view key, std::string_view value);
  void remove(std::string_view key);

 private:
  using Value = std::variant<int64_t, double, std::string>;
  struct CloseDatabase {
    void operator()(sqlite3* database) const;
  };
  struct CloseStatement {
    void operator()(sqlite3_stmt* statement) const;
  };
  using Statement = std::unique_ptr<sqlite3_stmt, CloseStatement>;

  // These give SQLite's result codes.
  int open(const std::string& path, const char* locking);
  int load();
  bool readWithoutJournal(const std::string& path);
  int writeAll();
  int put(const std::string& key, const Value& value);
  int run(const Statement& statement, std::string_view key) const;
  int execute(const char* sql) const;
  int whyUnread() const;

  Statement prepare(const char* sql) const;
  template <class T>
  T number(std::string_view key) const;
  void set(std::string_view key, Value value);
  template <class Change>
  void write(std::string_view key, Change&& change);

  std::string m_lostFile;
  std::unique_ptr<sqlite3, CloseDatabase> m_database;
  std::map<std::string, Value, std::less<>> m_values;
  bool m_failed = false;  // a write was lost
  bool m_told = false;    // and reported, which is not done again for each value
};

}  // namespace plorx
