#include "platform/Storage.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <utility>

#include "engine/base/Guard.h"
#include "platform/Files.h"
#include "platform/Http.h"

namespace plorx {
namespace {

constexpr const char* kTable =
    "CREATE TABLE IF NOT EXISTS setting (key TEXT PRIMARY KEY, value) WITHOUT ROWID";

// SQLite gives its journal the rights of the file itself.
void keepPrivate(const std::string& path) {
  const int file = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (file < 0) return;
  ::fchmod(file, 0600);
  ::close(file);
}

// Right after a call of SQLite. For that, a disk of which the player has used up his share is not
// full but broken.
int whyRefused(int result) {
  return result == SQLITE_IOERR && diskIsFull(errno) ? SQLITE_FULL : result;
}

std::string setAside(const std::string& path) {
  const std::string aside = path + ".damaged";
  std::rename(path.c_str(), aside.c_str());
  for (const char* journal : {"-wal", "-shm", "-journal"}) ::unlink((path + journal).c_str());
  return aside;
}

}  // namespace

void Storage::CloseDatabase::operator()(sqlite3* database) const { sqlite3_close_v2(database); }
void Storage::CloseStatement::operator()(sqlite3_stmt* statement) const {
  sqlite3_finalize(statement);
}

Storage::Storage(const std::string& path) {
  int result = open(path, "PRAGMA locking_mode = NORMAL");
  if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB) {
    m_database.reset();
    m_lostFile = setAside(path);
    result = open(path, "PRAGMA locking_mode = NORMAL");
  }
  // A full disk has no room for the memory that SQLite shares with other readers. Alone with its
  // file it needs none.
  constexpr const char* kAlone = "PRAGMA locking_mode = EXCLUSIVE";
  if (result != SQLITE_OK) result = open(path, kAlone);
  if (result == SQLITE_OK) return;
  const bool known = readWithoutJournal(path);
  result = open(path, kAlone);  // to write to it once that is possible
  // A new file gets its table with the first value that finds room.
  m_failed = result == SQLITE_FULL || (known && result != SQLITE_OK);
  if (result == SQLITE_OK || result == SQLITE_FULL) return;
  m_told = known;
  if (!known) {
    m_lostFile = path;
    m_database.reset();
  }
  ErrorTrap::report("settings cannot be kept in " + path + ": " + sqlite3_errstr(result));
}

Storage::~Storage() {
  if (m_failed) guarded([&] { writeAll(); });  // perhaps there is room by now
}

int Storage::open(const std::string& path, const char* locking) {
  keepPrivate(path);
  sqlite3* database = nullptr;
  int result = sqlite3_open_v2(path.c_str(), &database, SQLITE_OPEN_READWRITE, nullptr);
  m_database.reset(database);
  if (result != SQLITE_OK) return result;
  sqlite3_busy_timeout(database, 2000);
  // One sync for each write, and none that reorders. A full disk refuses to change the journal of a
  // file that came with another one; that is no reason not to read it.
  for (const char* sql : {locking, "PRAGMA journal_mode = WAL", "PRAGMA synchronous = FULL"}) {
    execute(sql);
  }
  result = execute(kTable);
  return result == SQLITE_OK ? load() : result;
}

// Where no file can be made, as on a disk that was mounted read-only after a fault, SQLite reads
// none that could have a journal. One that was closed well has none.
bool Storage::readWithoutJournal(const std::string& path) {
  for (const char* journal : {"-wal", "-journal"}) {
    if (::access((path + journal).c_str(), F_OK) == 0) return false;
  }
  sqlite3* database = nullptr;
  const int result = sqlite3_open_v2(("file:" + urlEncode(path) + "?immutable=1").c_str(),
                                     &database, SQLITE_OPEN_READONLY | SQLITE_OPEN_URI, nullptr);
  m_database.reset(database);
  return result == SQLITE_OK && load() == SQLITE_OK;
}

int Storage::load() {
  m_values.clear();
  const Statement check = prepare("PRAGMA quick_check(1)");
  if (!check || sqlite3_step(check.get()) != SQLITE_ROW) return whyUnread();
  const auto textAt = [](const Statement& row, int column) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row.get(), column));
    return std::string(text ? text : "",
                       static_cast<size_t>(sqlite3_column_bytes(row.get(), column)));
  };
  if (textAt(check, 0) != "ok") return SQLITE_CORRUPT;
  const Statement all = prepare("SELECT key, value FROM setting");
  if (!all) return whyUnread();
  int step = SQLITE_ROW;
  while ((step = sqlite3_step(all.get())) == SQLITE_ROW) {
    Value& value = m_values[textAt(all, 0)];
    switch (sqlite3_column_type(all.get(), 1)) {
      case SQLITE_INTEGER:
        value = static_cast<int64_t>(sqlite3_column_int64(all.get(), 1));
        break;
      case SQLITE_FLOAT:
        value = sqlite3_column_double(all.get(), 1);
        break;
      default:
        value = textAt(all, 1);
    }
  }
  return step == SQLITE_DONE ? SQLITE_OK : step;
}

// Only damage costs the player his file: a full disk or one that fails is no reason to begin anew.
int Storage::whyUnread() const {
  const int result = sqlite3_errcode(m_database.get());
  return result == SQLITE_ERROR ? SQLITE_CORRUPT : result;  // it lacks a column
}

Storage::Statement Storage::prepare(const char* sql) const {
  sqlite3_stmt* statement = nullptr;
  sqlite3_prepare_v2(m_database.get(), sql, -1, &statement, nullptr);
  return Statement(statement);
}

template <class T>
T Storage::number(std::string_view key) const {
  const auto found = m_values.find(key);
  if (found == m_values.end()) return {};
  if (const auto* integer = std::get_if<int64_t>(&found->second)) return static_cast<T>(*integer);
  if (const auto* real = std::get_if<double>(&found->second)) return static_cast<T>(*real);
  return {};
}

bool Storage::getBool(std::string_view key) const { return number<bool>(key); }
int64_t Storage::getInteger(std::string_view key) const { return number<int64_t>(key); }
double Storage::getDouble(std::string_view key) const { return number<double>(key); }

std::string Storage::getString(std::string_view key) const {
  const auto found = m_values.find(key);
  const auto* text = found == m_values.end() ? nullptr : std::get_if<std::string>(&found->second);
  return text ? *text : std::string();
}

bool Storage::has(std::string_view key) const { return m_values.contains(key); }

void Storage::setBool(std::string_view key, bool value) { set(key, int64_t{value}); }
void Storage::setInteger(std::string_view key, int64_t value) { set(key, value); }
void Storage::setDouble(std::string_view key, double value) { set(key, value); }
void Storage::setString(std::string_view key, std::string_view value) {
  set(key, std::string(value));
}

void Storage::set(std::string_view key, Value value) {
  auto found = m_values.find(key);
  // Saves the wait for the disk, unless that may lack a value.
  if (found != m_values.end() && found->second == value && !m_failed) return;
  if (found == m_values.end()) found = m_values.emplace(key, Value()).first;
  found->second = std::move(value);
  write(key, [&] { return put(found->first, found->second); });
}

void Storage::remove(std::string_view key) {
  const auto found = m_values.find(key);
  if (found == m_values.end()) return;
  m_values.erase(found);
  write(key, [&] {
    const Statement statement = prepare("DELETE FROM setting WHERE key = ?");
    return run(statement, key);
  });
}

template <class Change>
void Storage::write(std::string_view key, Change&& change) {
  if (!m_database) return;
  const int result = m_failed ? writeAll() : change();
  m_failed = result != SQLITE_OK;
  if (std::exchange(m_told, m_failed) || !m_failed) return;
  if (result == SQLITE_FULL && whenFull) {
    callBack(whenFull);
  } else {
    ErrorTrap::report("setting not kept: " + std::string(key) + ": " + sqlite3_errstr(result));
  }
}

// After a lost write, since nobody sets the lost value again. All or nothing.
int Storage::writeAll() {
  int result = SQLITE_OK;
  for (const char* sql : {"BEGIN IMMEDIATE", kTable, "DELETE FROM setting"}) {
    if (result == SQLITE_OK) result = execute(sql);
  }
  for (const auto& [key, value] : m_values) {
    if (result == SQLITE_OK) result = put(key, value);
  }
  if (result == SQLITE_OK) result = execute("COMMIT");
  if (result != SQLITE_OK) execute("ROLLBACK");
  return result;
}

int Storage::put(const std::string& key, const Value& value) {
  const Statement statement = prepare("INSERT OR REPLACE INTO setting VALUES (?, ?)");
  if (const auto* integer = std::get_if<int64_t>(&value)) {
    sqlite3_bind_int64(statement.get(), 2, *integer);
  } else if (const auto* real = std::get_if<double>(&value)) {
    sqlite3_bind_double(statement.get(), 2, *real);
  } else {
    const auto& text = std::get<std::string>(value);
    sqlite3_bind_text(statement.get(), 2, text.data(), static_cast<int>(text.size()),
                      SQLITE_STATIC);
  }
  return run(statement, key);
}

int Storage::run(const Statement& statement, std::string_view key) const {
  if (!statement) return sqlite3_errcode(m_database.get());
  sqlite3_bind_text(statement.get(), 1, key.data(), static_cast<int>(key.size()), SQLITE_STATIC);
  const int result = sqlite3_step(statement.get());
  return result == SQLITE_DONE ? SQLITE_OK : whyRefused(result);
}

int Storage::execute(const char* sql) const {
  return whyRefused(sqlite3_exec(m_database.get(), sql, nullptr, nullptr, nullptr));
}

}  // namespace plorx
